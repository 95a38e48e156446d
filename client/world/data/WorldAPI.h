#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/rules/data/HexPos.h"
#include "client/rules/data/RedeemerObject.h"
#include "client/rules/world/ContinentData.h"
#include "client/rules/world/Request.h"
#include "client/sdk/hub/Request.h"

struct CombatShareData;
namespace Hux::Zentro {
class EndPoint;
}
namespace WorldShared {
struct FetchCombatResultsResponse;
struct LeaderboardData;
struct SectorData;
}  // namespace WorldShared

// The requests to the world server. Callbacks receive an error, which is empty on success, and a result, which is empty
// or null after a failure. Main thread only.
class WorldAPI {
 public:
  using Json = engine::Json;
  using EndPoint = Hux::Zentro::EndPoint;
  using ResponsePtr = std::shared_ptr<WorldShared::Response>;
  using Entities = std::vector<std::shared_ptr<WorldShared::EntityData>>;
  using Objects = std::vector<std::shared_ptr<WorldShared::ObjectData>>;
  using Sectors = std::vector<std::shared_ptr<WorldShared::SectorData>>;
  using Continents = std::vector<WorldShared::ContinentData>;
  using CombatResults = std::shared_ptr<WorldShared::FetchCombatResultsResponse>;
  // The player's continent, and what the player has there.
  using PlayerContinent = WorldShared::PrepareContinentContextData;

  template <class T>
  using Callback = Hux::Action<const std::string&, const T&>;
  using OnDone = Hux::Action<const std::string&>;
  // The response is an instance of the class that the server named. It can accompany an error and give details.
  using OnResponse = Callback<ResponsePtr>;

  // Any command of the world's rules, serialized, with the name of its class.
  struct Command {
    template <class T>
    Command(const T& command)
        : type(WorldShared::RequestUtils::SerializeCommandType(command)),
          data(WorldShared::RequestUtils::SerializeCommandData(command)) {}
    std::string type, data;
  };
  struct FetchTargetInfoResult {
    std::vector<RedeemerObject> stealableResources;

    static void describe(auto& type) { Fields<&FetchTargetInfoResult::stealableResources>(type); }
  };

  explicit WorldAPI(EndPoint& endPoint) : _api(endPoint) {}

  // Sends a request whose response names its class. A successful response without a class name is logged, and the
  // callback isn't called.
  static void DoRequest(EndPoint& endPoint, Hux::Zentro::RequestPtr request, OnResponse callback);

  // ---- Continents
  void GetContinentConfig(const std::string& id, Callback<std::shared_ptr<WorldShared::ContinentData>> callback);
  void GetContinentList(Callback<Continents> callback);
  void LocateContinent(const std::string& cid, OnDone callback);
  void JoinContinent(const std::string& cid, OnDone callback);
  void ChangeContinent(const std::string& newCid, bool joinAlliance, Callback<PlayerContinent> callback);
  // If `desiredCid` is empty, the server chooses the continent.
  void MigrateOffNUEIsland(const std::string& desiredCid, Callback<PlayerContinent> callback);
  // Fetch the compressed values of all hexes, for HexTypeMap and TierMap; empty if the download fails.
  void GetHexTypes(const std::string& id, Callback<engine::Bytes> callback);
  void GetMapHexTypes(const std::string& mapId, Callback<engine::Bytes> callback);
  void GetHexTiers(const std::string& id, Callback<engine::Bytes> callback);

  // ---- Entities and sectors
  // The result lacks cid and mapId.
  void GetEntitiesAndActiveRallies(const std::string& cid, Callback<PlayerContinent> callback);
  void GetEntities(const std::string& cid, const std::vector<std::string>& ids, Callback<Entities> callback);
  void GetEntitiesByType(const std::string& cid, std::int32_t type, Callback<Entities> callback);
  void GetEntitiesForOverview(const std::string& cid, Callback<Entities> callback);
  void GetAllianceEntities(const std::string& cid, Callback<Entities> callback);
  void GetObjects(const std::string& cid, const std::vector<std::string>& ids, Callback<Objects> callback);
  void GetSector(const std::string& cid, std::int32_t index,
                 Callback<std::shared_ptr<WorldShared::SectorData>> callback);
  void GetSectors(const std::string& cid, const Json& sectors, Callback<Sectors> callback);
  void GetLeaderBoard(const std::string& id, Callback<std::shared_ptr<WorldShared::LeaderboardData>> callback);

  // ---- Armies, bases and items
  void MoveArmy(const std::string& cid, const std::string& commanderId, const std::string& eid,
                const std::string& armyId, HexPos dest, OnResponse callback);
  void AssembleAndSendArmy(const std::string& cid, const std::string& commanderId, const std::string& armyId,
                           HexPos dest, bool isJoiningRally, const std::string& rallyLeaderEid, std::int32_t debugFlags,
                           OnResponse callback);
  void SendArmyHome(const std::string& cid, const std::string& eid, OnResponse callback);
  // Does not call back after a failure.
  void FetchArmyPower(const std::string& cid, std::int64_t uid, const std::string& armyId,
                      const std::string& commanderId, Hux::Action<const Json&> callback);
  void TeleportBase(const std::string& cid, HexPos dest, std::int32_t destType, OnResponse callback);
  void RepairBase(const std::string& cid, const std::string& eid, OnResponse callback);
  void FetchTargetInfo(const std::string& cid, std::int64_t uid, Callback<FetchTargetInfoResult> callback);
  void UseItem(const std::string& cid, const Command& command, OnResponse callback);
  void BuyAndUseItem(const std::string& cid, const Command& command, OnResponse callback);
  void SendCommand(const std::string& cid, const Command& command, OnResponse callback);

  // ---- Rallies and battles
  void GetPendingRallies(OnResponse callback);
  void GetActiveRallies(OnResponse callback);
  void CancelRally(const std::string& cid, const std::string& eid, OnDone callback);
  void FindAllCombats(const std::string& cid, float combatPower, OnResponse callback);
  void FindTargets(const std::string& cid, const std::string& itemId, float combatPower, OnResponse callback);
  void StartCampaignCombat(const std::string& cid, const std::string& nid);
  // Calls back with null if there are none.
  void FetchCombatResults(const std::string& cid, const std::string& battleKnobId,
                          Hux::Action<const CombatResults&> callback);
  void AllianceShareHex(const std::string& cid, HexPos pos, const std::string& type, const std::string& ownerName,
                        OnDone callback);
  void AllianceShareCombat(const CombatShareData& combat, const std::string& description, OnDone callback);

  // ---- Debugging
  void SendDebugCommand(const std::string& cid, const Command& command, OnResponse callback);
  void DebugSetBaseTurretState(const std::string& cid, const std::string& eid, std::int32_t tid, float state);
  // Calls back with `time` when the server has answered. `withWorld` includes the world server.
  void DebugTiming(const std::string& cid, float time, bool withWorld, Hux::Action<float> callback);

 private:
  void Post(std::string_view path, const Hux::Zentro::RequestData& data, OnResponse callback);
  void PostCommand(std::string_view route, const std::string& cid, const Command& command, OnResponse callback);
  void Download(std::string_view path, Callback<engine::Bytes> callback);

  EndPoint& _api;
};
