/*
 * Creates the power's effect at the owner's place and attaches it as a child.
 */
#include "client/combat/scene/effects/SimplePowerController.h"

#include "engine/core/Log.h"

REGISTER_CLASS(PowerController, engine::Component);
REGISTER_CLASS(SimplePowerController, PowerController);

void SimplePowerController::OnCreate() {
  if (!m_VFXPrefab) {
    return engine::log::Error("ERROR! SimplePowerController has null VFX Prefab set. Check Inspector!");
  }
  engine::SceneObject* effect = m_VFXPrefab->Instantiate(Owner().Position(), Owner().Rotation());
  effect->SetName(effect->Name() + "[SPC:VFXObject]");
  // The radius is read once here, so a later SetRadius does not resize the effect.
  if (m_enableVFXScaling) effect->SetLocalScale(Vector3(2 * m_radius));
  effect->SetParent(&Owner());
}
