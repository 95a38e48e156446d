/*
 * Keeps track of the one running research in m_finalizeTimer and sends the player's research
 * requests to the backend. The timer is filled from the login data or a fetch when the session
 * connects, and later from replies. Remaining times are computed from the timer together with the
 * trees of SkillTreesManager, so they need both. A successful reply updates this state first, then
 * the caller's callback runs, and then listeners are notified, so both see the new state. Requests
 * for the trees share one load and wait in a list.
 */
#include "client/economy/techtree/NoxSkillTreeManager.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "client/core/data/Dot.h"
#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/rewards/SkillTreesManager.h"
#include "client/session/goods/BuffUtils.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/Saturate.h"

using Hux::Dot;
using Hux::Zentro::SkillTreesManager;

// Not an owner: the constructor registers the instance here and the destructor clears it.
static NoxSkillTreeManager* researchManager = nullptr;

NoxSkillTreeManager::NoxSkillTreeManager() {
  // Throws before the assignment. The destructor does not run for an object whose constructor
  // threw, so the first instance stays registered.
  if (researchManager) throw std::logic_error("Error, NoxSkillTreeManager is a singleton");
  researchManager = this;
}
NoxSkillTreeManager::~NoxSkillTreeManager() { researchManager = nullptr; }
NoxSkillTreeManager* NoxSkillTreeManager::Instance() { return researchManager; }

// ---- The session

void NoxSkillTreeManager::Connect() {
  const Json research = Dot::Object("noxskilltrees", Hub().LoginManager->LoginData());
  // Login data without a research table leads to a separate fetch, and the state then becomes
  // Connected when its reply arrives.
  if (!research.IsTable()) return Sync();
  UpdateSkillTimer(research);
  SetState(Hux::Zentro::SubSystemState::Connected);
}

void NoxSkillTreeManager::Sync() {
  Hub().ApiEndPoint()->Get("/noxskilltrees/fetch", {}, InSession([this](const std::string& error, const Json& result) {
                             if (error.empty() && result.IsTable()) UpdateSkillTimer(result);
                             // Reached after an error too, so a failed fetch does not keep this
                             // subsystem from connecting.
                             SetState(Hux::Zentro::SubSystemState::Connected);
                           }));
}

// Drops callbacks that still wait for the trees, so that they do not receive the trees of the next session.
void NoxSkillTreeManager::Disconnect(bool) {
  m_skillTreeRequested = false;
  m_getSkillTreesCallbacks.clear();
  SetState(Hux::Zentro::SubSystemState::Disconnected);
}

void NoxSkillTreeManager::UpdateSkillTimer(const Json& table) {
  // Cleared before reading, so a table without a timer, or with an empty node id, means that no
  // research is running.
  m_finalizeTimer.reset();
  const Json& timer = table["finalize_timer"];
  const std::string nodeId = Dot::String("nodeId", timer);
  if (nodeId.empty()) return;
  m_finalizeTimer = {.treeId = Dot::String("treeId", timer),
                     .nodeId = nodeId,
                     .level = Dot::Integer("level", timer, -1),
                     .ts = Dot::Integer("ts", timer, -1)};
}

// ---- Current research

std::string NoxSkillTreeManager::GetCurrentFinalizingTreeId() const {
  return m_finalizeTimer ? m_finalizeTimer->treeId : "";
}
std::string NoxSkillTreeManager::GetCurrentFinalizingNodeId() const {
  return m_finalizeTimer ? m_finalizeTimer->nodeId : "";
}
std::int32_t NoxSkillTreeManager::GetCurrentFinalizingLevel() const {
  return m_finalizeTimer ? m_finalizeTimer->level : 0;
}
// Unlike the getters above, value() throws std::bad_optional_access when there is no research, so
// callers check HasAnyFinalizing first.
std::int32_t NoxSkillTreeManager::GetCurrentFinalizingTimestamp() const { return m_finalizeTimer.value().ts; }

bool NoxSkillTreeManager::GetIsCurrentlyFinalizing(std::string_view nodeId) const {
  return m_finalizeTimer && m_finalizeTimer->nodeId == nodeId;
}
bool NoxSkillTreeManager::IsNodeLevelFinalizing(std::string_view nodeId, std::int32_t level) const {
  // The first check also guarantees that the timer exists before it is dereferenced.
  return GetIsCurrentlyFinalizing(nodeId) && m_finalizeTimer->level == level;
}

// Adds the buffed duration to the start time and subtracts the current time. Research of 30
// seconds started at 1000 has 20 left at 1010, and at 1031 the result is 0 rather than -1, since
// -1 is reserved for "not being researched". It is also returned while the trees are not loaded,
// because the duration comes from them.
std::int32_t NoxSkillTreeManager::GetNodeLevelTimeRemaining(std::string_view nodeId, std::int32_t level) const {
  if (!IsNodeLevelFinalizing(nodeId, level)) return -1;
  const SkillTreesManager* trees = SkillTreesManager::Instance();
  const auto* details = trees ? trees->db.GetNodeLevelDetails(nodeId, level) : nullptr;
  if (!details) return -1;
  // The sum is made in 64 bits, so a long duration added to a timestamp cannot overflow.
  const std::int64_t end = std::int64_t{BuffUtils::GetBuffedResearchDuration(details->duration)} + m_finalizeTimer->ts;
  return engine::Saturate<std::int32_t>(std::max<std::int64_t>(end - Hux::Time::Now(), 0));
}

bool NoxSkillTreeManager::IsNodeLevelFinalizable(std::string_view nodeId, std::int32_t level) const {
  // Compares with exactly 0, because -1 means that the level is not being researched or its
  // details are unknown.
  return GetNodeLevelTimeRemaining(nodeId, level) == 0;
}
std::int32_t NoxSkillTreeManager::GetFinalizeTimeRemaining() const {
  return m_finalizeTimer ? GetNodeLevelTimeRemaining(m_finalizeTimer->nodeId, m_finalizeTimer->level) : -1;
}
bool NoxSkillTreeManager::HasSkillTrees() const {
  const SkillTreesManager* trees = SkillTreesManager::Instance();
  return trees && !trees->db.skillTrees.empty();
}
bool NoxSkillTreeManager::HasResearchReady() const {
  // Without trees the remaining time is -1, which would pass the comparison, so HasSkillTrees has
  // to be checked before it.
  return m_finalizeTimer && HasSkillTrees() && GetFinalizeTimeRemaining() < 1;
}

// ---- The trees

void NoxSkillTreeManager::RequestGetSkillTree(TreeCallback callback) {
  SkillTreesManager* trees = SkillTreesManager::Instance();
  if (HasSkillTrees()) {
    if (callback) callback("", &trees->db);
    return;
  }
  // Queued before the request goes out, so that an answer given immediately, such as the error two
  // lines below, reaches this callback as well.
  if (callback) m_getSkillTreesCallbacks.push_back(std::move(callback));
  // The exchange returns the former value: if a request is already under way, this caller just
  // waits for its answer.
  if (std::exchange(m_skillTreeRequested, true)) return;
  if (!trees) return OnSkillTrees(Hux::Localizer::GetString("ID_ZENTRO_ERROR_UNKNOWN"), nullptr);
  trees->GetSkillTrees({this, &NoxSkillTreeManager::OnSkillTrees});
}

// Answers the waiting callers with the same result. The flag is cleared and the list emptied
// before the first callback runs, so a callback may call RequestGetSkillTree again: it then joins
// a new list and does not change the one being walked.
void NoxSkillTreeManager::OnSkillTrees(const std::string& error, const Hux::Zentro::SkillTreesDB* db) {
  m_skillTreeRequested = false;
  for (const TreeCallback& callback : std::exchange(m_getSkillTreesCallbacks, {})) {
    engine::Guarded("the callback of a request for skill trees", [&] { callback(error, db); });
  }
}

// ---- Player actions

void NoxSkillTreeManager::Post(const std::string& path, const Json& data, OnReply onReply) {
  Hub().ApiEndPoint()->Post("/noxskilltrees/" + path, data, InSession(std::move(onReply)));
}

// Applies a reply and then calls back, so the callback finds the new progression and timer. On an
// error neither is touched and the callback gets null for the trees. A "skilltrees" table without
// a running timer ends the current research here, through UpdateSkillTimer.
void NoxSkillTreeManager::HandleResponse(const std::string& error, const Json& result, const TreeCallback& callback) {
  SkillTreesManager* trees = SkillTreesManager::Instance();
  if (error.empty()) {
    if (trees && result["progression"].IsTable()) trees->db.FullProgressionUpdate(result["progression"]);
    if (result["skilltrees"].IsTable()) UpdateSkillTimer(result["skilltrees"]);
  }
  if (callback) callback(error, error.empty() && trees ? &trees->db : nullptr);
}

void NoxSkillTreeManager::UnlockNodeLevel(const std::string& treeId, const std::string& nodeId, std::int32_t level,
                                          bool buyMissingSC, TreeCallback callback) {
  Post(fmt::format("unlock-node-level/{}/{}/{}", treeId, nodeId, level), Json::Table({{"buyMissingSC", buyMissingSC}}),
       [=, this, callback = std::move(callback)](const std::string& error, const Json& result) {
         HandleResponse(error, result, callback);
         engine::NotifyAll("NoxSkillTreeManager.OnNodeUnlocked", OnNodeUnlocked, nodeId);
       });
}

void NoxSkillTreeManager::FinalizeNode(const Hux::Zentro::SkillTree& tree, const Hux::Zentro::SkillTreeNode& node,
                                       TreeCallback callback) {
  Finalize(tree.id, node.id, std::move(callback));
}
void NoxSkillTreeManager::FinalizeSelectedNode(TreeCallback callback) {
  Finalize(GetCurrentFinalizingTreeId(), GetCurrentFinalizingNodeId(), std::move(callback));
}

// Activates finished research. If the backend refuses, the player can try again later. Tapping twice does no harm,
// because the backend accepts a second request for the same research.
void NoxSkillTreeManager::Finalize(const std::string& treeId, const std::string& nodeId, TreeCallback callback) {
  if (!m_finalizeTimer) {
    if (callback) callback("NothingFinalizing", nullptr);
    return;
  }
  // Remembered now, because another reply may clear the timer before this one arrives.
  const std::int32_t level = m_finalizeTimer->level;
  Post(fmt::format("activate-node-level/{}/{}/{}", treeId, nodeId, level), Json::Table(),
       [=, this, callback = std::move(callback)](const std::string& error, const Json& result) {
         // Must come before HandleResponse, which may set a timer from the reply. In the opposite
         // order that timer would be lost.
         if (error.empty()) m_finalizeTimer.reset();
         HandleResponse(error, result, callback);
         engine::NotifyAll("NoxSkillTreeManager.OnNodeFinalized", OnNodeFinalized, nodeId);
       });
}

// Checked before a request is sent, so a refusal reaches the callback at once and no event
// follows. A remaining time of -1 also counts as "alreadyDone", as for a node other than the
// current one.
std::string NoxSkillTreeManager::GetShorteningError(const std::string& nodeId) const {
  if (!m_finalizeTimer) return "nothingFinalizing";
  return GetNodeLevelTimeRemaining(nodeId, m_finalizeTimer->level) <= 0 ? "alreadyDone" : "";
}

void NoxSkillTreeManager::RushComplete(const std::string& treeId, const std::string& nodeId, ResultCallback callback) {
  if (const std::string reason = GetShorteningError(nodeId); !reason.empty()) return callback(reason);
  const std::int32_t level = m_finalizeTimer->level;
  Post(fmt::format("rush-finalize/{}/{}/{}", treeId, nodeId, level), Json::Table(),
       [=, this, callback = std::move(callback)](const std::string& error, const Json&) {
         // The reply's content is not used here. Success is applied directly instead, by ending
         // the research and marking the level active, so that the callback and listeners already
         // see the finished node.
         if (error.empty()) {
           m_finalizeTimer.reset();
           if (SkillTreesManager* trees = SkillTreesManager::Instance()) {
             trees->db.SetNodeLevelActive(nodeId, level, /*active=*/true);
           }
         }
         callback(error);
         engine::NotifyAll("NoxSkillTreeManager.OnNodeRushed", OnNodeRushed, nodeId);
       });
}

void NoxSkillTreeManager::ReduceFinalizeDurationWithItem(const std::string& nodeId, const std::string& itemId,
                                                         bool needsBuy, TreeCallback callback) {
  if (const std::string reason = GetShorteningError(nodeId); !reason.empty()) return callback(reason, nullptr);
  Post(fmt::format("reduce-finalize/{}/{}", nodeId, itemId), Json::Table({{"needsBuy", needsBuy}}),
       [=, this, callback = std::move(callback)](const std::string& error, const Json& result) {
         HandleResponse(error, result, callback);
         engine::NotifyAll("NoxSkillTreeManager.OnNodeUpdated or OnNodeRushed",
                           m_finalizeTimer ? OnNodeUpdated : OnNodeRushed, nodeId);
       });
}

void NoxSkillTreeManager::ActivateSpecialization(const std::string& treeId, const std::string& faction,
                                                 TreeCallback callback) {
  ActivateSpecializationPost(treeId, faction,
                             [this, callback = std::move(callback)](const std::string& error, const Json& result) {
                               // Passes on the progression alone, so this reply cannot change the
                               // research timer.
                               HandleResponse(error, Json::Table({{"progression", result["progression"]}}), callback);
                             });
}

// Hands the raw reply to the caller. Trees and timer are not updated here, which is what
// ActivateSpecialization adds.
void NoxSkillTreeManager::ActivateSpecializationPost(const std::string& treeId, const std::string& faction,
                                                     OnReply callback) {
  Post(fmt::format("activate-specialization/{}/{}", treeId, faction), Json::Table(), std::move(callback));
}
