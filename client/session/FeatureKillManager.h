/*
 * Keeps one table of switched-off features and lets the game query it through static functions, so
 * callers need no manager at hand. The constructor registers the object as the current instance,
 * and the destructor withdraws it. Backend data comes in through OnData, which fills KillData and
 * keeps the raw settings in serverFeatureData. Local switches are laid over KillData afterwards,
 * and reverting copies the backend's setting back. OnFeatureKillChanged carries the id of the
 * feature concerned, and listeners query the checks for its state.
 */
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "client/sdk/hub/AutoRefreshingManager.h"

struct BuildingConfig;

// Tracks which features of the game are disabled or hidden, by the backend or in the player's profile. A disabled
// feature is shown but refuses to work; a hidden one is not shown. Unknown features are active. Buildings can be
// disabled or hidden by id, type or class. Without a hub, everything is active.
class FeatureKillManager : public Hux::Zentro::AutoRefreshingManager {
 public:
  // IDs of the features that the game checks:
  static constexpr std::string_view ATTACK_OBJECT = "AttackObject";
  static constexpr std::string_view OFFERS = "Offers";
  static constexpr std::string_view EMOJIS = "Emojis";
  static constexpr std::string_view EMOJIS_MINI_CHAT = "EmojisMiniChat";
  static constexpr std::string_view SHOUT = "Shout";
  static constexpr std::string_view BLOCK_CHAT_USER = "BlockChatUser";
  static constexpr std::string_view CHAT_PROFILE_PORTRAIT = "ChatProfilePortrait";
  static constexpr std::string_view PLAYER_PROFILE_PORTRAIT = "PlayerProfilePortrait";
  static constexpr std::string_view FRAY_LOBBY = "FrayLobby";
  static constexpr std::string_view COMBAT_REPLAYS = "CombatReplays";
  static constexpr std::string_view PRIVATE_MESSAGE_PUSH_NOTIFICATION = "PrivateMessagePushNotification";
  static constexpr std::string_view ALLIANCE_ANNOUNCEMENTS_PUSH_NOTIFICATION = "AllianceAnnouncementsPushNotification";
  // Ids are matched exactly, including case, so this constant and the next must keep their
  // different spellings to find their entries.
  static constexpr std::string_view NUE_KOVANT = "NUE_Kovant";
  static constexpr std::string_view NUE_TEHLANI = "NUE_TEHLANI";
  // Lower case, unlike its neighbours; an entry under "Fishing" would not match it.
  static constexpr std::string_view FISHING = "fishing";
  static constexpr std::string_view COMBAT_RESULTS_UI = "CombatResultsUi";
  static constexpr std::string_view COMBAT_EMOTES = "CombatEmotes";
  static constexpr std::string_view COMBAT_RALLY_SUMMARY_MODE = "CombatRallySummaryMode";
  static constexpr std::string_view COMBAT_LEAVE_ON_BACKGROUND = "CombatLeaveOnBackground";
  static constexpr std::string_view COMBAT_JOIN_ON_FOREGROUND = "CombatJoinOnForeground";
  static constexpr std::string_view COMBAT_JOIN_ON_APP_START = "CombatJoinOnAppStart";
  static constexpr std::string_view COMBAT_OBSERVER_DESYNC_DETECTION = "CombatObserverDesyncDetection";
  static constexpr std::string_view COMBAT_COM_SIM_ERROR_ICON = "CombatComSimErrorIcon";
  static constexpr std::string_view COMBAT_SYNC_TICK_RECONNECT = "CombatSyncTickReconnect";
  static constexpr std::string_view COMBAT_VICTORY_REMOTE_LOG = "CombatVictoryRemoteLog";
  static constexpr std::string_view COMBAT_CONNECTION_UI_PING = "CombatConnectionUI_Ping";
  static constexpr std::string_view COMBAT_CONNECTION_UI_SYNC = "CombatConnectionUI_Sync";
  static constexpr std::string_view COMMONS_ASPIRATIONALS = "CommonsAspirationals";
  static constexpr std::string_view RATE_MY_APP = "RateMyApp";
  static constexpr std::string_view CREDITS = "Credits";
  static constexpr std::string_view SHIELD_AS_CURRENCY = "ShieldAsCurrency";
  static constexpr std::string_view LEADERBOARDS_V2 = "LeaderboardsV2";
  static constexpr std::string_view CLIENT_ACCOUNT_UNLINK = "ClientAccountUnlink";
  static constexpr std::string_view CLIENT_ACCOUNT_APPLE_SIGN_IN = "ClientAccountAppleSignIn";
  static constexpr std::string_view MOTD = "MOTD";
  static constexpr std::string_view INTRO_MOVIE = "IntroMovie";
  static constexpr std::string_view FACTION_SELECT_ARROW_KOVANT = "FactionSelectArrowKovant";
  static constexpr std::string_view SHARE_COMBAT_REPLAYS = "ShareCombatReplays";
  static constexpr std::string_view CAMPAIGN = "Campaign";
  static constexpr std::string_view SOCIAL_FEATURED_BATTLE = "Social_FeaturedBattle";
  static constexpr std::string_view SETTINGS_CONNECTION_STATUS = "Settings_ConnectionStatus";
  static constexpr std::string_view ALLIANCE_JOIN = "AllianceJoin";
  static constexpr std::string_view TRANSLATE = "Translate";
  static constexpr std::string_view CONTINUOUS_TRANSLATE = "Continuous_Translate";
  static constexpr std::string_view MOVE_LINE_SELECTION = "Move_Line_Selection";
  static constexpr std::string_view LIVE_RALLY_DETAILS = "Live_Rally_Details";
  static constexpr std::string_view NODE_PROGRESS_BAR = "NodeProgressBar";
  static constexpr std::string_view STORE = "Store";
  static constexpr std::string_view BUILD_MENU = "BuildMenu";
  static constexpr std::string_view EVENT_CENTER = "EventCenter";
  static constexpr std::string_view SETTINGS_MENU = "SettingsMenu";
  static constexpr std::string_view DAILIES = "Dailies";
  static constexpr std::string_view COMMANDERS = "Commanders";
  static constexpr std::string_view BOOKMARKS = "Bookmarks";
  static constexpr std::string_view BATTLE_DETAILS = "BattleDetails";
  static constexpr std::string_view LOG = "Log";
  static constexpr std::string_view ALLIANCE_MANAGEMENT = "AllianceManagement";
  static constexpr std::string_view PENDING_RALLIES = "PendingRallies";
  static constexpr std::string_view DEBUG_RAYCAST_UI = "DebugRaycastUi";
  static constexpr std::string_view AVE = "AvE";
  static constexpr std::string_view AVE_BATTLE_HISTORY = "AvEBattleHistory";
  static constexpr std::string_view AVE_PROTOTYPES = "AvEPrototypes";
  static constexpr std::string_view FRIENDLY_BATTLES = "FriendlyBattles";
  static constexpr std::string_view CHAT_CONNECTION_UI = "ChatConnectionUI";

  // The flags are independent: one entry can have both, and either is enough to make
  // IsFeatureActive return false. The defaults describe an active feature, so a newly created
  // entry changes nothing by itself.
  struct FeatureData {
    bool disabled = false;
    bool hidden = false;

    // Lists the fields for code that handles the type generically. A new flag has to be added here
    // as well as to Set, which builds the value from the backend's data by hand.
    static void describe(auto& type) { Fields<&FeatureData::disabled, &FeatureData::hidden>(type); }
  };

  static constexpr int APIVersion = 1;

  // The newest manager becomes the one that the static checks consult.
  FeatureKillManager() : AutoRefreshingManager("featurekill", APIVersion) { instance = this; }
  ~FeatureKillManager() override {
    // If a newer manager has already registered itself, destroying the older one must not
    // unregister it.
    if (instance == this) instance = nullptr;
  }
  static FeatureKillManager* Instance() { return instance; }  // null while there is no hub

  // ---- Checks
  static bool IsFeatureActive(std::string_view id) { return !IsFeatureDisabled(id) && !IsFeatureHidden(id); }
  // These checks look up exactly the given id. An id without an entry, or a missing manager, gives
  // false.
  static bool IsFeatureDisabled(std::string_view id);
  static bool IsFeatureHidden(std::string_view id);
  // True if the building's id, type or class is hidden, so one entry for a class hides all
  // buildings of that class.
  static bool IsFeatureHidden(const BuildingConfig& building);
  static bool IsFeatureDisabled(const BuildingConfig& building);
  // Sets `id` to the feature that disables the building, or to an empty string.
  static bool IsFeatureDisabled(const BuildingConfig& building, std::string& id);

  // ---- Switches
  void DisableFeature(std::string_view id);
  // Turns on the hidden flag and leaves the disabled flag as it is. Turning flags off again takes
  // RevertFeature or new backend data.
  void HideFeature(std::string_view id);
  void SwitchFeature(std::string_view id, const FeatureData& feature);  // disables, hides or reverts it
  void RevertFeature(std::string_view id);                              // restores the backend's latest setting
  // Repeated calls with the same list are cheap for these ids, because a flag that is already on
  // is not announced again. The others are reverted and announced on each call.
  void SetKillSwitchState(const std::vector<std::string>& ids);         // disables these, and reverts all others

  // Does nothing while there is no player profile. Entries that switch nothing off are removed
  // from the profile once they have been applied.
  void KillFeaturesFromDataStore();       // applies the switches that are stored in the player's profile
  void RemoveAllSwitchesFromDataStore();  // removes them from the profile, and reverts the features

  static void DisabledUI();  // tells the player that the feature is disabled

  // Fires after the change. New backend data and reverts fire it even if the flags stay the same,
  // so a listener must not take a call as proof of a difference.
  Hux::Action<const std::string&> OnFeatureKillChanged;  // the feature's id

  // Overwrites local switches for the features that the data lists. They have to be applied again
  // afterwards if they should still hold.
  void OnData(const Json& data, Hux::Action<bool> callback) override;
  // Messages pushed to this manager have no effect; its state changes through OnData and the
  // switches.
  void Async(const std::string& /*message*/, const Json& /*payload*/) override {}

 private:
  // Together with std::equal_to<>, the is_transparent tag lets the map be searched with a
  // string_view, so the frequent checks need not build a std::string.
  struct Hash : std::hash<std::string_view> {
    using is_transparent = void;
  };

  // The pointer leads into KillData, so use it at once and don't keep it.
  static const FeatureData* Find(std::string_view id);
  // Takes a pointer to a member, so that disabling and hiding share one implementation: it only
  // ever turns the chosen flag on.
  void SetFlag(std::string_view id, bool FeatureData::*flag);
  // Takes both flags from the given backend entry and always notifies.
  void Set(const std::string& id, const Json& server);

  // Not owned: whoever creates the manager also destroys it.
  static inline FeatureKillManager* instance = nullptr;
  // The flags in force, by feature id: the backend's settings with the local switches applied on
  // top.
  std::unordered_map<std::string, FeatureData, Hash, std::equal_to<>> KillData;
  // The "features" object of the latest backend data, untouched by local switches. RevertFeature
  // depends on that.
  Json serverFeatureData;
};
