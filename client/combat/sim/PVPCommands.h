#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "client/core/simulation/FrameRecord.h"
#include "engine/core/Json.h"

namespace WylCombatSim {

struct SimContextKnob;

// What the local player does in a battle, as its server and its other clients understand it. All but a report throw
// while it is not known which player of the battle he is.
struct PVPCommands {
  static constexpr const char* TAGKEY_idFriendlySimKnob = "uuidBattleKnobId";

  // What every command says: in which battle, and who.
  static engine::Json createCommand(const SimContextKnob& knob, std::string_view name);
  // The same from somebody who need not play in it.
  static engine::Json CreateReport(const SimContextKnob& knob, std::string_view name);

  // `payload` is what the server will send back.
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
