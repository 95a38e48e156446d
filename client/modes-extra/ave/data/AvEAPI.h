/*
 * Declares one request method for each operation on runs, squad maps, rewards and decks, next to
 * the structs that describe the replies. A reply struct names its fields in describe, and the ones
 * that carry a map also pass it through DropInstanceWithoutMap, so that a callback has only null
 * to test for. The class keeps no runs or maps. AvEManager owns the data, decides which replies to
 * store, and hands the others on to its callers.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/ave/AvEData.h"
#include "client/sdk/hub/EndPoint.h"

// Sends requests about an alliance's runs to the backend. The reply to a request is the ...Response of the same name,
// if there is one, such as StartResponse for Start; RefreshPurchases receives a RefreshActionsResponse. AvEManager
// notifies the rest of the game.
class AvEAPI {
 public:
  using ReplyCallback = Hux::Zentro::ReplyCallback;
  static constexpr int AvEAPIVersion = 1;

  // Only a reference to the end point is kept, so the end point must outlive this object.
  explicit AvEAPI(Hux::Zentro::EndPoint& api) : _api(api) {}

  using FetchResponse = std::vector<std::shared_ptr<AvE::AvEData>>;
  // Elements of the list can be null. AvEManager::OnFetchedAll erases those before it reads a run.
  void Fetch(ReplyCallback callback);

  struct StartResponse {
    std::string aveId, instanceId;
    // Fields are listed one by one as member pointers, so a member added to the struct must be
    // added here as well.
    static void describe(auto& type) { Fields<&StartResponse::aveId, &StartResponse::instanceId>(type); }
  };
  void Start(const std::string& aveConfigId, ReplyCallback callback);
  // Needs the run's id as well as the map's. AvEManager::Join gets only the map's id and finds the
  // run through its instanceIds.
  void Join(const std::string& aveId, const std::string& instanceId, const std::vector<std::string>& commanderIds,
            ReplyCallback callback);
  void TryToEnd(const std::string& aveId, ReplyCallback callback);

  // ---- A squad's map
  using FetchInstanceResponse = std::shared_ptr<AvE::InstanceData>;  // null if the map is invalid
  // The reply is a bare pointer without an OnRead of its own, so AvEManager::FetchInstance tests
  // HasMap itself.
  void FetchInstance(const std::string& instanceId, ReplyCallback callback);
  using RefreshActionsResponse = FetchInstanceResponse;
  void RefreshPurchases(const std::string& instanceId, ReplyCallback callback);

  struct StartCombatResponse {
    std::string battleKnobId;                         // empty: there is no battle
    std::shared_ptr<AvE::InstanceData> instanceData;  // null if the map is invalid

    // Clears only the map. battleKnobId stays as received, so the two fields have to be tested
    // separately.
    void OnRead() { DropInstanceWithoutMap(instanceData); }
    static void describe(auto& type) {
      Fields<&StartCombatResponse::battleKnobId, &StartCombatResponse::instanceData>(type);
    }
  };
  void StartCombat(const std::string& instanceId, std::int32_t nodeId, const std::string& commanderId,
                   const std::string& deckId, std::int32_t armyPower, ReplyCallback callback);

  // Crates, towers and moves share this reply, which lets AvEManager unpack all three with one
  // helper, PassInstance.
  struct ClaimCrateResponse {
    std::shared_ptr<AvE::InstanceData> instanceData;  // current map if somebody else was first, otherwise null

    void OnRead() { DropInstanceWithoutMap(instanceData); }
    static void describe(auto& type) { Fields<&ClaimCrateResponse::instanceData>(type); }
  };
  using ClaimTowerResponse = ClaimCrateResponse;
  void ClaimCrate(const std::string& instanceId, std::int32_t nodeId, ReplyCallback callback);
  void ClaimTower(const std::string& instanceId, std::int32_t nodeId, ReplyCallback callback);
  // The reply is a ClaimTowerResponse.
  void MovePlayer(const std::string& instanceId, std::int32_t nodeId, ReplyCallback callback);

  // ---- Rewards
  struct ClaimNodeRewardResponse {
    // AvEManager copies a non-empty list into the node's options for the local player. An empty
    // list leaves the earlier options in place.
    std::vector<AvE::RewardOptionData> rewardOptions;
    static void describe(auto& type) { Fields<&ClaimNodeRewardResponse::rewardOptions>(type); }
  };
  void ClaimNodeReward(const std::string& instanceId, std::int32_t nodeId, ReplyCallback callback);
  void SelectReward(const std::string& instanceId, std::int32_t nodeId, std::int32_t rewardIndex,
                    ReplyCallback callback);
  void MarkRewardsViewed(const std::string& aveId, ReplyCallback callback);
  void ClaimRewards(const std::string& aveId, ReplyCallback callback);

  // ---- Decks, healing and action points
  void MarkDeckViewed(const std::string& instanceId, ReplyCallback callback);
  void ReplaceDeckSlot(const std::string& instanceId, const std::string& commanderId, std::int32_t slotIndex,
                       const std::string& unitId, ReplyCallback callback);
  void HealCommander(const std::string& instanceId, const std::string& commanderId, bool wantsToBuy,
                     ReplyCallback callback);
  void BuyAP(const std::string& instanceId, std::int32_t amount, ReplyCallback callback);
  void UseConsumableAP(const std::string& instanceId, std::int32_t amount, ReplyCallback callback);

  // ---- Bookmarks and sharing
  using Bookmark = Hux::Zentro::Bookmark;
  // The callback for this request takes the whole Response in AvEManager, which needs the error
  // code and not just the message.
  void CreateBookmarkForAvE(const std::string& instanceId, const Bookmark& bookmarkData, ReplyCallback onComplete);
  void UpdateBookmarkForAvE(const std::string& instanceId, std::int32_t id, const std::string& guid,
                            const std::string& name, ReplyCallback onComplete);
  void DeleteBookmarkForAvE(const std::string& instanceId, const std::string& guid, ReplyCallback onComplete);
  void ShareAvEHex(const std::string& cid, const std::string& instanceId, std::int32_t nodeId, ReplyCallback callback);

  // ---- For developers, if the backend allows it
  void DebugIncActionPoints(const std::string& aveId, std::int32_t actionPoints);
  void DebugElitesKilled(const std::string& aveId, std::int32_t count);
  void DebugClearNode(const std::string& instanceId, std::int32_t nodeId, ReplyCallback callback);
  // Without a callback, the caller gets neither a result nor an error from this request.
  void DebugClearCombat(const std::string& instanceId, std::int32_t nodeId);
  void DebugIncTimer(const std::string& instanceId, std::int32_t time);
  void DebugIncAPTimer(const std::string& instanceId, std::int32_t time);
  void DebugKillElite(const std::string& instanceId);
  void DebugRevealMap(const std::string& instanceId);
  void DebugDelete(const std::string& aveId);
  void DebugGrantRewards(const std::string& aveId);
  void DebugResetContextuals();

 private:
  using Members = Hux::Zentro::RequestData::Members;
  // Takes the pointer by reference in order to reset the reply's own field. A null pointer is left
  // alone, since HasMap is called only on an existing instance.
  static void DropInstanceWithoutMap(std::shared_ptr<AvE::InstanceData>& instance) {
    if (instance && !instance->HasMap()) instance = nullptr;
  }
  void Get(std::string_view path, Members data, ReplyCallback callback = {});
  void Post(std::string_view path, Members data, ReplyCallback callback);

  Hux::Zentro::EndPoint& _api;
};
