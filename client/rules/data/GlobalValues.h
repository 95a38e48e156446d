#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/rules/data/Table.h"

// Numbers for the whole game, shared by the client and the world's server. Times are in seconds unless their names say
// otherwise. A player's level is the level of their commons.

namespace GlobalValues {

struct ChaseFireCooldown {
  float ArmyPowerRatio = 0;
  int CooldownSeconds = 0;

  static void describe(auto& type) {
    Fields<&ChaseFireCooldown::ArmyPowerRatio, &ChaseFireCooldown::CooldownSeconds>(type);
  }
};

struct ArmyPowerDifficulty {
  std::string Id;
  float Ratio = 0;

  static void describe(auto& type) { Fields<&ArmyPowerDifficulty::Id, &ArmyPowerDifficulty::Ratio>(type); }
};

struct ArmyPowerModifier {
  std::vector<std::string> EntitiesContaining;  // parts of unit ids; applies to units whose id contains any
  float Mod = 0;

  static void describe(auto& type) { Fields<&ArmyPowerModifier::EntitiesContaining, &ArmyPowerModifier::Mod>(type); }
};

struct NPCRallyUnlock {
  int CommanderLevel = 0;
  int MinCommonsLevel = 0;

  static void describe(auto& type) { Fields<&NPCRallyUnlock::CommanderLevel, &NPCRallyUnlock::MinCommonsLevel>(type); }
};

struct FeaturedBattle {
  std::vector<float> HighRankPercents;
  std::int64_t MinFrequencySeconds = 0;
  int MinCommonsLevel = 0;

  static void describe(auto& type) {
    Fields<&FeaturedBattle::HighRankPercents, &FeaturedBattle::MinFrequencySeconds, &FeaturedBattle::MinCommonsLevel>(
        type);
  }
};

struct TravelTimeInfo {
  float FastTravelDistance = 0;
  float EfficiencyFalloffDistance = 0;
  float SlowTimeMultiplier = 0;

  static void describe(auto& type) {
    Fields<&TravelTimeInfo::FastTravelDistance, &TravelTimeInfo::EfficiencyFalloffDistance,
           &TravelTimeInfo::SlowTimeMultiplier>(type);
  }
};

struct TradingPostInventoryCapPercentBySHLevel {
  int SHLevel = 0;    // minimum level
  Table<float> Caps;  // maximum order as a fraction of storage, by item attribute; the first match applies

  static void describe(auto& type) {
    Fields<&TradingPostInventoryCapPercentBySHLevel::SHLevel, &TradingPostInventoryCapPercentBySHLevel::Caps>(type);
  }
};

// A marker on the maps, for the objects that its `type`, `subtype`, `faction` and flags describe.
struct StrategyPipInfo {
  std::string sprite;
  std::vector<std::string> sprites;
  std::string prefab;
  float scale = 0;
  int type = 0;
  std::string subtype;
  bool rally = false;
  bool player = false;  // belongs to a player, not to the computer
  bool local = false;   // belongs to the local player
  bool color = false;
  std::string faction;

  static void describe(auto& type) {
    Fields<&StrategyPipInfo::sprite, &StrategyPipInfo::sprites, &StrategyPipInfo::prefab, &StrategyPipInfo::scale,
           &StrategyPipInfo::type, &StrategyPipInfo::subtype, &StrategyPipInfo::rally, &StrategyPipInfo::player,
           &StrategyPipInfo::local, &StrategyPipInfo::color, &StrategyPipInfo::faction>(type);
  }
};

struct Info {
  // ---- Chat, names and alliances
  int ChatShoutCost = 0;
  int ChatShoutDurationSeconds = 0;
  float ToastExpirationThreshold = 0;
  int LBEntryCount = 0;            // entries on a leaderboard's card
  std::string PlayerRenameCost;    // redeemer string
  std::string AllianceRenameCost;  // redeemer string
  int AllianceMemberInactive = 0;
  int MaxTimerHelps = 0;            // without buffs
  int TimerHelpDuration = 0;        // without buffs
  Table<int> DonationRequestCount;  // by attribute, or "default"
  Table<int> DonationSendCount;     // by attribute, or "default"
  int DonationRequestCooldown = 0;
  int MinSHLvForMOTD = 0;
  Table<std::string> DefaultPlayerPortraits;  // by faction

  // ---- Buffs, items and touches
  int BuffActivatorFreeSlotAmount = 0;
  int BuffActivatorPaidSlotDuration = 0;
  std::vector<int> BuffActivatorPaidSlotCost;  // by number of paid slots in use; the last one applies to any more
  int InventoryUncappedThreshold = 0;
  std::string ItemSelectorBuyThroughItem;
  Table<int> ItemFindMinStealAmount;
  float ShardWeightExponent = 0;
  float LongPressHintThreshold = 0;
  float LongPressThreshold = 0;

  // ---- Rallies, attacks and shields
  std::vector<int> RallyDurations;
  std::vector<int> SSRallyDurations;  // against sacred sites and control points
  std::vector<NPCRallyUnlock> NPCRallyUnlocks;
  std::vector<int> WMPlayersPerGarrisonLevel;
  int MinLevelForStealFinder = 0;
  int MinLvToAtk = 0;
  int MinLvToBeAtkd = 0;
  int BreakNUEShieldAtCommonsLevel = 0;
  int CeaseFireBreakCooldownSeconds = 0;
  std::vector<ChaseFireCooldown> CeaseFireCombatPowerPanaltyCooldownSeconds;
  GlobalValues::TravelTimeInfo TravelTimeInfo;

  // ---- The base
  int GateTurretLevelMultiplier = 0;  // defense levels for each level of the gate
  int BaseTurretFreeRepairSeconds = 0;
  int BaseHealthCooldownSeconds = 0;
  int BaseHealthCriticalSeconds = 0;
  int AdvancedRelocateMinCommonsLv = 0;
  int RelocateRandomMinCommonsLv = 0;
  int EncampMinCommonsLv = 0;

  // ---- An army's power
  float ArmyPower_LevelDiff = 0;
  float ArmyPower_LvMult = 0;
  float ArmyPower_TroopTotalMult = 0;
  float ArmyPower_PowerNumberMultiplier = 0;
  std::vector<float> ArmyPower_PowerMultStrongest;  // multipliers for units, from strongest to weakest
  float ArmyPower_PowerMultCommander = 0;
  float ArmyPower_PowerMultCommanderTower = 0;
  float ArmyPower_PowerMultSentryTower = 0;
  float ArmyPower_PowerMultGate = 0;
  std::vector<ArmyPowerModifier> ArmyPower_Modifiers;
  std::vector<ArmyPowerDifficulty> ArmyPowerDifficulties;

  // ---- Battles
  float CombatNoSnapshotTimeout = 0;
  float CombatNoSimIdTimeout = 0;
  bool CombatEnableSubscribeRetry = false;
  std::string CommanderLevelObjectFilter;  // filter for units whose level rises by the commander's level; empty: none
  GlobalValues::FeaturedBattle FeaturedBattle;
  int ShareCombatCooldownSec = 0;
  int RecoverySlotMax = 0;

  // ---- The campaign
  int CampaignCollectLocalTimeOffset = 0;
  Table<std::string> CampaignChapterCompleteForPickCollect;  // by faction
  Table<std::string> CampaignChapterStarts;                  // by faction

  // ---- Trading posts, with tables by type of building
  float TradingPostHCToSCMultiplier = 0;
  float TradingPostHCToTPMultiplier = 0;
  float TradingPostHCToXPMultiplier = 0;
  int TradingPostMaxOrdersWithSameItem = 0;
  Table<std::vector<std::string>> TradingPostAdditionalRewards;  // item ids
  Table<std::vector<std::string>> TradingPostAttributes;         // attributes of items that orders may ask for
  Table<std::vector<TradingPostInventoryCapPercentBySHLevel>> TradingPostInventoryCapPercent;
  int TradingPostTrashedCaravanCooldown = 0;

  // ---- Maps and the finder
  int OverviewMapEntityTapDistance = 0;
  std::vector<StrategyPipInfo> EntityStrategyPipInfos;
  std::vector<StrategyPipInfo> ObjectStrategyPipInfos;
  std::vector<StrategyPipInfo> EntityOverviewPipInfos;
  std::vector<StrategyPipInfo> AvEStrategyPipInfos;
  std::string FinderDefaultCommander;  // assumed for harvests if the player has no suitable one; empty: none
  int FinderDefaultCommanderLv = 0;
  int FinderMinSHLv = 0;

  // ---- Notifications
  int NotifCollectorReminderSec = 0;  // after the player has left
  int NotifBoatReminderSec = 0;       // after the player has left
  int NotifBoatMinGap = 0;            // boats that arrive closer together are announced once
  int NotifCrafterReminderSec = 0;    // after the player has left

  static void describe(auto& type) {
    Fields<&Info::ChatShoutCost, &Info::ChatShoutDurationSeconds, &Info::ToastExpirationThreshold, &Info::LBEntryCount,
           &Info::PlayerRenameCost, &Info::AllianceRenameCost, &Info::AllianceMemberInactive, &Info::MaxTimerHelps,
           &Info::TimerHelpDuration, &Info::DonationRequestCount, &Info::DonationSendCount,
           &Info::DonationRequestCooldown, &Info::MinSHLvForMOTD, &Info::DefaultPlayerPortraits,
           &Info::BuffActivatorFreeSlotAmount, &Info::BuffActivatorPaidSlotDuration, &Info::BuffActivatorPaidSlotCost,
           &Info::InventoryUncappedThreshold, &Info::ItemSelectorBuyThroughItem, &Info::ItemFindMinStealAmount,
           &Info::ShardWeightExponent, &Info::LongPressHintThreshold, &Info::LongPressThreshold, &Info::RallyDurations,
           &Info::SSRallyDurations, &Info::NPCRallyUnlocks, &Info::WMPlayersPerGarrisonLevel,
           &Info::MinLevelForStealFinder, &Info::MinLvToAtk, &Info::MinLvToBeAtkd, &Info::BreakNUEShieldAtCommonsLevel,
           &Info::CeaseFireBreakCooldownSeconds, &Info::CeaseFireCombatPowerPanaltyCooldownSeconds,
           &Info::TravelTimeInfo, &Info::GateTurretLevelMultiplier, &Info::BaseTurretFreeRepairSeconds,
           &Info::BaseHealthCooldownSeconds, &Info::BaseHealthCriticalSeconds, &Info::AdvancedRelocateMinCommonsLv,
           &Info::RelocateRandomMinCommonsLv, &Info::EncampMinCommonsLv, &Info::ArmyPower_LevelDiff,
           &Info::ArmyPower_LvMult, &Info::ArmyPower_TroopTotalMult, &Info::ArmyPower_PowerNumberMultiplier,
           &Info::ArmyPower_PowerMultStrongest, &Info::ArmyPower_PowerMultCommander,
           &Info::ArmyPower_PowerMultCommanderTower, &Info::ArmyPower_PowerMultSentryTower,
           &Info::ArmyPower_PowerMultGate, &Info::ArmyPower_Modifiers, &Info::ArmyPowerDifficulties,
           &Info::CombatNoSnapshotTimeout, &Info::CombatNoSimIdTimeout, &Info::CombatEnableSubscribeRetry,
           &Info::CommanderLevelObjectFilter, &Info::FeaturedBattle, &Info::ShareCombatCooldownSec,
           &Info::RecoverySlotMax, &Info::CampaignCollectLocalTimeOffset, &Info::CampaignChapterCompleteForPickCollect,
           &Info::CampaignChapterStarts, &Info::TradingPostHCToSCMultiplier, &Info::TradingPostHCToTPMultiplier,
           &Info::TradingPostHCToXPMultiplier, &Info::TradingPostMaxOrdersWithSameItem,
           &Info::TradingPostAdditionalRewards, &Info::TradingPostAttributes, &Info::TradingPostInventoryCapPercent,
           &Info::TradingPostTrashedCaravanCooldown, &Info::OverviewMapEntityTapDistance, &Info::EntityStrategyPipInfos,
           &Info::ObjectStrategyPipInfos, &Info::EntityOverviewPipInfos, &Info::AvEStrategyPipInfos,
           &Info::FinderDefaultCommander, &Info::FinderDefaultCommanderLv, &Info::FinderMinSHLv,
           &Info::NotifCollectorReminderSec, &Info::NotifBoatReminderSec, &Info::NotifBoatMinGap,
           &Info::NotifCrafterReminderSec>(type);
  }
};

}  // namespace GlobalValues
