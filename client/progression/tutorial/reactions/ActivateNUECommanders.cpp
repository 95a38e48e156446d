/*
 * Passes the start of an object in a cinematic on to NUEStore as an enter or exit action, so the
 * cinematic sets the moment by when the object starts. The commanders' component first creates
 * dust that does not loop, if it has a frame object, and sends its action either way.
 */
#include "client/progression/tutorial/reactions/ActivateNUECommanders.h"

#include "client/fx/VFXManager.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/ui/kit/PlayerFaction.h"

REGISTER_CLASS(ActivateNUECommanders, engine::Component);
REGISTER_CLASS(ActivateNUESacredSite, engine::Component);

void ActivateNUECommanders::OnStart() {
  if (walkerFrameObject) {
    VFXManager::CreateFX("vfx_deployDust_generic_01_pre", walkerFrameObject->Position() + engine::Vector3(0, 2, -10),
                         engine::kNoRotation, /*scale=*/{1, 5, 1}, /*id=*/{}, /*max=*/1000, /*loop=*/false);
  }
  NUEStore::Instance().HandleEnterExitAction("ShowWMCommanders", {});
}

void ActivateNUESacredSite::OnStart() {
  NUEStore::Instance().HandleEnterExitAction("SetSacredSiteState", BySide("Kovant_Harvest", "Tehlani_Harvest"));
}
