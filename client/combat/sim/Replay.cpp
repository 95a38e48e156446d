/*
 * Holds recorded events until they are due and then passes them to the simulation library, the
 * current CombatLordContext or the EventManager, depending on their type. Update scans the whole
 * list each time, so events may be added in any order; those that fall due in the same update are
 * played in the order in which they were added.
 */
#include "client/combat/sim/Replay.h"

#include "client/combat/scene/EventManager.h"
#include "client/combat/session/CombatLordContext.h"
#include "client/combat/sim/InputBridge.h"
#include "client/combat/sim/InputRelay.h"
#include "client/combat/sim/PlayerManagerBridge.h"
#include "client/combat/sim/SimContextKnob.h"

namespace WylCombatSim {

void Replay::Update() {
  // With a delay of 15 frames and frame 385 on the screen this is 400, so an event for frame 400
  // still waits; at frame 386 it is 401 and the event is played.
  const int latestFrame = m_simKnob.frameInfoGameplay.frameNumber + InputRelay::DeployDelayFrames();
  std::erase_if(m_events, [&](const ReplayEvent& event) {
    const bool isDue = event.frame < latestFrame;
    if (isDue) engine::Guarded("playing an event of a replay", [&] { Play(event); });
    return isDue;
  });
}

void Replay::Play(const ReplayEvent& event) {
  const auto context = m_simKnob.GetInternalIdent();
  switch (event.replayType) {
    case ReplayType::TapInput:
      SimBridge::InputBridge::LibSimHandleTapInput(context, event.deployBarIndex, event.position, event.playerIdx,
                                                   event.frame);
      return;
    case ReplayType::ReplacePlayer:
      SimBridge::PlayerManagerBridge::LibraryPlayerManagerReplacePlayer(context, event.team, event.playerIdx,
                                                                        event.type, event.frame);
      return;
    case ReplayType::Win: {
      const auto lord = WylGameplay::CombatLordContext::CurrentCombatContext();
      // Here `type` holds an EndGameType. Without a current battle context the event is dropped.
      if (lord) lord->EndGame(static_cast<WylGameplay::EndGameType>(event.type));
      return;
    }
    case ReplayType::Emote:
      // The event's frame is not passed on, so the emote is dispatched in the update in which it
      // falls due.
      WylGameplay::EventManager::GetInstance()->DispatchEvent(
          WylGameplay::EventManager::COMBAT_EMOTE,
          engine::Json::Table({{"playerIdx", event.playerIdx}, {"emoteType", event.type}, {"faction", event.data}}));
      return;
  }
}

}  // namespace WylCombatSim
