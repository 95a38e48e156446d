#pragma once

#include <string>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/region/celebrations/UnlockCelebration.h"
#include "client/region/life/VillagerNav.h"
#include "engine/scene/SceneObject.h"

namespace Wyl::UI::Region::Components {

// Celebrates the opening of the commons. In towns of the Tehlani, three villagers first light a fire in front of it.
class StrongholdUnlockCelebrationController : public UnlockCelebration {
 public:
  using CelebrationHasFinishedDelegate = Hux::Action<>;

  StrongholdUnlockCelebrationController();

  engine::Ref<engine::SceneObject> prefabsParent;   // parent of everything that appears with the opening
  std::vector<engine::Ref<VillagerNav>> villagers;  // the first one has the torch
  engine::Ref<engine::SceneObject> vfxFireStart;    // the bonfire; for the Kovant, an empty object in its place

  // Calls `finishedCallback` once: at the climax, or when the celebration ends early.
  void StartCelebration(const std::string& focusKey, const CelebrationHasFinishedDelegate& finishedCallback);

  static void describe(auto& type) {
    using Controller = StrongholdUnlockCelebrationController;
    Fields<&Controller::prefabsParent, &Controller::villagers, &Controller::vfxFireStart>(type);
  }

 protected:
  void OnStart() override;
  void OnSkip() override;
  void End() override;

 private:
  void Pose(const std::string& state);
  void ShowVillagers(bool isShown);
  engine::Routine Celebrate();

  CelebrationHasFinishedDelegate celebrationFinishedCallback;
};

}  // namespace Wyl::UI::Region::Components
