/*
 * Keeps the player's log current and tells listeners about changes. The log starts from the login
 * data or a fetch, is replaced whole by a successful fetch, and is patched by pushes that arrive
 * in Async. The answer to a claim doesn't touch logData, because the changed entry comes as a
 * push. Initialize must run before any request, since it creates _api.
 */
#include "client/session/logs/LogManager.h"

#include "client/combat/reports/log/CombatLogData.h"
#include "client/core/data/Dot.h"
#include "client/progression/tutorial/rules/NUEStatus.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "client/world/data/WorldManager.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/NotifyAll.h"

using Hux::Dot;
using Hux::Zentro::SubSystemState;

void LogManager::Initialize(const Hux::Zentro::Config&) { _api.emplace(*Hub().ApiEndPoint()); }

void LogManager::Connect() {
  const Json found = Dot::Object("Log", Hub().LoginManager->LoginData());
  // Without a log in the login data, the state becomes Connected only after the reply. Sync also
  // runs its callback after a failed fetch, so an error doesn't hold up the login.
  if (found.IsNull()) return Sync([this](const LogData&) { SetState(SubSystemState::Connected); });
  OnFetchedLog({}, found);
  SetState(SubSystemState::Connected);
}

void LogManager::Disconnect(bool) {
  // An id left here would make ClaimReward ignore that reward in the next session.
  _claiming.clear();  // no more answers will arrive
  SetState(SubSystemState::Disconnected);
}

void LogManager::OnEnteredForeground() {
  if (State() == SubSystemState::Connected) Sync({});
}

void LogManager::Sync(Hux::Action<const LogData&> callback) {
  _api->FetchLog(InSession([this, callback = std::move(callback)](const std::string& error, const Json& table) {
    OnFetchedLog(error, table);
    if (callback) callback(logData);
  }));
}

// A failed fetch comes with a null table, so the old log stays, but the listeners are still told
// that the fetch is over.
void LogManager::OnFetchedLog(const std::string& error, const Json& table) {
  if (!error.empty()) engine::log::Error("OnFetchedLog {}", error);
  if (table.IsTable()) {
    logData = LogData(table);
    engine::log::Info("@@@@@@@@@@@@@@@@@@@@@@@@ Log Data Fetched {}", logData.ToString());
  }
  engine::NotifyAll("LogManager.OnFetchedLogComplete", OnFetchedLogComplete, logData);
}

std::shared_ptr<const CombatLogData> LogManager::GetCombatLog(std::string_view battleId) const {
  for (const LogData::Entry& entry : logData.logEntries) {
    // The cast gives null for other kinds of entry, so these are passed over.
    auto combat = std::dynamic_pointer_cast<const CombatLogData>(entry);
    if (combat && combat->battleId == battleId) return combat;
  }
  return nullptr;
}

void LogManager::ClaimReward(const std::string& rewardId, Hux::Action<bool> callback) {
  // The insertion fails while a claim for the same id is pending. The callback of such a second
  // call is never run.
  if (!_claiming.insert(rewardId).second) return;
  _api->ClaimReward(rewardId, [this, rewardId, callback = std::move(callback)](bool isGranted) {
    // Freed before the callback runs, so that the callback itself may claim the same reward again.
    _claiming.erase(rewardId);
    // Guarded, so that an exception in the callback doesn't keep OnClaimed from telling the
    // listeners.
    if (callback) engine::Guarded("the callback of LogManager.ClaimReward", [&] { callback(isGranted); });
    OnClaimed();
  });
}

void LogManager::ClaimAllRewards(std::string_view type, Hux::Action<bool, const Json&> callback) {
  _api->ClaimAllRewards(type, [this, callback = std::move(callback)](bool isGranted, const Json& reply) {
    if (callback) engine::Guarded("the callback of LogManager.ClaimAllRewards", [&] { callback(isGranted, reply); });
    OnClaimed();
  });
}

void LogManager::OnClaimed() { engine::NotifyAll("LogManager.OnLogChanged", OnLogChanged, logData); }

void LogManager::Async(const std::string& message, const Json& payload) {
  const Json& result = Dot::Find("result", payload);
  if (message == "log-add" && result.IsTable()) {
    const LogData::Entry entry = LogData::InitEntry(result);
    if (!entry) return;
    // If the push was delayed, a fetch may already have brought this entry.
    std::erase_if(logData.logEntries,
                  [&](const LogData::Entry& it) { return !entry->id.empty() && it->id == entry->id; });
    // The entry goes to the end even if it replaces one with the same id, because the newest
    // entries come last.
    logData.logEntries.push_back(entry);
    engine::NotifyAll("LogManager.OnLogAdded", OnLogAdded, entry);
    engine::NotifyAll("LogManager.OnLogChanged", OnLogChanged, logData);
  } else if ((message == "log-collected" || message == "log-claimed") && result.IsTable()) {
    UpdateLogEntry(LogData::InitEntry(result));
  } else if (message == "log-multi-claim") {
    // Here "result" is an array of entries, not a single table as in the other messages.
    for (const Json& changed : result.Items()) UpdateLogEntry(LogData::InitEntry(changed));
  }
}

// Swaps the pointer in the list and leaves the old object as it was for screens that still hold
// it. An entry that the log doesn't have is announced but not added.
void LogManager::UpdateLogEntry(const LogData::Entry& entry) {
  if (!entry) return;
  std::vector<LogData::Entry>& entries = logData.logEntries;
  const auto oldEntry = std::ranges::find(entries, entry->id, [](const LogData::Entry& it) { return it->id; });
  const bool isKnown = oldEntry != entries.end();
  // In a log with the ids h, b1, b2, r, an update of r reports index 3.
  const auto index = isKnown ? static_cast<std::int32_t>(oldEntry - entries.begin()) : 0;
  if (isKnown) *oldEntry = entry;
  engine::NotifyAll("LogManager.OnLogEntryUpdated", OnLogEntryUpdated, entry, index);
}

static const NUEStatus hasAllianceGift("HasAllianceGift", [] {
  const auto* log = Hux::Zentro::Hub::Find<LogManager>();
  // Without a LogManager in the hub there is no log to look at, so the condition is false.
  if (!log) return false;
  const auto gift = engine::FindIf(log->Data().logEntries, [](const auto& entry) { return entry->IsRewardEntry(); });
  return gift && gift->CanClaim(WorldManager::PrimaryContinentContext().get());
});
