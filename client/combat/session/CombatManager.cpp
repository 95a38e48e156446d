#include "client/combat/session/CombatManager.h"

#include "client/kernel/WylLogger.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/hub/Response.h"
#include "engine/core/Class.h"

using Hux::Zentro::Response;

namespace {

constexpr int kCombatAPIVersion = 1;

// What is wrong with the reply, or nothing.
std::string ReadLiveScore(const Response& reply, std::shared_ptr<CombatLiveScoreReply>& score) {
  if (const std::string error = reply.errorStr(); !error.empty()) return "Error: " + error;
  const std::string payload(reply.result["payload"].Text());
  if (payload.empty()) return "Error: Empty Results";
  try {
    score = engine::ReadRecordText<std::shared_ptr<CombatLiveScoreReply>>(payload);
  } catch (...) {
    auto& log = WylCommon::WylLogger::GetLogger<CombatManager>();
    log.ReportException(std::current_exception(), true, "CombatLive results parsing");
    return "Error: Parsing error";
  }
  return score ? "" : "Error: Bad response";
}

}  // namespace

void CombatManager::FetchLiveScore(const CombatLiveScoreQuery& query, OnLiveScore callback) {
  Hux::Zentro::EndPoint& backend = *Hub().ApiEndPoint();
  const Hux::Zentro::RequestPtr request = backend.Post("/combat/fetchLiveScore");
  request->AddData("api", kCombatAPIVersion);
  request->AddData("inquiry", engine::WriteRecord(query).ToText());
  request->numRetries = 0;
  request->errorHandler = &Response::ErrorHandlerIgnoreAllNoRetry;
  backend.Service(request, [callback = std::move(callback)](Response& reply) {
    std::shared_ptr<CombatLiveScoreReply> score;
    const std::string error = ReadLiveScore(reply, score);
    callback(error, score);
  });
}
