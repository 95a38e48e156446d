#pragma once

#include <cstdint>

#include "client/combat/sim/EntryPoint.h"

namespace SimBridge {

// Sets the callback for the simulation library's log messages. The library may call it from any thread.
class WylLoggingPiperBridge {
 public:
  enum enLibSeverity : std::int32_t {
    KLibSev_Verbose,
    KLibSev_Debug,
    KLibSev_Info,
    KLibSev_Warn,
    KLibSev_Error,
    KLibSev_Fatal,
    KLibSev_Profile
  };
  using Delegate_WylLibForwardedLogMsg = void(std::int32_t sev, const char* strMsg, std::int32_t lenMsg);

  SIM_ENTRY_POINT(WylLogging_SetLoggingCallback);
  SIM_ENTRY_POINT(WylLogging_SetDebugLevel);

  void RegisterLogPipeCallback(Delegate_WylLibForwardedLogMsg* callback) { WylLogging_SetLoggingCallback(callback); }
  void UnregisterLogPipeCallback() { WylLogging_SetLoggingCallback(nullptr); }
};

}  // namespace SimBridge
