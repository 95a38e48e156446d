/*
 * Plays bursts of particles together with a flashing, randomly turned target. The static Play
 * creates the effect from a template and starts it through AnimateCollect, which runs Collect as a
 * routine. An object that is already in a scene can call AnimateCollect directly, also repeatedly.
 */
#include "client/fx/rewards/VFXUI_SparkleBlast.h"

#include "client/core/runtime/Util.h"
#include "engine/core/Random.h"

REGISTER_CLASS(VFXUI_SparkleBlast, UISparks);

engine::SceneObject* VFXUI_SparkleBlast::Play(engine::SceneObject& parent, std::string_view path, float lifeSeconds) {
  engine::SceneObject* effect = Hux::Util::AddChild(&parent, &LoadEffect(path));
  if (auto* sparkle = effect->GetInChildren<VFXUI_SparkleBlast>(engine::Inactive::Included)) sparkle->AnimateCollect();
  DrawOnTopAndDestroyLater(*effect, lifeSeconds);
  return effect;
}

void VFXUI_SparkleBlast::OnCreate() {
  UISparks::OnCreate();
  Target->SetActive(false);
}

void VFXUI_SparkleBlast::AnimateCollect() {
  for (const auto& burst : CollectionBursts) burst->Play();
  // Without this, an earlier run would hide Target in the middle of the new one.
  StopRoutine(collecting_);
  if (Owner().IsActiveInHierarchy()) collecting_ = StartRoutine(Collect());
}

engine::Routine VFXUI_SparkleBlast::Collect() {
  constexpr float kAfterglowSeconds = 3.1f;
  Target->SetLocalPosition(engine::Vector3(0));
  Target->SetActive(true);
  Target->SetLocalScale(engine::Vector3(CollectionBurstScale));
  RotateTarget();
  StartTweens(CollectionBurstDuration, &CollectionCurve);
  // By default 0.5 + 3.1 = 3.6 s, which is within the 6 s that Play gives the effect by default.
  co_await engine::Seconds(CollectionBurstDuration + kAfterglowSeconds);
  Target->SetActive(false);
  // The callback is for objects that stay: one that is destroyed here ends without calling it.
  if (DestroyAfterCollect) {
    Hux::Util::Destroy(&Owner());
  } else if (OnCollectAnimationComplete) {
    OnCollectAnimationComplete(this);
  }
}

void VFXUI_SparkleBlast::RotateTarget() {
  Target->SetLocalRotation(engine::FromEuler({0, 0, engine::random::Range(0.f, 360.f)}));
}
