#pragma once

#include <vector>

#include "client/combat/scene/looks/Fades.h"
#include "engine/render/Material.h"

class Entity;

// Rings on the ground that show an effect's radius and countdown: the inner ring shrinks until the time is up.
class ReticleController : public engine::Component {
 public:
  using SceneObject = engine::SceneObject;

  float m_duration = 0;  // seconds; 0: no countdown
  engine::Ref<SceneObject> m_outerReticlePrefab, m_innerReticlePrefab, m_endVFXPrefab;
  bool m_shrink = true;  // the inner ring shrinks to the start radius; false: it grows from the start radius
  bool m_unSwipe = false;

  // `parent`: its rotation is canceled out, so that the rings lie flat.
  void CreateReticles(float radius, float startRadius, const SceneObject* parent);
  void SetColor(const engine::Color& color);
  // Creates the ring that previews a power while its card is dragged. DestroyPreviewReticle also destroys this object,
  // after a second.
  void CreatePreviewReticle(float radius);
  void DestroyPreviewReticle();
  static engine::Vector3 scale2D(float radius) { return {radius, 1, radius}; }

  static void describe(auto& type) {
    Fields<&ReticleController::m_duration, &ReticleController::m_outerReticlePrefab,
           &ReticleController::m_innerReticlePrefab, &ReticleController::m_endVFXPrefab, &ReticleController::m_shrink,
           &ReticleController::m_unSwipe>(type);
  }

 protected:
  void OnDestroy() override;

 private:
  void OnUpdate() override;
  void Init();
  void PlaceRing(engine::Ref<SceneObject>& ring, const engine::Ref<SceneObject>& prefab, const char* label,
                 const engine::Quaternion& rotation);
  void ShowEndEffect();

  engine::Ref<SceneObject> m_outerReticle, m_innerReticle, m_endVFX;
  engine::Held<engine::Material> m_timerWipeMat;
  engine::Color m_setColor{0, 0, 0, 0};
  float m_timeElapsed = 0, m_startRadius = 0, m_finalRadius = 1;
  bool m_isPreview = false;
  bool m_isOver = false;
};

// Tints all materials below its object with the color of a side.
class ReticleColor : public engine::Component {
 public:
  void SetReticleColorForEntity(const Entity& entity);
  void SetReticleColor(const engine::Color& color);

 protected:
  void OnEnable() override;

 private:
  std::vector<engine::Held<engine::Material>> m_materials;
};
