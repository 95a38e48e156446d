#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <mutex>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/audio/Sound.h"

namespace engine::audio {

struct VoiceSettings {
  float volume = 1;
  float pitch = 1;  // 2 is twice as fast and an octave higher
  float pan = 0;    // from -1, left, to 1, right
  bool loop = false;
  std::string group;  // whose volume counts too
};

// Everything that is heard at once. What is cut short or begins in its middle fades within a few milliseconds, so that
// it does not click. Any thread may call it; the device's takes what is mixed.
class Mixer {
 public:
  using VoiceId = std::uint64_t;  // 0 is none

  static Mixer& Instance();

  VoiceId Play(std::shared_ptr<const Sound> sound, const VoiceSettings& settings, float seconds = 0);
  // Nothing happens for a voice that has ended.
  void Stop(VoiceId voice);
  void Change(VoiceId voice, const VoiceSettings& settings);
  bool IsPlaying(VoiceId voice) const;
  float Seconds(VoiceId voice) const;  // how far it is; 0 when it has ended
  void SetSeconds(VoiceId voice, float seconds);

  // Groups change to these volumes within that time. Those that are not named go back to 1.
  void FadeGroups(const std::map<std::string, float, std::less<>>& volumes, float seconds);

  void Mix(std::span<float> stereo);  // the next steps, left and right in turn
  void Clear();                       // of voices and groups

 private:
  struct Group {
    float volume = 1;
    float wanted = 1;
    float change = 0;  // for each step
    void Move(std::size_t steps);
  };
  struct Voice {
    VoiceId id = 0;  // 0: it fades away
    std::shared_ptr<const Sound> sound;
    VoiceSettings settings;
    double step = 0;
    float left = 0, right = 0;  // as loud as it was at last

    std::size_t Read(std::span<float> stereo);  // the next steps; fewer when it ends
  };

  const Voice* Find(VoiceId voice) const;
  Voice* Find(VoiceId voice) { return const_cast<Voice*>(std::as_const(*this).Find(voice)); }
  std::pair<float, float> Loudness(const Voice& voice) const;  // left and right
  bool MixVoice(Voice& voice, std::span<float> block);         // false when it has ended

  mutable std::mutex mutex_;
  std::vector<Voice> voices_;
  std::map<std::string, Group, std::less<>> groups_;
  VoiceId lastId_ = 0;
};

}  // namespace engine::audio
