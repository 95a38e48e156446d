#pragma once

#include <cstdint>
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

// A level of a node that another one needs.
struct STNodeLevelRef {
  std::string nodeId;
  std::int32_t nodeLevel = 0;

  explicit STNodeLevelRef(const engine::Json& data);
  bool IsValid() const { return true; }
};

// A kind of trees.
struct SkillTreeClass {
  enum class Status { Unknown, Enabled, Disabled, ComingSoon };

  std::string id;
  std::string localizedName, localizedDescription;
  Status status{};

  explicit SkillTreeClass(const engine::Json& data);
};

// A step of a node. It is paid for, which unlocks it; some time later it is active, and its grants are the player's.
struct SkillTreeNodeLevel {
  struct ReqClassSpend {
    std::string classId;
    std::int32_t spend = 0;  // of skill points, in all trees of that class

    explicit ReqClassSpend(const engine::Json& data);
    bool IsValid() const { return true; }
  };

  std::string nodeId;
  std::string localizedDescription;
  std::int32_t nodeLevel = 0;  // from 1 on
  std::int32_t reqLevel = 0;
  std::vector<RedeemerItem> unlockCost;  // to begin with it
  std::vector<RedeemerItem> cost;        // once it is unlocked
  std::vector<RedeemerItem> grants, unGrants;
  std::vector<STNodeLevelRef> reqNodes;
  std::vector<ReqClassSpend> reqClassSpend;
  std::int32_t duration = 0;  // in seconds
  std::int32_t buildingLevel = 0;
  std::int32_t chaseScore = 0;
  bool allReqsRequired = true;  // else any of reqNodes will do
  bool unlocked = false, active = false;

  explicit SkillTreeNodeLevel(const engine::Json& data);
  bool IsValid() const { return true; }
  std::string ToString() const;

  // Other levels that it needs: those of the SkillTreesManager, or of `db`. What there is not is never active.
  bool IsMissingRequiredNodeLevels() const;
  bool IsMissingRequiredNodeLevels(const SkillTreesDB& db) const;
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

  const SkillTreeNodeLevel* GetLevel(std::int32_t level) const;  // or null
  const SkillTreeNodeLevel* GetHighestActiveLevel() const;       // null when none is
};

struct SkillTreeLayoutTile {
  bool walkable = false, disableDiagonal = false;
  std::string nodeId;  // empty: nothing is there

  SkillTreeLayoutTile() = default;
  explicit SkillTreeLayoutTile(const engine::Json& data);
};

// Where the nodes of a tree stand.
struct SkillTreeLayoutData {
  engine::Vector2 gridDimensions{};                    // columns and rows, and never more than there are
  std::vector<std::vector<SkillTreeLayoutTile>> grid;  // by columns; the last rows of one may be missing

  SkillTreeLayoutData() = default;
  explicit SkillTreeLayoutData(const engine::Json& data);
};

struct SkillTree {
  std::string id, classId;
  std::string localizedName, localizedDescription;
  SkillTreeLayoutData layoutData;
  std::shared_ptr<SkillTreeClass> treeClass;  // null when there is no such class
  std::vector<std::shared_ptr<SkillTreeNode>> nodes;
  std::int32_t spInvestment = 0;  // skill points that the player has spent on it
  std::int32_t specVersion = -1;
  std::vector<RedeemerItem> respecCost, alternateRespecCost;  // to begin it anew

  SkillTree(const SkillTreesDB& db, const engine::Json& data);
};

// All trees, and how far the player has come in them. Trees and nodes that somebody holds follow what he does, until
// the session ends.
class SkillTreesDB {
 public:
  using BuffCounts = std::map<std::string, std::int32_t, std::less<>>;  // by the ids of buffs

  std::vector<std::shared_ptr<SkillTree>> skillTrees;
  std::vector<std::shared_ptr<SkillTreeNode>> nodes;
  std::vector<std::shared_ptr<SkillTreeClass>> classes;

  void AddSkillTrees(const engine::Json& data);
  // What it does not name is neither unlocked nor active.
  void FullProgressionUpdate(const engine::Json& progression);
  void RespecCostUpdate(const engine::Json& respecCosts);
  void Clear();

  // ---- Null for what there is not
  std::shared_ptr<SkillTree> GetSkillTree(std::string_view treeId) const;
  std::shared_ptr<SkillTreeNode> GetNodeDetails(std::string_view nodeId) const;
  std::shared_ptr<SkillTreeClass> GetSkillTreeClass(std::string_view classId) const;
  const SkillTreeNodeLevel* GetNodeLevelDetails(std::string_view nodeId, std::int32_t level) const;

  void SetNodeLevelActive(std::string_view nodeId, std::int32_t level, bool active);
  void SetNodeLevelUnlocked(std::string_view nodeId, std::int32_t level, bool unlocked);

  std::vector<std::shared_ptr<SkillTree>> GetTreesInClass(std::string_view classId) const;
  std::int32_t GetSPInvestmentForClass(std::string_view classId) const;

  // How many of each buff all levels up to one give, less what they take back.
  BuffCounts GetActiveBuffCountsForNode(std::string_view nodeId) const;  // up to the highest that is active
  BuffCounts GetActiveBuffCountsAtLevel(std::string_view nodeId, std::int32_t level) const;

 private:
  SkillTreeNodeLevel* FindLevel(std::string_view nodeId, std::int32_t level) const;
};

}  // namespace Hux::Zentro
