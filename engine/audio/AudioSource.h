#pragma once

#include <vector>

#include "engine/audio/AudioClip.h"
#include "engine/audio/Mixer.h"
#include "engine/scene/Component.h"

namespace engine {

// Where others are heard from: at most one, as a rule on the camera's object.
class AudioListener : public Component {
 protected:
  void OnEnable() override;
  void OnDisable() override;
};

// Plays a clip, and falls silent when it is switched off. With a spatial blend above 0 it sounds from where its object
// stands, quieter the further away that is.
class AudioSource : public Component {
 public:
  Ref<AudioClip> clip;
  bool playOnAwake = false;  // as soon as it is there
  bool loop = false;
  float volume = 1;
  bool isMuted = false;  // it goes on unheard
  float pitch = 1;
  float panStereo = 0;     // from -1, left, to 1, right
  float spatialBlend = 0;  // 0: the same everywhere; 1: all depends on the place
  float minDistance = 1;   // up to here it is not quieter
  std::string group;       // of the AudioMixer

  void Play(float seconds = 0);              // from there on, in place of what it played
  void PlayOneShot(const AudioClip& sound);  // besides all else, and once
  void Stop();
  bool IsPlaying() const;
  float Time() const;  // how far the clip is, in seconds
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
  void OnLateUpdate() override;  // what was changed is heard from the next frame on

 private:
  audio::VoiceSettings Settings(bool isLooped) const;

  audio::Mixer::VoiceId voice_ = 0;
  std::vector<audio::Mixer::VoiceId> shots_;
};

}  // namespace engine
