#pragma once

#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "client/ui/hud/radial/MenuItemData.h"
#include "client/ui/view/Updaters.h"
#include "client/ui/view/ViewComponent.h"
#include "engine/render/Camera.h"

// What stands in the middle of the menu.
struct RadialCombatIcon {};
struct RadialAllianceIcon {
  int iconId = 0;  // of its badge
};
struct RadialUndefendedIcon {};
struct RadialCommanderIcon {
  std::string commanderId;
  int level = 0;
};
using RadialIcon = std::variant<std::monostate, RadialCombatIcon, RadialAllianceIcon, RadialUndefendedIcon,
                                RadialCommanderIcon>;  // the first: nothing

struct RadialMenuProperties : ReactiveViewLayer::GameObjectProperties {
  std::string selectionId;  // what it is about; for another one it opens anew
  ReactiveViewLayer::PositionUpdater::Provider getWorldPos = {};  // of that, or RadialMenu::INVALID_POS
  std::vector<MenuItemData> menuItems = {};                       // as many as there are buttons
  RadialIcon iconData = {};
};

// The buttons around what is selected on the map. The tree needs "worldCamera" and "uiCamera".
class RadialMenu : public ReactiveViewLayer::View<RadialMenuProperties> {
 public:
  static constexpr engine::Vector3 INVALID_POS{-1, -1, -1};  // it stays where it is
  static constexpr engine::Vector3 kLevelIndicatorScale{0.55f, 0.55f, 0.55f};

  static RadialMenu* Instance();  // the one that is seen, or null
  engine::SceneObject* GetRadialButton(std::string_view actionName) const;  // null when it has none for that

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentWillUnmount() override;

 protected:
  void ComponentWillUpdate(const Properties& newProps) override;

 private:
  ReactiveViewLayer::ElementPtr HeaderIcon() const;  // null without one
  ReactiveViewLayer::ElementPtr ButtonFor(std::size_t place);
  void OnHeaderTapped();
  void OnItemTapped(MenuItemData item);
  void ShowIntro();
  void Follow();                                // each frame
  bool HasRoomAt(engine::Vector2 point) const;  // all its buttons can be reached

  float wantsRoomUntil_ = 0;  // in the game's time
  bool isOut_ = false;  // the player has moved its place off the screen
  using CameraRef = engine::Ref<engine::Camera>;
  ReactiveViewLayer::Child<engine::SceneObject> menu_{this, "Radial"};
  ReactiveViewLayer::Context<CameraRef> worldCamera{this, "worldCamera"};
  ReactiveViewLayer::Context<CameraRef> uiCamera{this, "uiCamera"};
};
