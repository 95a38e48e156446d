#include "client/combat/scene/preview/DeployPreview.h"

namespace WylCombatSim {

DeployPreview::DeployPreview(SimContextKnob&, WylGameplay::SimEntityManager&, const EntityConfig&, std::int32_t,
                             const engine::Vector3&) {}
DeployPreview::~DeployPreview() { Dispose(); }
void DeployPreview::UpdateObjectPositions(const engine::Vector3&) {}
void DeployPreview::ShowOtherEntityIndicators(const engine::Vector3&) {}
void DeployPreview::HideOtherEntityIndicators() {}
void DeployPreview::DragReleased(const engine::Vector3&) {}
void DeployPreview::DragCancelled() {}
void DeployPreview::Show(bool) {}
void DeployPreview::Dispose() {}

}  // namespace WylCombatSim
