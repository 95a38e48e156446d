/*
 * Keeps the list of the player's commanders in step with the backend and carries out paid upgrades
 * and unlocks. Records for the list come from login data, fetches, pushes and answers to upgrades.
 * They pass through UpdateCommander, which adds or replaces by _id and leaves the change event to
 * its callers. An upgrade pays first, raises the shared record and then asks the backend, whose
 * answer replaces that record.
 */
#include "client/army/CommanderManager.h"

#include <algorithm>
#include <stdexcept>

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/commanders/CommanderUtils.h"
#include "client/economy/rush/LocalGameExchange.h"
#include "client/progression/quests/model/QuestUtils.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/GameData.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "client/session/goods/ClientRedeemerService.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/ZindleManager.h"
#include "engine/core/Class.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/SetIfChanged.h"
#include "engine/core/Text.h"

namespace {

constexpr int kCommanderApi = 1;

}  // namespace

// ---- Lookup

CommanderManager::Commander CommanderManager::GetCommander(std::string_view instanceId) const {
  return engine::Find(
      commanders, instanceId, [](const Commander& it) -> auto& { return it->_id; });
}

// Only _id is kept unique in the list, so several records may share a commanderId; the first in
// list order wins.
CommanderManager::Commander CommanderManager::GetFirstCommanderWithCommanderId(std::string_view commanderId) const {
  return engine::Find(
      commanders, commanderId, [](const Commander& it) -> auto& { return it->commanderId; });
}

std::int64_t CommanderManager::GetNextRecoveredCommanderTS() const {
  std::int64_t next = 0;
  for (const Commander& commander : commanders) {
    // 0 means no recovery and must not win as the smallest value. Ends of 0, 500 and 300 give 300.
    const std::int64_t end = commander->recoveryEndTS;
    if (end != 0 && (next == 0 || end < next)) next = end;
  }
  return next;
}

bool CommanderManager::HasUnlockableCommander() const {
  for (const auto& [id, config] : WorldRulesFacade::Instance().worldRules->Commanders) {
    // The order matters: GetUnlockDeficit throws if there is no rank row for level 0, so that row
    // is looked up first.
    if (CommanderUtils::CanUseCommander(config) && !GetFirstCommanderWithCommanderId(id) &&
        WorldRulesFacade::Instance().GetCommanderRankConfig(id, 0) && ClientCommanderUtils::GetUnlockDeficit(id) == 0) {
      return true;
    }
  }
  return false;
}

// ---- Upgrades and unlocks

void CommanderManager::Pay(const std::vector<RedeemerObject>& costs, bool needsBuy) const {
  RedeemerPayload payload;
  payload.uid = LocalPlayerUtils::uid();
  payload.spends = needsBuy ? LocalGameExchange::CreateAffordableSpendsWithHCDeficit(costs) : costs;
  ClientRedeemerService::Instance().RedeemAndSpend(payload);
}

bool CommanderManager::RankUpCommander(const std::string& instanceId, const CommanderRankConfig* rank, bool needsBuy,
                                       OnCommander callback) {
  return Upgrade("/commanders/rankUp", instanceId, rank, needsBuy, &CommanderData::rank, std::move(callback));
}

bool CommanderManager::TrainUpCommander(const std::string& instanceId, const CommanderTrainingConfig* training,
                                        bool needsBuy, OnCommander callback) {
  return Upgrade("/commanders/trainUp", instanceId, training, needsBuy, &CommanderData::trainingLevel,
                 std::move(callback));
}

// Shared path of rank and training upgrades; `step` points to the field that is raised. The result
// is true even when the step is skipped, so only the callback tells whether a changed record came
// back.
template <class Row>
bool CommanderManager::Upgrade(const std::string& route, const std::string& instanceId, const Row* row, bool needsBuy,
                               std::int32_t CommanderData::*step, OnCommander callback) {
  if (!row) {
    throw std::invalid_argument(fmt::format("No Level up or rank up costs for commanderId = {}", instanceId));
  }
  const Commander commander = GetCommander(instanceId);
  if (!callback) callback = [](const Commander&) {};
  // A second tap must not pay for a step that was already taken.
  if (!commander || row->level < (*commander).*step) {
    // Reached for an unknown instance, or when the record is already past the row's level; nothing
    // is paid and no request is sent.
    callback(nullptr);
    return true;
  }
  // Payment comes before the change, so an exception from it leaves the record as it was and sends
  // no request.
  Pay(row->costData, needsBuy);
  ++((*commander).*step);
  // The level is derived and must follow a change of either part: rank 3 with training level 4
  // gives 7, and 8 after a rank up. Holders of this pointer see it at once.
  commander->level = commander->rank + commander->trainingLevel;
  QuestUtils::GiveCommanderQuestCredit(commander->commanderId, commander->level);
  // The session is captured when the request is sent, so a failure refetches for that session and
  // not for one that began in the meantime.
  Hub().ApiEndPoint()->Get(
      route, {{"api", kCommanderApi}, {"iid", instanceId}, {"cid", LocalPlayerUtils::cid()}, {"buyThrough", needsBuy}},
      [this, callback = std::move(callback), session = Hub().Session()](const std::string& error, const Json& record) {
        const Commander changedCommander = error.empty() ? UpdateCommander(record) : nullptr;
        if (changedCommander) NotifyOfChange();
        if (!error.empty()) Hub().GetManager<ZindleManager>()->RefetchPlayerData(session);
        callback(changedCommander);
      });
  return true;
}

bool CommanderManager::UnlockCommander(const std::string& commanderId, bool needsBuy, Hux::Action<bool> callback) {
  // The price is in the rank row for level 0. A commander without that row is refused before
  // anything is paid.
  const CommanderRankConfig* firstRank = WorldRulesFacade::Instance().GetCommanderRankConfig(commanderId, 0);
  if (!firstRank) throw std::invalid_argument(fmt::format("The commander {} cannot be unlocked", commanderId));
  Pay(firstRank->costData, needsBuy);
  Hub().ApiEndPoint()->Get(
      "/commanders/unlock",
      {{"api", kCommanderApi},
       {"commanderId", commanderId},
       {"cid", LocalPlayerUtils::cid()},
       {"buyThrough", needsBuy}},
      [this, commanderId, callback = std::move(callback), session = Hub().Session()](const std::string& error) {
        // The caller hears the outcome first; then either the player data is refetched or
        // listeners learn of the unlock.
        callback(error.empty());
        if (!error.empty()) return Hub().GetManager<ZindleManager>()->RefetchPlayerData(session);
        engine::NotifyAll("CommanderManager.OnCommanderUnlocked", OnCommanderUnlocked, commanderId);
      });
  return true;
}

void CommanderManager::CommanderRecovered(const Commander&) { NotifyOfChange(); }

void CommanderManager::Debug_SetCommanderLevel(const std::string& commanderId, std::int32_t level,
                                               const std::string& instanceId) {
  SendCheat("/commanders/debug_cheatLevel", commanderId, level, instanceId);
}
void CommanderManager::Debug_SetCommanderRank(const std::string& commanderId, std::int32_t level,
                                              const std::string& instanceId) {
  SendCheat("/commanders/debug_cheatRank", commanderId, level, instanceId);
}
void CommanderManager::SendCheat(const std::string& route, const std::string& commanderId, std::int32_t level,
                                 const std::string& instanceId) {
  Hub().ApiEndPoint()->Get(route, {{"api", kCommanderApi},
                                   {"commanderId", commanderId},
                                   {"iid", instanceId},
                                   {"level", level},
                                   {"cid", LocalPlayerUtils::cid()}});
  // The credit does not wait for the backend, as the request above has no handler.
  QuestUtils::GiveCommanderQuestCredit(commanderId, level);
}

// ---- Backend updates

void CommanderManager::Connect() {
  const Hux::Zentro::LoginManager& login = *Hub().LoginManager;
  // Commanders of another user must not remain while the new list is loading; a reconnect of the
  // same user keeps them.
  if (engine::SetIfChanged(owner_, login.LocalUserId())) commanders.clear();
  // A list in the login data saves a request. Otherwise the state becomes Connected only once the
  // fetch has been answered.
  if (const Json& found = login.LoginData()["commanders"]; found.IsList()) {
    OnFetchedCommanders({}, found);
    return SetState(Hux::Zentro::SubSystemState::Connected);
  }
  Sync([this](const CommanderList&) { SetState(Hux::Zentro::SubSystemState::Connected); });
}

void CommanderManager::OnEnteredForeground() {
  if (State() == Hux::Zentro::SubSystemState::Connected) Sync({});
}

void CommanderManager::Sync(Hux::Action<const CommanderList&> callback) {
  Hub().ApiEndPoint()->Get(
      "/commanders/fetch", {{"api", kCommanderApi}},
      InSession([this, callback = std::move(callback)](const std::string& error, const Json& fetched) {
        OnFetchedCommanders(error, fetched);
        if (callback) callback(commanders);
      }));
}

void CommanderManager::Async(const std::string& message, const Json& payload) {
  const std::string event = engine::ToLower(message);
  if (event == "update") {
    // UpdateCommanders sends the change event itself, so a list returns here; a single record
    // needs the event below.
    if (payload.IsList()) return UpdateCommanders(payload);
    UpdateCommander(payload);
    NotifyOfChange();
  } else if (event == "start-recovery") {
    engine::Guarded("reading the push start-recovery", [&] {
      // The record is only handed to listeners; the commander in the list is not replaced.
      const auto commander = engine::ReadRecord<Commander>(payload, "start-recovery");
      if (commander)
        engine::NotifyAll("CommanderManager.OnCommanderStartsRecovery", OnCommanderStartsRecovery, commander);
    });
  } else if (event == "sync") {
    Sync({});
  }
}

// Replaces all commanders. Keeps the current ones if the request failed.
void CommanderManager::OnFetchedCommanders(const std::string& error, const Json& fetched) {
  if (!error.empty()) engine::log::Error("OnFetchedCommanders {}", error);
  // Tested before clearing, so an answer without a list cannot wipe the commanders. An empty list
  // does remove them all.
  if (!fetched.IsList()) return;
  commanders.clear();
  UpdateCommanders(fetched);
}

void CommanderManager::UpdateCommanders(const Json& records) {
  // One event follows the whole batch, so listeners do not see it half applied.
  for (const Json& record : records.Items()) UpdateCommander(record);
  NotifyOfChange();
}

CommanderManager::Commander CommanderManager::UpdateCommander(const Json& record) {
  Commander commander;
  engine::Guarded("reading a commander", [&] { commander = engine::ReadRecord<Commander>(record, "commanders"); });
  if (!commander) return nullptr;
  const auto existingCommander = std::ranges::find(
      commanders, commander->_id, [](const Commander& it) -> auto& { return it->_id; });
  // A known _id keeps its place in the list. Replacing swaps the pointer, so whoever holds the
  // former one keeps the old record and must look the commander up again.
  if (existingCommander == commanders.end()) {
    commanders.push_back(commander);
  } else {
    *existingCommander = commander;
  }
  return commander;
}

void CommanderManager::NotifyOfChange() {
  const CommanderList snapshot = commanders;  // a copy: listeners may fetch the commanders again
  engine::NotifyAll("CommanderManager.OnCommandersChange", OnCommandersChange, snapshot);
}
