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
  State state = State::Active;  // as currently shown
};

// A switch that shows all crafting buildings as idle, then all of them as working, and so on, whatever their real
// state.
class CraftBuildingActiveToggle : public engine::Component {
 public:
  bool isActive = false;  // what the next call shows

  void Toggle();

  static void describe(auto& type) { type.method("Toggle", &CraftBuildingActiveToggle::Toggle); }
};

// Marks the model of a crafting building.
class CraftBuildingAnimationController : public engine::Component {};
