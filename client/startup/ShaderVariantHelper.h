#pragma once

#include "client/kernel/Cog.h"

namespace WylApp {

// Knows the collections of shader variants by their asset path.
class ShaderVariantHelper : public WylCommon::Cog<ShaderVariantHelper> {};

}  // namespace WylApp
