#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "client/combat/session/SimulacrumAdmin.h"
#include "client/combat/sim/ICombatSimMember.h"
#include "client/combat/sim/SimChassisBridge.h"
#include "engine/core/Json.h"

namespace WylCombatSim {

class DeployPreview;
class SimLogicThread;

// Sends the player's deploys to the simulation and to the battle server, and asks the simulation for previews. A deploy
// takes effect at a frame that no client has computed yet, so that all simulations stay the same. Main thread only.
class InputRelay : public CombatSimMember<InputRelay>, public IApplySimLogic {
 public:
  // ---- Input on the battlefield
  void HandlePress(const Vec3& position, const SimContextKnob& knob, bool tap);
  // Deploys the player's selected card at `position`; returns false if that is not allowed. Deselects the card in
  // either case.
  bool HandleDragDrop(const Vec3& position, SimContextKnob& knob, std::int32_t playerIdx,
                      std::shared_ptr<DeployPreview> preview);

  // ---- Deploys of other clients, and confirmations from the server
  bool AddTapEvent(SimContextKnob& knob, std::int32_t slot, const Vec3& position, std::int32_t playerIdx,
                   std::int32_t frame, std::shared_ptr<DeployPreview> preview);
  void InputEventReceived(const engine::Json& payload);
  static void SendCommand(engine::Json command);  // does nothing without a connection to the battle server

  // ---- Previews
  struct DeployPreviewData {
    std::vector<Vec3> positions;          // one for each member of the squad
    std::vector<std::int32_t> willCover;  // one for each member: 1 if it would take cover
    Vec3 fixedPosition;                   // corrected position, where the squad would actually land
  };
  // Returns false if the simulation has no preview. Pass the same `data` in each frame, to reuse its memory.
  bool GetDeployPreview(DeployPreviewData& data, const Vec3& position, std::int32_t squadSize, std::int32_t playerIdx,
                        const SimContextKnob& knob);
  // Fills `ids` with the enemies that could hit a unit deployed at `position`, and returns their number.
  std::int32_t GetDeployThreats(std::vector<EntityId>& ids, std::int32_t maxIds, const Vec3& position,
                                std::int32_t playerIdx, const SimContextKnob& knob);
  // Sets whether the simulation marks the covers that units of the selected card could enter.
  void SetShowCoverPotential(bool show, std::int32_t playerIdx, const SimContextKnob& knob);
  bool ValidForDeploy(const SimContextKnob& knob, std::int32_t playerIdx, std::int32_t slot, float remainingEnergy,
                      const Vec3& position) const;
  static std::int32_t DeployDelayFrames();  // frames between a deploy and its effect

  bool DebugDeploy(SimContextKnob& knob, UniqId unitId, const Vec3& position, std::int32_t playerIdx);

  void ComSimMember_Prepare(MemberManager& mgrMembers) override;
  void ComSimMember_Finish(MemberManager& mgrMembers) override;
  void ComSimMember_EngineUpdateTimestep(MemberManager& mgrMembers, float dt) override;
  void ComSimMember_NotifyKnobDeath(MemberManager& mgrMembers, SimContextKnob& knob) override;
  void SimLogic_ApplyForeLogicSnapshot(SimContextKnob& knob, const SimLogicFrame& frame) override;

 private:
  // A deploy that came before the battle's first frame.
  struct InputEvent {
    std::int32_t frame = 0;
    Vec3 position;
    Wyl::CCDT::SimContextId knobId;
    std::int32_t playerIdx = 0, slot = 0;
  };

  bool Deploy(const Vec3& position, SimContextKnob& knob, std::int32_t playerIdx,
              std::shared_ptr<DeployPreview> preview);

  SimLogicThread* m_simLogicThread = nullptr;
  SimBridge::SimChassisBridge m_simChassisBridge;
  std::vector<InputEvent> m_earlyEvents;
  std::vector<engine::Json> m_dispatchedEvents;  // sent to the server, but not confirmed yet
  std::weak_ptr<SimContextKnob> m_inputKnob;     // battle of the last dispatched event
};

}  // namespace WylCombatSim
