/*
 * Sets up the figures and props around the herald according to what the player has unlocked, and
 * keeps references to them for the cinematics. OnStart either works on figures that were assigned
 * beforehand or looks the Kovant objects up by name in the world. Parts that are not found stay
 * empty, so the helpers check a part before they touch its animator.
 */
#include "client/region/celebrations/ChallengerUnlockCelebrationController.h"

#include "client/core/runtime/Util.h"
#include "client/region/RegionManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "engine/scene/World.h"

namespace Wyl::UI::Region::Components {

REGISTER_CLASS(ChallengerUnlockCelebrationController, engine::Component);

namespace Util = Hux::Util;
using Part = ChallengerUnlockCelebrationController::Part;

// Inactive children are searched too, so a hidden figure also gets its flag.
static void SetFlag(const Part& part, const char* flag) {
  if (auto* animator = part ? part->GetInChildren<engine::Animator>(engine::Inactive::Included) : nullptr) {
    animator->SetBool(flag, /*value=*/true);
  }
}

ChallengerUnlockCelebrationController* ChallengerUnlockCelebrationController::Find() {
  const RegionManager* region = RegionManager::Instance();
  return region ? region->ChallengerUnlockCelebrationController() : nullptr;
}

void ChallengerUnlockCelebrationController::OnStart() {
  if (!LocalPlayerUtils::HasBase()) return;  // previewed outside the game
  // An assigned warriorPrefab selects the variant with three figures; without it, the Kovant
  // objects are used.
  if (warriorPrefab) {
    const bool isUnlocked = LocalPlayerUtils::IsUnlocked("challenges");
    for (const Part& figure : {warriorPrefab, gathererPrefab, hunterPrefab}) {
      if (isUnlocked) {
        figure->SetActive(false);
      } else {
        SetFlag(figure, "Locked");
      }
    }
    return;
  }
  // Runs before the check for the unlock, because KovantChallengerUnlockCinematic_01 binds these
  // parts to its tracks and needs them whether or not challenges are unlocked.
  FindKovantParts();
  if (!LocalPlayerUtils::IsUnlocked("challengesKovant")) return;
  SetFlag(challengeBuildingSkin, "Unlocked");
  SetFlag(holoSurround, "Unlocked");
  if (holoMiningCard) holoMiningCard->SetActive(true);
}

// The building skin is searched in the whole world, the other parts below ChallengeGiverObjects.
// If that object is missing, the skin may still be set while the others stay as they were.
void ChallengerUnlockCelebrationController::FindKovantParts() {
  const engine::World& world = engine::World::Instance();
  challengeBuildingSkin = world.Find("bld_kovant_challengeGiver_01_skn");
  engine::SceneObject* objects = world.Find("ChallengeGiverObjects");
  if (!objects) return;
  holoResearch = Util::GetObjectExactMatch(objects, "Holo_Research");
  holoMining = Util::GetObjectExactMatch(objects, "Holo_Mining");
  holoMiningCard = Util::GetObjectExactMatch(objects, "Mining_Card");
  holoMilitary = Util::GetObjectExactMatch(objects, "Holo_Military");
  holoSurround = Util::GetObjectExactMatch(objects, "Holo_Surround");
  engineerPrefab = Util::GetObjectExactMatch(objects, "Engineer");
  glowRing3 = Util::GetObjectExactMatch(objects, "GlowRing (3)");
  glowRing7 = Util::GetObjectExactMatch(objects, "GlowRing (7)");
  glowRing4 = Util::GetObjectExactMatch(objects, "GlowRing (4)");
  glowRing8 = Util::GetObjectExactMatch(objects, "GlowRing (8)");
}

// Works on all three holograms or on none: if one is missing, the others keep their state.
void ChallengerUnlockCelebrationController::DisableAllHolograms() {
  if (!holoMilitary || !holoMining || !holoResearch) return;
  for (const Part& hologram : {holoMilitary, holoMining, holoResearch}) hologram->SetActive(false);
}

static void Control(const Part& figure, const engine::Held<engine::AnimatorController>& controller) {
  if (auto* animator = figure ? figure->GetInChildren<engine::Animator>(engine::Inactive::Included) : nullptr) {
    animator->SetController(controller);
  }
}

// An empty controller detaches the current one; AssignEngineerAnimController puts the configured
// one back.
void ChallengerUnlockCelebrationController::RemoveEngineerAnimController() { Control(engineerPrefab, {}); }
void ChallengerUnlockCelebrationController::AssignEngineerAnimController() {
  Control(engineerPrefab, engineerAnimatorController);
}

}  // namespace Wyl::UI::Region::Components
