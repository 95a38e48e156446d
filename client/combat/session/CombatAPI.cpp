/*
 * Turns each call into a request to the battle service, marked with CombatAPIVersion, and hands
 * the reply to the caller's callback. Simple queries use Get. Most posts share PostWithoutRetry,
 * while EndCombat builds its own request because it reports a flag instead of an error text.
 * Structured queries are written as text inside the JSON, and the live score comes back in the
 * same manner, so ReadLiveScore has to parse it a second time.
 */
#include "client/combat/session/CombatAPI.h"

#include "client/kernel/WylLogger.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Response.h"
#include "engine/core/Class.h"

using Hux::Zentro::Response;

void CombatAPI::FetchCombats(OnData callback) {
  _api.Get("/combat/fetch", {{"api", CombatAPIVersion}},
           [callback = std::move(callback)](const std::string& error, const Json& battles) {
             // A result of another kind, such as an object, becomes null, so callers need to
             // handle only a list or null. The error is passed on unchanged.
             callback(error, battles.IsList() ? battles : Json());
           });
}

void CombatAPI::FetchCombat(const std::string& battleKnobId, bool includeDebugCombats, OnData callback) {
  // The debug flag travels as the number 1 or 0, not as a JSON boolean.
  _api.Get("/combat/fetchCombat",
           {{"api", CombatAPIVersion}, {"battleKnobId", battleKnobId}, {"dbg", includeDebugCombats ? 1 : 0}},
           std::move(callback));
}

void CombatAPI::FetchCombatReplay(const std::string& battleId, OnData callback) {
  // The battle's id goes under the key "battleKnobId", the same as in FetchCombat.
  _api.Get("/combat/fetchReplay", {{"api", CombatAPIVersion}, {"battleKnobId", battleId}}, std::move(callback));
}

void CombatAPI::StartDebugCombat(const Json& instanceData, OnData callback) {
  PostWithoutRetry("/combat/startDebugCombat", {{"api", CombatAPIVersion}, {"instanceData", instanceData}},
                   &Response::errorStr, std::move(callback));
}

void CombatAPI::FetchDebugCombats(OnData callback) {
  _api.Get("/combat/debugCombats", {{"api", CombatAPIVersion}}, std::move(callback));
}

void CombatAPI::EndCombat(const std::string& cid, const std::string& battleKnobId, const Json& results,
                          Hux::Action<bool, const Json&> callback) {
  const Hux::Zentro::RequestPtr request = _api.Post("/combat/end");
  request->AddData(Hux::Zentro::RequestData(
                       {{"api", CombatAPIVersion}, {"cid", cid}, {"battleKnobId", battleKnobId}, {"results", results}})
                       .table);
  request->mayFail = true;
  request->numRetries = 0;  // must not delay other requests; the caller tries again
  _api.Service(request, [callback = std::move(callback)](Response& reply) {
    // The flag depends only on whether there is a response and no session error. An error of
    // another kind inside the reply still gives true, so the caller must look into the result for
    // it.
    callback(!reply.response.IsNull() && !reply.sessionError, reply.result);
  });
}

void CombatAPI::FetchCombatPrepare(const CombatPrepareQueryReply& query, OnData callback) {
  // Unlike the other posts, this one passes on the localized error.
  PostWithoutRetry("/combat/combatPrepare", {{"api", CombatAPIVersion}, {"query", engine::WriteRecord(query).ToText()}},
                   &Response::localizedError, std::move(callback));
}

// Returns the error, or an empty string.
static std::string ReadLiveScore(const std::string& error, const engine::Json& result,
                                 std::shared_ptr<CombatLiveScoreReply>& score) {
  // The request's own error comes first, since the result need not hold a payload then. On every
  // path that returns an error, `score` keeps the null it had on entry.
  if (!error.empty()) return "Error: " + error;
  const std::string payload(result["payload"].Text());
  if (payload.empty()) return "Error: Empty Results";
  // An unreadable payload is logged and becomes an error text. Without the catch, the exception
  // would leave the reply handler and the callback would not be called.
  try {
    score = engine::ReadRecordText<std::shared_ptr<CombatLiveScoreReply>>(payload);
  } catch (...) {
    auto& log = WylCommon::WylLogger::GetLogger<CombatAPI>();
    log.ReportException(std::current_exception(), /*suppressed=*/true, "CombatLive results parsing");
    return "Error: Parsing error";
  }
  // Parsing can succeed and still give a null pointer, so an empty error guarantees the callback a
  // score.
  return score ? "" : "Error: Bad response";
}

void CombatAPI::FetchCombatLiveScore(const CombatLiveScoreQuery& query, OnLiveScore callback) {
  PostWithoutRetry("/combat/fetchLiveScore",
                   {{"api", CombatAPIVersion}, {"inquiry", engine::WriteRecord(query).ToText()}}, &Response::errorStr,
                   [callback = std::move(callback)](const std::string& error, const Json& result) {
                     std::shared_ptr<CombatLiveScoreReply> score;
                     const std::string scoreError = ReadLiveScore(error, result, score);
                     callback(scoreError, score);
                   });
}

// Sends a request without retries. Its error handler lets every reply count as a success, so that a failure does not
// end the session, but keeps the error text.
void CombatAPI::PostWithoutRetry(std::string_view path, const Hux::Zentro::RequestData& data, ErrorGetter getError,
                                 OnData callback) {
  // `getError` selects which of the reply's error texts the callback receives. The callback is
  // moved into the handler because it must last until the reply is there.
  const Hux::Zentro::RequestPtr request = _api.Post(path);
  request->AddData(data.table);
  request->numRetries = 0;
  request->errorHandler = &Response::ErrorHandlerIgnoreAllNoRetry;
  _api.Service(request, [callback = std::move(callback), getError](Response& reply) {
    callback((reply.*getError)(), reply.result);
  });
}
