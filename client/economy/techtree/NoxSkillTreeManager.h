#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/sdk/hub/SubSystem.h"

namespace Hux::Zentro {
struct SkillTree;
struct SkillTreeNode;
class SkillTreesDB;
}  // namespace Hux::Zentro

// The research that runs, from the moment when it was paid for until the player puts it to use.
struct SkillTreeFinalizeTimer {
  std::string treeId, nodeId;
  std::int32_t level = -1;
  std::int32_t ts = -1;  // when it began, in seconds
};

// Runs the player's research: one at a time, in all trees. The trees themselves, and what he has learned, are with the
// SkillTreesManager.
class NoxSkillTreeManager : public Hux::Zentro::SubSystem {
 public:
  // What went wrong, as the player may read it, or nothing, and the trees; null with an error.
  using TreeCallback = Hux::Action<const std::string&, const Hux::Zentro::SkillTreesDB*>;
  using ResultCallback = Hux::Action<const std::string&>;
  using NodeEvent = Hux::Action<const std::string&>;  // the node's id

  NoxSkillTreeManager();  // throws for a second one
  ~NoxSkillTreeManager() override;
  static NoxSkillTreeManager* Instance();  // null while there is no hub

  // The backend has answered to one of these requests, or refused it: look anew.
  NodeEvent OnNodeUnlocked;   // a research was begun
  NodeEvent OnNodeUpdated;    // it was shortened
  NodeEvent OnNodeRushed;     // nothing is left of it
  NodeEvent OnNodeFinalized;  // it was put to use

  // ---- What runs
  bool HasAnyFinalizing() const { return m_finalizeTimer.has_value(); }
  std::string GetCurrentFinalizingTreeId() const;  // empty when nothing does
  std::string GetCurrentFinalizingNodeId() const;
  std::int32_t GetCurrentFinalizingLevel() const;      // 0 when nothing does
  std::int32_t GetCurrentFinalizingTimestamp() const;  // when it began; throws when nothing runs
  bool GetIsCurrentlyFinalizing(std::string_view nodeId) const;
  bool IsNodeLevelFinalizing(std::string_view nodeId, std::int32_t level) const;
  // In seconds, by the player's present buffs; -1: that level is not being researched.
  std::int32_t GetNodeLevelTimeRemaining(std::string_view nodeId, std::int32_t level) const;
  bool IsNodeLevelFinalizable(std::string_view nodeId, std::int32_t level) const;
  std::int32_t GetFinalizeTimeRemaining() const;
  bool HasSkillTrees() const;
  bool HasResearchReady() const;  // it waits for the player

  // ---- What the player does. With the trees at hand the first one calls back at once.
  void RequestGetSkillTree(TreeCallback callback);
  // `buyMissingSC`: premium currency makes up for missing coins.
  void UnlockNodeLevel(const std::string& treeId, const std::string& nodeId, std::int32_t level, bool buyMissingSC,
                       TreeCallback callback);
  void FinalizeNode(const Hux::Zentro::SkillTree& tree, const Hux::Zentro::SkillTreeNode& node, TreeCallback callback);
  void FinalizeSelectedNode(TreeCallback callback);  // whichever it is
  void RushComplete(const std::string& treeId, const std::string& nodeId, ResultCallback callback);
  void ReduceFinalizeDurationWithItem(const std::string& nodeId, const std::string& itemId, bool needsBuy,
                                      TreeCallback callback);
  void ActivateSpecialization(const std::string& treeId, const std::string& faction, TreeCallback callback);
  void ActivateSpecializationPost(const std::string& treeId, const std::string& faction, OnAnswer callback);

  // ---- For the hub
  void Initialize(const Hux::Zentro::Config&) override {}
  void Connect() override;
  void Disconnect(bool isLogout) override;

 private:
  void Sync();
  void UpdateSkillTimer(const Json& table);
  void Post(const std::string& path, const Json& data, OnAnswer onAnswer);
  void HandleResponse(const std::string& error, const Json& result, const TreeCallback& callback);
  void Finalize(const std::string& treeId, const std::string& nodeId, TreeCallback callback);
  std::string WhyNotShortened(const std::string& nodeId) const;  // empty: it can be
  void OnSkillTrees(const std::string& error, const Hux::Zentro::SkillTreesDB* db);

  std::optional<SkillTreeFinalizeTimer> m_finalizeTimer;
  bool m_skillTreeRequested = false;
  std::vector<TreeCallback> m_getSkillTreesCallbacks;  // that wait for the trees
};
