/*
 * Picks and plays the animation that fits the progress of an army's march. UpdateState derives the
 * state from the march's times and corrects the current one if they differ, while OnUpdate moves
 * on to the next state by game time between such calls. Both go through SetState, which first
 * selects the visible form and then plays the clip on it. Init must come first, because it sets
 * the forms that the rest relies on.
 */
#include "client/army/map/ArmyEntityAnimationController.h"

#include <algorithm>
#include <cmath>

#include "client/rules/world/MovementUtils.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/SetIfChanged.h"
#include "engine/core/Time.h"

REGISTER_CLASS(ArmyEntityAnimationController, engine::Component);

using WorldShared::MovementUtils;

void ArmyEntityAnimationController::Init(engine::SceneObject* flying, engine::SceneObject& ground) {
  flyingRef = flying;
  groundRef = &ground;
  animationState = AnimationState::Tower_Idle;
  SetFlying(false);
}

void ArmyEntityAnimationController::UpdateState(const Context& context, const EntityData& army) {
  const float flight = GetFlightDuration(army);
  // The flight takes what the other states leave: a march of 10 s minus 1.97, 1.83, 1.97 and 1.3 s
  // leaves 2.93 s. It must be stored before GetAnimationState, which reads it.
  const bool isNewMarch = engine::SetIfChanged(Data(AnimationState::Flying_Idle).duration, flight);
  const auto [state, time] = GetAnimationState(context, army);
  // An unchanged state is left alone, so that frequent calls don't restart its clip.
  if (isNewMarch || state != animationState) SetState(state, time);
}

void ArmyEntityAnimationController::SetState(AnimationState state, float time) {
  animationState = state;
  const AnimationStateData& data = Data(state);
  SetFlying(data.isFlying);
  PlayAnimation(data.clipName, data.duration, time);
}

void ArmyEntityAnimationController::OnUpdate() {
  if (animationState == AnimationState::Tower_Idle || engine::time::Game() < endTime) return;
  const bool isOver = animationState == AnimationState::Unpack;
  // Relies on the enumerators being in the order of the march. Unpack is the last one and leads
  // back to idle.
  SetState(isOver ? AnimationState::Tower_Idle : static_cast<AnimationState>(static_cast<int>(animationState) + 1), 0);
}

// Returns how long the flight itself lasts, in seconds: the whole march without the other states.
float ArmyEntityAnimationController::GetFlightDuration(const EntityData& army) const {
  using enum AnimationState;
  float seconds = static_cast<float>(army.pos.nextTS - army.pos.prevTS) / 1000;
  for (const AnimationState state : {Packup, Pickup, Dropoff, Unpack}) seconds -= GetStateDuration(state);
  // A march shorter than 7.07 s has no time to fly, and a negative duration would mean endless.
  return std::max(seconds, 0.0f);
}

ArmyEntityAnimationController::Moment ArmyEntityAnimationController::GetAnimationState(const Context& context,
                                                                                       const EntityData& army) const {
  using enum AnimationState;
  const float progress = MovementUtils::GetProgress(context, army);
  // Before departure and after arrival the default Moment applies, which is idle at time 0.
  if (progress == 0 || progress == 1) return {};
  float time = std::max(0.0f, MovementUtils::GetSecondsElapsed(context, army));
  // Takes off the length of each state that has passed: 4 s into a 10 s march, 4 - 1.97 - 1.83
  // leaves 0.2 s of flight. A flight of length 0 is never chosen here.
  for (const AnimationState state : {Packup, Pickup, Flying_Idle, Dropoff}) {
    if (time < GetStateDuration(state)) return {state, time};
    time -= GetStateDuration(state);
  }
  return {Unpack, time};
}

void ArmyEntityAnimationController::SetFlying(bool isFlying) {
  // Without a flying form the ground form stays visible throughout and plays all the clips.
  if (flyingRef) {
    flyingRef->SetActive(isFlying);
    groundRef->SetActive(!isFlying);
  }
  const auto& model = isFlying && flyingRef ? flyingRef : groundRef;
  animComponent = model ? model->Get<engine::Animation>() : nullptr;
}

void ArmyEntityAnimationController::PlayAnimation(std::string_view clipName, float duration, float startTime) {
  if (duration > 0 && startTime > duration) startTime = std::fmod(startTime, duration);
  // Set before the checks below, so the states keep advancing even if the animation or the clip is
  // missing.
  endTime = duration < 0 ? -1 : engine::time::Game() + duration - startTime;
  if (!animComponent) return;
  const auto* clip =
      engine::FindIf(animComponent->clips, [&](const auto& each) { return each && each->Name() == clipName; });
  if (!clip) return engine::log::Error("Missing anim: {}", clipName);
  const float length = clip->Length();
  // The start is passed as a fraction of the clip, at most 1. A clip of length 0 would cause a
  // division by zero.
  animComponent->Play(clipName, length > 0 ? std::min(startTime / length, 1.0f) : 0);
}
