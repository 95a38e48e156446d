/*
 * Runs three separate UI effects. Flares share one loaded template between calls, while the
 * success blast follows a timed routine that starts with its creation. The overlay gives each new
 * effect its target and the two cameras, so that it can follow a world object in the UI.
 */
#include "client/fx/rewards/VFXUIEffects.h"

#include "client/core/runtime/Util.h"
#include "client/fx/FloatingTextManager.h"
#include "client/ui/kit/UIFollowTarget.h"
#include "client/world/camera/CameraUtils.h"
#include "client/world/render/SceneHelper.h"

REGISTER_CLASS(VFXUI_FlareTouch, UISparks);
REGISTER_CLASS(VFXUI_SuccessBlast, engine::Component);
REGISTER_CLASS(VFXUIOverlay, engine::Component);

using engine::SceneObject;

static engine::Held<SceneObject> flarePrefab;

SceneObject* VFXUI_FlareTouch::PlayThenDestroy(const engine::Vector3& position, int seconds, std::string_view path) {
  if (!flarePrefab) flarePrefab = &LoadEffect(path);
  SceneObject* flare = Hux::Util::AddChild(FloatingTextManager::Instance()->GetContainer(), flarePrefab);
  flare->SetPosition(position);
  DrawOnTopAndDestroyLater(*flare, static_cast<float>(seconds));
  return flare;
}

void VFXUI_FlareTouch::StopPlay() { flarePrefab = nullptr; }

// The object lives for 1.25 s: 0.25 s before the shine is shown, and 1 s with it.
engine::Routine VFXUI_SuccessBlast::Shine() {
  co_await engine::Seconds(0.25f);
  ShineAnimation->SetActive(true);
  co_await engine::Seconds(1);
  Hux::Util::Destroy(&Owner());
}

void VFXUIOverlay::AddDooberVFX(const engine::Vector3& localPosition, SceneObject* container, SceneObject* target) {
  SceneObject* effect = Hux::Util::AddChild(container ? container : &Owner(), DooberVFXPrefab);
  effect->SetLocalPosition(localPosition);
  // Inactive children are searched too, as the follower may sit on a part of the effect that is
  // hidden at first.
  auto* follower = effect->GetInChildren<UIFollowWorldTarget>(engine::Inactive::Included);
  follower->SetEnabled(target != nullptr);
  follower->target = target;
  follower->mainCamera = SceneHelper::FindKingCamera();
  follower->uiCamera = CameraUtils::UICamera();
}
