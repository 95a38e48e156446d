/*
 * Decides when data sets are requested and hands the replies back to their managers. Update runs
 * the regular checks: FindDue collects a batch, its managers are marked as refreshing, and one
 * group request asks for them all. Refresh requests a single data set at once, and Async takes
 * pushes from the backend. Replies carry the session number from when they were requested, so that
 * one arriving in a later session is not applied.
 */
#include "client/sdk/hub/AutoRefreshingController.h"

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/core/runtime/Debug.h"
#include "client/core/runtime/Time.h"
#include "client/sdk/hub/AutoRefreshingManager.h"
#include "client/sdk/hub/Config.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

namespace Hux::Zentro {
namespace {

// Keeps the failure of one data set from affecting the others.
template <class Step>
void Guarded(const AutoRefreshingManager& manager, Step&& step) {
  engine::Guarded([&] { return "refreshing " + manager.Name(); }, step);
}

}  // namespace

void AutoRefreshingController::Initialize(const Config& config) {
  _config = config.AutoRefreshingConfig;
  _api.emplace(*Hub().ApiEndPoint());
}

void AutoRefreshingController::Connect() {
  // After a new login the state is Connected again, so only this number tells replies to earlier
  // requests apart.
  ++_session;
  // LoadCache returns null without the keys, so managers that connect with cached data depend on
  // this step.
  _cache.SetKeys(Hub().LoginManager->LoginData());
  SetState(SubSystemState::Connected);
}

// Whether a reply belongs to the current session. Otherwise, its data must be dropped.
bool AutoRefreshingController::IsCurrent(int session) const {
  return session == _session && State() == SubSystemState::Connected;
}

AutoRefreshingManager* AutoRefreshingController::Find(const std::string& name) const {
  return engine::Find(_managers, name, [](const auto* manager) { return manager->Name(); });
}

void AutoRefreshingController::AddAutoRefreshingManager(AutoRefreshingManager& manager) {
  if (Find(manager.Name())) {
    Debug::LogError("Duplicate AutoRefreshing Name '{0}'", manager.Name());
  } else {
    _managers.push_back(&manager);
  }
}

void AutoRefreshingController::Refresh(AutoRefreshingManager& manager, const std::string& reason,
                                       Action<bool> callback) {
  // Marks the manager as busy, so that a group check does not request the same data meanwhile.
  manager.StartRefresh();
  _api->Refresh(manager, reason, [=, this, &manager, session = _session](const AutoRefreshingUpdate& update) {
    // The callback is called even for an outdated reply, then with false and without touching the
    // manager. It also gets false if OnData answers only later.
    callback(IsCurrent(session) && manager.CompleteRefresh(&update));
  });
}

std::vector<AutoRefreshingManager*> AutoRefreshingController::FindDue(int now) const {
  std::vector<AutoRefreshingManager*> batch;
  bool isAnyDue = false;
  const auto addIfDue = [&](AutoRefreshingManager& manager) {
    // A forced refresh needs neither the Connected state nor IsRefreshAllowed. This is how a
    // manager that is still connecting gets its first data.
    if (manager.IsForced(now)) {
      if (!manager.CanForceRefresh()) return;
      isAnyDue = true;
      batch.push_back(&manager);
    } else if (manager.CanStartRefresh()) {
      // At 101 with a window of 40, data due at 100 triggers a request and data due at 110 joins
      // it. Data due at 110 alone would trigger none.
      isAnyDue |= now >= manager.NextRefresh();
      if (manager.NextRefresh() < now + std::max(0, _config.GroupingWindow)) batch.push_back(&manager);
    }
  };
  for (AutoRefreshingManager* manager : _managers) {
    Guarded(*manager, [&] { addIfDue(*manager); });
  }
  if (!isAnyDue) batch.clear();
  return batch;
}

void AutoRefreshingController::Update() {
  const int now = Time::Now();
  const bool isClockSetBack = now < _lastCheck;
  // With a last check at 1000 and an interval of 20, the next one comes at 1021. If the clock was
  // set back to 500, waiting for 1021 would stop the checks for a long time, so one is made at
  // once.
  if (!isClockSetBack && now <= _lastCheck + std::max(0, _config.CheckInterval)) return;
  // Leaves _lastCheck unchanged, so the check follows as soon as refreshing is allowed again.
  if (_config.RefreshingAllowed && !_config.RefreshingAllowed()) return;
  _lastCheck = now;
  const std::vector<AutoRefreshingManager*> batch = FindDue(now);
  if (batch.empty()) return;
  for (AutoRefreshingManager* manager : batch) manager->StartRefresh();
  const auto complete = [=, this, session = _session](const std::string& error,
                                                      const AutoRefreshAPI::Updates& updates) {
    if (!error.empty()) engine::log::Warning("AutoRefreshingController Error:{}", error);
    // Each manager is completed even after an error or without an update, because otherwise it
    // would stay marked as refreshing and not be requested again.
    for (AutoRefreshingManager* manager : batch) {
      if (!IsCurrent(session)) return;  // a manager may have ended the session
      const AutoRefreshingUpdate* update = engine::FindByKey(updates, manager->Name());
      if (!update && error.empty()) {
        engine::log::Warning("Error No Update Returned For '{}'", manager->Name());
      }
      Guarded(*manager, [&] { manager->CompleteRefresh(update); });
    }
  };
  _api->GroupRefresh(batch, complete);
}

void AutoRefreshingController::Async(const std::string& message, const Json& payload) {
  const std::string name = engine::ToLower(message);
  if (name == "refreshall") {
    // This makes the data due but keeps to the check interval, which only the immediate variant
    // skips.
    for (AutoRefreshingManager* manager : _managers) manager->RefreshNow();
    if (Dot::Bool("immediate", payload)) RefreshNow();
  } else if (name == "refreshdata") {
    const AutoRefreshingUpdate update(payload);
    if (AutoRefreshingManager* manager = Find(update.Name)) manager->CompleteRefresh(&update);
  }
}

engine::Json AutoRefreshingController::GetCachedCheckes() const {
  Json checks = Json::Table();
  for (const AutoRefreshingManager* manager : _managers) {
    const std::string name = manager->Name();
    const std::string check = _cache.GetCacheCheck(name);
    if (!check.empty()) checks.Set(name, check);
  }
  return checks;
}

}  // namespace Hux::Zentro
