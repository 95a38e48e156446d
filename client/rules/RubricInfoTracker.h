#pragma once

#include <optional>

#include "client/kernel/Cog.h"
#include "client/rules/RubricTag.h"

namespace Wyl {

// Holds the tag of the current rules, which is absent until another class sets it.
class RubricInfoTracker : public WylCommon::Cog<RubricInfoTracker> {
 public:
  const std::optional<RubricTag>& CurrentRubric() const { return currentRubricTag; }

  std::optional<RubricTag> currentRubricTag;
};

}  // namespace Wyl
