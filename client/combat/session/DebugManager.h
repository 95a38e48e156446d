#pragma once

#include <cstdint>
#include <vector>

#include "client/combat/session/SimulacrumAdmin.h"
#include "client/core/simulation/DebugRecord.h"
#include "engine/core/Math.h"

// Tools for developers. The client does not register them.

namespace WylGameplay {

// Lets P pause and resume the game. The period key only resumes it.
class DebugManager : public WylCommon::Cog<DebugManager> {
 public:
  void Cog_UpdateTickMain(WylCommon::CogManager&, float) override { updatePause(); }

 private:
  static void updatePause();
};

// The base class of tools that follow the frames of a battle.
template <class T>
class SimDebugTool : public WylCommon::Cog<T>, public IApplySimLogic {
 public:
  void SimLogic_ApplyForeLogicSnapshot(WylCombatSim::SimContextKnob&, const WylCombatSim::SimLogicFrame&) override {}
  void Cog_Prepare(WylCommon::CogManager&) override { WylApp::SimulacrumAdmin::GetInstance()->AttachEarlobe(this); }
  void Cog_Finish(WylCommon::CogManager&) override { WylApp::SimulacrumAdmin::GetInstance()->DetachEarlobe(this); }
};

struct SimDebugDataManager : SimDebugTool<SimDebugDataManager> {
  std::vector<WylCombatSim::SimDebugRoutineData> m_routineData;
  std::uint64_t m_btDebugEntityId = 0;
  std::int32_t m_currFrameNum = 0;
};

struct SimDrawLine {
  engine::Vector3 start, end;
  engine::Color color;
};

struct SimDebugDrawManager : SimDebugTool<SimDebugDrawManager> {
  std::vector<SimDrawLine> m_simDrawLines;
};

}  // namespace WylGameplay
