#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/data/Id.h"
#include "client/core/runtime/Action.h"
#include "client/rules/data/CommanderData.h"
#include "client/rules/data/RedeemerObject.h"
#include "client/sdk/hub/SubSystem.h"

struct CommanderRankConfig;
struct CommanderTrainingConfig;

// Holds the player's commanders. Pushes replace their records. The player's own changes apply immediately, before the
// backend has confirmed them.
class CommanderManager : public Hux::Zentro::SubSystem {
 public:
  using Commander = std::shared_ptr<CommanderData>;
  using CommanderList = std::vector<Commander>;
  using OnCommander = Hux::Action<const Commander&>;  // receives null if the change failed

  Hux::Action<const CommanderList&> OnCommandersChange;
  Hux::Action<const std::string&> OnCommanderUnlocked;  // receives the commander's id in the rules
  Hux::Action<const Commander&> OnCommanderStartsRecovery;

  const CommanderList& Commanders() const { return commanders; }                   // in the order received
  Commander GetCommander(std::string_view instanceId) const;                       // or null
  Commander GetFirstCommanderWithCommanderId(std::string_view commanderId) const;  // or null
  std::int64_t GetNextRecoveredCommanderTS() const;                                // 0 if no commander is recovering
  bool HasUnlockableCommander() const;  // whether the player has all shards to unlock one

  // Pays the costs, raises the rank in the record, notifies the backend, and returns true. If the player cannot pay,
  // throws and changes nothing. `needsBuy`: missing goods are bought with "hc".
  bool RankUpCommander(const std::string& instanceId, const CommanderRankConfig* rank, bool needsBuy,
                       OnCommander callback);
  // Like RankUpCommander, but raises the training level.
  bool TrainUpCommander(const std::string& instanceId, const CommanderTrainingConfig* training, bool needsBuy,
                        OnCommander callback);
  // Pays like RankUpCommander. The new commander arrives in a push.
  bool UnlockCommander(const std::string& commanderId, bool needsBuy, Hux::Action<bool> callback);

  void CommanderRecovered(const Commander& commander);  // notifies listeners that a recovery has ended
  // Fetches all commanders again. If the request fails, the callback receives the current ones.
  void Sync(Hux::Action<const CommanderList&> callback);

  void OnUpdate(const Json& records) { UpdateCommanders(records); }  // applies changed records, like the push "update"

  void Debug_SetCommanderLevel(const std::string& commanderId, std::int32_t level, const std::string& instanceId);
  void Debug_SetCommanderRank(const std::string& commanderId, std::int32_t level, const std::string& instanceId);

  // ---- For the hub
  void Initialize(const Hux::Zentro::Config&) override {}
  void OnEnteredForeground() override;
  void Async(const std::string& message, const Json& payload) override;
  void Connect() override;
  void Disconnect(bool /*isLogout*/) override {}

 private:
  void OnFetchedCommanders(const std::string& error, const Json& fetched);
  void UpdateCommanders(const Json& records);
  Commander UpdateCommander(const Json& record);
  void NotifyOfChange();
  void Pay(const std::vector<RedeemerObject>& costs, bool needsBuy) const;
  template <class Row>
  bool Upgrade(const std::string& route, const std::string& instanceId, const Row* row, bool needsBuy,
               std::int32_t CommanderData::*step, OnCommander callback);
  void SendCheat(const std::string& route, const std::string& commanderId, std::int32_t level,
                 const std::string& instanceId);

  CommanderList commanders;
  Hux::Zentro::Id owner_;
};
