/*
 * Creates copies of effect templates, either free in the world or as children of a moving part,
 * and schedules each copy's destruction so that repeated events don't pile up objects. If the
 * template or the position is missing, nothing is created.
 */
#include "client/world/sacred-sites/pce_kovant_sacredSite_01_controller.h"

#include "engine/scene/World.h"

REGISTER_CLASS(pce_kovant_sacredSite_01_controller, engine::Component, "ShaftBreaks");

void pce_kovant_sacredSite_01_controller::CreateInWorldSpace(const Object& effect, const Object& at, float seconds) {
  if (!effect || !at) return;
  engine::SceneObject* brokenPart = effect->Instantiate(at->Position(), engine::kNoRotation);
  brokenPart->SetLocalScale(engine::Vector3(1));
  engine::Destroy(brokenPart, seconds);
}

void pce_kovant_sacredSite_01_controller::CreateInHeirarchy(const Object& effect, const Object& at) {
  constexpr float kSeconds = 10;
  if (!effect || !at) return;
  engine::SceneObject* brokenPart = effect->Instantiate(at.Get());
  brokenPart->SetLocalPosition(engine::Vector3(0));
  // Together with the position and scale, this replaces the template's own placement, so the
  // effect sits exactly on its parent.
  brokenPart->SetLocalRotation(engine::kNoRotation);
  brokenPart->SetLocalScale(engine::Vector3(1));
  engine::Destroy(brokenPart, kSeconds);
}
