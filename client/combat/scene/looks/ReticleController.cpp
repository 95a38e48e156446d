/*
 * Runs a ground reticle in one of two modes. CreateReticles places both rings, after which
 * OnUpdate resizes the inner ring and slides the wipe texture until the time is up and
 * ShowEndEffect spawns the end effect. CreatePreviewReticle makes just an outer ring. Ring scales
 * are diameters, twice the radius. SetColor reaches only rings that exist, so it has to follow
 * their creation; it also stores the color for the end effect, which comes later.
 */
#include "client/combat/scene/looks/ReticleController.h"

#include "client/combat/scene/effects/VFXScaler.h"
#include "client/combat/scene/entity/Entity.h"
#include "client/combat/scene/entity/SimEntityManager.h"
#include "client/combat/scene/looks/CombatColors.h"
#include "client/fx/VFXManager.h"
#include "client/kernel/GetComponent.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"

using engine::Quaternion;
using engine::SceneObject;
using engine::Vector3;

REGISTER_CLASS(ReticleController, engine::Component);
REGISTER_CLASS(ReticleColor, engine::Component);

static const Vector3 kAboveGround{0, 0.2f, 0};

// ---- The rings

void ReticleController::CreateReticles(float radius, float startRadius, const SceneObject* parent) {
  m_startRadius = startRadius;
  m_finalRadius = radius;
  // Used as the rings' local rotation: under a parent turned by 90 degrees the rings turn by -90,
  // which adds up to none.
  const Quaternion rotation = parent ? glm::inverse(parent->Rotation()) : engine::kNoRotation;
  PlaceRing(m_outerReticle, m_outerReticlePrefab, "[RC:OuterReticle]", rotation);
  PlaceRing(m_innerReticle, m_innerReticlePrefab, "[RC:InnerReticle]", rotation);
  if (auto* fade =
          m_outerReticle ? m_outerReticle->GetInChildren<FadeController>(engine::Inactive::Included) : nullptr) {
    fade->Init();
  }
  Init();
}

void ReticleController::PlaceRing(engine::Ref<SceneObject>& ring, const engine::Ref<SceneObject>& prefab,
                                  const char* label, const Quaternion& rotation) {
  // An existing ring is reused, so a second CreateReticles call just places it again and does not
  // append the label twice.
  if (!ring && prefab) {
    ring = prefab->Instantiate();
    ring->SetName(ring->Name() + label);
  }
  if (!ring) return;
  ring->SetParent(&Owner());
  ring->SetLocalPosition(kAboveGround);
  ring->SetLocalRotation(rotation);
}

void ReticleController::Init() {
  // Restarts the countdown. m_endVFX is not reset, and while it is set OnUpdate shows no second
  // end effect.
  m_timeElapsed = 0;
  m_isOver = false;
  if (m_outerReticle) {
    m_outerReticle->SetLocalScale(scale2D(2 * m_finalRadius));
    for (auto* renderer : WylCommon::GetComponent::All<engine::Renderer>(*m_outerReticle)) {
      // The wipe is found by its object name. If no renderer matches, no material is stored here,
      // and OnUpdate leaves out the wipe when it has none.
      if (renderer->ObjectName() == "t_wipe" && renderer->OwnMaterial()) m_timerWipeMat = renderer->OwnMaterial();
    }
  }
  const Entity* entity = Owner().GetInParents<Entity>();
  if (!entity) return;
  for (const auto& ring : {m_outerReticle, m_innerReticle}) {
    if (!ring) continue;
    for (auto* scaler : WylCommon::GetComponent::All<VFXScaler>(*ring)) scaler->SetEntityConfig(entity->Config());
  }
}

void ReticleController::OnUpdate() {
  if (m_duration <= 0) return;
  m_timeElapsed += engine::time::FrameTime();
  const float progress = engine::Clamp01(m_timeElapsed / m_duration);
  // With a start radius of 1, a final radius of 5 and a quarter of the time gone, a shrinking ring
  // is at 1 + 4 * 0.75 = 4 and a growing one at 1 + 4 * 0.25 = 2.
  const float radius = m_startRadius + (m_finalRadius - m_startRadius) * (m_shrink ? 1 - progress : progress);
  if (m_innerReticle) m_innerReticle->SetLocalScale(scale2D(2 * radius));
  if (m_timerWipeMat && !m_isPreview) {
    const float wipedFraction = m_unSwipe ? 1 - progress : progress;
    const engine::Vector2 offset = m_timerWipeMat->GetTextureOffset("_MainTex");
    // The x offset runs from -0.01 at fraction 0 to -0.51 at fraction 1, half a texture width; y
    // keeps its value.
    m_timerWipeMat->SetTextureOffset("_MainTex", {wipedFraction * -0.5f - 0.01f, offset.y});
  }
  // Progress stays at 1 once the time is up, so this condition is met again in later frames;
  // m_isOver and m_endVFX limit the effect to one.
  if (progress >= 1 && !m_isOver && !m_endVFX && m_endVFXPrefab) ShowEndEffect();
}

void ReticleController::ShowEndEffect() {
  auto* entities = WylGameplay::SimEntityManager::GetInstance();
  SceneObject* root = entities ? entities->FreeEntityRoot() : nullptr;
  if (!root) return;  // tries again in the next frame
  m_isOver = true;
  // Hangs below the free entity root instead of this object, so that it can outlast the reticle.
  // Its position must therefore be set in world space.
  m_endVFX = m_endVFXPrefab->Instantiate(root);
  m_endVFX->SetName(m_endVFX->Name() + "[RC:EndVFX]");
  m_endVFX->SetPosition(Owner().Position() + kAboveGround);
  m_endVFX->SetLocalScale(Vector3(2 * m_finalRadius));
  // Alpha 0 is the initial value and means that no color was set; the effect then keeps its own.
  auto* color = m_setColor.a > 0 ? m_endVFX->Get<ReticleColor>() : nullptr;
  if (color) color->SetReticleColor(m_setColor);
}

void ReticleController::SetColor(const engine::Color& color) {
  m_setColor = color;
  for (const auto& ring : {m_outerReticle, m_innerReticle}) {
    if (auto* tint = ring ? ring->Get<ReticleColor>() : nullptr) tint->SetReticleColor(color);
  }
}

void ReticleController::CreatePreviewReticle(float radius) {
  // Makes OnUpdate leave the wipe alone, since a preview has no countdown to show.
  m_isPreview = true;
  m_finalRadius = radius;
  if (!m_outerReticlePrefab) return;
  m_outerReticle = m_outerReticlePrefab->Instantiate();
  m_outerReticle->SetName(m_outerReticle->Name() + "[RC:OuterReticle(Preview)]");
  m_outerReticle->SetLocalScale(scale2D(2 * radius));
  m_outerReticle->SetParent(&Owner());  // after scaling, so that the ghost's scale does not matter
  m_outerReticle->SetLocalPosition(kAboveGround);
  m_outerReticle->SetLocalRotation(engine::kNoRotation);
}

void ReticleController::DestroyPreviewReticle() {
  if (m_outerReticle) engine::Destroy(&Owner(), 1);
}

// Lets the outer ring and the end effect fade out on their own.
void ReticleController::OnDestroy() {
  if (!VFXManager::Active()) return;
  // The outer ring is a child of the object being destroyed and must be detached to last through
  // its fade. The inner ring is not listed and goes with its parent.
  for (const auto& remainingObject : {m_outerReticle, m_endVFX}) {
    auto* fade = remainingObject ? remainingObject->GetInChildren<FadeController>() : nullptr;
    if (!fade) continue;
    fade->m_detachOnFadeOut = true;
    fade->StartFade(false);
  }
}

// ---- Colors

void ReticleColor::OnEnable() {
  const Entity* entity = Owner().GetInParents<Entity>();
  // If the creation frame is still 0, nothing is tinted here, and the color has to come from a
  // later call to one of the setters.
  if (entity && entity->CreationFrame() != 0) SetReticleColorForEntity(*entity);
}

void ReticleColor::SetReticleColorForEntity(const Entity& entity) {
  SetReticleColor(config::CombatColors::ReticleColorFor(entity.IsLocalPlayer()));
}

void ReticleColor::SetReticleColor(const engine::Color& color) {
  // The materials are collected at the first call and kept, so renderers added below the object
  // afterwards are not tinted. If none were found, the next call searches again.
  if (m_materials.empty()) {
    std::vector<engine::Renderer*> renderers;
    Owner().GetAllInChildren(renderers, engine::Inactive::Included);
    for (engine::Renderer* renderer : renderers) {
      const auto& rendererMaterials = renderer->OwnMaterials();
      m_materials.insert(m_materials.end(), rendererMaterials.begin(), rendererMaterials.end());
    }
  }
  for (const auto& material : m_materials) {
    if (material) material->SetColor("_ColorTint", color);
  }
}
