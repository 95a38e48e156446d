#pragma once

#include <string>
#include <string_view>

#include "engine/core/Bytes.h"

namespace engine {

std::string ToBase64(BytesView bytes);
Bytes FromBase64(std::string_view base64);  // white space is skipped; throws std::invalid_argument for other text

}  // namespace engine
