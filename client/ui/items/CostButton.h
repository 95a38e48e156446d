#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "client/rules/data/RedeemerObject.h"
#include "engine/scene/Component.h"

// Shows one good: a cost, a reward, a requirement.
class CostButton : public engine::Component {
 public:
  enum class LabelStyle {
    None,
    Requirement,
    Reward,
    Reward_Buffed,
    Reward_Debuffed,
    Percent,
    PlainNumber,
    Gain_Capped,
    Gain_Uncapped,
    Loss_Capped,
    Loss_Uncapped,
    YouHave,
    YouHave_Capped,
    Buff,
    SS_Overview_Buff,
    SS_Overview_Reward,
    Missing,
    Alliance_Has,
    Custom,
  };
  struct InitData {
    InitData() = default;
    InitData(const RedeemerObject& line, LabelStyle labelStyle)
        : redeemerObject(line), labelStyle(labelStyle), number(static_cast<std::int32_t>(line.quantity)) {}

    std::optional<RedeemerObject> redeemerObject;
    std::string customSpriteOverride;  // an icon in place of the good's own
    LabelStyle labelStyle = LabelStyle::None;
    std::int32_t number = -1;
  };
};
