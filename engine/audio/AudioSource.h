#pragma once

#include <string>
#include <vector>

#include "engine/audio/AudioClip.h"
#include "engine/audio/Mixer.h"
#include "engine/scene/Component.h"

namespace engine {

// The position from which sounds are heard. There is at most one, usually on the camera's object.
class AudioListener : public Component {
 protected:
  void OnEnable() override;
  void OnDisable() override;
};

// Plays a clip, and stops when it is disabled. With a spatial blend above 0, the sound comes from the position of its
// object and gets quieter with distance.
class AudioSource : public Component {
 public:
  Ref<AudioClip> clip;
  bool playOnAwake = false;  // plays the clip whenever the source is enabled
  bool loop = false;
  float volume = 1;
  bool isMuted = false;  // keeps playing silently
  float pitch = 1;
  float panStereo = 0;     // from -1, left, to 1, right
  float spatialBlend = 0;  // 0: the same everywhere; 1: depends entirely on the position
  float minDistance = 1;   // distance up to which the volume does not drop
  std::string group;       // the AudioMixer sets the volume of each group

  void Play(float seconds = 0);              // plays the clip from `seconds` on, and ends an earlier Play
  void PlayOneShot(const AudioClip& sound);  // plays `sound` once, without ending other sounds
  void Stop();
  bool IsPlaying() const;
  float Time() const;  // playback position in seconds
  void SetTime(float seconds);

  static void describe(auto& type) {
    type.field("clip", &AudioSource::clip).main();
    Fields<&AudioSource::playOnAwake, &AudioSource::loop, &AudioSource::volume, &AudioSource::isMuted,
           &AudioSource::pitch, &AudioSource::panStereo, &AudioSource::spatialBlend, &AudioSource::minDistance,
           &AudioSource::group>(type);
  }

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnLateUpdate() override;  // applies changed settings

 private:
  audio::VoiceSettings Settings(bool isLooped) const;

  audio::Mixer::VoiceId voice_ = 0;           // voice of the last Play; 0: none
  std::vector<audio::Mixer::VoiceId> shots_;  // voices of PlayOneShot
};

}  // namespace engine
