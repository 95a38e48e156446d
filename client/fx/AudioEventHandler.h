#pragma once

#include <string>

#include "engine/scene/Component.h"

// Gives an effect its sound each time it is switched on. It comes from where the effect lies on the battlefield; on a
// screen, from the middle.
class AudioEventHandler : public engine::Component {
 public:
  std::string m_audioId;       // of AudioConfig
  float m_delay = 0;           // seconds
  bool m_playOnStart = false;  // also at once, the first time

  void PlayAudioEvent(const std::string& id);  // now
  void ResetAudio();                           // its delay begins again
  float GetStereoPanValue() const;             // from -1, left, to 1, right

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
