/*
 * Switches a perch between its locked and unlocked look. The state is worked out afresh after
 * mounting, after each update of the view and whenever the buffs change, and nothing is remembered
 * between these calls. IsUnlocked reads the condition from the config row of the region object,
 * and UpdateState applies the answer to the scene object.
 */
#include "client/region/perches/SkyreaverPerchView.h"

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/core/runtime/Util.h"
#include "client/rules/data/RegionRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/sdk/rewards/BuffsManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "engine/core/Text.h"
#include "engine/render/Renderer.h"

void SkyreaverPerchView::ComponentDidMount() {
  RegionObjectView::ComponentDidMount();
  Listen<Hux::Zentro::BuffsManager>(&Hux::Zentro::BuffsManager::OnBuffsUpdated, &SkyreaverPerchView::UpdateState);
  UpdateState();
}

void SkyreaverPerchView::ComponentDidUpdate() {
  RegionObjectView::ComponentDidUpdate();
  UpdateState();
}

bool SkyreaverPerchView::IsUnlocked() const {
  const RegionObjects* row = RulesFacade::Instance().GetRegionObjectsConfig(props->regionObjectId);
  if (!row) return false;
  const std::string& unlock = row->unlockId;
  if (unlock.empty()) return true;
  // An ID containing "slot" is looked up among the player's unlocks. Otherwise only "rental1" and
  // "rental2" can open the perch, each while its own rental is active, so an unknown ID means
  // locked.
  if (engine::ContainsText(unlock, "slot")) return LocalPlayerUtils::IsUnlocked(unlock);
  return (unlock == "rental1" && ClientCommanderUtils::HasActiveRentalSlot1()) ||
         (unlock == "rental2" && ClientCommanderUtils::HasActiveRentalSlot2());
}

void SkyreaverPerchView::UpdateState() {
  if (!regionObj) return;
  const bool isUnlocked = IsUnlocked();
  if (LocalPlayerUtils::IsKovant()) {
    if (auto* lamps = regionObj->Get<engine::Renderer>()) lamps->SetEnabled(isUnlocked);
    if (engine::SceneObject* light = regionObj->Find("Light")) light->SetActive(isUnlocked);
    return;
  }
  engine::SceneObject* geometry = Hux::Util::GetObjectContainingName(regionObj.Get(), "GeoContainer");
  engine::SceneObject* active = Hux::Util::GetObjectExactMatch(geometry, "active");
  engine::SceneObject* inactive = Hux::Util::GetObjectExactMatch(geometry, "inactive");
  // Both models are needed, since exactly one of them may show. If either is missing, the perch
  // stays as it is.
  if (!active || !inactive) return engine::log::Warning("The perch {} is malformed", regionObj->Path());
  active->SetActive(isUnlocked);
  inactive->SetActive(!isUnlocked);
}
