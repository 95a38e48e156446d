/*
 * Sizes an effect once, at its start, from the config set beforehand or else found on an entity
 * among its parents.
 */
#include "client/combat/scene/effects/VFXScaler.h"

#include "client/combat/scene/entity/Entity.h"
#include "client/combat/view/CombatViewUtils.h"
#include "client/rules/data/EntityRows.h"

REGISTER_CLASS(VFXScaler, engine::Component);

void VFXScaler::OnStart() {
  if (!m_entityConfig) {
    const Entity* entity = Owner().GetInParents<Entity>();
    m_entityConfig = entity ? entity->Config() : nullptr;
  }
  if (!m_entityConfig || m_scaleSource == kSS_None) return;
  const float range =
      m_scaleSource == kSS_DamageAoE ? CombatViewUtils::GetRadiusAoE(*m_entityConfig) : m_entityConfig->AttackRange;
  const float scale = Owner().LossyScale().x;
  // Twice the range is the diameter. With an own scale of 1 under a parent scaled by 2, range 5
  // gives local scale 5, which is 10 in the world.
  Owner().SetLocalScale(engine::Vector3(2 * range / (scale == 0 ? 1 : scale)));
}
