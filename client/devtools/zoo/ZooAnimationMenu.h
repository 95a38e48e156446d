#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/simulation/FrameRecord.h"
#include "client/devtools/zoo/ZooLocalState.h"
#include "client/ui/view/Updaters.h"
#include "client/ui/view/ViewComponent.h"
#include "engine/render/Camera.h"
#include "toolkit/layout/Grid.h"
#include "toolkit/scroll/ScrollView.h"
#include "toolkit/text/Label.h"

struct ZooAnimationMenuProps : ReactiveViewLayer::GameObjectProperties {
  std::vector<std::string> itemList;
  std::shared_ptr<ZooLocalState> localState;
};

// Lists the animations of the selected model next to it. Tapping one plays it.
class ZooAnimationMenu : public ReactiveViewLayer::View<ZooAnimationMenuProps> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override {}  // its items stay the same for the next model; only the menu's position changes

  // Returns the state in which an entity plays this animation, or the idle one if the item is unknown.
  static WylCombatSim::EntityInfo InfoFor(std::string_view itemId);

 private:
  void AddItem(const std::string& itemId);
  static void OnClickItem(engine::SceneObject* cell);
  static engine::Vector3 PositionBeside(const engine::SceneObject* model, const engine::Camera* world,
                                        const engine::Camera* ui);

  ReactiveViewLayer::Context<engine::Ref<engine::Camera>> worldCamera{this, "worldCamera"}, uiCamera{this, "uiCamera"};
  engine::Ref<toolkit::ScrollView> scrollView;
  engine::Ref<toolkit::Grid> grid;
  engine::Ref<toolkit::Label> entityName;
};

struct ZooEntityHUDProps : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<ZooLocalState> localState;
};

// The overlay of the viewer: the menu of the selected model.
class ZooEntityHUD : public ReactiveViewLayer::View<ZooEntityHUDProps> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
};

class ZooAnimationMenuItem : public engine::Component {
 public:
  void InitItem(const std::string& itemId);
};
