/*
 * Copies the settings on enabling, so later edits to the component wait for the next time it is
 * enabled.
 */
#include "engine/render/Surroundings.h"

namespace engine {

REGISTER_CLASS(Surroundings, Component);

void Surroundings::OnEnable() { SceneSettings::Instance() = *this; }

}  // namespace engine
