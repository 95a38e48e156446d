#pragma once

#include <map>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "client/world/render/TimeOfDaySettings.h"
#include "engine/anim/Animation.h"
#include "engine/audio/AudioSource.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

namespace WylApp {

// Lets a clip move what lies elsewhere, such as the camera of the map. It sits beside an Animation that does not play
// by itself; the children of both are the tracks, by their names. The clip moves them, and what is bound to a track
// takes over its place in each frame, relative to its own parent: a camera that hangs below a town flies around it.
//
//   "Film": { "Animation": { "clips": ["Films/Arrival"], "playAutomatically": false }, "CinematicTracks": {},
//     "kids": { "Animation Track": {}, "Bells": { "AudioSource": { "clip": "film_bells", "group": "SFX" } } } }
//
//   tracks->Bind("Animation Track", &camera.Owner());
//   tracks->Play();
//
// A track with a camera that is switched off lends the bound one its field of view, too.
class CinematicTracks : public engine::Component {
 public:
  struct Track {
    engine::Ref<engine::SceneObject> object;      // that the clip moves
    engine::Ref<engine::AudioSource> source;      // of a sound
    engine::Ref<engine::SceneObject> bound = {};  // takes over its place
    engine::Ref<engine::Camera> lens = {}, boundCamera = {};
    float fieldOfView = 0;  // that the bound camera had

    const std::string& Name() const { return object->Name(); }
  };

  std::span<const Track> Tracks() const { return tracks_; }  // in order
  void Bind(std::string_view track, engine::SceneObject* object);  // null frees it

  void Play();
  void Stop();  // everything stays as it is
  bool IsPlaying() const;
  float Length() const;  // in seconds

  // ---- What the clip's events call
  void Sound(const std::string& id);  // that of the track of this name, else one of AudioConfig
  // "Warrior/Wave": a state of the Animator, else a clip of the Animation, of what is bound to the track, else of what
  // lies below it.
  void Act(const std::string& what);
  void Show(const std::string& track);
  void Hide(const std::string& track);

  static void describe(auto& type) {
    Fields<&CinematicTracks::light, &CinematicTracks::playAutomatically, &CinematicTracks::cast>(type);
    type.method("Sound", &CinematicTracks::Sound);
    type.method("Act", &CinematicTracks::Act);
    type.method("Show", &CinematicTracks::Show);
    type.method("Hide", &CinematicTracks::Hide);
  }

  engine::Held<TimeOfDaySettings> light;  // as long as its scene is there; may be left out

  // ---- For what no code sees to
  bool playAutomatically = false;           // as soon as it is there
  std::map<std::string, std::string> cast;  // what is bound to its tracks, by the paths of objects of the running game

 protected:
  void OnCreate() override;
  void OnStart() override;
  void OnLateUpdate() override;
  void OnDestroy() override;

 private:
  Track* Find(std::string_view track);
  engine::SceneObject* ActorOf(std::string_view track);
  static void Free(Track& track);

  std::vector<Track> tracks_;
  engine::Ref<engine::Animation> animation_;
  bool isMoving_ = false;
  static inline engine::Ref<CinematicTracks> lit_;  // the last one that had a light of its own
};

}  // namespace WylApp
