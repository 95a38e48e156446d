/*
 * Answers questions about the player's home base by walking its building list and joining each
 * building with its row in the rules. Lookups by type or class run through ForEachWith, and small
 * helpers on top of it collect, count or pick by level. Nothing found is kept between calls, so an
 * answer holds for the moment of the call. A building's own level and the level in its row are
 * separate values, and the functions differ in which one they read. The last part defines named
 * conditions for the tutorial on top of these lookups.
 */
#include "client/region/data/LocalBuildingUtils.h"

#include <algorithm>
#include <limits>
#include <stdexcept>

#include "client/core/runtime/Time.h"
#include "client/economy/crafting/LocalRecipeUtils.h"
#include "client/economy/tradingpost/TradingPostUtils.h"
#include "client/progression/tutorial/rules/NUEStatus.h"
#include "client/region/data/RegionViewUtils.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/RegionRows.h"
#include "client/rules/economy/Caravans.h"
#include "client/rules/region/BuildingRules.h"
#include "client/session/goods/BuffUtils.h"
#include "client/session/LocalPlayerFacts.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/PlayerData.h"
#include "client/ui/kit/PlayerFaction.h"
#include "engine/core/Find.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/Saturate.h"
#include "engine/core/Text.h"

using Building = LocalBuildingUtils::Building;

Hux::Action<const std::string&> LocalBuildingUtils::OnGiveHuntableCameraFocus;
Hux::Action<const std::string&> LocalBuildingUtils::OnReleaseHuntableCameraFocus;

namespace {

using Trait = InternedString BuildingConfig::*;

// The reference leads into the home base itself, so a loop over it must not add or remove
// buildings. Needs a home base to exist.
const std::vector<Building>& HomeBuildings() { return LocalPlayerUtils::HomeBase()->buildingData; }

// Calls `step` with each building of this type or class, and with its row.
void ForEachWith(Trait trait, std::string_view value, const auto& step) {
  // The member pointer lets one loop serve both BuildingType and BuildingClass. A building without
  // a row is skipped, which is why `step` can take the row by reference.
  for (const Building& building : HomeBuildings()) {
    const BuildingConfig* config = building->Config();
    if (config && config->*trait == value) step(building, *config);
  }
}

// The result holds shared pointers of its own, so it stays usable when the base's list changes
// later.
std::vector<Building> AllWith(Trait trait, std::string_view value) {
  std::vector<Building> found;
  ForEachWith(trait, value, [&](const Building& building, const auto&) { found.push_back(building); });
  return found;
}

Building HighestWith(Trait trait, std::string_view value, std::int32_t aboveLevel) {
  Building highest;
  ForEachWith(trait, value, [&](const Building& building, const BuildingConfig& config) {
    // `aboveLevel` is first the exclusive lower bound and then the best level so far. With -1 and
    // the levels 2, 5, 5, the 2 and the first 5 are taken, and the second 5 is rejected because 5
    // <= 5, so the first of equals wins.
    if (config.Level <= aboveLevel) return;
    highest = building;
    aboveLevel = config.Level;
  });
  return highest;
}

Building LowestWith(Trait trait, std::string_view value) {
  Building lowest;
  std::int32_t level = 0;
  ForEachWith(trait, value, [&](const Building& building, const BuildingConfig& config) {
    // The null check lets the first match in whatever its level, so the starting value of `level`
    // does not matter. With the levels 3, 1, 1 the result is the first building of level 1.
    if (lowest && config.Level >= level) return;
    lowest = building;
    level = config.Level;
  });
  return lowest;
}

bool IsCraftedBy(const BuildingConfig& config, std::string_view item) {
  return engine::Contains(config.Craftables(), item);
}

bool Produces(const BuildingData& building, const BuildingConfig& config, std::string_view item) {
  // Only harvesters have a harvest row, found by type and the building's own level; other classes
  // are judged by what their row can craft. A harvester without a row for its level produces
  // nothing.
  if (config.BuildingClass != BuildingConfig::HARVESTER) return IsCraftedBy(config, item);
  const HarvesterConfig* harvester = RulesFacade::Instance().GetHarvesterConfig(config.BuildingType, building.level);
  return harvester && harvester->Item == item;
}

// Each additional builder is a temporary buff.
Hux::Zentro::BuffList TemporaryBuilders() { return BuffUtils::GetActiveBuff("max_build_queues", /*checkGroup=*/true); }

std::string_view BuffActivator() { return BySide("BuffActivatorTehlani", "BuffActivatorKovant"); }

engine::Vector3 ReadPoint(const std::vector<std::string>& numbers) {
  engine::Vector3 point(0);
  for (std::size_t i = 0; i < numbers.size() && i < 3; ++i) {
    // Missing coordinates stay 0, text that is not a number counts as 0, and entries after the
    // third are ignored. For example, {"1.5", "x"} gives (1.5, 0, 0).
    point[static_cast<int>(i)] = static_cast<float>(engine::TextToNumber(numbers[i]).value_or(0));
  }
  return point;
}

}  // namespace

// ---- Lookup

std::vector<Building> LocalBuildingUtils::GetBuildingsOfType(std::string_view type) {
  // "ANY" copies the whole list, including buildings without a row, which a search for a specific
  // type leaves out.
  return type == "ANY" ? HomeBuildings() : AllWith(&BuildingConfig::BuildingType, type);
}
std::vector<Building> LocalBuildingUtils::GetBuildingsOfClass(std::string_view buildingClass) {
  return AllWith(&BuildingConfig::BuildingClass, buildingClass);
}

std::int32_t LocalBuildingUtils::CountBuildingsOfType(std::string_view type) {
  // Treats "ANY" as GetBuildingsOfType does, so the count equals the size of that list, but no
  // list is copied.
  if (type == "ANY") return static_cast<std::int32_t>(HomeBuildings().size());
  std::int32_t count = 0;
  ForEachWith(&BuildingConfig::BuildingType, type, [&](const auto&, const auto&) { ++count; });
  return count;
}

Building LocalBuildingUtils::GetHighestLevelBuildingOfType(std::string_view type) {
  // Starting from -1 lets a building of level 0 count, unlike the search by class below.
  return HighestWith(&BuildingConfig::BuildingType, type, -1);
}
Building LocalBuildingUtils::GetLowestLevelBuildingOfType(std::string_view type) {
  return LowestWith(&BuildingConfig::BuildingType, type);
}
Building LocalBuildingUtils::GetHighestLevelBuildingOfClass(std::string_view buildingClass) {
  // Starting from 0 drops rows of level 0, so a class that has only such buildings gives null. The
  // search for the lowest level has no such bound and can return one of them.
  return HighestWith(&BuildingConfig::BuildingClass, buildingClass, 0);
}
Building LocalBuildingUtils::GetLowestLevelBuildingOfClass(std::string_view buildingClass) {
  return LowestWith(&BuildingConfig::BuildingClass, buildingClass);
}

Building LocalBuildingUtils::GetBuildingByConfigId(std::string_view configId) {
  const auto& buildings = HomeBuildings();
  const auto idOf = [](const Building& building) { return std::string_view(building->buildingConfigId); };
  // Compares the id stored in the building and never reads the row, so this also finds a building
  // that the rules do not know.
  return engine::Find(buildings, configId, idOf);
}

std::int32_t LocalBuildingUtils::GetLevelOfType(std::string_view type) {
  const Building building = GetHighestLevelBuildingOfType(type);
  // The building is chosen by the level in its row, but the result is the level stored in the
  // building. A 0 can mean that there is no such building or that it is at level 0.
  return building ? building->level : 0;
}

bool LocalBuildingUtils::HasRequiredBuildingTypeLevel(std::string_view type, std::int32_t level) {
  // A missing building counts as level 0, so a required level of 0 is met even when nothing has
  // been built.
  return GetLevelOfType(type) >= level;
}

std::int32_t LocalBuildingUtils::GetBuildingLevelOfClass(std::string_view baseId, std::string_view buildingClass) {
  const auto base = LocalPlayerUtils::GetBaseDataById(baseId);
  // An unknown base gives 0, just like a known base without such a building, so callers cannot
  // tell the two apart.
  return base ? GetBuildingLevelOfClass(*base, buildingClass) : 0;
}

std::int32_t LocalBuildingUtils::GetBuildingLevelOfClass(const BaseData& base, std::string_view buildingClass) {
  const Building building = base.GetBuildingDataByClass(buildingClass);
  // Reads the level from the row, while GetLevelOfType reads it from the building.
  return building ? building->Config()->Level : 0;
}

const BuildingConfig* LocalBuildingUtils::GetBuildingConfigByClass(std::string_view buildingClass) {
  const Building building = LocalPlayerUtils::HomeBase()->GetBuildingDataByClass(buildingClass);
  return building ? building->Config() : nullptr;
}

const BuildingConfig* LocalBuildingUtils::GetBuildingConfigByBuildingType(std::string_view type,
                                                                          std::string_view faction,
                                                                          std::int32_t level) {
  // Type, faction and level must all match. This is a linear search through the rules, so keep the
  // result instead of asking again in a loop.
  return engine::FindIf(RulesFacade::Instance().GetAllBuildingConfigs(), [&](const BuildingConfig* config) {
    return config->BuildingType == type && config->Faction == faction && config->Level == level;
  });
}

std::int32_t LocalBuildingUtils::GetMaxBuildingLevelForType(std::string_view type) {
  if (const BuildingConfig* config = RulesFacade::Instance().GetMaxBuildingConfigForType(type)) return config->Level;
  throw std::invalid_argument(fmt::format("GetMaxBuildingLevelForType ={} not found", type));
}

bool LocalBuildingUtils::CanBuildingMove(const BuildingConfig& config) { return config.CanMove; }

std::int32_t LocalBuildingUtils::GetBaseMaxHealth() {
  const std::vector<Building> gates = GetBuildingsOfClass(BuildingConfig::GATE);
  // The value comes from the gate's row, so it is the health defined for that row and does not
  // reflect damage.
  if (gates.size() == 1) return gates.front()->Config()->BaseHealth;
  throw std::logic_error(fmt::format("player does not have one gate, has={}", gates.size()));
}

bool LocalBuildingUtils::HasSeen(std::string_view configId) {
  // While there is no player data the answer is false, the same as for an id that is not in the
  // list.
  const auto player = LocalPlayerUtils::PlayerData();
  return player && engine::Contains(player->sb, configId);
}

std::string LocalBuildingUtils::GetFlavorName(const BuildingData& building) {
  const BuildingConfig* config = building.Config();
  return config ? config->FlavorName() : "";
}

std::string LocalBuildingUtils::GetFlavorInfo(const BuildingData& building) {
  const BuildingConfig* config = building.Config();
  return config ? config->FlavorInfo() : "";
}

// ---- Builders

std::int32_t LocalBuildingUtils::NumBuildingsUpgrading() {
  // Keeps counting an upgrade whose time has run out for as long as the building is still marked
  // as upgrading.
  return static_cast<std::int32_t>(std::ranges::count_if(HomeBuildings(), &BuildingData::IsUpgrading));
}

std::int32_t LocalBuildingUtils::NumBuildingsActivelyUpgrading() {
  // The time is read once, so that all buildings are compared with the same moment.
  const std::int64_t now = Hux::Time::NowMS();
  return static_cast<std::int32_t>(std::ranges::count_if(HomeBuildings(), [&](const Building& building) {
    // An upgrade that completes at 5000 is still active at 4999 but no longer at 5000, which
    // agrees with IsUpgradeComplete.
    return building->IsUpgrading() && building->GetUpgradeCompleteTimestamp() > now;
  }));
}

// If the builder was not recorded, the order of the upgrades decides.
Building LocalBuildingUtils::GetUpgradingBuilding(std::int32_t index) {
  std::int32_t ordinal = 0;
  for (const Building& building : HomeBuildings()) {
    if (!building->IsUpgrading()) continue;
    const std::int32_t builder = building->builderIndex == -1 ? ordinal : building->builderIndex;
    if (builder == index) return building;
    // The ordinal also advances past upgrades with a recorded builder. If three upgrading
    // buildings have the builder indexes -1, 1 and -1, they count as builders 0, 1 and 2. Moving
    // this step into the -1 case would give the third one builder 1.
    ++ordinal;
  }
  return nullptr;
}

std::int32_t LocalBuildingUtils::GetFreeBuildSlot(const BuildingConfig& config) {
  return BuildingRules::FindFreeBuilder(config, LocalPlayer(), Hux::Time::NowMS());
}

std::int32_t LocalBuildingUtils::GetNumTempBuildQueues() { return BuffUtils::GetBuffAmount(TemporaryBuilders(), 1); }

// ---- Products and buffs

Building LocalBuildingUtils::GetFirstBuildingGivingItem(std::string_view item) {
  for (const Building& building : HomeBuildings()) {
    const BuildingConfig* config = building->Config();
    // The order of the base's list decides between several producers, not their level.
    if (config && Produces(*building, *config, item)) return building;
  }
  return nullptr;
}

Building LocalBuildingUtils::GetFirstBuildingGivingItem(std::string_view item, bool& isHarvestBuilding,
                                                        bool& isUnlocked) {
  const Building building = GetFirstBuildingGivingItem(item);
  // Both flags are written even if nothing is found, and are then false. They are also false for a
  // building that crafts the item, so check the returned pointer to learn whether there is a
  // producer. Config() can be read here because the search accepts only buildings with a row.
  isHarvestBuilding = isUnlocked = building && building->Config()->BuildingClass == BuildingConfig::HARVESTER;
  return building;
}

const BuildingConfig* LocalBuildingUtils::GetFirstBuildingConfigGivingItem(std::string_view item) {
  const BuildingConfig* lowest = nullptr;
  for (const BuildingConfig* config : RulesFacade::Instance().GetAllBuildingConfigs()) {
    // The strict comparison keeps the first row among those of equal level. Harvest rows are not
    // consulted, so an item that is only harvested gives null. The rows are not filtered by
    // faction or by what the player owns.
    if (IsCraftedBy(*config, item) && (!lowest || config->Level < lowest->Level)) lowest = config;
  }
  return lowest;
}

std::vector<std::string> LocalBuildingUtils::GetUnlockOptions(const BuildingData& building) {
  const BuildingConfig* config = building.Config();
  if (!config) return {};
  // This must be a copy, because the next step erases from it and the row is shared by all
  // buildings that use it.
  std::vector<std::string> options = config->Craftables();
  // The unlock check gets the entity id as well as the recipe, so the result belongs to this
  // building and should not be reused for another one.
  std::erase_if(options, [&](const auto& id) { return !LocalRecipeUtils::IsUnlocked(id, building.entityId); });
  return options;
}

std::int32_t LocalBuildingUtils::GetBuildingBuffByName(std::string_view type, std::string_view buffId) {
  const BuildingConfig* config = RulesFacade::Instance().GetMaxBuildingConfigForType(type);
  // Built ahead of both checks because both errors use it. It names the row if there is one, and
  // otherwise the type that was asked for.
  const std::string message = fmt::format("No proper buff data found for building config id = {}",
                                          config ? std::string_view(config->id) : type);
  if (!config || config->Buffs.empty()) throw std::invalid_argument(message);
  const RedeemerObject* buff = engine::Find(config->Buffs, buffId, &RedeemerObject::data);
  if (!buff) throw std::invalid_argument(fmt::format("{} for buff id {}", message, buffId));
  // A quantity beyond the 32-bit range is held at the nearest limit instead of wrapping around:
  // 3000000000 gives 2147483647.
  return engine::Saturate<std::int32_t>(static_cast<double>(buff->quantity));
}

// This and the next function read the row of the highest level, so they tell what can be reached,
// not what the player's current building grants. They throw if that row lacks the buff.
std::int32_t LocalBuildingUtils::GetMaxFreeBuffActivatorSlots() {
  return GetBuildingBuffByName(BuffActivator(), LocalPlayerUtils::BUFF_ACTIVATOR_FREE_SLOT);
}
std::int32_t LocalBuildingUtils::GetMaxPaidBuffActivatorSlots() {
  return GetBuildingBuffByName(BuffActivator(), LocalPlayerUtils::BUFF_ACTIVATOR_HC_SLOT);
}

// ---- Positions

Building LocalBuildingUtils::InitBuilding(const std::string& entityId, const std::string& configId, RegionPos pos,
                                          BaseData& base) {
  const auto building = std::make_shared<BuildingData>(entityId, configId, pos);
  building->Init();
  const BuildingConfig* config = building->Config();
  // Caravans go into `base` at once, while the building itself is not in it yet. A caller that
  // then drops the building would leave them behind.
  if (config && Caravans::HasBoats(*config)) TradingPostUtils::AddCaravans(base, *building);
  return building;
}

void LocalBuildingUtils::GetBuildingPositionAndRotation(const BuildingData& building, engine::Vector3& position,
                                                        engine::Quaternion& rotation) {
  const BuildingConfig* config = building.Config();
  // A default position means that the building has no place of its own on the map, so the locator
  // of its type is used. If the building has a position, or there is no locator, the position
  // comes from the map and there is no rotation.
  const RegionLocatorConfig* locator = config && building.pos == RegionPos()
                                           ? RulesFacade::Instance().GetRegionLocatorConfig(config->BuildingType)
                                           : nullptr;
  position = locator ? ReadPoint(locator->position) : RegionViewUtils::MapPositionForBuilding(building);
  rotation = locator ? engine::FromEuler(ReadPoint(locator->rotation)) : engine::kNoRotation;
}

std::optional<engine::Vector3> LocalBuildingUtils::GetLocatorPosition(std::string_view id) {
  const RegionLocatorConfig* locator = RulesFacade::Instance().GetRegionLocatorConfig(id);
  if (!locator) return std::nullopt;
  return ReadPoint(locator->position);
}

engine::Quaternion LocalBuildingUtils::GetLocatorRotation(std::string_view id) {
  const RegionLocatorConfig* locator = RulesFacade::Instance().GetRegionLocatorConfig(id);
  // A missing locator gives no rotation, which looks the same as a locator with zero angles. Use
  // GetLocatorPosition to find out whether the locator exists.
  return locator ? engine::FromEuler(ReadPoint(locator->rotation)) : engine::kNoRotation;
}

// Computes the rotation too and drops it, so that both functions follow the same rule for choosing
// the locator.
engine::Vector3 LocalBuildingUtils::GetBuildingPosition(const BuildingData& building) {
  engine::Vector3 position;
  engine::Quaternion rotation;
  GetBuildingPositionAndRotation(building, position, rotation);
  return position;
}

// ---- Animals

void LocalBuildingUtils::GiveHuntableCameraFocus(const std::string& areaId) {
  engine::NotifyAll("LocalBuildingUtils.OnGiveHuntableCameraFocus", OnGiveHuntableCameraFocus, areaId);
}
void LocalBuildingUtils::ReleaseHuntableCameraFocus(const std::string& areaId) {
  engine::NotifyAll("LocalBuildingUtils.OnReleaseHuntableCameraFocus", OnReleaseHuntableCameraFocus, areaId);
}

// ---- Conditions for the tutorial and quests

static bool HasBuildingLevel(NUEStatus::Requirement requirement) {
  const auto building = LocalBuildingUtils::GetHighestLevelBuildingOfType(requirement.Text());
  // Higher levels also satisfy this. Unlike HasRequiredBuildingTypeLevel, it fails without a
  // building even if the required level is 0.
  return building && building->level >= requirement.Number(2);
}

static bool IsUpgradingFrom(NUEStatus::Requirement requirement) {
  // An empty requirement fails here, before its text is read.
  if (requirement.Count() == 0) return false;
  const auto buildings = LocalBuildingUtils::GetBuildingsOfType(requirement.Text());
  // Only the first building of the type is examined; an upgrade of a second one goes unnoticed.
  if (buildings.empty() || !buildings.front()->IsUpgrading()) return false;
  // An upgrade that can be finished for free belongs to AwaitsTap instead. For a building of level
  // 3 whose upgrade costs 5 to finish, this is true for level 3 and AwaitsTap is false; once the
  // price drops to 0, they swap.
  return !LocalBuildingUtils::CanFreeRushUpgrade(buildings.front().get()) &&
         buildings.front()->level == requirement.Number(2);
}

// Whether the building has that level, and either is not being upgraded or can be completed for free.
static bool AwaitsTap(NUEStatus::Requirement requirement) {
  const auto buildings = LocalBuildingUtils::GetBuildingsOfType(requirement.Text());
  if (buildings.empty() || buildings.front()->level != requirement.Number(2)) return false;
  return !buildings.front()->IsUpgrading() || LocalBuildingUtils::CanFreeRushUpgrade(buildings.front().get());
}

// All three take the building type from Text() and the level from Number(2). The first accepts
// that level or a higher one, while the other two need it exactly.
static const NUEStatus buildingStatus[] = {
    {"BuildingLevel", &HasBuildingLevel}, {"BuildingUpgrading", &IsUpgradingFrom}, {"BuildingAwaitsTap", &AwaitsTap}};
