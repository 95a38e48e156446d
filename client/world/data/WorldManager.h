#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "client/sdk/hub/SubSystem.h"
#include "client/world/data/ClientContinentContext.h"
#include "client/world/data/WorldAPI.h"

// Requests the map from the world server, and sends it the player's actions on the map:
//
//   Hub::Find<WorldManager>()->SendArmyHome(cid, eid, {this, &ArmyPanel::OnTurned});
//
// Unless noted otherwise, callbacks are only called on success. Those that receive a plain pointer are always called,
// with null after a failure. Main thread only.
class WorldManager : public Hux::Zentro::SubSystem {
 public:
  template <class... Args>
  using Action = Hux::Action<Args...>;
  using Response = WorldAPI::ResponsePtr;
  using Command = WorldAPI::Command;
  using EntityData = WorldShared::EntityData;
  using Entities = WorldAPI::Entities;
  using Rallies = std::vector<std::shared_ptr<WorldShared::ActiveRallyData>>;
  using OnResponse = Action<const Response&>;

  std::string CID;    // the player's continent
  std::string MapId;  // the continent's map, which other continents may share

  Action<const Json&> onSectorsUpdated;  // receives the payload of the message "updateSectors": a list, or null
  Action<const Entities&> onLocalEntitiesReceived;

  // Returns the player's continent; null until it is loaded.
  static std::shared_ptr<ClientContinentContext> PrimaryContinentContext();
  void SetPrimaryContinentContext(std::shared_ptr<ClientContinentContext> context) { _context = std::move(context); }
  // Returns the player's base as last seen, even if it is out of sight now; null if it is unknown or the player's
  // continent is not loaded.
  static std::shared_ptr<EntityData> HomeBaseEntity();

  // Return what the player had on the continent at login, on arrival or when the game last returned to the foreground.
  // Each list is returned only once.
  Entities GetInitialLocalEntities() { return std::exchange(initialLocalEntities, {}); }
  Rallies GetInitialActiveRallyData() { return std::exchange(initialActiveRallies, {}); }
  void SetWorldData(const WorldAPI::PlayerContinent& playerContinent);

  // ---- While the world map is open
  void WorldStart();
  void Shutdown();
  void OnLaunchedLocalNotification(const std::string& id);  // opens what the notification is about

  // ---- Continents
  // Calls back with null after a failure.
  void LoadContinentConfig(const std::string& id, Action<const std::shared_ptr<WorldShared::ContinentData>&> callback);
  void LoadHexTypes(const std::string& id, Action<const engine::Bytes&> callback);        // empty after a failure
  void LoadHexTiers(const std::string& id, Action<const engine::Bytes&> callback);        // empty after a failure
  void LoadMapHexTypes(const std::string& mapId, Action<const engine::Bytes&> callback);  // empty after a failure
  // Calls back with the continents' ids; empty after a failure.
  void GetContinentList(Action<const std::vector<std::string>&> callback);
  // Calls back with an error or an empty string. After a success the new continent still has to be prepared.
  void ChangeContinent(const std::string& newCid, bool joinAlliance, Action<const std::string&> callback);
  // Takes the player away from the tutorial's island, and calls back like ChangeContinent. If `desiredCid` is empty,
  // the server chooses the continent.
  void MigrateOffNUEIsland(const std::string& desiredCid, Action<const std::string&> callback);

  // ---- Entities and sectors
  void GetEntities(const std::string& cid, const std::vector<std::string>& ids, Action<const Entities&> callback);
  void GetObjects(const std::string& cid, const std::vector<std::string>& ids,
                  Action<const WorldAPI::Objects&> callback);
  void GetEntitiesByType(const std::string& cid, std::int32_t type, Action<const Entities*> callback);
  void GetEntitiesForOverview(const std::string& cid, Action<const Entities*> callback);
  void GetAllianceEntities(const std::string& cid, Action<const Entities*> callback);
  // Calls back with null after a failure.
  void GetSector(const std::string& cid, std::int32_t index,
                 Action<const std::shared_ptr<WorldShared::SectorData>&> callback);
  void GetSectors(const std::string& cid, const Json& sectors, Action<const WorldAPI::Sectors*> callback);
  void GetLeaderBoard(const std::string& cid, const std::string& id,
                      Action<const std::shared_ptr<WorldShared::LeaderboardData>&> callback);

  // ---- Armies
  // Always calls back, with `armyId` and the response, which is null if there was none.
  void MoveArmy(const std::string& cid, const std::string& commanderId, const std::string& eid,
                const std::string& armyId, HexPos dest, Action<const std::string&, const Response&> callback);
  // Always calls back, with `armyId` and the response, which is null if there was none.
  void AssembleAndSendArmy(const std::string& cid, const std::string& commanderId, const std::string& armyId,
                           HexPos dest, bool isJoiningRally, const std::string& rallyLeaderEid, std::int32_t debugFlags,
                           Action<const std::string&, const Response&> callback);
  // Calls back with `eid` and the response.
  void SendArmyHome(const std::string& cid, const std::string& eid,
                    Action<const std::string&, const Response&> callback);
  void FetchArmyPower(const std::string& cid, std::int64_t uid, const std::string& armyId,
                      const std::string& commanderId, Action<const Json&> callback);

  // ---- Bases
  void TeleportBase(const std::string& cid, HexPos dest, std::int32_t destType, OnResponse callback);
  void RepairBase(const std::string& cid, const std::string& eid, WorldAPI::OnResponse callback);  // always calls back
  // The optional callback is always called, with whether the request succeeded.
  void ClaimAllianceHome(const std::string& cid, const std::string& eid, std::int64_t aid, Action<bool> callback);
  void AbandonAllianceHome(const std::string& cid, const std::string& eid, std::int64_t aid, Action<bool> callback);

  // What can be stolen from a player's base. Cached for a while; null if the request failed.
  using StealableGoods = std::shared_ptr<const std::vector<RedeemerObject>>;
  using StealableGoodDel = Action<const StealableGoods&, std::int64_t>;
  void GetStealableGoods(std::int64_t uid, StealableGoodDel callback);
  void FetchTargetInfo(const std::string& cid, std::int64_t uid,
                       Action<const WorldAPI::FetchTargetInfoResult&> callback);

  // ---- Items
  // Calls back with the server's error or an empty string, but not if there is no response.
  void UseItem(const std::shared_ptr<ClientContinentContext>& context, const std::string& itemId,
               const std::string& eid, HexPos dest, Action<const std::string&> callback);
  // Calls back like UseItem.
  void BuyAndUseItem(const std::shared_ptr<ClientContinentContext>& context, const std::string& itemId,
                     const std::string& eid, HexPos dest, Action<const std::string&> callback);

  // ---- Rallies, battles and searches
  void LaunchRally(const std::string& cid, const std::string& eid, OnResponse callback);
  // Always calls back, with an error or an empty string.
  void CancelRally(const std::string& cid, const std::string& eid, WorldAPI::OnDone callback) {
    _api->CancelRally(cid, eid, std::move(callback));
  }
  void GetPendingRallies(OnResponse callback);
  void GetActiveRallies(OnResponse callback);
  void FindObject(const std::string& cid, const Command& command, OnResponse callback);
  void FindObject(const std::string& cid, std::int64_t uid, HexPos searchPos, WorldShared::ObjectType type,
                  const std::string& configId, std::int32_t tier, const std::string& faction, OnResponse callback);
  // Calls back with null after a failure.
  void FindAllCombats(const std::string& cid, float combatPower, OnResponse callback);
  // Calls back with null after a failure.
  void FindTargets(const std::string& cid, const std::string& itemId, float combatPower, OnResponse callback);
  void StartCampaignCombat(const std::string& cid, const std::string& nid) { _api->StartCampaignCombat(cid, nid); }
  // Calls back with null after a failure, or if there are none.
  void FetchCombatResults(const std::string& cid, const std::string& battleKnobId,
                          Action<const WorldAPI::CombatResults&> callback);
  void AllianceShareHex(const std::string& cid, HexPos pos, const std::string& type, const std::string& ownerName,
                        Action<> callback);
  void AllianceShareCombat(const CombatShareData& combat, const std::string& description, Action<> callback);

  // ---- Debugging
  void SendDebugCommand(const std::string& cid, const Command& command, OnResponse callback);
  void DebugSetBaseTurretState(const std::string& cid, const std::string& eid, std::int32_t tid, float state);
  void DebugTiming(const std::string& cid, float time, bool withWorld, Action<float> callback);  // receives `time`

  // ---- For the hub
  void Initialize(const Hux::Zentro::Config& config) override;
  void Connect() override;
  void Disconnect(bool isLogout) override;
  void Startup() override { _context = nullptr; }
  void OnEnteredForeground() override;
  void Async(const std::string& message, const Json& payload) override;

 private:
  struct StealableGoodCache {
    std::int32_t modifiedTS = 0;  // when the goods were received
    StealableGoods stealableGoods;
    bool isRequested = false;
    StealableGoodDel callbacks;
  };
  void OnTargetInfo(std::int64_t uid, StealableGoods goods);
  void OnRefreshed(const WorldAPI::PlayerContinent& playerContinent);
  WorldAPI::OnResponse OnItemUse(const std::shared_ptr<ClientContinentContext>& context,
                                 Action<const std::string&> callback);
  WorldAPI::Callback<WorldAPI::PlayerContinent> OnContinentChanged(std::string_view failure,
                                                                   Action<const std::string&> callback);

  std::unique_ptr<WorldAPI> _api;
  std::shared_ptr<ClientContinentContext> _context;
  Entities initialLocalEntities;
  Rallies initialActiveRallies;
  std::unordered_map<std::int64_t, StealableGoodCache> stealableGoodsLookup;  // by uid
};
