#pragma once

#include <string>
#include <vector>

#include "client/progression/levelups/AspirationalController.h"
#include "client/ui/view/ViewComponent.h"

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

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  std::string Title() const;
  void OnModel(engine::SceneObject* source);
  void UpdateModel();
  void OnTapped();

  ReactiveViewLayer::Child<engine::SceneObject> container{this, "Stage/ModelContainer"};
  ReactiveViewLayer::Child<toolkit::Widget> back{this, "Back"};
  engine::Ref<engine::SceneObject> model;
  int modelQueue = -1;
};
