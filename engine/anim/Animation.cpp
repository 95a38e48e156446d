/*
 * Plays one clip at a time by moving a time forward and applying the clip's pose for it. Play
 * switches clips at once, while PlayQueued waits until Advance reaches the current clip's end.
 * Disabling the component stops playback and empties the queue.
 */
#include "engine/anim/Animation.h"

#include "engine/core/Find.h"
#include "engine/scene/SceneObject.h"

namespace engine {

REGISTER_CLASS(Animation, Animated);

void Animation::Play(std::string_view clip, float startFraction) {
  AnimationClip* found =
      FindIf(clips, [&](const auto& candidate) { return candidate && (clip.empty() || candidate->Name() == clip); });
  if (!found) return;
  playing_ = found;
  time_ = playing_->Length() * startFraction;
  // Shows the starting pose now instead of at the next Advance. A clip of 4 seconds started at
  // 0.25 begins at 1 second.
  Sample(*playing_, time_);
}

void Animation::PlayQueued(std::string_view clip) {
  if (playing_) {
    queue_.emplace_back(clip);
  } else {
    Play(clip);
  }
}

void Animation::Stop() {
  playing_ = nullptr;
  queue_.clear();
}

void Animation::Sample(const AnimationClip& clip, float time) {
  // Tracks are bound to the object again only when the clip changes.
  if (bound_ != &clip) {
    bound_ = &clip;
    tracks_.emplace(Owner(), clip);
  }
  tracks_->Apply(time);
}

void Animation::OnEnable() {
  Animated::OnEnable();
  if (playAutomatically) Play();
}

void Animation::OnDisable() {
  Animated::OnDisable();
  Stop();
}

void Animation::Advance(float seconds) {
  if (!playing_) return;
  const Ref<const AnimationClip> clip = playing_;
  const float before = time_;
  float time = before;
  const bool isOver = clip->Advance(time, seconds * speed, Owner());
  // Comparing the time also catches an event that restarted the same clip at another point.
  if (playing_ != clip || time_ != before) return;  // an event has stopped the clip or started another one
  time_ = time;
  Sample(*clip, time_);
  if (!isOver) return;
  playing_ = nullptr;
  // Loops because Play ignores unknown names, which would otherwise block the rest of the queue.
  while (!playing_ && !queue_.empty()) {
    const std::string next = std::move(queue_.front());
    queue_.erase(queue_.begin());
    Play(next);
  }
}

}  // namespace engine
