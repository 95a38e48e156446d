#pragma once

#include <cstdint>
#include <span>
#include <string>

#include "client/combat/sim/EntryPoint.h"
#include "client/kernel/TypedIds.h"
#include "client/kernel/WylLogger.h"

namespace SimBridge {

// Starts the simulation library, creates its contexts, and gets previews of deploys from it.
class SimChassisBridge {
 public:
  static constexpr const char* HASH_TEST_STRING = "TheQuickBrownFoxJumps";

  SIM_ENTRY_POINT(LibraryChassisGetAiLibVer);
  SIM_ENTRY_POINT(LibraryChassisStartup);
  SIM_ENTRY_POINT(LibraryChassisShutdown);
  SIM_ENTRY_POINT(LibraryChassis_PROF_BorderCross);
  SIM_ENTRY_POINT(LibraryChassis_DIAG_VerifyHashing);
  SIM_ENTRY_POINT(LibraryChassis_DIAG_VerifyLogicFrameSizes);
  SIM_ENTRY_POINT(LibrarySimContextSpinUp);
  SIM_ENTRY_POINT(LibrarySimContextSpinDown);
  SIM_ENTRY_POINT(LibrarySimGetDeployPreview);
  SIM_ENTRY_POINT(LibrarySimGetDeployThreats);
  SIM_ENTRY_POINT(LibrarySimSetShowCoverPotential);
  SIM_ENTRY_POINT(LibrarySimKillBuilding);

  void LibChassisStartup(const std::string& pathBootConfigs, const std::string& jsonStartupParams);
  void LibChassisShutdown() { LibraryChassisShutdown(); }

  Wyl::CCDT::SimContextId LibChassisSimContextSpinUp(enSimContextTypes contextType) {
    return LibrarySimContextSpinUp(contextType, nullptr, nullptr);
  }
  void LibChassisSimContextSpinDown(Wyl::CCDT::SimContextId ctx) { LibrarySimContextSpinDown(ctx); }

  // Fills in where the units of a card would stand, one position for each, and which of them would have cover.
  // `fixedDeployPos` is where the card would actually land. The simulation must not run a step at the same time.
  bool LibSimGetDeployPreview(Wyl::CCDT::SimContextId ctx, std::span<Vec3> positions, std::span<std::int32_t> willCover,
                              Vec3& fixedDeployPos, const Vec3& deployPos, int deployBarIndex, int playerIdx);
  // Fills in the enemies that could hit units deployed at `deployPos`, and returns their number.
  int LibSimGetDeployThreats(Wyl::CCDT::SimContextId ctx, std::span<std::uint64_t> threatIds, const Vec3& deployPos,
                             int deployBarIndex, int playerIdx);
  void LibSimSetShowCoverPotential(Wyl::CCDT::SimContextId ctx, int deployBarIndex, int playerIdx, bool show) {
    LibrarySimSetShowCoverPotential(ctx, deployBarIndex, playerIdx, show);
  }

  bool DEV_CheckHashAlgo();  // whether the library computes the same hashes as the client
  bool DEV_CheckFrameSizes() const { return true; }
  void DEV_ValidateConsistent() const {}

 private:
  WylCommon::WylLogger& log = WylCommon::WylLogger::GetLogger<SimChassisBridge>();
};

}  // namespace SimBridge
