/*
 * Sends the server two kinds of reports: a digest of the players on every 64th frame, and a
 * receipt for each snapshot that arrives. SimulacrumAdmin calls the digest part for applied frames
 * once Cog_Prepare has attached it. Two things hold digests back: PauseUntilNextSnapshot does so
 * until ReportSnapshotArrival ends the pause, and NoticeCommand does so for frames computed before
 * a late command was known.
 */
#include "client/combat/session/CombatDesyncDetection.h"

#include <utility>

#include "client/combat/channel/CombatHorologist.h"
#include "client/combat/sim/InputRelay.h"
#include "client/combat/sim/PVPCommands.h"
#include "client/core/data/JSON.h"
#include "client/core/runtime/Time.h"
#include "client/core/simulation/FrameDigest.h"
#include "client/kernel/CogManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"

namespace WylApp {
namespace {

using engine::Json;
using WylCombatSim::PVPCommands;
using WylCombatSim::SimContextKnob;
using WylCombatSim::SimLogicFrame;

// Battles against the AI, sandbox, local battles and replays send no digests, and observers send
// them only while their feature is active. A type that is not listed here does send them, so a new
// offline type needs its own case.
bool HasDigests(const SimContextKnob& knob) {
  switch (knob.simContextType) {
    case SimBridge::SIMCTXT_Combat_SingleAgainstAI:
    case SimBridge::SIMCTXT_Combat_Sandbox:
    case SimBridge::SIMCTXT_Combat_Local:
    case SimBridge::SIMCTXT_Combat_Replay: return false;
    case SimBridge::SIMCTXT_Combat_SimObserver:
      return FeatureKillManager::IsFeatureActive(FeatureKillManager::COMBAT_OBSERVER_DESYNC_DETECTION);
    default: return true;
  }
}

void SendToBattleServer(Json command, const Json& embedded) {
  // The details travel as a string inside the command. Without details the string is empty, but
  // the field is still set.
  command.Set("dsyncInfoEmbeddedJson", embedded.IsNull() ? std::string() : Hux::JSON::Stringify(embedded));
  WylCombatSim::InputRelay::SendCommand(std::move(command));
}

}  // namespace

void CombatDesyncDetection::Cog_Prepare(WylCommon::CogManager&) {
  if (SimulacrumAdmin* admin = SimulacrumAdmin::GetInstance()) admin->AttachEarlobe(this);
}

// The admin was given a plain pointer to this object, so it must be detached before the object
// goes away.
void CombatDesyncDetection::Cog_Finish(WylCommon::CogManager&) {
  if (SimulacrumAdmin* admin = SimulacrumAdmin::GetInstance()) admin->DetachEarlobe(this);
}

void CombatDesyncDetection::SimLogic_ApplyForeLogicSnapshot(SimContextKnob& knob, const SimLogicFrame& frame) {
  const int number = knob.frameInfoGameplay.frameNumber;
  // The mask keeps the lowest six bits, so multiples of 64 are due: 128 & 63 is 0, but 130 & 63 is
  // 2. Frame 0 is due as well.
  const bool isDue = (static_cast<std::uint32_t>(number) & FREQ_SendCombatantDsyncInfo_Mask) == 0;
  if (!isDue || pauseUntilNextSnapshot || knob.frameInfoGameplay.flagNoteVictoryConditionAchieved ||
      knob.phaseStatus != WylCombatSim::PHASE_Running || LocalPlayerUtils::uid() == 0 || !HasDigests(knob)) {
    return;
  }
  if (knob.IsGamePaused()) return;  // frames continue, but repeat the state from before the pause
  // The limit counts only for the battle it was noted in, because another battle has its own frame
  // numbers. With a limit of 130, frame 128 is skipped and 192 is the next one reported.
  if (knob.simContextId == battle_ && number < firstCompleteFrame_) return;
  Json command = PVPCommands::createCommand(knob, "SkirmDSyncInformer");
  command.Set("conId", knob.combatInitData->cid);
  Json report;  // stays null if the frame has no players
  if (frame.simBlob.playerFrameDataInfo.m_numPlayers != 0) {
    report = Json::Table({{"clientIdentUid", LocalPlayerUtils::uid()},
                          {"strBattleKnobUuid", knob.GetFriendlyIdent().PackToString()},
                          {"logicFrameNumber", number},
                          {"tymFrameCreated", frame.tymPizzaCooked},
                          {"tymFrameApplied", Hux::Time::NowMS()},
                          {"gameTimeSecs", knob.epochInfo.gameTimePerEngine.load()},
                          {"mapPlayerDsyncInfo", WylCombatSim::DigestPlayers(frame.simBlob)}});
  }
  // The command is sent even if the frame has no players, then with empty details.
  SendToBattleServer(std::move(command), report);
  knob.metricsInfo.RecordEvent(WylCombatSim::KnobMetrics::DsyncInformSent, SimContextKnob::INVALID_FRAME_NUMBER);
}

void CombatDesyncDetection::NoticeCommand(const SimContextKnob& knob, std::int32_t frameNumber) {
  // The counter is atomic, so it is read once; the comparison and the stored limit then use the
  // same value.
  const std::int32_t next = knob.frameInfoNextLogic.frameNumber;
  // A command for a frame that is still to be computed will be included in it. If the next frame
  // is 130, a command for 125 sets the limit to 130, while one for 130 changes nothing.
  if (frameNumber >= next) return;
  battle_ = knob.simContextId;
  firstCompleteFrame_ = next;
}

void CombatDesyncDetection::ReportSnapshotArrival(SimContextKnob& knob, std::int32_t frameNumber,
                                                  std::int64_t sentMillis, std::int64_t receivedMillis) {
  const bool isCombatant = knob.simContextType == SimBridge::SIMCTXT_Combat_SimClient ||
                           knob.simContextType == SimBridge::SIMCTXT_Combat_SimCombatLoader;
  // Only the two client types with a known player send receipts. For others the function ends
  // here, and a pause stays in force.
  if (!isCombatant || LocalPlayerUtils::uid() == 0) return;
  knob.metricsInfo.RecordEvent(WylCombatSim::KnobMetrics::SnapshotRecv, SimContextKnob::INVALID_FRAME_NUMBER);
  // The caller supplies the times of sending and receiving, whereas the time of the reply is taken
  // here, just before it goes out.
  SendToBattleServer(PVPCommands::CreateReport(knob, "SkirmSnappyReply"),
                     Json::Table({{"receivedSnapFrame", frameNumber},
                                  {"clientCurrGameFrame", knob.frameInfoGameplay.frameNumber},
                                  {"clientNextLogicFrame", knob.frameInfoNextLogic.frameNumber.load()},
                                  {"utcSnapSentMillis", sentMillis},
                                  {"utcSnapRecvMillis", receivedMillis},
                                  {"utcReplySentMillis", WylGameplay::CombatHorologist::CombatWallTimeMillis()}}));
  pauseUntilNextSnapshot = false;
}

}  // namespace WylApp
