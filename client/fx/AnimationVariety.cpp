/*
 * Each component draws its random numbers once, when it is created, started or enabled, and then
 * leaves playback to the engine, so nothing here runs per frame. The creation and start hooks
 * change an Animator or Animation that is already on the object or below it. The clip player
 * instead adds Animation components of its own and destroys them again when it stops.
 */
#include "client/fx/AnimationVariety.h"

#include <algorithm>

#include "client/core/runtime/Coroutines.h"
#include "engine/anim/Animator.h"
#include "engine/core/PickWeighted.h"
#include "engine/core/Random.h"
#include "engine/scene/World.h"

REGISTER_CLASS(AnimStagger, engine::Component);
REGISTER_CLASS(AnimationVariants, engine::Component);
REGISTER_CLASS(AnimationClipPlayer, engine::Component);
REGISTER_CLASS(RandomizeAnimationStart, engine::Component);
REGISTER_CLASS(RandomizeAnimatorStart, engine::Component);

using engine::Animation;
using engine::random::Range;

void AnimStagger::OnCreate() {
  const engine::Ref<engine::Animator> animator = Owner().Get<engine::Animator>();
  if (!animator) return;
  // Speed 0 holds the animator still until the timeout sets it back to 1.
  animator->speed = 0;
  const auto resume = [animator] {  // also works if the object has become inactive
    if (animator) animator->speed = 1;
  };
  // The timeout gets whole milliseconds: a draw of 1.25 seconds becomes 1250.
  Hux::Coroutines::SetTimeout(resume, static_cast<int>(Range(0.f, animLength) * 1000));
}

void AnimationVariants::OnCreate() {
  auto* animation = Owner().Get<Animation>();
  // Entries without a clip go first, so they can neither be picked nor reach the Animation, and
  // the check for an empty list below counts only usable ones.
  std::erase_if(VariantClips, [](const AnimationVariant& variant) { return !variant.Clip; });
  if (!animation || VariantClips.empty()) return;
  const AnimationVariant* chosenVariant =
      engine::PickWeighted(VariantClips, engine::random::Value(), &AnimationVariant::PlayChance);
  for (const AnimationVariant& variant : VariantClips) animation->clips.push_back(variant.Clip);
  // If the weighted pick yields nothing, the last variant is used; the list is known not to be
  // empty here.
  const AnimationVariant& firstVariant = chosenVariant ? *chosenVariant : VariantClips.back();
  // The chosen clip is then listed twice: with A, B and C, and B chosen, an empty Animation ends
  // up with B, A, B, C.
  animation->clips.insert(animation->clips.begin(), firstVariant.Clip);  // the clip that plays automatically
  if (animation->playAutomatically) animation->Play();
}

void AnimationClipPlayer::Play() {
  // Without this, a second call would add another set of players on top of the running ones.
  Stop();
  for (const AnimClipSettings& settings : AnimationClips) {
    if (!settings.Clip) continue;
    if (settings.SuppressEvents) settings.Clip->events.clear();
    const float offset = settings.RandomizeOffset ? Range(0.f, settings.StartOffset) : settings.StartOffset;
    // One Animation per clip lets the clips overlap, each with its own speed.
    auto* player = Owner().Add<Animation>();
    player->clips = {settings.Clip};
    player->speed = settings.RandomizeSpeed ? Range(0.f, settings.PlaySpeed) : settings.PlaySpeed;
    // The start position is a fraction of the clip: 0.5 seconds into a clip of 2 seconds is 0.25.
    // A clip of length 0 starts at 0, which avoids the division.
    player->Play({}, settings.Clip->Length() > 0 ? offset / settings.Clip->Length() : 0);
    players_.emplace_back(player);
  }
}

void AnimationClipPlayer::Stop() {
  for (const auto& player : players_) engine::Destroy(player);
  players_.clear();
}

bool AnimationClipPlayer::isPlaying() const {
  return std::ranges::any_of(players_, [](const auto& player) { return player && player->IsPlaying(); });
}

void RandomizeAnimationStart::OnStart() {
  SetEnabled(false);
  std::vector<Animation*> animations;
  Owner().GetAllInChildren(animations, engine::Inactive::Included);
  for (Animation* animation : animations) {
    animation->speed = Range(0.8f, 1.2f);
    // Animations that are idle only get the new speed and are not started.
    if (animation->IsPlaying()) animation->Play({}, engine::random::Value());
  }
}

void RandomizeAnimatorStart::OnStart() {
  if (auto* animator = Owner().Get<engine::Animator>()) animator->Play(animator->State(), engine::random::Value());
}
