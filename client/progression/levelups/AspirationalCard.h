#pragma once

#include <string>
#include <vector>

#include "client/progression/levelups/AspirationalController.h"
#include "client/ui/view/ViewComponent.h"

struct WorldHarvestableConfig;

namespace Hux {
struct WindowLayer;
}

struct AspirationalCardProps : ReactiveViewLayer::GameObjectProperties {
  AspirationalItem item;
  AspirationalItem::State state = AspirationalItem::State::NextUnlock;
};

// A card for something that a building's level unlocks. A tap explains it and, if possible, offers to lead the player
// there.
class AspirationalCard : public ReactiveViewLayer::View<AspirationalCardProps> {
 public:
  // Adds a card for each item to a row of a template.
  static void AddCards(ReactiveViewLayer::ViewElement& row, const std::vector<AspirationalItem>& items,
                       AspirationalItem::State state);

  // Returns the content of a card for something on the map that armies gather in a rally.
  static AspirationalItem MakeRallyItem(const WorldHarvestableConfig& harvestable);

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override { UpdateTitle(); }

 private:
  std::string Title() const;
  std::string Info() const;
  void OnStackChanged(const Hux::WindowLayer*) { UpdateRays(); }
  void UpdateTitle();
  void UpdateRays();
  void OnModel(engine::SceneObject* source);
  void UpdateModel();
  void OnTapped();

  ReactiveViewLayer::Child<engine::SceneObject> container{this, "Stage/ModelContainer"};
  ReactiveViewLayer::Child<toolkit::Widget> back{this, "Back"};
  ReactiveViewLayer::Child<toolkit::Label> title{this, "Title"};
  ReactiveViewLayer::Child<engine::SceneObject> rays{this, "Rays"};
  engine::Ref<engine::SceneObject> model;
  int modelQueue = -1;
};
