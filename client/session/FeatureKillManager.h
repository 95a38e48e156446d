#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "client/sdk/hub/AutoRefreshingManager.h"

struct BuildingConfig;

// Knows which features of the game are switched off, by the backend or in the player's profile. A disabled feature is
// shown but refuses to work; a hidden one is not shown. An unknown feature is neither. Buildings can be switched off by
// id, type or class.
class FeatureKillManager : public Hux::Zentro::AutoRefreshingManager {
 public:
  // Ids that several files use; the others are defined where they are used.
  static constexpr std::string_view EMOJIS = "Emojis";
  static constexpr std::string_view SHOUT = "Shout";
  static constexpr std::string_view BLOCK_CHAT_USER = "BlockChatUser";
  static constexpr std::string_view CHAT_PROFILE_PORTRAIT = "ChatProfilePortrait";
  static constexpr std::string_view COMBAT_REPLAYS = "CombatReplays";
  static constexpr std::string_view COMBAT_RALLY_SUMMARY_MODE = "CombatRallySummaryMode";
  static constexpr std::string_view COMBAT_LEAVE_ON_BACKGROUND = "CombatLeaveOnBackground";
  static constexpr std::string_view COMMONS_ASPIRATIONALS = "CommonsAspirationals";
  static constexpr std::string_view LEADERBOARDS_V2 = "LeaderboardsV2";
  static constexpr std::string_view MOTD = "MOTD";
  static constexpr std::string_view SHARE_COMBAT_REPLAYS = "ShareCombatReplays";
  static constexpr std::string_view CAMPAIGN = "Campaign";
  static constexpr std::string_view SOCIAL_FEATURED_BATTLE = "Social_FeaturedBattle";
  static constexpr std::string_view ALLIANCE_JOIN = "AllianceJoin";
  static constexpr std::string_view STORE = "Store";
  static constexpr std::string_view EVENT_CENTER = "EventCenter";
  static constexpr std::string_view BOOKMARKS = "Bookmarks";
  static constexpr std::string_view ALLIANCE_MANAGEMENT = "AllianceManagement";
  static constexpr std::string_view AVE = "AvE";
  static constexpr std::string_view FRIENDLY_BATTLES = "FriendlyBattles";

  struct FeatureData {
    bool disabled = false;
    bool hidden = false;

    static void describe(auto& type) { Fields<&FeatureData::disabled, &FeatureData::hidden>(type); }
  };

  static constexpr int APIVersion = 1;

  FeatureKillManager() : AutoRefreshingManager("featurekill", APIVersion) { instance = this; }
  ~FeatureKillManager() override {
    if (instance == this) instance = nullptr;
  }
  static FeatureKillManager* Instance() { return instance; }  // null while there is no hub

  // These ask the current instance; without one, everything works.
  static bool IsFeatureActive(std::string_view id) { return !IsFeatureDisabled(id) && !IsFeatureHidden(id); }
  static bool IsFeatureDisabled(std::string_view id);
  static bool IsFeatureHidden(std::string_view id);
  static bool IsFeatureHidden(const BuildingConfig& building);
  static bool IsFeatureDisabled(const BuildingConfig& building);
  // `id` becomes the feature that disables the building, or empty.
  static bool IsFeatureDisabled(const BuildingConfig& building, std::string& id);

  void DisableFeature(std::string_view id);
  void HideFeature(std::string_view id);
  void SwitchFeature(std::string_view id, const FeatureData& feature);  // disables, hides or reverts it
  void RevertFeature(std::string_view id);                              // to the backend's latest setting
  void SetKillSwitchState(const std::vector<std::string>& ids);         // disables these, and reverts all others

  // These apply and remove the switches that are stored in the player's profile.
  void KillFeaturesFromDataStore();
  void RemoveAllSwitchesFromDataStore();

  static void DisabledUI();  // tells the player that the feature is disabled

  Hux::Action<const std::string&> OnFeatureKillChanged;  // the feature's id

  void OnData(const Json& data, Hux::Action<bool> callback) override;
  void Async(const std::string& /*message*/, const Json& /*payload*/) override {}

 private:
  struct Hash : std::hash<std::string_view> {
    using is_transparent = void;
  };

  static const FeatureData* Find(std::string_view id);
  void Switch(std::string_view id, bool FeatureData::*flag);
  void Set(const std::string& id, const Json& server);

  static inline FeatureKillManager* instance = nullptr;
  std::unordered_map<std::string, FeatureData, Hash, std::equal_to<>> KillData;
  Json serverFeatureData;
};
