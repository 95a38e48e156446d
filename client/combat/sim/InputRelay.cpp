#include "client/combat/sim/InputRelay.h"

namespace WylCombatSim {

void InputRelay::HandlePress(const Vec3&, SimContextKnob&, bool) {}
bool InputRelay::HandleDragDrop(const Vec3&, SimContextKnob&, std::int32_t, std::shared_ptr<DeployPreview>) {
  return false;
}
bool InputRelay::AddTapEvent(SimContextKnob&, std::int32_t, const Vec3&, std::int32_t, std::int32_t,
                             std::shared_ptr<DeployPreview>) {
  return false;
}
void InputRelay::InputEventReceived(SimContextKnob&, const engine::Json&) {}
bool InputRelay::GetDeployPreview(DeployPreviewData&, const Vec3&, std::int32_t, std::int32_t, SimContextKnob&) {
  return false;
}
std::int32_t InputRelay::GetDeployThreats(std::vector<EntityId>&, std::int32_t, const Vec3&, std::int32_t,
                                          SimContextKnob&) {
  return 0;
}
bool InputRelay::ValidForDeploy(SimContextKnob&, std::int32_t, std::int32_t, float, const Vec3&) { return false; }
std::int32_t InputRelay::DeployDelayFrames() { return 0; }
bool InputRelay::DebugDeploy(SimContextKnob&, UniqId, const Vec3&, std::int32_t) { return false; }

}  // namespace WylCombatSim
