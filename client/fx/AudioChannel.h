#pragma once

#include <cstdint>
#include <limits>
#include <string>

#include "client/fx/AudioEvent.h"
#include "engine/audio/AudioSource.h"

namespace WylGameplay::audio {

// One of the few sounds that play at a time.
class AudioChannel {
 public:
  explicit AudioChannel(engine::AudioSource* source) : m_source(source) {}

  bool canPlay() const { return !m_loading && !m_source->IsPlaying(); }  // it is free
  bool isPlaying(const AudioConfig& config) const;                       // also while that still loads
  void playEvent(const AudioEvent& event);                               // as soon as it is loaded
  void stop();
  void settingsUpdated(bool music, bool sfx);  // what is switched off falls silent
  void skipTo(float time);

  int Id() const { return m_event.id; }  // also of a sound that has come to its end
  int Priority() const;
  std::int64_t Started() const { return m_started; }  // in which frame

  static constexpr std::int64_t LOADING = std::numeric_limits<std::int32_t>::max();

 private:
  void Start(const std::string& address);

  engine::Ref<engine::AudioSource> m_source;
  AudioEvent m_event;
  std::int64_t m_started = 0;
  bool m_loading = false;
};

}  // namespace WylGameplay::audio
