#pragma once

#include <string_view>

#include "client/combat/sim/SimContextKnob.h"
#include "client/rules/data/BalanceSections.h"

// The music of a battle, which changes with the battle's phases, and its background sound.
class AudioCombatMusic {
 public:
  explicit AudioCombatMusic(const WylCombatSim::SimContextKnob& knob);

  void update(std::string_view configId);  // call each frame; `configId`: the battle's CombatStateConfig
  void halt();  // stops everything but the music, which AudioManager::TransitionOut fades out
  void stop();
  int MusicId() const { return m_musicId; }

  static bool same(SimBridge::eCombatPhase a, SimBridge::eCombatPhase b) {
    return a == b || (isCombat(a) && isCombat(b));
  }
  static bool isCombat(SimBridge::eCombatPhase phase) {
    return phase == SimBridge::kCP_Combat1 || phase == SimBridge::kCP_Combat2;
  }

 private:
  void PlayMusic(SimBridge::eCombatPhase phase, std::string_view configId);
  void PlayBackground();
  void LogSound(std::string_view caller, std::string_view sound) const;  // debug output

  const WylCombatSim::SimContextKnob* m_knob;
  Audio::CombatMusicSet m_set;
  SimBridge::eCombatPhase m_lastPhase = SimBridge::kCP_Uninitialized;
  // Event ids; 0: silence.
  int m_musicId = 0;
  int m_shepardId = 0;  // the rising sound that leads into the battle
  int m_backgroundId = 0;
};
