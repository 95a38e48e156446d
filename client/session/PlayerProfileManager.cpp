/*
 * Holds the player's saved profile values and feature switches, and exchanges both with the save
 * service. OnLoggedIn registers the manager there and starts loading. A new value goes into the
 * master table and into a table of unsaved changes; Load rebuilds the master from the saved data
 * and puts those changes on top, and the coroutine Save clears them. The static accessors work on
 * the current instance, and without one they read a null value or do nothing.
 */
#include "client/session/PlayerProfileManager.h"

#include "client/core/data/Dot.h"
#include "client/core/data/JSON.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/services/SaveLoadManager.h"
#include "client/session/RemoteLogger.h"
#include "engine/core/Class.h"
#include "engine/core/Find.h"

using Hux::Dot;

PlayerProfileManager::~PlayerProfileManager() {
  if (_instance == this) _instance = nullptr;
}

const engine::Json& PlayerProfileManager::Value(std::string_view key) {
  // Static, because the method returns a reference that must outlive the call.
  static const Json none;
  return _instance ? _instance->mMasterHT[key] : none;
}

void PlayerProfileManager::SetValue(std::string_view key, const Json& value) {
  if (!_instance) return;
  _instance->mMasterHT.Set(key, value);
  // Also kept apart from the master, because Load empties the master and would otherwise lose a
  // value that isn't saved yet.
  _instance->_changed.Set(key, value);
}

void PlayerProfileManager::Save() {
  if (!_instance) return;
  if (auto* saves = Hux::Zentro::Hub::Find<Hux::Zentro::SaveLoadManager>()) saves->Save({_instance});
}

SocialActivity::ModeType PlayerProfileManager::GetMiniChatState() {
  return Dot::Enum("", Value("minichat_state"), SocialActivity::ModeType::ALLIANCE);
}

void PlayerProfileManager::SetMiniChatState(SocialActivity::ModeType modename) {
  // Saved as the enum's number, so renumbering the modes would change the meaning of existing
  // profiles.
  SetValue("minichat_state", static_cast<int>(modename));
}

std::int32_t PlayerProfileManager::GetMOTDViewedTS() { return Dot::Integer("", Value("motdTS")); }
std::string PlayerProfileManager::GetMOTDHash() { return Dot::String("", Value("motdHash")); }

void PlayerProfileManager::KillSwitchFeatures(const Table<FeatureData>& m_features) {
  FeatureKillManager* features = FeatureKillManager::Instance();
  for (const auto& [id, feature] : m_features) {
    // Recorded even when there is no FeatureKillManager, so that the switch is still saved.
    m_featureKillList[id] = feature;
    if (features) features->SwitchFeature(id, feature);
  }
  Save();
}

void PlayerProfileManager::RemoveKillSwitchEntries(const std::vector<std::string>& features) {
  Table<FeatureData> remaining;
  std::vector<std::string> removed;
  for (const auto& [id, feature] : m_featureKillList) {
    if (!engine::Contains(features, id)) {
      remaining[id] = feature;
    } else {
      removed.push_back(id);
    }
  }
  // The list is updated before the features are reverted, so code that runs during a revert no
  // longer finds the removed switches. Ids that weren't in the list are ignored.
  m_featureKillList = std::move(remaining);
  if (FeatureKillManager* kills = FeatureKillManager::Instance()) {
    for (const std::string& id : removed) kills->RevertFeature(id);
  }
  Save();
}

void PlayerProfileManager::ClearAllSwitches() {
  std::vector<std::string> allIds;
  for (const auto& [id, feature] : m_featureKillList) allIds.push_back(id);
  // Goes through the common removal, so each feature is reverted and a single save follows.
  RemoveKillSwitchEntries(allIds);
}

void PlayerProfileManager::PreLoginData(const Json&) {
  if (RemoteLogger::GetInstance()) RemoteLogger::Init();
}

void PlayerProfileManager::OnLoggedIn() {
  _changed = Json::Table();  // unsaved values may belong to another player
  auto* saves = Hub().GetManager<Hux::Zentro::SaveLoadManager>();
  if (!saves) return;
  saves->Register(*this);
  saves->Load(Hub().LoginManager->LocalUserId(), /*ignoreLoginData=*/false);
}

// Adds the profile's values to `data`. Each feature switch is stored as a separate string of JSON.
Hux::Coroutines::Routine PlayerProfileManager::Save(Hux::Zentro::Id, Json data) {
  for (const auto& [key, value] : mMasterHT.Members()) data.Set(key, value);
  Json switches = Json::Table();
  for (const auto& [id, feature] : m_featureKillList) {
    switches.Set(id, Hux::JSON::Stringify(engine::WriteRecord(feature)));
  }
  // Must come after the master's values. Load copies all saved data into the master, including the
  // old switches under this key, and in the other order those would overwrite the current ones.
  data.Set(_KEY_FEATURE_KILL_LIST, switches);
  _changed = Json::Table();
  co_return;
}

Hux::Coroutines::Routine PlayerProfileManager::Load(Hux::Zentro::Id, Json data) {
  mMasterHT = Json::Table();
  // The order matters: unsaved changes come second and win. If 5 was saved under a key and 9 has
  // been set since, the master ends up with 9.
  for (const Json& values : {data, _changed}) {
    for (const auto& [key, value] : values.Members()) mMasterHT.Set(key, value);
  }
  const auto oldKillList = std::exchange(m_featureKillList, {});
  FeatureKillManager* features = FeatureKillManager::Instance();
  // All old switches are reverted, not just the missing ones. If a and b were switched and the new
  // data has only b, both are reverted and b alone returns to the list.
  for (const auto& [id, feature] : oldKillList) {
    if (features) features->RevertFeature(id);
  }
  for (const auto& [id, text] : Dot::Object(_KEY_FEATURE_KILL_LIST, data).Members()) {
    // Save stores each switch as text, so every entry needs its own parse.
    const Json feature = Hux::JSON::Parse(text.Text());
    m_featureKillList[std::string(id)] = {Dot::Bool("disabled", feature), Dot::Bool("hidden", feature)};
  }
  // Has to wait until the loop has filled the list with the loaded switches.
  if (features) features->KillFeaturesFromDataStore();
  co_return;
}
