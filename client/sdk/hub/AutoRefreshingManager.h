#pragma once

#include <string>
#include <utility>

#include "client/core/runtime/Action.h"
#include "client/sdk/hub/AutoRefreshingUpdate.h"
#include "client/sdk/hub/SubSystem.h"
#include "client/sdk/hub/Updatable.h"

namespace Hux::Zentro {

// A sub-system whose data belongs to the backend and can change at any time. The first data arrives with the login;
// later, the AutoRefreshingController checks for updates. Derived classes read new data in OnData, and can keep their
// old data if the new data is invalid.
class AutoRefreshingManager : public SubSystem, public Updatable {
 public:
  // `name`: the backend's name for the data; `version`: version of the data's format.
  AutoRefreshingManager(std::string name, int version);

  // Reads a new data set, then tells the callback, immediately or later, whether it was valid. An exception means that
  // it was not. No other data is requested before the callback.
  virtual void OnData(const Json& data, Action<bool> callback) = 0;
  virtual bool Optional() const { return false; }  // whether the game works without the data
  virtual bool IsRefreshAllowed() const { return true; }
  virtual int NextRefresh() const { return _nextRefresh; }  // when the data is due again; below 1: never

  Action<> DataChanged;  // new data is in use
  void TriggerDataChanged();

  void RefreshNow(bool immediate = false);               // refreshes at the next check; `immediate`: in the next frame
  void ForceRefresh(int time) { _forceRefresh = time; }  // makes the data due at this time, whatever the backend said
  const std::string& CheckHash() const { return _checkHash; }
  virtual std::string ToString() const;

  void Initialize(const Config&) override {}
  void Connect() override;
  void Disconnect(bool isLogout) override;
  void Update() override {}
  void Async(const std::string& message, const Json& payload) override;
  int Version() const override { return _apiVersion; }
  std::string Name() const override { return _apiName; }
  bool IsHavingNetworkProblems() const override { return _refreshFailCount >= RefreshFailProblem; }

  // ---- For the controller
  bool IsForced(int now) const { return _forceRefresh >= 1 && now >= _forceRefresh; }
  bool CanForceRefresh() const { return !_isRefreshing; }
  bool CanStartRefresh() const;
  void StartRefresh() {
    _isRefreshing = true;
    _refreshAgain = false;
  }
  // Processes the reply about this data set; null if the backend sent none. Returns true if new data is in use.
  bool CompleteRefresh(const AutoRefreshingUpdate* update);

 protected:
  void SetCheckHash(std::string hash) { _checkHash = std::move(hash); }  // needed if data came without a refresh

 private:
  static constexpr int RefreshFailProblem = 2, RefreshFailMax = 5, RefreshFailWaitTime = 30;

  void ConnectWith(AutoRefreshingUpdate update);
  void ReadData(const Json& data, Action<bool> callback);
  void SetNextRefresh(int time);
  void AcceptUpdate(const AutoRefreshingUpdate& update, bool isFromCache);
  void RejectUpdate(const AutoRefreshingUpdate& update);

  const std::string _apiName;
  const int _apiVersion;
  std::string _checkHash;
  int _nextRefresh = 0;
  int _forceRefresh = -1;  // never
  int _refreshFailCount = 0;
  bool _isRefreshing = false;  // true from the request until the data has been read
  bool _refreshAgain = false;  // another refresh was requested during this one
  int _session = 0;            // changes whenever a session begins or ends
};

}  // namespace Hux::Zentro
