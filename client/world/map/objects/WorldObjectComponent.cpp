/*
 * Ties map models to the entity or object they show, and switches their levels of detail. Each
 * component registers with WorldCameraStore on start and unregisters on destruction, and UpdateLOD
 * activates the one level that matches the camera mode it is given.
 */
#include "client/world/map/objects/WorldObjectComponent.h"

#include "client/core/runtime/Util.h"
#include "client/world/camera/WorldCameraStore.h"

void WorldObjectComponent::SetUp(engine::SceneObject& model, WorldObjectType type, const std::string& id) {
  model.GetOrAdd<WorldObjectComponent>();
  // The search starts at the parent, so components on sibling parts get the same type and id. The
  // model's own component is added first so that it is covered too.
  for (auto* part : Hux::Util::FindAllComponents<WorldObjectComponent>(model.Parent())) {
    part->type = type;
    part->id = id;
  }
}

void WorldObjectComponent::UpdateLOD(WorldCameraMode mode) {
  if (LocalLOD) LocalLOD->SetActive(mode == WorldCameraMode::Local);
  if (StrategyLOD) StrategyLOD->SetActive(mode == WorldCameraMode::Strategy);
  if (OverviewLOD) OverviewLOD->SetActive(mode == WorldCameraMode::Overview);
}

void WorldObjectComponent::Remember(engine::InitialState& initialState) {
  Component::Remember(initialState);
  initialState.Keep(type, id);
  // Selects the level of detail for the camera's current distance, because the template shows the close-up level.
  initialState.Add([this] { WorldCameraStore::Instance().RegisterWorldObject(*this); });
}

void WorldObjectComponent::OnStart() { WorldCameraStore::Instance().RegisterWorldObject(*this); }
void WorldObjectComponent::OnDestroy() { WorldCameraStore::Instance().UnregisterWorldObject(*this); }

REGISTER_CLASS(WorldObjectComponent, engine::Component);
