#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/anim/Curve.h"
#include "engine/assets/Asset.h"

namespace engine {

class SceneObject;

// Changes properties of an object, and of those below it, over time. Files below content/animations/ contain clips:
//
//   { "loop": true, "tracks": {
//       ".": { "rot.y": [[0, 0], [2, 360]] },
//       "Flag/Cloth": { "scale.x": [[0, 1], [1, 0.8], [2, 1]], "Sprite.alpha": [[0, 0], [0.5, 1]] } },
//     "events": [{ "time": 0.5, "call": "WeaponFire" }] }
//
// A property is pos, rot (in degrees) or scale with .x, .y or .z, or a number that a component describes. An event
// calls that method of all components on the object that plays the clip.
class AnimationClip : public Asset {
 public:
  using Properties = std::map<std::string, Curve>;
  struct Event {
    float time = 0;
    std::string call;
    std::string with;  // argument of the call; optional

    static void describe(auto& type) { Fields<&Event::time, &Event::call, &Event::with>(type); }
  };

  bool loop = false;
  std::map<std::string, Properties> tracks;  // by the path of the object
  std::vector<Event> events;

  float Length() const { return length_; }  // in seconds
  // Advances `time` within the clip, sends the events that it passes, and returns whether the clip is over. Looping
  // clips never are.
  bool Advance(float& time, float seconds, SceneObject& target) const;

  void OnRead();
  static void describe(auto& type) {
    Fields<&AnimationClip::loop, &AnimationClip::tracks, &AnimationClip::events>(type);
  }

 private:
  void SendEvents(float from, float to, SceneObject& target) const;

  float length_ = 0;
};

}  // namespace engine
