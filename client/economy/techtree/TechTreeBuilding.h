#pragma once

#include <memory>
#include <string>

#include "client/region/scene/BuildingViewBehaviour.h"
#include "client/ui/view/Listening.h"
#include "engine/scene/SceneObject.h"

// Shows on the model of a research hall whether research is running.
class TechTreeBuilding : public BuildingViewBehaviour, public Hux::Listening {
 public:
  engine::Ref<engine::SceneObject> ResearchActiveFX, ResearchInactiveObj;  // ResearchInactiveObj may be null

  void SetBuildingData(const std::shared_ptr<BuildingData>&) override { UpdateState(); }

  void Remember(engine::InitialState& initialState) override {
    BuildingViewBehaviour::Remember(initialState);
    initialState.Keep(researchState);
  }

  static void describe(auto& type) {
    Fields<&TechTreeBuilding::ResearchActiveFX, &TechTreeBuilding::ResearchInactiveObj>(type);
  }

 protected:
  void OnCreate() override;
  void OnDestroy() override { StopListening(); }

 private:
  enum class ResearchState { Inactive, InProgress };

  void OnNodeUpdated(const std::string&) { UpdateState(); }
  void UpdateState();
  void UpdateResearchState(ResearchState state);

  ResearchState researchState = ResearchState::Inactive;  // the state that the model shows; Inactive in the template
};
