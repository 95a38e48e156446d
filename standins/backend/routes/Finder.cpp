// Finds places on the continent that have what a player needs.

#include <algorithm>
#include <functional>

#include "client/core/data/Dot.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/world/ArmyPowerUtils.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/EntityUtils.h"
#include "client/rules/world/FindCommands.h"
#include "client/rules/world/HexUtils.h"
#include "client/rules/world/WorldUtils.h"
#include "engine/core/Class.h"
#include "engine/core/Enum.h"
#include "engine/core/Find.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Alliances.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/Fights.h"
#include "standins/backend/routes/Marches.h"
#include "standins/backend/routes/People.h"

namespace standins {
namespace {

using WorldShared::CombatUtils;
using WorldShared::EntityType;
using Place = WorldShared::WorldSearchResult;
using Kind = WorldShared::SearchResultType;

bool IsToHarvest(const Place& place) {
  return place.targetType == Kind::Harvestable || place.targetType == Kind::RallyHarvestable;
}

// A search around the player's base.
struct Search {
  explicit Search(Call& call) : call(call), world(World::Of(call)), base(BaseOf(call)) {}

  // Returns all places where the player can gather or fight, the nearest first. Small towns get dangerous places to
  // gather last.
  std::vector<Place> Places() {
    std::vector<Place> places;
    if (!base) return places;
    for (const World::Object& object : world.Context().continent().GetAllObjects()) {
      const WorldHarvestableConfig* row = WorldRulesFacade::Instance().GetWorldHarvestableConfig(object->configId);
      Kind kind = Kind::Patrol;
      if (row) {
        const bool isForRallies = row->activity == WorldHarvestableActivity::RallyOnly;
        kind = isForRallies ? Kind::RallyHarvestable : Kind::Harvestable;
      }
      if (!world.Context().continent().GetOwnerAt(object->pos)) places.push_back({kind, object->pos, nullptr, object});
    }
    for (const World::Entity& entity : world.Context().continent().GetAllEntities()) {
      const bool isHarvesting = entity->type == EntityType::Army && entity->harvestData;
      if (entity->uid == base->uid || (entity->type != EntityType::Base && !isHarvesting)) continue;
      if (!CombatUtils::AreEnemies(*base, *entity) || !CanAttack(*entity)) continue;
      Kind kind = Kind::PlayerHarvesting;
      if (!isHarvesting) kind = CombatUtils::IsNPC(*entity) ? Kind::Outpost : Kind::PlayerBase;
      const World::Object harvestable =
          isHarvesting ? world.Context().continent().GetObjectAt(entity->pos.next) : nullptr;
      places.push_back({kind, entity->pos.next, entity, harvestable});
    }
    std::ranges::stable_sort(places, {}, [&](const Place& place) {
      return WorldShared::HexUtils::GetHexDistance(base->pos.next, place.hexPos);
    });
    const auto& limits = BalanceDataFacade::Instance().Section(&BalanceData::world_harvesting);
    const std::int32_t commonsLevel = WorldShared::EntityUtils::GetCommonsLevel(world.Context(), *base);
    if (commonsLevel <= limits.finderMaxCommonsLevelForLowTierHarvestables) {
      std::ranges::stable_partition(places, [&](const Place& place) {
        return !IsToHarvest(place) || place.objectData->tier <= limits.finderMaxLowTier;
      });
    }
    return places;
  }

  bool CanAttack(WorldShared::EntityData& target) const {
    using Answer = CombatUtils::CanAttack;
    return CombatUtils::CanInitiateAttack(world.Context(), base.get(), target) == Answer::Success;
  }

  // Whether a place has these goods. Harvestables also match by their id, and by the type of their goods.
  bool Gives(const Place& place, std::string_view what) const {
    const auto has = [&](const std::vector<RedeemerObject>& goods) {
      return engine::Contains(goods, what, &RedeemerObject::data);
    };
    const std::string side(engine::EnumName(base->faction));
    if (place.targetType == Kind::PlayerBase) return has(GoodsFor(call, StealableGoods(call, place.entityData->uid)));
    if (place.targetType == Kind::Patrol) {
      const auto* loot = place.objectData->lootData ? place.objectData->lootData->Find(side) : nullptr;
      return loot && has(*loot);
    }
    if (place.targetType == Kind::Outpost) {
      return std::ranges::any_of(place.entityData->rewardData, has, &WorldShared::RewardData::lootRewards);
    }
    const std::string& id =
        place.objectData ? place.objectData->configId : place.entityData->harvestData->harvestableId;
    const WorldHarvestableConfig* row = WorldRulesFacade::Instance().GetWorldHarvestableConfig(id);
    const auto* offer = row ? row->factionData.Find(side) : nullptr;
    return offer && (what.empty() || id == what || offer->type == what || has(offer->bonusRewards) ||
                     (offer->reward && offer->reward->data == what));
  }

  std::int32_t PowerOf(const Place& place) const {
    return place.entityData ? WorldShared::ArmyPowerUtils::GetHighestArmyPower(world.Context(), *place.entityData)
                            : place.objectData->armyPower;
  }

  // With a power of 0 or less, everybody can be beaten.
  bool CanBeat(const Place& place, std::int64_t power) const { return power <= 0 || PowerOf(place) <= power; }

  Call& call;
  World& world;
  const World::Entity base;
};

void AnswerWith(Call& call, HexPos pos) {
  call.result = ResponseOf("FindObjectResponse");
  call.result.Set("pos", engine::WriteRecord(pos));
}

// Whether a search command asks for a place like this. Each command has its own overload.
bool Matches(const WorldShared::FindItemCommand& wanted, Search& search, const Place& place) {
  const bool isHarvest = wanted.type == WorldShared::FindType::HarvestWithItem;
  return place.targetType == (isHarvest ? Kind::Harvestable : Kind::Patrol) &&
         search.Gives(place, wanted.itemId.value_or("")) && search.CanBeat(place, wanted.combatPower);
}

bool Matches(const WorldShared::FindAttackableCommand& wanted, Search& search, const Place& place) {
  return place.targetType == Kind::Patrol && search.Gives(place, wanted.harvestableId.value_or("")) &&
         search.CanBeat(place, wanted.combatPower);
}

bool Matches(const WorldShared::FindStealableCommand& wanted, Search& search, const Place& place) {
  const bool isTheirs = place.targetType == Kind::PlayerBase || place.targetType == Kind::PlayerHarvesting;
  const std::string item = wanted.itemId.value_or("");
  return isTheirs && (item.empty() || search.Gives(place, item)) && search.CanBeat(place, wanted.combatPower);
}

bool Matches(const WorldShared::FindHarvestableCommand& wanted, Search&, const Place& place) {
  return IsToHarvest(place) && place.objectData->configId == wanted.harvestableId;
}

bool Matches(const WorldShared::FindHarvestableAtTierCommand& wanted, Search&, const Place& place) {
  return IsToHarvest(place) && place.objectData->configId == wanted.harvestableId &&
         place.objectData->tier == wanted.tier;
}

bool Matches(const WorldShared::FindHarvestableTypeCommand& wanted, Search& search, const Place& place) {
  return place.targetType == (wanted.isRally ? Kind::RallyHarvestable : Kind::Harvestable) &&
         search.Gives(place, wanted.harvestableType.value_or(""));
}

bool Matches(const WorldShared::FindNPCCommanderCommand& wanted, Search& search, const Place& place) {
  return place.targetType == Kind::Patrol && place.objectData->commanderId == wanted.commanderId &&
         search.CanBeat(place, wanted.combatPower);
}

bool Matches(const WorldShared::FindOutpostCommanderCommand& wanted, Search&, const Place& place) {
  return place.targetType == Kind::Outpost && place.entityData->configId == wanted.commanderId;
}

bool Matches(const WorldShared::FindOutpostOfLevelCommand& wanted, Search&, const Place& place) {
  return place.targetType == Kind::Outpost && (wanted.level < 1 || place.entityData->level == wanted.level);
}

// Replies with the nearest match. If the player can't beat any, replies with the weakest.
template <class Command>
void FindPlaceFor(Call& call) {
  auto command = engine::ReadRecordText<Command>(call.data["cmdData"].Text());
  Search search(call);
  std::vector<Place> places = search.Places();
  const auto isMatch = [&](const Place& place) { return Matches(command, search, place); };
  auto found = std::ranges::find_if(places, isMatch);
  if constexpr (requires { command.combatPower; }) {
    if (found == places.end()) {
      command.combatPower = 0;
      std::erase_if(places, std::not_fn(isMatch));
      found = std::ranges::min_element(places, {}, [&](const Place& place) { return search.PowerOf(place); });
    }
  }
  AnswerWith(call, found == places.end() ? HexPos::Invalid : found->hexPos);
}

// Replies with a place near the leader's base, or near that of another member if the leader has none on the map.
void FindHexNearLeader(Call& call) {
  const Search search(call);
  const engine::Json alliance = AllianceOf(call, call.Uid());
  std::vector<std::int64_t> others = MembersOf(call, Aid(alliance));
  others.insert(others.begin(), LeaderOf(call, alliance));
  std::erase(others, call.Uid());
  World::Entity home;
  for (const std::int64_t uid : others) {
    if (!home) home = WorldShared::EntityUtils::GetHomeBase(search.world.Context(), uid);
  }
  if (!home || !search.base) return AnswerWith(call, HexPos::Invalid);
  AnswerWith(call, FindPlace(search.world, *search.base, home->pos.next));
}

// Replies with the nearest three places of each kind. Those that the player can't beat are only listed if there are no
// others of their kind: the client shows how strong they are.
template <class Condition>
void ListTargets(Call& call, const Condition& isWanted) {
  constexpr std::size_t kMaxPerKind = 3;
  Search search(call);
  const std::vector<Place> places = search.Places();
  std::vector<Place> found;
  const auto addNearest = [&](Kind kind, std::int64_t power) {  // returns false if there are none
    const std::size_t before = found.size();
    for (const Place& place : places) {
      if (found.size() == before + kMaxPerKind) break;
      if (place.targetType == kind && search.CanBeat(place, power) && isWanted(search, place)) found.push_back(place);
    }
    return found.size() > before;
  };
  const std::int64_t power = Hux::Dot::Long("combatPower", call.data);
  for (int i = 0; i < static_cast<int>(Kind::Count); ++i) {
    const auto kind = static_cast<Kind>(i);
    if (!addNearest(kind, power)) addNearest(kind, 0);
  }
  call.result = ResponseOf("FindTargetsResponse");
  call.result.Set("searchResults", engine::WriteRecord(found));
}

void FindTargets(Call& call) {
  const std::string item = Hux::Dot::String("itemId", call.data);
  ListTargets(call, [&](Search& search, const Place& place) { return search.Gives(place, item); });
}

void FindAllCombats(Call& call) {
  ListTargets(call, [](Search&, const Place& place) { return !IsToHarvest(place); });
}

const Routes routes(
    {{"POST /world/findTargets/*", FindTargets},
     {"POST /world/findAllCombats/*", FindAllCombats},
     {"POST /world/cmd/FindItemCommand/*", FindPlaceFor<WorldShared::FindItemCommand>},
     {"POST /world/cmd/FindAttackableCommand/*", FindPlaceFor<WorldShared::FindAttackableCommand>},
     {"POST /world/cmd/FindStealableCommand/*", FindPlaceFor<WorldShared::FindStealableCommand>},
     {"POST /world/cmd/FindHarvestableCommand/*", FindPlaceFor<WorldShared::FindHarvestableCommand>},
     {"POST /world/cmd/FindHarvestableAtTierCommand/*", FindPlaceFor<WorldShared::FindHarvestableAtTierCommand>},
     {"POST /world/cmd/FindHarvestableTypeCommand/*", FindPlaceFor<WorldShared::FindHarvestableTypeCommand>},
     {"POST /world/cmd/FindNPCCommanderCommand/*", FindPlaceFor<WorldShared::FindNPCCommanderCommand>},
     {"POST /world/cmd/FindOutpostCommanderCommand/*", FindPlaceFor<WorldShared::FindOutpostCommanderCommand>},
     {"POST /world/cmd/FindOutpostOfLevelCommand/*", FindPlaceFor<WorldShared::FindOutpostOfLevelCommand>},
     {"POST /world/cmd/FindHexNearAllianceLeaderCommand/*", FindHexNearLeader}});

}  // namespace
}  // namespace standins
