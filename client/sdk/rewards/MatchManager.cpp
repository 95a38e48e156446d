/*
 * Sends the steps of a match to the backend and remembers, for each type of match, whether a retry
 * is pending. The login data fills both maps through OnData, and replies to activating, resolving
 * and retrying then update the pending flags. Activating, resolving and simulating share Send,
 * which builds the request and turns a failure into a text for the player. RetryMatch posts its
 * own request, because its callback also needs the raw error.
 */
#include "client/sdk/rewards/MatchManager.h"

#include "client/core/data/Dot.h"
#include "client/sdk/goods/RedeemerManager.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/hub/Response.h"
#include "client/sdk/login/LoginManager.h"
#include "engine/core/Find.h"

namespace Hux::Zentro {

// ---- Data from the backend

void MatchManager::Connect() {
  const Json& loginSection = Hub().LoginManager->LoginData()["matches"];
  // Without this section in the login data, the service still connects and keeps its maps as they
  // are.
  if (loginSection.IsTable()) OnData(loginSection);
  SetState(SubSystemState::Connected);
}

void MatchManager::Disconnect(bool /*isLogout*/) {
  matchTypeDict.clear();
  _pendingRetry.clear();
}

void MatchManager::OnData(const Json& data) {
  matchTypeDict.clear();
  for (const auto& [type, table] : data["matchTypes"].Members()) {
    matchTypeDict.emplace(type, MatchTypeData{Dot::Bool("retry", table)});
  }
  for (const auto& [type, isPending] : data["pendingRetries"].Members()) {
    _pendingRetry[std::string(type)] = Dot::Bool("", isPending);
  }
}

std::vector<std::string> MatchManager::GetAllPendingMatches() const {
  std::vector<std::string> pending;
  for (const auto& [type, isPending] : _pendingRetry) {
    if (isPending) pending.push_back(type);
  }
  return pending;
}

bool MatchManager::HasPendingMatch(std::string_view matchType) const {
  // A type that is unknown and a type whose flag is false both count as not pending. The map's
  // transparent comparison allows the lookup without building a string.
  const bool* isPending = engine::FindByKey(_pendingRetry, matchType);
  return isPending && *isPending;
}

bool MatchManager::IsRetryAllowed(std::string_view matchType) const {
  const auto* type = engine::FindByKey(matchTypeDict, matchType);
  return type && type->retryAllowed;
}

// ---- Matches

static std::string ErrorOfMatch(const Response& response) {
  // The message for "nsf" is made by the RedeemerManager from the item in the reply. A hub without
  // that manager falls back to the general text.
  const auto* redeemers = Hub::Find<RedeemerManager>();
  if (response.errorStr() != "nsf" || !redeemers) return response.localizedError();
  return redeemers->GetNSFErrorMessage(RedeemerItem(response.result));
}

void MatchManager::Send(const std::string& path, const std::vector<Write>& parts, const Done& done) {
  const RequestPtr request = Hub().ApiEndPoint()->Post("/matches/" + path);
  request->AddData("api", APIVersion);
  for (const Write& write : parts) {
    // Callers may pass an empty function for a part they don't have, such as the stats of a match;
    // calling it unchecked would fail.
    if (write) write(*request);
  }
  // The callback holds its own copy of `done` and doesn't touch the manager. Callers whose
  // callback changes `_pendingRetry` wrap it in InSession before passing it here.
  Hub().ApiEndPoint()->Service(request, [done](Response& response) {
    if (response.sucessful) {
      done("", response.hashtable());
    } else {
      done(ErrorOfMatch(response), {});
    }
  });
}

void MatchManager::ActivateMatch(const std::string& matchType, const Write& matchData, const Done& done) {
  Send("activate-match/" + matchType, {matchData}, InSession([=, this](const std::string& error, const Json& result) {
         // The flag is updated before `done` runs, so a caller that asks HasPendingMatch in its
         // callback sees the new value.
         _pendingRetry[matchType] = Dot::Bool("pendingRetry", result);
         done(error, result);
       }));
}

void MatchManager::ResolveMatch(const std::string& matchType, const std::string& matchId, const Write& results,
                                const Write& stats, const Done& done) {
  // Runs inside Send, before the results and stats are written.
  const Write id = [matchId](Request& request) { request.AddData("id", matchId); };
  Send("resolve-match/" + matchType, {id, results, stats},
       InSession([=, this](const std::string& error, const Json& result) {
         _pendingRetry[matchType] = false;
         done(error, result);
       }));
}

void MatchManager::SimulateMatch(const std::string& matchType, const Write& matchData, const Done& done) {
  Send("simulate-match/" + matchType, {matchData}, InSession(done));
}

void MatchManager::RetryMatch(const std::shared_ptr<IRetryableMatch>& owner, const std::string& matchType,
                              const Action<const std::string&, const std::string&, const Json&, bool>& done) {
  Hub().ApiEndPoint()->Post("/matches/retry-match/" + matchType, {{"api", APIVersion}},
                            [=, this, session = Hub().Session()](Response& response) {
                              // The player may have logged out or changed since the request was
                              // sent. Such a late reply is dropped without calling the owner or
                              // `done`, so it can't alter the new session's flags.
                              if (session != Hub().Session()) return;
                              const std::string error = response.sucessful ? "" : response.errorStr();
                              const Json result = response.sucessful ? response.hashtable() : Json();
                              const Json data = Dot::Object("data", result, Dot::EmptyObject());
                              const bool isAnotherTry = Dot::Bool("success", result);
                              // The type stays pending only while the backend grants another try.
                              if (!isAnotherTry) _pendingRetry[matchType] = false;
                              // The owner handles the data before `done` runs. The captured
                              // shared_ptr keeps the owner alive until the reply arrives.
                              owner->HandleRetryResults(error, matchType, data);
                              done(error, response.sucessful ? "" : response.localizedError(), data, isAnotherTry);
                            });
}

}  // namespace Hux::Zentro
