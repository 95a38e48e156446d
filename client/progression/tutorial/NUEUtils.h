#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/world/data/ClientContinentContext.h"
#include "client/world/data/WorldManager.h"

struct NUEData;

// How far the player has come in the tutorial.
struct NUEUtils {
  // Whether he has left the island on which it begins.
  static bool IsNUEIslandComplete(const ClientContinentContext* context) {
    return context && !context->continent().IsInstancedMap();
  }
  static bool IsNUEIslandComplete() { return IsNUEIslandComplete(WorldManager::PrimaryContinentContext().get()); }
  static bool IsUnfindableNUEItem(std::string_view itemId);  // that nobody gets before

  // ---- The player's record goes on. A module without a row is not begun.
  static void StartModuleClientOnly(NUEData& progress, const std::string& moduleId);
  // Answers the next step. The module ends with its last one, or where `setModuleComplete`.
  static std::string SetStepComplete(NUEData& progress, const std::string& moduleId, std::string_view stepId,
                                     bool setModuleComplete);

  // Whether all that a row of the rules names holds, such as "OnNUEIsland". Nothing is asked of him yet.
  static bool HasStatusRequirements(const std::vector<std::string>& /*requiredStatus*/) { return true; }

  static bool IsNUEOnRails() { return now.isOnRails; }       // whether it tells him each step
  static bool IsNUEInWorldFreePan() { return now.isInWorldFreePan; }  // he may look around the map, and no more
  static bool WantsHiddenHomeBase() { return now.hidesHomeBase; }    // it is on its way to another place
  static bool WantsEventsHUDButton() { return true; }
  static bool CanAskForHelp() { return true; }
  static bool CanCollectGacha() { return true; }  // whether he may leave what he has won
  static bool WantsGachaUnlockDisplay() { return now.wantsGachaUnlockDisplay; }  // all that he wins is said to be free
  static bool WantsCloseButtonAsBack() { return now.wantsCloseButtonAsBack; }  // of the window of a unit

  // ---- What it wants to explain before the player does it for the first time
  static bool WantsFirstPatrolContextual() { return now.wantsFirstPatrol; }
  static bool WantsFirstHunterUnlockContextual() { return now.wantsHunterUnlock; }
  static bool WantsFirstGathererUnlockContextual() { return now.wantsGathererUnlock; }
  static bool WantsMarchUnlockContextual() { return now.wantsMarchUnlock; }
  static bool WantsMarchRentalContextual() { return now.wantsMarchRental; }
  static bool WantsRenameContextual() { return now.wantsRename; }  // he has no name of his own yet
  struct AttackLock {
    std::string moduleId, errorMessage;
  };
  // Why the player may not attack that kind of target yet; absent: he may.
  static std::optional<AttackLock> HandleAttackNUEWMObject(std::string_view /*configId*/) { return now.attackLock; }

  // All of this as long as the tutorial has no steps of its own.
  struct Answers {
    bool isOnRails = false, isInWorldFreePan = false, hidesHomeBase = false;
    bool wantsCloseButtonAsBack = false, wantsGachaUnlockDisplay = false;
    bool wantsFirstPatrol = false, wantsHunterUnlock = false, wantsGathererUnlock = false;
    bool wantsMarchUnlock = false, wantsMarchRental = false, wantsRename = false;
    std::optional<AttackLock> attackLock;
  };
  static Answers now;
};
