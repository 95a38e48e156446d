/*
 * Lays out the debug output as one block of fixed size without pointers. Lists have a fixed
 * capacity and a count that tells how much of it is in use. FrameCheckOff markers between the
 * parts show where two sides start to disagree on the layout, and the assertions at the end stop
 * the build if a size or a checked offset changes.
 */
#pragma once

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <string_view>

#include "client/core/simulation/FrameRecord.h"

// Debug data that a simulation library may return for each step, in addition to the frame. Its sizes and offsets are
// part of the interface, too.

namespace WylCombatSim {

struct SimDebugLine {
  static constexpr int VEC_SIZE = 3;

  float posStart[VEC_SIZE] = {}, posEnd[VEC_SIZE] = {}, color[VEC_SIZE] = {};
};

// Four 32-bit integers and 250 lines of 36 bytes: 16 + 9000 = 9016 bytes.
struct SimDebugDraw {
  static constexpr int MAX_DEBUG_LINES = 250;

  std::int32_t m_numDebugLines = 0;
  std::int32_t m_enabled = 0;
  std::int32_t m_enablePathDraw = 0;
  std::int32_t m_enableDamageDraw = 0;
  SimDebugLine m_simDebugLines[MAX_DEBUG_LINES];
};

struct SimDebugRoutineData {
  static constexpr int TEXT_SIZE = 10;

  std::uint32_t uid = 0;
  std::int32_t status = 0;
  // Two bytes of padding follow, which makes 20 bytes per entry and 16 + 100 * 20 = 2016 for
  // SimDebugData.
  char textData[TEXT_SIZE] = {};
};

// Trace of an entity's behavior tree.
struct SimDebugData {
  static constexpr int MAX_ROUTINE_DATA = 100;

  std::int32_t m_numRoutineData = 0;
  std::int32_t m_enabled = 0;
  std::uint64_t m_btDebugEntityId = 0;
  SimDebugRoutineData m_routineData[MAX_ROUTINE_DATA];
};

struct DebugNotableEventsInfo {
  static constexpr int BUF_SIZE = 2048;

  char bytEventLogBuffer[BUF_SIZE] = {};
  std::int32_t numEventLogBytesUsed = 0;  // including the terminating null

  std::string_view GetEventLog() const {
    // Clamping first keeps the view inside the buffer: 6 bytes used give 5 characters, 0 or less
    // gives an empty view, and 5000 gives 2047.
    return {bytEventLogBuffer, static_cast<std::size_t>(std::clamp(numEventLogBytesUsed, 1, BUF_SIZE) - 1)};
  }
};

struct FrameDebugDiagnostics {  // in microseconds
  float tymTickOverallMicros = 0, tymPopulateReadMicros = 0, tymPopulateWriteMicros = 0, tymSketchingMicros = 0;
};

struct SimLogicStructDebug {
  SimDebugDraw simDebugDraw;
  SimDebugData simDebugData;
  FrameCheckOff CKPT_check_25;
  DebugNotableEventsInfo notableEventsInfo;
  FrameCheckOff CKPT_check_50;
  FrameCheckOff CKPT_check_75;
  FrameDebugDiagnostics frameDebugDiagnostics;
  FrameCheckOff CKPT_check_100;
};

static_assert(sizeof(SimDebugDraw) == 9016 && sizeof(SimDebugData) == 2016 && sizeof(DebugNotableEventsInfo) == 2052);
// The events start after 9016 + 2016 + 4 bytes. The last marker ends at 13116, and the 8-byte
// alignment of the entity id rounds the size up to 13120.
static_assert(sizeof(SimLogicStructDebug) == 13120 && offsetof(SimLogicStructDebug, notableEventsInfo) == 11036 &&
              offsetof(SimLogicStructDebug, CKPT_check_100) == 13112);

}  // namespace WylCombatSim
