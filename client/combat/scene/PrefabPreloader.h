#pragma once

#include <set>
#include <string>
#include <string_view>

#include "client/kernel/HashUtils.h"
#include "engine/scene/Routine.h"
#include "engine/scene/SceneObject.h"

struct EntityConfig;
struct EntityFXConfig;

// Loads the templates and effects of a battle's units before it begins, so that nothing has to be loaded during the
// battle.
class PrefabPreloader {
 public:
  void AddEntityList(std::string_view entityList);  // a deck: "unit|level,unit|level"
  void AddEntity(WylCommon::HashUtils::UniqId entityId);
  // Loads everything that was added. To be started once; the preloader must outlive the routine.
  engine::Routine Process();

  const std::set<std::string>& Prefabs() const { return m_prefabs; }
  const std::set<std::string>& Effects() const { return m_vfx; }

 private:
  void AddEntity(const EntityConfig& config);
  void AddEffects(const EntityFXConfig& effects);
  void AddHitEffects(const std::string& list);
  void WarmUp(const engine::SceneObject& prefab, const std::string& name);

  std::set<std::string> m_prefabs, m_vfx;
  std::set<const EntityConfig*> m_entities;  // already added; links between entities may form cycles
};
