#pragma once

#include <string>
#include <string_view>

#include "client/modes/GameMode.h"
#include "client/modes/ModeAudio.h"
#include "client/modes/ModeHud.h"
#include "client/modes/region/RegionModeInitData.h"

namespace WylGameplay {

// The mode of the home base, which players enter whenever they start the game. It may take a RegionModeInitData;
// without one it shows the player's own base. Both factions share a scene with the ground; each has its own scene with
// light and plants.
class RegionMode : public GameMode {
 public:
  static constexpr std::string_view DefaultRegionSceneId = "env_rgn_jungle_01_scn";

  static std::string_view GetRegionSceneName() { return DefaultRegionSceneId; }
  static std::string_view GetFactionSceneName();  // scene of the player's faction
  static std::string_view GetFactionSceneName(bool isKovant);
  static std::string_view GetOtherFactionSceneName();
  static std::string_view GetFactionSceneRootName();
  static RegionModeInitData GetInitData(const TransitionState& state);

  static void CameraOutro();  // moves the camera away from the town

  Result Update(float dt) override;
  void Unregister(TransitionStatePtr state) override;
  Routine Prepare(TransitionStatePtr state) override;
  Routine OnTransitioningOut(TransitionStatePtr state) override;
  Routine Cleanup(TransitionStatePtr state) override;
  Routine OnTransitioningIn(TransitionStatePtr state) override;
  void Register(TransitionStatePtr state) override;

 private:
  Routine InitViewLayer(std::string baseId);
  Routine ActivateScene(std::string sceneName, std::string rootName);
  void ProgBarDispatch();

  engine::Ref<engine::SceneObject> baseRegion;      // objects of the current visit
  engine::Ref<engine::SceneObject> leavingRegion_;  // objects of the visit that is ending
  ModeHud hud_;
  ModeAudio audio_{"RegionMode"};
  float percentProgress = 0;  // progress of the loading bar
};

}  // namespace WylGameplay
