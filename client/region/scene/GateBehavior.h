#pragma once

#include <memory>
#include <string>

#include "client/army/CommanderManager.h"
#include "client/region/scene/BuildingViewBehaviour.h"
#include "engine/scene/SceneObject.h"

// Shows on the gate's model whether a commander defends it, and whether the last attack broke it.
class GateBehavior : public BuildingViewBehaviour {
 public:
  void SetBuildingData(const std::shared_ptr<BuildingData>&) override { SetVisuals(); }

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  using Part = engine::Ref<engine::SceneObject>;

  template <class Do>
  void ForEachEvent(const Do& each);
  void SetVisuals();
  void SetDefendedState();
  void LogMissingCommander() const;
  void OnUnlock(const std::string&) { SetVisuals(); }
  void OnCommandersChange(const CommanderManager::CommanderList&) { SetVisuals(); }
  void OnDefenderLoaded(engine::SceneObject* source);

  Part defenseRoot, baseState, broken, defended, undefended;
  Part gateDefender;
  std::string missingCommander;  // last commander that was logged as missing
};
