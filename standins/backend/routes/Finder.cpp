// Finds places on the continent that have what a player needs.

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/world/ArmyPowerUtils.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/EntityUtils.h"
#include "client/rules/world/FindCommands.h"
#include "client/rules/world/HexUtils.h"
#include "client/rules/world/WorldUtils.h"
#include "engine/core/Class.h"
#include "engine/core/Enum.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Alliances.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/Fights.h"
#include "standins/backend/routes/Marches.h"

namespace standins {
namespace {

using WorldShared::CombatUtils;
using WorldShared::EntityType;
using Place = WorldShared::WorldSearchResult;
using Kind = WorldShared::SearchResultType;

// A search around the player's base. Keeps the rules of the world in use while it exists.
struct Search {
  explicit Search(Call& call) : call(call), world(World::Of(call)), rules(world.Rules()), base(BaseOf(call)) {}

  // Returns all places where the player can gather or fight, the nearest first.
  std::vector<Place> Places() {
    std::vector<Place> places;
    if (!base) return places;
    for (const World::Object& object : world.Context().continent().GetAllObjects()) {
      const WorldHarvestableConfig* row = WorldRulesFacade::Instance().GetWorldHarvestableConfig(object->configId);
      const bool isForRallies = row && row->activity == WorldHarvestableActivity::RallyOnly;
      const Kind kind = isForRallies ? Kind::RallyHarvestable : row ? Kind::Harvestable : Kind::Patrol;
      if (!world.Context().continent().GetOwnerAt(object->pos)) places.push_back({kind, object->pos, nullptr, object});
    }
    for (const World::Entity& entity : world.Context().continent().GetAllEntities()) {
      const bool isHarvesting = entity->type == EntityType::Army && entity->harvestData;
      if (entity->uid == base->uid || (entity->type != EntityType::Base && !isHarvesting)) continue;
      if (!CombatUtils::AreEnemies(*base, *entity) || !CanAttack(*entity)) continue;
      const Kind kind = isHarvesting                  ? Kind::PlayerHarvesting
                        : CombatUtils::IsNPC(*entity) ? Kind::Outpost
                                                      : Kind::PlayerBase;
      const World::Object work = isHarvesting ? world.Context().continent().GetObjectAt(entity->pos.next) : nullptr;
      places.push_back({kind, entity->pos.next, entity, work});
    }
    std::ranges::stable_sort(places, {}, [&](const Place& place) {
      return WorldShared::HexUtils::GetHexDistance(base->pos.next, place.hexPos);
    });
    return places;
  }

  bool CanAttack(WorldShared::EntityData& target) const {
    using Answer = CombatUtils::CanAttack;
    return CombatUtils::CanInitiateAttack(world.Context(), base.get(), target) == Answer::Success;
  }

  // Whether a place has these goods. Harvestables also match by their id, and by the type of their goods.
  bool Gives(const Place& place, std::string_view what) const {
    const auto has = [&](const std::vector<RedeemerObject>& goods) {
      return std::ranges::find(goods, what, &RedeemerObject::data) != goods.end();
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

  // With a power of 0 or less, everybody can be beaten.
  bool CanBeat(const Place& place, std::int64_t power) const {
    const std::int32_t enemy =
        place.entityData ? WorldShared::ArmyPowerUtils::GetHighestArmyPower(world.Context(), *place.entityData)
                         : place.objectData->armyPower;
    return power <= 0 || enemy <= power;
  }

  Call& call;
  World& world;
  const GameData::Use rules;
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
  return place.objectData && place.objectData->configId == wanted.harvestableId;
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
  return place.targetType == Kind::Outpost && place.entityData->level == wanted.level;
}

template <class Command>
void FindPlaceFor(Call& call) {
  const auto wanted = engine::ReadRecordText<Command>(call.data["cmdData"].Text());
  Search search(call);
  const std::vector<Place> places = search.Places();
  const auto found = std::ranges::find_if(places, [&](const Place& place) { return Matches(wanted, search, place); });
  AnswerWith(call, found == places.end() ? HexPos::Invalid : found->hexPos);
}

void FindHexNearLeader(Call& call) {
  const Search search(call);
  const WorldShared::ContinentContext& ground = search.world.Context();
  const World::Entity home =
      WorldShared::EntityUtils::GetHomeBase(ground, LeaderOf(call, AllianceOf(call, Uid(call.player))));
  if (!home || !search.base) return AnswerWith(call, HexPos::Invalid);
  AnswerWith(call, FindPlace(search.world, *search.base, home->pos.next));
}

// Replies with the nearest three places of each kind.
template <class Condition>
void ListTargets(Call& call, const Condition& isWanted) {
  constexpr int kMost = 3;
  Search search(call);
  int counts[static_cast<std::size_t>(Kind::Count)] = {};
  std::vector<Place> found;
  for (const Place& place : search.Places()) {
    int& count = counts[static_cast<std::size_t>(place.targetType)];
    if (count >= kMost || !search.CanBeat(place, Hux::Dot::Long("combatPower", call.data))) continue;
    if (!isWanted(search, place)) continue;
    ++count;
    found.push_back(place);
  }
  call.result = ResponseOf("FindTargetsResponse");
  call.result.Set("searchResults", engine::WriteRecord(found));
}

void FindTargets(Call& call) {
  const std::string item = Hux::Dot::String("itemId", call.data);
  ListTargets(call, [&](Search& search, const Place& place) { return search.Gives(place, item); });
}

void FindAllCombats(Call& call) {
  ListTargets(call, [](Search&, const Place& place) {
    return place.targetType != Kind::Harvestable && place.targetType != Kind::RallyHarvestable;
  });
}

const Routes routes(
    {{"POST /world/findTargets/*", FindTargets},
     {"POST /world/findAllCombats/*", FindAllCombats},
     {"POST /world/cmd/FindItemCommand/*", FindPlaceFor<WorldShared::FindItemCommand>},
     {"POST /world/cmd/FindAttackableCommand/*", FindPlaceFor<WorldShared::FindAttackableCommand>},
     {"POST /world/cmd/FindStealableCommand/*", FindPlaceFor<WorldShared::FindStealableCommand>},
     {"POST /world/cmd/FindHarvestableCommand/*", FindPlaceFor<WorldShared::FindHarvestableCommand>},
     {"POST /world/cmd/FindHarvestableTypeCommand/*", FindPlaceFor<WorldShared::FindHarvestableTypeCommand>},
     {"POST /world/cmd/FindNPCCommanderCommand/*", FindPlaceFor<WorldShared::FindNPCCommanderCommand>},
     {"POST /world/cmd/FindOutpostCommanderCommand/*", FindPlaceFor<WorldShared::FindOutpostCommanderCommand>},
     {"POST /world/cmd/FindOutpostOfLevelCommand/*", FindPlaceFor<WorldShared::FindOutpostOfLevelCommand>},
     {"POST /world/cmd/FindHexNearAllianceLeaderCommand/*", FindHexNearLeader}});

}  // namespace
}  // namespace standins
