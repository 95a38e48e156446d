#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <span>
#include <string>
#include <utility>
#include <vector>

#include "engine/audio/Sound.h"

namespace engine::audio {

struct VoiceSettings {
  float volume = 1;
  float pitch = 1;  // 2 is twice as fast and an octave higher
  float pan = 0;    // from -1, left, to 1, right
  bool loop = false;
  std::string group;  // group whose volume is applied, too
};

// Mixes all sounds that are playing. Sounds that stop early or start in the middle fade within a few milliseconds, so
// that they do not click. Calls for a voice that has ended do nothing. Any thread may use it; the audio device's thread
// calls Mix.
class Mixer {
 public:
  using VoiceId = std::uint64_t;  // 0 is none

  static Mixer& Instance();

  VoiceId Play(std::shared_ptr<const Sound> sound, const VoiceSettings& settings, float seconds = 0);
  void Stop(VoiceId voice);
  void SetSettings(VoiceId voice, const VoiceSettings& settings);
  bool IsPlaying(VoiceId voice) const;
  float PlaybackSeconds(VoiceId voice) const;  // 0 if it has ended
  void SetPlaybackSeconds(VoiceId voice, float seconds);

  // Fades groups to these volumes. Groups that are not listed return to 1.
  void FadeGroups(const std::map<std::string, float, std::less<>>& volumes, float seconds);

  void Mix(std::span<float> stereo);  // writes the next samples, left and right interleaved
  void Clear();                       // removes all voices and groups

 private:
  struct Group {
    float volume = 1;
    float targetVolume = 1;
    float change = 0;  // per sample frame
    void AdvanceFade(std::size_t frames);
  };
  struct Voice {
    VoiceId id = 0;  // 0: the voice is fading out
    std::shared_ptr<const Sound> sound;
    VoiceSettings settings;
    double position = 0;
    float left = 0, right = 0;  // volumes at the end of the last block

    std::size_t Read(std::span<float> stereo);  // returns the number of sample frames read, fewer at the sound's end
  };

  const Voice* Find(VoiceId voice) const;
  Voice* Find(VoiceId voice) { return const_cast<Voice*>(std::as_const(*this).Find(voice)); }
  std::pair<float, float> Gains(const Voice& voice) const;  // returns the volumes on the left and right
  bool MixVoice(Voice& voice, std::span<float> block);      // returns false once the voice has ended

  mutable std::mutex mutex_;
  std::vector<Voice> voices_;
  std::map<std::string, Group, std::less<>> groups_;
  VoiceId lastId_ = 0;
};

}  // namespace engine::audio
