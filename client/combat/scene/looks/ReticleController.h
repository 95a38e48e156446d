#pragma once

#include <vector>

#include "client/combat/scene/looks/Fades.h"
#include "engine/render/Material.h"

class Entity;

// Rings on the ground that show how far something reaches, and how soon: the inner one closes in on the time.
class ReticleController : public engine::Component {
 public:
  using SceneObject = engine::SceneObject;

  float m_duration = 0;  // seconds; 0: it has no time
  engine::Ref<SceneObject> m_outerReticlePrefab, m_innerReticlePrefab, m_endVFXPrefab;
  bool m_shrink = true;  // from the last radius to the first
  bool m_unSwipe = false;

  // `parent`: the rings lie flat though it is turned.
  void CreateReticles(float radius, float startRadius, const SceneObject* parent);
  void SetColor(const engine::Color& color);
  // For a unit that is about to be deployed.
  void CreatePreviewReticle(float radius);
  void DestroyPreviewReticle();

  static void describe(auto& type) {
    Fields<&ReticleController::m_duration, &ReticleController::m_outerReticlePrefab,
           &ReticleController::m_innerReticlePrefab, &ReticleController::m_endVFXPrefab,
           &ReticleController::m_shrink, &ReticleController::m_unSwipe>(type);
  }

 protected:
  void OnDestroy() override;

 private:
  void OnUpdate() override;
  void Init();
  void Place(engine::Ref<SceneObject>& ring, const engine::Ref<SceneObject>& prefab,
             const engine::Quaternion& rotation);
  void ShowEnd();

  engine::Ref<SceneObject> m_outerReticle, m_innerReticle, m_endVFX;
  engine::Held<engine::Material> m_timerWipeMat;
  engine::Color m_setColor{0, 0, 0, 0};
  float m_timeElapsed = 0, m_startRadius = 0, m_finalRadius = 1;
  bool m_isPreview = false;
  bool m_isOver = false;
};

// Gives all materials below it the colour of a side.
class ReticleColor : public engine::Component {
 public:
  void SetReticleColorForEntity(const Entity& entity);
  void SetReticleColor(const engine::Color& color);

 protected:
  void OnEnable() override;

 private:
  std::vector<engine::Held<engine::Material>> m_materials;
};
