/*
 * Sends skill tree requests and applies the replies to `db`, so that callers see a change once the
 * backend has confirmed it. SkillTreesApi only builds routes and bodies; the manager wraps each
 * reply in InSession, updates `db` and then calls the caller's callback. Initialize has to run
 * before a request is made, because it creates `api`. Connect loads the trees at the start of a
 * session, and Disconnect drops them along with the queue. Queued levels stay local until
 * SendQueuedNodeActivations sends them together.
 */
#include "client/sdk/rewards/SkillTreesManager.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/sdk/hub/Config.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/services/URLManager.h"
#include "engine/core/Log.h"

namespace Hux::Zentro {
namespace {

// Null until Initialize has run, and again once that manager is destroyed.
SkillTreesManager* skillTreesManager = nullptr;

}  // namespace

// ---- Requests

void SkillTreesApi::GetSkillTrees(Callback callback) {
  endPoint_.Get("/skilltrees/skilltrees-list", {{"api", SkillTreesApiVersion}}, std::move(callback));
}

void SkillTreesApi::UnlockNodeLevel(std::string_view treeId, std::string_view nodeId, std::int32_t level,
                                    Callback callback) {
  endPoint_.Post(fmt::format("/skilltrees/unlock-node-level/{}/{}/{}", treeId, nodeId, level),
                 {{"api", SkillTreesApiVersion}}, std::move(callback));
}

void SkillTreesApi::ActivateNodeLevel(std::string_view treeId, std::string_view nodeId, std::int32_t level,
                                      Callback callback) {
  endPoint_.Post(fmt::format("/skilltrees/activate-node-level/{}/{}/{}", treeId, nodeId, level),
                 {{"api", SkillTreesApiVersion}}, std::move(callback));
}

void SkillTreesApi::ResetTreeProgress(std::string_view treeId, bool useAlternatePricing, Callback callback) {
  endPoint_.Post(fmt::format("/skilltrees/reset-tree-progress/{}", treeId),
                 {{"api", SkillTreesApiVersion}, {"alternatePricing", useAlternatePricing}}, std::move(callback));
}

void SkillTreesApi::ActivateMultipleNodes(const Json& activateData, Callback callback) {
  endPoint_.Post("/skilltrees/activate-multiple-nodes", {{"api", SkillTreesApiVersion}, {"activateData", activateData}},
                 std::move(callback));
}

// ---- The queue

bool SkillTreesSendQueue::AddNodeLevel(std::string_view treeId, std::string_view nodeId, std::int32_t level) {
  // The tables are created on first use, since the queue starts as null. `tree` and `levels` share
  // their contents with `sendData_`, so writing to them changes the queue itself. Adding level 2
  // of "fire" in "shore" to an empty queue gives {"shore": {"fire": [2]}}; adding it again finds
  // the 2 and returns false.
  if (sendData_.IsNull()) sendData_ = Json::Table();
  if (!sendData_[treeId].IsTable()) sendData_.Set(treeId, Json::Table());
  Json tree = sendData_[treeId];
  if (!tree[nodeId].IsList()) tree.Set(nodeId, Json::List());
  Json levels = tree[nodeId];
  if (std::ranges::any_of(levels.Items(), [&](const Json& queued) { return queued.Integer() == level; })) return false;
  levels.Append(level);
  return true;
}

void SkillTreesSendQueue::RemoveNode(std::string_view treeId, std::string_view nodeId) {
  // Drops every queued level of the node. A tree that isn't queued is ignored. Removing a tree's
  // last node leaves an empty table for the tree, so SendData isn't null afterwards.
  if (Json tree = sendData_[treeId]; tree.IsTable()) tree.Remove(nodeId);
}

// ---- The manager

SkillTreesManager::SkillTreesManager() : AutoRefreshingManager("skilltrees", SkillTreesApi::SkillTreesApiVersion) {}

SkillTreesManager::~SkillTreesManager() {
  // The check keeps an older manager from clearing the pointer after a newer one has been
  // initialized.
  if (skillTreesManager == this) skillTreesManager = nullptr;
}

SkillTreesManager* SkillTreesManager::Instance() { return skillTreesManager; }

void SkillTreesManager::Initialize(const Config& config) {
  AutoRefreshingManager::Initialize(config);
  // SkillTreesApi keeps a reference to the end point, which therefore has to outlive it.
  api.emplace(*Hub().ApiEndPoint());
  skillTreesManager = this;
  if (!Hub().URLManager) return;
  Hub().URLManager->Register("/skilltrees", [](const URLRequest&) {
    // The action is looked up when the handler runs, not when it is registered, so it can be
    // configured later. If it isn't set, the URL does nothing.
    if (const Action<>& jump = Hub().Config().SkillTreesConfig.JumpToSkillTrees) jump();
  });
}

// If the trees can't be loaded, the game continues without them.
void SkillTreesManager::Connect() {
  // Without a faction nothing is requested here, yet the state still has to become Connected.
  if (!Hub().LoginManager->UserHasFaction) return SetState(SubSystemState::Connected);
  GetSkillTrees([this](const std::string&, const SkillTreesDB*) { SetState(SubSystemState::Connected); });
}

void SkillTreesManager::Disconnect(bool isLogout) {
  AutoRefreshingManager::Disconnect(isLogout);
  db.Clear();
  sendQueue.Clear();
}

void SkillTreesManager::OnData(const Json& data, Action<bool> callback) {
  // Disabled is the fallback here, whereas GetSkillTrees keeps the current status if its reply has
  // no known one.
  status = Dot::Enum("st_status", data, Status::Disabled);
  callback(true);
}

// Applies the data of a successful response before it calls `onComplete`.
SubSystem::OnReply SkillTreesManager::MakeReplyHandler(Callback onComplete, ResponseData expectedData) {
  return InSession([=, this](const std::string& error, const Json& result) {
    if (error.empty()) {
      // Without a progression table the player's progress stays as it was. An empty table is
      // different: it locks and deactivates every level, because omitted levels count as lost.
      if (result["progression"].IsTable()) db.FullProgressionUpdate(result["progression"]);
      // UnlockNodeLevel expects only progression, so respec costs in its reply are ignored.
      const bool hasCosts = expectedData == ResponseData::RespecCostsToo && result["respecCosts"].IsTable();
      if (hasCosts) db.RespecCostUpdate(result["respecCosts"]);
    }
    if (onComplete) onComplete(error, error.empty() ? &db : nullptr);
  });
}

void SkillTreesManager::GetSkillTrees(Callback onComplete) {
  api->GetSkillTrees(InSession([=, this](const std::string& error, const Json& result) {
    if (error.empty()) {
      // Takes the whole reply, including progression and respec costs, so they need no separate
      // update as in MakeReplyHandler.
      db.AddSkillTrees(result);
      if (const auto newStatus = Dot::Enum<Status>("st_status", result); newStatus != Status::Unknown)
        status = newStatus;
    }
    if (onComplete) onComplete(error, error.empty() ? &db : nullptr);
  }));
}

void SkillTreesManager::FetchAll() {
  GetSkillTrees([this](const std::string& error, const SkillTreesDB*) {
    // On success GetSkillTrees has already stored the trees, which leaves only the error to
    // handle.
    if (error.empty()) return;
    engine::log::Warning("SkillTreesManager.Fetch: GetSkillTrees...Failed");
    FatalError(error);
  });
}

void SkillTreesManager::UnlockNodeLevel(std::string_view treeId, std::string_view nodeId, std::int32_t level,
                                        Callback onComplete) {
  api->UnlockNodeLevel(treeId, nodeId, level, MakeReplyHandler(std::move(onComplete), ResponseData::Progression));
}

void SkillTreesManager::ActivateNodeLevel(std::string_view treeId, std::string_view nodeId, std::int32_t level,
                                          Callback onComplete) {
  api->ActivateNodeLevel(treeId, nodeId, level, MakeReplyHandler(std::move(onComplete), ResponseData::RespecCostsToo));
}

void SkillTreesManager::ResetTreeProgress(std::string_view treeId, bool useAlternatePricing, Callback onComplete) {
  api->ResetTreeProgress(treeId, useAlternatePricing,
                         MakeReplyHandler(std::move(onComplete), ResponseData::RespecCostsToo));
}

void SkillTreesManager::SendQueuedNodeActivations(Callback onComplete) {
  const OnReply handleReply = MakeReplyHandler(std::move(onComplete), ResponseData::RespecCostsToo);
  api->ActivateMultipleNodes(sendQueue.SendData(), InSession([=, this](const std::string& error, const Json& result) {
                               // Clearing comes before `handleReply`, so that levels which
                               // `onComplete` queues for a next request aren't wiped.
                               sendQueue.Clear();
                               handleReply(error, result);
                             }));
}

}  // namespace Hux::Zentro
