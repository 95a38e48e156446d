#pragma once

#include <string>
#include <utility>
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
  Vec3 position = {};       // for deploys
  int deployBarIndex = -1;  // for deploys
  UniqId team = {};         // for replaced players
  int type = -1;            // player type, EndGameType or emote, depending on replayType
  std::string data = {};    // for emotes: the faction
};

// Feeds the recorded events of a battle into its simulation. Main thread only.
class Replay {
 public:
  explicit Replay(SimContextKnob& simKnob) : m_simKnob(simKnob) {}

  void AddEvent(ReplayEvent event) { m_events.push_back(std::move(event)); }
  void Update();  // passes on each event as early as a player would have sent it

 private:
  void Play(const ReplayEvent& event);

  SimContextKnob& m_simKnob;
  std::vector<ReplayEvent> m_events;
};

}  // namespace WylCombatSim
