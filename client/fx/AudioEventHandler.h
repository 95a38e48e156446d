#pragma once

#include <string>

#include "engine/scene/Component.h"

// Plays the sound of an effect each time the effect is enabled. The sound is panned by the effect's position on the
// battlefield; on a screen, it plays in the center.
class AudioEventHandler : public engine::Component {
 public:
  std::string m_audioId;       // id in AudioConfig
  float m_delay = 0;           // seconds
  bool m_playOnStart = false;  // also plays the sound once without delay, when the component starts

  void PlayAudioEvent(const std::string& id);  // plays immediately
  void ResetAudio();                           // restarts the delay
  float GetStereoPanValue() const;             // from -1 (left) to 1 (right)

  static void describe(auto& type) {
    Fields<&AudioEventHandler::m_audioId, &AudioEventHandler::m_delay, &AudioEventHandler::m_playOnStart>(type);
    type.method("PlayAudioEvent", &AudioEventHandler::PlayAudioEvent);
  }

 protected:
  void OnEnable() override { ResetAudio(); }
  void OnStart() override;
  void OnUpdate() override;

 private:
  float m_elapsedTime = 0;
  bool m_done = false;
};
