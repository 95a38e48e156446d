/*
 * Builds the JSON commands of a battle in layers. CreateReport writes the battle, the sender's
 * user id and the time, createCommand adds the sender's player index, and CommandWith adds the
 * data of the particular command. Nothing is sent here: the caller gets the finished object. The
 * `playerIdx` in the data is given by the caller and is separate from the sender's `playerId`, so
 * a command can concern another player.
 */
#include "client/combat/sim/PVPCommands.h"

#include "client/combat/channel/CombatHorologist.h"
#include "client/combat/session/PlayerManager.h"
#include "client/combat/sim/SimContextKnob.h"
#include "client/core/data/JSON.h"
#include "client/core/simulation/BufferedNetworkData.h"
#include "client/session/LocalPlayerUtils.h"

namespace WylCombatSim {
namespace {

using engine::Json;
using WylGameplay::BufferedNetworkData;

Json CommandWith(const SimContextKnob& knob, std::string_view name, const Json& payload) {
  Json command = PVPCommands::createCommand(knob, name);
  // The data is embedded as a string of JSON, not as a nested object, so a receiver has to parse
  // it separately after the command.
  command.Set("dataAiLogic", Hux::JSON::Stringify(payload));
  return command;
}

}  // namespace

Json PVPCommands::CreateReport(const SimContextKnob& knob, std::string_view name) {
  // The battle is named by its friendly id in packed form, under the key that
  // TAGKEY_idFriendlySimKnob defines for other code to use.
  return Json::Table({{"knobCommand", name},
                      {"uuidCombatSimApp", knob.combatSimAppId},
                      {TAGKEY_idFriendlySimKnob, knob.GetFriendlyIdent().PackToString()},
                      {"combatToken", knob.combatToken},
                      {"playerUid", LocalPlayerUtils::uid()},
                      {"ts", WylGameplay::CombatHorologist::CombatWallTimeMillis()}});
}

Json PVPCommands::createCommand(const SimContextKnob& knob, std::string_view name) {
  Json command = CreateReport(knob, name);
  // Spectators have no player index, so code that may run for them has to use CreateReport
  // instead.
  command.Set("playerId", WylGameplay::PlayerManager::GetInstance()->LocalPlayerIndex());
  return command;
}

Json PVPCommands::GetTapInputData(const SimContextKnob& knob, int deployBarIndex, const Vec3& position, int playerIdx,
                                  int frame, Json& payload) {
  // The caller's object is filled first and then serialized into the command, so what the caller
  // keeps for comparison has the same fields and values as what is sent.
  payload = Json::Table({{"deployBarIndex", deployBarIndex},
                         {"position", BufferedNetworkData::Serialize(position)},
                         {"playerIdx", playerIdx},
                         {"frame", frame}});
  return CommandWith(knob, "LibSimHandleTapInput", payload);
}

Json PVPCommands::GetDebugDeployData(const SimContextKnob& knob, UniqId unit, const Vec3& position, int playerIdx) {
  return CommandWith(knob, "LibSimDebugDeploy",
                     Json::Table({{"position", BufferedNetworkData::Serialize(position)},
                                  {"playerIdx", playerIdx},
                                  {"uniqId", static_cast<std::uint32_t>(unit)}}));
}

Json PVPCommands::GetReplacePlayerData(const SimContextKnob& knob, int playerIdx, std::uint32_t teamHash, int type,
                                       int frame) {
  return CommandWith(knob, "ReplacePlayer",
                     Json::Table({{"playerIdx", playerIdx}, {"type", type}, {"teamHash", teamHash}, {"frame", frame}}));
}

// Unlike the other commands with a frame, this one takes it from the battle's gameplay frame at
// the time of the call, not from the caller.
Json PVPCommands::GetObserverData(const SimContextKnob& knob, int playerIdx, const std::string& faction,
                                  int emoteType) {
  return CommandWith(knob, "LibSimObserver",
                     Json::Table({{"emoteType", emoteType},
                                  {"faction", faction},
                                  {"frame", knob.frameInfoGameplay.frameNumber},
                                  {"playerIdx", playerIdx}}));
}

Json PVPCommands::GetKillBuildingData(const SimContextKnob& knob, int playerIdx) {
  return CommandWith(knob, "LibSimKillBuilding", Json::Table({{"playerIdx", playerIdx}}));
}

Json PVPCommands::GetEndCombatData(const SimContextKnob& knob, int playerIdx, int winType, int frame) {
  return CommandWith(knob, "LibSimEndCombat",
                     Json::Table({{"playerIdx", playerIdx}, {"winType", winType}, {"frame", frame}}));
}

// The crash type is a field of the command itself; there is no `dataAiLogic` string here.
Json PVPCommands::GetDebugCrashData(const SimContextKnob& knob, int crashType) {
  Json command = createCommand(knob, "LibSimDebugCrash");
  command.Set("crashType", crashType);
  return command;
}

}  // namespace WylCombatSim
