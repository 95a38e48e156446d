#pragma once

#include "engine/anim/Animator.h"
#include "engine/scene/SceneObject.h"

namespace Wyl::UI::Region::Components {

// The figures and props around the herald, who gives challenges. They look different while challenges are locked, and
// cinematics animate them.
class ChallengerUnlockCelebrationController : public engine::Component {
 public:
  using Part = engine::Ref<engine::SceneObject>;

  static ChallengerUnlockCelebrationController* Find();  // null outside the town

  // ---- Tehlani: figures that wait for challenges
  Part warriorPrefab, gathererPrefab, hunterPrefab;

  // ---- Kovant: objects that are looked up in the town
  Part holoResearch, holoMining, holoMiningCard, holoMilitary, holoSurround, engineerPrefab, challengeBuildingSkin;
  Part glowRing3, glowRing7, glowRing4, glowRing8;
  engine::Held<engine::AnimatorController> engineerAnimatorController;

  void DisableAllHolograms();
  void RemoveEngineerAnimController();  // lets a cinematic animate the engineer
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
