/*
 * Carries a change of a player's controller from the caller's thread to the simulation's thread,
 * and refreshes the battle's userData when a snapshot is applied. ReplaceSimPlayer packs its
 * arguments into an executor and injects it into the SimLogicThread; the library is called only
 * when that executor runs. Cog_Prepare has to come first, because it finds the thread and attaches
 * this object to the SimulacrumAdmin, and Cog_Finish undoes both.
 */
#include "client/combat/sim/PlayerManagerRelay.h"

#include "client/combat/sim/PlayerManagerBridge.h"
#include "client/combat/sim/SimLogicThread.h"
#include "client/combat/sim/SimulacrumLogic.h"
#include "client/kernel/CogManager.h"

namespace WylCombatSim {

namespace {

struct ReplaceSimPlayerExecuter : ILogicExecutor {
  ReplaceSimPlayerExecuter(Wyl::CCDT::SimContextId context, UniqId team, std::int32_t playerIndex, std::int32_t type,
                           std::int32_t frame)
      : context(context), team(team), playerIndex(playerIndex), type(type), frame(frame) {}

  Wyl::CCDT::SimContextId LogicExec_PertainsToSimContextId() const override { return context; }
  void LogicExec_Runner() override {
    SimBridge::PlayerManagerBridge::LibraryPlayerManagerReplacePlayer(context, team, playerIndex, type, frame);
  }

  // Held by value and constant, so the request depends neither on the knob nor on the caller's
  // arguments once it has been queued.
  const Wyl::CCDT::SimContextId context;
  const UniqId team;
  const std::int32_t playerIndex, type, frame;
};

}  // namespace

void PlayerManagerRelay::Cog_Prepare(WylCommon::CogManager& mgrCogs) {
  m_simLogicThread = &mgrCogs.CogMgr_GetCog<SimulacrumLogic>()->GetMember<SimLogicThread>();
  mgrCogs.CogMgr_GetCog<WylApp::SimulacrumAdmin>()->AttachEarlobe(this);
}

void PlayerManagerRelay::Cog_Finish(WylCommon::CogManager& mgrCogs) {
  mgrCogs.CogMgr_GetCog<WylApp::SimulacrumAdmin>()->DetachEarlobe(this);
  // From here on ReplaceSimPlayer must not be called, as it uses the pointer without a check.
  m_simLogicThread = nullptr;
}

void PlayerManagerRelay::SimLogic_ApplyForeLogicSnapshot(SimContextKnob& knob, const SimLogicFrame& frame) {
  // This points into the frame and copies nothing, so it is valid only while the frame is held.
  // SimContextKnob::DiscardingKnob clears it before the frames go back to the pool.
  knob.userData.playerInfos = frame.simBlob.playerFrameDataInfo.m_players;
}

void PlayerManagerRelay::ReplaceSimPlayer(const SimContextKnob& knob, std::int32_t playerIndex, UniqId teamHash,
                                          std::int32_t type, std::int32_t frame) {
  m_simLogicThread->InjectTransientExecutor(
      std::make_shared<ReplaceSimPlayerExecuter>(knob.simContextId, teamHash, playerIndex, type, frame));
}

}  // namespace WylCombatSim
