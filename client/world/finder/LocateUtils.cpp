/*
 * Works out where the player can get an item, or find a place or an opponent, and describes each
 * answer as an ItemSourceInfo with a location to go to. For items and harvestables, the sources
 * are sorted into three lists: available now, available with some effort, and later.
 * FindBestSource then takes the first list that isn't empty and picks from it by priority. Places
 * on the continent are mostly described by a search command stored in the location.
 * GetSourcesForItem fills the lists in a fixed order, because the building helper looks at what is
 * already there.
 */
#include "client/world/finder/LocateUtils.h"

#include <algorithm>

#include "client/army/ArmyUtils.h"
#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/select/ArmySelectUtils.h"
#include "client/economy/crafting/LocalRecipeUtils.h"
#include "client/economy/tradingpost/TradingPostUtils.h"
#include "client/progression/tours/LocationInfo.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/data/RegionHarvestUtils.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/data/WorldRulesIndexer.h"
#include "client/rules/world/FindCommands.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/sdk/goods/GachaBox.h"
#include "client/sdk/goods/GachaManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/social/Alliance.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/AllianceUtils.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/world/data/WorldManager.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"

using Location = LocationInfo::Location;
using ItemType = LocationInfo::ItemType;
using SourceType = ItemSourceInfo::ItemSourceType;

// Each source gets a location object of its own. The callers rely on this when they change the
// location afterwards, as for a building whose level is too low.
static ItemSourceInfo MakeSource(std::string_view item, SourceType type, LocationInfo location) {
  ItemSourceInfo source(std::string(item), type);
  source.location = std::make_shared<LocationInfo>(std::move(location));
  return source;
}

// ---- Choosing the best source

ItemSourceInfo LocateUtils::GetBestSourceFromList(const Sources& sources, std::span<const SourceType> priorities) {
  const auto rank = [&](const ItemSourceInfo& source) {
    const auto index = std::ranges::find(priorities, source.sourceType) - priorities.begin();
    const bool isWanted = index < std::ssize(priorities);
    // Pairs compare by their first part, and false sorts before true, so listed types beat all
    // others. With the priorities Event and Craft, a Craft source ranks as (false, 1) and a Gather
    // source as (true, its enum value). Unlisted types thus fall back to the order of the enum,
    // and among equal ranks the earliest source wins.
    return std::pair(!isWanted, isWanted ? static_cast<int>(index) : static_cast<int>(source.sourceType));
  };
  const auto bestSource = std::ranges::min_element(sources, {}, rank);
  return bestSource == sources.end() ? ItemSourceInfo("itemA", SourceType::None) : *bestSource;
}

std::vector<LocateUtils::SourceType> LocateUtils::MakePriorityList(Tags names) {
  std::vector<SourceType> priorities;
  for (const std::string& name : names) priorities.push_back(ItemSourceInfo::GetSourceTypeFromString(name));
  return priorities;
}

// Prints the outcome of each check and leaves it to the reader to spot a failure. The first check
// has no priorities, so the order of the enum decides. In the second, Event is not among the
// sources, so the next priority wins.
void LocateUtils::UnitTest_GetBestSource() {
  int number = 0;
  const auto check = [&](std::span<const SourceType> priorities, SourceType expected) {
    const Sources sources{{"itemA", SourceType::Gather}, {"itemA", SourceType::Combat}, {"itemA", SourceType::Craft}};
    const SourceType result = GetBestSourceFromList(sources, priorities).sourceType;
    fmt::print("Test #{}: result={}, expected={}, {}\n", ++number, engine::EnumName(result), engine::EnumName(expected),
               result == expected ? "Pass" : "Fail");
  };
  check({}, SourceType::Combat);
  constexpr SourceType kPriorities[] = {SourceType::Event, SourceType::Craft};
  check(kPriorities, SourceType::Craft);
}

static LocateUtils::Source FindBestSource(const LocateUtils::SourceLists& lists,
                                          const std::vector<std::string>& priorities) {
  // The lists go from best to worst, and a later one counts only if all before it are empty. A
  // preferred type in `withEffort` therefore loses to any source in `now`.
  for (const LocateUtils::Sources* sources : {&lists.now, &lists.withEffort, &lists.later}) {
    if (sources->empty()) continue;
    return LocateUtils::GetBestSourceFromList(*sources, LocateUtils::MakePriorityList(priorities));
  }
  return std::nullopt;
}

LocateUtils::Source LocateUtils::GetBestSourceForItem(std::string_view itemId) {
  const Item* item = LocalRecipeUtils::GetItem(itemId);
  // The item's attributes double as its priorities: each is parsed as the name of a source type,
  // in the order in which the rules list them.
  return item ? FindBestSource(GetSourcesForItem(*item), item->attributes) : std::nullopt;
}

bool LocateUtils::IsItemUnlocked(std::string_view itemId) {
  const Item* item = LocalRecipeUtils::GetItem(itemId);
  if (!item) return false;
  const SourceLists lists = GetSourcesForItem(*item);
  // A source that takes effort is enough only for items with the world attribute, which are
  // normally got by going out to search for them. For other items, a building that could be built
  // or upgraded doesn't count yet.
  return !lists.now.empty() || (LocalItemUtils::HasWorldAttribute(*item) && !lists.withEffort.empty());
}

// ---- Buildings

LocationInfo LocateUtils::GetLocationInfoForBuildingData(const Building& building) {
  LocationInfo location;
  location.item = building->buildingConfigId;
  location.location = Location::BuildingInstance;
  location.instance = building;
  location.instanceId = building->entityId;
  return location;
}

std::shared_ptr<LocationInfo> LocateUtils::GetLocationInfoForBuiltBuilding(std::string_view buildingType) {
  const std::vector<Building> buildings = LocalBuildingUtils::GetBuildingsOfType(buildingType);
  // If several buildings have this type, the first one is used. Null means that none has been
  // built.
  return buildings.empty() ? nullptr
                           : std::make_shared<LocationInfo>(GetLocationInfoForBuildingData(buildings.front()));
}

static ItemSourceInfo SourceInBuildMenu(std::string_view item, SourceType type, const BuildingConfig& config) {
  LocationInfo location;
  // The location names the building to build, while the source itself keeps the item that the
  // player wants.
  location.item = config.id;
  location.location = Location::BuildOptionUI;
  return MakeSource(item, type, std::move(location));
}

// Looks at each maker in two passes. The first handles types that the player has built, judged by
// the first building of each type, and sets the others aside. The second offers those in the build
// menu, but only if nothing is available now.
void LocateUtils::SourceEvaluateBuildingHelper(std::string_view item, const std::vector<const BuildingConfig*>& makers,
                                               SourceType type, SourceLists& lists) {
  std::vector<const BuildingConfig*> missingMakers;
  for (const BuildingConfig* maker : makers) {
    if (FeatureKillManager::IsFeatureHidden(*maker)) continue;
    const auto buildings = LocalBuildingUtils::GetBuildingsOfType(maker->BuildingType);
    if (buildings.empty()) {
      missingMakers.push_back(maker);
      continue;
    }
    const BuildingData& building = *buildings.front();
    // A harvester with nothing to collect is no source at the moment. It isn't missing either, so
    // it goes into no list at all.
    if (RegionHarvestUtils::IsRegionHarvester(building) && !RegionHarvestUtils::CanCollect(building)) continue;
    ItemSourceInfo source = MakeSource(item, type, LocateUtils::GetLocationInfoForBuildingData(buildings.front()));
    const bool isTooLow = building.Config()->Level < maker->Level;
    // The location still leads to the existing building but names the config that is needed. If
    // the maker is level 3 and the building level 2, the item becomes the level 3 config and the
    // source goes to `withEffort`. At level 3 or above, it goes to `now`.
    if (isTooLow) source.location->item = maker->id;
    (isTooLow ? lists.withEffort : lists.now).push_back(std::move(source));
  }
  // This also sees what earlier steps put into `now`. A trading post or a gathering building found
  // before is enough to keep crafting buildings out of the build menu sources.
  if (!lists.now.empty()) return;
  const std::string& faction = LocalPlayerUtils::Faction();
  for (const BuildingConfig* maker : missingMakers) {
    // Nothing of this type stands yet, so what matters is whether its first level can be built,
    // even if the item needs a higher one.
    const BuildingConfig* firstLevel = RulesFacade::Instance().GetFirstBuilding(maker->BuildingType, faction);
    if (!firstLevel) {
      engine::log::Warning("firstBuildingConfig null for go there config={} BuildingType={} faction={}", maker->id,
                           std::string_view(maker->BuildingType), faction);
      continue;
    }
    const auto check = LocalPlayerUtils::CanBuildBuilding(LocalPlayerUtils::HomeBase()->baseId, firstLevel->id);
    // Any other outcome, whatever the reason, moves the source to `later`.
    const bool canBuild = check == LocalPlayerUtils::BuildCheck::Success;
    (canBuild ? lists.withEffort : lists.later).push_back(SourceInBuildMenu(item, type, *maker));
  }
}

// ---- The trading post

static ItemSourceInfo SourceAtTradingPost(std::string_view item, const BuildingData* post) {
  LocationInfo location;
  // Without a post the location has no building to name, but it still leads to the order board.
  if (post) location.item = post->buildingConfigId;
  location.location = Location::OrderBoardUI;
  return MakeSource(item, SourceType::Order, std::move(location));
}

// Tells whether the box behind this boat can contain the item. A possible prize is enough, so the
// boat may still bring something else. Without a manager or a box the answer is no.
static bool PaysWith(const TradingPostCaravanData& boat, std::string_view item) {
  const auto* boxes = Hux::Zentro::Hub::Find<Hux::Zentro::GachaManager>();
  const auto box = boxes ? boxes->GetBox(TradingPostUtils::GetGachaForData(boat)) : nullptr;
  const auto matches = [item](const Hux::Zentro::RedeemerItem& prize) { return prize.Data == item; };
  return box && std::ranges::any_of(box->PossiblePrizes(), matches);
}

static void AddTradingPost(std::string_view item, LocateUtils::SourceLists& lists) {
  if (FeatureKillManager::IsFeatureHidden(BuildingConfig::ORDER)) return;
  const BaseData& base = *LocalPlayerUtils::HomeBase();
  const auto post = base.GetBuildingDataByClass(BuildingConfig::ORDER);
  // The item "sc" needs no look at the boats: the post itself is the source, for now if it stands
  // and for later if not.
  if (item == "sc") return (post ? lists.now : lists.later).push_back(SourceAtTradingPost(item, post.get()));
  if (!base.tradingPostData) return;
  if (!post) return engine::log::Warning("No trading post found for the given base data.");
  const auto& boats = base.tradingPostData->caravans;
  // The first boat that may bring the item is enough, so the post is added at most once.
  const auto* boat = engine::FindIf(boats, [item](const auto& each) { return PaysWith(each, item); });
  if (!boat) return;
  lists.now.push_back(SourceAtTradingPost(item, post.get()));
  // Must follow the push, since back() is the source that was just added. The boat goes along so
  // that the location tells which one to use.
  lists.now.back().location->instance = *boat;
}

// ---- The continent

ItemSourceInfo LocateUtils::SourceOnMap(std::string_view item, SourceType type, engine::Value search) {
  LocationInfo location;
  location.itemType = ItemType::WorldFind;
  location.location = Location::World;
  location.instance = std::move(search);
  return MakeSource(item, type, std::move(location));
}

template <class Command>
static ItemSourceInfo MakeSearchSource(std::string_view item, SourceType type, Command command) {
  // Every command carries the id of the player who searches. Setting it here means that callers
  // don't have to, and a new kind of command must have a `uid` to be used with this template.
  command.uid = LocalPlayerUtils::uid();
  return LocateUtils::SourceOnMap(item, type, WorldManager::Command(command));
}

bool LocateUtils::IsHarvestableType(std::string_view id) {
  const auto& types = RulesFacade::Instance().worldRulesIndexer->worldHarvestableTypes;
  return engine::Contains(types, id);
}

std::int32_t LocateUtils::GuessPower() {
  const auto context = WorldManager::PrimaryContinentContext();
  // Without a continent there is nothing to rank commanders against, so the guess is 0.
  return context ? GetBestGuessAttackPower(*context) : 0;
}

// Returns where an army of the player is already harvesting this type.
static std::optional<HexPos> FindOwnHarvest(std::string_view type) {
  const auto context = WorldManager::PrimaryContinentContext();
  if (!context) return std::nullopt;
  for (const auto& army : context->LocalEntities()) {
    if (WorldShared::HarvestUtils::GetHarvestableTypeAtEntity(*context, *army) == type) return army->pos.next;
  }
  return std::nullopt;
}

void LocateUtils::SourceEvaluateWorldHarvestables(std::string_view id, bool isRally, SourceLists& lists) {
  // An id that names an item is searched for only if it is a world item. Ids of harvestable types
  // and configs are not items and go on.
  if (LocalRecipeUtils::GetItem(id) && !LocalItemUtils::IsWorldItem(id)) return;
  // An army that is already harvesting this type beats any search, so the location is its exact
  // hex, and the source counts as available now.
  if (const auto hex = id.empty() ? std::nullopt : FindOwnHarvest(id)) {
    LocationInfo location;
    location.itemType = ItemType::WorldPos;
    location.location = Location::World;
    location.instance = *hex;
    return lists.now.push_back(MakeSource(id, SourceType::Location, std::move(location)));
  }
  const auto add = [&](const auto& command) {
    lists.withEffort.push_back(MakeSearchSource(id, SourceType::WorldHarvest, command));
  };
  const std::string text(id);
  // The order of these cases decides how an id is read: first as a type, then as the config of one
  // harvestable, and otherwise as an item that some harvestable yields. `isRally` has an effect
  // only in the first case.
  if (id == "Any" || LocateUtils::IsHarvestableType(id)) {
    add(WorldShared::FindHarvestableTypeCommand{.harvestableType = id == "Any" ? "" : text, .isRally = isRally});
  } else if (RulesFacade::Instance().GetWorldHarvestableConfig(id)) {
    add(WorldShared::FindHarvestableCommand{.harvestableId = text});
  } else {
    add(WorldShared::FindItemCommand{.type = WorldShared::FindType::HarvestWithItem, .itemId = text});
  }
}

// The evaluation adds at most one source, so no priorities are needed. The result is empty if the
// id names an item that isn't found in the world.
LocateUtils::Source LocateUtils::GetBestSourceForHarvestable(std::string_view id, bool isRally) {
  SourceLists lists;
  SourceEvaluateWorldHarvestables(id, isRally, lists);
  return FindBestSource(lists, {});
}

ItemSourceInfo LocateUtils::GetBestSourceToFightForItem(std::string_view itemId) {
  // Passes the guessed power along with the item. It is 0 if the player has no commander who can
  // attack.
  return MakeSearchSource(
      itemId, SourceType::Combat,
      WorldShared::FindItemCommand{
          .type = WorldShared::FindType::PatrolWithItem, .itemId = std::string(itemId), .combatPower = GuessPower()});
}

ItemSourceInfo LocateUtils::GetBestSourceForLootSteal(std::string_view id, bool isRally,
                                                      WorldShared::EntityFaction faction) {
  // Both a type and the config of a single harvestable count. The source keeps the id in either
  // case, but the command gets it only if it is one of these.
  const bool isHarvestable = IsHarvestableType(id) || RulesFacade::Instance().GetWorldHarvestableConfig(id);
  return MakeSearchSource(id, SourceType::Combat,
                          WorldShared::FindStealableCommand{.itemId = isHarvestable ? std::string(id) : "",
                                                            .combatPower = GuessPower(),
                                                            .aid = AllianceUtils::LocalAID(),
                                                            .isRally = isRally,
                                                            .faction = faction});
}

static WorldShared::FindObjectCommand FindAttackableNearHome(std::optional<std::string> configId, bool isMatch) {
  const auto home = WorldManager::HomeBaseEntity();
  WorldShared::FindObjectCommand command{.objectTypes = {WorldShared::ObjectType::Attackable},
                                         .configId = std::move(configId)};
  // Without a home base the command keeps its default search position.
  if (home) command.searchPos = home->pos.prev;
  // The power is left out until the tutorial island is complete, even if the caller asks for a
  // match.
  if (isMatch && NUEUtils::IsNUEIslandComplete()) command.armyPower = static_cast<float>(LocateUtils::GuessPower());
  return command;
}

ItemSourceInfo LocateUtils::SourceEvaluateCombat(std::optional<std::string> configId, std::int32_t level,
                                                 std::optional<std::string> requiredFaction) {
  // A level of -1 asks for a target that suits the player's strength, so the guessed power is
  // added. With a level such as 12, the level alone describes the target and the power stays
  // unset.
  WorldShared::FindObjectCommand command = FindAttackableNearHome(std::move(configId), level == -1);
  command.level = level;
  command.faction = std::move(requiredFaction);
  return MakeSearchSource({}, SourceType::Combat, std::move(command));
}

ItemSourceInfo LocateUtils::SourceEvaluateWorldLookAt(std::string configId) {
  // Uses the same search as a fight, always matched to the player's power, but the source type
  // marks it as a place to look at.
  return MakeSearchSource({}, SourceType::WorldLookAt, FindAttackableNearHome(std::move(configId), /*isMatch=*/true));
}

ItemSourceInfo LocateUtils::SourceEvaluateWorldMessage(std::string text) {
  // The location holds the text itself and no command, so code that reads the instance has to
  // expect both.
  return SourceOnMap({}, SourceType::WorldLookAt, std::move(text));
}

ItemSourceInfo LocateUtils::SourceEvaluateOutpostCommander(std::string commanderId) {
  return MakeSearchSource({}, SourceType::Combat,
                          WorldShared::FindOutpostCommanderCommand{.commanderId = std::move(commanderId)});
}

ItemSourceInfo LocateUtils::SourceEvaluateOutpostOfLevel(std::int32_t level) {
  return MakeSearchSource({}, SourceType::Combat, WorldShared::FindOutpostOfLevelCommand{.level = level});
}

ItemSourceInfo LocateUtils::SourceEvaluateNPCCommander(std::string commanderId, std::int32_t combatPower) {
  // The power comes from the caller here, unlike in the searches that use GuessPower.
  return MakeSearchSource(
      {}, SourceType::Combat,
      WorldShared::FindNPCCommanderCommand{.commanderId = std::move(commanderId), .combatPower = combatPower});
}

LocateUtils::Source LocateUtils::GetSourceForUsingAdvanceTeleport() {
  const auto alliance = AllianceUtils::GetLocalAlliance();
  const auto* leader = alliance ? AllianceUtils::GetLeader(*alliance) : nullptr;
  // The leader is null without an alliance as well, so this one check also covers the use of
  // `alliance` below.
  if (!leader) return std::nullopt;
  return MakeSearchSource(
      {}, SourceType::AdvanceTeleport,
      WorldShared::FindHexNearAllianceLeaderCommand{.aid = alliance->aid.Value(), .aleader = leader->uid.Value()});
}

// Estimates the power of the army that the player would most likely send, from the best ranked
// commander and the deck of the default army.
std::int32_t LocateUtils::GetBestGuessAttackPower(const ClientContinentContext& context) {
  const auto commanders = ClientCommanderUtils::GetValidCommandersForAction("Attack");
  if (commanders.empty()) return 0;
  // The target has a type but no position, entity or object, so the ranking is for attacks in
  // general and not for a certain opponent.
  ArmySelect::TargetInfo target;
  target.type = ArmySelect::TargetType::Attack;
  const auto rankedCommanders = ArmySelectUtils::SortAndRecommendCommanders(&context, commanders, target);
  const auto bestCommander = LocalPlayerUtils::GetCommanderById(rankedCommanders.front().commanderId);
  const auto* deck = LocalPlayerUtils::GetDeck(rankedCommanders.front().commanderId, ArmyUtils::DefaultArmyId);
  // A commander without a deck gives 0, the same as having no commander who can attack.
  return bestCommander && deck ? ArmySelectUtils::GetLocalArmyPower(*bestCommander, *deck, target) : 0;
}

// ---- All sources of an item. Hidden features are left out.

static ItemSourceInfo SourceInHUD(std::string_view item, SourceType type) {
  LocationInfo location;
  location.location = Location::HUDButton;
  return MakeSource(item, type, std::move(location));
}

LocateUtils::SourceLists LocateUtils::GetSourcesForItem(const Item& item) {
  SourceLists lists;
  // The check for a base has to come before the steps below, because the trading post and the
  // building helper dereference the home base. An item marked "nofind" gets empty lists, so it has
  // no best source.
  if (LocalItemUtils::HasAttribute(item, "nofind") || !LocalPlayerUtils::HasBase()) return lists;
  const RulesFacade& rules = RulesFacade::Instance();
  const std::string& faction = LocalPlayerUtils::Faction();
  // The trading post and the gathering buildings go before the crafting ones. The helper skips the
  // build menu once `now` has an entry, so another order would give other sources.
  AddTradingPost(item.id, lists);
  SourceEvaluateBuildingHelper(item.id, rules.GetItemHarvestSources(item.id, faction), SourceType::Gather, lists);
  SourceEvaluateBuildingHelper(item.id, rules.GetItemCraftSources(item.id, faction), SourceType::Craft, lists);
  SourceEvaluateWorldHarvestables(item.id, /*isRally=*/false, lists);
  const auto isVisible = [](std::string_view feature) { return !FeatureKillManager::IsFeatureHidden(feature); };
  if (item.type == Item::ItemType::Shard && isVisible(FeatureKillManager::STORE))
    lists.now.push_back(SourceInHUD(item.id, SourceType::Gacha));
  if (engine::ContainsText(item.id, "talent_mat") && isVisible(FeatureKillManager::AVE))
    lists.now.push_back(SourceInHUD(item.id, SourceType::AvE));
  for (const std::string& attribute : item.attributes) {
    // Only the comparison ignores case. The source below gets the attribute as the rules spell it.
    const std::string lowerAttribute = engine::ToLower(attribute);
    // An attribute that contains both words counts as a store. Both kinds go to `later`, so they
    // are chosen only if nothing else provides the item.
    if (engine::ContainsText(lowerAttribute, "store")) {
      lists.later.emplace_back(attribute, SourceType::OpenUI);
    } else if (engine::ContainsText(lowerAttribute, "quests")) {
      lists.later.emplace_back(BySide("Base1", "Base1_Kovant"), SourceType::Giver);
    }
  }
  return lists;
}
