#pragma once

#include <string>
#include <string_view>

#include "engine/core/Bytes.h"

namespace engine {

std::string ToBase64(BytesView bytes);
Bytes FromBase64(std::string_view base64);  // skips white space; throws std::invalid_argument if the rest is not Base64

}  // namespace engine
