/*
 * Translates each action of the mode into one request to the backend. The public methods choose a
 * path and name their values, and the private-looking pair Get and Post adds the API version,
 * attaches the values and sends the request. Results come back solely through the callback, as no
 * method returns anything or keeps state here. Even actions that change something go out with Get;
 * Post serves bookmarks and sharing.
 */
#include "client/modes-extra/ave/data/AvEAPI.h"

#include <utility>

using Hux::Zentro::RequestData;
using Hux::Zentro::RequestPtr;

// Shared by Get and Post, so that the version goes along with whatever they send. It must run
// before the request is handed to Service.
static void AddData(const RequestPtr& request, const RequestData& data) {
  request->AddData("api", AvEAPI::AvEAPIVersion);
  request->AddData(data.table);
}

// The request is created, filled and then sent, in that order. The callback is taken by value and
// moved on, so a caller that needs it again must pass a copy.
void AvEAPI::Get(std::string_view path, Members data, ReplyCallback callback) {
  const RequestPtr request = _api.Get(path);
  AddData(request, data);
  _api.Service(request, std::move(callback));
}

// Differs from Get only in how the request is created; version, values and callback are treated
// alike.
void AvEAPI::Post(std::string_view path, Members data, ReplyCallback callback) {
  const RequestPtr request = _api.Post(path);
  AddData(request, data);
  _api.Service(request, std::move(callback));
}

void AvEAPI::Fetch(ReplyCallback callback) { Get("/ave/fetch/", {}, std::move(callback)); }

// The id becomes part of the path exactly as given: "x1" leads to "/ave/start/x1". An empty id
// would leave the bare path.
void AvEAPI::Start(const std::string& aveConfigId, ReplyCallback callback) {
  Get("/ave/start/" + aveConfigId, {}, std::move(callback));
}

// Both ids go into the path, run first and then squad map, so "a1" and "i7" give
// "/ave/join/a1/i7". Both are strings, and swapping them would compile without complaint. The
// commanders travel as a list among the values.
void AvEAPI::Join(const std::string& aveId, const std::string& instanceId, const std::vector<std::string>& commanderIds,
                  ReplyCallback callback) {
  Get("/ave/join/" + aveId + "/" + instanceId, {{"commanderIds", commanderIds}}, std::move(callback));
}

// Here the id is sent as a named value and not as part of the path, unlike in Start and Join.
void AvEAPI::TryToEnd(const std::string& aveId, ReplyCallback callback) {
  Get("/ave/tryToEnd/", {{"aveId", aveId}}, std::move(callback));
}

// ---- A squad's map

void AvEAPI::FetchInstance(const std::string& instanceId, ReplyCallback callback) {
  Get("/ave/fetchInstance/", {{"instanceId", instanceId}}, std::move(callback));
}

void AvEAPI::RefreshPurchases(const std::string& instanceId, ReplyCallback callback) {
  Get("/ave/refreshPurchases/", {{"instanceId", instanceId}}, std::move(callback));
}

// The army's power is passed in by the caller and sent unchanged; it is not worked out from the
// deck here. Commander and deck are both strings, so their order at the call deserves care.
void AvEAPI::StartCombat(const std::string& instanceId, std::int32_t nodeId, const std::string& commanderId,
                         const std::string& deckId, std::int32_t armyPower, ReplyCallback callback) {
  Get("/ave/startCombat/",
      {{"instanceId", instanceId},
       {"nodeId", nodeId},
       {"commanderId", commanderId},
       {"deckId", deckId},
       {"armyPower", armyPower}},
      std::move(callback));
}

void AvEAPI::ClaimCrate(const std::string& instanceId, std::int32_t nodeId, ReplyCallback callback) {
  Get("/ave/claimCrate/", {{"instanceId", instanceId}, {"nodeId", nodeId}}, std::move(callback));
}

void AvEAPI::ClaimTower(const std::string& instanceId, std::int32_t nodeId, ReplyCallback callback) {
  Get("/ave/claimTower/", {{"instanceId", instanceId}, {"nodeId", nodeId}}, std::move(callback));
}

void AvEAPI::MovePlayer(const std::string& instanceId, std::int32_t nodeId, ReplyCallback callback) {
  Get("/ave/movePlayer/", {{"instanceId", instanceId}, {"nodeId", nodeId}}, std::move(callback));
}

// ---- Rewards

void AvEAPI::ClaimNodeReward(const std::string& instanceId, std::int32_t nodeId, ReplyCallback callback) {
  Get("/ave/claimNodeReward/", {{"instanceId", instanceId}, {"nodeId", nodeId}}, std::move(callback));
}

// Sends the three values that the SelectReward action carries. Node and index have the same type,
// so a mix-up would go unnoticed by the compiler.
void AvEAPI::SelectReward(const std::string& instanceId, std::int32_t nodeId, std::int32_t rewardIndex,
                          ReplyCallback callback) {
  Get("/ave/selectReward/", {{"instanceId", instanceId}, {"nodeId", nodeId}, {"rewardIndex", rewardIndex}},
      std::move(callback));
}

void AvEAPI::MarkRewardsViewed(const std::string& aveId, ReplyCallback callback) {
  Get("/ave/markRewardsViewed/", {{"aveId", aveId}}, std::move(callback));
}

void AvEAPI::ClaimRewards(const std::string& aveId, ReplyCallback callback) {
  Get("/ave/claimRewards/", {{"aveId", aveId}}, std::move(callback));
}

// ---- Decks, healing and action points

void AvEAPI::MarkDeckViewed(const std::string& instanceId, ReplyCallback callback) {
  Get("/ave/markDeckViewed/", {{"instanceId", instanceId}}, std::move(callback));
}

// The values are listed in another order than the parameters, which does no harm because each is
// sent under its own name.
void AvEAPI::ReplaceDeckSlot(const std::string& instanceId, const std::string& commanderId, std::int32_t slotIndex,
                             const std::string& unitId, ReplyCallback callback) {
  Get("/ave/replaceDeckSlot/",
      {{"instanceId", instanceId}, {"slotIndex", slotIndex}, {"unitId", unitId}, {"commanderId", commanderId}},
      std::move(callback));
}

// The flag is sent along as it is; whether the healing is paid for is not decided here.
void AvEAPI::HealCommander(const std::string& instanceId, const std::string& commanderId, bool wantsToBuy,
                           ReplyCallback callback) {
  Get("/ave/healCommander/", {{"instanceId", instanceId}, {"commanderId", commanderId}, {"wantsToBuy", wantsToBuy}},
      std::move(callback));
}

// The amount is not checked here, so zero or a negative number would be sent too. The same holds
// for UseConsumableAP, which has the same values but another path.
void AvEAPI::BuyAP(const std::string& instanceId, std::int32_t amount, ReplyCallback callback) {
  Get("/ave/buyAP/", {{"instanceId", instanceId}, {"amount", amount}}, std::move(callback));
}

void AvEAPI::UseConsumableAP(const std::string& instanceId, std::int32_t amount, ReplyCallback callback) {
  Get("/ave/useConsumableAP/", {{"instanceId", instanceId}, {"amount", amount}}, std::move(callback));
}

// ---- Bookmarks and sharing

void AvEAPI::CreateBookmarkForAvE(const std::string& instanceId, const Bookmark& bookmarkData,
                                  ReplyCallback onComplete) {
  // Takes the id, the name and the position q and r from the bookmark. No guid is sent, though the
  // calls that update or delete a bookmark need one.
  Post("/ave/createBookmark",
       {{"instanceId", instanceId},
        {"id", bookmarkData.id},
        {"name", bookmarkData.name},
        {"q", bookmarkData.q},
        {"r", bookmarkData.r}},
       std::move(onComplete));
}

// Sends both the id and the guid, but no position, so this call cannot move a bookmark to another
// place.
void AvEAPI::UpdateBookmarkForAvE(const std::string& instanceId, std::int32_t id, const std::string& guid,
                                  const std::string& name, ReplyCallback onComplete) {
  Post("/ave/updateBookmark", {{"instanceId", instanceId}, {"name", name}, {"id", id}, {"guid", guid}},
       std::move(onComplete));
}

// The guid alone, together with the instance, tells which bookmark is meant; the numeric id is not
// used.
void AvEAPI::DeleteBookmarkForAvE(const std::string& instanceId, const std::string& guid, ReplyCallback onComplete) {
  Post("/ave/deleteBookmark", {{"instanceId", instanceId}, {"guid", guid}}, std::move(onComplete));
}

void AvEAPI::ShareAvEHex(const std::string& cid, const std::string& instanceId, std::int32_t nodeId,
                         ReplyCallback callback) {
  // Calls the underlying API directly instead of this class's Post, so AddData does not run and
  // this class adds no version. The cid is part of the path, while the instance and the node are
  // values.
  _api.Post("/ave/shareHex/" + cid, {{"instanceId", instanceId}, {"nodeId", nodeId}}, std::move(callback));
}

// ---- For developers

void AvEAPI::DebugIncActionPoints(const std::string& aveId, std::int32_t actionPoints) {
  // Like most of the developer calls, this one takes no callback, so the caller is not told about
  // the reply here.
  Get("/ave/debugIncActionPoints/", {{"aveId", aveId}, {"actionPoints", actionPoints}});
}

// The path says "debugSetElitesKilled", which differs from the method's name; search for the path
// when tracing the request.
void AvEAPI::DebugElitesKilled(const std::string& aveId, std::int32_t count) {
  Get("/ave/debugSetElitesKilled/", {{"aveId", aveId}, {"count", count}});
}

// The one developer call that accepts a callback, for callers that must wait until the node has
// been dealt with.
void AvEAPI::DebugClearNode(const std::string& instanceId, std::int32_t nodeId, ReplyCallback callback) {
  Get("/ave/debugClearNode/", {{"instanceId", instanceId}, {"nodeId", nodeId}}, std::move(callback));
}

void AvEAPI::DebugClearCombat(const std::string& instanceId, std::int32_t nodeId) {
  Get("/ave/debugClearCombat", {{"instanceId", instanceId}, {"nodeId", nodeId}});
}

// Works on an instance and sends the time unchanged, without converting its unit. DebugIncAPTimer
// does the same with another path.
void AvEAPI::DebugIncTimer(const std::string& instanceId, std::int32_t time) {
  Get("/ave/debugIncTimer", {{"instanceId", instanceId}, {"time", time}});
}

void AvEAPI::DebugIncAPTimer(const std::string& instanceId, std::int32_t time) {
  Get("/ave/debugIncAPTimer", {{"instanceId", instanceId}, {"time", time}});
}

void AvEAPI::DebugKillElite(const std::string& instanceId) { Get("/ave/debugKillElite", {{"instanceId", instanceId}}); }
void AvEAPI::DebugRevealMap(const std::string& instanceId) { Get("/ave/debugRevealMap", {{"instanceId", instanceId}}); }
void AvEAPI::DebugDelete(const std::string& aveId) { Get("/ave/debugDelete", {{"aveId", aveId}}); }
void AvEAPI::DebugGrantRewards(const std::string& aveId) { Get("/ave/debugGrantRewards", {{"aveId", aveId}}); }
// Needs no id, so the values are empty and the request carries just the version that AddData puts
// in.
void AvEAPI::DebugResetContextuals() { Get("/ave/debugResetContextuals", {}); }
