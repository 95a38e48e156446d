/*
 * Reads clips from JSON, measures their length and moves a playback position through them, sending
 * the events it passes. The caller owns that position, so one clip can serve several objects at
 * once. Advance relies on the length and the event order that OnRead derives from the tracks and
 * events.
 */
#include "engine/anim/AnimationClip.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/assets/Resources.h"
#include "engine/scene/SceneObject.h"

namespace engine {

REGISTER_CLASS(AnimationClip, Asset);

static const bool areAnimationsLoaded = resources::AddLoader<AnimationClip>("animations", [](const AssetFile& file) {
  auto clip = std::make_unique<AnimationClip>();
  RecordReader(file.address).FillRecord(*Class::Of<AnimationClip>(), clip.get(), file.AsJson());
  return clip;
});

void AnimationClip::OnRead() {
  length_ = 0;
  for (const auto& [path, properties] : tracks) {
    for (const auto& [name, curve] : properties) length_ = std::max(length_, curve.LastTime());
  }
  std::ranges::stable_sort(events, {}, &Event::time);
}

void AnimationClip::SendEvents(float from, float to, SceneObject& target) const {
  for (const Event& event : events) {
    if (event.time < from || event.time >= to) continue;
    target.Send(event.call, event.with);
  }
}

bool AnimationClip::Advance(float& time, float seconds, SceneObject& target) const {
  const float from = time;
  if (!loop && length_ > 0 && from >= length_) return true;  // all events have been sent
  time += seconds;
  if (time < length_) {
    SendEvents(from, time, target);
    return false;
  }
  // SendEvents leaves out its end time, so only an open end reaches an event at exactly length_.
  SendEvents(from, std::numeric_limits<float>::infinity(), target);
  if (!loop || length_ <= 0) {
    time = length_;
    return !loop;
  }
  // In a clip of 2 seconds, a step of 1 second from 1.5 gives 2.5, which wraps to 0.5.
  time = std::fmod(time, length_);
  SendEvents(0, time, target);
  return false;
}

}  // namespace engine
