#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "client/core/simulation/FrameRecord.h"
#include "engine/core/Json.h"

namespace WylCombatSim {

struct SimContextKnob;

// Creates the commands that the local player sends to a battle's server, and through it to the other clients. All but
// CreateReport throw if the index of the local player is not known yet.
struct PVPCommands {
  static constexpr const char* TAGKEY_idFriendlySimKnob = "uuidBattleKnobId";

  // Creates a command with the fields that all commands have: the battle and the sender.
  static engine::Json createCommand(const SimContextKnob& knob, std::string_view name);
  // Creates a command without the sender's player index, which spectators lack.
  static engine::Json CreateReport(const SimContextKnob& knob, std::string_view name);

  // Sets `payload` to what the server will send back as a confirmation.
  static engine::Json GetTapInputData(const SimContextKnob& knob, int deployBarIndex, const Vec3& position,
                                      int playerIdx, int frame, engine::Json& payload);
  static engine::Json GetDebugDeployData(const SimContextKnob& knob, UniqId unit, const Vec3& position, int playerIdx);
  static engine::Json GetReplacePlayerData(const SimContextKnob& knob, int playerIdx, std::uint32_t teamHash, int type,
                                           int frame);
  static engine::Json GetObserverData(const SimContextKnob& knob, int playerIdx, const std::string& faction,
                                      int emoteType);
  static engine::Json GetKillBuildingData(const SimContextKnob& knob, int playerIdx);
  static engine::Json GetEndCombatData(const SimContextKnob& knob, int playerIdx, int winType, int frame);
  static engine::Json GetDebugCrashData(const SimContextKnob& knob, int crashType);
};

}  // namespace WylCombatSim
