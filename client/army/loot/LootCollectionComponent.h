#pragma once

#include <cstdint>
#include <memory>

#include "client/ui/view/ViewComponent.h"
#include "client/world/data/ClientContinentContext.h"

struct LootCollectionProperties : ReactiveViewLayer::GameObjectProperties {
  std::int32_t tier = 0;                            // tier of the harvestable
  std::shared_ptr<WorldShared::EntityData> entity;  // the army that harvests; null: none
};

// A pile of crates beside an army that harvests on the map. It grows with what has been collected.
class LootCollectionComponent : public ReactiveViewLayer::View<LootCollectionProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override { UpdateFromProps(); }

  void UpdateFromProps();

 private:
  void Show(int step);  // -1: no crates

  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
  ReactiveViewLayer::Child<engine::SceneObject> lootPile{this, "LootPile"};
  bool isRally = false;
};
