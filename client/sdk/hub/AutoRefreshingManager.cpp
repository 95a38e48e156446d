/*
 * Carries one data set through its life: first data at the login, later updates, retries and the
 * end of the session. Connect takes the data from the login section, from the cache or from a
 * request of its own. Later replies and pushes enter through CompleteRefresh, which skips
 * unchanged data and otherwise lets ReadData call OnData; the outcome leads to AcceptUpdate or
 * RejectUpdate. _isRefreshing holds back further requests meanwhile, and _session invalidates
 * answers that come after a disconnect.
 */
#include "client/sdk/hub/AutoRefreshingManager.h"

#include <fmt/chrono.h>

#include <chrono>

#include "client/core/data/Dot.h"
#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/sdk/hub/AutoRefreshingController.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "engine/core/Log.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/Text.h"

namespace Hux::Zentro {

AutoRefreshingManager::AutoRefreshingManager(std::string name, int version)
    : _apiName(std::move(name)), _apiVersion(version) {
  // The controller calls Name() here, while the derived part does not exist yet, so this class's
  // version answers. _apiName is already set by then.
  Hub().AutoRefreshingController->AddAutoRefreshingManager(*this);
}

void AutoRefreshingManager::TriggerDataChanged() {
  engine::NotifyAll([this] { return Name() + ".DataChanged"; }, DataChanged);
}

std::string AutoRefreshingManager::ToString() const {
  const auto nextRefresh = std::chrono::floor<std::chrono::seconds>(Time::FromPosixTime(NextRefresh()));
  return fmt::format("AutoRefreshing {}\n\tAPI Version {}\n\tHash: {}\n\tNext Refresh: {:%m/%d/%Y %H:%M:%S}\n", Name(),
                     Version(), _checkHash, nextRefresh);
}

void AutoRefreshingManager::RefreshNow(bool immediate) {
  _nextRefresh = Time::Now();
  // The reply to a running refresh will overwrite _nextRefresh, so the request has to be
  // remembered separately.
  _refreshAgain = _isRefreshing;
  if (immediate) Hub().AutoRefreshingController->RefreshNow();
}

// If a refresh was requested during another one, it starts now, because the other one may have returned older data.
void AutoRefreshingManager::SetNextRefresh(int time) {
  _nextRefresh = time;
  if (std::exchange(_refreshAgain, false)) RefreshNow(true);
}

bool AutoRefreshingManager::CanStartRefresh() const {
  // The next refresh is 0 until an update sets it, so a data set without a time is requested only
  // if forced.
  return !_isRefreshing && State() == SubSystemState::Connected && NextRefresh() >= 1 && IsRefreshAllowed();
}

void AutoRefreshingManager::Connect() {
  ++_session;
  _isRefreshing = _refreshAgain = false;
  const Json loginSection = Dot::Object(Name(), Hub().LoginManager->LoginData());
  if (loginSection.IsTable()) {
    ConnectWith(AutoRefreshingUpdate(Name(), loginSection));
  } else if (Optional()) {
    SetState(SubSystemState::Connected);
  } else {
    Hub().AutoRefreshingController->Refresh(*this, "onConnect", [this](bool) {
      // Connects whatever the result was, so one failed request does not block the login. The
      // state is checked because the reply may come after a logout, which must not be undone.
      if (State() == SubSystemState::Connecting) SetState(SubSystemState::Connected);
    });
  }
}

void AutoRefreshingManager::ConnectWith(AutoRefreshingUpdate update) {
  if (!update.Error.empty()) {
    engine::log::Warning("AutoRefreshingManager ({}) had difficulty connecting.  Error: {}", Manager::Name(),
                         update.Error);
    // Continues with empty data, so OnData decides whether that is valid, and the branches below
    // handle the rest.
    update = {};
  }
  const bool isFromCache = update.UseCache && Dot::Bool("loadCache", update.Data);
  if (isFromCache) {
    AutoRefreshCache& cache = Hub().AutoRefreshingController->Cache();
    update.Data = cache.LoadCache(Name());
    if (!update.Data.IsTable()) {
      // Removes the record too, so its check value is no longer reported to the backend. The state
      // stays Connecting until the forced refresh brings data.
      cache.ClearCache(Name());
      _forceRefresh = Time::Now();
      return;
    }
  }
  ReadData(update.Data, [this, update, isFromCache](bool isValid) {
    if (isValid) {
      AcceptUpdate(update, isFromCache);
    } else if (Optional()) {
      SetNextRefresh(update.NextRefresh < 1 ? Time::Now() : update.NextRefresh);
      SetState(SubSystemState::Connected);
    } else {
      _forceRefresh = Time::Now();
      // This failure counts, so if the forced refresh fails as well, the next pause is already 30
      // seconds.
      ++_refreshFailCount;
    }
  });
}

// Lets OnData read the data, then calls back once. Does not call back after the end of the session, because the data
// does not concern the next one.
void AutoRefreshingManager::ReadData(const Json& data, Action<bool> callback) {
  _isRefreshing = true;
  const Action<bool> onDone = [this, session = _session, isDone = false,
                               callback = std::move(callback)](bool isValid) mutable {
    if (session != _session) return;
    if (std::exchange(isDone, true)) return;
    // Must precede the callback: SetNextRefresh may call RefreshNow, which would take this
    // finished refresh for a running one and postpone the request again.
    _isRefreshing = false;
    callback(isValid);
  };
  if (!engine::Guarded([this] { return "reading the data of " + Name(); }, [&] { OnData(data, onDone); }))
    onDone(false);
}

void AutoRefreshingManager::AcceptUpdate(const AutoRefreshingUpdate& update, bool isFromCache) {
  _forceRefresh = -1;
  _refreshFailCount = 0;
  _checkHash = update.CheckHash;
  SetNextRefresh(update.NextRefresh);
  TriggerDataChanged();
  // Data that was just loaded from the cache is already stored there, so it is not written again.
  if (update.UseCache && !isFromCache) {
    Hub().AutoRefreshingController->Cache().SaveCache(Name(), update.Data, _checkHash);
  }
  SetState(SubSystemState::Connected);
}

// Keeps the old data. If the game needs the new data, retries after growing pauses, and finally ends the session.
void AutoRefreshingManager::RejectUpdate(const AutoRefreshingUpdate& update) {
  // The check value stays the old one, so if the backend sends the same version next time, it is
  // read again.
  if (Optional()) {
    SetNextRefresh(update.NextRefresh);
    SetState(SubSystemState::Connected);
  } else if (_refreshFailCount < RefreshFailMax) {
    // The count is raised after its use, so the pauses are 0, 30, 60, 90 and 120 seconds, and the
    // sixth failure in a row takes the branch below.
    _forceRefresh = Time::Now() + _refreshFailCount++ * RefreshFailWaitTime;
  } else {
    // Connect does not reset the count, so without this the first failure after a new login would
    // be fatal.
    _refreshFailCount = 0;
    FatalError(Localizer::GetString("ID_ZENTRO_ERROR_UNKNOWN"));
  }
}

bool AutoRefreshingManager::CompleteRefresh(const AutoRefreshingUpdate* update) {
  _isRefreshing = false;
  // The due time stays in the past, so the next check asks again.
  if (!update) return false;
  // Shared with the callback, which may run after this method has returned. In that case the
  // result is false, even if the data is accepted later.
  const auto isAccepted = std::make_shared<bool>(false);
  if (!update->Error.empty()) {
    engine::log::Warning("Error Refreshing '{}' -> {}", Name(), update->Error);
  } else if (update->CheckHash == _checkHash) {
    SetNextRefresh(update->NextRefresh);
    // Before the first data has been accepted, equal check values do not mean that there is data,
    // so a forced refresh stays pending.
    if (State() == SubSystemState::Connected) _forceRefresh = -1;  // the current data is up to date
  } else {
    ReadData(update->Data, [this, update = *update, isAccepted](bool isValid) {
      *isAccepted = isValid;
      if (isValid) {
        AcceptUpdate(update, /*isFromCache=*/false);
      } else {
        RejectUpdate(update);
      }
    });
  }
  return *isAccepted;
}

void AutoRefreshingManager::Async(const std::string& message, const Json& payload) {
  if (engine::ToLower(message) == "refresh") return RefreshNow(Dot::Bool("immediate", payload));
  SubSystem::Async(message, payload);
}

void AutoRefreshingManager::Disconnect(bool /*isLogout*/) {
  _isRefreshing = false;
  _nextRefresh = 0;
  // Without a check value, the next session's first data is read even if its version is the same.
  _checkHash.clear();
  ++_session;
  SetState(SubSystemState::Disconnected);
}

}  // namespace Hux::Zentro
