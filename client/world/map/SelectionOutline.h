#pragma once

#include <string>

#include "client/rules/data/HexPos.h"
#include "client/ui/view/Updaters.h"
#include "client/ui/view/ViewComponent.h"

struct SelectionOutlineProperties : ReactiveViewLayer::GameObjectProperties {  // use SetLocalScale for a larger ring
  std::string prefabPath;
  ReactiveViewLayer::PositionUpdater::Provider getWorldPos;
  engine::Color color{1};  // white: the template's own color
};

// A ring on the ground that follows `getWorldPos`.
class SelectionOutline : public ReactiveViewLayer::View<SelectionOutlineProperties> {
 public:
  static SelectionOutlineProperties Around(HexPos hex, bool isLarge);  // `isLarge`: includes the six neighboring hexes

  ReactiveViewLayer::ElementPtr Render() override {
    auto root = GetComponentRoot();
    root->Add(Prefab("Outline", props->prefabPath));
    return root;
  }
  void ComponentDidMount() override { UpdateFromProps(); }
  void ComponentDidUpdate() override { UpdateFromProps(); }

 private:
  void UpdateFromProps();

  ReactiveViewLayer::Child<engine::SceneObject> outline{this, "Outline"};
};
