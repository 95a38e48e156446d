#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/anim/Animated.h"
#include "engine/anim/ClipTracks.h"

namespace engine {

// Plays clips on its object, one at a time. When a clip ends, its last pose remains.
class Animation : public Animated {
 public:
  std::vector<Held<AnimationClip>> clips;
  bool playAutomatically = true;  // plays the first clip whenever the object is activated
  float speed = 1;

  // Plays the clip of that name, or the first one if the name is empty. Does nothing if there is no such clip.
  // `startFraction`: where in the clip to start, from 0 to 1.
  void Play(std::string_view clip = {}, float startFraction = 0);
  void PlayQueued(std::string_view clip);  // plays it after the current clip and those already queued
  void Stop();                             // keeps the current pose, and clears the queue
  bool IsPlaying() const { return playing_ != nullptr; }
  void Sample(const AnimationClip& clip, float time);  // shows the clip's pose at this time

  static void describe(auto& type) {
    type.field("clips", &Animation::clips).main();
    Fields<&Animation::playAutomatically, &Animation::speed>(type);
  }

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void Advance(float seconds) override;

  Ref<const AnimationClip> playing_, bound_;
  std::optional<ClipTracks> tracks_;  // tracks of `bound_`, the clip that was sampled last
  float time_ = 0;
  std::vector<std::string> queue_;
};

}  // namespace engine
