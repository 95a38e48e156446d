#pragma once

#include "client/kernel/Cog.h"

namespace Wyl {

// Knows the tag of the current rules.
class RubricInfoTracker : public WylCommon::Cog<RubricInfoTracker> {};

}  // namespace Wyl
