#pragma once

struct AudioConfig;

namespace WylGameplay::audio {

// A requested sound.
struct AudioEvent {
  int id = 0;  // 0: none
  const AudioConfig* config = nullptr;
  float stereoPan = 0;  // 0: the sound's own panning
  float time = 0;       // start position in seconds
};

}  // namespace WylGameplay::audio
