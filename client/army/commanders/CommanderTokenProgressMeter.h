#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "client/rules/data/RedeemerObject.h"
#include "client/ui/widgets/UITextureRef.h"
#include "toolkit/controls/ProgressBar.h"
#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/Label.h"

// How many of an item the player has, of those that he needs: shards of a commander, tokens of a talent. A tap on its
// picture explains it.
class CommanderTokenProgressMeter : public engine::Component {
 public:
  std::string itemId;
  std::int32_t itemCount = 0;  // that he needs; 1 or more

  void Refresh(std::string_view itemId, std::int32_t needed);
  // Also says which level the cost is for, unless that is 0.
  void SetRequirementCost(const RedeemerObject& cost, std::int32_t level);

  static void describe(auto& type) {
    Fields<&CommanderTokenProgressMeter::TextLabel, &CommanderTokenProgressMeter::CountLabel,
           &CommanderTokenProgressMeter::Icon, &CommanderTokenProgressMeter::ProgressBar,
           &CommanderTokenProgressMeter::RequirementLabel, &CommanderTokenProgressMeter::Foreground>(type);
    type.method("OnHintSwipe", &CommanderTokenProgressMeter::OnHintSwipe);
  }

 private:
  void OnHintSwipe();  // leads to where there are more of them

  engine::Ref<toolkit::Label> TextLabel, CountLabel, RequirementLabel;  // the first and the last may be absent
  engine::Ref<Hux::UITextureRef> Icon;
  engine::Ref<toolkit::ProgressBar> ProgressBar;
  engine::Ref<toolkit::Sprite> Foreground;  // may be absent
};
