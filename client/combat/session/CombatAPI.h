#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "client/combat/session/CombatLiveScore.h"
#include "client/core/runtime/Action.h"
#include "client/rules/data/CombatInstanceData.h"
#include "client/sdk/hub/Request.h"

namespace Hux::Zentro {
class EndPoint;
}

// Requests to the battle service. Each callback is called once, with an error message (empty on success) and the
// result.
class CombatAPI {
 public:
  using Json = engine::Json;
  using OnData = Hux::Action<const std::string&, const Json&>;
  using OnLiveScore = Hux::Action<const std::string&, const std::shared_ptr<CombatLiveScoreReply>&>;

  static constexpr int CombatAPIVersion = 1;

  explicit CombatAPI(Hux::Zentro::EndPoint& api) : _api(api) {}

  void FetchCombats(OnData callback);  // the result is a list, or null
  void FetchCombat(const std::string& battleKnobId, bool includeDebugCombats, OnData callback);
  void FetchCombatReplay(const std::string& battleId, OnData callback);
  void StartDebugCombat(const Json& instanceData, OnData callback);
  void FetchDebugCombats(OnData callback);
  // A failed request is not repeated, and does not end the session. The callback receives whether the server has
  // replied, and the result.
  void EndCombat(const std::string& cid, const std::string& battleKnobId, const Json& results,
                 Hux::Action<bool, const Json&> callback);
  // Failed requests are not repeated, and do not end the session.
  void FetchCombatPrepare(const CombatPrepareQueryReply& query, OnData callback);
  void FetchCombatLiveScore(const CombatLiveScoreQuery& query, OnLiveScore callback);
  // Battle logs are not uploaded: the callback receives "disabled" immediately.
  void UploadLog(const std::string&, const std::string&, const Hux::Action<const std::string&>& callback) {
    callback("disabled");
  }
  void JoinDebugCombat(const std::string&) {}  // does nothing: debug battles are joined like all others

 private:
  // Returns the error message, localized or as received.
  using ErrorGetter = std::string (Hux::Zentro::Response::*)() const;
  void PostWithoutRetry(std::string_view path, const Hux::Zentro::RequestData& data, ErrorGetter getError,
                        OnData callback);

  Hux::Zentro::EndPoint& _api;
};
