#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "client/sdk/hub/AutoRefreshingManager.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/rewards/SkillTreesDB.h"

namespace Hux::Zentro {

// Requests skill trees, and changes to them, from the backend. Callbacks receive an error for the player (empty on
// success) and the result.
class SkillTreesApi {
 public:
  static constexpr int SkillTreesApiVersion = 1;
  using Json = engine::Json;
  using Callback = Action<const std::string&, const Json&>;

  explicit SkillTreesApi(EndPoint& endPoint) : endPoint_(endPoint) {}

  void GetSkillTrees(Callback callback);
  void UnlockNodeLevel(std::string_view treeId, std::string_view nodeId, std::int32_t level, Callback callback);
  void ActivateNodeLevel(std::string_view treeId, std::string_view nodeId, std::int32_t level, Callback callback);
  void ResetTreeProgress(std::string_view treeId, bool useAlternatePricing, Callback callback);
  void ActivateMultipleNodes(const Json& activateData, Callback callback);

 private:
  EndPoint& endPoint_;
};

// Collects node levels, to activate them with a single request.
class SkillTreesSendQueue {
 public:
  using Json = engine::Json;

  bool AddNodeLevel(std::string_view treeId, std::string_view nodeId, std::int32_t level);  // false: already queued
  void RemoveNode(std::string_view treeId, std::string_view nodeId);
  void Clear() { sendData_ = {}; }
  const Json& SendData() const { return sendData_; }  // {tree: {node: [levels]}}, or null

 private:
  Json sendData_;
};

// Holds the skill trees and the player's progress in them. Changes take effect once the backend has accepted them.
class SkillTreesManager : public AutoRefreshingManager {
 public:
  enum class Status { Unknown, Enabled, Disabled, ComingSoon };
  // Receives an error or "", and the trees, which are null after an error. Not called once the session has ended.
  using Callback = Action<const std::string&, const SkillTreesDB*>;

  SkillTreesManager();
  ~SkillTreesManager() override;
  static SkillTreesManager* Instance();  // null if the game has no skill trees

  SkillTreesDB db;
  Status status{};

  void GetSkillTrees(Callback onComplete);
  void FetchAll();  // a failure ends the session
  void UnlockNodeLevel(std::string_view treeId, std::string_view nodeId, std::int32_t level, Callback onComplete);
  void ActivateNodeLevel(std::string_view treeId, std::string_view nodeId, std::int32_t level, Callback onComplete);
  void ResetTreeProgress(std::string_view treeId, bool useAlternatePricing, Callback onComplete);

  // ---- Activating several levels at once
  bool AddNodeLevelToSendQueue(std::string_view treeId, std::string_view nodeId, std::int32_t level) {
    return sendQueue.AddNodeLevel(treeId, nodeId, level);
  }
  void RemoveNodeFromSendQueue(std::string_view treeId, std::string_view nodeId) {
    sendQueue.RemoveNode(treeId, nodeId);
  }
  void SendQueuedNodeActivations(Callback onComplete);  // empties the queue, even after an error
  void ClearQueuedNodeActivations() { sendQueue.Clear(); }

  // ---- For the hub
  bool Optional() const override { return true; }
  void Initialize(const Config& config) override;
  void Connect() override;
  void Disconnect(bool isLogout) override;
  void OnData(const Json& data, Action<bool> callback) override;

 private:
  enum class ResponseData { Progression, RespecCostsToo };
  OnReply MakeReplyHandler(Callback onComplete, ResponseData expectedData);

  std::optional<SkillTreesApi> api;
  SkillTreesSendQueue sendQueue;
};

}  // namespace Hux::Zentro
