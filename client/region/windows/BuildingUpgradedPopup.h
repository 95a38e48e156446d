#pragma once

#include <memory>

#include "client/ui/window/Window.h"
#include "toolkit/scroll/ScrollView.h"
#include "toolkit/text/Label.h"

struct BuildingData;

struct BuildingUpgradedAspirationalClosed {};  // an action: the popup has closed, and the player sees the town again

// Celebrates a building's new level, and shows what it brings. The first tap ends the entrance animation, the second
// closes the popup.
class BuildingUpgradedPopup : public Hux::Window {
 public:
  // Closes all other popups and opens this one a moment later, but only if the level unlocks something.
  static void Open(const std::shared_ptr<BuildingData>& building);

  void SetupWindow() override;
  void TeardownWindow() override;
  void OnTapped();

  static void describe(auto& type) {
    Fields<&BuildingUpgradedPopup::Headline, &BuildingUpgradedPopup::LevelLabel, &BuildingUpgradedPopup::Scroller,
           &BuildingUpgradedPopup::Cards>(type);
    type.method("OnTapped", &BuildingUpgradedPopup::OnTapped);
  }

 protected:
  void OnLateUpdate() override;

 private:
  bool EndEntrance();  // false if it had already ended

  engine::Ref<toolkit::Label> Headline, LevelLabel;
  engine::Ref<toolkit::ScrollView> Scroller;
  engine::Ref<engine::SceneObject> Cards;
};
