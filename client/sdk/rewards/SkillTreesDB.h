#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/sdk/goods/RedeemerItem.h"
#include "engine/core/Json.h"
#include "engine/core/Math.h"

namespace Hux::Zentro {

class SkillTreesDB;

// A node's level that another level requires.
struct STNodeLevelRef {
  std::string nodeId;
  std::int32_t nodeLevel = 0;

  explicit STNodeLevelRef(const engine::Json& data);
  bool IsValid() const { return true; }
};

// A category of skill trees.
struct SkillTreeClass {
  enum class Status { Unknown, Enabled, Disabled, ComingSoon };

  std::string id;
  std::string localizedName, localizedDescription;
  Status status{};

  explicit SkillTreeClass(const engine::Json& data);
};

// A level of a node. The player pays to unlock it, and later to activate it, which grants its rewards. Some levels
// require others to be active first. Required levels are looked up in the given SkillTreesDB, by default the player's.
struct SkillTreeNodeLevel {
  struct ReqClassSpend {
    std::string classId;
    std::int32_t spend = 0;  // minimum skill points spent in all trees of that class

    explicit ReqClassSpend(const engine::Json& data);
    bool IsValid() const { return true; }
  };

  std::string nodeId;
  std::string localizedDescription;
  std::int32_t nodeLevel = 0;  // starts at 1
  std::int32_t reqLevel = 0;
  std::vector<RedeemerItem> unlockCost;
  std::vector<RedeemerItem> cost;  // cost of activating the level
  std::vector<RedeemerItem> grants, unGrants;
  std::vector<STNodeLevelRef> reqNodes;
  std::vector<ReqClassSpend> reqClassSpend;
  std::int32_t duration = 0;  // in seconds
  std::int32_t buildingLevel = 0;
  std::int32_t chaseScore = 0;
  bool allReqsRequired = true;  // false: any one of reqNodes is enough
  bool unlocked = false, active = false;

  explicit SkillTreeNodeLevel(const engine::Json& data);
  bool IsValid() const { return true; }
  std::string ToString() const;

  // Whether this level can't be activated yet because required levels are inactive. Levels that don't exist count as
  // inactive.
  bool IsMissingRequiredNodeLevels() const;
  bool IsMissingRequiredNodeLevels(const SkillTreesDB& db) const;
  // Returns the required levels that exist, but are inactive.
  std::vector<const SkillTreeNodeLevel*> MissingRequiredNodeLevels() const;
  bool IsAvailableToActivate() const { return unlocked && !IsMissingRequiredNodeLevels(); }
  bool RequiredClassSpendMet(const SkillTreesDB& db) const;
};

struct SkillTreeNode {
  enum class Type { None, Offense, Defense, Utility, Fortune, Intel };
  enum class Status { Unknown, Enabled, Disabled, ComingSoon };

  std::string id;
  Type type{};
  Status status{};
  std::string localizedName, localizedDescription;
  std::string frame, icon;
  std::vector<SkillTreeNodeLevel> levels;

  explicit SkillTreeNode(const engine::Json& data);

  const SkillTreeNodeLevel* GetLevel(std::int32_t level) const;  // null if there is none
  const SkillTreeNodeLevel* GetHighestActiveLevel() const;       // null if none is active
};

struct SkillTreeLayoutTile {
  bool walkable = false, disableDiagonal = false;
  std::string nodeId;  // empty: no node

  SkillTreeLayoutTile() = default;
  explicit SkillTreeLayoutTile(const engine::Json& data);
};

// The positions of a tree's nodes.
struct SkillTreeLayoutData {
  engine::Vector2 gridDimensions{};                    // columns and rows; never larger than `grid`
  std::vector<std::vector<SkillTreeLayoutTile>> grid;  // column by column; a column may lack its last rows

  SkillTreeLayoutData() = default;
  explicit SkillTreeLayoutData(const engine::Json& data);
};

struct SkillTree {
  std::string id, classId;
  std::string localizedName, localizedDescription;
  SkillTreeLayoutData layoutData;
  std::shared_ptr<SkillTreeClass> treeClass;  // null if there is no such class
  std::vector<std::shared_ptr<SkillTreeNode>> nodes;
  std::int32_t spInvestment = 0;  // skill points that the player has spent on it
  std::int32_t specVersion = -1;
  std::vector<RedeemerItem> respecCost, alternateRespecCost;  // costs of resetting the tree

  SkillTree(const SkillTreesDB& db, const engine::Json& data);
};

// All skill trees and the player's progress in them. Nodes that callers hold are updated until the session ends.
// Lookups return null if there is no match.
class SkillTreesDB {
 public:
  using BuffCounts = std::map<std::string, std::int32_t, std::less<>>;  // by buff ID

  std::vector<std::shared_ptr<SkillTree>> skillTrees;
  std::vector<std::shared_ptr<SkillTreeNode>> nodes;
  std::vector<std::shared_ptr<SkillTreeClass>> classes;

  void AddSkillTrees(const engine::Json& data);
  // Levels that `progression` omits become locked and inactive.
  void FullProgressionUpdate(const engine::Json& progression);
  void RespecCostUpdate(const engine::Json& respecCosts);
  void Clear();

  // ---- Lookup
  std::shared_ptr<SkillTree> GetSkillTree(std::string_view treeId) const;
  std::shared_ptr<SkillTreeNode> GetNodeDetails(std::string_view nodeId) const;
  std::shared_ptr<SkillTreeClass> GetSkillTreeClass(std::string_view classId) const;
  const SkillTreeNodeLevel* GetNodeLevelDetails(std::string_view nodeId, std::int32_t level) const;

  void SetNodeLevelActive(std::string_view nodeId, std::int32_t level, bool active);
  void SetNodeLevelUnlocked(std::string_view nodeId, std::int32_t level, bool unlocked);

  std::vector<std::shared_ptr<SkillTree>> GetTreesInClass(std::string_view classId) const;
  std::int32_t GetSPInvestmentForClass(std::string_view classId) const;

  // Returns how many of each buff a node grants, minus the buffs that it removes. Includes the node's levels up to
  // `level`, by default up to the highest active one.
  BuffCounts GetActiveBuffCountsForNode(std::string_view nodeId) const;
  BuffCounts GetActiveBuffCountsAtLevel(std::string_view nodeId, std::int32_t level) const;

 private:
  SkillTreeNodeLevel* FindLevel(std::string_view nodeId, std::int32_t level) const;
};

}  // namespace Hux::Zentro
