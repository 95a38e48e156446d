#pragma once

#include "client/combat/sim/EntryPoint.h"
#include "client/kernel/TypedIds.h"

namespace SimBridge {

// Deploys units in a battle's simulation. Any thread may do so, even during a step.
struct InputBridge {
  SIM_ENTRY_POINT(LibrarySimValidForDeploy);
  SIM_ENTRY_POINT(LibrarySimHandleTapInput);
  SIM_ENTRY_POINT(LibrarySimDebugDeployInput);
  SIM_ENTRY_POINT(LibrarySimEnablePreview);

  static bool LibSimValidForDeploy(Wyl::CCDT::SimContextId ctx, int playerIdx, int deployBarIndex,
                                   const Vec3& position) {
    return LibrarySimValidForDeploy(ctx, playerIdx, deployBarIndex, &position) != 0;
  }
  // Returns whether the simulation accepts the deploy, which takes effect in logic frame `deployFrame`.
  static bool LibSimHandleTapInput(Wyl::CCDT::SimContextId ctx, int deployBarIndex, const Vec3& position, int playerIdx,
                                   int deployFrame) {
    return LibrarySimHandleTapInput(ctx, deployBarIndex, &position, playerIdx, deployFrame) > 0;
  }
  // Returns whether the simulation accepts the deploy, which takes effect in logic frame `deployFrame`.
  static bool LibSimDebugDeployInput(Wyl::CCDT::SimContextId ctx, Wyl::CCDT::UniqId id, const Vec3& position, int level,
                                     int playerIdx, int deployFrame) {
    return LibrarySimDebugDeployInput(ctx, id, &position, level, playerIdx, deployFrame) > 0;
  }
  static void LibSimEnablePreview(Wyl::CCDT::SimContextId ctx, int deployBarIndex, int playerIdx, bool enable) {
    LibrarySimEnablePreview(ctx, deployBarIndex, playerIdx, enable);
  }
};

}  // namespace SimBridge
