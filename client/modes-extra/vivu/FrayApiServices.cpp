/*
 * Sends lobby queries and turns each answer into a FrayReply for the caller's callback. A query
 * gets its id and first time stamp when it is constructed; Send ships it as JSON text, and the
 * completion handler passes the response through ReadFrayReply. The outcome is a transport error,
 * a malformed reply or a parsed reply, which may itself carry an error from the lobby server. The
 * reply is a local of the handler, so its pointer must not be kept after the callback.
 */
#include "client/modes-extra/vivu/FrayApiServices.h"

#include <optional>

#include "client/core/runtime/Time.h"
#include "client/kernel/WylLogger.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Response.h"
#include "client/session/LocalPlayerUtils.h"
#include "engine/core/Format.h"
#include "engine/core/Guid.h"

namespace Vivu {

// FrayQuery calls this as a member initializer, so constructing a query creates a new id, while
// copying one keeps it. The originator handed back with a reply therefore has the same id as the
// query that was sent.
QueryHeader QueryHeader::New() {
  return {.uuidQueryId = engine::Guid::New().ToString(), .uidSender = LocalPlayerUtils::uid()};
}

std::string QueryHeader::ToString() const {
  return engine::Format("{{ Ver: {0} QueryID: {1} SenderUid: {2} }} ", verApi, uuidQueryId, uidSender);
}

// The other three times stay 0. The stamp is taken when the query is constructed, so any delay
// before Send counts as part of the trip.
Whistlestop Whistlestop::PrepForSending() { return {.tsQuerySentMillis = Hux::Time::NowCombatMS()}; }
void Whistlestop::MarkForReceive() { tsReplyRecvMillis = Hux::Time::NowCombatMS(); }

std::string Whistlestop::ToString() const {
  return engine::Format("{{ Outbound: {0} :: {1} Inbound: {2} :: {3} }}", tsQuerySentMillis, tsQueryRecvMillis,
                        tsReplySentMillis, tsReplyRecvMillis);
}

// Both headers arrive as JSON text inside the JSON reply, which is why they are parsed a second
// time here.
void FrayReply::ConsumeBoilerplateFromRawApiResponse(const engine::Json& result) {
  queryHeader = ReadFrayRecord<QueryHeader>(result["queryHeader"].Text(), "queryHeader");
  whistlestop = ReadFrayRecord<Whistlestop>(result["whistlestop"].Text(), "whistlestop");
  // Must follow the assignment above, which replaces the whole record and would wipe out the
  // receive time.
  whistlestop.MarkForReceive();
}

static std::optional<FrayReply> ReadFrayReply(const Hux::Zentro::Response& response, const std::string& error,
                                              const std::shared_ptr<const FrayQuery>& originator) {
  FrayReply reply;
  reply.errApiResponse = error;
  reply.rawApiResponse = &response;
  reply.queryOriginator = originator;
  // After a transport error the body is not read, so the lobby's fields keep their defaults.
  if (!error.empty()) return reply;
  const engine::Json result = response.hashtable();
  // An error from the lobby server does not end the reading: the headers must still parse, or the
  // reply counts as malformed and this error is lost with it.
  reply.errFrayReply = result["errFrayReply"].Text();
  reply.replyPayload = result["replyPayload"].Text();
  try {
    reply.ConsumeBoilerplateFromRawApiResponse(result);
  } catch (const engine::RecordError&) {
    WylCommon::WylLogger::GetLogger<FrayApiServices>().ReportException(std::current_exception(), /*suppressed=*/true,
                                                                       "bad/malformed reply");
    // This is an empty optional, not a reply with default fields; Send turns it into a null
    // pointer.
    return {};
  }
  return reply;
}

// Sends a query without retries. A failure is reported only to the caller, and does not end the session unless the
// backend has dropped it or banned the player.
void FrayApiServices::Send(std::string_view route, const engine::Json& query,
                           std::shared_ptr<const FrayQuery> originator, bool isPost, CbHandleReply cbHandleReply) {
  const Hux::Zentro::RequestPtr request = isPost ? _api.Post(route) : _api.Get(route);
  request->numRetries = 0;
  request->mayFail = true;
  request->AddData("query", query.ToText());
  // The handler owns the callback and the query and does not capture this, so it does not need the
  // service object to be alive when the response comes.
  _api.Service(request, [cbHandleReply = std::move(cbHandleReply),
                         originator = std::move(originator)](Hux::Zentro::Response& response) {
    const std::string error = response.error.IsNull() ? std::string() : response.errorStr();
    const std::optional<FrayReply> reply = ReadFrayReply(response, error, originator);
    // A transport error is passed on along with a reply that names the query. Without one, the
    // lobby's own error is passed, which is empty on success. A malformed reply gives an empty
    // error and null, so callbacks have to check the pointer too.
    cbHandleReply(reply && error.empty() ? reply->errFrayReply : error, reply ? &*reply : nullptr);
  });
}

}  // namespace Vivu
