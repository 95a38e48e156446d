#pragma once

#include <cstdint>
#include <limits>
#include <string>

#include "client/fx/AudioEvent.h"
#include "engine/audio/AudioSource.h"

namespace WylGameplay::audio {

// One of the few channels of AudioManagerBehavior. Plays one sound at a time.
class AudioChannel {
 public:
  explicit AudioChannel(engine::AudioSource* source) : m_source(source) {}

  bool canPlay() const { return !m_loading && !m_source->IsPlaying(); }  // whether the channel is free
  bool isPlaying(const AudioConfig& config) const;                       // also true while the sound is still loading
  void playEvent(const AudioEvent& event);                               // plays the sound as soon as it is loaded
  void stop();
  void settingsUpdated(bool music, bool sfx);  // stops the sound if its kind is switched off
  void skipTo(float time);                     // in seconds

  int Id() const { return m_event.id; }  // id of the last event, even after its sound has ended
  int Priority() const;
  // Returns the frame in which the latest sound started; LOADING until then, and 0 if there was none or it was stopped.
  std::int64_t Started() const { return m_started; }

  static constexpr std::int64_t LOADING = std::numeric_limits<std::int32_t>::max();

 private:
  void Start(const std::string& address);

  engine::Ref<engine::AudioSource> m_source;
  AudioEvent m_event;
  std::int64_t m_started = 0;
  bool m_loading = false;
};

}  // namespace WylGameplay::audio
