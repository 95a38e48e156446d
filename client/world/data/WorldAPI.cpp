/*
 * Turns calls about the map into requests to the world server and their replies into typed
 * results. Most player actions go through Post and DoRequest, which build the response class that
 * the server names. Other requests go straight to the endpoint, with OnTexts, OnRows or
 * OnPlayerContinent wrapped around the callback where a reply needs decoding or checking. Hex maps
 * take a third path, Download, with a coroutine that waits for the raw bytes. The reply handlers
 * hold the callback but not the WorldAPI object, so they don't depend on its lifetime.
 */
#include "client/world/data/WorldAPI.h"

#include "client/core/runtime/Coroutines.h"
#include "client/core/runtime/Version.h"
#include "client/rules/world/CombatCommands.h"
#include "client/rules/world/LeaderboardData.h"
#include "client/rules/world/SectorData.h"
#include "client/sdk/hub/HttpEndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/hub/net/WebRequest.h"
#include "client/sdk/hub/Response.h"
#include "client/world/data/CombatShareData.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/core/Stream.h"

using Hux::Coroutines;
using Hux::Zentro::RawError;
using Hux::Zentro::ReplyCallback;
using Reply = Hux::Zentro::Response;

namespace {

constexpr std::string_view kWorldReply = "a reply of the world server";

// Returns a handler for results that contain records as JSON strings. `read` fills in the value and returns an error or
// an empty string; exceptions also count as errors.
template <class T, class Read>
ReplyCallback::WithResult OnTexts(WorldAPI::Callback<T> callback, Read read) {
  return [callback = std::move(callback), read](const std::string& error, const engine::Json& result) {
    T value{};
    std::string finalError = error;
    // After a failed request the result isn't read at all, and the original error is passed on.
    if (error.empty()) {
      const bool isReadable = engine::Guarded(kWorldReply, [&] { finalError = read(result, value); });
      if (!isReadable) finalError = Reply::UnknownError();
    }
    // A value that was only partly filled when reading failed is dropped. If the third of five
    // sectors throws, the callback gets the error and an empty list, not the first two sectors.
    callback(finalError, finalError.empty() ? value : T{});
  };
}

// Returns a callback that removes null rows before it passes the others on.
template <class Rows>
WorldAPI::Callback<Rows> OnRows(WorldAPI::Callback<Rows> callback) {
  // Takes the rows by value, because the callback's argument is const and the null rows are erased
  // from this copy. The order of the others is kept.
  return [callback = std::move(callback)](const std::string& error, Rows rows) {
    std::erase(rows, nullptr);
    callback(error, rows);
  };
}

ReplyCallback::WithResult OnPlayerContinent(WorldAPI::Callback<WorldAPI::PlayerContinent> callback) {
  return OnTexts(std::move(callback), [](const engine::Json& result, WorldAPI::PlayerContinent& playerContinent) {
    playerContinent = WorldAPI::PlayerContinent::Read(result);
    if (playerContinent.cid.empty()) return Reply::UnknownError();  // every later request about the map needs it
    engine::log::Info("success!");
    // Both returns must have the same type for the lambda's result to be deduced, hence a
    // std::string instead of "".
    return std::string();
  });
}

WorldAPI::ResponsePtr ReadResponse(const Reply& reply, std::string_view type) {
  // The result names the class to create. If none can be created from it, the fallback below reads
  // the base class from the reply's response, so the caller still gets the common fields instead
  // of null.
  if (auto response = WorldShared::Response::Read(reply.result)) return response;
  engine::log::Error("Can't find derived WorldShared.Response of type: {}", type);
  return std::make_shared<WorldShared::Response>(
      engine::ReadRecord<WorldShared::Response>(reply.response, kWorldReply));
}

// The parameters are taken by value on purpose: the coroutine outlives the call that starts it,
// and its frame must own the request, the body and the callback while it is suspended. References
// would dangle after the first frame.
Coroutines::Routine AwaitDownload(std::shared_ptr<Hux::Net::WebRequest> request,
                                  std::shared_ptr<engine::MemoryStream> body,
                                  WorldAPI::Callback<engine::Bytes> callback) {
  while (!request->isDone()) co_await engine::NextFrame();
  // The error is empty even if the download failed, so callers must check whether the bytes are
  // empty.
  callback("", body->bytes);
}

}  // namespace

void WorldAPI::DoRequest(EndPoint& endPoint, Hux::Zentro::RequestPtr request, OnResponse callback) {
  endPoint.Service(std::move(request), [callback = std::move(callback)](Reply& reply) {
    const std::string type(reply.result["type"].Text());
    if (type.empty() && reply.sucessful) return engine::log::Error("no response type");
    // A failed reply may still name a class. It is then read as well, so the callback gets both
    // the error and the details.
    std::string error = reply.sucessful ? "" : reply.errorStr();
    ResponsePtr response;
    // Without a class name, which at this point means a failed reply, there is nothing to read and
    // the response stays null.
    const bool isReadable = type.empty() || engine::Guarded(kWorldReply, [&] { response = ReadResponse(reply, type); });
    // An error from the server takes precedence over a reading error: a refused request with an
    // unreadable response still reports the server's reason. Only a successful reply that can't be
    // read becomes an unknown error.
    if (!isReadable && error.empty()) error = Reply::UnknownError();
    callback(error, response);
  });
}

void WorldAPI::Post(std::string_view path, const Hux::Zentro::RequestData& data, OnResponse callback) {
  // With just a path, this only creates the request. It is sent by DoRequest, so the data must be
  // added before that.
  const Hux::Zentro::RequestPtr request = _api.Post(path);
  request->AddData(data.table);
  DoRequest(_api, request, std::move(callback));
}

void WorldAPI::PostCommand(std::string_view route, const std::string& cid, const Command& command,
                           OnResponse callback) {
  // The class of the command is part of the path and its content goes into one field. A command of
  // type "T" sent with route "cmd" to continent "c1" is posted to /world/cmd/T/c1.
  Post(fmt::format("/world/{}/{}/{}", route, command.type, cid), {{"cmdData", command.data}}, std::move(callback));
}

void WorldAPI::GetContinentConfig(const std::string& id,
                                  Callback<std::shared_ptr<WorldShared::ContinentData>> callback) {
  _api.Get("/world/continent/" + id, {}, std::move(callback));
}

// Needs no adapter, because the endpoint delivers the list in the type that the callback expects.
void WorldAPI::GetContinentList(Callback<Continents> callback) {
  _api.Get("/world/continents/list", {}, std::move(callback));
}

void WorldAPI::LocateContinent(const std::string& cid, OnDone callback) {
  _api.Get("/world/locate/" + cid, {}, std::move(callback));
}

void WorldAPI::JoinContinent(const std::string& cid, OnDone callback) {
  _api.Get("/world/join/" + cid, {}, std::move(callback));
}

// A reply without a cid reaches the callback as an error, even if the server reported success,
// since OnPlayerContinent checks for it.
void WorldAPI::ChangeContinent(const std::string& newCid, bool joinAlliance, Callback<PlayerContinent> callback) {
  _api.Get("/world/changeContinent/" + newCid, {{"joinAlliance", joinAlliance}},
           OnPlayerContinent(std::move(callback)));
}

void WorldAPI::MigrateOffNUEIsland(const std::string& desiredCid, Callback<PlayerContinent> callback) {
  Hux::Zentro::RequestData data;
  // Without a wish, the key is left out altogether instead of being sent with an empty value.
  if (!desiredCid.empty()) data = {{"cid", desiredCid}};
  _api.Post("/world/migrateOffNUEIsland", data, RawError(OnPlayerContinent(std::move(callback))));
}

// Expects the id of a continent, whereas GetMapHexTypes below expects that of a map; the two use
// different routes.
void WorldAPI::GetHexTypes(const std::string& id, Callback<engine::Bytes> callback) {
  Download("/world/continent/hexTypes/" + id, std::move(callback));
}

void WorldAPI::GetMapHexTypes(const std::string& mapId, Callback<engine::Bytes> callback) {
  Download("/world/map/hexTypes/" + mapId, std::move(callback));
}

void WorldAPI::GetHexTiers(const std::string& id, Callback<engine::Bytes> callback) {
  Download("/world/continent/hexTiers/" + id, std::move(callback));
}

// Bypasses the request queue, which a large map would block.
void WorldAPI::Download(std::string_view path, Callback<engine::Bytes> callback) {
  // The cast to a reference throws std::bad_cast if the endpoint isn't an HTTP endpoint, so
  // downloads work with no other kind.
  auto& http = dynamic_cast<Hux::Zentro::HttpEndPoint&>(_api);
  // Shared by the request, which fills it, and the coroutine, which reads it once the request is
  // done.
  const auto body = std::make_shared<engine::MemoryStream>();
  const auto request = http.Generate(http.Prepare(http.Get(path)), nullptr, 0, body);
  // Runs on the hub and not on this object, and returns at once; the callback comes in a later
  // frame or when the coroutine finds the request done.
  Coroutines::Run(Hux::Zentro::Hub::Instance(), AwaitDownload(request, body, std::move(callback)));
}

// Can't use OnPlayerContinent, which treats an empty cid as an error: the result of this request
// has no cid even when it succeeds.
void WorldAPI::GetEntitiesAndActiveRallies(const std::string& cid, Callback<PlayerContinent> callback) {
  _api.Get("/world/entities/" + cid, {},
           OnTexts(std::move(callback), [](const Json& result, PlayerContinent& playerContinent) {
             if (!result.IsTable()) {
               // The logged text tells the two cases apart: a result that is missing, or one that
               // is present but isn't a table, such as a list. The caller gets the same error for
               // both.
               engine::log::Error("GetEntitiesAndActiveRallies {}",
                                  result.IsNull() ? "data.Contains('result')" : "dataResult != null");
               return "err";
             }
             playerContinent = PlayerContinent::Read(result);
             return "";
           }));
}

// Null rows are removed, so the result can be shorter than `ids`. Match entities by their eid, not
// by their position in the list.
void WorldAPI::GetEntities(const std::string& cid, const std::vector<std::string>& ids, Callback<Entities> callback) {
  _api.Get("/world/entitiesById/" + cid, {{"ids", ids}}, OnRows(std::move(callback)));
}

// Here the path holds the type and the cid is a parameter, unlike in the requests around it that
// put the cid in the path.
void WorldAPI::GetEntitiesByType(const std::string& cid, std::int32_t type, Callback<Entities> callback) {
  _api.Get(fmt::format("/world/entitiesByType/{}", type), {{"cid", cid}}, OnRows(std::move(callback)));
}

void WorldAPI::GetEntitiesForOverview(const std::string& cid, Callback<Entities> callback) {
  _api.Get("/world/entitiesForOverview", {{"cid", cid}}, OnRows(std::move(callback)));
}

void WorldAPI::GetAllianceEntities(const std::string& cid, Callback<Entities> callback) {
  _api.Get("/world/allianceEntities/" + cid, {}, OnRows(std::move(callback)));
}

void WorldAPI::GetObjects(const std::string& cid, const std::vector<std::string>& ids, Callback<Objects> callback) {
  _api.Get("/world/objectsById/" + cid, {{"ids", ids}}, OnRows(std::move(callback)));
}

void WorldAPI::GetSector(const std::string& cid, std::int32_t index,
                         Callback<std::shared_ptr<WorldShared::SectorData>> callback) {
  const Hux::Zentro::RequestPtr request = _api.Get(fmt::format("/world/sector/{}/{}", cid, index));
  // Must be set before the request is handed to Service. With no retries, a failure is reported to
  // the callback at once, and asking again is up to the caller.
  request->numRetries = 0;
  _api.Service(request, OnTexts(std::move(callback), [](const Json& result, auto& sector) {
                 // The sector arrives as text inside a string field, so it is parsed a second
                 // time. If the text is empty, "nodata" makes OnTexts pass on null instead of
                 // whatever was read.
                 const std::string_view text = result["data"].Text();
                 sector = engine::ReadRecordText<std::shared_ptr<WorldShared::SectorData>>(text, "a sector");
                 return text.empty() ? "nodata" : "";
               }));
}

void WorldAPI::GetSectors(const std::string& cid, const Json& sectors, Callback<Sectors> callback) {
  const Hux::Zentro::RequestPtr request = _api.Get("/world/sectors/" + cid);
  request->AddData("sectors", sectors);
  request->numRetries = 0;
  // The adapters work from the outside in: OnTexts first reads the whole list, then OnRows removes
  // the null sectors before the caller sees it. One text that throws fails the whole batch.
  _api.Service(request, OnTexts(OnRows(std::move(callback)), [](const Json& result, Sectors& loadedSectors) {
                 for (const Json& text : result["sectors"].Items()) {
                   loadedSectors.push_back(engine::ReadRecordText<Sectors::value_type>(text.Text(), "a sector"));
                 }
                 // An empty list is a success without sectors. Only a value that is missing or
                 // isn't a list counts as "nodata".
                 return result["sectors"].IsList() ? "" : "nodata";
               }));
}

void WorldAPI::GetLeaderBoard(const std::string& id, Callback<std::shared_ptr<WorldShared::LeaderboardData>> callback) {
  _api.Get("/world/leaderboard/" + id, {}, std::move(callback));
}

void WorldAPI::MoveArmy(const std::string& cid, const std::string& commanderId, const std::string& eid,
                        const std::string& armyId, HexPos dest, OnResponse callback) {
  Post("/world/moveArmy/" + cid,
       {{"armyId", armyId}, {"eid", eid}, {"commanderId", commanderId}, {"dest_q", dest.q}, {"dest_r", dest.r}},
       std::move(callback));
}

// Takes no eid, unlike MoveArmy, as the army is only put together by this request. The rally
// leader is sent in either case; `isJoiningRally` tells the server whether it is joining.
void WorldAPI::AssembleAndSendArmy(const std::string& cid, const std::string& commanderId, const std::string& armyId,
                                   HexPos dest, bool isJoiningRally, const std::string& rallyLeaderEid,
                                   std::int32_t debugFlags, OnResponse callback) {
  Post("/world/assembleAndSendArmy/" + cid,
       {{"commanderId", commanderId},
        {"armyId", armyId},
        {"dest_q", dest.q},
        {"dest_r", dest.r},
        {"isJoiningRally", isJoiningRally},
        {"rallyLeaderEid", rallyLeaderEid},
        {"debugFlags", debugFlags}},
       std::move(callback));
}

void WorldAPI::SendArmyHome(const std::string& cid, const std::string& eid, OnResponse callback) {
  Post("/world/sendArmyHome/" + cid, {{"eid", eid}}, std::move(callback));
}

void WorldAPI::FetchArmyPower(const std::string& cid, std::int64_t uid, const std::string& armyId,
                              const std::string& commanderId, Hux::Action<const Json&> callback) {
  _api.Get("/world/fetchArmyPower/" + cid, {{"uid", uid}, {"armyId", armyId}, {"commanderId", commanderId}},
           [callback = std::move(callback)](Reply& reply) {
             if (reply.sucessful) callback(reply.hashtable());
           });
}

// The hex goes into posq and posr here, while the army requests use dest_q and dest_r. The names
// are part of the protocol and can't be unified on this side alone.
void WorldAPI::TeleportBase(const std::string& cid, HexPos dest, std::int32_t destType, OnResponse callback) {
  Post("/world/teleportBase/" + cid, {{"destType", destType}, {"posq", dest.q}, {"posr", dest.r}}, std::move(callback));
}

void WorldAPI::RepairBase(const std::string& cid, const std::string& eid, OnResponse callback) {
  Post("/world/repairBase/" + cid, {{"eid", eid}}, std::move(callback));
}

void WorldAPI::FetchTargetInfo(const std::string& cid, std::int64_t uid, Callback<FetchTargetInfoResult> callback) {
  _api.Get("/world/fetchTargetInfo/" + cid, {{"uid", uid}}, std::move(callback));
}

void WorldAPI::UseItem(const std::string& cid, const Command& command, OnResponse callback) {
  PostCommand("useItem", cid, command, std::move(callback));
}

void WorldAPI::BuyAndUseItem(const std::string& cid, const Command& command, OnResponse callback) {
  PostCommand("buyAndUseItem", cid, command, std::move(callback));
}

void WorldAPI::SendCommand(const std::string& cid, const Command& command, OnResponse callback) {
  PostCommand("cmd", cid, command, std::move(callback));
}

// Calls DoRequest directly, because the Post helper would send a POST, and this is a GET whose
// reply also names its class.
void WorldAPI::GetPendingRallies(OnResponse callback) {
  DoRequest(_api, _api.Get("/world/pendingRallies"), std::move(callback));
}

void WorldAPI::GetActiveRallies(OnResponse callback) {
  DoRequest(_api, _api.Get("/world/activeRallies"), std::move(callback));
}

// Only success or failure matters here, so the reply bypasses DoRequest and no response object is
// built.
void WorldAPI::CancelRally(const std::string& cid, const std::string& eid, OnDone callback) {
  _api.Post("/world/cancelRally/" + cid, {{"eid", eid}}, std::move(callback));
}

void WorldAPI::FindAllCombats(const std::string& cid, float combatPower, OnResponse callback) {
  Post("/world/findAllCombats/" + cid, {{"combatPower", combatPower}}, std::move(callback));
}

void WorldAPI::FindTargets(const std::string& cid, const std::string& itemId, float combatPower, OnResponse callback) {
  Post("/world/findTargets/" + cid, {{"itemId", itemId}, {"combatPower", combatPower}}, std::move(callback));
}

// Sent without a callback, so the caller learns nothing about a failure.
void WorldAPI::StartCampaignCombat(const std::string& cid, const std::string& nid) {
  _api.Post("/world/startCampaignCombat/" + cid, {{"nid", nid}});
}

void WorldAPI::FetchCombatResults(const std::string& cid, const std::string& battleKnobId,
                                  Hux::Action<const CombatResults&> callback) {
  _api.Get("/world/fetchCombatResults/" + cid, {{"battleKnobId", battleKnobId}},
           [callback = std::move(callback)](const std::string&, const CombatResults& results) {
             // A record whose id is missing or empty stands for no results and is turned into
             // null. The error is dropped, so the caller can't tell a failed request from a battle
             // without results.
             const bool hasResults = results && !results->battleKnobId.value_or("").empty();
             callback(hasResults ? results : nullptr);
           });
}

void WorldAPI::AllianceShareHex(const std::string& cid, HexPos pos, const std::string& type,
                                const std::string& ownerName, OnDone callback) {
  _api.Post("/world/allianceShareHex/" + cid,
            {{"type", type}, {"ownerName", ownerName}, {"posq", pos.q}, {"posr", pos.r}},
            RawError(std::move(callback)));
}

void WorldAPI::AllianceShareCombat(const CombatShareData& combat, const std::string& description, OnDone callback) {
  // The combat is written as text into a single field, so the request's own data stays flat. The
  // client's version is sent along with it.
  _api.Post("/world/allianceShareCombat",
            {{"blob", engine::WriteRecord(combat).ToText()}, {"cd", description}, {"v", Hux::Version::GetVersion()}},
            RawError(std::move(callback)));
}

void WorldAPI::SendDebugCommand(const std::string& cid, const Command& command, OnResponse callback) {
  PostCommand("debugCmd", cid, command, std::move(callback));
}

void WorldAPI::DebugSetBaseTurretState(const std::string& cid, const std::string& eid, std::int32_t tid, float state) {
  _api.Post("/world/setBaseTurretState/" + cid, {{"eid", eid}, {"tid", tid}, {"state", state}});
}

void WorldAPI::DebugTiming(const std::string& cid, float time, bool withWorld, Hux::Action<float> callback) {
  Hux::Zentro::RequestData data{{"t", time}};
  // The key is only present when the world server is to be included; there is no value for "no".
  if (withWorld) data.table.Set("w", 1);
  _api.Post("/world/debug-timing/" + cid, data, [callback = std::move(callback)](Reply& reply) {
    // A reply without a numeric "t" is ignored, failed ones included, so the callback may never
    // come. The cast brings the JSON number back to the precision of the time that was sent.
    if (reply.result["t"].IsNumber()) callback(static_cast<float>(reply.result["t"].Number()));
  });
}
