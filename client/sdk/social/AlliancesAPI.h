#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>

#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/social/Alliance.h"
#include "client/sdk/store/GameStorePricing.h"

namespace Hux::Zentro {

// Requests data about alliances, and changes to them, from the backend. AlliancesManager stores the results and
// notifies the game.
class AlliancesAPI {
 public:
  using Json = engine::Json;
  // Receives the backend's error code or "", and the result. After an error, the result is a text for the player, or
  // null if there is none.
  using Callback = Action<const std::string&, const Json&>;

  explicit AlliancesAPI(EndPoint& endPoint) : _endPoint(endPoint) {}

  void Refresh(Callback cb) { Post("/alliances/refresh", {}, std::move(cb)); }
  void GetAllianceDetails(Id aid, Callback cb) { Post("/alliances/details", MakeRequestData(aid), std::move(cb)); }
  void GetAllianceBuffs(Id aid, Callback cb) { Post("/alliances_nox/getBuffs", {{"aid", aid}}, std::move(cb)); }
  void FindAlliances(const AllianceSearchData& search, Callback cb);
  void FindRecommendedAlliances(std::string_view faction, std::string_view cid, Callback cb);

  void CreateAlliance(const AllianceCreateData& data, const GameStorePricing* pricing, Callback cb);
  void UpdateAlliance(Id aid, const AllianceCreateData& data, Callback cb);
  void JoinAlliance(Id aid, bool allowSwitchAlliance, Callback cb);
  void RequestJoinAlliance(Id aid, Callback cb) {
    Post("/alliances/request-join", MakeRequestData(aid), std::move(cb));
  }
  void AutoJoinAlliance(Callback cb) { Post("/alliances_nox/autoJoin", {}, std::move(cb)); }
  void LeaveAlliance(Id aid, Callback cb) { Post("/alliances/leave", MakeRequestData(aid), std::move(cb)); }

  void InviteJoinAlliance(Id aid, Id uid, Callback cb);
  void KickMember(Id aid, Id uid, Callback cb);
  void PromoteMember(Id aid, Id uid, std::string_view rank, Callback cb);
  void DemoteMember(Id aid, Id uid, std::string_view rank, Callback cb);
  void AssignOwner(Id aid, Id uid, Callback cb);
  void RequestMembers(Id aid, std::string_view category, const Json& data, Callback cb);
  void SendRequestToAll(Id aid, std::string_view category, std::int32_t expiry, const Json& data, Callback cb);
  void UpdateMemberActive(Id aid, Callback cb) { Post("/alliances_nox/ping", MakeRequestData(aid), std::move(cb)); }

  // For developers, if the backend allows it.
  void Debug_RemoveSeasonBuffs(Id aid, Callback cb) {
    Post("/alliances_nox/removeseasonbuffs", MakeRequestData(aid), std::move(cb));
  }
  void Debug_RemoveAllianceProbation(Callback cb);

  // Sends a request for any social feature.
  static void Post(EndPoint& endPoint, std::string_view path, const RequestData& data, Callback callback);

 private:
  static Json MakeRequestData(Id aid);
  void Post(std::string_view path, const RequestData& data, Callback callback) {
    Post(_endPoint, path, data, std::move(callback));
  }

  EndPoint& _endPoint;
};

}  // namespace Hux::Zentro
