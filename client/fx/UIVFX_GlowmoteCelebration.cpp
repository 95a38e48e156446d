/*
 * Loads the celebration prefab, adds it to a parent and plays its particles and tweens. The
 * SingleShot() overloads end in the one for a world position, which loads asynchronously and uses
 * the floating text container; Play() loads at once and uses the given parent. Both then go
 * through Begin(), which sets the sound, starts the animation and arranges the removal.
 */
#include "client/fx/UIVFX_GlowmoteCelebration.h"

#include <stdexcept>

#include "client/assets/BundleManager.h"
#include "client/core/runtime/Coroutines.h"
#include "client/core/runtime/Util.h"
#include "client/fx/AudioEventHandler.h"
#include "client/fx/FloatingTextManager.h"
#include "client/fx/rewards/UISparks.h"
#include "client/world/data/HexGrid.h"
#include "client/world/map/objects/WorldViewUtils.h"
#include "client/world/map/PathUtils.h"

REGISTER_CLASS(UIVFX_GlowmoteCelebration, engine::Component);

using engine::SceneObject;
using engine::Vector3;

static constexpr const char* kGlowMoteAnimation = "UI/Animations/GlowMoteAnimation";

// ---- Over the map

void UIVFX_GlowmoteCelebration::SingleShot(const WorldShared::ContinentContext& context,
                                           const WorldShared::EntityData& entity, const std::string& audioOverride) {
  SingleShot(PathUtils::CalcCurrentWorldPosition(context, entity), audioOverride);
}

void UIVFX_GlowmoteCelebration::SingleShot(const HexPos& hex) { SingleShot(HexGrid::HexToWorld(hex)); }

void UIVFX_GlowmoteCelebration::SingleShot(const Vector3& worldPosition, const std::string& audioOverride) {
  const Vector3 position = WorldViewUtils::WorldToUI(worldPosition);
  // The callback may run after this call has returned, so it holds copies of the position and the
  // sound id. The screen is looked up inside it, since it may not exist by then.
  BundleManager::LoadAsync<SceneObject>(kGlowMoteAnimation, [position, audioOverride](SceneObject* prefab) {
    const auto* screen = FloatingTextManager::Instance();
    if (!prefab || !screen) return;
    constexpr float kLifeSeconds = 2;
    SceneObject& effect = Begin(*screen->GetContainer(), *prefab, audioOverride, kLifeSeconds);
    if (SceneObject* animation = effect.Find("HealedAnimation")) animation->SetPosition(position);
  });
}

// ---- Over a part of a screen

SceneObject* UIVFX_GlowmoteCelebration::Play(SceneObject& parent, const std::string& audioOverride) {
  SceneObject* prefab = BundleManager::Load(kGlowMoteAnimation);
  // Unlike SingleShot(), which silently skips a missing prefab, this throws, so the returned
  // pointer is not null.
  if (!prefab) throw std::runtime_error("unable to load GlowMoteAnimation");
  constexpr float kLifeSeconds = 4;
  return &Begin(parent, *prefab, audioOverride, kLifeSeconds);
}

SceneObject& UIVFX_GlowmoteCelebration::Begin(SceneObject& parent, SceneObject& prefab,
                                              const std::string& audioOverride, float seconds) {
  SceneObject* effect = Hux::Util::AddChild(&parent, &prefab);
  auto* sound = effect->Get<AudioEventHandler>();
  if (sound && !audioOverride.empty()) {
    sound->m_audioId = audioOverride;
    sound->ResetAudio();
  }
  // The search includes inactive objects, but Animate() still does nothing unless the component
  // found is active in the hierarchy.
  if (auto* celebration = effect->GetInChildren<UIVFX_GlowmoteCelebration>(engine::Inactive::Included)) {
    celebration->Animate();
  }
  UISparks::DrawOnTopAndDestroyLater(*effect, seconds);
  return *effect;
}

// ---- Animation

void UIVFX_GlowmoteCelebration::OnCreate() {
  if (VFXContainer) VFXContainer->SetActive(false);
}

void UIVFX_GlowmoteCelebration::Animate() {
  // A routine left from an earlier call would hide the container in the middle of the new run when
  // its delay ends.
  StopRoutine("AnimateCor");
  if (VFXContainer && Owner().IsActiveInHierarchy()) StartRoutine(AnimateCor(), "AnimateCor");
}

engine::Routine UIVFX_GlowmoteCelebration::AnimateCor() {
  // The container was hidden in OnCreate(), so it is shown before the particles and tweens inside
  // it start.
  VFXContainer->SetActive(true);
  for (const auto& particles : Particles) {
    if (particles) particles->Play();
  }
  const engine::Ref<toolkit::Tween> tweens[] = {LenseFlairBloomTweenAlpha,    LenseFlairBloomTweenScale,
                                                LenseFlairBloomTweenRotation, LenseFlairColorTweenAlpha,
                                                LenseFlairColorTweenScale,    LenseFlairColorTweenRotation};
  for (const auto& tween : tweens) {
    if (!tween) continue;
    // A tween that has already run stands at its end, so it is set back before it plays again.
    tween->ResetToBeginning();
    tween->PlayForward();
  }
  co_await engine::Seconds(DisableDelay);
  // Checked again because the container may have been destroyed during the wait.
  if (VFXContainer) VFXContainer->SetActive(false);
}
