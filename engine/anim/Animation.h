#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/anim/Curve.h"
#include "engine/assets/Asset.h"
#include "engine/scene/Component.h"

namespace engine {

// How properties of an object, and of those below it, change over time. Files below content/animations/ hold them:
//
//   { "loop": true, "tracks": {
//       ".": { "rot.y": [[0, 0], [2, 360]] },
//       "Flag/Cloth": { "scale.x": [[0, 1], [1, 0.8], [2, 1]], "Sprite.alpha": [[0, 0], [0.5, 1]] } } }
//
// A property is pos, rot (in degrees) or scale with .x, .y or .z, or a number that a component describes.
class AnimationClip : public Asset {
 public:
  using Properties = std::map<std::string, Curve>;
  bool loop = false;
  std::map<std::string, Properties> tracks;  // by the path of the object

  float Length() const;  // in seconds

  static void describe(auto& type) {
    type.field("loop", &AnimationClip::loop);
    type.field("tracks", &AnimationClip::tracks);
  }
};

// Plays clips on its object, one at a time. When one ends, everything stays as it is then.
class Animation : public Component {
 public:
  std::vector<Held<AnimationClip>> clips;
  bool playAutomatically = true;  // the first one, whenever the object is switched on
  float speed = 1;

  // By its name, the first one without, from that share of it on. Nothing happens when there is none.
  void Play(std::string_view clip = {}, float from = 0);
  void Stop();                            // everything stays as it is
  bool IsPlaying() const { return playing_ != nullptr; }
  void Sample(const AnimationClip& clip, float time);  // shows everything as it is then

  static void describe(auto& type) {
    type.field("clips", &Animation::clips).main();
    type.field("playAutomatically", &Animation::playAutomatically);
    type.field("speed", &Animation::speed);
  }

  static void MoveAll();  // for the frame

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  struct Track {
    const Curve* curve;
    std::function<void(float)> set;
  };
  void Bind(const AnimationClip& clip);
  void Move(float seconds);

  Ref<AnimationClip> playing_, bound_;
  std::vector<Track> tracks_;  // of the bound one
  float time_ = 0;
};

}  // namespace engine
