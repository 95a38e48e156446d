// Goals of the player, and where to reach them.
#include <algorithm>

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/commanders/CommanderUtils.h"
#include "client/army/units/LocalUnitUtils.h"
#include "client/core/data/StringUtil.h"
#include "client/economy/crafting/LocalRecipeUtils.h"
#include "client/progression/campaign/CampaignManager.h"
#include "client/progression/events/AchievementUtils.h"
#include "client/progression/events/ChallengeManager.h"
#include "client/progression/tours/LocationInfo.h"
#include "client/progression/tours/TourManager.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/region/BuildingStore.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/RegionManager.h"
#include "client/region/scene/HomeMapController.h"
#include "client/region/scene/RegionObjectView.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/RegionRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/UnitData.h"
#include "client/rules/data/UnitRows.h"
#include "client/rules/data/WorldRulesIndexer.h"
#include "client/rules/Factions.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/UIUtils.h"
#include "client/world/data/WorldManager.h"
#include "client/world/finder/LocateUtils.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"

using Building = LocateUtils::Building;
using Location = LocationInfo::Location;
using ItemType = LocationInfo::ItemType;
using SourceType = ItemSourceInfo::ItemSourceType;
using WorldShared::EntityFaction;

static std::shared_ptr<LocationInfo> ToSharedLocation(LocationInfo location) {
  return std::make_shared<LocationInfo>(std::move(location));
}

// The id goes into both the source and its location. The location is allocated here, so callers
// such as GetSourceForBuildingData can write through source.location without a null check.
static ItemSourceInfo MakeSourceIn(std::string_view item, SourceType type, Location location) {
  ItemSourceInfo source(std::string(item), type);
  source.location = std::make_shared<LocationInfo>();
  source.location->item = item;
  source.location->location = location;
  return source;
}

static ItemSourceInfo CommanderSource(std::string_view id) {
  return MakeSourceIn(id, SourceType::Commander, Location::HUDButton);
}
static ItemSourceInfo UnitSource(std::string_view id) {
  return MakeSourceIn(id, SourceType::Unit, Location::ArmyLoadoutUI);
}

// ---- Objectives

namespace {

// Sorts the tags of an objective into one kind of goal and gets a source for that kind. It holds a
// span rather than copies, so the strings must outlive it: FindByTags keeps its vector alive for
// as long as it uses the Objective.
class Objective {
 public:
  explicit Objective(LocateUtils::Tags tags) : tags_(tags) {}

  bool Has(std::string_view tag) const { return engine::Contains(tags_, tag); }
  bool IsRally() const { return Has("rally") || Has("group"); }

  // Some tags are names of the player's stats: "pbs", "phs" and "pts" are the scores of buildings, commanders and
  // troops, and "cul" is the level of the commons.
  LocateUtils::Source Find() const {
    // The first match wins, so the order of these checks matters. A rally with "pve" has to be
    // caught here, because the next line takes whatever else has "pve". Likewise, tags with both
    // "combat" and "pvp" lead to a fight and never get to FindVictim.
    if (IsRally() && Has("pve")) return FindOutpost();
    if (Has("combat") || Has("pve")) return FindFight();
    if (Has("wmh")) return FindHarvest();
    if (Has("lootSteal") || Has("pvp")) return FindVictim();
    if (Has("trade")) return FindTrade();
    if (Has("pbs")) return FindBuildingScore();
    if (Has("qss")) return Screen("QuestUI");
    if (Has("phs")) return Screen("CommanderUI");
    if (Has("pts")) return FindClass(BuildingConfig::TRAINING);
    if (Has("uar")) return LocateUtils::GetSourceForUsingAdvanceTeleport();
    if (Has("sac")) return Screen("AllianceChatUI");
    // The class is the last tag: for the tags "upgrade", "building", "x" it is "x". back() has an
    // element to return, since Has just found two tags.
    if (Has("upgrade") && Has("building")) return FindClass(tags_.back());
    if (Has("spend") && Has("hc")) return Screen("itemStore");
    if (Has("spend") && Has("sc")) return LocateUtils::GetNextAffordableSCTarget();
    const bool isUpgrade = Has("upgrade") || Has("unlock");
    if (isUpgrade && Has("commander")) return FindCommander();
    if (isUpgrade && Has("unit")) return FindUnit();
    if (Has("ave")) return Screen("AvE");
    if (Has("cul")) return FindNextCommons();
    return std::nullopt;
  }

 private:
  // The screen's name travels as the item id of the source, and the type OpenUI marks it as such.
  // No location is set.
  static ItemSourceInfo Screen(const char* name) { return {name, SourceType::OpenUI}; }

  // Returns "cmdr_ash" for the tag "vs_cmdr_ash"; empty if there is no such tag.
  std::string Opponent() const {
    constexpr std::string_view kTagPrefix = "vs_";
    const std::string* tag =
        engine::FindIf(tags_, [&](const std::string& each) { return engine::ContainsText(each, kTagPrefix); });
    // No opponent is not an error: FindOutpost and FindFight take the empty name as a request to
    // choose by level.
    if (!tag) return {};
    std::string name = *tag;
    // Searches from the start again after each removal, so a prefix that forms when the two sides
    // join is removed as well: "vvs_s_x" becomes "vs_x", then "x". Each pass shortens the name, so
    // the loop ends. A tag that is just "vs_" comes out empty, as if there were no opponent.
    for (auto at = name.find(kTagPrefix); at != std::string::npos; at = name.find(kTagPrefix))
      name.erase(at, kTagPrefix.size());
    return name;
  }

  LocateUtils::Source FindOutpost() const {
    // A named opponent takes precedence, and a level tag beside it is then ignored. Without
    // either, the level passed on is -1.
    std::string opponent = Opponent();
    return opponent.empty() ? LocateUtils::SourceEvaluateOutpostOfLevel(LocateUtils::GetSourceLevel(tags_))
                            : LocateUtils::SourceEvaluateOutpostCommander(std::move(opponent));
  }

  LocateUtils::Source FindFight() const {
    std::string opponent = Opponent();
    if (opponent.empty()) return LocateUtils::SourceEvaluateCombat({}, LocateUtils::GetSourceLevel(tags_));
    // A named commander is matched by the player's own estimated power instead of a level tag.
    // GuessPower gives 0 if the player has no continent or no army to attack with.
    return LocateUtils::SourceEvaluateNPCCommander(std::move(opponent), LocateUtils::GuessPower());
  }

  // Returns the tag that names a harvestable or a type of harvestables; empty if there is none.
  std::string_view Harvestable() const {
    const RulesFacade& rules = RulesFacade::Instance();
    // Looks for an exact harvestable in all the tags before trying types, so a specific one wins
    // even if a type stands earlier in the list. The view returned points into the tags and is
    // valid only as long as they are.
    for (const std::string& tag : tags_) {
      if (rules.GetWorldHarvestableConfig(tag)) return tag;
    }
    const auto& types = rules.worldRulesIndexer->worldHarvestableTypes;
    const auto type = std::ranges::find_first_of(tags_, types);
    return type == tags_.end() ? std::string_view() : *type;
  }

  LocateUtils::Source FindHarvest() const {
    // The tag "any" skips the lookup even if another tag names a harvestable. An empty result then
    // becomes "Any", which GetBestSourceForHarvestable accepts in place of an id.
    const std::string_view harvestable = Has("any") ? std::string_view() : Harvestable();
    return LocateUtils::GetBestSourceForHarvestable(harvestable.empty() ? "Any" : harvestable, Has("rally"));
  }

  LocateUtils::Source FindVictim() const {
    if (Has("sc")) return std::nullopt;
    return LocateUtils::GetBestSourceForLootSteal(Harvestable(), IsRally(), EntityFaction::Neutral);
  }

  LocateUtils::Source FindTrade() const {
    // Here the first tag is read as a building type. Level 0 asks for no particular level, so the
    // player's building is shown as it is, not as something to upgrade.
    const auto buildings = LocalBuildingUtils::GetBuildingsOfType(tags_.front());
    if (!buildings.empty()) return LocateUtils::GetSourceForBuildingData(buildings.front(), 0);
    auto source = LocateUtils::GetSourceForRegionObject("Order" + LocalPlayerUtils::Faction());
    // GetSourceForRegionObject leaves the type at None, so it is set here. The source is empty if
    // the rules have no such object for the faction.
    if (source) source->sourceType = SourceType::Order;
    return source;
  }

  LocateUtils::Source FindBuildingScore() const {
    if (const Building next = LocalBuildingUtils::GetNextUpgradableBuilding()) {
      // Asking for one level more than the building has makes GetSourceForBuildingData choose an
      // upgrade: at level 4 it is asked for 5, and 4 >= 5 fails. Passing 0 would merely show the
      // building.
      return LocateUtils::GetSourceForBuildingData(next, next->level + 1);
    }
    const std::string type = LocalBuildingUtils::GetNextBuildableBuildingType(/*affordableWithoutHC=*/false);
    // The null building leads to the build menu, where the level of 0 plays no part.
    return type.empty() ? std::nullopt : LocateUtils::GetSourceForBuildOrUpgradeBuilding(type, nullptr, 0);
  }

  static LocateUtils::Source FindClass(std::string_view buildingClass) {
    const auto buildings = LocalBuildingUtils::GetBuildingsOfClass(buildingClass);
    return buildings.empty() ? std::nullopt
                             : std::optional(LocateUtils::GetSourceForBuildingData(buildings.front(), 0));
  }

  LocateUtils::Source FindCommander() const {
    // The third tag is the commander's id, as in "upgrade", "commander", "cmdr_ash". The size is
    // checked before tags_[2] is read; a missing or unknown id opens the general screen instead.
    const bool isKnown = tags_.size() > 2 && RulesFacade::Instance().GetCommanderConfig(tags_[2]);
    return isKnown ? CommanderSource(tags_[2]) : Screen("CommanderUI");
  }

  LocateUtils::Source FindUnit() const {
    // Reads the third tag as FindCommander does, but an unknown unit still leads to the army
    // loadout, with an empty item.
    const bool isKnown = tags_.size() > 2 && RulesFacade::Instance().GetUnitConfig(tags_[2]);
    return UnitSource(isKnown ? std::string_view(tags_[2]) : "");
  }

  static LocateUtils::Source FindNextCommons() {
    LocateUtils::Source source = FindClass(BuildingConfig::COMMONS);
    if (!source) return source;
    // FindClass gets its source from GetSourceForBuildingData, which stores the Building in
    // `instance`, so GetIf finds one. The first * gives the shared pointer, the second the data.
    // The reference stays valid while `instance` keeps that building.
    const BuildingData& commons = **source->location->instance.GetIf<Building>();
    const BuildingConfig* config = commons.Config();
    // FindClass asks for level 0 and so returns the type FindBuilding; this turns it into an
    // upgrade. The item becomes the next config, or the building's present one if there is no
    // config or nothing to upgrade to.
    source->sourceType = SourceType::Upgrade;
    source->location->item = config && !config->UpgradesTo.empty() ? config->UpgradesTo : commons.buildingConfigId;
    return source;
  }

  const LocateUtils::Tags tags_;
};

}  // namespace

LocateUtils::Source LocateUtils::GetBestSourceForTags(Tags tags) { return Objective(tags).Find(); }

std::int32_t LocateUtils::GetSourceLevel(Tags tags) {
  constexpr std::string_view kTagPrefix = "lv";
  std::int32_t level = 0;
  // Copies each tag, because erase changes it. "lv12" becomes "12" and gives 12. If several tags
  // contain the prefix, the last one decides.
  for (std::string tag : tags) {
    const std::size_t position = tag.find(kTagPrefix);
    if (position != std::string::npos)
      level = engine::TextToInteger(tag.erase(position, kTagPrefix.size())).value_or(0);
  }
  // A level of 0 can come from a missing tag, from text that isn't a number or from "lv0"; the
  // result is -1 for all three.
  return level == 0 ? -1 : level;
}

// ---- Goals by id

static std::optional<std::string> FindFaction(std::string_view text) {
  if (engine::ContainsText(text, "kovant")) return Factions::Kovant;
  return engine::ContainsText(text, "tehlani") ? std::optional(Factions::Tehlani) : std::nullopt;
}

static LocateUtils::Found FindByTags(std::string_view text) {
  const std::vector<std::string> tags = Hux::StringUtil::Split(text, '.');
  const Objective objective(tags);
  // Sites have to be recognized before GetBestSourceForTags is called, since its check for "pvp"
  // would lead to loot instead. "pvp.ss" is a site and "pvp" alone is not, while "ssxp" needs no
  // other tag.
  const bool isSite = objective.Has("pvp") && (objective.Has("ss") || objective.Has("cp"));
  if (!objective.Has("ssxp") && !isSite) return {LocateUtils::GetBestSourceForTags(tags), {}};
  return {{}, ToSharedLocation(LocateUtils::GetLocationForNearestSacredSite(objective.Has("ssxp") ? "ssxp" : "pvp"))};
}

LocateUtils::Found LocateUtils::GetBestSourceForAnyItem(std::string_view itemId, std::string_view type,
                                                        std::int32_t count, std::int32_t level) {
  // Explicit requests come first, then lookups of the id in the rules, and last a guess from its
  // text. An id known in several tables is taken as the first kind tested, so an item wins over a
  // building with the same id.
  if (itemId == "SacredSite") return {{}, ToSharedLocation(GetLocationForNearestSacredSite(itemId))};
  if (type == "Tags") return FindByTags(itemId);
  if (type == "MeetGiver") return {MakeSourceIn(itemId, SourceType::Giver, Location::Region), {}};

  const RulesFacade& rules = RulesFacade::Instance();
  const bool isItem = LocalRecipeUtils::GetItem(itemId) != nullptr;
  if (type == "Combat") {
    // An id that isn't an item is taken as the opponent's config id, with level -1 for one the
    // player can beat.
    return {isItem ? GetBestSourceToFightForItem(itemId) : SourceEvaluateCombat(std::string(itemId), -1), {}};
  }
  if (type == "WorldLookAt") return {SourceEvaluateWorldLookAt(std::string(itemId)), {}};
  if (isItem) return {GetBestSourceForItem(itemId), {}};
  if (itemId == "cpvp") return {GetBestSourceForLootSteal("pvp", /*isRally=*/false, EntityFaction::Neutral), {}};
  if (rules.GetWorldHarvestableConfig(itemId) || IsHarvestableType(itemId)) {
    return {GetBestSourceForHarvestable(itemId, /*isRally=*/false), {}};
  }
  if (rules.GetBuildingConfig(itemId, /*allowInvalid=*/true))
    return {{}, ToSharedLocation(GetBestSourceForBuilding(itemId, count))};
  if (rules.GetCommanderConfig(itemId)) return {CommanderSource(itemId), {}};
  if (rules.GetUnitConfig(itemId)) return {UnitSource(itemId), {}};
  const std::string& faction = LocalPlayerUtils::Faction();
  if (const auto* building = LocalBuildingUtils::GetBuildingConfigByBuildingType(itemId, faction, level)) {
    // The id was not a building config but may be a building type. A building of that type that
    // already stands is preferred; otherwise the config for `level` says what to construct.
    auto location = GetLocationInfoForBuiltBuilding(itemId);
    return {{}, location ? location : ToSharedLocation(GetBestSourceForBuilding(building->id, count))};
  }
  const std::string text = engine::ToLower(itemId);
  // The last resort is an id that contains "combat" or equals "kill", in either case of letters.
  // Without a type, or with other text, the result has neither a source nor a location.
  if (type.empty() || (!engine::ContainsText(text, "combat") && text != "kill")) return {};
  const bool isAnybody = text == "kill" || engine::ToLower(type) == "kill";
  // "kill" as id or type means that any opponent will do, so no config id is passed. Otherwise the
  // type is passed with its original spelling; the lowercase copy serves only for the comparison.
  const auto category = isAnybody ? std::nullopt : std::optional(std::string(type));
  return {SourceEvaluateCombat(category, level, FindFaction(text)), {}};
}

LocationInfo LocateUtils::GetLocationForNearestSacredSite(std::string_view item) {
  // No site is looked up here. The location carries just the item and the kind of target, without
  // a position.
  LocationInfo location;
  location.item = item;
  location.itemType = ItemType::SacredSite;
  location.location = Location::World;
  return location;
}

// ---- Buildings

ItemSourceInfo LocateUtils::GetSourceForBuildingData(const Building& building, std::int32_t level) {
  // Level 0 means that any level will do. `building` must not be null.
  const bool isHighEnough = level == 0 || building->level >= level;
  ItemSourceInfo source =
      MakeSourceIn({}, isHighEnough ? SourceType::FindBuilding : SourceType::Upgrade, Location::Unknown);
  source.location->instance = building;
  source.location->instanceId = building->buildingConfigId;
  if (isHighEnough) return source;
  const BuildingConfig* config = building->Config();
  const BuildingConfig* configAtLevel = config ? LocalBuildingUtils::GetBuildingConfigByBuildingType(
                                                     config->BuildingType, LocalPlayerUtils::Faction(), level)
                                               : nullptr;
  // For a level 3 building asked for level 5, this is the id of the level 5 config. If the rules
  // have none, the building's present id stands in. When the level is high enough, the location's
  // item stays empty.
  source.location->item = configAtLevel ? configAtLevel->id : building->buildingConfigId;
  return source;
}

LocateUtils::Source LocateUtils::GetSourceForBuildOrUpgradeBuilding(std::string_view buildingType,
                                                                    const Building& building, std::int32_t level) {
  if (building) return GetSourceForBuildingData(building, level);
  const std::string& faction = LocalPlayerUtils::Faction();
  const BuildingConfig* firstLevel = RulesFacade::Instance().GetFirstBuilding(buildingType, faction);
  if (!firstLevel) {
    // Both cases return nothing; the check only tells in the log whether the faction lacks this
    // type or is absent from the cache altogether.
    if (engine::FindByKey(RulesFacade::Instance().rulesIndexer->firstBuildingCache, faction)) {
      engine::log::Warning("GetSourceForBuildOrUpgradeBuilding: no BuildingConfig for buildingType={} faction={}",
                           buildingType, faction);
    } else {
      engine::log::Warning("GetSourceForBuildOrUpgradeBuilding: firstBuildingCache miss for faction={}", faction);
    }
    return std::nullopt;
  }
  ItemSourceInfo source = MakeSourceIn({}, SourceType::Location, Location::BuildUI);
  // The config id goes only into the location; the source's own item id stays empty.
  source.location->item = firstLevel->id;
  return source;
}

LocationInfo LocateUtils::GetBestSourceForBuilding(std::string_view buildingConfigId, std::int32_t count) {
  LocationInfo location;
  location.item = buildingConfigId;
  // With a count of 2 or more, the build menu is the goal even if one such building already
  // stands. For 0 or 1, the location keeps its default.
  if (count >= 2) location.location = Location::BuildUI;
  return location;
}

std::string_view LocateUtils::GetNextBuildingToBuild() {
  const std::string& baseId = LocalPlayerUtils::HomeBase()->baseId;
  for (const std::string_view id : RulesFacade::Instance().GetAllBuildingConfigIds()) {
    if (LocalPlayerUtils::CanBuildBuilding(baseId, id) == LocalPlayerUtils::BuildCheck::Success) return id;
  }
  return {};
}

LocateUtils::Building LocateUtils::GetNextBuildingToUpgrade() {
  const std::string& baseId = LocalPlayerUtils::HomeBase()->baseId;
  return engine::FindIf(BuildingStore::Instance().GetState()->buildings, [&](const Building& building) {
    return LocalPlayerUtils::CanUpgradeBuilding(baseId, building->buildingConfigId) ==
           LocalPlayerUtils::BuildCheck::Success;
  });
}

// ---- Spending soft currency

bool LocateUtils::CanAffordUpgradeUnit(const UnitData& unit) {
  // A unit has two separate upgrades, and one affordable one is enough. At rank 2 this asks for
  // the config of rank 3; a null config rules out that path and leaves the other to be tried.
  const auto* rank = LocalUnitUtils::GetUnitRankConfigForUnitId(unit.id, unit.rank + 1);
  if (rank && LocalPlayerUtils::CanApplySpends(rank->upgradeCosts, /*ignoreBuyable=*/false)) return true;
  const auto* training = LocalUnitUtils::GetUnitTrainingConfigForUnitId(unit.id, unit.trainingLevel + 1);
  return training && LocalPlayerUtils::CanApplySpends(training->upgradeCosts, /*ignoreBuyable=*/false);
}

ItemSourceInfo LocateUtils::GetNextAffordableSCTarget() {
  const Building next = LocalBuildingUtils::GetNextUpgradableBuilding();
  // Tries the choices in a fixed order: upgrade a building, construct one, then units, then
  // commanders. Being upgradable doesn't settle the cost, so that is checked here. Level 0 leads
  // to the building itself.
  if (next && LocalPlayerUtils::CanApplySpends(next->Config()->spends, /*ignoreBuyable=*/false))
    return GetSourceForBuildingData(next, 0);
  const std::string type = LocalBuildingUtils::GetNextBuildableBuildingType(/*affordableWithoutHC=*/true);
  if (!type.empty()) {
    // The source can be empty if the faction has no first level of this type; the search then goes
    // on with the units.
    if (const Source source = GetSourceForBuildOrUpgradeBuilding(type, nullptr, 0)) return *source;
  }
  for (const auto& [id, unit] : LocalPlayerUtils::UnitData()) {
    if (CanAffordUpgradeUnit(unit)) return UnitSource(id);
  }
  for (const auto& commander : LocalPlayerUtils::GetCommanders()) {
    if (CommanderUtils::CanUpgradeCommander(commander->commanderId, /*affordableWithoutHC=*/true))
      return CommanderSource(commander->commanderId);
  }
  // The store is the fallback, so callers get a source even when nothing is affordable.
  return {"itemStore", SourceType::OpenUI};
}

// ---- Places in the home base that aren't buildings

static LocationInfo LocationInRegion(std::string_view item, const std::optional<engine::Vector3>& position) {
  LocationInfo location;
  location.item = item;
  location.itemType = ItemType::RegionEntity;
  location.location = Location::Region;
  // Without a position the location still names the object and the region. With one, `instance`
  // holds the vector, which goes together with RegionPosition.
  if (!position) return location;
  location.location = Location::RegionPosition;
  location.instance = *position;
  return location;
}

static std::optional<engine::Vector3> LocatorPosition(const RegionObjects& object) {
  return LocalBuildingUtils::GetLocatorPosition(RegionObjectView::LocatorOf(object));
}

LocateUtils::Source LocateUtils::GetSourceForRegionObject(std::string_view unlockId) {
  const RegionObjects* object = RulesFacade::Instance().GetRegionObjectsConfigForUnlockId(unlockId);
  if (!object) return std::nullopt;
  ItemSourceInfo source(std::string(unlockId), SourceType::None);
  // A missing locator doesn't empty the source; it only makes the location less exact. The source
  // carries the unlock id, the location the object's own id.
  source.location = ToSharedLocation(LocationInRegion(object->id, LocatorPosition(*object)));
  return source;
}

LocateUtils::Source LocateUtils::GetSourceForCampaign(std::string_view nodeId) {
  const auto position = LocalBuildingUtils::GetLocatorPosition("Campaign_" + LocalPlayerUtils::Faction());
  // Returns before the highlight is set, so a campaign that can't be shown leaves no node marked.
  // Otherwise this lookup changes state: it sets HighlightNID, while an empty `nodeId` leaves the
  // earlier highlight as it was.
  if (!position) return std::nullopt;
  auto* campaign = Hux::Zentro::Hub::Find<CampaignManager>();
  if (campaign && !nodeId.empty()) campaign->HighlightNID = nodeId;
  ItemSourceInfo source(std::string(nodeId), SourceType::None);
  source.location = ToSharedLocation(LocationInRegion(nodeId, position));
  return source;
}

// ---- News in the home base

void LocateUtils::CheckForRegionUpdatesAndPanTo() {
  RegionManager* region = RegionManager::Instance();
  // These checks have to precede the questions about news, which would otherwise be used up with
  // nothing shown. A tutorial or a tour in progress also keeps control of the camera.
  if (!region || region->IsLeaving()) return;
  if (NUEStore::Instance().GetState()->NUEActive() || !NUEUtils::IsNUEIslandComplete()) return;
  if (TourManager::Instance().HasTour()) return;
  // At most one destination is chosen per call. The first that applies ends the check, and news of
  // lower rank is not even asked for.
  if (MaybeRecoveryBuildingRequiresAttention() || MaybePanToRegionUnlocks()) return;
  // Both are asked before the test. Written directly into the ||, the second would be skipped
  // whenever the first had news, and would then cause another move later.
  const bool hasGoals = AchievementUtils::HasNews();
  const bool hasChallenges = ChallengeManager::HasNews();
  if (hasGoals || hasChallenges) HomeMapController::RegionFindItem("challenges", "MeetGiver");
}

bool LocateUtils::MaybeRecoveryBuildingRequiresAttention() {
  if (!ClientCommanderUtils::RecoveryBuildingRequiresAttention()) return false;
  // Commanders also recover without this building, so players who have none are not led to the build menu.
  if (LocalBuildingUtils::GetBuildingsOfClass(BuildingConfig::HOSPITAL).empty()) return false;
  HomeMapController::RegionFindItem(BuildingConfig::HOSPITAL, "RequiredBuildingClass");
  return true;
}

bool LocateUtils::MaybePanToRegionUnlocks() {
  for (const RegionObjects* object :
       RulesFacade::Instance().GetRegionObjectsConfigForFaction(LocalPlayerUtils::Faction())) {
    // Takes the first object in the order of the rules whose unlock is ready, then stops, so
    // several unlocks are shown one per call. Objects without an unlock id have no state to ask
    // for.
    if (object->unlockId.empty() || engine::ContainsText(object->viewType, "SkyreaverPerch")) continue;
    if (UIUtils::GetGuitarPickState(object->unlockId) != GuitarPickState::QuestFulfilled) continue;
    HomeMapController::RegionFindItem(object->unlockId, "RegionBuilding");
    return true;
  }
  return false;
}
