#pragma once

#include <cstdint>
#include <memory>

#include "client/core/simulation/PredictedEnd.h"
#include "client/kernel/CircularAverageBuffer.h"
#include "engine/core/Json.h"

namespace WylCombatSim {
struct SimContextKnob;
}

namespace WylGameplay {

class CombatSubscriber;

// Watches the quality of the connection to a battle's server. The server's sync ticks also confirm whether the battle
// has really ended.
class CombatHealthCare {
 public:
  static constexpr float RAGE_THRESH_Good = 1, RAGE_THRESH_Okay = 2, RAGE_THRESH_Weak = 5, RAGE_MAX = 10;
  static constexpr float DERAGE_CoolOffPerSecond = 1;

  CombatHealthCare(const CombatSubscriber& subscriber, std::shared_ptr<WylCombatSim::SimContextKnob> simKnob);
  ~CombatHealthCare();
  CombatHealthCare(const CombatHealthCare&) = delete;
  CombatHealthCare& operator=(const CombatHealthCare&) = delete;

  void Update(float dt);  // call in each frame of a battle on a server

  WylCombatSim::PredictedEnd predictedEnd;

 private:
  void HandleSyncTick(int logicFrame, std::int64_t sentMillis, std::int64_t receivedMillis, const engine::Json&);

  const CombatSubscriber& subscriber;
  const std::shared_ptr<WylCombatSim::SimContextKnob> simKnob;
  WylCommon::CircularAverageBuffer averagePing{15};
  float rageMeter = 0;  // rises while the ping is high or the server is silent; 0: good
  float secondsSinceSyncTick = 0;
};

}  // namespace WylGameplay
