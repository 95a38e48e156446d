#pragma once

#include <string>

#include "client/session/settings/SettingsUtils.h"

// The music of a game mode.
class AudioMusic {
 public:
  explicit AudioMusic(std::string musicId);  // `musicId`: id in AudioConfig
  ~AudioMusic() { dispose(); }
  AudioMusic(const AudioMusic&) = delete;

  void start();  // plays the music from the beginning
  void stop();
  void dispose();  // forgets the music without stopping it: AudioManager::TransitionOut fades it out
  int AudioID() const { return m_audioId; }  // event id; 0: silence

 private:
  void OnSettingsChanged(const SettingsUtils::SettingsChanged&);

  const std::string m_eventId;  // id in AudioConfig
  int m_audioId = 0;
  bool m_followsSettings = true;
};
