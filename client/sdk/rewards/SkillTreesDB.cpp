/*
 * Holds the skill trees with their classes, nodes and levels, and answers questions about
 * requirements, investment and buffs. AddSkillTrees builds the records from JSON, then applies the
 * player's progress and the respec costs to them. Trees share their nodes with the database, so a
 * flag set on a level through either one is visible through both. The requirement checks look up
 * other levels by node and number, and treat a reference that leads nowhere as not active.
 */
#include "client/sdk/rewards/SkillTreesDB.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/core/runtime/Debug.h"
#include "client/sdk/rewards/SkillTreesManager.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Saturate.h"

namespace Hux::Zentro {
namespace {

using engine::Json;

// Reads a level's number, which older data has under a shorter name.
std::int32_t ReadLevel(const Json& data) {
  // The default of -1 marks a missing number, so a real level 0 is kept. Data with just "lvl": 3
  // gives 3.
  const std::int32_t level = Dot::Integer("level", data, -1);
  return level < 0 ? Dot::Integer("lvl", data) : level;
}

// Appends to `records` without clearing it; entries that aren't tables are skipped.
template <class Record>
void AddTables(const Json& list, std::vector<std::shared_ptr<Record>>& records) {
  for (const Json& item : list.Items()) {
    if (item.IsTable()) records.push_back(std::make_shared<Record>(item));
  }
}

template <class Record>
std::shared_ptr<Record> FindById(const std::vector<std::shared_ptr<Record>>& records, std::string_view id) {
  return engine::Find(records, id, [](const auto& record) -> const std::string& { return record->id; });
}

const SkillTreesDB& PlayersTrees() {
  // Callers get a reference, so the fallback must outlive the call. With this empty database, each
  // required level counts as missing.
  static const SkillTreesDB none;
  const SkillTreesManager* trees = SkillTreesManager::Instance();
  return trees ? trees->db : none;
}

// Returns the levels that `level` requires, in order; null for levels that don't exist.
std::vector<const SkillTreeNodeLevel*> FindRequired(const SkillTreeNodeLevel& level, const SkillTreesDB& db) {
  std::vector<const SkillTreeNodeLevel*> required;
  for (const STNodeLevelRef& needed : level.reqNodes) {
    // Null stays in the list, so that it has one entry per reference and
    // IsMissingRequiredNodeLevels can count invalid ones as unmet.
    required.push_back(db.GetNodeLevelDetails(needed.nodeId, needed.nodeLevel));
    if (required.back()) continue;
    engine::log::Error("SkillTreeManager: Invalid node level ref {} level {}", needed.nodeId, needed.nodeLevel);
  }
  return required;
}

}  // namespace

// ---- Records

STNodeLevelRef::STNodeLevelRef(const Json& data)
    : nodeId(Dot::String({"nodeId", "id"}, data)), nodeLevel(ReadLevel(data)) {}

SkillTreeClass::SkillTreeClass(const Json& data)
    : id(Dot::String("id", data)),
      localizedName(Dot::Loc("name", data)),
      localizedDescription(Dot::Loc("description", data)),
      status(Dot::Enum<Status>("status", data)) {}

SkillTreeNodeLevel::ReqClassSpend::ReqClassSpend(const Json& data)
    : classId(Dot::String("classId", data)), spend(Dot::Integer("value", data)) {}

SkillTreeNodeLevel::SkillTreeNodeLevel(const Json& data)
    : nodeId(Dot::String({"nodeId", "id"}, data)),
      localizedDescription(Dot::Loc("description", data)),
      nodeLevel(ReadLevel(data)),
      reqLevel(Dot::Integer("reqLvl", data)),
      unlockCost(Dot::List<RedeemerItem>("unlockCost", data)),
      cost(Dot::List<RedeemerItem>("cost", data)),
      grants(Dot::List<RedeemerItem>("grants", data)),
      unGrants(Dot::List<RedeemerItem>("ungrants", data)),
      reqNodes(Dot::List<STNodeLevelRef>("reqNodes", data)),
      reqClassSpend(Dot::List<ReqClassSpend>("reqClassSpend", data)),
      duration(Dot::Integer("duration", data)),
      buildingLevel(Dot::Integer("buildingLevel", data)),
      chaseScore(Dot::Integer("chaseScore", data)),
      allReqsRequired(Dot::Bool("allReqsRequired", data, /*defaultValue=*/true)) {}

std::string SkillTreeNodeLevel::ToString() const {
  const auto text = [](bool value) { return value ? "True" : "False"; };
  return fmt::format("NodeLevel - id: {} level: {} unlocked: {} active: {}", nodeId, nodeLevel, text(unlocked),
                     text(active));
}

bool SkillTreeNodeLevel::IsMissingRequiredNodeLevels() const { return IsMissingRequiredNodeLevels(PlayersTrees()); }

bool SkillTreeNodeLevel::IsMissingRequiredNodeLevels(const SkillTreesDB& db) const {
  // Needed for levels where one requirement is enough: none_of is true for an empty list, which
  // would report a missing level where none is required.
  if (reqNodes.empty()) return false;
  const auto isActive = [](const SkillTreeNodeLevel* level) { return level && level->active; };
  const auto required = FindRequired(*this, db);
  // With one active and one inactive level, the result is true if all are required, and false if
  // one is enough. An invalid reference therefore blocks the first kind for good, but not the
  // second.
  return allReqsRequired ? !std::ranges::all_of(required, isActive) : std::ranges::none_of(required, isActive);
}

std::vector<const SkillTreeNodeLevel*> SkillTreeNodeLevel::MissingRequiredNodeLevels() const {
  auto required = FindRequired(*this, PlayersTrees());
  // Leaves out invalid references, as there is no level to show for them. The list can thus be
  // empty while IsMissingRequiredNodeLevels is true. It also names inactive levels where one
  // active level already suffices.
  std::erase_if(required, [](const SkillTreeNodeLevel* level) { return !level || level->active; });
  return required;
}

bool SkillTreeNodeLevel::RequiredClassSpendMet(const SkillTreesDB& db) const {
  // Each class is checked on its own, against the sum over its trees. Without any such requirement
  // the result is true.
  return std::ranges::all_of(reqClassSpend, [&](const ReqClassSpend& required) {
    return db.GetSPInvestmentForClass(required.classId) >= required.spend;
  });
}

SkillTreeNode::SkillTreeNode(const Json& data)
    : id(Dot::String("id", data)),
      type(Dot::Enum<Type>("type", data)),
      status(Dot::Enum<Status>("status", data)),
      localizedName(Dot::Loc("name", data)),
      localizedDescription(Dot::Loc("description", data)),
      frame(Dot::String("frame", data)),
      icon(Dot::String("icon", data)),
      levels(Dot::List<SkillTreeNodeLevel>("levels", data)) {}

const SkillTreeNodeLevel* SkillTreeNode::GetLevel(std::int32_t level) const {
  return engine::Find(levels, level, &SkillTreeNodeLevel::nodeLevel);
}

const SkillTreeNodeLevel* SkillTreeNode::GetHighestActiveLevel() const {
  const SkillTreeNodeLevel* highestLevel = nullptr;
  for (const SkillTreeNodeLevel& level : levels) {
    // The levels need not be sorted, so all of them are compared by number.
    if (level.active && (!highestLevel || level.nodeLevel > highestLevel->nodeLevel)) highestLevel = &level;
  }
  return highestLevel;
}

SkillTreeLayoutTile::SkillTreeLayoutTile(const Json& data)
    : walkable(Dot::Bool("walkable", data)),
      disableDiagonal(Dot::Bool("toggleDiagonal", data)),
      nodeId(Dot::String("node", data)) {}

// The grid is a list of columns, each a list of tiles, so x selects the outer list and y the inner
// one. Columns can differ in length.
SkillTreeLayoutData::SkillTreeLayoutData(const Json& data) {
  std::size_t rows = 0;
  for (const Json& column : data["grid"].Items()) {
    grid.emplace_back();
    for (const Json& tile : column.Items()) grid.back().emplace_back(tile);
    rows = std::max(rows, grid.back().size());
  }
  const auto readClamped = [&](std::string_view path, std::size_t count) {
    // Limits the stated size to what the grid holds: with 3 columns, of which the longest has 5
    // tiles, a size of 10 by -1 becomes 3 by 0. A shorter column can still have fewer tiles than
    // y, so check its length before indexing.
    return static_cast<float>(std::clamp<std::int64_t>(Dot::Integer(path, data), 0, static_cast<std::int64_t>(count)));
  };
  gridDimensions = {readClamped("gridDimensions.x", grid.size()), readClamped("gridDimensions.y", rows)};
}

// Looks up its class and nodes in `db`, which must already contain them. The class lookup uses the
// member `classId`, which therefore has to be declared before `treeClass`.
SkillTree::SkillTree(const SkillTreesDB& db, const Json& data)
    : id(Dot::String("id", data)),
      classId(Dot::String("classId", data)),
      localizedName(Dot::Loc("name", data)),
      localizedDescription(Dot::Loc("description", data)),
      layoutData(data["layoutData"]),
      treeClass(db.GetSkillTreeClass(classId)),
      alternateRespecCost(Dot::List<RedeemerItem>("alternate_respec_cost", data)) {
  if (!data["layoutData"].IsTable()) engine::log::Warning("No layout data for skill tree {}", id);
  for (const std::string& nodeId : Dot::StringList("nodes", data)) {
    // Shares the node with the database instead of copying it. Ids without a node are skipped, so
    // `nodes` can be shorter than the list in the data.
    if (auto node = db.GetNodeDetails(nodeId)) nodes.push_back(std::move(node));
  }
}

// ---- Loading

// Keeps existing nodes and classes, so that callers who hold them see further progress.
void SkillTreesDB::AddSkillTrees(const Json& data) {
  // Data that isn't a table changes nothing; otherwise the old trees are dropped, even if no new
  // ones follow.
  if (!data.IsTable()) return;
  skillTrees.clear();
  // Classes and nodes have to be loaded before the trees, whose constructor looks them up.
  AddTables(data["treeClasses"], classes);
  AddTables(data["nodes"], nodes);
  for (const Json& tree : data["trees"].Items()) {
    if (!tree.IsTable()) continue;
    skillTrees.push_back(std::make_shared<SkillTree>(*this, tree));
    // A version of -1 means that the data has none for this tree.
    skillTrees.back()->specVersion = Dot::Integer(skillTrees.back()->id, data["force_spec"], -1);
  }
  // Comes after the trees are built, since progress and costs are written into them.
  if (data["progression"].IsTable()) FullProgressionUpdate(data["progression"]);
  if (data["respecCosts"].IsTable()) RespecCostUpdate(data["respecCosts"]);
}

// Overwrites the flags of all levels in the trees. A level that the data doesn't mention becomes
// inactive and locked, so partial data must not be passed here. Nodes that belong to no tree are
// left as they are.
void SkillTreesDB::FullProgressionUpdate(const Json& progression) {
  for (const auto& tree : skillTrees) {
    const Json& state = progression["treeStates"][tree->id];
    tree->spInvestment = Dot::Integer("investment.res.sp", state);
    for (const auto& node : tree->nodes) {
      const Json& activeLevels = state["nodes"][node->id];
      // Unlocked levels are stored per node for all trees together, while active ones are stored
      // within the state of each tree.
      const Json& unlockedLevels = progression["unlocked"][node->id]["levels"];
      for (SkillTreeNodeLevel& level : node->levels) {
        const std::string number = std::to_string(level.nodeLevel);
        // For level 3, the active flag is at "3.a" below the node, and the unlocked flag at "3".
        level.active = Dot::Bool(number + ".a", activeLevels);
        level.unlocked = Dot::Bool(number, unlockedLevels);
      }
    }
  }
}

void SkillTreesDB::RespecCostUpdate(const Json& respecCosts) {
  for (const auto& [treeId, cost] : respecCosts.Members()) {
    // Costs for unknown trees are ignored, and trees that aren't mentioned keep their previous
    // cost.
    if (const auto tree = GetSkillTree(treeId)) tree->respecCost = Dot::List<RedeemerItem>("", cost);
  }
}

// Callers who still hold a tree or node keep it alive, but it gets no further updates from here.
void SkillTreesDB::Clear() {
  skillTrees.clear();
  nodes.clear();
  classes.clear();
}

// ---- Looking up

std::shared_ptr<SkillTree> SkillTreesDB::GetSkillTree(std::string_view treeId) const {
  return FindById(skillTrees, treeId);
}
std::shared_ptr<SkillTreeNode> SkillTreesDB::GetNodeDetails(std::string_view nodeId) const {
  return FindById(nodes, nodeId);
}
std::shared_ptr<SkillTreeClass> SkillTreesDB::GetSkillTreeClass(std::string_view classId) const {
  return FindById(classes, classId);
}

const SkillTreeNodeLevel* SkillTreesDB::GetNodeLevelDetails(std::string_view nodeId, std::int32_t level) const {
  return FindLevel(nodeId, level);
}

SkillTreeNodeLevel* SkillTreesDB::FindLevel(std::string_view nodeId, std::int32_t level) const {
  const auto node = GetNodeDetails(nodeId);
  // The cast is valid because the node itself isn't const; it saves a second version of GetLevel.
  // The result stays usable after `node` goes out of scope, since `nodes` also owns the record,
  // but not beyond Clear unless someone else holds the node.
  return node ? const_cast<SkillTreeNodeLevel*>(node->GetLevel(level)) : nullptr;
}

void SkillTreesDB::SetNodeLevelActive(std::string_view nodeId, std::int32_t level, bool active) {
  // Sets just this flag: requirements are not checked, the investment isn't changed, and an
  // unknown node or level is ignored.
  if (SkillTreeNodeLevel* found = FindLevel(nodeId, level)) found->active = active;
}
void SkillTreesDB::SetNodeLevelUnlocked(std::string_view nodeId, std::int32_t level, bool unlocked) {
  if (SkillTreeNodeLevel* found = FindLevel(nodeId, level)) found->unlocked = unlocked;
}

std::vector<std::shared_ptr<SkillTree>> SkillTreesDB::GetTreesInClass(std::string_view classId) const {
  std::vector<std::shared_ptr<SkillTree>> trees;
  std::ranges::copy_if(skillTrees, std::back_inserter(trees),
                       [&](const auto& tree) { return tree->classId == classId; });
  return trees;
}

std::int32_t SkillTreesDB::GetSPInvestmentForClass(std::string_view classId) const {
  // Summed in 64 bits, because two trees with 2000000000 each would overflow 32 bits. The result
  // is then limited to 2147483647.
  std::int64_t sum = 0;
  for (const auto& tree : GetTreesInClass(classId)) sum += tree->spInvestment;
  return engine::Saturate<std::int32_t>(sum);
}

SkillTreesDB::BuffCounts SkillTreesDB::GetActiveBuffCountsForNode(std::string_view nodeId) const {
  const auto node = GetNodeDetails(nodeId);
  const SkillTreeNodeLevel* highestLevel = node ? node->GetHighestActiveLevel() : nullptr;
  // Without an active level there are no buffs. Otherwise the lower levels count too, whether or
  // not they are active themselves.
  return highestLevel ? GetActiveBuffCountsAtLevel(nodeId, highestLevel->nodeLevel) : BuffCounts();
}

// Adds up what levels 1 to `level` grant and takes away what they revoke. If level 1 grants 2 of a
// buff, and level 2 revokes those 2 and grants 5, level 2 gives 2 + 5 - 2 = 5. The active flags
// play no part, so this also works as a preview of a level not yet reached.
SkillTreesDB::BuffCounts SkillTreesDB::GetActiveBuffCountsAtLevel(std::string_view nodeId, std::int32_t level) const {
  BuffCounts counts;
  const auto node = GetNodeDetails(nodeId);
  if (!node) return counts;
  const auto addCounts = [&](const std::vector<RedeemerItem>& rewards, std::int32_t sign) {
    for (const RedeemerItem& reward : rewards) {
      // Rewards of other types are passed over. A buff that is granted and fully revoked stays in
      // the result with a count of 0.
      if (reward.Type == "buff") counts[reward.Data] += sign * reward.Quantity;
    }
  };
  for (const SkillTreeNodeLevel& each : node->levels) {
    // The last condition keeps a level number that occurs twice from being counted twice: only the
    // record that GetLevel returns for the number takes part.
    if (each.nodeLevel < 1 || each.nodeLevel > level || node->GetLevel(each.nodeLevel) != &each) continue;
    Debug::LogWarning("{0} {1} grants {2}", nodeId, level, each.grants.size());
    addCounts(each.grants, 1);
    addCounts(each.unGrants, -1);
  }
  return counts;
}

}  // namespace Hux::Zentro
