#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/combat/sim/ICombatSimMember.h"
#include "client/core/simulation/FrameRecord.h"
#include "engine/core/Guid.h"

namespace WylCombatSim {

struct PendingFable;

// Takes snapshots of the battle on this device, so that the battle can be restored later. After a call of Request, the
// simulation's thread takes a snapshot at the battle's next step and keeps it.
struct SnapshotKeeper {
  static void Request(const SimContextKnob& knob);
  static std::shared_ptr<const PendingFable> Take();  // null: not taken yet
};

// Tells the simulation which battle a frame belongs to. If a queued snapshot is due, makes the simulation load it
// instead of running a step. Works on the simulation's thread.
class SimFablerRelay : public CombatSimMember<SimFablerRelay> {
 public:
  void ComSimMember_LogicThinkPrepFrame(MemberManager& mgrMembers, float dt, SimContextKnob& knob,
                                        SimLogicFrame& frame) override;
  void ComSimMember_LogicThinkPostFrame(MemberManager& mgrMembers, float dt, SimContextKnob& knob,
                                        SimLogicFrame& frame) override;

 private:
  void FillBlobFrameHeader(const SimContextKnob& knob, FrameHeader& header);
  void FillFabler(const PendingFable& snapshot, FablerInfo& fabler);
  static void KeepSnapshot(const SimContextKnob& knob, const SimLogicFrame& frame);

  // Buffer for snapshots. The library may read it while the client runs, so it is never reallocated.
  std::vector<char> symbiote = std::vector<char>(FablerInfo::SIZE_SYMBIOTE);
  engine::Guid headerId_;
  std::string headerText_;             // headerId_ as a string
  bool isSnapshotRequested_ = false;   // whether this step also writes a snapshot into the buffer
  bool flagMolestedKnobState = false;  // whether the current frame comes from a snapshot
};

}  // namespace WylCombatSim
