#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/Table.h"
#include "client/sdk/hub/Manager.h"
#include "client/sdk/services/ISaveLoadInterface.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/ModeType.h"

// Holds the player's preferences, and the features that are switched off for them. The backend stores both in the
// player's document. They are loaded after each login, and written by Save; until loaded, everything has its default
// value. Without a hub nothing can be set.
class PlayerProfileManager : public Hux::Zentro::Manager, public Hux::Zentro::ISaveLoadInterface {
 public:
  using FeatureData = FeatureKillManager::FeatureData;

  PlayerProfileManager() { _instance = this; }
  ~PlayerProfileManager() override;
  static PlayerProfileManager* Instance() { return _instance; }  // null while there is no hub

  static void Save();  // sends the current values to the backend

  // A setting that is on or off, by its id.
  static bool GetPreference(std::string_view prefId, bool defaultVal) { return GetBool(prefId, defaultVal); }
  static void SetPreference(std::string_view prefId, bool val) { SetValue(prefId, val); }

  static SocialActivity::ModeType GetMiniChatState();
  static void SetMiniChatState(SocialActivity::ModeType modename);
  static bool GetShowWMPlayerNames() { return GetBool("wm_playerNames", /*defaultValue=*/false); }
  static void SetShowWMPlayerNames(bool showNames) { SetValue("wm_playerNames", showNames); }
  static bool GetShowLegend() { return GetBool("debug_showLegend", /*defaultValue=*/false); }
  static void SetShowLegend(bool showLegend) { SetValue("debug_showLegend", showLegend); }

  // When the player last saw the message of the day, in Unix seconds, and the hash of the latest forced one.
  static std::int32_t GetMOTDViewedTS();
  static void SetMOTDViewedTS(std::int32_t ts) { SetValue("motdTS", ts); }
  static std::string GetMOTDHash();
  static void SetMOTDHash(const std::string& hash) { SetValue("motdHash", hash); }

  // For developers.
  static bool GetHideClouds() { return GetBool("debug_hideclouds", /*defaultValue=*/true); }
  static void SetHideClouds(bool hideClouds) { SetValue("debug_hideclouds", hideClouds); }
  static bool GetHexGridDebug() { return GetBool("debug_hexgrid", /*defaultValue=*/true); }
  static void SetHexGridDebug(bool hexGrid) { SetValue("debug_hexgrid", hexGrid); }
  static bool GetHexDebug() { return GetBool("debug_hexdebug", /*defaultValue=*/false); }
  static void SetHexDebug(bool hexDebug) { SetValue("debug_hexdebug", hexDebug); }
  static bool GetDebugShowAudioDebug() { return GetBool("debug_comabat_audio", /*defaultValue=*/false); }
  static void SetDebugShowAudioDebug(bool show) { SetValue("debug_comabat_audio", show); }
  static bool GetDebugShowVFXNameDebug() { return GetBool("debug_vfx_name", /*defaultValue=*/false); }
  static void SetDebugShowVFXNameDebug(bool show) { SetValue("debug_vfx_name", show); }
  static bool GetDebugShowDamageDebug() { return GetBool("debug_unit_damage", /*defaultValue=*/false); }
  static void SetDebugShowDamageDebug(bool show) { SetValue("debug_unit_damage", show); }
  static bool GetDebugShowSimDebugDraw() { return GetBool("debug_sim_debug_draw", /*defaultValue=*/false); }
  static void SetDebugShowSimDebugDraw(bool show) { SetValue("debug_sim_debug_draw", show); }
  static bool GetDebugShowPathDebug() { return GetBool("debug_unit_path_draw", /*defaultValue=*/false); }
  static void SetDebugShowPathDebug(bool show) { SetValue("debug_unit_path_draw", show); }
  static bool GetDebugShowLineGrid() { return GetBool("debug_line_view", /*defaultValue=*/false); }
  static void SetDebugShowLineGrid(bool show) { SetValue("debug_line_view", show); }
  static bool GetDebugShowWeaponRadii() { return GetBool("debug_weapon_radii", /*defaultValue=*/false); }
  static void SetDebugShowWeaponRadii(bool show) { SetValue("debug_weapon_radii", show); }
  static bool GetDebugShowEntityRadii() { return GetBool("debug_entity_radii", /*defaultValue=*/false); }
  static void SetDebugShowEntityRadii(bool show) { SetValue("debug_entity_radii", show); }
  static bool GetDebugTimerTop() { return GetBool("debug_timer_top", /*defaultValue=*/false); }
  static void SetDebugTimerTop(bool show) { SetValue("debug_timer_top", show); }
  static bool GetDebugShowBorderCells() { return GetBool("debug_combat_bordercells", /*defaultValue=*/false); }
  static void SetDebugShowBorderCells(bool show) { SetValue("debug_combat_bordercells", show); }
  static bool GetDebugShowWMTestAssets() { return GetBool("debug_world_testassets", /*defaultValue=*/false); }
  static void SetDebugShowWMTestAssets(bool show) { SetValue("debug_world_testassets", show); }
  static bool GetDebugCombineMesh() { return GetBool("debug_combine_meshes", /*defaultValue=*/false); }
  static void SetDebugCombineMesh() { SetValue("debug_combine_meshes", !GetDebugCombineMesh()); }  // toggles it

  // Features that are switched off in the player's profile. All changes are saved immediately.
  const Table<FeatureData>& GetKillSwitchList() const { return m_featureKillList; }
  void KillSwitchFeatures(const Table<FeatureData>& m_features);
  void RemoveKillSwitchEntries(const std::vector<std::string>& features);
  void ClearAllSwitches();

  void Initialize(const Hux::Zentro::Config&) override {}
  void PreLoginData(const Json& data) override;
  void OnLoggedIn() override;

  std::string_view Key() const override { return "profile"; }
  Hux::Coroutines::Routine Save(Hux::Zentro::Id userId, Json data) override;
  Hux::Coroutines::Routine Load(Hux::Zentro::Id userId, Json data) override;

 private:
  static constexpr std::string_view _KEY_FEATURE_KILL_LIST = "featureKillList";

  static const Json& Value(std::string_view key);  // null if it was never set
  static bool GetBool(std::string_view key, bool defaultValue) { return Value(key).Bool(defaultValue); }
  static void SetValue(std::string_view key, const Json& value);

  static inline PlayerProfileManager* _instance = nullptr;
  Json mMasterHT = Json::Table();
  Json _changed = Json::Table();  // values that were set but not saved yet; loading doesn't overwrite them
  Table<FeatureData> m_featureKillList;
};
