#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/core/simulation/FrameRecord.h"

namespace WylCombatSim {

struct SimContextKnob;

enum class ReplayType { TapInput, ReplacePlayer, Win, Emote };

// Something that a player did in a recorded battle.
struct ReplayEvent {
  ReplayType replayType = ReplayType::TapInput;
  int playerIdx = 0;
  int frame = 0;
  Vec3 position = {};       // of a deploy
  int deployBarIndex = -1;  // of a deploy
  UniqId team = {};         // of a player who is replaced
  int type = -1;            // who plays from now on, how the player ended the battle, or which emote it is
  std::string data = {};    // the faction of an emote
};

// Feeds the recorded events of a battle into its simulation. Main thread only.
class Replay {
 public:
  explicit Replay(SimContextKnob& simKnob) : m_simKnob(simKnob) {}

  void AddEvent(ReplayEvent event) { m_events.push_back(std::move(event)); }
  void Update();  // plays what is due, as early as players send it

 private:
  void Play(const ReplayEvent& event);

  SimContextKnob& m_simKnob;
  std::vector<ReplayEvent> m_events;
};

}  // namespace WylCombatSim
