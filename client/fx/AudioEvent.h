#pragma once

struct AudioConfig;

namespace WylGameplay::audio {

// A sound that somebody asked for.
struct AudioEvent {
  int id = 0;  // 0 is none
  const AudioConfig* config = nullptr;
  float stereoPan = 0;  // 0: as the sound usually plays
  float time = 0;       // seconds, from where it begins
};

}  // namespace WylGameplay::audio
