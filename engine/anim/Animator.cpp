/*
 * Runs a state machine whose states choose clips, and poses the owner and the objects below it.
 * Each Advance first takes at most one transition, then moves the clip's time and finally calls
 * Pose. Enter is the one way into a state, whether from Play, a transition, a new controller or
 * OnEnable. Clips are bound to objects on first use, and all of them share the list moved_, which
 * lets one clip blend from, or undo, what another has done.
 */
#include "engine/anim/Animator.h"

#include <algorithm>

#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"

namespace engine {

REGISTER_CLASS(Animator, Animated);

// ---- Controllers and clips

void Animator::SetController(const Held<AnimatorController>& controller) {
  controller_ = controller;
  overrides_.clear();
  Ref<AnimatorController> states = controller;
  while (const auto* other = dynamic_cast<const AnimatorOverrideController*>(states.Get())) {
    for (const auto& [name, clip] : other->clips) overrides_.emplace(name, clip);  // the outermost override wins
    states = other->controller;
  }
  // With the same states, only the clip is exchanged: the state, its time and the parameters stay
  // as they are.
  if (states == states_) return UpdatePlayingClip();
  states_ = states;
  // This points into the states of the old controller, so it must not outlast the change.
  state_ = nullptr;
  playing_ = nullptr;
  stateName_.clear();
  if (!states) return;
  for (const auto& [name, value] : states->parameters) SetFloat(name, value);
  // While the animator is inactive, state_ stays null and OnEnable enters the first state later.
  if (IsActiveAndEnabled()) Enter(states->start, /*startFraction=*/0, /*fade=*/0);
}

bool Animator::Override(std::string_view name, AnimationClip* clip) {
  if (!states_) return false;
  // Compares the names of the original clips, so a clip that is already replaced is still
  // addressed by its original name.
  const bool exists = std::ranges::any_of(
      states_->states, [&](const auto& state) { return state.second.clip && state.second.clip->Name() == name; });
  if (!exists) return false;
  overrides_.insert_or_assign(std::string(name), clip);
  UpdatePlayingClip();
  return true;
}

AnimationClip* Animator::ClipOf(const AnimatorState& state) const {
  if (!state.clip) return nullptr;
  const auto other = overrides_.find(state.clip->Name());
  return other == overrides_.end() ? state.clip.Get() : other->second.Get();
}

std::vector<AnimationClip*> Animator::Clips() const {
  std::vector<AnimationClip*> clips;
  if (!states_) return clips;
  for (const auto& [name, state] : states_->states) {
    if (AnimationClip* clip = ClipOf(state)) clips.push_back(clip);
  }
  return clips;
}

// ---- Parameters

float Animator::Float(AnimatorParameter parameter) const {
  const auto* found = Find(parameters_, parameter, &std::pair<AnimatorParameter, float>::first);
  return found ? found->second : 0;
}

void Animator::SetFloat(AnimatorParameter parameter, float value) {
  if (auto* found = Find(parameters_, parameter, &std::pair<AnimatorParameter, float>::first)) {
    found->second = value;
  } else {
    parameters_.emplace_back(parameter, value);
  }
}

void Animator::SetTrigger(AnimatorParameter parameter) {
  SetBool(parameter, /*value=*/true);
  // Remembers that this value came from a trigger, so that taking a transition clears it but
  // leaves values from SetBool alone.
  if (!Contains(triggers_, parameter)) triggers_.push_back(parameter);
}

void Animator::ResetTrigger(AnimatorParameter parameter) {
  if (std::erase(triggers_, parameter) > 0) SetBool(parameter, /*value=*/false);
}

// ---- States

void Animator::OnEnable() {
  Animated::OnEnable();
  if (states_ && !state_) Enter(states_->start, /*startFraction=*/0, /*fade=*/0);
}

void Animator::Play(std::string_view state, float startFraction) { Enter(state, startFraction, /*fade=*/0); }

void Animator::Enter(std::string_view name, float startFraction, float fade) {
  if (!states_) return;
  const auto found = states_->states.find(std::string(name));
  if (found == states_->states.end()) return log::Warning("{} has no state {} to play", ObjectName(), name);
  // From here on the old state is gone; an unknown name has returned above and left it running.
  state_ = &found->second;
  stateName_ = found->first;
  speedParameter_.reset();
  if (!state_->speed.empty()) speedParameter_ = state_->speed;
  UpdatePlayingClip();
  if (!state_->offset.empty()) startFraction += Float(state_->offset);
  time_ = playing_ ? playing_->clip->Length() * Clamp01(startFraction) : 0;
  isOver_ = false;
  fade_ = fade;
  fadeElapsed_ = 0;
  for (Moved& moved : moved_) {
    // Must happen before Pose overwrites the placement. If a fade is interrupted, the next one
    // thus starts from the blended placement that is visible now.
    if (moved.object) moved.from = LocalTransform::Of(*moved.object);
  }
  Pose();
}

bool Animator::IsPossible(const AnimatorTransition& transition) const {
  // isOver_ stems from the previous frame, so such a transition is taken one frame after the clip
  // has ended.
  if (transition.atEnd && !isOver_) return false;
  // Without conditions this is true, so a transition with neither conditions nor atEnd is taken in
  // the next frame.
  return std::ranges::all_of(transition.when, [this](const AnimatorCondition& condition) {
    return condition.IsTrueFor(Float(condition.parameter));
  });
}

void Animator::Take(const AnimatorTransition& transition) {
  for (const AnimatorCondition& condition : transition.when) ResetTrigger(condition.parameter);
  Enter(transition.to, /*startFraction=*/0, transition.fade);
}

void Animator::TakeFirstPossibleTransition() {
  for (const AnimatorTransition& transition : states_->fromAny) {
    // Without the comparison of names, a condition that stays true would restart the state in each
    // frame. A state's own transitions may lead back to itself.
    if (transition.to != stateName_ && IsPossible(transition)) return Take(transition);
  }
  for (const AnimatorTransition& transition : state_->transitions) {
    if (IsPossible(transition)) return Take(transition);
  }
}

void Animator::Advance(float seconds) {
  if (!states_ || !state_) return;
  // Comes first so that a new state already advances in this frame: with a step of 0.5 and a fade
  // of 1, the first frame is half blended.
  TakeFirstPossibleTransition();
  seconds *= speed;
  fadeElapsed_ += seconds;
  if (playing_) {
    const AnimatorState* const state = state_;
    // A copy, because an event may call Play, and Enter then sets time_ itself.
    float time = time_;
    const float stateSpeed = speedParameter_ ? Float(*speedParameter_) : 1;
    const bool isOver = playing_->clip->Advance(time, seconds * stateSpeed, Owner());
    if (state_ != state) return;       // an event has changed the state
    // For example, a step of 0.5 from 1.9 in a loop of 2 seconds gives 0.4, which is less than
    // 1.9. The flag lasts for that one frame.
    isOver_ = isOver || time < time_;  // a looping clip is over whenever it starts again
    time_ = time;
  } else {
    // A state without a clip counts as over, so that its atEnd transitions can be taken.
    isOver_ = true;
  }
  Pose();
}

// ---- Pose

void Animator::UpdatePlayingClip() {
  AnimationClip* clip = state_ ? ClipOf(*state_) : nullptr;
  playing_ = clip ? &Bind(*clip) : nullptr;
}

Animator::BoundClip& Animator::Bind(AnimationClip& clip) {
  if (BoundClip* bound = FindByKey(boundClips_, &clip)) return *bound;
  BoundClip bound{&clip, ClipTracks(Owner(), clip), {}};
  for (ClipTracks::Joint& joint : bound.tracks.joints) {
    const auto moved = std::ranges::find(moved_, joint.object, &Moved::object);
    // If the object is not found, this is the size of moved_, which is just the index that
    // push_back gives the new entry below.
    bound.movedIndices.push_back(static_cast<std::size_t>(moved - moved_.begin()));
    if (moved != moved_.end()) {
      // ClipTracks has read the current rotation, which an earlier clip may have changed, so the
      // angles are taken from the rest placement instead.
      joint.angles = ToEuler(moved->rest.rotation);
    } else {
      const LocalTransform rest = LocalTransform::Of(*joint.object);
      moved_.push_back({joint.object, rest, rest});
    }
  }
  // Elements of a std::map keep their addresses, so playing_ stays valid when other clips are
  // added.
  return boundClips_.emplace(&clip, std::move(bound)).first->second;
}

static LocalTransform Mix(const LocalTransform& from, const LocalTransform& to, float fraction) {
  return {glm::mix(from.position, to.position, fraction), glm::mix(from.scale, to.scale, fraction),
          Slerp(from.rotation, to.rotation, fraction)};
}

void Animator::Pose() {
  if (!playing_) return;
  const BoundClip& bound = *playing_;
  // A fade of 0 gives 1 here and is never used as a divisor.
  const float progress = fadeElapsed_ < fade_ ? fadeElapsed_ / fade_ : 1;
  const auto setPlacement = [progress](Moved& moved, const LocalTransform& placement) {
    if (!moved.object) return;
    const LocalTransform current = progress < 1 ? Mix(moved.from, placement, progress) : placement;
    current.ApplyTo(*moved.object);
  };
  for (Moved& moved : moved_) moved.isInCurrentClip = false;
  for (std::size_t i = 0; i < bound.movedIndices.size(); ++i) {
    Moved& moved = moved_[bound.movedIndices[i]];
    moved.isInCurrentClip = true;
    // Starting from rest returns properties that this clip does not track to their original
    // values.
    setPlacement(moved, bound.tracks.joints[i].At(time_, moved.rest));
  }
  for (Moved& moved : moved_) {  // resets objects that only an earlier clip has moved
    if (!moved.isInCurrentClip) setPlacement(moved, moved.rest);
  }
  // Component fields take the new clip's values at once; they are neither blended nor reset.
  bound.tracks.ApplyToFields(time_);
}

}  // namespace engine
