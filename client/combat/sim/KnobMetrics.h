#pragma once

#include <cstdint>
#include <mutex>
#include <vector>

namespace WylCombatSim {

// Records notable events of a battle. Thread-safe.
class KnobMetrics {
 public:
  enum enNotable {
    SnapshotRecv,
    SnapshotInject,
    DsyncInformSent,
    DsyncInformRecv,
    SyncTickRecv,
    SyncTickSent,
    DeployRequestSent,
    DeployConfirmRecv,
    DeployOtherPlyrRecv,
    DeployLocalSent,
    AiToggleSent,
    AiToggleReply,
    CombatObserveRecv,
    CombatEmoteSent,
    DebugDeploySent,
    DebugDeployRecv,
    DebugObserverHelpSent,
    DebugObserverHelpRecv,
    DebugKillBldgSent,
    DebugKillBldgRecv,
    CombatEndRecv,
    CombatEndSent,
    UnknownRecv
  };
  struct Notable {
    enNotable notableType;
    std::int64_t tymNotableOccur;  // from Time::NowCombatMS
    int logicFrame;                // -1: none
  };

  KnobMetrics() { listNotables.reserve(4096); }

  void RecordEvent(enNotable kind, int logicFrame);
  std::vector<Notable> GetNotables() const;
  // Does not lock, so only the thread that records events may call it.
  void GetNotables(std::vector<Notable>& result) const { result = listNotables; }

 private:
  mutable std::mutex mutex_;
  std::vector<Notable> listNotables;
};

}  // namespace WylCombatSim
