#pragma once

#include <memory>
#include <utility>

#include "client/combat/sim/ICombatSimMember.h"
#include "client/combat/sim/PVPCommands.h"
#include "client/combat/sim/Replay.h"

namespace WylCombatSim {

// Creates the commands of a battle, and plays the current battle's replay, if there is one.
class PVPManager : public CombatSimMember<PVPManager>, public PVPCommands {
 public:
  void SetReplay(std::unique_ptr<Replay> replay) { m_replay = std::move(replay); }

  void ComSimMember_EngineUpdateTimestep(MemberManager&, float) override {
    if (m_replay) m_replay->Update();
  }
  void ComSimMember_NotifyKnobBirth(MemberManager&, SimContextKnob&) override { m_replay = nullptr; }
  void ComSimMember_NotifyKnobDeath(MemberManager&, SimContextKnob&) override { m_replay = nullptr; }

 private:
  std::unique_ptr<Replay> m_replay;
};

}  // namespace WylCombatSim
