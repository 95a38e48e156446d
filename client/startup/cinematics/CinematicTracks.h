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

// Lets an animation clip move objects outside its own scene, such as the map's camera. Add it to an object whose
// Animation does not play automatically. The object's children are the tracks, found by name. The clip moves the
// tracks, and an object bound to a track copies the track's local transform every frame: a camera whose parent is a
// town flies around that town.
//
//   "Cinematic": { "Animation": { "clips": ["Cinematics/Arrival"], "playAutomatically": false }, "CinematicTracks": {},
//     "kids": { "Animation Track": {}, "Bells": { "AudioSource": { "clip": "cinematic_bells", "group": "SFX" } } } }
//
//   tracks->Bind("Animation Track", &camera.Owner());
//   tracks->Play();
//
// A track with a disabled camera also passes its field of view to the bound camera.
class CinematicTracks : public engine::Component {
 public:
  struct Track {
    engine::Ref<engine::SceneObject> object;      // moved by the clip
    engine::Ref<engine::AudioSource> source;      // null unless the track plays a sound
    engine::Ref<engine::SceneObject> bound = {};  // follows `object`; null: nothing is bound
    engine::Ref<engine::Camera> ownCamera = {}, boundCamera = {};
    float fieldOfView = 0;  // of `boundCamera` before it was bound

    const std::string& Name() const { return object->Name(); }
  };

  std::span<const Track> Tracks() const { return tracks_; }        // in the order of the object's children
  void Bind(std::string_view track, engine::SceneObject* object);  // null: unbinds the track

  void Play();
  void Stop();  // leaves all objects where they are
  bool IsPlaying() const;
  float Length() const;  // in seconds

  // ---- Called by the clip's events
  void Sound(const std::string& id);  // plays the track with this name; if there is none, this sound of AudioConfig
  // Plays an animation on the object bound to a track, or on the track's own object. "Warrior/Wave" names the track
  // "Warrior" and the state "Wave" of its Animator; without an Animator, "Wave" is a clip of its Animation.
  void Act(const std::string& trackAndClip);
  void Show(const std::string& track);
  void Hide(const std::string& track);

  static void describe(auto& type) {
    Fields<&CinematicTracks::light, &CinematicTracks::playAutomatically, &CinematicTracks::cast>(type);
    type.method("Sound", &CinematicTracks::Sound);
    type.method("Act", &CinematicTracks::Act);
    type.method("Show", &CinematicTracks::Show);
    type.method("Hide", &CinematicTracks::Hide);
  }

  engine::Held<TimeOfDaySettings> light;  // applied from the first frame until the scene is unloaded; may be null

  // ---- Settings for cinematics that play without any code
  bool playAutomatically = false;           // on start
  std::map<std::string, std::string> cast;  // name of a track -> path of the object to bind on start

 protected:
  void OnCreate() override;
  void OnStart() override;
  void OnLateUpdate() override;
  void OnDestroy() override;

 private:
  Track* Find(std::string_view track);
  engine::SceneObject* FindActor(std::string_view track);
  static void Unbind(Track& track);

  std::vector<Track> tracks_;
  engine::Ref<engine::Animation> animation_;
  bool isMoving_ = false;
  static inline engine::Ref<CinematicTracks> lightOwner_;  // the tracks that last applied their `light`
};

}  // namespace WylApp
