/*
 * Holds the props and scene references through which one map object is shown. The names given to
 * the Child members must match those that Render uses for its elements, so change them together.
 * Mounting and each update end in UpdateFromProps, which hands the current props to those
 * children.
 */
#pragma once

#include <cstdint>
#include <memory>

#include "client/army/loot/LootColorComponent.h"
#include "client/ui/view/ViewComponent.h"
#include "client/world/data/ClientContinentContext.h"
#include "client/world/map/objects/BaseColorComponent.h"

struct ObjectViewProperties : ReactiveViewLayer::GameObjectProperties {
  // Must be set before rendering, as the component reads it without a null check.
  std::shared_ptr<WorldShared::ObjectData> data;
  std::int32_t tier = 0;
  bool isChallengeActive = false;
};

// A harvestable or a camp on the map, with the tent of the army that works there.
class ObjectViewComponent : public ReactiveViewLayer::View<ObjectViewProperties> {
 public:
  enum class HarvestableVisualState { None, Inactive, Active, Cooldown };  // which part of the model shows

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override { UpdateFromProps(); }
  void ComponentWillUnmount() override;

 private:
  using Vector3 = engine::Vector3;
  template <class T>
  using Child = ReactiveViewLayer::Child<T>;
  using ObjectRef = engine::Ref<engine::SceneObject>;

  void AddCamp(ReactiveViewLayer::ViewElement& root, const Vector3& position) const;
  void AddHarvestable(ReactiveViewLayer::ViewElement& root, const Vector3& position) const;
  void AddTent(ReactiveViewLayer::ViewElement& root, const Vector3& position,
               const WorldShared::EntityData& army) const;
  ReactiveViewLayer::ElementPtr RenderDirt(const Vector3& position) const;
  // Besides returning the rotation, sets source to the entity that spawned the object, or to null.
  engine::Quaternion GetModelRotation(std::shared_ptr<WorldShared::EntityData>& source) const;
  bool IsHarvestable() const { return props->data->type == WorldShared::ObjectType::Harvestable; }
  std::shared_ptr<WorldShared::EntityData> HexOwner() const;

  void UpdateFromProps();
  void TryToSetNPCLootColor();
  void UpdateSparkle();
  void Tick();
  void UpdateHarvestableVisualState(HarvestableVisualState state);

  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
  Child<engine::SceneObject> model{this, "Model"};
  Child<engine::SceneObject> quantityGO{this, "QuantityIndicator"};
  Child<engine::SceneObject> levelGO{this, "LevelIndicator"};
  // Covers just the tent of an army without groupData; the other kind has a different name.
  Child<BaseColorComponent> tentColor{this, "CommanderHarvestBldg"};
  Child<LootColorComponent> lootColor{this, "LootCrate"};  // only camps have one
  ObjectRef activeGO, inactiveGO, cooldownGO;              // parts of the model
  // Created at the first challenge, then switched on and off.
  ObjectRef sparkle;
  // Game time, from which unmounting works out how long the object was shown.
  float mountTime = 0;
  // None lasts until mounting, so that the first real state is applied.
  HarvestableVisualState harvestableVisualState = HarvestableVisualState::None;
};
