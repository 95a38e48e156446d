#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/fx/AudioMusic.h"
#include "client/modes/GameMode.h"
#include "client/world/data/PrepareContinentContextWorker.h"
#include "client/world/input/InputListening.h"
#include "engine/scene/World.h"

class WorldManager;

namespace WylApp {
class CinematicTracks;
}

namespace WylGameplay {

// Data for a transition to this mode. Nothing uses it yet.
struct NUEChooseFactionModeData {};
struct NUEChooseFactionModeTransition {
  std::vector<std::string> ScenesToUnload;
};

// The first mode for new players. They choose a faction or, if they have already done so, see the first cinematic of
// this mode. Meanwhile the scenes of their town load, and their continent is prepared.
class NUEChooseFactionMode : public GameMode, public InputListening {
 public:
  static void PlayIntroCinematic(const std::string& faction);  // plays the cinematic that follows this choice
  static void GoHome();                                        // fades to black, then enters the town once it is loaded
  static void UnloadScenes(const std::vector<std::string>& scenes);

  Result Update(float dt) override;
  void Unregister(TransitionStatePtr state) override;
  Routine OnTransitioningIn(TransitionStatePtr state) override;
  Routine OnTransitioningOut(TransitionStatePtr state) override;

 private:
  using Loading = std::shared_ptr<engine::World::Loading>;

  Loading LoadScene(std::string_view name);
  void ProgBarDispatch();
  void startAudio();
  void stopAudio(std::string_view targetMode);
  void ShowFactionChoice();
  void PrepareTown();
  void WatchCinematics();
  void OnTap(engine::Vector2);

  std::vector<std::string> m_loadedScenes;  // in loading order
  std::unique_ptr<AudioMusic> m_audioMusic;
  float percentProgress = 0;  // progress of the loading bar
  PrepareContinentContextWorker prepareContinentWorker;
  WorldManager* worldManager = nullptr;
  engine::Ref<WylApp::CinematicTracks> m_cinematicTracks;  // a tap stops them
  bool m_isTownReady = false;                              // town and continent are loaded
  static inline std::optional<float> m_goHomeTime;         // time when the fade to black ends
};

}  // namespace WylGameplay
