#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/modes-extra/ave/data/AvEAPI.h"
#include "client/rules/ave/AvEData.h"
#include "client/rules/data/CombatInstanceData.h"
#include "client/sdk/hub/SubSystem.h"
#include "client/sdk/hub/Updatable.h"

namespace Hux::Zentro {
struct Alliance;
}

// Holds the runs of the mode that the members of an alliance play together, and the maps of their squads. The backend
// sends them at login and by pushes; every update replaces a whole record.
//
// All callbacks receive an error message for the player, empty on success. Their other argument is valid only on
// success. The reply to an action on the map may contain the current map. It is passed to the callback but not stored
// here, so AvEStore must check whether it still shows that map.
class AvEManager : public Hux::Zentro::SubSystem, public Hux::Zentro::Updatable {
 public:
  using Run = std::shared_ptr<AvE::AvEData>;
  using Instance = std::shared_ptr<AvE::InstanceData>;
  using RewardOptions = std::shared_ptr<const AvE::CombatRewardOptionData>;
  using OnDone = Hux::Action<const std::string& /*error*/>;
  using OnInstance = Hux::Action<const std::string& /*error*/, const Instance&>;
  using OnStarted = Hux::Action<const std::string& /*error*/, const AvEAPI::StartResponse&>;
  // If the backend refuses a battle because the map has changed, the response holds the current map.
  using OnCombat = Hux::Action<const std::string& /*error*/, const AvEAPI::StartCombatResponse&>;

  AvEManager();

  // ---- Runs and maps
  std::vector<Run> aves;  // the alliance's runs; created and updated runs go to the end

  Hux::Action<const Instance&> OnInstanceUpdated;
  Hux::Action<const std::string&> OnInstanceRemoved;  // the argument is the map's id
  Hux::Action<const Run&> OnAvECreated;
  Hux::Action<const Run&> OnAvEUpdated;
  Hux::Action<const Run&> OnAvEResolved;
  Hux::Action<const RewardOptions&> OnCombatRewardOptions;

  Run GetAvEData(std::string_view aveId) const;         // null if the id is unknown
  Run GetNextEndingAvEData() const;                     // null if no run is active
  Instance GetInstanceData(std::string_view id) const;  // null if the map was not fetched
  const std::vector<Run>& ActiveAvEs();                 // valid until the next call
  bool IsCommanderInAnyAvE(std::string_view commanderId) const;

  // Returns the rewards that the player can choose from after the current battle; null if there are none.
  const RewardOptions& ActiveCombatRewardOptions() const { return _activeCombatRewardOptions; }
  void ClearActiveCombatRewardOptions() { _activeCombatRewardOptions = nullptr; }

  void Sync(Hux::Action<> callback = {});  // fetches all runs; without an alliance, clears them and does not call back
  void FetchInstance(const std::string& instanceId, const OnInstance& callback);
  void RefreshPurchases(const std::string& instanceId, const OnDone& callback);
  void UpdateInstance(const Instance& instance);  // stores the newest version of a map
  void RemoveAvEData(std::string_view aveId);

  // ---- Starting, joining and ending runs
  void StartNewAvE(const std::string& aveConfigId, const OnStarted& callback);
  void Join(const std::string& instanceId, const std::vector<std::string>& commanderIds, const OnDone& callback);
  void TryToEnd(const std::string& aveId, const OnDone& callback = {});
  void MarkRewardsViewed(const std::string& aveId, const OnDone& callback = {});  // does nothing if already viewed
  void ClaimRewards(const std::string& aveId, const OnDone& callback);

  // ---- On the map
  // During soft maintenance, only shows the player a message, and does not call back.
  void StartCombat(const std::string& instanceId, std::int32_t nodeId, const std::string& commanderId,
                   const std::string& deckId, std::int32_t armyPower, const OnCombat& callback);
  // Calls back with a null map if the claim succeeded.
  void ClaimCrate(const std::string& instanceId, std::int32_t nodeId, const OnInstance& callback);
  // Calls back with a null map if the claim succeeded.
  void ClaimTower(const std::string& instanceId, std::int32_t nodeId, const OnInstance& callback);
  void MovePlayer(const std::string& instanceId, std::int32_t nodeId, const OnInstance& callback);
  void ClaimNodeReward(const std::string& instanceId, std::int32_t nodeId, const OnDone& callback);
  void SelectReward(const std::string& instanceId, std::int32_t nodeId, std::int32_t rewardIndex,
                    const OnDone& callback = {});

  // ---- Decks, healing and action points
  void MarkDeckViewed(const std::string& instanceId, const OnDone& callback = {});
  void ReplaceDeckSlot(const std::string& instanceId, const std::string& commanderId, std::int32_t slotIndex,
                       const std::string& unitId, const OnDone& callback = {});
  void HealCommander(const std::string& instanceId, const std::string& commanderId, bool wantsToBuy,
                     const OnDone& callback);
  void BuyActionPoint(const std::string& instanceId, std::int32_t amount, const OnDone& callback);
  void UseConsumableAP(const std::string& instanceId, std::int32_t amount, const OnDone& callback);

  // ---- Bookmarks and sharing
  // Passes an error that has a text of its own as the ID of that text.
  void CreateBookmarkForAvE(const std::string& instanceId, const Hux::Zentro::Bookmark& bookmarkData,
                            const OnDone& onComplete);
  void UpdateBookmarkForAvE(const std::string& instanceId, std::int32_t id, const std::string& guid,
                            const std::string& name, const OnDone& onComplete);
  void DeleteBookmarkForAvE(const std::string& instanceId, const std::string& guid, const OnDone& onComplete);
  void ShareAvEHex(const std::string& cid, const std::string& instanceId, std::int32_t nodeId,
                   const OnDone& onComplete = {});

  // ---- For developers
  void DebugClearNode(const std::string& instanceId, std::int32_t nodeId, const OnDone& callback);
  void DebugClearCombat(const std::string& instanceId, std::int32_t nodeId);
  void DebugIncActionPoints(const std::string& aveId, std::int32_t actionPoints);
  void DebugElitesKilled(const std::string& aveId, std::int32_t count);
  void DebugIncTimer(const std::string& instanceId, std::int32_t time);
  void DebugIncAPTimer(const std::string& instanceId, std::int32_t time);
  void DebugDelete(const std::string& aveId);
  void DebugKillElite(const std::string& instanceId);
  void DebugRevealMap(const std::string& instanceId);
  void DebugGrantRewards(const std::string& aveId);
  void DebugResetContextuals();

  // ---- For the hub
  void Initialize(const Hux::Zentro::Config& config) override;
  void Connect() override;
  void Disconnect(bool isLogout) override;
  void OnEnteredForeground() override;
  void Update() override;  // asks the backend to end runs whose time is up

 private:
  template <class Reply>
  Hux::Action<const std::string&, const Reply&> DropAfterSession(
      Hux::Action<const std::string&, const Reply&> callback);

  void OnFetchedAll(const std::string& error, const std::vector<Run>& list);
  void OnAllianceChanged(const std::shared_ptr<Hux::Zentro::Alliance>&);
  void OnJoinedCombat(const std::shared_ptr<const CombatInstanceData>& combat);
  void ReplaceRun(const Run& run);

  // ---- Pushes
  void OnCreated(const Run& run);
  void OnUpdated(const Run& run);
  void OnResolved(const Run& run);
  void OnRemoved(const Json& payload);
  void OnEliteEngaged(const Instance& instance);
  void OnRewardOptions(const RewardOptions& options);

  std::unique_ptr<AvEAPI> _api;
  std::map<std::string, Instance, std::less<>> instances;
  std::vector<Run> _activeAvEs;  // last result of ActiveAvEs
  RewardOptions _activeCombatRewardOptions;
  std::string _joinedCombatId;  // the last battle that the player joined
};
