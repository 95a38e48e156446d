#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/RedeemerObject.h"
#include "client/rules/data/Table.h"

// The sections of the balance data; each one is the content of one file. The largest have headers of their own:
// ClientConfig.h and GlobalValues.h. Factions are "Tehlani" and "Kovant". Values that a file omits keep the defaults
// given here.

namespace SharedModels::Alliance {

// Parts of alliance badges: icons, backgrounds and frames, each with a color. A badge stores indexes into these lists.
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
    Fields<&Factioninfo::IconSprites, &Factioninfo::IconTextures, &Factioninfo::IconColors,
           &Factioninfo::BackgroundSprites, &Factioninfo::BackgroundTextures, &Factioninfo::BackgroundColors,
           &Factioninfo::FrameSprites, &Factioninfo::FrameTextures, &Factioninfo::FrameColors>(type);
  }
};

struct Info {
  Table<Factioninfo> Factions;  // by faction
  int MinSHLvlToJoin = 0;       // minimum level of the player's commons
  int NewMemberProbation = 0;   // seconds

  static void describe(auto& type) { Fields<&Info::Factions, &Info::MinSHLvlToJoin, &Info::NewMemberProbation>(type); }
};

}  // namespace SharedModels::Alliance

namespace Army {

struct Info {
  int DefaultCommanderHealth = 0;  // full health; below it healing is offered
  // Costs, as redeemer strings.
  std::string PVPAttackCost;
  std::string NPCAttackCost;
  std::string NPCRallyAttackCost;
  std::string FrayScuffleCost = "ForeverFree";
  int RallyCost = 0;

  static void describe(auto& type) {
    Fields<&Info::DefaultCommanderHealth, &Info::PVPAttackCost, &Info::NPCAttackCost, &Info::NPCRallyAttackCost,
           &Info::FrayScuffleCost, &Info::RallyCost>(type);
  }
};

}  // namespace Army

namespace Audio {

// The ids of the sounds that make up a battle's music.
struct CombatMusicSet {
  std::string Intro;
  std::string Shepard;
  std::string Main;
  std::string Overtime;
  std::string BackgroundDay;
  std::string BackgroundNight;
  std::string BackgroundAvE;

  static void describe(auto& type) {
    Fields<&CombatMusicSet::Intro, &CombatMusicSet::Shepard, &CombatMusicSet::Main, &CombatMusicSet::Overtime,
           &CombatMusicSet::BackgroundDay, &CombatMusicSet::BackgroundNight, &CombatMusicSet::BackgroundAvE>(type);
  }
};

struct SnapshotInfo {
  std::string Snapshot;  // of the mixer; empty: none
  float Transition = 0;  // seconds

  static void describe(auto& type) { Fields<&SnapshotInfo::Snapshot, &SnapshotInfo::Transition>(type); }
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
  Table<int> WorldGotoDistances;  // sounds for moving the camera over the map, each with its minimum distance
  std::vector<CombatMusicSet> CombatMusicSets;
  SnapshotInfo TransitionOutMix;
  SnapshotInfo RegionMix;
  SnapshotInfo WorldMix;
  SnapshotInfo CombatMix;
  SnapshotInfo CombatEndMix;
  std::string WorldSelection;  // played whenever something on the world map is selected
  std::string MixerUrl;

  static void describe(auto& type) {
    Fields<&Info::WorldMusic, &Info::RegionMusic, &Info::AvEMusic, &Info::RegionDayAmbience, &Info::RegionNightAmbience,
           &Info::WorldDayAmbience, &Info::WorldNightAmbience, &Info::AvEAmbience, &Info::WorldGotoDistances,
           &Info::CombatMusicSets, &Info::TransitionOutMix, &Info::RegionMix, &Info::WorldMix, &Info::CombatMix,
           &Info::CombatEndMix, &Info::WorldSelection, &Info::MixerUrl>(type);
  }
};

}  // namespace Audio

namespace Biomes {

struct Info {
  Table<std::vector<std::string>> BiomeMapping;  // the maps of each biome

  // Returns one of the biome's maps, always the same one for the same seed. Throws for a biome without maps.
  const std::string& GetMap(std::string_view biome, int seed) const;

  static void describe(auto& type) { Fields<&Info::BiomeMapping>(type); }
};

}  // namespace Biomes

namespace CommanderHealing {

struct DataPoint {
  float x = 0;  // a commander's health
  float y = 0;  // fraction of the full recovery time

  static void describe(auto& type) { Fields<&DataPoint::x, &DataPoint::y>(type); }
};

struct HealthBackData {
  std::string Id;
  std::vector<std::string> CombatTags;  // all of them must apply to the battle
  float HealthRefund = 0;               // maximum health that a commander loses in a battle with these tags

  static void describe(auto& type) {
    Fields<&HealthBackData::Id, &HealthBackData::CombatTags, &HealthBackData::HealthRefund>(type);
  }
};

struct Info {
  std::vector<DataPoint> DurationCurve;  // ascending by x
  std::vector<HealthBackData> CombatHealthBack;
  bool CombatHealthBackEnabled = false;

  const HealthBackData* GetHealthBackData(std::string_view healthBackId) const;  // or null
  // Returns the first entry whose tags all occur in `combatTags`, or null.
  const HealthBackData* GetMatchingHealthBackData(const std::vector<std::string>& combatTags) const;

  static void describe(auto& type) {
    Fields<&Info::DurationCurve, &Info::CombatHealthBack, &Info::CombatHealthBackEnabled>(type);
  }
};

}  // namespace CommanderHealing

namespace EventScoring {

struct WorldMapHarvesting {
  std::vector<int> pointsByRarity;

  static void describe(auto& type) { Fields<&WorldMapHarvesting::pointsByRarity>(type); }
};

struct Combat {
  std::vector<int> pointsByEnemyLevel;

  static void describe(auto& type) { Fields<&Combat::pointsByEnemyLevel>(type); }
};

struct LootSteal {
  std::vector<int> pointsByRarity;

  static void describe(auto& type) { Fields<&LootSteal::pointsByRarity>(type); }
};

struct Rally {
  std::map<int, std::vector<int>> outpostVictoryByLevelAndParticipation;
  int basePoints = 0;
  float participantScaler = 0;

  static void describe(auto& type) {
    Fields<&Rally::outpostVictoryByLevelAndParticipation, &Rally::basePoints, &Rally::participantScaler>(type);
  }
};

struct Info {
  WorldMapHarvesting wmh;
  Combat combat;
  LootSteal lootSteal;
  Rally rally;

  static void describe(auto& type) { Fields<&Info::wmh, &Info::combat, &Info::lootSteal, &Info::rally>(type); }
};

}  // namespace EventScoring

namespace LootSteal {

enum class DistributionStrategy { Fixed, SplitByRarity, RandomToMax };

// Empty members match everything.
struct Filter {
  std::string redeemerType;
  std::string redeemerData;
  std::vector<std::string> validAttributes;  // the item must have one of them
  std::string sourceContains;

  static void describe(auto& type) {
    Fields<&Filter::redeemerType, &Filter::redeemerData, &Filter::validAttributes, &Filter::sourceContains>(type);
  }
};

struct WeightMultiplier {
  std::int64_t lootSteal = 0;
  float multiplier = 0;

  static void describe(auto& type) { Fields<&WeightMultiplier::lootSteal, &WeightMultiplier::multiplier>(type); }
};

struct Phase {
  Filter filter;
  bool groupBySource = false;
  DistributionStrategy distribution = DistributionStrategy::Fixed;

  static void describe(auto& type) { Fields<&Phase::filter, &Phase::groupBySource, &Phase::distribution>(type); }
};

struct StealableCategory {
  Filter filter;
  std::vector<WeightMultiplier> multipliers;  // ascending by lootSteal
  std::vector<Phase> phases;

  // Returns the weight of a stolen amount, interpolated between the points (lootSteal, multiplier * lootSteal). Amounts
  // beyond the points are returned unchanged.
  std::int64_t GetInterpolatedLootSteal(std::int64_t lootSteal) const;

  static void describe(auto& type) {
    Fields<&StealableCategory::filter, &StealableCategory::multipliers, &StealableCategory::phases>(type);
  }
};

struct Info {
  std::vector<StealableCategory> playerBaseCategories;
  std::vector<StealableCategory> npcBaseCategories;
  std::vector<StealableCategory> harvestingCategories;  // for goods stolen from a harvesting army
  float maxHarvestLootStealPercent = 0;                 // fraction of a harvesting army's loot that can be stolen
  Table<int> sortingRubric;                             // sort order of goods in costs

  static void describe(auto& type) {
    Fields<&Info::playerBaseCategories, &Info::npcBaseCategories, &Info::harvestingCategories,
           &Info::maxHarvestLootStealPercent, &Info::sortingRubric>(type);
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
  int cost = 0;  // in premium currency; INT_MAX: no price

  static void describe(auto& type) { Fields<&CostTier::t, &CostTier::cost>(type); }
};

struct Info {
  Table<float> ResourceCosts;                                // price factor of each resource
  std::map<RushCostType, std::vector<CostTier>> CostCurves;  // ascending by t
  int FreeRushSecondsBuilding = 0;                           // remaining seconds at which finishing becomes free

  static void describe(auto& type) {
    Fields<&Info::ResourceCosts, &Info::CostCurves, &Info::FreeRushSecondsBuilding>(type);
  }
};

}  // namespace RushCost

namespace EscalatingCosts {

struct Info {
  struct Entry {
    std::vector<std::string> items;  // items that share one counter
    std::vector<int> costs;          // prices of the first use in a day, the second and so on; the last one repeats

    static void describe(auto& type) { Fields<&Entry::items, &Entry::costs>(type); }
  };
  Table<Entry> entries;

  static void describe(auto& type) { Fields<&Info::entries>(type); }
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
    Fields<&Recipe::Name, &Recipe::Texture, &Recipe::Item1ID, &Recipe::Item2ID, &Recipe::Item1Quantity,
           &Recipe::Item2Quantity, &Recipe::XPValue>(type);
  }
};

struct RecipeData {
  Table<Recipe> TehlaniRecipes;
  Table<Recipe> KovantRecipes;

  static void describe(auto& type) { Fields<&RecipeData::TehlaniRecipes, &RecipeData::KovantRecipes>(type); }
};

struct Info {
  int CombatVictoryPoints = 0;
  int OwnedTimeSeconds = 0;
  SacredSites::RecipeData RecipeData;
  Table<std::string> CaravanCommanders;  // by faction
  Table<std::string> HarvestablePrefabs;

  static void describe(auto& type) {
    Fields<&Info::CombatVictoryPoints, &Info::OwnedTimeSeconds, &Info::RecipeData, &Info::CaravanCommanders,
           &Info::HarvestablePrefabs>(type);
  }
};

}  // namespace SacredSites

namespace Universal {

struct Info {
  int TheNumber = 0;

  static void describe(auto& type) { Fields<&Info::TheNumber>(type); }
};

}  // namespace Universal

namespace WorldHarvesting {

struct HarvestStatTier {
  float stat = 0;  // minimum at which `scaler` applies
  float scaler = 0;

  static void describe(auto& type) { Fields<&HarvestStatTier::stat, &HarvestStatTier::scaler>(type); }
};

struct Info {
  // By the tier of the harvestable, starting with tier 1.
  std::vector<int> secondsPerLootPerTier;
  std::vector<int> minCommanderLevels;
  std::vector<int> skillReqs;             // skill at which bonus loot is certain
  std::vector<int> rallyQuantityPerTier;  // initial amount of loot
  std::vector<int> quantityPerTier;       // initial amount of loot
  std::vector<int> allianceXPPerRallyMember;
  std::vector<int> rarityPerTier;  // the loot is marked in the color of this rarity
  // Amounts of loot at which a harvestable changes its look.
  std::vector<int> visualLootThreshold;
  std::vector<int> visualRallyLootThreshold;
  int finderMaxCommonsLevelForLowTierHarvestables = 0;  // up to this commons level, the finder prefers low tiers
  int finderMaxLowTier = 0;
  float despawnPercent = 0;  // fraction of its loot at which a harvestable disappears
  // What a member adds to a rally.
  std::vector<HarvestStatTier> rallyHarvestSpeedCurve;
  std::vector<HarvestStatTier> rallyHarvestSkillCurve;
  std::vector<HarvestStatTier> rallyHarvestQuantityBonusCurve;
  int minSHToHarvest = 0;  // minimum commons level

  static void describe(auto& type) {
    Fields<&Info::secondsPerLootPerTier, &Info::minCommanderLevels, &Info::skillReqs, &Info::rallyQuantityPerTier,
           &Info::quantityPerTier, &Info::allianceXPPerRallyMember, &Info::rarityPerTier, &Info::visualLootThreshold,
           &Info::visualRallyLootThreshold, &Info::finderMaxCommonsLevelForLowTierHarvestables, &Info::finderMaxLowTier,
           &Info::despawnPercent, &Info::rallyHarvestSpeedCurve, &Info::rallyHarvestSkillCurve,
           &Info::rallyHarvestQuantityBonusCurve, &Info::minSHToHarvest>(type);
  }
};

}  // namespace WorldHarvesting

namespace WorldLootProfiles {

struct LootDrop {
  std::string cat;  // a category of the profile
  int count = 0;    // quantity of each redeemer that is drawn

  static void describe(auto& type) { Fields<&LootDrop::cat, &LootDrop::count>(type); }
};

struct LootPattern {
  float weight = 0;
  std::vector<LootDrop> drops;

  static void describe(auto& type) { Fields<&LootPattern::weight, &LootPattern::drops>(type); }
};

// One pattern is drawn. For each of its drops, one redeemer is drawn from every group of the drop's category.
struct LootProfile {
  std::vector<LootPattern> patterns;
  Table<Table<std::vector<RedeemerObject>>> categories;  // by category, then by group

  static void describe(auto& type) { Fields<&LootProfile::patterns, &LootProfile::categories>(type); }
};

struct Info {
  Table<LootProfile> lootProfiles;

  static void describe(auto& type) { Fields<&Info::lootProfiles>(type); }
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

  static void describe(auto& type) { Fields<&SupplyCrateConfig::type, &SupplyCrateConfig::weight>(type); }
};

struct RewardModifierConfig {
  std::vector<std::string> filter;
  int delta = 0;

  static void describe(auto& type) { Fields<&RewardModifierConfig::filter, &RewardModifierConfig::delta>(type); }
};

struct RewardBracketConfig {
  // Both ranks are included.
  int minRank = 0;
  int maxRank = 0;
  std::vector<RewardModifierConfig> rewardModifiers;

  static void describe(auto& type) {
    Fields<&RewardBracketConfig::minRank, &RewardBracketConfig::maxRank, &RewardBracketConfig::rewardModifiers>(type);
  }
};

struct EliteConfig {
  std::string commanderId;
  std::vector<std::string> archetypes;
  std::string combatPrefab;

  static void describe(auto& type) {
    Fields<&EliteConfig::commanderId, &EliteConfig::archetypes, &EliteConfig::combatPrefab>(type);
  }
};

struct AvEDifficultyConfig {
  struct BuffAmountByTier {
    int min = 0;
    int max = 0;

    static void describe(auto& type) { Fields<&BuffAmountByTier::min, &BuffAmountByTier::max>(type); }
  };

  std::string aveId;
  std::string displayName;
  std::string difficultyHint;
  RedeemerObject startCost;
  std::string ftrStat;  // name of the player's stat that holds the next tier with first-time rewards
  bool disabled = false;
  int duration = 0;
  int instanceCount = 0;
  int participantCount = 0;  // per instance
  int maxCommanders = 0;
  int maxElites = 0;  // bosses per instance
  std::vector<std::string> userBuffs;
  std::vector<std::string> commanders;
  std::vector<SupplyCrateConfig> crateDrops;
  std::vector<BuffAmountByTier> buffAmountByTier;
  int starterBuffAmountMin = 0;
  int starterBuffAmountMax = 0;
  std::vector<int> teamBuffAmount;
  int towerBuffAmount = 0;
  float bossPowerScaler = 0;
  int playerAttackRadius = 0;  // in nodes

  static void describe(auto& type) {
    Fields<&AvEDifficultyConfig::aveId, &AvEDifficultyConfig::displayName, &AvEDifficultyConfig::difficultyHint,
           &AvEDifficultyConfig::startCost, &AvEDifficultyConfig::ftrStat, &AvEDifficultyConfig::disabled,
           &AvEDifficultyConfig::duration, &AvEDifficultyConfig::instanceCount, &AvEDifficultyConfig::participantCount,
           &AvEDifficultyConfig::maxCommanders, &AvEDifficultyConfig::maxElites, &AvEDifficultyConfig::userBuffs,
           &AvEDifficultyConfig::commanders, &AvEDifficultyConfig::crateDrops, &AvEDifficultyConfig::buffAmountByTier,
           &AvEDifficultyConfig::starterBuffAmountMin, &AvEDifficultyConfig::starterBuffAmountMax,
           &AvEDifficultyConfig::teamBuffAmount, &AvEDifficultyConfig::towerBuffAmount,
           &AvEDifficultyConfig::bossPowerScaler, &AvEDifficultyConfig::playerAttackRadius>(type);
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
    Fields<&AvETypeConfig::displayName, &AvETypeConfig::subtitle, &AvETypeConfig::description,
           &AvETypeConfig::unlockStat, &AvETypeConfig::clearStat, &AvETypeConfig::eliteCommanderIds,
           &AvETypeConfig::eliteCombatPrefabs, &AvETypeConfig::eliteConfigs, &AvETypeConfig::difficultyLevels,
           &AvETypeConfig::rewardBrackets>(type);
  }
};

struct Info {
  int initialActionPoints = 0;
  int maxActionPoints = 0;
  int actionRefreshDurationS = 0;  // time until one more action point is available
  int tickerDuration = 0;
  int pointsPerHeal = 0;          // for a wounded commander
  int pointsPerRevive = 0;        // for a commander without health
  float healPromptThreshold = 0;  // below this health, healing is offered before a battle
  RedeemerObject actionCost;      // currency for action points; its quantity is ignored
  // Price of the first point bought in a run, the second and so on; no more are sold.
  std::vector<int> actionPointCosts;
  RedeemerObject actionConsumable;  // the item that restores action points
  Table<AvETypeConfig> aveTypes;
  // Distances up to which the fog lifts, in nodes.
  int partialRevealRadius = 0;
  int towerRevealRadius = 0;
  Table<std::string> archetypeConfig;  // icons by archetype of boss

  static void describe(auto& type) {
    Fields<&Info::initialActionPoints, &Info::maxActionPoints, &Info::actionRefreshDurationS, &Info::tickerDuration,
           &Info::pointsPerHeal, &Info::pointsPerRevive, &Info::healPromptThreshold, &Info::actionCost,
           &Info::actionPointCosts, &Info::actionConsumable, &Info::aveTypes, &Info::partialRevealRadius,
           &Info::towerRevealRadius, &Info::archetypeConfig>(type);
  }
};

}  // namespace AvE
