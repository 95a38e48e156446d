/*
 * Turns rally calls into backend requests. Fetching the list is a GET with a callback of its own,
 * while the other calls pack their arguments into named fields and go through Post(), which builds
 * the route and hands the request to WorldAPI. Both ways send RallyAPIVersion as "api".
 */
#include "client/army/rallies/RallyAPI.h"

#include "client/sdk/hub/EndPoint.h"

using engine::Json;

void RallyAPI::FetchRallies(Hux::Action<const std::string&, const Json&> callback) {
  api.Get("/rally/fetch", {{"api", RallyAPIVersion}},
          [callback = std::move(callback)](const std::string& error, const Json& result) {
            // A reply that is not a list reaches the callback as null Json with an empty error, so
            // callers must check the Json as well as the error.
            callback(error, error.empty() && result.IsList() ? result : Json());
          });
}

void RallyAPI::Post(std::string_view route, const std::string& cid, const Hux::Zentro::RequestData& data,
                    OnResponse callback) {
  // Route "claimOrder" with cid "c1" gives "/rally/claimOrder/c1".
  const Hux::Zentro::RequestPtr request = api.Post(fmt::format("/rally/{}/{}", route, cid));
  request->AddData("api", RallyAPIVersion);
  request->AddData(data.table);
  WorldAPI::DoRequest(api, request, std::move(callback));
}

void RallyAPI::AssembleAndStartRally(const std::string& cid, const std::string& commanderId, const std::string& armyId,
                                     HexPos target, std::int32_t durationIndex, OnResponse callback) {
  Post("assembleAndStart", cid,
       {{"commanderId", commanderId}, {"armyId", armyId}, {"q", target.q}, {"r", target.r}, {"i", durationIndex}},
       std::move(callback));
}

void RallyAPI::TradeOrder(const std::string& cid, const std::string& eid, std::int32_t id,
                          const Table<std::int32_t>& reqs, OnResponse callback) {
  Post("tradeOrder", cid, {{"eid", eid}, {"id", id}, {"reqs", reqs}}, std::move(callback));
}

void RallyAPI::ClaimOrder(const std::string& cid, const std::string& eid, std::int32_t id, OnResponse callback) {
  Post("claimOrder", cid, {{"eid", eid}, {"id", id}}, std::move(callback));
}

void RallyAPI::ChangeMatchType(const std::string& cid, WorldShared::RallyUtils::MatchType type, OnResponse callback) {
  // The enum travels as its number, so renumbering MatchType changes what the server receives.
  Post("changeMatchType", cid, {{"type", static_cast<int>(type)}}, std::move(callback));
}
