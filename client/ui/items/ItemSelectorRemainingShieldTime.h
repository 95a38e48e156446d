#pragma once

#include <string>

#include "client/ui/items/ItemSelectorRemainingTime.h"
#include "toolkit/sprites/Sprite.h"

// Shows the remaining time of a shield, with an icon for its state.
class ItemSelectorRemainingShieldTime : public ItemSelectorRemainingTime {
 public:
  struct RemainingTime : ItemSelectorRemainingTime::RemainingTime {
    bool ShieldActive = false, ShieldUnavailable = false;
  };
  using OnRemainingTime = Hux::Function<bool, RemainingTime&>;  // fills in what to show; false: shows "Not active"

  static engine::SceneObject* GetPrefab();
  void InitUI(const std::string& title, const std::string& infoTitle, const std::string& info,
              const OnRemainingTime& onRemainingTime);

  static void describe(auto& type) {
    Fields<&ItemSelectorRemainingShieldTime::OrLabel, &ItemSelectorRemainingShieldTime::MainIcon,
           &ItemSelectorRemainingShieldTime::AltIcon>(type);
  }

 protected:
  void Populate() override;

 private:
  engine::Ref<toolkit::Widget> OrLabel;  // the word "or" between the two lines
  engine::Ref<toolkit::Sprite> MainIcon, AltIcon;
  OnRemainingTime m_onRemainingTime;
  RemainingTime m_remainingTime;
};
