#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "client/combat/scene/EventManager.h"
#include "engine/scene/SceneObject.h"

// Shows an icon above each unit that the simulation has marked.
class MarkedIndicator {
 public:
  explicit MarkedIndicator(engine::SceneObject& container);
  ~MarkedIndicator();
  MarkedIndicator(const MarkedIndicator&) = delete;
  MarkedIndicator& operator=(const MarkedIndicator&) = delete;

 private:
  using EntityId = WylCombatSim::EntityId;
  void OnUnitMarked(const WylGameplay::EventManager::UnitMarked& data);
  void OnUnitDead(const EntityId& id);

  engine::Ref<engine::SceneObject> m_container;
  std::map<std::uint64_t, std::vector<engine::Ref<engine::SceneObject>>> m_indicators;  // by entity ID; oldest first
};
