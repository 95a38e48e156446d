#include "client/combat/scene/looks/ReticleController.h"

REGISTER_CLASS(ReticleController, engine::Component);

void ReticleController::CreateReticles(float, float, const engine::SceneObject*) {}
void ReticleController::SetColor(const engine::Color&) {}
