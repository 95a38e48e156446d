#pragma once

#include <memory>

#include "client/region/scene/BuildingViewBehaviour.h"
#include "engine/scene/SceneObject.h"

// Shows on the model of a crafting building whether it is working.
class CraftBuilding : public BuildingViewBehaviour {
 public:
  enum class State { Active, Inactive };

  engine::Ref<engine::SceneObject> ActiveStateGO, InactiveStateGO;  // each may be absent

  void SetBuildingData(const std::shared_ptr<BuildingData>& buildingData) override;
  void OncePerSecond();
  void UpdateState(State state);

  void Remember(engine::InitialState& initialState) override {
    BuildingViewBehaviour::Remember(initialState);
    initialState.Keep(buildingData, state);
  }

  static void describe(auto& type) { Fields<&CraftBuilding::ActiveStateGO, &CraftBuilding::InactiveStateGO>(type); }

 protected:
  void OnCreate() override;
  void OnStart() override { UpdateState(state); }
  void OnDestroy() override;

 private:
  std::shared_ptr<BuildingData> buildingData;
  State state = State::Active;  // state that the model shows
};

// Switches all crafting buildings between looking idle and looking busy, whatever their real state.
class CraftBuildingActiveToggle : public engine::Component {
 public:
  bool isActive = false;  // state that the next call shows

  void Toggle();

  static void describe(auto& type) { type.method("Toggle", &CraftBuildingActiveToggle::Toggle); }
};

// Marks the model of a crafting building.
class CraftBuildingAnimationController : public engine::Component {};
