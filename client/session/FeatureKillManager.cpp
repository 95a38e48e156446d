/*
 * Answers whether a feature is switched off by looking its id up in the KillData of the one live
 * manager. Entries arrive from the backend through OnData and from local switches through
 * SwitchFeature or SetKillSwitchState. Local switches overwrite KillData but leave
 * serverFeatureData alone, so RevertFeature can go back to what the backend last sent. Set and
 * SetFlag are where KillData changes, and both tell the listeners afterwards, so a listener that
 * asks again sees the new state.
 */
#include "client/session/FeatureKillManager.h"

#include "client/core/data/Dot.h"
#include "client/fx/FloatingTextManager.h"
#include "client/rules/data/BuildingRows.h"
#include "client/session/PlayerProfileManager.h"
#include "engine/core/Find.h"
#include "engine/core/NotifyAll.h"

// Null means that there is no manager or no entry for the id. The checks treat both as a feature
// that is neither disabled nor hidden.
const FeatureKillManager::FeatureData* FeatureKillManager::Find(std::string_view id) {
  if (!instance) return nullptr;
  return engine::FindByKey(instance->KillData, id);
}

bool FeatureKillManager::IsFeatureDisabled(std::string_view id) {
  const FeatureData* feature = Find(id);
  return feature && feature->disabled;
}

bool FeatureKillManager::IsFeatureHidden(std::string_view id) {
  const FeatureData* feature = Find(id);
  return feature && feature->hidden;
}

bool FeatureKillManager::IsFeatureHidden(const BuildingConfig& building) {
  return IsFeatureHidden(building.id) || IsFeatureHidden(building.BuildingType) ||
         IsFeatureHidden(building.BuildingClass);
}

bool FeatureKillManager::IsFeatureDisabled(const BuildingConfig& building) {
  std::string id;
  return IsFeatureDisabled(building, id);
}

bool FeatureKillManager::IsFeatureDisabled(const BuildingConfig& building, std::string& id) {
  id.clear();
  // Goes from the narrowest name to the widest and stops at the first match. If the type and the
  // class are both disabled but the id is not, the caller gets the type.
  for (const std::string_view feature : {std::string_view(building.id), std::string_view(building.BuildingType),
                                         std::string_view(building.BuildingClass)}) {
    if (!IsFeatureDisabled(feature)) continue;
    id = feature;
    return true;
  }
  return false;
}

void FeatureKillManager::DisableFeature(std::string_view id) { SetFlag(id, &FeatureData::disabled); }
void FeatureKillManager::HideFeature(std::string_view id) { SetFlag(id, &FeatureData::hidden); }

void FeatureKillManager::SetFlag(std::string_view id, bool FeatureData::*flag) {
  // The map needs an owned string as its key, and the copy stays valid while listeners run,
  // whatever the caller's view points to.
  const std::string feature(id);
  // Creates the entry with both flags off if there is none. The exchange yields the old value, so
  // switching on a flag that is already on notifies nobody.
  if (std::exchange(KillData[feature].*flag, true)) return;
  engine::NotifyAll("FeatureKillManager.OnFeatureKillChanged", OnFeatureKillChanged, feature);
}

void FeatureKillManager::RevertFeature(std::string_view id) {
  // An id without an entry is left alone, so reverting an unknown feature neither adds one nor
  // notifies listeners.
  if (const std::string feature(id); KillData.contains(feature)) Set(feature, serverFeatureData[feature]);
}

void FeatureKillManager::SwitchFeature(std::string_view id, const FeatureData& feature) {
  if (feature.disabled) return DisableFeature(id);
  if (feature.hidden) {
    HideFeature(id);
  } else {
    RevertFeature(id);
  }
}

void FeatureKillManager::Set(const std::string& id, const Json& server) {
  // Replaces both flags at once, which also drops what DisableFeature or HideFeature had set.
  KillData[id] = {Hux::Dot::Bool("disabled", server), Hux::Dot::Bool("hidden", server)};
  engine::NotifyAll("FeatureKillManager.OnFeatureKillChanged", OnFeatureKillChanged, id);
}

void FeatureKillManager::SetKillSwitchState(const std::vector<std::string>& ids) {
  // Ids are copied out first, because reverting notifies listeners, and one that adds a feature
  // could invalidate an iteration over KillData.
  std::vector<std::string> otherIds;
  for (const auto& [id, feature] : KillData) {
    if (!engine::Contains(ids, id)) otherIds.push_back(id);
  }
  for (const std::string& id : otherIds) RevertFeature(id);
  for (const std::string& id : ids) DisableFeature(id);
}

void FeatureKillManager::KillFeaturesFromDataStore() {
  PlayerProfileManager* profile = PlayerProfileManager::Instance();
  if (!profile) return;
  std::vector<std::string> activeIds;
  for (const auto& [id, feature] : Table(profile->GetKillSwitchList())) {
    SwitchFeature(id, feature);
    // An entry with both flags off has just reverted its feature and has no further use, so it is
    // collected here and removed from the profile after the loop.
    if (!feature.disabled && !feature.hidden) activeIds.push_back(id);
  }
  if (!activeIds.empty()) profile->RemoveKillSwitchEntries(activeIds);
}

void FeatureKillManager::RemoveAllSwitchesFromDataStore() {
  if (PlayerProfileManager* profile = PlayerProfileManager::Instance()) profile->ClearAllSwitches();
}

void FeatureKillManager::OnData(const Json& data, Hux::Action<bool> callback) {
  const Json features = Hux::Dot::Object("features", data);
  // Stored before the loop, so that a listener that reverts a feature during it already gets the
  // new backend settings.
  serverFeatureData = features;
  for (const auto& [id, feature] : features.Members()) {
    // Entries with an empty id or a value that is not a table are skipped.
    if (!id.empty() && feature.IsTable()) Set(std::string(id), feature);
  }
  callback(true);
}

void FeatureKillManager::DisabledUI() { FloatingTextManager::SpawnTextUI("ID_FEATURE_DISABLED"); }
