#pragma once

#include <string>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/region/celebrations/UnlockCelebration.h"
#include "client/region/life/VillagerNav.h"
#include "engine/scene/SceneObject.h"

namespace Wyl::UI::Region::Components {

// The commons of the Tehlani opens: three of them light a fire before it. Other towns come to the end at once.
class StrongholdUnlockCelebrationController : public UnlockCelebration {
 public:
  using CelebrationHasFinishedDelegate = Hux::Action<>;

  StrongholdUnlockCelebrationController();

  engine::Ref<engine::SceneObject> prefabsParent;  // of all that is there from then on
  std::vector<engine::Ref<VillagerNav>> villagers;  // the first one has the torch
  engine::Ref<engine::SceneObject> vfxFireStart;

  // The callback comes once, at the height of the feast or when it ends before.
  void StartCelebration(const std::string& focusKey, const CelebrationHasFinishedDelegate& finishedCallback);

  static void describe(auto& type) {
    using Controller = StrongholdUnlockCelebrationController;
    Fields<&Controller::prefabsParent, &Controller::villagers, &Controller::vfxFireStart>(type);
  }

 protected:
  void OnStart() override;
  void OnSkip() override { Skip({this, &StrongholdUnlockCelebrationController::End}); }
  void End() override;

 private:
  void Pose(const std::string& state);
  engine::Routine Celebrate();

  CelebrationHasFinishedDelegate celebrationFinishedCallback;
};

}  // namespace Wyl::UI::Region::Components
