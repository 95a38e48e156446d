/*
 * Resizes the visuals of an area effect when the simulation sends a new radius. The component
 * listens to simulation events from creation to destruction, and ignores events of other types or
 * for other entities.
 */
#include "client/combat/scene/effects/EntityUpdateScale.h"

#include <numbers>

#include "client/combat/scene/entity/Entity.h"
#include "engine/render/ParticleSystem.h"

REGISTER_CLASS(CombatEntityLocator, engine::Component);

namespace WylGameplay {

REGISTER_CLASS(EntityUpdateScale, engine::Component);

void EntityUpdateScale::OnCreate() {
  if (auto* events = SimEventDispatcher::GetInstance()) events->AttachEarlobe(this);
}

void EntityUpdateScale::OnDestroy() {
  if (auto* events = SimEventDispatcher::GetInstance()) events->DetachEarlobe(this);
}

void EntityUpdateScale::SimEvent_Hear(WylCombatSim::SimContextKnob&, const WylCombatSim::SimEvent& simEvent) {
  const auto* entity = Owner().Get<Entity>();
  if (simEvent.eventType != SimBridge::kSET_ScaleEntity || !entity || simEvent.entity0 != entity->Id()) return;
  const float radius = simEvent.floatParam0;
  std::vector<engine::ParticleSystem*> effects;
  Owner().GetAllInChildren(effects);
  for (engine::ParticleSystem* effect : effects) {
    effect->radius = radius;
    // Two particles per unit of area, since the area is pi * radius * radius: radius 3 gives a
    // rate of about 56.5.
    effect->rate = 2 * std::numbers::pi_v<float> * radius * radius;  // keeps the density constant
  }
  if (auto* area = Owner().GetInChildren<engine::MeshRenderer>()) {
    // The width and depth become the diameter, while the height stays as it was.
    area->Owner().SetLocalScale({2 * radius, area->Owner().LocalScale().y, 2 * radius});
  }
}

}  // namespace WylGameplay
