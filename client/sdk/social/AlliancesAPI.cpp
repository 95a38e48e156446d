/*
 * Turns alliance actions into POST requests to the backend. A method gathers its arguments in a
 * JSON table, often on top of the fields from MakeRequestData, and hands it to Post with a path
 * and the caller's callback. Post later reduces the response to an error code and a result. No
 * arguments are checked and no results are kept here, so both are up to the caller.
 */
#include "client/sdk/social/AlliancesAPI.h"

#include "client/sdk/hub/Response.h"

namespace Hux::Zentro {

// The lambda captures only the callback, not an AlliancesAPI, so the object that sent a request
// may be gone when the response arrives.
void AlliancesAPI::Post(EndPoint& endPoint, std::string_view path, const RequestData& data, Callback callback) {
  endPoint.Post(path, data, [callback = std::move(callback)](Response& response) {
    // The empty error code is what marks success, so callers must test it before they read the
    // result.
    if (response.sucessful) return callback("", response.result);
    // Here the second argument changes its meaning: it is the localized text, or a null Json if
    // the response has none, and never partial data.
    callback(response.errorStr(), response.isLocalized() ? Json(response.localizedError()) : Json());
  });
}

// Returns the parameters that most requests share.
engine::Json AlliancesAPI::MakeRequestData(Id aid) { return Json::Table({{"api", 1}, {"aid", aid.ToString()}}); }

// Takes the table by value and returns it, so that a request can be built within the call to Post.
static engine::Json AddFields(engine::Json table,
                              std::initializer_list<std::pair<std::string_view, engine::Json>> more) {
  for (const auto& [name, value] : more) table.Set(name, value);
  return table;
}

// Empty name, tag and faction are sent as they are; only the type of alliance is treated
// specially.
void AlliancesAPI::FindAlliances(const AllianceSearchData& search, Callback cb) {
  Json data = Json::Table({{"api", 1},
                           {"name", search.name},
                           {"tag", search.tag},
                           {"faction", search.faction},
                           {"maxResults", search.maxResults},
                           {"exact", search.exactMatch},
                           {"excludeFull", search.excludeFull}});
  // An empty type means any, so the field is left out instead of asking for a type named "".
  if (!search.pubType.empty()) data.Set("pub", search.pubType);
  Post("/alliances/find", data, std::move(cb));
}

void AlliancesAPI::FindRecommendedAlliances(std::string_view faction, std::string_view cid, Callback cb) {
  Post("/alliances/find-recommended", {{"api", 1}, {"cid", cid}, {"faction", faction}}, std::move(cb));
}

// `pricing` may be null, for example when the cost is not an item of the store. It is converted
// before the request is sent, so it only has to live until this call returns.
void AlliancesAPI::CreateAlliance(const AllianceCreateData& data, const GameStorePricing* pricing, Callback cb) {
  Json request = Json::Table({{"api", 1},
                              {"name", data.name},
                              {"tag", data.tag},
                              {"faction", data.faction},
                              {"msg", data.msg},
                              {"pubType", data.pubType},
                              {"aveTog", data.aveAnyoneKickoff},
                              {"data", data.data},
                              {"lang", data.lang},
                              {"joinReqs", data.joinReqs}});
  if (pricing) request.Set("gsPrice", pricing->toHashTable());
  Post("/alliances/create", request, std::move(cb));
}

// Sends the name, tag and message only if they are filled in. The type, aveTog, data and joinReqs
// always go out, so callers must fill in the current values of those that should stay the same.
// The faction and language are not part of an update.
void AlliancesAPI::UpdateAlliance(Id aid, const AllianceCreateData& data, Callback cb) {
  Json request = MakeRequestData(aid);
  if (!data.name.empty()) request.Set("name", data.name);
  if (!data.tag.empty()) request.Set("tag", data.tag);
  if (!data.msg.empty()) request.Set("msg", data.msg);
  Post("/alliances/update",
       AddFields(request, {{"pubType", data.pubType},
                           {"aveTog", data.aveAnyoneKickoff},
                           {"data", data.data},
                           {"joinReqs", data.joinReqs}}),
       std::move(cb));
}

// The switch flag is passed on as given. AlliancesConfig::allow_switch_alliance_invite is not
// consulted here.
void AlliancesAPI::JoinAlliance(Id aid, bool allowSwitchAlliance, Callback cb) {
  Post("/alliances/join", AddFields(MakeRequestData(aid), {{"allowSwitchAlliance", allowSwitchAlliance}}),
       std::move(cb));
}

// The player goes in "target" here, whereas kicks and changes of rank use "targetUid".
void AlliancesAPI::InviteJoinAlliance(Id aid, Id uid, Callback cb) {
  Post("/alliances/invite", AddFields(MakeRequestData(aid), {{"target", uid.ToString()}}), std::move(cb));
}

void AlliancesAPI::KickMember(Id aid, Id uid, Callback cb) {
  Post("/alliances/kick", AddFields(MakeRequestData(aid), {{"targetUid", uid.ToString()}, {"autoPlace", 1}}),
       std::move(cb));
}

// `rank` is the name of the new rank, not a number of steps. AlliancesDB::GetNextRank finds the
// one above a given rank.
void AlliancesAPI::PromoteMember(Id aid, Id uid, std::string_view rank, Callback cb) {
  Post("/alliances/promote", AddFields(MakeRequestData(aid), {{"targetUid", uid.ToString()}, {"rank", rank}}),
       std::move(cb));
}

void AlliancesAPI::DemoteMember(Id aid, Id uid, std::string_view rank, Callback cb) {
  Post("/alliances/demote", AddFields(MakeRequestData(aid), {{"targetUid", uid.ToString()}, {"rank", rank}}),
       std::move(cb));
}

void AlliancesAPI::AssignOwner(Id aid, Id uid, Callback cb) {
  Post("/alliances/assignOwner", AddFields(MakeRequestData(aid), {{"targetUid", uid.ToString()}}), std::move(cb));
}

// The category is named "request_cat" here but "category" in SendRequestToAll, so the two tables
// are not interchangeable.
void AlliancesAPI::RequestMembers(Id aid, std::string_view category, const Json& data, Callback cb) {
  Post("/alliances/request-members", AddFields(MakeRequestData(aid), {{"request_cat", category}, {"data", data}}),
       std::move(cb));
}

void AlliancesAPI::SendRequestToAll(Id aid, std::string_view category, std::int32_t expiry, const Json& data,
                                    Callback cb) {
  Post("/alliances/request-all",
       AddFields(MakeRequestData(aid), {{"category", category}, {"type", "req"}, {"expiry", expiry}, {"data", data}}),
       std::move(cb));
}

// Names no alliance, unlike Debug_RemoveSeasonBuffs.
void AlliancesAPI::Debug_RemoveAllianceProbation(Callback cb) {
  Post("/alliances_nox/debugRemoveAllianceProbation", {{"api", 1}}, std::move(cb));
}

}  // namespace Hux::Zentro
