#pragma once

#include <cstdint>

#include "client/combat/sim/ICombatSimMember.h"
#include "client/combat/sim/WylLoggingPiperBridge.h"

namespace WylCombatSim {

// Forwards errors of the simulation library to the client's log. Any thread may add them to a queue, which the main
// thread writes to the log in each frame.
class WylLoggingPiper : public CombatSimMember<WylLoggingPiper> {
 public:
  static void ForwardedLogMessages(std::int32_t severity, const char* message, std::int32_t length);
  static void ProcessQueuedMessages();

  void Enable() { bridgeLogPipe.RegisterLogPipeCallback(ForwardedLogMessages); }

  void ComSimMember_Prepare(MemberManager&) override { Enable(); }
  void ComSimMember_Finish(MemberManager& mgrMembers) override;
  void ComSimMember_EngineUpdateTimestep(MemberManager&, float) override { ProcessQueuedMessages(); }

 private:
  SimBridge::WylLoggingPiperBridge bridgeLogPipe;
};

}  // namespace WylCombatSim
