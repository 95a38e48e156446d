#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "client/rules/data/Table.h"
#include "engine/core/Math.h"

// Values that tune the client without a new build. Times are in seconds unless their names say otherwise.

namespace ClientConfig {

// A category of bookmarks.
struct Bookmark {
  int Id = 0;  // unique across all three sets
  int SortPriority = 0;
  bool IsUnique = false;  // each owner can only have one
  bool ShowOnMap = false;
  std::string Icon;
  std::string Loca;  // text key of its name, which is also the default name of its bookmarks
  std::string Color;

  static void describe(auto& type) {
    Fields<&Bookmark::Id, &Bookmark::SortPriority, &Bookmark::IsUnique, &Bookmark::ShowOnMap, &Bookmark::Icon,
           &Bookmark::Loca, &Bookmark::Color>(type);
  }
};

struct BookmarkSet {
  std::string Name;
  std::vector<Bookmark> Categories;  // ascending by SortPriority

  static int SortCategories(const Bookmark& a, const Bookmark& b);
  void OnRead();

  static void describe(auto& type) { Fields<&BookmarkSet::Name, &BookmarkSet::Categories>(type); }
};

struct BookmarkConfig {
  BookmarkSet Personal;
  BookmarkSet Alliance;
  BookmarkSet AvE;
  float WorldMapYOffset = 0;  // height of a bookmark above the ground

  const Bookmark* GetById(int id) const;  // null if there is none

  static void describe(auto& type) {
    Fields<&BookmarkConfig::Personal, &BookmarkConfig::Alliance, &BookmarkConfig::AvE,
           &BookmarkConfig::WorldMapYOffset>(type);
  }
};

// Where buildings may stand, in cells of the region.
struct RegionConfig {
  int InitialBaseBoundsX = 0;
  int InitialBaseBoundsY = 0;
  int BaseOriginX = 0;
  int BaseOriginY = 0;

  static void describe(auto& type) {
    Fields<&RegionConfig::InitialBaseBoundsX, &RegionConfig::InitialBaseBoundsY, &RegionConfig::BaseOriginX,
           &RegionConfig::BaseOriginY>(type);
  }
};

struct PingGrade {
  float Value = 0;  // applies to replies faster than this
  engine::Color Color;
  std::string Grade;

  static void describe(auto& type) { Fields<&PingGrade::Value, &PingGrade::Color, &PingGrade::Grade>(type); }
};

struct MiniChatEmojis {
  engine::Vector2 Destination;
  float AppearTime = 0;  // duration of flying in, and again of flying out
  float IdleTime = 0;
  float RandomOffset = 0;  // to either side
  int MaxAgeSeconds = 0;   // older emojis are not animated

  static void describe(auto& type) {
    Fields<&MiniChatEmojis::Destination, &MiniChatEmojis::AppearTime, &MiniChatEmojis::IdleTime,
           &MiniChatEmojis::RandomOffset, &MiniChatEmojis::MaxAgeSeconds>(type);
  }
};

struct PurchaseError {
  int Code = 0;
  std::string Domain;

  static void describe(auto& type) { Fields<&PurchaseError::Code, &PurchaseError::Domain>(type); }
};

struct Info {
  // ---- Alliances and chat
  int AllianceJoinMinChaseScoreStep = 0;
  int AllianceJoinMinChaseScoreMax = 0;
  int MaxPrivateChats = 0;
  int AutoClosePrivateChatsOlderThanSeconds = 0;
  int UpdatePlayerActiveIntervalSeconds = 0;       // values below 60 count as 60
  int TimeDeltaPlayerConsideredOnlineSeconds = 0;  // must exceed UpdatePlayerActiveIntervalSeconds
  int SendChatIsTypingIntervalSeconds = 0;         // also how long the "is typing" indicator is shown
  std::optional<ClientConfig::MiniChatEmojis> MiniChatEmojis;
  float SocialNotifAutoHideTimeout = 0;

  // ---- The world and the home base
  ClientConfig::BookmarkConfig BookmarkConfig;
  float ActiveSectorRefreshPeriod = 0;
  float ObservedSectorRefreshPeriod = 0;
  float MinSectorRefreshDelay = 0;  // between two requests for one sector
  float BatchingDelay = 0;
  int StealableGoodsRequestThreshold = 0;         // how long a fetched list of stealable goods stays valid
  Table<std::string> NPCBaseDisplayRewards;       // redeemer strings, by faction
  Table<std::string> GetMoreCommandersKeyArtTag;  // by faction
  int MaxCraftAmount = 0;                         // per order
  ClientConfig::RegionConfig RegionConfig;
  std::vector<std::string> StorageCurrencies;  // the goods that the storage lists first
  Table<std::string> CommanderTalentFormat;
  int TroopTrainingGroundsDefaultSort = 0;
  std::vector<int> CheasefireRunsOutWarnings;  // remaining shield time when a warning appears; 0: when it has ended
  int MinSHLevelForDailyPvPGlow = 0;
  int MinSHLevelForGoToModeWithoutPointer = 0;
  float ChooseFactionBlockInputDelay = 0;

  // ---- Battles
  float CombatTypeToggleTimeout = 0;
  float CombatOccupantPipDelay = 0;
  // Width of a unit's health bar: the minimum, the maximum, and the health at which it is near the maximum.
  float CombatHealthBarMinSize = 0;
  float CombatHealthBarMaxSize = 0;
  float CombatHealthBarApproxMax = 0;
  float CombatSyncTickTimeout = 0;
  float CombatInputResponseTimeout = 0;  // 0: deploying does not wait for a response
  float CombatReconnectTakeoverTimeout = 0;
  float CombatEnteredForegroundTakeoverTimeout = 0;
  float CombatSubscribeFailFetchTimeout = 0;
  bool CombatEnableMetricals = false;  // telemetry
  int KetchupCallLimit = 0;            // maximum number of frames that a battle catches up per tick; 0: default
  int PortalCombatCommsRequestTimeout = 0;
  std::int64_t CombatTrailingMill = 0;
  std::int64_t CombatJitterMill = 0;
  std::int64_t AMFastForwardFrameThresholdSecs = 0;
  bool CombatAllowCalibrate = false;
  int CombatHighPing = 0;           // 0: no warning
  float AlertVibrateFrequency = 0;  // interval between two vibrations
  int AlertVibrateCount = 0;

  // ---- The network and the store
  float NetWebRequestReadTimeout = 0;
  std::vector<PingGrade> PingGrades;  // the fastest first
  float WeakNetworkThresholdSec = 0;
  float BadNetworkThresholdSec = 0;
  float WeakNetworkCooldownCombatSec = 0;
  float WeakNetworkCooldownNotCombatSec = 0;
  std::vector<PurchaseError> PurchaseFailedIgnore;  // not shown to the player
  float PurchaseFailedErrorTimeout = 0;

  // ---- The map of the campaign
  float CampaignNodeWaveFrequency = 0;
  float CampaignNodeWaveAmplitude = 0;
  float CampaignNodeRandomHeight = 0;
  float CampaignSpecialNodeScale = 0;
  float CampaignSpecialNodeOffset = 0;
  int CampaignMaxMembersPerNode = 0;

  static void describe(auto& type) {
    Fields<&Info::AllianceJoinMinChaseScoreStep, &Info::AllianceJoinMinChaseScoreMax, &Info::MaxPrivateChats,
           &Info::AutoClosePrivateChatsOlderThanSeconds, &Info::UpdatePlayerActiveIntervalSeconds,
           &Info::TimeDeltaPlayerConsideredOnlineSeconds, &Info::SendChatIsTypingIntervalSeconds, &Info::MiniChatEmojis,
           &Info::SocialNotifAutoHideTimeout, &Info::BookmarkConfig, &Info::ActiveSectorRefreshPeriod,
           &Info::ObservedSectorRefreshPeriod, &Info::MinSectorRefreshDelay, &Info::BatchingDelay,
           &Info::StealableGoodsRequestThreshold, &Info::NPCBaseDisplayRewards, &Info::GetMoreCommandersKeyArtTag,
           &Info::MaxCraftAmount, &Info::RegionConfig, &Info::StorageCurrencies, &Info::CommanderTalentFormat,
           &Info::TroopTrainingGroundsDefaultSort, &Info::CheasefireRunsOutWarnings, &Info::MinSHLevelForDailyPvPGlow,
           &Info::MinSHLevelForGoToModeWithoutPointer, &Info::ChooseFactionBlockInputDelay,
           &Info::CombatTypeToggleTimeout, &Info::CombatOccupantPipDelay, &Info::CombatHealthBarMinSize,
           &Info::CombatHealthBarMaxSize, &Info::CombatHealthBarApproxMax, &Info::CombatSyncTickTimeout,
           &Info::CombatInputResponseTimeout, &Info::CombatReconnectTakeoverTimeout,
           &Info::CombatEnteredForegroundTakeoverTimeout, &Info::CombatSubscribeFailFetchTimeout,
           &Info::CombatEnableMetricals, &Info::KetchupCallLimit, &Info::PortalCombatCommsRequestTimeout,
           &Info::CombatTrailingMill, &Info::CombatJitterMill, &Info::AMFastForwardFrameThresholdSecs,
           &Info::CombatAllowCalibrate, &Info::CombatHighPing, &Info::AlertVibrateFrequency, &Info::AlertVibrateCount,
           &Info::NetWebRequestReadTimeout, &Info::PingGrades, &Info::WeakNetworkThresholdSec,
           &Info::BadNetworkThresholdSec, &Info::WeakNetworkCooldownCombatSec, &Info::WeakNetworkCooldownNotCombatSec,
           &Info::PurchaseFailedIgnore, &Info::PurchaseFailedErrorTimeout, &Info::CampaignNodeWaveFrequency,
           &Info::CampaignNodeWaveAmplitude, &Info::CampaignNodeRandomHeight, &Info::CampaignSpecialNodeScale,
           &Info::CampaignSpecialNodeOffset, &Info::CampaignMaxMembersPerNode>(type);
  }
};

}  // namespace ClientConfig
