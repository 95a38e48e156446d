#pragma once

#include <set>
#include <string>
#include <string_view>

#include "client/kernel/HashUtils.h"
#include "engine/scene/Routine.h"
#include "engine/scene/SceneObject.h"

struct EntityConfig;
struct EntityFXConfig;

// Loads what a battle's units need before it begins: their templates one after another, and their effects, so that none
// has to be read while it goes on.
class PrefabPreloader {
 public:
  void AddEntityList(std::string_view entityList);  // a deck: "unit|level,unit|level"
  void AddEntity(WylCommon::HashUtils::UniqId entityId);
  // Once. The preloader outlives it.
  engine::Routine Process();

  const std::set<std::string>& Prefabs() const { return m_prefabs; }
  const std::set<std::string>& Effects() const { return m_vfx; }

 private:
  void AddEntity(const EntityConfig& config);
  void AddEffects(const EntityFXConfig& effects);
  void AddHitEffects(const std::string& list);
  void WarmUp(const engine::SceneObject& prefab, const std::string& name);

  std::set<std::string> m_prefabs, m_vfx;
  std::set<const EntityConfig*> m_entities;  // that are in them: links may lead in a circle
};
