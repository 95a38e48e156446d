#pragma once

#include <cstdint>

#include "client/core/runtime/Action.h"
#include "client/ui/widgets/UITextureRef.h"
#include "toolkit/text/Label.h"

struct CommanderConfig;

// One of a commander's talents: its picture, and its rank or a lock.
class CommanderTalentCard : public engine::Component {
 public:
  std::int32_t talentIndex = -1;      // index in CommanderConfig::talents
  Hux::Action<std::int32_t> onClick;  // receives talentIndex

  // If `rank` is below 0, shows the rank that the player has reached.
  void Refresh(const CommanderConfig& commander, std::int32_t commanderLevel, std::int32_t talentIndex,
               const Hux::Action<std::int32_t>& tapped = {}, std::int32_t rank = -1);

  static void describe(auto& type) {
    Fields<&CommanderTalentCard::RankLabel, &CommanderTalentCard::Icon, &CommanderTalentCard::LockIcon>(type);
    type.method("OnClick", &CommanderTalentCard::OnClick);
  }

 private:
  void OnClick();

  engine::Ref<toolkit::Label> RankLabel;
  engine::Ref<Hux::UITextureRef> Icon;
  engine::Ref<toolkit::Widget> LockIcon;
};
