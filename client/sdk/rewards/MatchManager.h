#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/sdk/hub/SubSystem.h"

namespace Hux::Zentro {

class Request;

struct MatchTypeData {
  bool retryAllowed = false;
};

// Receives the result of retrying a match.
struct IRetryableMatch {
  virtual ~IRetryableMatch() = default;
  virtual void HandleRetryResults(const std::string& error, const std::string& matchType, const engine::Json& data) = 0;
};

// Runs matches on the backend. Callers write the data of a match into the request; this class does not interpret it.
// Available, but not used by this game's hub, because battles have their own server.
class MatchManager : public SubSystem {
 public:
  static constexpr int APIVersion = 2;
  using Write = Action<Request&>;
  using Done = Action<const std::string&, const Json&>;  // an error for the player, or "" and the result

  void ActivateMatch(const std::string& matchType, const Write& matchData, const Done& done);
  void ResolveMatch(const std::string& matchType, const std::string& matchId, const Write& results, const Write& stats,
                    const Done& done);
  void SimulateMatch(const std::string& matchType, const Write& matchData, const Done& done);
  // The callback receives an error, its text for the player, the match's data, and whether the player gets another try.
  void RetryMatch(const std::shared_ptr<IRetryableMatch>& owner, const std::string& matchType,
                  const Action<const std::string&, const std::string&, const Json&, bool>& done);

  // ---- Types of matches
  std::vector<std::string> GetAllPendingMatches() const;  // types of matches that wait for a retry
  bool HasPendingMatch(std::string_view matchType) const;
  bool IsRetryAllowed(std::string_view matchType) const;

  void OnData(const Json& data);
  void Initialize(const Config&) override {}
  void Connect() override;
  void Disconnect(bool isLogout) override;
  int Version() const override { return APIVersion; }
  std::string Name() const override { return "matches"; }

 private:
  void Send(const std::string& path, const std::vector<Write>& parts, const Done& done);

  std::map<std::string, MatchTypeData, std::less<>> matchTypeDict;
  std::map<std::string, bool, std::less<>> _pendingRetry;
};

}  // namespace Hux::Zentro
