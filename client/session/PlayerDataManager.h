#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/core/data/Id.h"
#include "client/sdk/hub/SubSystem.h"
#include "client/sdk/hub/Updatable.h"
#include "client/session/PlayerData.h"
#include "client/session/PlayerDataAPI.h"

// Holds the player's data that no other service does. The backend owns it, and updates it with pushes. When a push
// replaces the whole record, the old one stays valid for those who hold it.
class PlayerDataManager : public Hux::Zentro::SubSystem, public Hux::Zentro::Updatable {
 public:
  using Record = std::shared_ptr<PlayerData>;

  PlayerDataManager() { _instance = this; }
  ~PlayerDataManager() override {
    if (_instance == this) _instance = nullptr;
  }
  static PlayerDataManager* Instance() { return _instance; }  // null while there is no hub

  const Record& Data() const { return playerData; }  // null until the first record has arrived

  Hux::Action<const Record&> OnPlayerDataChanged;
  Hux::Action<const std::string&> onQuestComplete, onQuestAccept;  // the quest's id
  Hux::Action<> onConsumableBuffDataUpdated, onEscalatingCostDataUpdated;
  Hux::Action<const Record&> OnFetchPlayerDataComplete;
  Hux::Action<const std::string&> onDoUnlock;  // the new unlock's id
  Hux::Action<> OnPortraitChanged;

  void Sync(Hux::Action<const Record&> cb);             // also calls back after a failure, with the existing record
  void FetchChallenges(Hux::Action<const Record&> cb);  // calls back only after a success
  void OpenParticipationGacha(Hux::Action<const std::vector<Hux::Zentro::RedeemerItem>&> cb);
  void SwitchFaction(const std::string& faction, const std::string& desiredTemplate,
                     const std::string& desiredContinent, PlayerDataAPI::OnSwitched callback);
  bool IsSwitchingFaction() const { return _isSwitchingFaction; }  // whether the backend's reply is pending
  void UpdateBlockedUserIds(const std::vector<std::int64_t>& ids) { _api->UpdateBlockedUsers(ids); }
  void IncrementNUEMovieStat(const std::string& name, Hux::Action<bool> onFinished);

  void Refresh();          // notifies listeners; call it after changing the record's active temporary items
  void PortraitChanged();  // notifies listeners; call it after changing the record's profile picture

  void Initialize(const Hux::Zentro::Config& config) override;
  void OnEnteredForeground() override;
  void Async(const std::string& message, const Json& payload) override;
  void Connect() override;
  void Disconnect(bool isLogout) override;
  void Update() override {}

 private:
  void OnFetchedPlayerData(const std::string& error, const Json& table);
  void OnQuestUpdated(const Json& payload);
  void OnQuestStep(const Json& payload, const Hux::Action<const std::string&>& event);
  void ApplyPartialUpdate(const std::string& message, const Json& payload);

  static inline PlayerDataManager* _instance = nullptr;
  Record playerData;
  Hux::Zentro::Id _owner;
  bool _isSwitchingFaction = false;
  std::optional<PlayerDataAPI> _api;
};
