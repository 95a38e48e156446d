#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "client/army/map/CommanderColorComponent.h"
#include "client/army/map/CommanderPathFollower.h"
#include "client/ui/view/ViewComponent.h"
#include "client/world/camera/WorldCameraActions.h"

struct ArmyEntityProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<WorldShared::EntityData> entityData;
  WorldCameraMode cameraMode = WorldCameraMode::Local;
};

// An army that moves across the map: its commander, the rally members with it, and its route.
class ArmyEntityView : public ReactiveViewLayer::View<ArmyEntityProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override { UpdateFromProps(); }
  void ComponentDidUpdate() override { UpdateFromProps(); }

 private:
  bool ShowMoveLine() const;
  void OnPlayerCommander(engine::SceneObject* commander);
  void UpdateFromProps();

  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
  ReactiveViewLayer::Child<engine::SceneObject> commanderGO{this, "PlayerCommander",
                                                            &ArmyEntityView::OnPlayerCommander};
  engine::Ref<CommanderPathFollower> pathFollower;
  engine::Ref<CommanderColorComponent> flagComponent;
};

struct StaticArmyEntityProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<WorldShared::EntityData> entityData;
};

// An army that rests on the map: the tent of its camp, or its fight.
class StaticArmyEntityView : public ReactiveViewLayer::View<StaticArmyEntityProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override { UpdateFromProps(); }
  void ComponentDidUpdate() override { UpdateFromProps(); }

 private:
  void UpdateFromProps();

  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
  ReactiveViewLayer::Child<WMColorComponent> tentColor{this, "CommanderHarvestBldg"};
};

struct TravelingRallyMembersProperties : ReactiveViewLayer::GameObjectProperties {
  std::int32_t memberCount = 0;         // participants of the rally, including the leader
  std::vector<std::string> commanders;  // ids of the other participants' commanders, who ride on the escorts
  std::string prefab;
  WorldShared::EntityFaction faction{};
  WorldShared::EntityEnteredHexOutcome moveIntent{};
};

// The armies that travel with the leader of a rally. Their formation shows what they are going to do.
class TravelingRallyMembersView : public ReactiveViewLayer::View<TravelingRallyMembersProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
};
