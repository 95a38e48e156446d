#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "client/core/simulation/FrameRecord.h"
#include "engine/core/Json.h"

namespace WylCombatSim {

class DeployPreview;
struct SimContextKnob;

// Takes the player's deploys to the simulation and to the battle's server, and asks the simulation what a deploy would
// do. Main thread.
class InputRelay {
 public:
  // ---- What the player does on the battlefield
  void HandlePress(const Vec3& position, SimContextKnob& knob, bool tap);
  // Whether the player's selected card may be deployed there, and then is.
  bool HandleDragDrop(const Vec3& position, SimContextKnob& knob, std::int32_t playerIdx,
                      std::shared_ptr<DeployPreview> preview);

  // ---- What other clients do, and what the server makes of ours
  bool AddTapEvent(SimContextKnob& knob, std::int32_t slot, const Vec3& position, std::int32_t playerIdx,
                   std::int32_t frame, std::shared_ptr<DeployPreview> preview);
  void InputEventReceived(SimContextKnob& knob, const engine::Json& payload);

  // ---- What a deploy would do
  struct DeployPreviewData {
    std::vector<Vec3> positions;  // of each member of the squad
    std::vector<std::int32_t> willCover;
    Vec3 fixedPosition;  // where the units would really come down
  };
  // False when the simulation does not know.
  bool GetDeployPreview(DeployPreviewData& data, const Vec3& position, std::int32_t squadSize, std::int32_t playerIdx,
                        SimContextKnob& knob);
  std::int32_t GetDeployThreats(std::vector<EntityId>& ids, std::int32_t maxIds, const Vec3& position,
                                std::int32_t playerIdx, SimContextKnob& knob);
  bool ValidForDeploy(SimContextKnob& knob, std::int32_t playerIdx, std::int32_t slot, float remainingEnergy,
                      const Vec3& position);
  static std::int32_t DeployDelayFrames();  // between a deploy and its effect

  bool DebugDeploy(SimContextKnob& knob, UniqId unitId, const Vec3& position, std::int32_t playerIdx);
};

}  // namespace WylCombatSim
