// Searches on the continent for what a player needs: harvestables, camps, bases and free positions.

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
#include "standins/backend/routes/ComputerPlayers.h"
#include "standins/backend/routes/Fights.h"
#include "standins/backend/routes/Marches.h"

namespace standins {
namespace {

using WorldShared::CombatUtils;
using WorldShared::EntityType;
using SearchResult = WorldShared::WorldSearchResult;
using Kind = WorldShared::SearchResultType;

// Targets of both kinds come from map objects, so their objectData is set. Callers rely on this
// when they read objectData->configId or objectData->tier right after this check.
bool IsToHarvest(const SearchResult& target) {
  return target.targetType == Kind::Harvestable || target.targetType == Kind::RallyHarvestable;
}

// A search around the player's base.
struct Search {
  explicit Search(Call& call) : call(call), world(World::Of(call)), base(OwnBase(call)) {}

  // Returns everything that the player can gather or fight, the nearest first. For small towns, harvestables of high
  // tiers come last.
  std::vector<SearchResult> FindAllTargets() {
    // The order is objects first, then entities. The stable sort below keeps it for targets at the
    // same distance.
    std::vector<SearchResult> targets;
    if (!base) return targets;
    for (const World::Object& object : world.Context().continent().GetAllObjects()) {
      // An object whose config id has no row among the harvestables counts as a patrol.
      const WorldHarvestableConfig* row = WorldRulesFacade::Instance().GetWorldHarvestableConfig(object->configId);
      Kind kind = Kind::Patrol;
      if (row) {
        const bool isForRallies = row->activity == WorldHarvestableActivity::RallyOnly;
        kind = isForRallies ? Kind::RallyHarvestable : Kind::Harvestable;
      }
      // An object at a position that has an owner is left out. An enemy army that is harvesting is
      // listed by the next loop, together with the object at its position.
      if (!world.Context().continent().GetOwnerAt(object->pos)) targets.push_back({kind, object->pos, nullptr, object});
    }
    for (const World::Entity& entity : world.Context().continent().GetAllEntities()) {
      // An army is a target only while it has harvestData. Other armies on the map are skipped by
      // the next condition.
      const bool isHarvesting = entity->type == EntityType::Army && entity->harvestData;
      // Comparing the uid skips the player's own armies as well as the base.
      if (entity->uid == base->uid || (entity->type != EntityType::Base && !isHarvesting)) continue;
      if (!CombatUtils::AreEnemies(*base, *entity) || !CanAttack(*entity)) continue;
      Kind kind = Kind::PlayerHarvesting;
      if (!isHarvesting) kind = CombatUtils::IsNPC(*entity) ? Kind::Outpost : Kind::PlayerBase;
      // Null for bases, and for an army if there is no object at its position. HasGoods then takes
      // the id from the army's harvestData.
      const World::Object harvestable =
          isHarvesting ? world.Context().continent().GetObjectAt(entity->pos.next) : nullptr;
      targets.push_back({kind, entity->pos.next, entity, harvestable});
    }
    // Callers take the first match as the nearest one, so they need this order. Distances count
    // from the position of the player's base.
    std::ranges::stable_sort(targets, {}, [&](const SearchResult& target) {
      return WorldShared::HexUtils::GetHexDistance(base->pos.next, target.hexPos);
    });
    const auto& limits = BalanceDataFacade::Instance().Section(&BalanceData::world_harvesting);
    const std::int32_t commonsLevel = WorldShared::EntityUtils::GetCommonsLevel(world.Context(), *base);
    if (commonsLevel <= limits.finderMaxCommonsLevelForLowTierHarvestables) {
      // The partition is stable, so both groups stay sorted by distance. If finderMaxLowTier is 1,
      // for example, a harvestable of tier 2 that is 3 hexes away comes after one of tier 1 that
      // is 6 hexes away, and also after every patrol and base.
      std::ranges::stable_partition(targets, [&](const SearchResult& target) {
        return !IsToHarvest(target) || target.objectData->tier <= limits.finderMaxLowTier;
      });
    }
    return targets;
  }

  // Needs a base, which FindAllTargets has checked before. Any answer other than Success counts as
  // no.
  bool CanAttack(WorldShared::EntityData& target) const {
    using Answer = CombatUtils::CanAttack;
    return CombatUtils::CanInitiateAttack(world.Context(), base.get(), target) == Answer::Success;
  }

  // Whether a target has these goods. `goodsId` can also be the id of a harvestable, or the type of its goods.
  bool HasGoods(const SearchResult& target, std::string_view goodsId) const {
    // Compares the id with the data of each item. Amounts play no part, so one matching item is
    // enough.
    const auto has = [&](const std::vector<RedeemerObject>& goods) {
      return engine::Contains(goods, goodsId, &RedeemerObject::data);
    };
    // Loot and offers differ by faction and are stored under the name of its enum value, so only
    // what the player's own side would get is considered.
    const std::string side(engine::EnumName(base->faction));
    if (target.targetType == Kind::PlayerBase)
      return has(GoodsForSide(call, StealableGoods(call, target.entityData->uid)));
    // A patrol can have no loot at all, or none for this side. Both mean that it does not have the
    // goods.
    if (target.targetType == Kind::Patrol) {
      const auto* loot = target.objectData->lootData ? target.objectData->lootData->Find(side) : nullptr;
      return loot && has(*loot);
    }
    // One matching item in any of the outpost's rewards is enough.
    if (target.targetType == Kind::Outpost) {
      return std::ranges::any_of(target.entityData->rewardData, has, &WorldShared::RewardData::lootRewards);
    }
    // Only harvestables and harvesting armies get this far. An army without an object here has
    // harvestData, because FindAllTargets gives it this kind only then.
    const std::string& id =
        target.objectData ? target.objectData->configId : target.entityData->harvestData->harvestableId;
    const WorldHarvestableConfig* row = WorldRulesFacade::Instance().GetWorldHarvestableConfig(id);
    const auto* offer = row ? row->factionData.Find(side) : nullptr;
    // An offer for the player's side is required even if the id itself matches. An empty `goodsId`
    // accepts every harvestable with such an offer; the branches above have no such rule.
    return offer && (goodsId.empty() || id == goodsId || offer->type == goodsId || has(offer->bonusRewards) ||
                     (offer->reward && offer->reward->data == goodsId));
  }

  // An entity counts with its strongest army, so a harvesting army is rated by its own power and
  // not by that of the object below it.
  std::int32_t PowerOf(const SearchResult& target) const {
    return target.entityData ? WorldShared::ArmyPowerUtils::GetHighestArmyPower(world.Context(), *target.entityData)
                             : target.objectData->armyPower;
  }

  // Whether an army of this power can beat the target. 0 or less means any power, so the result is true.
  bool CanBeat(const SearchResult& target, std::int64_t power) const { return power <= 0 || PowerOf(target) <= power; }

  // This and `world` are references, so a Search must not outlive the request that it was made
  // for.
  Call& call;
  World& world;
  // Can be null. FindAllTargets then returns an empty list, so the methods that read the base are
  // not called for any target. Code that uses the base directly must check it, as
  // FindHexNearLeader does.
  const World::Entity base;
};

// HexPos::Invalid is sent like any other position and tells the client that nothing was found. The
// tests see it as -1,-1.
void SendPosition(Call& call, HexPos pos) {
  call.result = MakeResponse("FindObjectResponse");
  call.result.Set("pos", engine::WriteRecord(pos));
}

// Whether a search command asks for a target like this. Each command has its own overload.
bool Matches(const WorldShared::FindItemCommand& wanted, Search& search, const SearchResult& target) {
  // Any type other than HarvestWithItem asks for a patrol. Harvestables for rallies never match
  // this command.
  const bool isHarvest = wanted.type == WorldShared::FindType::HarvestWithItem;
  return target.targetType == (isHarvest ? Kind::Harvestable : Kind::Patrol) &&
         search.HasGoods(target, wanted.itemId.value_or("")) && search.CanBeat(target, wanted.combatPower);
}

// The command's harvestableId is used as the id of goods here: it is compared with the patrol's
// loot, not with a config id.
bool Matches(const WorldShared::FindAttackableCommand& wanted, Search& search, const SearchResult& target) {
  return target.targetType == Kind::Patrol && search.HasGoods(target, wanted.harvestableId.value_or("")) &&
         search.CanBeat(target, wanted.combatPower);
}

// The empty item must be checked before HasGoods, which treats an empty id as "anything" only for
// harvestables and not for the goods in a base.
bool Matches(const WorldShared::FindStealableCommand& wanted, Search& search, const SearchResult& target) {
  const bool isTheirs = target.targetType == Kind::PlayerBase || target.targetType == Kind::PlayerHarvesting;
  const std::string item = wanted.itemId.value_or("");
  return isTheirs && (item.empty() || search.HasGoods(target, item)) && search.CanBeat(target, wanted.combatPower);
}

// Accepts harvestables for rallies too, because the config id already says exactly what is wanted.
bool Matches(const WorldShared::FindHarvestableCommand& wanted, Search&, const SearchResult& target) {
  return IsToHarvest(target) && target.objectData->configId == wanted.harvestableId;
}

bool Matches(const WorldShared::FindHarvestableAtTierCommand& wanted, Search&, const SearchResult& target) {
  return IsToHarvest(target) && target.objectData->configId == wanted.harvestableId &&
         target.objectData->tier == wanted.tier;
}

// Without a type, every harvestable of the right kind matches that offers something to the
// player's side.
bool Matches(const WorldShared::FindHarvestableTypeCommand& wanted, Search& search, const SearchResult& target) {
  return target.targetType == (wanted.isRally ? Kind::RallyHarvestable : Kind::Harvestable) &&
         search.HasGoods(target, wanted.harvestableType.value_or(""));
}

bool Matches(const WorldShared::FindNPCCommanderCommand& wanted, Search& search, const SearchResult& target) {
  return target.targetType == Kind::Patrol && target.objectData->commanderId == wanted.commanderId &&
         search.CanBeat(target, wanted.combatPower);
}

// An outpost is recognized by its own config id, which is what the command's commanderId is
// compared with.
bool Matches(const WorldShared::FindOutpostCommanderCommand& wanted, Search&, const SearchResult& target) {
  return target.targetType == Kind::Outpost && target.entityData->configId == wanted.commanderId;
}

// A level below 1 means any level.
bool Matches(const WorldShared::FindOutpostOfLevelCommand& wanted, Search&, const SearchResult& target) {
  return target.targetType == Kind::Outpost && (wanted.level < 1 || target.entityData->level == wanted.level);
}

// Replies with the nearest match. If the player can't beat any, replies with the weakest.
template <class Command>
void FindTargetFor(Call& call) {
  // Not const, because the fallback below changes combatPower. `isMatch` holds a reference to the
  // command and therefore sees the change.
  auto command = engine::ReadRecordText<Command>(call.data["cmdData"].Text());
  Search search(call);
  std::vector<SearchResult> targets = search.FindAllTargets();
  const auto isMatch = [&](const SearchResult& target) { return Matches(command, search, target); };
  auto found = std::ranges::find_if(targets, isMatch);
  // Commands without a combatPower field compile without this fallback. For them, no match simply
  // means an invalid position.
  if constexpr (requires { command.combatPower; }) {
    if (found == targets.end()) {
      // With a power of 0, CanBeat accepts every target, so the second search applies all the
      // other wishes of the command. This must happen before the list is filtered.
      command.combatPower = 0;
      std::erase_if(targets, std::not_fn(isMatch));
      // If nothing is left, this returns the end of the list, as the reply expects. Example: for a
      // wanted power of 100 and patrols of 500 nearby and 300 farther away, the one of 300 is
      // sent. Of equally weak ones, the first in the list wins.
      found = std::ranges::min_element(targets, {}, [&](const SearchResult& target) { return search.PowerOf(target); });
    }
  }
  SendPosition(call, found == targets.end() ? HexPos::Invalid : found->hexPos);
}

// Replies with a free position near the base of the alliance's leader. If the leader has none on the map, uses another
// member's base.
void FindHexNearLeader(Call& call) {
  const Search search(call);
  const engine::Json alliance = AllianceOf(call, call.Uid());
  std::vector<std::int64_t> others = MembersOf(call, Aid(alliance));
  // The leader goes first so that their base is preferred. The player is erased afterwards, which
  // also covers a player who is the leader: the next member with a base is used then.
  others.insert(others.begin(), LeaderOf(call, alliance));
  std::erase(others, call.Uid());
  World::Entity home;
  for (const std::int64_t uid : others) {
    if (!home) home = WorldShared::EntityUtils::GetHomeBase(search.world.Context(), uid);
  }
  // Both bases are needed: the other member's gives the place to search around, and the player's
  // own is passed to FindFreeHex too.
  if (!home || !search.base) return SendPosition(call, HexPos::Invalid);
  SendPosition(call, FindFreeHex(search.world, *search.base, home->pos.next));
}

// Replies with the nearest three targets of each kind that the player can beat. If there are none of a kind, lists
// stronger ones: the client shows how strong they are.
template <class Condition>
void SendNearestTargets(Call& call, const Condition& isWanted) {
  constexpr std::size_t kMaxPerKind = 3;
  Search search(call);
  const std::vector<SearchResult> targets = search.FindAllTargets();
  std::vector<SearchResult> found;
  // Appends up to three targets of one kind. The limit counts from the size before the call, since
  // `found` already holds the earlier kinds.
  const auto addNearest = [&](Kind kind, std::int64_t power) {  // returns false if there are none
    const std::size_t before = found.size();
    for (const SearchResult& target : targets) {
      if (found.size() == before + kMaxPerKind) break;
      if (target.targetType == kind && search.CanBeat(target, power) && isWanted(search, target))
        found.push_back(target);
    }
    return found.size() > before;
  };
  const std::int64_t power = Hux::Dot::Long("combatPower", call.data);
  for (int i = 0; i < static_cast<int>(Kind::Count); ++i) {
    const auto kind = static_cast<Kind>(i);
    // The second pass ignores the power and runs only if the first added nothing, so no target is
    // listed twice. With one beatable patrol and five stronger ones, only the beatable one is
    // listed.
    if (!addNearest(kind, power)) addNearest(kind, 0);
  }
  call.result = MakeResponse("FindTargetsResponse");
  call.result.Set("searchResults", engine::WriteRecord(found));
}

void FindTargets(Call& call) {
  const std::string item = Hux::Dot::String("itemId", call.data);
  SendNearestTargets(call, [&](Search& search, const SearchResult& target) { return search.HasGoods(target, item); });
}

// Everything except harvestables is a fight, including enemy armies that are harvesting.
void FindAllCombats(Call& call) {
  SendNearestTargets(call, [](Search&, const SearchResult& target) { return !IsToHarvest(target); });
}

// A new search command needs a row here and an overload of Matches, which FindTargetFor picks by
// the type of the command.
const Routes routes(
    {{"POST /world/findTargets/*", FindTargets},
     {"POST /world/findAllCombats/*", FindAllCombats},
     {"POST /world/cmd/FindItemCommand/*", FindTargetFor<WorldShared::FindItemCommand>},
     {"POST /world/cmd/FindAttackableCommand/*", FindTargetFor<WorldShared::FindAttackableCommand>},
     {"POST /world/cmd/FindStealableCommand/*", FindTargetFor<WorldShared::FindStealableCommand>},
     {"POST /world/cmd/FindHarvestableCommand/*", FindTargetFor<WorldShared::FindHarvestableCommand>},
     {"POST /world/cmd/FindHarvestableAtTierCommand/*", FindTargetFor<WorldShared::FindHarvestableAtTierCommand>},
     {"POST /world/cmd/FindHarvestableTypeCommand/*", FindTargetFor<WorldShared::FindHarvestableTypeCommand>},
     {"POST /world/cmd/FindNPCCommanderCommand/*", FindTargetFor<WorldShared::FindNPCCommanderCommand>},
     {"POST /world/cmd/FindOutpostCommanderCommand/*", FindTargetFor<WorldShared::FindOutpostCommanderCommand>},
     {"POST /world/cmd/FindOutpostOfLevelCommand/*", FindTargetFor<WorldShared::FindOutpostOfLevelCommand>},
     {"POST /world/cmd/FindHexNearAllianceLeaderCommand/*", FindHexNearLeader}});

}  // namespace
}  // namespace standins
