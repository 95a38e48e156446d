#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/RedeemerObject.h"
#include "client/rules/data/Table.h"

// The sections of the balance data, each the content of one file. Those with the most values have headers of their own:
// ClientConfig.h, GlobalValues.h. Factions are "Tehlani" and "Kovant". What a file leaves out keeps the value given
// here.

namespace SharedModels::Alliance {

// A badge is one picture each of icon, background and frame, by its place in these lists, with a colour.
struct Factioninfo {
  std::vector<std::string> IconSprites;
  std::vector<std::string> IconTextures;
  std::vector<std::string> IconColors;
  std::vector<std::string> BackgroundSprites;
  std::vector<std::string> BackgroundTextures;
  std::vector<std::string> BackgroundColors;
  std::vector<std::string> FrameSprites;
  std::vector<std::string> FrameTextures;
  std::vector<std::string> FrameColors;

  static void describe(auto& type) {
    type.field("IconSprites", &Factioninfo::IconSprites);
    type.field("IconTextures", &Factioninfo::IconTextures);
    type.field("IconColors", &Factioninfo::IconColors);
    type.field("BackgroundSprites", &Factioninfo::BackgroundSprites);
    type.field("BackgroundTextures", &Factioninfo::BackgroundTextures);
    type.field("BackgroundColors", &Factioninfo::BackgroundColors);
    type.field("FrameSprites", &Factioninfo::FrameSprites);
    type.field("FrameTextures", &Factioninfo::FrameTextures);
    type.field("FrameColors", &Factioninfo::FrameColors);
  }
};

struct Info {
  Table<Factioninfo> Factions;  // by faction
  int MinSHLvlToJoin = 0;       // the lowest level of a player's commons
  int NewMemberProbation = 0;   // seconds

  static void describe(auto& type) {
    type.field("Factions", &Info::Factions);
    type.field("MinSHLvlToJoin", &Info::MinSHLvlToJoin);
    type.field("NewMemberProbation", &Info::NewMemberProbation);
  }
};

}  // namespace SharedModels::Alliance

namespace Army {

struct Info {
  int DefaultCommanderHealth = 0;  // full health; below it healing is offered
  // Costs, as texts of redeemers.
  std::string PVPAttackCost;
  std::string NPCAttackCost;
  std::string NPCRallyAttackCost;
  std::string FrayScuffleCost = "ForeverFree";  // of a battle in the lobby
  int RallyCost = 0;

  static void describe(auto& type) {
    type.field("DefaultCommanderHealth", &Info::DefaultCommanderHealth);
    type.field("PVPAttackCost", &Info::PVPAttackCost);
    type.field("NPCAttackCost", &Info::NPCAttackCost);
    type.field("NPCRallyAttackCost", &Info::NPCRallyAttackCost);
    type.field("FrayScuffleCost", &Info::FrayScuffleCost);
    type.field("RallyCost", &Info::RallyCost);
  }
};

}  // namespace Army

namespace Audio {

// The parts of a battle's music, by the ids of their sounds.
struct CombatMusicSet {
  std::string Intro;
  std::string Shepard;
  std::string Main;
  std::string Overtime;
  std::string BackgroundDay;
  std::string BackgroundNight;
  std::string BackgroundAvE;

  static void describe(auto& type) {
    type.field("Intro", &CombatMusicSet::Intro);
    type.field("Shepard", &CombatMusicSet::Shepard);
    type.field("Main", &CombatMusicSet::Main);
    type.field("Overtime", &CombatMusicSet::Overtime);
    type.field("BackgroundDay", &CombatMusicSet::BackgroundDay);
    type.field("BackgroundNight", &CombatMusicSet::BackgroundNight);
    type.field("BackgroundAvE", &CombatMusicSet::BackgroundAvE);
  }
};

struct SnapshotInfo {
  std::string Snapshot;  // of the mixer; none when empty
  float Transition = 0;  // seconds

  static void describe(auto& type) {
    type.field("Snapshot", &SnapshotInfo::Snapshot);
    type.field("Transition", &SnapshotInfo::Transition);
  }
};

struct Info {
  // Sounds by faction.
  Table<std::string> WorldMusic;
  Table<std::string> RegionMusic;
  Table<std::string> AvEMusic;
  Table<std::string> RegionDayAmbience;
  Table<std::string> RegionNightAmbience;
  Table<std::string> WorldDayAmbience;
  Table<std::string> WorldNightAmbience;
  Table<std::string> AvEAmbience;
  Table<int> WorldGotoDistances;  // sounds of a jump to the home base, with the least distance of each
  std::vector<CombatMusicSet> CombatMusicSets;
  SnapshotInfo TransitionOutMix;
  SnapshotInfo RegionMix;
  SnapshotInfo WorldMix;
  SnapshotInfo CombatMix;
  SnapshotInfo CombatEndMix;
  std::string WorldSelection;  // the sound of a choice on the world map
  std::string MixerUrl;

  static void describe(auto& type) {
    type.field("WorldMusic", &Info::WorldMusic);
    type.field("RegionMusic", &Info::RegionMusic);
    type.field("AvEMusic", &Info::AvEMusic);
    type.field("RegionDayAmbience", &Info::RegionDayAmbience);
    type.field("RegionNightAmbience", &Info::RegionNightAmbience);
    type.field("WorldDayAmbience", &Info::WorldDayAmbience);
    type.field("WorldNightAmbience", &Info::WorldNightAmbience);
    type.field("AvEAmbience", &Info::AvEAmbience);
    type.field("WorldGotoDistances", &Info::WorldGotoDistances);
    type.field("CombatMusicSets", &Info::CombatMusicSets);
    type.field("TransitionOutMix", &Info::TransitionOutMix);
    type.field("RegionMix", &Info::RegionMix);
    type.field("WorldMix", &Info::WorldMix);
    type.field("CombatMix", &Info::CombatMix);
    type.field("CombatEndMix", &Info::CombatEndMix);
    type.field("WorldSelection", &Info::WorldSelection);
    type.field("MixerUrl", &Info::MixerUrl);
  }
};

}  // namespace Audio

namespace Biomes {

struct Info {
  Table<std::vector<std::string>> BiomeMapping;  // the maps of each biome

  // One of the biome's maps; the same for the same seed. Throws for a biome without maps.
  const std::string& GetMap(std::string_view biome, int seed) const;

  static void describe(auto& type) { type.field("BiomeMapping", &Info::BiomeMapping); }
};

}  // namespace Biomes

namespace CommanderHealing {

struct DataPoint {
  float x = 0;  // a commander's health
  float y = 0;

  static void describe(auto& type) {
    type.field("x", &DataPoint::x);
    type.field("y", &DataPoint::y);
  }
};

struct HealthBackData {
  std::string Id;
  std::vector<std::string> CombatTags;  // a battle needs all of them
  float HealthRefund = 0;

  static void describe(auto& type) {
    type.field("Id", &HealthBackData::Id);
    type.field("CombatTags", &HealthBackData::CombatTags);
    type.field("HealthRefund", &HealthBackData::HealthRefund);
  }
};

struct Info {
  std::vector<DataPoint> DurationCurve;  // ascending by x
  std::vector<HealthBackData> CombatHealthBack;
  bool CombatHealthBackEnabled = false;

  // The first that fits; null when none does.
  const HealthBackData* GetHealthBackData(std::string_view healthBackId) const;
  const HealthBackData* GetMatchingHealthBackData(const std::vector<std::string>& combatTags) const;

  static void describe(auto& type) {
    type.field("DurationCurve", &Info::DurationCurve);
    type.field("CombatHealthBack", &Info::CombatHealthBack);
    type.field("CombatHealthBackEnabled", &Info::CombatHealthBackEnabled);
  }
};

}  // namespace CommanderHealing

namespace EventScoring {

struct WorldMapHarvesting {
  std::vector<int> pointsByRarity;

  static void describe(auto& type) { type.field("pointsByRarity", &WorldMapHarvesting::pointsByRarity); }
};

struct Combat {
  std::vector<int> pointsByEnemyLevel;

  static void describe(auto& type) { type.field("pointsByEnemyLevel", &Combat::pointsByEnemyLevel); }
};

struct LootSteal {
  std::vector<int> pointsByRarity;

  static void describe(auto& type) { type.field("pointsByRarity", &LootSteal::pointsByRarity); }
};

struct Rally {
  std::map<int, std::vector<int>> outpostVictoryByLevelAndParticipation;
  int basePoints = 0;
  float participantScaler = 0;

  static void describe(auto& type) {
    type.field("outpostVictoryByLevelAndParticipation", &Rally::outpostVictoryByLevelAndParticipation);
    type.field("basePoints", &Rally::basePoints);
    type.field("participantScaler", &Rally::participantScaler);
  }
};

struct Info {
  WorldMapHarvesting wmh;
  Combat combat;
  LootSteal lootSteal;
  Rally rally;

  static void describe(auto& type) {
    type.field("wmh", &Info::wmh);
    type.field("combat", &Info::combat);
    type.field("lootSteal", &Info::lootSteal);
    type.field("rally", &Info::rally);
  }
};

}  // namespace EventScoring

namespace LootSteal {

enum class DistributionStrategy { Fixed, SplitByRarity, RandomToMax };

// What an empty member asks for is met by all.
struct Filter {
  std::string redeemerType;
  std::string redeemerData;
  std::vector<std::string> validAttributes;  // the item has one of them
  std::string sourceContains;

  static void describe(auto& type) {
    type.field("redeemerType", &Filter::redeemerType);
    type.field("redeemerData", &Filter::redeemerData);
    type.field("validAttributes", &Filter::validAttributes);
    type.field("sourceContains", &Filter::sourceContains);
  }
};

struct WeightMultiplier {
  std::int64_t lootSteal = 0;
  float multiplier = 0;

  static void describe(auto& type) {
    type.field("lootSteal", &WeightMultiplier::lootSteal);
    type.field("multiplier", &WeightMultiplier::multiplier);
  }
};

struct Phase {
  Filter filter;
  bool groupBySource = false;
  DistributionStrategy distribution = DistributionStrategy::Fixed;

  static void describe(auto& type) {
    type.field("filter", &Phase::filter);
    type.field("groupBySource", &Phase::groupBySource);
    type.field("distribution", &Phase::distribution);
  }
};

struct StealableCategory {
  Filter filter;
  std::vector<WeightMultiplier> multipliers;  // ascending by lootSteal
  std::vector<Phase> phases;

  // The weight of a stolen amount, on the line through the points (lootSteal, multiplier * lootSteal). An amount beyond
  // the points keeps its own.
  std::int64_t GetInterpolatedLootSteal(std::int64_t lootSteal) const;

  static void describe(auto& type) {
    type.field("filter", &StealableCategory::filter);
    type.field("multipliers", &StealableCategory::multipliers);
    type.field("phases", &StealableCategory::phases);
  }
};

struct Info {
  std::vector<StealableCategory> playerBaseCategories;
  std::vector<StealableCategory> npcBaseCategories;
  std::vector<StealableCategory> harvestingCategories;  // of an army that harvests
  float maxHarvestLootStealPercent = 0;  // the share of a harvesting army's loot that can be stolen: 1 is all
  Table<int> sortingRubric;              // the rank of goods in costs

  static void describe(auto& type) {
    type.field("playerBaseCategories", &Info::playerBaseCategories);
    type.field("npcBaseCategories", &Info::npcBaseCategories);
    type.field("harvestingCategories", &Info::harvestingCategories);
    type.field("maxHarvestLootStealPercent", &Info::maxHarvestLootStealPercent);
    type.field("sortingRubric", &Info::sortingRubric);
  }
};

}  // namespace LootSteal

namespace RushCost {

enum class RushCostType {
  Building,
  Gate,
  Crafting,
  LearningTech,
  Harvesting,
  BoatTech,
  RitualTech,
  CommanderRecovery,
  Default
};

struct CostTier {
  int t = 0;     // seconds that remain
  int cost = 0;  // in premium currency; the largest number means that there is no price

  static void describe(auto& type) {
    type.field("t", &CostTier::t);
    type.field("cost", &CostTier::cost);
  }
};

struct Info {
  Table<float> ResourceCosts;                                // the factor of each resource
  std::map<RushCostType, std::vector<CostTier>> CostCurves;  // ascending by t
  int FreeRushSecondsBuilding = 0;                           // the last seconds of building cost nothing

  static void describe(auto& type) {
    type.field("ResourceCosts", &Info::ResourceCosts);
    type.field("CostCurves", &Info::CostCurves);
    type.field("FreeRushSecondsBuilding", &Info::FreeRushSecondsBuilding);
  }
};

}  // namespace RushCost

namespace EscalatingCosts {

struct Info {
  struct Entry {
    std::vector<std::string> items;  // use one counter
    std::vector<int> costs;          // of the first use on a day, the second and so on; the last one stays

    static void describe(auto& type) {
      type.field("items", &Entry::items);
      type.field("costs", &Entry::costs);
    }
  };
  Table<Entry> entries;

  static void describe(auto& type) { type.field("entries", &Info::entries); }
};

}  // namespace EscalatingCosts

namespace SacredSites {

// A donation of two items, and what it earns.
struct Recipe {
  std::string Name;
  std::string Texture;
  std::string Item1ID;
  std::string Item2ID;
  int Item1Quantity = 0;
  int Item2Quantity = 0;
  int XPValue = 0;

  static void describe(auto& type) {
    type.field("Name", &Recipe::Name);
    type.field("Texture", &Recipe::Texture);
    type.field("Item1ID", &Recipe::Item1ID);
    type.field("Item2ID", &Recipe::Item2ID);
    type.field("Item1Quantity", &Recipe::Item1Quantity);
    type.field("Item2Quantity", &Recipe::Item2Quantity);
    type.field("XPValue", &Recipe::XPValue);
  }
};

struct RecipeData {
  Table<Recipe> TehlaniRecipes;
  Table<Recipe> KovantRecipes;

  static void describe(auto& type) {
    type.field("TehlaniRecipes", &RecipeData::TehlaniRecipes);
    type.field("KovantRecipes", &RecipeData::KovantRecipes);
  }
};

struct Info {
  int CombatVictoryPoints = 0;
  int OwnedTimeSeconds = 0;
  SacredSites::RecipeData RecipeData;
  Table<std::string> CaravanCommanders;  // by faction
  Table<std::string> HarvestablePrefabs;

  static void describe(auto& type) {
    type.field("CombatVictoryPoints", &Info::CombatVictoryPoints);
    type.field("OwnedTimeSeconds", &Info::OwnedTimeSeconds);
    type.field("RecipeData", &Info::RecipeData);
    type.field("CaravanCommanders", &Info::CaravanCommanders);
    type.field("HarvestablePrefabs", &Info::HarvestablePrefabs);
  }
};

}  // namespace SacredSites

namespace Universal {

struct Info {
  int TheNumber = 0;

  static void describe(auto& type) { type.field("TheNumber", &Info::TheNumber); }
};

}  // namespace Universal

namespace WorldHarvesting {

struct HarvestStatTier {
  float stat = 0;    // from here on
  float scaler = 0;  // this factor applies

  static void describe(auto& type) {
    type.field("stat", &HarvestStatTier::stat);
    type.field("scaler", &HarvestStatTier::scaler);
  }
};

struct Info {
  // By the tier of what is harvested; tier 1 comes first.
  std::vector<int> secondsPerLootPerTier;
  std::vector<int> minCommanderLevels;
  std::vector<int> skillReqs;             // the skill that bonus loot needs
  std::vector<int> rallyQuantityPerTier;  // at the start
  std::vector<int> quantityPerTier;       // at the start
  std::vector<int> allianceXPPerRallyMember;
  std::vector<int> rarityPerTier;  // whose colour marks the loot
  // The loot at which a place looks different.
  std::vector<int> visualLootThreshold;
  std::vector<int> visualRallyLootThreshold;
  int finderMaxCommonsLevelForLowTierHarvestables = 0;  // up to this level of the commons the finder keeps to low tiers
  int finderMaxLowTier = 0;
  float despawnPercent = 0;  // the share that remains when a place disappears
  // What a member adds to a rally.
  std::vector<HarvestStatTier> rallyHarvestSpeedCurve;
  std::vector<HarvestStatTier> rallyHarvestSkillCurve;
  std::vector<HarvestStatTier> rallyHarvestQuantityBonusCurve;
  int minSHToHarvest = 0;  // the lowest level of the commons

  static void describe(auto& type) {
    type.field("secondsPerLootPerTier", &Info::secondsPerLootPerTier);
    type.field("minCommanderLevels", &Info::minCommanderLevels);
    type.field("skillReqs", &Info::skillReqs);
    type.field("rallyQuantityPerTier", &Info::rallyQuantityPerTier);
    type.field("quantityPerTier", &Info::quantityPerTier);
    type.field("allianceXPPerRallyMember", &Info::allianceXPPerRallyMember);
    type.field("rarityPerTier", &Info::rarityPerTier);
    type.field("visualLootThreshold", &Info::visualLootThreshold);
    type.field("visualRallyLootThreshold", &Info::visualRallyLootThreshold);
    type.field("finderMaxCommonsLevelForLowTierHarvestables", &Info::finderMaxCommonsLevelForLowTierHarvestables);
    type.field("finderMaxLowTier", &Info::finderMaxLowTier);
    type.field("despawnPercent", &Info::despawnPercent);
    type.field("rallyHarvestSpeedCurve", &Info::rallyHarvestSpeedCurve);
    type.field("rallyHarvestSkillCurve", &Info::rallyHarvestSkillCurve);
    type.field("rallyHarvestQuantityBonusCurve", &Info::rallyHarvestQuantityBonusCurve);
    type.field("minSHToHarvest", &Info::minSHToHarvest);
  }
};

}  // namespace WorldHarvesting

namespace WorldLootProfiles {

struct LootDrop {
  std::string cat;  // a category of the profile
  int count = 0;

  static void describe(auto& type) {
    type.field("cat", &LootDrop::cat);
    type.field("count", &LootDrop::count);
  }
};

struct LootPattern {
  float weight = 0;
  std::vector<LootDrop> drops;

  static void describe(auto& type) {
    type.field("weight", &LootPattern::weight);
    type.field("drops", &LootPattern::drops);
  }
};

// One pattern is drawn; each of its drops gives one redeemer of every group of its category.
struct LootProfile {
  std::vector<LootPattern> patterns;
  Table<Table<std::vector<RedeemerObject>>> categories;  // lists by group by category

  static void describe(auto& type) {
    type.field("patterns", &LootProfile::patterns);
    type.field("categories", &LootProfile::categories);
  }
};

struct Info {
  Table<LootProfile> lootProfiles;

  static void describe(auto& type) { type.field("lootProfiles", &Info::lootProfiles); }
};

}  // namespace WorldLootProfiles

namespace AvE {

enum class RewardType {
  ActionPoints,
  TeamBuff,
  HealPoints,
  CombatEnergyMultiplier,
  TeamTowerBuff,
  TeamRedeemer,
  TroopUnlocks,
  TroopBuffs
};

struct SupplyCrateConfig {
  RewardType type = RewardType::ActionPoints;
  float weight = 0;

  static void describe(auto& type) {
    type.field("type", &SupplyCrateConfig::type);
    type.field("weight", &SupplyCrateConfig::weight);
  }
};

struct RewardModifierConfig {
  std::vector<std::string> filter;
  int delta = 0;

  static void describe(auto& type) {
    type.field("filter", &RewardModifierConfig::filter);
    type.field("delta", &RewardModifierConfig::delta);
  }
};

struct RewardBracketConfig {
  // Both ranks belong to it.
  int minRank = 0;
  int maxRank = 0;
  std::vector<RewardModifierConfig> rewardModifiers;

  static void describe(auto& type) {
    type.field("minRank", &RewardBracketConfig::minRank);
    type.field("maxRank", &RewardBracketConfig::maxRank);
    type.field("rewardModifiers", &RewardBracketConfig::rewardModifiers);
  }
};

struct EliteConfig {
  std::string commanderId;
  std::vector<std::string> archetypes;
  std::string combatPrefab;

  static void describe(auto& type) {
    type.field("commanderId", &EliteConfig::commanderId);
    type.field("archetypes", &EliteConfig::archetypes);
    type.field("combatPrefab", &EliteConfig::combatPrefab);
  }
};

struct AvEDifficultyConfig {
  struct BuffAmountByTier {
    int min = 0;
    int max = 0;

    static void describe(auto& type) {
      type.field("min", &BuffAmountByTier::min);
      type.field("max", &BuffAmountByTier::max);
    }
  };

  std::string aveId;
  std::string displayName;
  std::string difficultyHint;
  RedeemerObject startCost;
  std::string ftrStat;  // counts the rewards of the first time
  bool disabled = false;
  int duration = 0;
  int instanceCount = 0;
  int participantCount = 0;  // of each instance
  int maxCommanders = 0;
  int maxElites = 0;  // bosses of each instance
  std::vector<std::string> userBuffs;
  std::vector<std::string> commanders;
  std::vector<SupplyCrateConfig> crateDrops;
  std::vector<BuffAmountByTier> buffAmountByTier;
  int starterBuffAmountMin = 0;
  int starterBuffAmountMax = 0;
  std::vector<int> teamBuffAmount;
  int towerBuffAmount = 0;
  float bossPowerScaler = 0;
  int playerAttackRadius = 0;  // nodes

  static void describe(auto& type) {
    type.field("aveId", &AvEDifficultyConfig::aveId);
    type.field("displayName", &AvEDifficultyConfig::displayName);
    type.field("difficultyHint", &AvEDifficultyConfig::difficultyHint);
    type.field("startCost", &AvEDifficultyConfig::startCost);
    type.field("ftrStat", &AvEDifficultyConfig::ftrStat);
    type.field("disabled", &AvEDifficultyConfig::disabled);
    type.field("duration", &AvEDifficultyConfig::duration);
    type.field("instanceCount", &AvEDifficultyConfig::instanceCount);
    type.field("participantCount", &AvEDifficultyConfig::participantCount);
    type.field("maxCommanders", &AvEDifficultyConfig::maxCommanders);
    type.field("maxElites", &AvEDifficultyConfig::maxElites);
    type.field("userBuffs", &AvEDifficultyConfig::userBuffs);
    type.field("commanders", &AvEDifficultyConfig::commanders);
    type.field("crateDrops", &AvEDifficultyConfig::crateDrops);
    type.field("buffAmountByTier", &AvEDifficultyConfig::buffAmountByTier);
    type.field("starterBuffAmountMin", &AvEDifficultyConfig::starterBuffAmountMin);
    type.field("starterBuffAmountMax", &AvEDifficultyConfig::starterBuffAmountMax);
    type.field("teamBuffAmount", &AvEDifficultyConfig::teamBuffAmount);
    type.field("towerBuffAmount", &AvEDifficultyConfig::towerBuffAmount);
    type.field("bossPowerScaler", &AvEDifficultyConfig::bossPowerScaler);
    type.field("playerAttackRadius", &AvEDifficultyConfig::playerAttackRadius);
  }
};

struct AvETypeConfig {
  std::string displayName;
  std::string subtitle;
  std::string description;
  std::string unlockStat;
  std::string clearStat;
  Table<std::vector<std::string>> eliteCommanderIds;
  Table<std::vector<std::string>> eliteCombatPrefabs;
  Table<std::vector<EliteConfig>> eliteConfigs;
  std::vector<AvEDifficultyConfig> difficultyLevels;  // the easiest first
  std::vector<RewardBracketConfig> rewardBrackets;

  static void describe(auto& type) {
    type.field("displayName", &AvETypeConfig::displayName);
    type.field("subtitle", &AvETypeConfig::subtitle);
    type.field("description", &AvETypeConfig::description);
    type.field("unlockStat", &AvETypeConfig::unlockStat);
    type.field("clearStat", &AvETypeConfig::clearStat);
    type.field("eliteCommanderIds", &AvETypeConfig::eliteCommanderIds);
    type.field("eliteCombatPrefabs", &AvETypeConfig::eliteCombatPrefabs);
    type.field("eliteConfigs", &AvETypeConfig::eliteConfigs);
    type.field("difficultyLevels", &AvETypeConfig::difficultyLevels);
    type.field("rewardBrackets", &AvETypeConfig::rewardBrackets);
  }
};

struct Info {
  int initialActionPoints = 0;
  int maxActionPoints = 0;
  int actionRefreshDurationS = 0;  // until there is one more action point
  int tickerDuration = 0;
  int pointsPerHeal = 0;              // of a wounded commander
  int pointsPerRevive = 0;            // of one without health
  float healPromptThreshold = 0;      // at this health or below, healing is offered
  RedeemerObject actionCost;          // what buys action points, without its quantity
  std::vector<int> actionPointCosts;  // of the first that is bought in an AvE, the second and so on; there are no more
  RedeemerObject actionConsumable;    // the item that restores action points
  Table<AvETypeConfig> aveTypes;
  // Within so many nodes the fog lifts.
  int partialRevealRadius = 0;
  int towerRevealRadius = 0;
  Table<std::string> archetypeConfig;  // the icon of each boss's archetype

  static void describe(auto& type) {
    type.field("initialActionPoints", &Info::initialActionPoints);
    type.field("maxActionPoints", &Info::maxActionPoints);
    type.field("actionRefreshDurationS", &Info::actionRefreshDurationS);
    type.field("tickerDuration", &Info::tickerDuration);
    type.field("pointsPerHeal", &Info::pointsPerHeal);
    type.field("pointsPerRevive", &Info::pointsPerRevive);
    type.field("healPromptThreshold", &Info::healPromptThreshold);
    type.field("actionCost", &Info::actionCost);
    type.field("actionPointCosts", &Info::actionPointCosts);
    type.field("actionConsumable", &Info::actionConsumable);
    type.field("aveTypes", &Info::aveTypes);
    type.field("partialRevealRadius", &Info::partialRevealRadius);
    type.field("towerRevealRadius", &Info::towerRevealRadius);
    type.field("archetypeConfig", &Info::archetypeConfig);
  }
};

}  // namespace AvE
