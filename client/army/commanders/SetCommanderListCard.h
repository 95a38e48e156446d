#pragma once

#include <cstdint>
#include <memory>

#include "client/core/runtime/Action.h"
#include "client/rules/data/CommanderData.h"
#include "client/ui/widgets/UITextureRef.h"
#include "toolkit/controls/ProgressBar.h"
#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/Label.h"

// A commander's card in a collection. Owned commanders sort first, then those that can be unlocked, then those of whom
// the player has some shards.
class SetCommanderListCard : public engine::Component {
 public:
  using Commander = std::shared_ptr<CommanderData>;

  std::int32_t sortIndex = 0;
  Commander config;  // its _id is empty if the player does not own the commander
  Hux::Action<const Commander&> onCommanderCardTapped;

  void Initialize(std::int32_t sortIndex, const Commander& commander, const Hux::Action<const Commander&>& tapped);
  static bool CompareTo(const SetCommanderListCard& left, const SetCommanderListCard& right) {
    return left.sortIndex < right.sortIndex;
  }
  void OnTapped() { onCommanderCardTapped(config); }

  static void describe(auto& type) {
    Fields<&SetCommanderListCard::IconCommander, &SetCommanderListCard::LabelLevel, &SetCommanderListCard::LabelName,
           &SetCommanderListCard::SpriteLocked, &SetCommanderListCard::ProgressBar,
           &SetCommanderListCard::ProgressLabel, &SetCommanderListCard::ReadyToUnlock>(type);
    type.method("OnTapped", &SetCommanderListCard::OnTapped);
  }

 private:
  void ShowProgress();

  engine::Ref<Hux::UITextureRef> IconCommander;
  engine::Ref<toolkit::Label> LabelLevel, LabelName, ProgressLabel;
  engine::Ref<toolkit::Sprite> SpriteLocked;
  engine::Ref<toolkit::ProgressBar> ProgressBar;
  engine::Ref<engine::SceneObject> ReadyToUnlock;
};
