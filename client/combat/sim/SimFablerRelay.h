#pragma once

#include <string>
#include <vector>

#include "client/combat/sim/ICombatSimMember.h"
#include "client/core/simulation/FrameRecord.h"
#include "engine/core/Guid.h"

namespace WylCombatSim {

struct PendingFable;

// Tells the simulation which battle a frame belongs to, and has it load a snapshot of the server in place of a step
// when one is due. Works on the simulation's thread.
class SimFablerRelay : public CombatSimMember<SimFablerRelay> {
 public:
  void ComSimMember_LogicThinkPrepFrame(MemberManager& mgrMembers, float dt, SimContextKnob& knob,
                                        SimLogicFrame& frame) override;
  void ComSimMember_LogicThinkPostFrame(MemberManager& mgrMembers, float dt, SimContextKnob& knob,
                                        SimLogicFrame& frame) override;

 private:
  void FillBlobFrameHeader(const SimContextKnob& knob, FrameHeader& header);
  void FillFabler(const PendingFable& snapshot, FablerInfo& fabler);

  // The library may read it while the client runs, so it stays in one place.
  std::vector<char> symbiote = std::vector<char>(FablerInfo::SIZE_SYMBIOTE);
  engine::Guid headerId_;
  std::string headerText_;             // of that id
  bool flagMolestedKnobState = false;  // the frame that is being made comes from a snapshot
};

}  // namespace WylCombatSim
