/*
 * Keeps a list of icons for each marked entity, driven by two combat events that the constructor
 * registers and the destructor unregisters. A mark adds an icon to the list under the entity's ID,
 * an unmark removes the oldest one, and a death removes them all. Marks therefore count: two marks
 * and one unmark leave one icon.
 */
#include "client/combat/scene/looks/MarkedIndicator.h"

#include "client/combat/scene/entity/Entity.h"
#include "client/combat/scene/entity/SimEntityManager.h"
#include "client/combat/scene/health/HealthBarWindow.h"
#include "client/core/runtime/Util.h"
#include "client/rules/CombatConfigManager.h"
#include "client/rules/data/EntityRows.h"
#include "engine/scene/World.h"

using WylGameplay::EventManager;

MarkedIndicator::MarkedIndicator(engine::SceneObject& container) : m_container(&container) {
  auto* events = EventManager::GetInstance();
  if (!events) return;
  events->Register(EventManager::COMBAT_UNIT_MARKED, {this, &MarkedIndicator::OnUnitMarked});
  events->Register(EventManager::COMBAT_UNIT_DEATH, {this, &MarkedIndicator::OnUnitDead});
}

MarkedIndicator::~MarkedIndicator() {
  auto* events = EventManager::GetInstance();
  if (!events) return;
  events->Unregister(EventManager::COMBAT_UNIT_MARKED, {this, &MarkedIndicator::OnUnitMarked});
  events->Unregister(EventManager::COMBAT_UNIT_DEATH, {this, &MarkedIndicator::OnUnitDead});
}

void MarkedIndicator::OnUnitMarked(const EventManager::UnitMarked& data) {
  const auto& combat = config::CombatConfigManager::Instance()->Data;
  const Entity* entity = data.entity.Get();
  if (!entity || !combat || !entity->Config()->IntersectsAttribute(combat->MarkedIndicatorTargets)) return;
  const auto icons = m_indicators.find(entity->Id());
  if (!data.isMarked) {
    if (icons == m_indicators.end()) return;
    // front() is valid because no empty list stays in the map: the line that removes the last icon
    // also erases the entry.
    engine::Destroy(icons->second.front());
    icons->second.erase(icons->second.begin());
    if (icons->second.empty()) m_indicators.erase(icons);
    return;
  }
  engine::SceneObject* prefab = WylGameplay::SimEntityManager::GetInstance()->Assets().get("UI/MarkedIcon");
  // OnUnitDead may already have run for a dead entity, and it would not come back for an icon
  // added later.
  if (!prefab || !m_container || entity->Dead()) return;
  engine::SceneObject* icon = Hux::Util::AddChild(m_container.Get(), prefab);
  const float flightHeight = entity->Movement() ? entity->Movement()->logicalHeight : 0;
  // A radius of 1.5 and a flight height of 3 give an offset of 4.5 upward; units without movement
  // count as height 0.
  HealthBarWindow::Follow(*icon, entity->Owner(), {0, entity->GetScaledRadius() + flightHeight, 0});
  m_indicators[entity->Id()].emplace_back(icon);
}

void MarkedIndicator::OnUnitDead(const EntityId& id) {
  const auto icons = m_indicators.find(id);
  if (icons == m_indicators.end()) return;
  for (const auto& icon : icons->second) engine::Destroy(icon);
  m_indicators.erase(icons);
}
