#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/rules/data/Table.h"

// Numbers for the whole game, which the client and the world's server share. Times are in seconds unless their names
// say otherwise; a player's level is that of the commons.

namespace GlobalValues {

struct ChaseFireCooldown {
  float ArmyPowerRatio = 0;
  int CooldownSeconds = 0;

  static void describe(auto& type) {
    type.field("ArmyPowerRatio", &ChaseFireCooldown::ArmyPowerRatio);
    type.field("CooldownSeconds", &ChaseFireCooldown::CooldownSeconds);
  }
};

struct ArmyPowerDifficulty {
  std::string Id;
  float Ratio = 0;

  static void describe(auto& type) {
    type.field("Id", &ArmyPowerDifficulty::Id);
    type.field("Ratio", &ArmyPowerDifficulty::Ratio);
  }
};

struct ArmyPowerModifier {
  std::vector<std::string> EntitiesContaining;  // one of these in its id
  float Mod = 0;

  static void describe(auto& type) {
    type.field("EntitiesContaining", &ArmyPowerModifier::EntitiesContaining);
    type.field("Mod", &ArmyPowerModifier::Mod);
  }
};

struct NPCRallyUnlock {
  int CommanderLevel = 0;
  int MinCommonsLevel = 0;

  static void describe(auto& type) {
    type.field("CommanderLevel", &NPCRallyUnlock::CommanderLevel);
    type.field("MinCommonsLevel", &NPCRallyUnlock::MinCommonsLevel);
  }
};

struct FeaturedBattle {
  std::vector<float> HighRankPercents;
  std::int64_t MinFrequencySeconds = 0;
  int MinCommonsLevel = 0;

  static void describe(auto& type) {
    type.field("HighRankPercents", &FeaturedBattle::HighRankPercents);
    type.field("MinFrequencySeconds", &FeaturedBattle::MinFrequencySeconds);
    type.field("MinCommonsLevel", &FeaturedBattle::MinCommonsLevel);
  }
};

struct TravelTimeInfo {
  float FastTravelDistance = 0;
  float EfficiencyFalloffDistance = 0;
  float SlowTimeMultiplier = 0;

  static void describe(auto& type) {
    type.field("FastTravelDistance", &TravelTimeInfo::FastTravelDistance);
    type.field("EfficiencyFalloffDistance", &TravelTimeInfo::EfficiencyFalloffDistance);
    type.field("SlowTimeMultiplier", &TravelTimeInfo::SlowTimeMultiplier);
  }
};

struct TradingPostInventoryCapPercentBySHLevel {
  int SHLevel = 0;    // from here on
  Table<float> Caps;  // by attribute; an item's first one counts

  static void describe(auto& type) {
    type.field("SHLevel", &TradingPostInventoryCapPercentBySHLevel::SHLevel);
    type.field("Caps", &TradingPostInventoryCapPercentBySHLevel::Caps);
  }
};

// A mark on the maps, for what has all of its type, subtype, player and local.
struct StrategyPipInfo {
  std::string sprite;
  std::vector<std::string> sprites;
  std::string prefab;
  float scale = 0;
  int type = 0;
  std::string subtype;
  bool rally = false;
  bool player = false;  // of some player
  bool local = false;   // of the local player
  bool color = false;
  std::string faction;

  static void describe(auto& type) {
    type.field("sprite", &StrategyPipInfo::sprite);
    type.field("sprites", &StrategyPipInfo::sprites);
    type.field("prefab", &StrategyPipInfo::prefab);
    type.field("scale", &StrategyPipInfo::scale);
    type.field("type", &StrategyPipInfo::type);
    type.field("subtype", &StrategyPipInfo::subtype);
    type.field("rally", &StrategyPipInfo::rally);
    type.field("player", &StrategyPipInfo::player);
    type.field("local", &StrategyPipInfo::local);
    type.field("color", &StrategyPipInfo::color);
    type.field("faction", &StrategyPipInfo::faction);
  }
};

struct Info {
  // Chat, names and alliances.
  int ChatShoutCost = 0;
  int ChatShoutDurationSeconds = 0;
  float ToastExpirationThreshold = 0;
  int LBEntryCount = 0;            // on a leaderboard's card
  std::string PlayerRenameCost;    // a text of redeemers
  std::string AllianceRenameCost;  // a text of redeemers
  int AllianceMemberInactive = 0;
  int MaxTimerHelps = 0;            // without buffs
  int TimerHelpDuration = 0;        // without buffs
  Table<int> DonationRequestCount;  // by attribute, or "default"
  Table<int> DonationSendCount;     // by attribute, or "default"
  int DonationRequestCooldown = 0;
  int MinSHLvForMOTD = 0;
  Table<std::string> DefaultPlayerPortraits;  // by faction

  // Buffs, items and touches.
  int BuffActivatorFreeSlotAmount = 0;
  int BuffActivatorPaidSlotDuration = 0;
  std::vector<int> BuffActivatorPaidSlotCost;  // by the slots bought before; the last one stays
  int InventoryUncappedThreshold = 0;
  std::string ItemSelectorBuyThroughItem;
  Table<int> ItemFindMinStealAmount;
  float ShardWeightExponent = 0;
  float LongPressHintThreshold = 0;
  float LongPressThreshold = 0;

  // Rallies, attacks and shields.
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

  // The base.
  int GateTurretLevelMultiplier = 0;  // levels of defence that each level of the gate brings
  int BaseTurretFreeRepairSeconds = 0;
  int BaseHealthCooldownSeconds = 0;
  int BaseHealthCriticalSeconds = 0;
  int AdvancedRelocateMinCommonsLv = 0;
  int RelocateRandomMinCommonsLv = 0;
  int EncampMinCommonsLv = 0;

  // An army's power.
  float ArmyPower_LevelDiff = 0;
  float ArmyPower_LvMult = 0;
  float ArmyPower_TroopTotalMult = 0;
  float ArmyPower_PowerNumberMultiplier = 0;
  std::vector<float> ArmyPower_PowerMultStrongest;  // the strongest first
  float ArmyPower_PowerMultCommander = 0;
  float ArmyPower_PowerMultCommanderTower = 0;
  float ArmyPower_PowerMultSentryTower = 0;
  float ArmyPower_PowerMultGate = 0;
  std::vector<ArmyPowerModifier> ArmyPower_Modifiers;
  std::vector<ArmyPowerDifficulty> ArmyPowerDifficulties;

  // Battles.
  float CombatNoSnapshotTimeout = 0;
  float CombatNoSimIdTimeout = 0;
  bool CombatEnableSubscribeRetry = false;
  std::string CommanderLevelObjectFilter;  // gives units a buff of their commander's level; empty: none
  GlobalValues::FeaturedBattle FeaturedBattle;
  int ShareCombatCooldownSec = 0;
  int RecoverySlotMax = 0;

  // The campaign.
  int CampaignCollectLocalTimeOffset = 0;
  Table<std::string> CampaignChapterCompleteForPickCollect;  // by faction
  Table<std::string> CampaignChapterStarts;                  // by faction

  // Trading posts, by the type of their building.
  float TradingPostHCToSCMultiplier = 0;
  float TradingPostHCToTPMultiplier = 0;
  float TradingPostHCToXPMultiplier = 0;
  int TradingPostMaxOrdersWithSameItem = 0;
  Table<std::vector<std::string>> TradingPostAdditionalRewards;  // items
  Table<std::vector<std::string>> TradingPostAttributes;         // that orders may ask for
  Table<std::vector<TradingPostInventoryCapPercentBySHLevel>> TradingPostInventoryCapPercent;
  int TradingPostTrashedCaravanCooldown = 0;

  // Maps and the finder.
  int OverviewMapEntityTapDistance = 0;
  std::vector<StrategyPipInfo> EntityStrategyPipInfos;
  std::vector<StrategyPipInfo> ObjectStrategyPipInfos;
  std::vector<StrategyPipInfo> EntityOverviewPipInfos;
  std::vector<StrategyPipInfo> AvEStrategyPipInfos;
  std::string FinderDefaultCommander;  // for a player who has none that fits; empty: none
  int FinderDefaultCommanderLv = 0;
  int FinderMinSHLv = 0;

  // Notifications, so long after it is ready.
  int NotifCollectorReminderSec = 0;
  int NotifBoatReminderSec = 0;
  int NotifBoatMinGap = 0;
  int NotifCrafterReminderSec = 0;

  static void describe(auto& type) {
    type.field("ChatShoutCost", &Info::ChatShoutCost);
    type.field("ChatShoutDurationSeconds", &Info::ChatShoutDurationSeconds);
    type.field("ToastExpirationThreshold", &Info::ToastExpirationThreshold);
    type.field("LBEntryCount", &Info::LBEntryCount);
    type.field("PlayerRenameCost", &Info::PlayerRenameCost);
    type.field("AllianceRenameCost", &Info::AllianceRenameCost);
    type.field("AllianceMemberInactive", &Info::AllianceMemberInactive);
    type.field("MaxTimerHelps", &Info::MaxTimerHelps);
    type.field("TimerHelpDuration", &Info::TimerHelpDuration);
    type.field("DonationRequestCount", &Info::DonationRequestCount);
    type.field("DonationSendCount", &Info::DonationSendCount);
    type.field("DonationRequestCooldown", &Info::DonationRequestCooldown);
    type.field("MinSHLvForMOTD", &Info::MinSHLvForMOTD);
    type.field("DefaultPlayerPortraits", &Info::DefaultPlayerPortraits);
    type.field("BuffActivatorFreeSlotAmount", &Info::BuffActivatorFreeSlotAmount);
    type.field("BuffActivatorPaidSlotDuration", &Info::BuffActivatorPaidSlotDuration);
    type.field("BuffActivatorPaidSlotCost", &Info::BuffActivatorPaidSlotCost);
    type.field("InventoryUncappedThreshold", &Info::InventoryUncappedThreshold);
    type.field("ItemSelectorBuyThroughItem", &Info::ItemSelectorBuyThroughItem);
    type.field("ItemFindMinStealAmount", &Info::ItemFindMinStealAmount);
    type.field("ShardWeightExponent", &Info::ShardWeightExponent);
    type.field("LongPressHintThreshold", &Info::LongPressHintThreshold);
    type.field("LongPressThreshold", &Info::LongPressThreshold);
    type.field("RallyDurations", &Info::RallyDurations);
    type.field("SSRallyDurations", &Info::SSRallyDurations);
    type.field("NPCRallyUnlocks", &Info::NPCRallyUnlocks);
    type.field("WMPlayersPerGarrisonLevel", &Info::WMPlayersPerGarrisonLevel);
    type.field("MinLevelForStealFinder", &Info::MinLevelForStealFinder);
    type.field("MinLvToAtk", &Info::MinLvToAtk);
    type.field("MinLvToBeAtkd", &Info::MinLvToBeAtkd);
    type.field("BreakNUEShieldAtCommonsLevel", &Info::BreakNUEShieldAtCommonsLevel);
    type.field("CeaseFireBreakCooldownSeconds", &Info::CeaseFireBreakCooldownSeconds);
    type.field("CeaseFireCombatPowerPanaltyCooldownSeconds", &Info::CeaseFireCombatPowerPanaltyCooldownSeconds);
    type.field("TravelTimeInfo", &Info::TravelTimeInfo);
    type.field("GateTurretLevelMultiplier", &Info::GateTurretLevelMultiplier);
    type.field("BaseTurretFreeRepairSeconds", &Info::BaseTurretFreeRepairSeconds);
    type.field("BaseHealthCooldownSeconds", &Info::BaseHealthCooldownSeconds);
    type.field("BaseHealthCriticalSeconds", &Info::BaseHealthCriticalSeconds);
    type.field("AdvancedRelocateMinCommonsLv", &Info::AdvancedRelocateMinCommonsLv);
    type.field("RelocateRandomMinCommonsLv", &Info::RelocateRandomMinCommonsLv);
    type.field("EncampMinCommonsLv", &Info::EncampMinCommonsLv);
    type.field("ArmyPower_LevelDiff", &Info::ArmyPower_LevelDiff);
    type.field("ArmyPower_LvMult", &Info::ArmyPower_LvMult);
    type.field("ArmyPower_TroopTotalMult", &Info::ArmyPower_TroopTotalMult);
    type.field("ArmyPower_PowerNumberMultiplier", &Info::ArmyPower_PowerNumberMultiplier);
    type.field("ArmyPower_PowerMultStrongest", &Info::ArmyPower_PowerMultStrongest);
    type.field("ArmyPower_PowerMultCommander", &Info::ArmyPower_PowerMultCommander);
    type.field("ArmyPower_PowerMultCommanderTower", &Info::ArmyPower_PowerMultCommanderTower);
    type.field("ArmyPower_PowerMultSentryTower", &Info::ArmyPower_PowerMultSentryTower);
    type.field("ArmyPower_PowerMultGate", &Info::ArmyPower_PowerMultGate);
    type.field("ArmyPower_Modifiers", &Info::ArmyPower_Modifiers);
    type.field("ArmyPowerDifficulties", &Info::ArmyPowerDifficulties);
    type.field("CombatNoSnapshotTimeout", &Info::CombatNoSnapshotTimeout);
    type.field("CombatNoSimIdTimeout", &Info::CombatNoSimIdTimeout);
    type.field("CombatEnableSubscribeRetry", &Info::CombatEnableSubscribeRetry);
    type.field("CommanderLevelObjectFilter", &Info::CommanderLevelObjectFilter);
    type.field("FeaturedBattle", &Info::FeaturedBattle);
    type.field("ShareCombatCooldownSec", &Info::ShareCombatCooldownSec);
    type.field("RecoverySlotMax", &Info::RecoverySlotMax);
    type.field("CampaignCollectLocalTimeOffset", &Info::CampaignCollectLocalTimeOffset);
    type.field("CampaignChapterCompleteForPickCollect", &Info::CampaignChapterCompleteForPickCollect);
    type.field("CampaignChapterStarts", &Info::CampaignChapterStarts);
    type.field("TradingPostHCToSCMultiplier", &Info::TradingPostHCToSCMultiplier);
    type.field("TradingPostHCToTPMultiplier", &Info::TradingPostHCToTPMultiplier);
    type.field("TradingPostHCToXPMultiplier", &Info::TradingPostHCToXPMultiplier);
    type.field("TradingPostMaxOrdersWithSameItem", &Info::TradingPostMaxOrdersWithSameItem);
    type.field("TradingPostAdditionalRewards", &Info::TradingPostAdditionalRewards);
    type.field("TradingPostAttributes", &Info::TradingPostAttributes);
    type.field("TradingPostInventoryCapPercent", &Info::TradingPostInventoryCapPercent);
    type.field("TradingPostTrashedCaravanCooldown", &Info::TradingPostTrashedCaravanCooldown);
    type.field("OverviewMapEntityTapDistance", &Info::OverviewMapEntityTapDistance);
    type.field("EntityStrategyPipInfos", &Info::EntityStrategyPipInfos);
    type.field("ObjectStrategyPipInfos", &Info::ObjectStrategyPipInfos);
    type.field("EntityOverviewPipInfos", &Info::EntityOverviewPipInfos);
    type.field("AvEStrategyPipInfos", &Info::AvEStrategyPipInfos);
    type.field("FinderDefaultCommander", &Info::FinderDefaultCommander);
    type.field("FinderDefaultCommanderLv", &Info::FinderDefaultCommanderLv);
    type.field("FinderMinSHLv", &Info::FinderMinSHLv);
    type.field("NotifCollectorReminderSec", &Info::NotifCollectorReminderSec);
    type.field("NotifBoatReminderSec", &Info::NotifBoatReminderSec);
    type.field("NotifBoatMinGap", &Info::NotifBoatMinGap);
    type.field("NotifCrafterReminderSec", &Info::NotifCrafterReminderSec);
  }
};

}  // namespace GlobalValues
