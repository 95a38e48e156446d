#pragma once

#include "engine/anim/Animator.h"
#include "engine/scene/SceneObject.h"

namespace Wyl::UI::Region::Components {

// Who stands around the herald, and how it looks there: otherwise while he has nothing for the player yet. Films about
// him move them.
class ChallengerUnlockCelebrationController : public engine::Component {
 public:
  using Part = engine::Ref<engine::SceneObject>;

  // ---- Of the Tehlani: they wait for challenges
  Part warriorPrefab, gathererPrefab, hunterPrefab;

  // ---- Of the Kovant: they are found in the town
  Part holoResearch, holoMining, holoMiningCard, holoMilitary, holoSurround, engineerPrefab, challengeBuildingSkin;
  Part glowRing3, glowRing7, glowRing4, glowRing8;
  engine::Held<engine::AnimatorController> engineerAnimatorController;

  void DisableAllHolograms();
  void RemoveEngineerAnimController();  // a film moves him
  void AssignEngineerAnimController();

  static void describe(auto& type) {
    using Controller = ChallengerUnlockCelebrationController;
    Fields<&Controller::warriorPrefab, &Controller::gathererPrefab, &Controller::hunterPrefab,
           &Controller::engineerAnimatorController>(type);
  }

 protected:
  void OnStart() override;

 private:
  void FindKovantParts();
};

}  // namespace Wyl::UI::Region::Components
