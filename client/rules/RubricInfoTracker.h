#pragma once

#include <optional>

#include "client/kernel/Cog.h"
#include "client/rules/RubricTag.h"

namespace Wyl {

// Knows the tag of the current rules, once somebody has set it.
class RubricInfoTracker : public WylCommon::Cog<RubricInfoTracker> {
 public:
  const std::optional<RubricTag>& CurrentRubric() const { return currentRubricTag; }

  std::optional<RubricTag> currentRubricTag;
};

}  // namespace Wyl
