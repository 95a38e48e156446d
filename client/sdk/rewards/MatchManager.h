#pragma once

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

// Hears what came of another try at a match of its type.
struct IRetryableMatch {
  virtual ~IRetryableMatch() = default;
  virtual void HandleRetryResults(const std::string& error, const std::string& matchType, const engine::Json& data) = 0;
};

// Has the backend run matches. What they are about only the callers know, who write it into the request. It is there to
// be used; this game's battles have a server of their own, and its hub does without.
class MatchManager : public SubSystem {
 public:
  static constexpr int APIVersion = 2;
  using Write = Action<Request&>;
  using Done = Action<const std::string&, const Json&>;  // an error for the player, or "" and the result

  void ActivateMatch(const std::string& matchType, const Write& matchData, const Done& done);
  void ResolveMatch(const std::string& matchType, const std::string& matchId, const Write& results, const Write& stats,
                    const Done& done);
  void SimulateMatch(const std::string& matchType, const Write& matchData, const Done& done);
  // The callback hears an error, the same for the player, what the match is about, and whether there is another try.
  void RetryMatch(const std::shared_ptr<IRetryableMatch>& owner, const std::string& matchType,
                  const Action<const std::string&, const std::string&, const Json&, bool>& done);

  // ---- Of each type
  std::vector<std::string> GetAllPendingMatches() const;  // that wait for another try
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
