/*
 * Receives the messages that a battle server pushes, finds the simulation that each is about and
 * applies the content there. A table pairs message types with handler functions, and the channel
 * object keeps these attached for its lifetime. Snapshots, ticks, spectator counts and reflected
 * commands name their battle and are dropped quietly if this device doesn't run it, while a
 * snapshot or command from another run of the simulation throws. Reflected commands go through a
 * second table, which picks a function by the command's name. Answers to ticks and latency checks
 * leave over the current battle's connection.
 */
#include "client/combat/session/CombatManagerChannel.h"

#include <cstdint>
#include <stdexcept>
#include <string>

#include "client/combat/channel/CombatHorologist.h"
#include "client/combat/channel/PortalCombatConnector.h"
#include "client/combat/hud/CombatActions.h"
#include "client/combat/scene/EventManager.h"
#include "client/combat/session/CombatDesyncDetection.h"
#include "client/combat/session/CombatLordContext.h"
#include "client/combat/session/CombatManager.h"
#include "client/combat/session/PlayerManager.h"
#include "client/combat/sim/FrameFables.h"
#include "client/combat/sim/InputBridge.h"
#include "client/combat/sim/InputRelay.h"
#include "client/combat/sim/PVPCommands.h"
#include "client/combat/sim/SimChassisBridge.h"
#include "client/combat/sim/SimulacrumDepot.h"
#include "client/combat/sim/SimulacrumLogic.h"
#include "client/core/data/Dot.h"
#include "client/core/data/JSON.h"
#include "client/core/simulation/BufferedNetworkData.h"
#include "client/kernel/WylLogger.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/ClientConfig.h"
#include "client/rules/data/OskelUtils.h"
#include "client/ui/view/Dispatcher.h"

namespace {

using engine::Json;
using Properties = Hux::Zentro::IProdderMessageProperties;
using WylCombatSim::KnobMetrics;
using WylCombatSim::SimContextKnob;
using WylGameplay::BufferedNetworkData;
using WylGameplay::CombatHorologist;
using WylGameplay::PlayerManager;
using WylGameplay::PortalCombatComms;
using WylGameplay::PortalCombatMessages;

// Returns the battle that a message is about, or null if this device is not running that battle.
std::shared_ptr<SimContextKnob> FindKnob(const Json& content) {
  // The depot may not exist yet or any more, and the id may be empty, so both are tested before
  // the lookup. Callers take null as a reason to stop, not as an error.
  auto* depot = WylCombatSim::SimulacrumDepot::GetInstance();
  const std::string id(content[WylCombatSim::PVPCommands::TAGKEY_idFriendlySimKnob].Text());
  return depot && !id.empty() ? depot->GetKnobById(Wyl::CCDT::SimContextServerId(id)) : nullptr;
}

// Throws if the message comes from another run of the simulation. A battle may have been restarted on another server,
// where its frames differ.
void CheckSimApp(const SimContextKnob& knob, const Json& content, std::string_view errorFormat) {
  const std::string_view simApp = content["uuidCombatSimApp"].Text();
  // Relies on the order of the enum: context types below SIMCTXT_Combat_SimClient skip the
  // comparison, so a new type's position in the enum decides whether it is checked.
  if (knob.simContextType >= SimBridge::SIMCTXT_Combat_SimClient && simApp != knob.combatSimAppId)
    throw std::runtime_error(engine::Format(errorFormat, knob.combatSimAppId, simApp));
}

// Drops the message without an error if there is no current battle or the battle has no
// connection. Callers don't learn whether it was sent.
void SendToServer(const char* type, Json message) {
  const auto context = WylGameplay::CombatLordContext::CurrentCombatContext();
  if (auto* connection = context ? context->GetCombatConnection() : nullptr)
    connection->combatComms.SendMessage(type, std::move(message));
}

// ---- Snapshots

void HandleCombatLogicSnapshot(const Properties&, const Json& root) {
  const Json& payload = root["payload"];
  // Other subtypes are ignored before the battle is even looked up, so they can't cause an error
  // here.
  if (payload["msgSubType"].Text() != CombatManager::SnapshotFull) return;
  const Json& content = payload["msgContent"];
  const auto knob = FindKnob(content);
  if (!knob) return;
  // Must come before anything is written to the knob. Otherwise the frame number and start time of
  // another run would get into epochInfo.
  CheckSimApp(*knob, content, "Snapshot SimAppId different to stored value simKnob= {0}  strUuidCombatSimApp= {1}");
  const Json& data = content["gameData"];
  // A snapshot without a table of game data is ignored rather than rejected.
  if (!data.IsTable()) return;

  // Read with Dot::Long because the number may arrive as text. The checksum below also needs the
  // wider type: 4000000000 fits into 32 unsigned bits, but not into a signed 32-bit integer.
  const auto version = static_cast<std::uint32_t>(Hux::Dot::Long("snapshotOskelVersion", data));
  OskelUtils::CheckOskel("Snapshot", version, WylCombatSim::FablerInfo::SIMBLOB_VERSION);
  const auto frame = static_cast<std::int32_t>(data["logicFrameNumber"].Integer());
  const std::int64_t sentAt = data["utcSnapSentMillis"].Integer();
  // Taken before the snapshot is queued, so that the arrival time reported at the end doesn't
  // include that work.
  const std::int64_t receivedAt = CombatHorologist::CombatWallTimeMillis();
  knob->epochInfo.SnapshotReceived(frame, data["utcMayhemBegunMillis"].Integer());
  // Hands over the data still packed, with its sizes, checksum and encoding. Nothing is applied to
  // the logic in this handler; the simulation picks up a pending snapshot when it reaches a
  // suitable frame.
  WylApp::FrameFables::GetInstance()->QueueCompressedSnapshotToApplyToLogic(
      *knob, {.oskelFromSnapshot = version,
              .idxSnapshotFrameNumber = frame,
              .strSnapshotPackedData = std::string(data["gameAiLogicSnapshot"].Text()),
              .snapSizeCompressed = static_cast<int>(data["snapPackSizeCompressed"].Integer()),
              .snapSizeUncompressed = static_cast<int>(data["snapPackSizeUncompressed"].Integer()),
              .crcSnapDataCompressed = static_cast<std::uint32_t>(Hux::Dot::Long("snapPackCrc32", data)),
              .strSnapEncodeFormat = std::string(data["snapPackEncoding"].Text())});
  // Reports the arrival even if the queue refused the snapshot, for example because it was too
  // large, since the call above gives no result that is looked at here.
  WylApp::CombatDesyncDetection::GetInstance()->ReportSnapshotArrival(*knob, frame, sentAt, receivedAt);
}

// ---- Ticks, spectators and latency

void HandleCombatEventSimTick(const Properties&, const Json& root) {
  const Json& payload = root["payload"];
  // Unlike an unknown battle, which is normal after leaving one, a tick without a payload is an
  // error.
  if (!payload.IsTable()) throw std::runtime_error("HandleCombatEventSimTick no payload");
  const auto frame = static_cast<std::int32_t>(payload["idxTickFrame"].Integer());
  const std::int64_t sentAt = payload["utcTickSentMillis"].Integer();
  // Read before the lookup and the bookkeeping, so that their duration counts as time spent on
  // this client and not as time on the network.
  const std::int64_t receivedAt = CombatHorologist::CombatWallTimeMillis();
  const auto knob = FindKnob(payload);
  if (!knob) return;
  knob->NoticeSyncTickReceived(frame, sentAt, receivedAt, payload);

  // The reply lets the server separate network time from client time. If it sent the tick at 1000
  // and the client notes 1040 on receipt and 1043 on reply, the client held the tick for 3 ms. The
  // first value comes from the server's clock and the others from the client's, so only the last
  // two can be subtracted directly.
  Json reply = WylCombatSim::PVPCommands::CreateReport(*knob, "SimTickReply");
  reply.Set("utcTickSvrSentMillis", sentAt);
  reply.Set("utcTickCltRecvMillis", receivedAt);
  // Reads the clock again instead of reusing receivedAt, since the difference between the two is
  // the client's own processing time.
  reply.Set("utcTickCltSentMillis", CombatHorologist::CombatWallTimeMillis());
  reply.Set("serverWasLogicFrame", frame);
  reply.Set("clientCurrGameFrame", knob->frameInfoGameplay.frameNumber);
  reply.Set("clientNextLogicFrame", knob->frameInfoNextLogic.frameNumber.load());
  SendToServer(PortalCombatMessages::MessageCombatCommand, std::move(reply));
}

void HandleCombatSubscriberCount(const Properties&, const Json& root) {
  const Json& payload = root["payload"];
  if (!payload.IsTable()) throw std::runtime_error("HandleCombatSubscriberCount no payload");
  const auto knob = FindKnob(payload);
  if (!knob) return;
  // The event carries the knob's own run id, not the one from the message, and this handler
  // doesn't compare the two.
  ReactiveViewLayer::Dispatcher::Dispatch(
      CombatSubscriberEvent{knob->combatSimAppId, static_cast<std::int32_t>(payload["numWatchers"].Integer())});
  knob->metricsInfo.RecordEvent(KnobMetrics::CombatObserveRecv, knob->frameInfoNextLogic.frameNumber);
}

// Echoes `t` and `m` as they came, so the sender can match the answer to its question. Both are
// read from the root, not from a payload, and no battle is looked up.
void HandleCombatLatencyCheck(const Properties&, const Json& root) {
  SendToServer(CombatManager::CombatLatencyCheck, Json::Table({{"t", root["t"].Integer()}, {"m", root["m"].Text()}}));
}

// ---- Commands of all clients, including this one

struct ReflectedCommand {
  // A reference, so a command must not outlive the shared pointer that its handler holds. The
  // order of the fields matters too: the later ones are computed from the earlier ones, starting
  // with `knob` and `data`.
  SimContextKnob& knob;
  const Json data;
  // A missing index becomes -1, which can't be mistaken for player 0.
  const std::int32_t player = Hux::Dot::Integer("playerIdx", data, -1);
  const std::int32_t frame = Hux::Dot::Integer("frame", data, -1);
  // With two players, 0 and 1 pass, while -1 and 2 don't. Functions that use the index without
  // this test must leave the range check to the code they call.
  const bool isPlayer = player >= 0 && player < PlayerManager::GetInstance()->GetNumPlayers(knob);
  // Always false for spectators: their local player is the one whose side they watch from, and plays on another device.
  const bool isLocal = knob.simContextType != SimBridge::SIMCTXT_Combat_SimObserver &&
                       player == PlayerManager::GetInstance()->UnsafeLocalPlayerIndex();

  void Record(KnobMetrics::enNotable notable) const {
    knob.metricsInfo.RecordEvent(notable, knob.frameInfoNextLogic.frameNumber);
  }
};

// Leaves out the local player, whose replacement is not taken from the reflection. Broadcasting is
// off because the command has already come through the server, which reflects it to the clients.
void ReplacePlayer(const ReflectedCommand& command) {
  if (command.isPlayer && !command.isLocal) {
    PlayerManager::GetInstance()->ReplaceSimPlayer(command.knob, command.player,
                                                   static_cast<std::int32_t>(command.data["type"].Integer()),
                                                   command.frame, /*broadcast=*/false);
  }
  // Counts the reply even if the command was skipped above.
  command.Record(KnobMetrics::AiToggleReply);
}

// Treats the two sides differently. For the local player, the message only confirms a deploy that
// this client sent, so no tap is added; for others, it is the source of the tap.
void Deploy(const ReflectedCommand& command) {
  auto& input = WylCombatSim::SimulacrumLogic::GetInstance()->GetMember<WylCombatSim::InputRelay>();
  if (command.isLocal) {
    command.knob.metricsInfo.RecordEvent(KnobMetrics::DeployConfirmRecv, command.frame);
    const ClientConfig::Info& config = BalanceDataFacade::Instance().Section(&BalanceData::client_config);
    // A timeout of 0 in the configuration switches this confirmation off, and the input relay then
    // isn't told about it.
    if (config.CombatInputResponseTimeout != 0) input.InputEventReceived(command.data);
    return;
  }
  command.knob.metricsInfo.RecordEvent(KnobMetrics::DeployOtherPlyrRecv, command.frame);
  // Passes the values on without testing isPlayer. A bad player, slot, frame or position has to be
  // stopped further down, before it becomes a tap in the simulation.
  input.AddTapEvent(command.knob, Hux::Dot::Integer("deployBarIndex", command.data, -1),
                    BufferedNetworkData::Deserialize(command.data["position"].Text()), command.player, command.frame,
                    nullptr);
  // Reached for other players' commands only, since the local branch has returned by now.
  WylApp::CombatDesyncDetection::GetInstance()->NoticeCommand(command.knob, command.frame);
}

void DebugDeploy(const ReflectedCommand& command) {
  if (command.isPlayer && !command.isLocal) {
    // The unit's id is unsigned and may exceed 2147483647, so it is read as a long and then
    // narrowed; reading it as a signed 32-bit integer would not hold 4000000001.
    SimBridge::InputBridge::LibSimDebugDeployInput(command.knob.GetInternalIdent(),
                                                   static_cast<std::uint32_t>(Hux::Dot::Long("uniqId", command.data)),
                                                   BufferedNetworkData::Deserialize(command.data["position"].Text()),
                                                   /*level=*/1, command.player, /*deployFrame=*/0);
  }
  command.Record(KnobMetrics::DebugDeployRecv);
}

// Has no isLocal test, unlike the functions above, so the local player's own command takes effect
// here as well.
void KillBuilding(const ReflectedCommand& command) {
  if (command.isPlayer)
    SimBridge::SimChassisBridge::LibrarySimKillBuilding(command.knob.GetInternalIdent(), command.player);
  command.Record(KnobMetrics::DebugKillBldgRecv);
}

void HandleCombatEventReflection(const Properties&, const Json& root) {
  // Names the first missing part in the exception. The calls below go from the outside in, so each
  // one can rely on its container being there.
  const auto require = [](const Json& value, const char* error) {
    if (value.IsNull()) throw std::runtime_error(error);
  };
  const Json& payload = root["payload"];
  require(payload, "HandleCombatEventReflection no payload");
  const Json& content = payload["msgContent"];
  require(content, "HandleCombatEventReflection no msgContent");
  require(content["knobCommand"], "HandleCombatEventReflection no knobCommand");
  const auto knob = FindKnob(content);
  if (!knob) return;
  CheckSimApp(*knob, content,
              "HandleCombatEventReflection SimAppId different to stored value simKnob= {0} strUuidCombatSimApp= {1}");

  const std::string name(content["knobCommand"].Text());
  // The command's arguments are JSON packed as text inside the JSON message, hence the second
  // parse. Building the struct also works out the player, the frame and whether they are local.
  const ReflectedCommand command{*knob, Hux::JSON::Parse(content["dataAiLogic"].Text())};
  // Handled ahead of the table because this command is valid without a table of arguments:
  // listeners then receive a null value.
  if (name == "LibSimObserver") {
    WylGameplay::EventManager::GetInstance()->DispatchEvent(WylGameplay::EventManager::COMBAT_EMOTE,
                                                            command.data.IsTable() ? command.data : Json());
    return command.Record(KnobMetrics::DebugObserverHelpRecv);
  }
  constexpr struct {
    std::string_view name;
    void (*apply)(const ReflectedCommand&);
  } kCommands[] = {{"ReplacePlayer", ReplacePlayer},
                   {"LibSimHandleTapInput", Deploy},
                   {"LibSimDebugDeploy", DebugDeploy},
                   {"LibSimKillBuilding", KillBuilding}};
  for (const auto& known : kCommands) {
    if (known.name != name) continue;
    // A known command without a table of arguments is dropped silently. Returning here keeps it
    // from being reported as unknown below.
    if (command.data.IsTable()) known.apply(command);
    return;
  }
  // Known commands that need no action on this client. Without this line, they would throw as
  // unhandled.
  if (name == "LibSimEndCombat" || name == "LibSimDutCmdTrace" || name == "LibSimDebugCrash") return;
  // Recorded before the throw, or the metric would be lost.
  command.Record(KnobMetrics::UnknownRecv);
  throw std::runtime_error("HandleCombatEventReflection command not handled knobCommand=" + name);
}

// Shared by the constructor and the destructor, so a message type added here is both attached and
// detached.
constexpr struct {
  const char* type;
  void (*handle)(const Properties&, const Json&);
} kBattleMessages[] = {{CombatManager::CombatSnapshot, HandleCombatLogicSnapshot},
                       {CombatManager::CombatEventReflect, HandleCombatEventReflection},
                       {CombatManager::CombatEventSimTick, HandleCombatEventSimTick},
                       {CombatManager::CombatSubscriberCount, HandleCombatSubscriberCount},
                       {CombatManager::CombatLatencyCheck, HandleCombatLatencyCheck}};

}  // namespace

CombatManagerChannel::CombatManagerChannel() {
  for (const auto& message : kBattleMessages) PortalCombatComms::AttachHandler(message.type, message.handle);
}

// Passes the same pairs of type and function as the constructor, so that no handler stays
// registered after the channel is gone.
CombatManagerChannel::~CombatManagerChannel() {
  for (const auto& message : kBattleMessages) PortalCombatComms::DetachHandler(message.type, message.handle);
}
