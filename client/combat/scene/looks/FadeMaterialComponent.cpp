#include "client/combat/scene/looks/FadeMaterialComponent.h"

#include "engine/scene/World.h"

REGISTER_CLASS(FadeMaterialComponent, engine::Component);

void FadeMaterialComponent::StartFade(float, float) {}
void FadeMaterialComponent::Enable() {}
void FadeMaterialComponent::Disable() {}
void FadeMaterialComponent::Reset() { engine::Destroy(this); }
