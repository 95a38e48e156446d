#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/anim/Animated.h"
#include "engine/anim/ClipTracks.h"

namespace engine {

// Plays clips on its object, one at a time. When one ends, everything stays as it is then.
class Animation : public Animated {
 public:
  std::vector<Held<AnimationClip>> clips;
  bool playAutomatically = true;  // the first one, whenever the object is switched on
  float speed = 1;

  // By its name, the first one without, from that share of it on. Nothing happens when there is none.
  void Play(std::string_view clip = {}, float from = 0);
  void PlayQueued(std::string_view clip);  // once what plays now, and what was queued before it, is over
  void Stop();                             // everything stays as it is, and nothing is queued any more
  bool IsPlaying() const { return playing_ != nullptr; }
  void Sample(const AnimationClip& clip, float time);  // shows everything as it is then

  static void describe(auto& type) {
    type.field("clips", &Animation::clips).main();
    Fields<&Animation::playAutomatically, &Animation::speed>(type);
  }

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void Move(float seconds) override;

  Ref<const AnimationClip> playing_, bound_;
  std::optional<ClipTracks> tracks_;  // of the bound one
  float time_ = 0;
  std::vector<std::string> queue_;
};

}  // namespace engine
