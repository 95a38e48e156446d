/*
 * Generates the map of islands for one squad from a plan and the difficulty's rules. It first
 * places the islands row by row, from the landing place upwards, and links each to the row below,
 * then gives them types, adds the masters' row on top, and finally fills the islands with enemies
 * and rewards. A single random generator, seeded from the map's id, passes through all these
 * steps. The same id and inputs therefore give the same map, and adding, removing or moving a draw
 * changes what comes after it.
 */
#include "standins/backend/routes/InstanceMaps.h"

#include <algorithm>

#include "client/core/runtime/Time.h"
#include "client/kernel/HashUtils.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/RandomMC.h"
#include "client/rules/data/UnitRows.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/CommonUtils.h"
#include "client/rules/world/HexUtils.h"
#include "engine/core/Class.h"
#include "engine/core/Enum.h"
#include "engine/core/Find.h"
#include "engine/core/PickWeighted.h"

namespace standins {
namespace {

using AvE::InstanceData;
using AvE::NodeData;
using AvE::NodeStatus;
using AvE::NodeType;
using AvE::RewardType;
using engine::Json;
using WorldShared::HexUtils;

// The tiers go from 1 to this number, from the bottom rows to the top ones.
constexpr int kTierCount = 3;

// The upper limit of Range is exclusive, so the + 1 makes the last index itself a possible pick.
void Shuffle(auto& items, RandomMC& random) {
  WorldShared::CommonUtils::Shuffle(items,
                                    [&](auto last) { return random.Range(0, static_cast<std::int32_t>(last) + 1); });
}

// Draws a row at random, by weight. Returns null if there are no rows.
template <class Row>
const Row* PickByWeight(const std::vector<const Row*>& rows, RandomMC& random) {
  // Falls back to the last row if there are rows but the draw hits none of them. The random number
  // is drawn even if there are no rows.
  const Row* row = engine::PickWeighted(rows, random.Next(), &Row::weight);
  return row || rows.empty() ? row : rows.back();
}

// ---- Positions of islands

// How many islands a row can have.
struct RowSizes {
  int min, max;
  // Returns how many islands fit into `rows` rows above one with `rowSize` islands. Each island has a link to the row
  // below, so a row has at most one island more than the row below it.
  int MaxIslandsAbove(int rowSize, int rows) const {
    // Example: with a maximum of 4, three rows above a row of 2 hold at most 3 + 4 + 4 = 11
    // islands.
    int sum = 0;
    for (; rows > 0; --rows) {
      rowSize = std::min(rowSize + 1, max);
      sum += rowSize;
    }
    return sum;
  }
};

// Chooses the sizes from the bottom row upwards. Example: 5 islands in 3 rows with sizes from 2 to
// 4 give {2, 3}. The first row can't exceed 2, one more than the landing place. In the second row,
// 2 would leave a single island, which is below the minimum, so it takes all 3.
std::vector<int> RandomRowSizes(const RowSizes& sizes, int islands, int rows, RandomMC& random) {
  std::vector<int> rowSizes;
  int size = 1;  // of the previous row
  for (; islands > 0 && rows > 0; islands -= size) {
    --rows;
    // Three limits apply: one more than the row below, the plan's maximum, and the number of
    // islands left.
    const int maxSize = std::min({size + 1, sizes.max, islands});
    std::vector<int> fittingSizes;  // sizes that leave enough room for the other islands
    for (int candidate = std::min(sizes.min, maxSize); candidate <= maxSize; ++candidate) {
      const int rest = islands - candidate;
      const bool hasRoomAbove = rest <= sizes.MaxIslandsAbove(candidate, rows);
      if (hasRoomAbove && (rest == 0 || rest >= sizes.min)) fittingSizes.push_back(candidate);
    }
    // If no size fits, the largest possible one places as many islands as it can. Islands that are
    // left when the rows run out are dropped.
    size = fittingSizes.empty() ? maxSize : fittingSizes[random.Range(0, std::ssize(fittingSizes))];
    rowSizes.push_back(size);
  }
  return rowSizes;
}

void Link(NodeData& from, NodeData& to, HexDir direction) {
  // Each direction has its own bit. Both ends are set, so that a link can be followed from either
  // island.
  from.adjMask |= 1 << static_cast<int>(direction);
  to.adjMask |= 1 << static_cast<int>(HexUtils::Inverse(direction));
}

void AddIsland(InstanceData& map, HexPos pos, int tier) {
  NodeData& island = map.nodes.emplace_back();
  // The id equals the index in map.nodes, which ChooseTypes uses to tell how far up an island is.
  // Islands may only be appended, never reordered.
  island.nodeId = static_cast<std::int32_t>(map.nodes.size()) - 1;
  island.pos = pos;
  island.tier = tier;
}

// Adds a row of `size` islands above the last row, whose first island has the index `below`. Each new island touches
// the last row. The outermost ring of hexes stays free.
void AddRow(InstanceData& map, std::size_t below, int size, int tier, RandomMC& random) {
  std::vector<HexPos> hexes;
  // Collects the free hexes before adding anything, because new islands go into the same list that
  // this loop walks through.
  for (std::size_t i = below; i < map.nodes.size(); ++i) {
    for (const HexDir direction : {HexDir::NorthWest, HexDir::NorthEast}) {
      const HexPos hex = HexUtils::GetHexCorner(map.nodes[i].pos, direction);
      const bool isInside = hex.q > 0 && hex.r > 0 && hex.q < map.mapWidth - 1 && hex.r < map.mapHeight - 1;
      // Two neighbouring islands share a hex above them, which must be offered only once.
      if (isInside && !engine::Contains(hexes, hex)) hexes.push_back(hex);
    }
  }
  Shuffle(hexes, random);
  // If there are fewer hexes than islands wanted, the row gets shorter.
  hexes.resize(std::min(hexes.size(), static_cast<std::size_t>(size)));
  for (const HexPos hex : hexes) {
    AddIsland(map, hex, tier);
    // The random order decides which of the two islands below is linked for certain.
    std::vector<HexDir> directions = {HexDir::SouthWest, HexDir::SouthEast};
    Shuffle(directions, random);
    for (const HexDir direction : directions) {
      NodeData* islandBelow = map.NodeAt(HexUtils::GetHexCorner(hex, direction));
      // Looked up after AddIsland, because appending to map.nodes can move its elements and make
      // older references invalid.
      NodeData& island = map.nodes.back();
      // The first island found below is always linked, since the mask is still 0. A second one is
      // linked half of the time. Each hex lies above an existing island, so no new island stays
      // unconnected.
      if (islandBelow && (island.adjMask == 0 || random.Next() < 0.5f)) Link(island, *islandBelow, direction);
    }
  }
}

// ---- Contents of islands

// Where on the map a type of island can be: 0 is the bottom, 1 the top. All other islands are camps. The first two rows
// contain only fights, so that everybody finds one.
struct TypeRange {
  NodeType type;
  float from, to;
};
// The order counts: types further up choose first, and later ones get only the islands that are
// still camps.
constexpr TypeRange kTypeRanges[] = {{NodeType::MiniBoss, 0.6f, 1},
                                     {NodeType::Tower, 0.25f, 0.75f},
                                     {NodeType::SupplyCrate, 0.2f, 1},
                                     {NodeType::CombatPathReveal, 0.1f, 0.8f}};

void ChooseTypes(InstanceData& map, const Json& counts, RandomMC& random) {  // the first island is the landing place
  const auto size = static_cast<float>(map.nodes.size());
  for (NodeData& island : map.nodes) island.type = NodeType::Combat;
  map.nodes.front().type = NodeType::Start;
  for (const TypeRange& range : kTypeRanges) {
    std::vector<NodeData*> freeIslands;
    for (NodeData& island : map.nodes) {
      // Example: with 20 islands, a Tower can get the ids 5 to 15, which are 0.25 to 0.75 of the
      // way.
      const float progress = static_cast<float>(island.nodeId) / size;
      if (island.type == NodeType::Combat && progress >= range.from && progress <= range.to)
        freeIslands.push_back(&island);
    }
    Shuffle(freeIslands, random);
    // If the range has fewer free islands than the plan asks for, the type appears less often, and
    // nothing is moved elsewhere.
    freeIslands.resize(
        std::min(freeIslands.size(), static_cast<std::size_t>(counts[engine::EnumName(range.type)].Integer())));
    for (NodeData* island : freeIslands) island->type = range.type;
  }
}

// Holds only references to the plan, the rules and the generator, so it must not outlive them. Its
// methods are const, but they still advance the shared generator.
struct IslandFiller {
  const Json& plan;
  const AvERules::Difficulty& difficulty;
  std::string_view faction;
  RandomMC& random;

  std::vector<AvE::RewardData> MakeRewards(const NodeData& island) const;
  AvE::RewardData RandomCrate() const;
  std::vector<const AvENPCConfig*> FindEnemies(auto&& fits) const;
  void AddEnemy(NodeData& island, const AvENPCConfig* row) const;
  void AddContents(NodeData& island) const;
};

// Returns the rewards that the plan lists for the type of island. The difficulty decides how large they are.
std::vector<AvE::RewardData> IslandFiller::MakeRewards(const NodeData& island) const {
  auto rewards = engine::ReadRecord<std::vector<AvE::RewardData>>(plan["rewards"][engine::EnumName(island.type)],
                                                                  "the rewards of an island");
  for (AvE::RewardData& reward : rewards) {
    // Tiers start at 1 and the table at 0. A tier of 0 would wrap around to a huge index, which
    // the size check below rejects like any other tier outside the table.
    const auto tier = static_cast<std::size_t>(island.tier - 1);
    if (reward.type == RewardType::TroopBuffs) {
      // Each such reward draws its own troop and level gain. If no troop fits the faction, the id
      // from the plan stays.
      std::vector<std::string> troops = UpgradableTroops(difficulty, faction);
      Shuffle(troops, random);
      if (!troops.empty()) reward.id = troops.front();
      reward.value = static_cast<float>(RandomLevelGain(difficulty, island.tier, random));
    } else if (reward.type == RewardType::TeamBuff && island.type == NodeType::Tower) {
      // Towers give the same amount on each tier. For other islands the amount comes from the
      // table by tier, or from the plan if the table is too short.
      reward.value = static_cast<float>(difficulty.towerBuffAmount);
    } else if (reward.type == RewardType::TeamBuff && tier < difficulty.teamBuffAmount.size()) {
      reward.value = static_cast<float>(difficulty.teamBuffAmount[tier]);
    }
  }
  return rewards;
}

AvE::RewardData IslandFiller::RandomCrate() const {
  std::vector<const AvE::SupplyCrateConfig*> drops;
  for (const AvE::SupplyCrateConfig& drop : difficulty.crateDrops) drops.push_back(&drop);
  const AvE::SupplyCrateConfig* drop = PickByWeight(drops, random);
  // A difficulty without crate drops gives action points. The type selects the plan's entry and is
  // then written into the reward, whatever the entry says.
  const RewardType type = drop ? drop->type : RewardType::ActionPoints;
  auto reward = engine::ReadRecord<AvE::RewardData>(plan["crates"][engine::EnumName(type)], "what crates hold");
  reward.type = type;
  return reward;
}

// Returns the enemies of the other side for which `fits` is true.
std::vector<const AvENPCConfig*> IslandFiller::FindEnemies(auto&& fits) const {
  // Collects pointers into the world rules, not copies. Rows whose commander is unknown are left
  // out, because their side can't be told.
  std::vector<const AvENPCConfig*> rows;
  for (const auto& [id, row] : WorldRulesFacade::Instance().worldRules->AvENPCs) {
    const CommanderConfig* leader = WorldRulesFacade::Instance().GetCommanderConfig(row.commanderId);
    const bool isOther = leader && WorldShared::CombatUtils::FixFaction(leader->faction) != faction;
    if (row.aveId == difficulty.aveId && isOther && fits(row)) rows.push_back(&row);
  }
  return rows;
}

void IslandFiller::AddEnemy(NodeData& island, const AvENPCConfig* row) const {
  // No row fits the island, so it stays without this enemy.
  if (!row) return;
  AvE::NPCData& enemy = island.npcData.emplace_back();
  enemy.npcId = row->id;
  enemy.commanderHealth = 1;
  // Only mini bosses carry rewards of their own, drawn anew for each enemy. Masters have theirs on
  // the island instead.
  if (island.type == NodeType::MiniBoss) enemy.rewardData = MakeRewards(island);
}

void IslandFiller::AddContents(NodeData& island) const {
  // The inner function copies the profile, because it is used after the outer one has returned.
  const auto hasProfile = [](std::string profile) {
    return [profile](const AvENPCConfig& row) { return row.profileId == profile; };
  };
  if (island.IsNormalCombat())
    AddEnemy(island, PickByWeight(FindEnemies(hasProfile("camp_" + std::to_string(island.tier))), random));
  if (island.type == NodeType::MiniBoss) {
    // Adds several enemies to one island, one if the plan gives no number. They may repeat, since
    // each draw uses the full list.
    for (std::int64_t i = 0; i < plan["map"]["stack"].Integer(1); ++i)
      AddEnemy(island, PickByWeight(FindEnemies(hasProfile("stack")), random));
  }
  if (island.type == NodeType::SupplyCrate) island.rewardData = {RandomCrate()};
  // The enemies of bosses have been added by AddMasters before, so only the rewards are missing
  // here.
  if (island.type == NodeType::Boss || island.type == NodeType::Tower) island.rewardData = MakeRewards(island);
}

// Adds the masters that the squad's side fights, in the order in which screens list them.
void AddMasters(InstanceData& map, std::size_t below, const AvERules::Kind& kind, const IslandFiller& filler) {
  // A faction without a list gets a count of 0, so AddRow adds nothing and the loop below does not
  // run.
  const std::vector<std::string>* masters = kind.type->eliteCommanderIds.Find(filler.faction);
  const int count = masters ? std::min(filler.difficulty.maxElites, static_cast<int>(masters->size())) : 0;
  const std::size_t first = map.nodes.size();
  AddRow(map, below, count, kTierCount, filler.random);
  for (std::size_t i = first; i < map.nodes.size(); ++i) {
    // The position in the new row is the index in the list. AddRow may place fewer islands than
    // asked, and then the masters at the end of the list are left out.
    const std::string& commander = (*masters)[i - first];
    map.nodes[i].type = NodeType::Boss;
    const auto leads = [&](const AvENPCConfig& row) { return row.commanderId == commander; };
    filler.AddEnemy(map.nodes[i], PickByWeight(filler.FindEnemies(leads), filler.random));
  }
}

InstanceData::Extents ExtentsOf(const InstanceData& map) {
  // Starts from the first island, so the map must have one. Starting from 0 would stretch the
  // extents to the corner of the map.
  InstanceData::Extents extents{map.nodes.front().pos, map.nodes.front().pos};
  for (const NodeData& island : map.nodes) {
    extents.min = {std::min(extents.min.q, island.pos.q), std::min(extents.min.r, island.pos.r)};
    extents.max = {std::max(extents.max.q, island.pos.q), std::max(extents.max.r, island.pos.r)};
  }
  return extents;
}

}  // namespace

// Keeps the order of the difficulty's list, and leaves out ids that have no unit or belong to the
// other faction.
std::vector<std::string> UpgradableTroops(const AvERules::Difficulty& difficulty, std::string_view faction) {
  std::vector<std::string> troops;
  std::ranges::copy_if(difficulty.userBuffs, std::back_inserter(troops), [&](const std::string& id) {
    const UnitConfig* unit = RulesFacade::Instance().GetUnitConfig(id);
    return unit && unit->faction == faction;
  });
  return troops;
}

std::int32_t RandomLevelGain(const AvERules::Difficulty& difficulty, std::int32_t tier, RandomMC& random) {
  const auto index = static_cast<std::size_t>(tier - 1);
  // Also catches a tier of 0, which wraps around to a huge index. The gain is then 1.
  if (index >= difficulty.buffAmountByTier.size()) return 1;
  const auto& levels = difficulty.buffAmountByTier[index];
  // The + 1 makes the maximum itself possible: 1 to 3 gives 1, 2 or 3. If the maximum is below the
  // minimum, the minimum is the only result.
  return random.Range(levels.min, std::max(levels.min, levels.max) + 1);
}

AvE::InstanceData MakeIslandMap(const Json& plan, const AvERules::Kind& kind, std::string_view faction,
                                const AvE::AvEData& run, const std::string& id) {
  // The hash of the id is the only source of randomness here.
  RandomMC random(WylCommon::HashUtils::sGenHash(id));
  const Json &mapPlan = plan["map"], &counts = mapPlan["islands"];
  InstanceData map;
  map._id = id;
  map.aveId = run.aveId;
  map.aveConfigId = run.aveConfigId;
  map.startTS = run.startTS;
  map.endTS = run.endTS;
  map.purchaseRefreshTS = run.startTS + Hux::Time::kSecondsPerDay;
  map.mapWidth = static_cast<std::int32_t>(mapPlan["width"].Integer());
  map.mapHeight = static_cast<std::int32_t>(mapPlan["height"].Integer());

  // Adds up the counts of all types in the plan. The landing place and the masters come on top of
  // that.
  int islands = 0;
  for (const auto& [type, count] : counts.Members()) islands += static_cast<int>(count.Integer());
  const RowSizes sizes{static_cast<int>(mapPlan["row"][0].Integer(2)), static_cast<int>(mapPlan["row"][1].Integer(4))};
  AddIsland(map, {map.mapWidth / 2, 1}, 1);
  // The first row is built upon the landing place, which has index 0. The rows get the map's
  // height minus 4: the free ring at top and bottom, the landing row and the masters' row are
  // taken off. A height of 12 leaves 8.
  std::size_t below = 0;
  // Leaves the top row to the masters.
  const std::vector<int> rows = RandomRowSizes(sizes, islands, map.mapHeight - 4, random);
  for (std::size_t row = 0; row < rows.size(); ++row) {
    // The index of the first island that AddRow is about to append, and thus the start of the row
    // for the next round.
    const std::size_t next = map.nodes.size();
    // Spreads the tiers evenly over the rows. With 8 rows, the integer division gives tier 1 to
    // rows 0 to 2, tier 2 to rows 3 to 5, and tier 3 to rows 6 and 7.
    AddRow(map, below, rows[row], 1 + static_cast<int>(row * kTierCount / rows.size()), random);
    below = next;
  }
  // Has to run before the masters are added, because it resets each island to a camp and counts
  // progress by the number of islands.
  ChooseTypes(map, counts, random);
  const IslandFiller filler{plan, *kind.difficulty, faction, random};
  AddMasters(map, below, kind, filler);
  // Needs the final types and tiers, since they decide what an island holds.
  for (NodeData& island : map.nodes) filler.AddContents(island);
  map.extents = ExtentsOf(map);

  for (NodeData& island : map.nodes) {  // lighthouses are visible from the start
    if (island.type != NodeType::Tower) continue;
    island.status = NodeStatus::Revealed;
    island.revealedTS = run.startTS;
  }
  constexpr std::int32_t kSecondsBeforeStart = 2;  // so that clients don't show the initial state as news
  // Comes last, so that clearing the landing place works on a map whose islands, links and
  // contents are complete.
  AvERules::MarkCleared(BalanceDataFacade::Instance().ave(), map, map.nodes.front(), run.startTS - kSecondsBeforeStart);
  return map;
}

}  // namespace standins
