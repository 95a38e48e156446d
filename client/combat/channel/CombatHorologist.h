#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/core/runtime/Time.h"
#include "engine/core/Json.h"

struct CombatTempoQueryReply;

namespace WylGameplay {

class PortalCombatConnector;

// The clock that a battle's clients and its server share. It asks the server for the time, and corrects the offset of
// this device's clock.
class CombatHorologist {
 public:
  static std::int64_t GetSystemTimeMillis();                                       // this device's clock
  static std::int64_t CombatWallTimeMillis() { return Hux::Time::NowCombatMS(); }  // any thread

  explicit CombatHorologist(PortalCombatConnector& connector) : portalCombatConn(connector) {}

  void HandleOnSocketConnect() { flagQueryActive = true; }
  void HandleOnSocketDisconnect() { flagQueryActive = false; }
  void Update();

  Hux::Action<> OnCombatClockAdjust;

  void AddSample(const CombatTempoQueryReply& tempo);  // processes the times of one request

 private:
  void QueryProdderTime(std::int64_t now);
  void HandleOnReplyProdderTime(const engine::Json& reply);
  void ApplyAdjust(std::int64_t adjustment);

  PortalCombatConnector& portalCombatConn;
  bool flagQueryActive = false;
  std::int64_t tymNextQuery = 0;
  std::map<std::string, std::int64_t> mapPendingInquiries;  // expiry times by request id
  std::vector<std::int64_t> listSampledAdjust;
};

}  // namespace WylGameplay
