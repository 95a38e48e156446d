#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "client/ui/hud/radial/MenuItemData.h"
#include "client/ui/view/Updaters.h"
#include "client/ui/view/ViewComponent.h"
#include "engine/render/Camera.h"

// Icons for the center of the menu. A RadialIcon with a std::monostate stands for none.
struct RadialCombatIcon {};
struct RadialAllianceIcon {
  int iconId = 0;  // icon of the alliance's badge
};
struct RadialUndefendedIcon {};
struct RadialCommanderIcon {
  std::string commanderId;
  int level = 0;
};
using RadialIcon =
    std::variant<std::monostate, RadialCombatIcon, RadialAllianceIcon, RadialUndefendedIcon, RadialCommanderIcon>;

struct RadialMenuProperties : ReactiveViewLayer::GameObjectProperties {
  std::string selectionId;                                        // when it changes, the menu opens again
  ReactiveViewLayer::PositionUpdater::Provider getWorldPos = {};  // selection's position, or RadialMenu::INVALID_POS
  std::vector<MenuItemData> menuItems = {};                       // at most RadialConfig::MaxButtons of them are shown
  RadialIcon iconData = {};
};

// The buttons around the selection on the map. Needs the contexts "worldCamera" and "uiCamera".
class RadialMenu : public ReactiveViewLayer::View<RadialMenuProperties> {
 public:
  static constexpr engine::Vector3 INVALID_POS{-1, -1, -1};  // unknown position; the menu stays where it is
  static constexpr engine::Vector3 kLevelIndicatorScale{0.55f, 0.55f, 0.55f};

  static RadialMenu* Instance();                                            // the visible menu, or null
  engine::SceneObject* GetRadialButton(std::string_view actionName) const;  // null if there is none

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentWillUnmount() override;

 protected:
  void ComponentWillUpdate(const Properties& newProps) override;

 private:
  ReactiveViewLayer::ElementPtr HeaderIcon() const;  // null if there is no icon
  ReactiveViewLayer::ElementPtr ButtonFor(std::size_t index);
  void OnHeaderTapped();
  void OnItemTapped(MenuItemData item);
  void ShowIntro();
  void UpdatePosition();  // called every frame

  bool wasOffScreen_ = false;  // whether the selection has left the screen
  using CameraRef = engine::Ref<engine::Camera>;
  ReactiveViewLayer::Child<engine::SceneObject> menu_{this, "Radial"};
  ReactiveViewLayer::Context<CameraRef> worldCamera{this, "worldCamera"};
  ReactiveViewLayer::Context<CameraRef> uiCamera{this, "uiCamera"};
};
