/*
 * Sends the map's requests to the world server and turns the answers into calls of the given
 * callbacks. Initialize has to run first, because it creates the _api that nearly all requests go
 * through; Connect then fills in the continent and the player's first entities and rallies from
 * the login data. The helpers at the top wrap a callback and so decide what a failure becomes:
 * silence, null or a log entry. Changes of continent and refreshes meet in SetWorldData. Stealable
 * goods are the one kind of answer cached here. Some handlers capture `this`, so the manager must
 * outlive their requests.
 */
#include "client/world/data/WorldManager.h"

#include "client/army/rallies/RallyActions.h"
#include "client/core/runtime/Time.h"
#include "client/kernel/WylLogger.h"
#include "client/modes/GameModeCog.h"
#include "client/modes/region/RegionModeInitData.h"
#include "client/region/data/BaseData.h"
#include "client/region/scene/HomeMapController.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/ClientConfig.h"
#include "client/rules/world/ArmyCommands.h"
#include "client/rules/world/FindCommands.h"
#include "client/rules/world/RallyCommands.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/ExternalServices.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/services/NotificationsManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/store/OffersManager.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/core/Class.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/Text.h"

namespace {

WylCommon::WylLogger& worldLog() { return WylCommon::WylLogger::GetLogger<WorldManager>(); }

// Drops the error without logging it, so the receiver can't tell a failure from an answer that is
// still on its way. Use it where nobody waits for the outcome; T is deduced from the callback's
// parameter.
template <class T>
WorldAPI::Callback<T> OnSuccess(Hux::Action<const T&> callback) {
  return [callback = std::move(callback)](const std::string& error, const T& result) {
    if (error.empty()) callback(result);
  };
}

// The receiver gets a pointer to the result that the API passed by reference. It is only good
// during the call, so a receiver that wants to keep the data must copy it.
template <class T>
WorldAPI::Callback<T> NullOnError(Hux::Action<const T*> callback) {
  return [callback = std::move(callback)](const std::string& error, const T& result) {
    callback(error.empty() ? &result : nullptr);
  };
}

// Responses are already shared pointers, so this overload passes a null response instead of a
// pointer to one. It also hides a response that arrived together with an error.
WorldAPI::OnResponse NullOnError(WorldManager::OnResponse callback) {
  return [callback = std::move(callback)](const std::string& error, const WorldManager::Response& response) {
    callback(error.empty() ? response : nullptr);
  };
}

// For requests that answer with nothing but an error. This overload is chosen when the callback
// takes no arguments.
WorldAPI::OnDone OnSuccess(Hux::Action<> callback) {
  return [callback = std::move(callback)](const std::string& error) {
    if (error.empty()) callback();
  };
}

// Lets OnLoaded treat byte arrays and shared pointers alike: what has empty() is missing when it
// is empty, and the rest is missing when it is null. The test has to be `if constexpr`, because
// the branch that doesn't fit the type would not compile.
template <class T>
bool IsMissing(const T& loaded) {
  if constexpr (requires { loaded.empty(); }) {
    return loaded.empty();
  } else {
    return !loaded;
  }
}

// Returns a handler that passes the result on. If there is none, it also logs `failure`, followed by the id.
template <class T>
WorldAPI::Callback<T> OnLoaded(std::string_view failure, const std::string& id, Hux::Action<const T&> callback) {
  // `failure` is captured as a view, without its text, so callers must pass a literal or something
  // else that outlives the request. `id` is copied and may be a temporary.
  return [failure, id, callback = std::move(callback)](const std::string& error, const T& loaded) {
    if (!error.empty()) {
      // An error takes precedence, so a failed request is logged once, although its result is
      // usually missing too.
      worldLog().Error("{0}{1} err={2}", failure, id, error);
    } else if (IsMissing(loaded)) {
      worldLog().Error("{0}{1}", failure, id);
    }
    // Called after an error as well, so that a loader waiting for the result can go on. The
    // receiver has to check for a missing result itself.
    callback(loaded);
  };
}

// Claiming and abandoning differ only in the route: "claimHome" with the cid "c5" posts to
// "/alliances_nox/claimHome/c5". The request goes straight to the hub's endpoint instead of
// through _api. The callback may be empty, and otherwise receives true if there was no error.
void ChangeAllianceHome(std::string_view route, const std::string& cid, const std::string& eid, std::int64_t aid,
                        Hux::Action<bool> callback) {
  Hux::Zentro::Hub::Instance()->ApiEndPoint()->Post(fmt::format("/alliances_nox/{}/{}", route, cid),
                                                    {{"eid", eid}, {"aid", aid}},
                                                    [callback = std::move(callback)](const std::string& error) {
                                                      if (callback) callback(error.empty());
                                                    });
}

}  // namespace

// Static, so that callers need no manager of their own. A missing manager and a continent that
// isn't loaded both give null, and callers can't tell the two apart.
std::shared_ptr<ClientContinentContext> WorldManager::PrimaryContinentContext() {
  const auto* world = Hux::Zentro::Hub::Find<WorldManager>();
  return world ? world->_context : nullptr;
}

// The local copy of the pointer keeps the context alive during the lookup.
std::shared_ptr<WorldShared::EntityData> WorldManager::HomeBaseEntity() {
  const auto context = PrimaryContinentContext();
  return context ? context->GetHomeBaseEntity() : nullptr;
}

// The API keeps working on the hub's endpoint, so this must run before the first request; the
// methods below use _api without checking it.
void WorldManager::Initialize(const Hux::Zentro::Config&) {
  _api = std::make_unique<WorldAPI>(*Hub().ApiEndPoint());
  worldLog().SetSeverityThreshold(WylCommon::WYLLOG_Verbose);
}

// Takes the continent from the login data, so the login must be complete. The state is set last,
// when CID and MapId are already valid, because OnEnteredForeground relies on that order.
void WorldManager::Connect() {
  const Json& data = Hub().LoginManager->LoginData();
  WorldAPI::PlayerContinent playerContinent = WorldAPI::PlayerContinent::Read(data);
  CID = playerContinent.cid;
  MapId = playerContinent.mapId;
  // Each list is replaced only if the login data contains its field as text. Otherwise the list
  // from before stays, if it has not been fetched yet.
  if (data["userEntities"].IsText()) initialLocalEntities = std::move(playerContinent.userEntities);
  if (data["activeRallies"].IsText()) initialActiveRallies = std::move(playerContinent.activeRallies);
  SetState(Hux::Zentro::SubSystemState::Connected);
}

// Clearing also drops the callbacks that still wait in the cache. If an answer arrives after this,
// OnTargetInfo simply creates a new entry for it.
void WorldManager::Disconnect(bool) {
  stealableGoodsLookup.clear();  // otherwise goods whose response was lost would never be requested again
}

// Replaces the continent and both lists together, so that they belong to the same continent. It
// leaves _context alone: until the caller sets a new one, PrimaryContinentContext still returns
// the old continent.
void WorldManager::SetWorldData(const WorldAPI::PlayerContinent& playerContinent) {
  CID = playerContinent.cid;
  MapId = playerContinent.mapId;
  initialLocalEntities = playerContinent.userEntities;
  initialActiveRallies = playerContinent.activeRallies;
  Hux::Zentro::MarketingProfile::Instance().SetCustomAttribute("continentId", CID);
}

// Entities and rallies may have changed while the game was in the background. Without a continent,
// a connection or a loaded context there is nothing to refresh.
void WorldManager::OnEnteredForeground() {
  if (CID.empty() || State() != Hux::Zentro::SubSystemState::Connected || !_context) return;
  _api->GetEntitiesAndActiveRallies(CID, OnSuccess<WorldAPI::PlayerContinent>({this, &WorldManager::OnRefreshed}));
}

// Passes the current CID and MapId back in, so a refresh replaces the two lists but can't move the
// player to another continent.
void WorldManager::OnRefreshed(const WorldAPI::PlayerContinent& playerContinent) {
  SetWorldData({CID, MapId, playerContinent.userEntities, playerContinent.activeRallies});
  ReactiveViewLayer::Dispatcher::Dispatch(SetActiveRallies{playerContinent.activeRallies});
  // Checked again, because the context may have been reset while the request was under way. The
  // entities are then still kept in initialLocalEntities for whoever loads the continent next.
  if (_context)
    engine::NotifyAll("WorldManager.onLocalEntitiesReceived", onLocalEntitiesReceived, playerContinent.userEntities);
}

// Messages other than these two are ignored. A teleported entity is also ignored while no
// continent is loaded, because there is no cache to put it in.
void WorldManager::Async(const std::string& message, const Json& payload) {
  if (message == "updateSectors") {
    // Listeners can rely on getting a list or null, whatever the server sent.
    engine::NotifyAll("WorldManager.onSectorsUpdated", onSectorsUpdated, payload.IsList() ? payload : Json());
  } else if (message == "EntityTeleported" && _context) {
    _context->caches().AddOrUpdate(engine::ReadRecord<std::shared_ptr<EntityData>>(payload, message));
  }
}

// Must be paired with Shutdown, which removes the same handler and turns the offers listener off
// again.
void WorldManager::WorldStart() {
  ::OffersManager::EnableOffersListener(true);
  ::OffersManager::MaybeShowOfferForLocation("world");
  Hub().NotificationsManager->OnLaunchedLocalNotification += {this, &WorldManager::OnLaunchedLocalNotification};
}

void WorldManager::Shutdown() {
  ::OffersManager::EnableOffersListener(false);
  // The object and method must match those added in WorldStart, or the handler would stay
  // subscribed after the map is closed.
  Hub().NotificationsManager->OnLaunchedLocalNotification -= {this, &WorldManager::OnLaunchedLocalNotification};
}

// The notification's id consists of the player, the type and the item, such as "1001:BuildingEntityId:b12".
void WorldManager::OnLaunchedLocalNotification(const std::string& id) {
  // Each TakeUntil cuts one part off the front of `rest`. For "1001:BuildingEntityId:b12" the
  // parts are "1001", "BuildingEntityId" and "b12"; if there are too few parts, the item is empty.
  // The parts are views into `id`.
  std::string_view rest = id;
  const std::string_view uid = engine::TakeUntil(':', rest);
  const std::string_view type = engine::TakeUntil(':', rest);
  const std::string_view item = engine::TakeUntil(':', rest);
  // A notification may have been scheduled for another account on the same device, so its uid must
  // be the local player's. Both ways of opening an item also need the player to have a base.
  if (uid != std::to_string(LocalPlayerUtils::uid()) || item.empty() || !LocalPlayerUtils::HasBase()) return;
  if (type != "BuildingEntityId") {
    HomeMapController::RegionFindItem(item, type);
    return;
  }
  using WylGameplay::GameModeCog;
  // A building is shown by entering the region mode with the player's base. The views are copied
  // into strings here, because the init data may be used after `id` is gone.
  GameModeCog::GetInstance()->TransitionTo(
      GameModeCog::MODE_REGION,
      RegionModeInitData{LocalPlayerUtils::HomeBase()->baseId, std::string(item), std::string(type)});
}

void WorldManager::LoadContinentConfig(const std::string& id,
                                       Action<const std::shared_ptr<WorldShared::ContinentData>&> callback) {
  _api->GetContinentConfig(id, OnLoaded("Couldn't load continent for cid=", id, std::move(callback)));
}

void WorldManager::LoadHexTypes(const std::string& id, Action<const engine::Bytes&> callback) {
  _api->GetHexTypes(id, OnLoaded("Couldn't load hexTypes for cid=", id, std::move(callback)));
}

void WorldManager::LoadHexTiers(const std::string& id, Action<const engine::Bytes&> callback) {
  _api->GetHexTiers(id, OnLoaded("Couldn't load hexTiers for cid=", id, std::move(callback)));
}

// Asks by the map's id instead of the continent's, since continents can share a map. Pass MapId
// here, not CID.
void WorldManager::LoadMapHexTypes(const std::string& mapId, Action<const engine::Bytes&> callback) {
  _api->GetMapHexTypes(mapId, OnLoaded("Couldn't load hexTypes for mapId=", mapId, std::move(callback)));
}

void WorldManager::GetContinentList(Action<const std::vector<std::string>&> callback) {
  _api->GetContinentList([callback = std::move(callback)](const std::string& error, const auto& continents) {
    if (!error.empty()) {
      worldLog().Error("Couldn't load continent list. err={0}", error);
    } else if (continents.empty()) {
      worldLog().Error("Continent list came back empty");
    }
    // Built after a failure too, so the callback is called in each case, with whatever ids there
    // are.
    std::vector<std::string> ids;
    for (const WorldShared::ContinentData& continent : continents) ids.push_back(continent.cid);
    callback(ids);
  });
}

// Shared by both ways of leaving a continent. `failure` is kept as a view and must be a literal,
// as in OnLoaded.
WorldAPI::Callback<WorldAPI::PlayerContinent> WorldManager::OnContinentChanged(std::string_view failure,
                                                                               Action<const std::string&> callback) {
  return [this, failure, callback = std::move(callback)](const std::string& error,
                                                         const WorldAPI::PlayerContinent& playerContinent) {
    if (error.empty()) {
      // Done before the callback, so that the callback already finds the new CID, MapId and
      // initial lists. After an error the old ones stay in place.
      SetWorldData(playerContinent);
    } else {
      worldLog().Error("{0}{1}", failure, error);
    }
    callback(error);
  };
}

void WorldManager::ChangeContinent(const std::string& newCid, bool joinAlliance, Action<const std::string&> callback) {
  _api->ChangeContinent(newCid, joinAlliance,
                        OnContinentChanged("Couldn't change continent. err=", std::move(callback)));
}

void WorldManager::MigrateOffNUEIsland(const std::string& desiredCid, Action<const std::string&> callback) {
  _api->MigrateOffNUEIsland(desiredCid,
                            OnContinentChanged("Couldn't migrate off NUE island. err=", std::move(callback)));
}

void WorldManager::GetEntities(const std::string& cid, const std::vector<std::string>& ids,
                               Action<const Entities&> callback) {
  _api->GetEntities(cid, ids, OnSuccess(std::move(callback)));
}

void WorldManager::GetObjects(const std::string& cid, const std::vector<std::string>& ids,
                              Action<const WorldAPI::Objects&> callback) {
  _api->GetObjects(cid, ids, OnSuccess(std::move(callback)));
}

void WorldManager::GetEntitiesByType(const std::string& cid, std::int32_t type, Action<const Entities*> callback) {
  _api->GetEntitiesByType(cid, type, NullOnError(std::move(callback)));
}

void WorldManager::GetEntitiesForOverview(const std::string& cid, Action<const Entities*> callback) {
  _api->GetEntitiesForOverview(cid, NullOnError(std::move(callback)));
}

void WorldManager::GetAllianceEntities(const std::string& cid, Action<const Entities*> callback) {
  _api->GetAllianceEntities(cid, NullOnError(std::move(callback)));
}

void WorldManager::GetSector(const std::string& cid, std::int32_t index,
                             Action<const std::shared_ptr<WorldShared::SectorData>&> callback) {
  // Captures copies, because the caller's strings may be gone when the answer arrives. The
  // callback is called even after an error, so a loader does not wait forever for a sector.
  _api->GetSector(cid, index, [=](const std::string& error, const std::shared_ptr<WorldShared::SectorData>& sector) {
    if (!error.empty()) {
      worldLog().Error("Failed to load sector! cid={0} sectorIndex={1} err={2}", cid, index, error);
    }
    callback(sector);
  });
}

void WorldManager::GetSectors(const std::string& cid, const Json& sectors, Action<const WorldAPI::Sectors*> callback) {
  _api->GetSectors(cid, sectors, [=](const std::string& error, const WorldAPI::Sectors& loadedSectors) {
    if (!error.empty()) worldLog().Error("Failed to get sectors! cid={0} err={1}", cid, error);
    // The pointer is only good during the call, as with NullOnError; this handler is written out
    // so that the failure is also logged with the continent.
    callback(error.empty() ? &loadedSectors : nullptr);
  });
}

// The continent's id is not needed, because the leaderboard's id determines the continent.
void WorldManager::GetLeaderBoard(const std::string&, const std::string& id,
                                  Action<const std::shared_ptr<WorldShared::LeaderboardData>&> callback) {
  _api->GetLeaderBoard(id, OnSuccess(std::move(callback)));
}

void WorldManager::MoveArmy(const std::string& cid, const std::string& commanderId, const std::string& eid,
                            const std::string& armyId, HexPos dest,
                            Action<const std::string&, const Response&> callback) {
  // The error is dropped, but the response is passed on even after a failure, since it may hold
  // the server's reason. `armyId` is copied into the handler, so that a caller with several armies
  // under way can match the answers.
  _api->MoveArmy(cid, commanderId, eid, armyId, dest,
                 [=](const std::string&, const Response& response) { callback(armyId, response); });
}

void WorldManager::AssembleAndSendArmy(const std::string& cid, const std::string& commanderId,
                                       const std::string& armyId, HexPos dest, bool isJoiningRally,
                                       const std::string& rallyLeaderEid, std::int32_t debugFlags,
                                       Action<const std::string&, const Response&> callback) {
  _api->AssembleAndSendArmy(cid, commanderId, armyId, dest, isJoiningRally, rallyLeaderEid, debugFlags,
                            [=](const std::string&, const Response& response) { callback(armyId, response); });
}

void WorldManager::SendArmyHome(const std::string& cid, const std::string& eid,
                                Action<const std::string&, const Response&> callback) {
  _api->SendArmyHome(cid, eid, [=](const std::string& error, const Response& response) {
    // Unlike MoveArmy, a failure is not reported, and the callback may be empty.
    if (error.empty() && callback) callback(eid, response);
  });
}

void WorldManager::FetchArmyPower(const std::string& cid, std::int64_t uid, const std::string& armyId,
                                  const std::string& commanderId, Action<const Json&> callback) {
  _api->FetchArmyPower(cid, uid, armyId, commanderId, std::move(callback));
}

void WorldManager::TeleportBase(const std::string& cid, HexPos dest, std::int32_t destType, OnResponse callback) {
  _api->TeleportBase(cid, dest, destType, OnSuccess(std::move(callback)));
}

// The callback goes to the API unwrapped, so it receives the error as well as the response, unlike
// the one of TeleportBase.
void WorldManager::RepairBase(const std::string& cid, const std::string& eid, WorldAPI::OnResponse callback) {
  _api->RepairBase(cid, eid, std::move(callback));
}

void WorldManager::ClaimAllianceHome(const std::string& cid, const std::string& eid, std::int64_t aid,
                                     Action<bool> callback) {
  ChangeAllianceHome("claimHome", cid, eid, aid, std::move(callback));
}

void WorldManager::AbandonAllianceHome(const std::string& cid, const std::string& eid, std::int64_t aid,
                                       Action<bool> callback) {
  ChangeAllianceHome("abandonHome", cid, eid, aid, std::move(callback));
}

// Answers from the cache if it can, and then calls back before returning; otherwise it calls back
// when the answer arrives. Callers must cope with both.
void WorldManager::GetStealableGoods(std::int64_t uid, StealableGoodDel callback) {
  StealableGoodCache& cache = stealableGoodsLookup[uid];
  const auto& config = BalanceDataFacade::Instance().Section(&BalanceData::client_config);
  // Goods count as fresh for less than the threshold: with a threshold of 60 and goods received at
  // 1000, a call at 1059 uses the cache and one at 1060 sends a request. After a failure the goods
  // are null, so the time does not matter.
  if (cache.stealableGoods && Hux::Time::Now() < cache.modifiedTS + config.StealableGoodsRequestThreshold) {
    // Passes a copy of the pointer, which keeps the goods alive even if the callback changes or
    // clears the cache.
    if (callback) callback(StealableGoods(cache.stealableGoods), uid);
    return;
  }
  cache.callbacks += callback;
  // Sets the flag and tests its old value in one step. If two panels ask for the same player
  // before the answer arrives, the first sends the request and the second only adds its callback;
  // one answer then serves both.
  if (std::exchange(cache.isRequested, true)) return;
  // Captures the uid and not the cache entry, because Disconnect may remove the entry before the
  // answer arrives. The request uses the player's current continent, though the cache is keyed by
  // uid alone.
  _api->FetchTargetInfo(CID, uid, [this, uid](const std::string& error, const WorldAPI::FetchTargetInfoResult& info) {
    OnTargetInfo(
        uid, error.empty() ? std::make_shared<const std::vector<RedeemerObject>>(info.stealableResources) : nullptr);
  });
}

// After a failure `goods` is null, so that the next GetStealableGoods requests them again.
void WorldManager::OnTargetInfo(std::int64_t uid, StealableGoods goods) {
  StealableGoodCache& cache = stealableGoodsLookup[uid];
  // Takes the callbacks out before calling them. One that calls GetStealableGoods again then works
  // with a complete entry: after a success it is served from the cache, after a failure it starts
  // a new request. For this, all the fields must be set before NotifyAll.
  const StealableGoodDel callback = std::exchange(cache.callbacks, {});
  cache.modifiedTS = Hux::Time::Now();
  cache.stealableGoods = goods;
  cache.isRequested = false;
  engine::NotifyAll("the callback of a request for stealable goods", callback, goods, uid);
}

// Neither reads nor fills the cache of stealable goods, so each call sends a request.
void WorldManager::FetchTargetInfo(const std::string& cid, std::int64_t uid,
                                   Action<const WorldAPI::FetchTargetInfoResult&> callback) {
  _api->FetchTargetInfo(cid, uid, OnSuccess(std::move(callback)));
}

// Ignores the transport's error and goes by the response: its message, if there is one, is the
// error. The handler holds the context, so the continent stays alive until the answer arrives.
WorldAPI::OnResponse WorldManager::OnItemUse(const std::shared_ptr<ClientContinentContext>& context,
                                             Action<const std::string&> callback) {
  return [=](const std::string&, const Response& response) {
    if (!response) return;
    const std::string error = response->msg.value_or("");
    const auto* use = dynamic_cast<const WorldShared::UseItemResponse*>(response.get());
    // The cast gives null if the server answered with another type of response, and the entity is
    // optional too. The cache is updated before the callback, which can therefore read the
    // entity's new state from the context.
    if (error.empty() && use && use->entity) context->caches().AddOrUpdate(use->entity);
    callback(error);
  };
}

void WorldManager::UseItem(const std::shared_ptr<ClientContinentContext>& context, const std::string& itemId,
                           const std::string& eid, HexPos dest, Action<const std::string&> callback) {
  // Takes the cid from the context instead of the CID member, so that the command and the later
  // cache update concern the same continent. The command lists `eid` before `itemId`, the reverse
  // of this method's parameters; both are strings, so the compiler would not notice a swap.
  _api->UseItem(context->continent().CID(), WorldShared::UseItemCommand{eid, itemId, dest},
                OnItemUse(context, std::move(callback)));
}

void WorldManager::BuyAndUseItem(const std::shared_ptr<ClientContinentContext>& context, const std::string& itemId,
                                 const std::string& eid, HexPos dest, Action<const std::string&> callback) {
  _api->BuyAndUseItem(context->continent().CID(), WorldShared::UseItemCommand{eid, itemId, dest},
                      OnItemUse(context, std::move(callback)));
}

void WorldManager::LaunchRally(const std::string& cid, const std::string& eid, OnResponse callback) {
  _api->SendCommand(cid, WorldShared::LaunchRallyCommand{.eid = eid}, OnSuccess(std::move(callback)));
}

void WorldManager::GetPendingRallies(OnResponse callback) { _api->GetPendingRallies(OnSuccess(std::move(callback))); }

void WorldManager::GetActiveRallies(OnResponse callback) { _api->GetActiveRallies(OnSuccess(std::move(callback))); }

void WorldManager::FindObject(const std::string& cid, const Command& command, OnResponse callback) {
  _api->SendCommand(cid, command, OnSuccess(std::move(callback)));
}

// Builds the command for a search for a single type of object, and sends it through the other
// overload. `tier` becomes the command's minTier.
void WorldManager::FindObject(const std::string& cid, std::int64_t uid, HexPos searchPos, WorldShared::ObjectType type,
                              const std::string& configId, std::int32_t tier, const std::string& faction,
                              OnResponse callback) {
  const WorldShared::FindObjectCommand command{.uid = uid,
                                               .searchPos = searchPos,
                                               .objectTypes = {type},
                                               .faction = faction,
                                               .configId = configId,
                                               .minTier = tier};
  FindObject(cid, command, std::move(callback));
}

void WorldManager::FindAllCombats(const std::string& cid, float combatPower, OnResponse callback) {
  // The callback takes a response, so this picks the NullOnError overload that passes null, and a
  // search that fails still ends for the caller.
  _api->FindAllCombats(cid, combatPower, NullOnError(std::move(callback)));
}

void WorldManager::FindTargets(const std::string& cid, const std::string& itemId, float combatPower,
                               OnResponse callback) {
  _api->FindTargets(cid, itemId, combatPower, NullOnError(std::move(callback)));
}

void WorldManager::FetchCombatResults(const std::string& cid, const std::string& battleKnobId,
                                      Action<const WorldAPI::CombatResults&> callback) {
  _api->FetchCombatResults(cid, battleKnobId, std::move(callback));
}

void WorldManager::AllianceShareHex(const std::string& cid, HexPos pos, const std::string& type,
                                    const std::string& ownerName, Action<> callback) {
  _api->AllianceShareHex(cid, pos, type, ownerName, OnSuccess(std::move(callback)));
}

void WorldManager::AllianceShareCombat(const CombatShareData& combat, const std::string& description,
                                       Action<> callback) {
  _api->AllianceShareCombat(combat, description, OnSuccess(std::move(callback)));
}

void WorldManager::SendDebugCommand(const std::string& cid, const Command& command, OnResponse callback) {
  _api->SendDebugCommand(cid, command, OnSuccess(std::move(callback)));
}

// There is no callback, so the caller does not learn whether the change succeeded.
void WorldManager::DebugSetBaseTurretState(const std::string& cid, const std::string& eid, std::int32_t tid,
                                           float state) {
  _api->DebugSetBaseTurretState(cid, eid, tid, state);
}

void WorldManager::DebugTiming(const std::string& cid, float time, bool withWorld, Action<float> callback) {
  _api->DebugTiming(cid, time, withWorld, std::move(callback));
}
