/*
 * Turns the recorded events of a battle into a Replay and hands it to the PVPManager of the
 * simulation. CreateReplay parses each recorded text and sorts it by content: an event with
 * dataAiLogic goes to AddReplayCommand, a lost connection goes to AddComputerTakeover, and other
 * events are logged and left out. Both helpers append to the same Replay, in the order of the
 * recording. CreateReplay dereferences simKnob and ReplayEvents, so both must be set before it
 * runs.
 */
#include "client/combat/session/CombatLordContext.h"
#include "client/combat/session/PlayerManager.h"
#include "client/combat/sim/PVPManager.h"
#include "client/combat/sim/SimulacrumLogic.h"
#include "client/core/data/JSON.h"
#include "client/core/simulation/BufferedNetworkData.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

namespace WylGameplay {

using engine::Json;
using WylCombatSim::Replay;
using WylCombatSim::ReplayEvent;
using WylCombatSim::ReplayType;

static void AddReplayCommand(Replay& replay, std::string_view command, const Json& data) {
  constexpr int kFrameOfEarlyEmotes = 100;  // for emotes in old recordings, which have no frame
  ReplayEvent event{.playerIdx = static_cast<int>(data["playerIdx"].Integer()),
                    .frame = static_cast<int>(data["frame"].Integer())};
  // A tap keeps the default replayType, while the other commands that add an event set their own.
  if (command == "LibSimHandleTapInput") {
    event.deployBarIndex = static_cast<int>(data["deployBarIndex"].Integer());
    event.position = BufferedNetworkData::Deserialize(data["position"].Text());
  } else if (command == "ReplacePlayer") {
    event.replayType = ReplayType::ReplacePlayer;
    event.type = static_cast<int>(data["type"].Integer());
    event.team = static_cast<std::uint32_t>(data["teamHash"].Integer());
  } else if (command == "LibSimObserver") {
    event.replayType = ReplayType::Emote;
    event.type = static_cast<int>(data["emoteType"].Integer());
    event.data = data["faction"].Text();
    // Reads the frame a second time, now with a fallback: an emote without a frame lands on frame
    // 100.
    event.frame = static_cast<int>(data["frame"].Integer(kFrameOfEarlyEmotes));
  } else if (command == "LibSimEndCombat") {
    // Returns before AddEvent, so the end of the battle is neither replayed nor logged as unknown.
    return;
  } else {
    return engine::log::Error("dataAiLogic command={} not handled", command);
  }
  replay.AddEvent(std::move(event));
}

// Adds an event to the replay: the computer took over from a player whose connection was lost.
void CombatLordContext::AddComputerTakeover(Replay& replay, const Json& event) const {
  // A uid that is no integer ends in index -1, like one that belongs to no player, and adds no
  // event.
  const auto uid = engine::TextToInteger<std::int64_t>(engine::Printable(event["playerUid"]).ToText());
  const std::int32_t index = uid ? getPlayerIndexFromUID(*uid) : -1;
  if (index < 0) return;
  const std::string& team = m_combatModeInit->combatData->Players[index].Team;
  replay.AddEvent({.replayType = ReplayType::ReplacePlayer,
                   .playerIdx = index,
                   .frame = static_cast<int>(event["frame"].Integer()),
                   .team = WylCommon::HashUtils::sGenHash(team),
                   .type = PlayerManager::PLAYER_TYPE_AI});
}

void CombatLordContext::CreateReplay() {
  auto replay = std::make_unique<Replay>(*simKnob);
  for (const std::string& text : *m_combatModeInit->ReplayEvents) {
    const Json event = Hux::JSON::Parse(text);
    const std::string_view command = event["knobCommand"].Text();
    const Json& data = event["dataAiLogic"];
    if (!data.IsNull()) {
      // dataAiLogic may be a JSON table or a text that itself holds JSON, which then needs a
      // second parse.
      AddReplayCommand(*replay, command, data.IsTable() ? data : Hux::JSON::Parse(data.Text()));
    } else if (command == "ProdderzLostSubscriber") {
      AddComputerTakeover(*replay, event);
    } else {
      engine::log::Error("non dataAiLogic command={} not handled", command);
    }
  }
  WylCombatSim::SimulacrumLogic::GetInstance()->GetMember<WylCombatSim::PVPManager>().SetReplay(std::move(replay));
}

}  // namespace WylGameplay
