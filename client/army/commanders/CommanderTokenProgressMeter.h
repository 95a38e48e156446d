#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "client/rules/data/RedeemerObject.h"
#include "client/ui/widgets/UITextureRef.h"
#include "toolkit/controls/ProgressBar.h"
#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/Label.h"

// Shows how many of a required item the player has, such as a commander's shards or a talent's tokens. A tap on the
// picture explains the item.
class CommanderTokenProgressMeter : public engine::Component {
 public:
  std::string itemId;
  std::int32_t itemCount = 0;  // required amount; at least 1

  void Refresh(std::string_view itemId, std::int32_t needed);
  // Shows the cost like `Refresh`, and which level it is for, unless `level` is 0.
  void SetRequirementCost(const RedeemerObject& cost, std::int32_t level);

  static void describe(auto& type) {
    Fields<&CommanderTokenProgressMeter::TextLabel, &CommanderTokenProgressMeter::CountLabel,
           &CommanderTokenProgressMeter::Icon, &CommanderTokenProgressMeter::ProgressBar,
           &CommanderTokenProgressMeter::RequirementLabel, &CommanderTokenProgressMeter::Foreground>(type);
    type.method("OnHintSwipe", &CommanderTokenProgressMeter::OnHintSwipe);
  }

 private:
  void OnHintSwipe();  // leads to a source of the item

  engine::Ref<toolkit::Label> TextLabel, CountLabel, RequirementLabel;  // TextLabel and RequirementLabel may be absent
  engine::Ref<Hux::UITextureRef> Icon;
  engine::Ref<toolkit::ProgressBar> ProgressBar;
  engine::Ref<toolkit::Sprite> Foreground;  // may be absent
};
