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

// The current research, from payment until the player activates it.
struct SkillTreeFinalizeTimer {
  std::string treeId, nodeId;
  std::int32_t level = -1;
  std::int32_t ts = -1;  // start time, in seconds
};

// Runs the player's research, one node at a time across all trees. SkillTreesManager holds the trees and what the
// player has learned.
class NoxSkillTreeManager : public Hux::Zentro::SubSystem {
 public:
  // Receives an error, which is empty on success, and the trees, which are null on error.
  using TreeCallback = Hux::Action<const std::string&, const Hux::Zentro::SkillTreesDB*>;
  using ResultCallback = Hux::Action<const std::string&>;
  using NodeEvent = Hux::Action<const std::string&>;  // the node's id

  NoxSkillTreeManager();  // throws if there is already an instance
  ~NoxSkillTreeManager() override;
  static NoxSkillTreeManager* Instance();  // null while there is no hub

  // Sent after the backend has answered one of the requests below, even with an error. Listeners should refresh.
  NodeEvent OnNodeUnlocked;   // research has started
  NodeEvent OnNodeUpdated;    // research was shortened
  NodeEvent OnNodeRushed;     // research was completed immediately
  NodeEvent OnNodeFinalized;  // research was activated

  // ---- Current research
  bool HasAnyFinalizing() const { return m_finalizeTimer.has_value(); }
  std::string GetCurrentFinalizingTreeId() const;  // empty if there is none
  std::string GetCurrentFinalizingNodeId() const;
  std::int32_t GetCurrentFinalizingLevel() const;      // 0 if there is none
  std::int32_t GetCurrentFinalizingTimestamp() const;  // start time; throws if there is none
  bool GetIsCurrentlyFinalizing(std::string_view nodeId) const;
  bool IsNodeLevelFinalizing(std::string_view nodeId, std::int32_t level) const;
  // Returns seconds, with the player's current buffs, or -1 if that level is not being researched.
  std::int32_t GetNodeLevelTimeRemaining(std::string_view nodeId, std::int32_t level) const;
  bool IsNodeLevelFinalizable(std::string_view nodeId, std::int32_t level) const;
  std::int32_t GetFinalizeTimeRemaining() const;
  bool HasSkillTrees() const;
  bool HasResearchReady() const;  // whether research is done and waits for the player to activate it

  // ---- Requests
  void RequestGetSkillTree(TreeCallback callback);  // calls back immediately if the trees are loaded
  // `buyMissingSC`: premium currency makes up for missing coins.
  void UnlockNodeLevel(const std::string& treeId, const std::string& nodeId, std::int32_t level, bool buyMissingSC,
                       TreeCallback callback);
  void FinalizeNode(const Hux::Zentro::SkillTree& tree, const Hux::Zentro::SkillTreeNode& node, TreeCallback callback);
  void FinalizeSelectedNode(TreeCallback callback);  // activates the current research
  void RushComplete(const std::string& treeId, const std::string& nodeId, ResultCallback callback);
  void ReduceFinalizeDurationWithItem(const std::string& nodeId, const std::string& itemId, bool needsBuy,
                                      TreeCallback callback);
  void ActivateSpecialization(const std::string& treeId, const std::string& faction, TreeCallback callback);
  void ActivateSpecializationPost(const std::string& treeId, const std::string& faction, OnReply callback);

  // ---- For the hub
  void Initialize(const Hux::Zentro::Config&) override {}
  void Connect() override;
  void Disconnect(bool isLogout) override;

 private:
  void Sync();
  void UpdateSkillTimer(const Json& table);
  void Post(const std::string& path, const Json& data, OnReply onReply);
  void HandleResponse(const std::string& error, const Json& result, const TreeCallback& callback);
  void Finalize(const std::string& treeId, const std::string& nodeId, TreeCallback callback);
  std::string GetShorteningError(const std::string& nodeId) const;  // empty: the research can be shortened
  void OnSkillTrees(const std::string& error, const Hux::Zentro::SkillTreesDB* db);

  std::optional<SkillTreeFinalizeTimer> m_finalizeTimer;
  bool m_skillTreeRequested = false;
  std::vector<TreeCallback> m_getSkillTreesCallbacks;  // callbacks that wait for the trees
};
