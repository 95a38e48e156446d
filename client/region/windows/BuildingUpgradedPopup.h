#pragma once

#include <memory>

#include "client/ui/window/Window.h"
#include "toolkit/text/Label.h"

struct BuildingData;

struct BuildingUpgradedAspirationalClosed {};  // an action: the player sees his town again

// Celebrates a new level of a building, and shows what that brings. A tap ends its entrance, the next one closes it.
class BuildingUpgradedPopup : public Hux::Window {
 public:
  // As soon as the player does nothing else, and only if the level brings something.
  static void Open(const std::shared_ptr<BuildingData>& building);

  void SetupWindow() override;
  void OnTapped();

  static void describe(auto& type) {
    Fields<&BuildingUpgradedPopup::Headline, &BuildingUpgradedPopup::LevelLabel, &BuildingUpgradedPopup::Cards>(type);
    type.method("OnTapped", &BuildingUpgradedPopup::OnTapped);
  }

 private:
  bool EndEntrance();  // false: it was over

  engine::Ref<toolkit::Label> Headline, LevelLabel;
  engine::Ref<engine::SceneObject> Cards;
};
