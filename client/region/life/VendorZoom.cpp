/*
 * Switches a vendor between two sets of objects and animations, and blends a lamp between its day
 * and night look. Enabling a VendorZoom finds its animation component and applies one of the two
 * states; later calls switch the objects through UpdateState first and then start the animations.
 * With an Animation the clips are queued, without one triggers go to the Animator.
 */
#include "client/region/life/VendorZoom.h"

#include "client/world/render/SceneHelper.h"
#include "client/world/render/VerdanceClock.h"
#include "engine/render/Renderer.h"

REGISTER_CLASS(VendorZoom, engine::Component);
REGISTER_CLASS(VendorLight, engine::Component);

// ---- Zoom states

void VendorZoom::OnEnable() {
  if (!AnimationComponent) AnimationComponent = Owner().Get<engine::Animation>();
  if (!AnimationComponent) StateMachine = Owner().Get<engine::Animator>();
  if (ShowZoomedInStateOnInitialization) {
    ShowStateZoomedIn();
  } else {
    ShowStateZoomedOut();
  }
}

void VendorZoom::ShowStateZoomedIn() {
  // A repeated call must not start the greeting again.
  if (std::exchange(isZoomedIn, true)) return;
  UpdateState(true);
  if (AnimationComponent) {
    QueueVendorAnimations(ZoomedInSettings.ActivatedAnimations);
  } else {
    PlayGreetingAnim();
  }
}

void VendorZoom::ShowStateZoomedOut() {
  isZoomedIn = false;
  UpdateState(false);
  if (AnimationComponent) {
    QueueVendorAnimations(ZoomedOutSettings.ActivatedAnimations);
  } else if (SwitchIdleAnimOnZoomOut && StateMachine) {
    StateMachine->SetTrigger("ZoomOut");
  }
}

void VendorZoom::UpdateState(bool zoomedIn) {
  const auto showObjects = [](const ZoomStateData& state, bool isShown) {
    for (const auto& object : state.DisplayedObjects) {
      if (object) object->SetActive(isShown);
    }
  };
  // The far list is applied last, so it decides about an object that is in both lists.
  showObjects(ZoomedInSettings, zoomedIn);
  showObjects(ZoomedOutSettings, !zoomedIn);
}

void VendorZoom::PlayGreetingAnim() {
  if (StateMachine) StateMachine->SetTrigger("Greeting");
}

// Plays copies of the clips, because another vendor may use the same clip with a different loop setting.
void VendorZoom::QueueVendorAnimations(const std::vector<VendorAnimation>& animations) {
  // Otherwise the new clips would wait for those of the other state.
  AnimationComponent->Stop();
  for (const VendorAnimation& animation : animations) {
    if (!animation.Clip) {
      engine::log::Error("{} has no clip for its animation {}", ObjectName(), animation.Name);
      continue;
    }
    auto* clip = engine::MakeAsset<engine::AnimationClip>();
    // The copy takes its name from the settings, because PlayQueued is given that name. An older
    // copy with the same name is removed below, so frequent switching does not pile up clips.
    clip->SetName(animation.Name);
    clip->loop = animation.ShouldLoop;
    clip->tracks = animation.Clip->tracks;
    clip->events = animation.Clip->events;
    clip->OnRead();
    std::erase_if(AnimationComponent->clips,
                  [&](const auto& oldClip) { return oldClip && oldClip->Name() == animation.Name; });
    AnimationComponent->clips.emplace_back(clip);
    AnimationComponent->PlayQueued(animation.Name);
  }
}

// ---- Lamps

float VendorLight::Night() const {
  const VerdanceClock* clock = VerdanceClock::Instance();
  if (clock) return clock->Darkness();
  return SceneHelper::Instance() && !SceneHelper::Instance()->todEditorIsDay ? 1 : 0;
}

void VendorLight::OnUpdate() {
  const float night = Night();
  // shown_ starts at -1, which no value from 0 to 1 equals, so the first frame sets the color.
  // Afterwards the renderer is not even looked up until the darkness changes.
  auto* light = night == shown_ ? nullptr : Owner().Get<engine::Renderer>();
  if (!light) return;
  shown_ = night;
  engine::Color color = engine::Lerp(dayColor, nightColor, night);
  // Alpha carries the intensity: with 0.2 by day and 1 by night, a night value of 0.5 gives 0.6.
  color.a = dayIntensity + (nightIntensity - dayIntensity) * night;
  engine::PropertyBlock values;
  values.SetColor("_Color", color);
  light->SetPropertyBlock(&values);
}
