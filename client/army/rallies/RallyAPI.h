#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "client/rules/data/HexPos.h"
#include "client/rules/data/Table.h"
#include "client/rules/world/RallyUtils.h"
#include "client/world/data/WorldAPI.h"

// Requests about rallies. An `OnResponse` callback works as in WorldAPI.
class RallyAPI {
 public:
  using EndPoint = WorldAPI::EndPoint;
  using OnResponse = WorldAPI::OnResponse;
  static constexpr int RallyAPIVersion = 1;

  explicit RallyAPI(EndPoint& endPoint) : api(endPoint) {}

  // `callback` receives an error (empty on success) and the list of rallies (null on failure).
  void FetchRallies(Hux::Action<const std::string&, const engine::Json&> callback);
  // `durationIndex` selects one of the durations in the rules.
  void AssembleAndStartRally(const std::string& cid, const std::string& commanderId, const std::string& armyId,
                             HexPos target, std::int32_t durationIndex, OnResponse callback);
  void TradeOrder(const std::string& cid, const std::string& eid, std::int32_t id, const Table<std::int32_t>& reqs,
                  OnResponse callback);
  void ClaimOrder(const std::string& cid, const std::string& eid, std::int32_t id, OnResponse callback);
  void ChangeMatchType(const std::string& cid, WorldShared::RallyUtils::MatchType type, OnResponse callback);

 private:
  void Post(std::string_view route, const std::string& cid, const Hux::Zentro::RequestData& data, OnResponse callback);

  EndPoint& api;
};
