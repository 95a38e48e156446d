#pragma once

#include <cstdint>

#include "client/kernel/Cog.h"
#include "client/kernel/TShouter.h"

namespace WylGameplay {

class PortalCombatConnector;

// Updates all connections to battle servers each frame.
class PortalCombat : public WylCommon::Cog<PortalCombat> {
 public:
  enum enPortalErrorCodes : std::int32_t {
    PORTERR_Success,
    PORTERR_OpenConnectionError,
    PORTERR_SocketLost,
    PORTERR_RequestTimeout,
    PORTERR_ConnectionExists,
    PORTERR_NotConnected,
    PORTERR_  // an established connection has failed
  };

  static PortalCombat* Instance() { return GetInstance(); }  // null if no client is running

  void RegisterConnector(PortalCombatConnector& connector) { listKnownConns.AttachEarlobe(&connector); }
  void UnregisterConnector(PortalCombatConnector& connector) { listKnownConns.DetachEarlobe(&connector); }

  void Cog_Finish(WylCommon::CogManager& mgrCogs) override;
  void Cog_UpdateTickMain(WylCommon::CogManager& mgrCogs, float dt) override;

 private:
  WylCommon::TShouter<PortalCombatConnector> listKnownConns;
};

}  // namespace WylGameplay
