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

// What a change to that mode may carry: nothing yet, and the scenes that are to go with it.
struct NUEChooseFactionModeData {};
struct NUEChooseFactionModeTransition {
  std::vector<std::string> ScenesToUnload;
};

// The first mode of a new player. He chooses a faction, or sees its first film if he has chosen already; meanwhile the
// scenes of his town are loaded, and his continent is prepared.
class NUEChooseFactionMode : public GameMode, public InputListening {
 public:
  static void GoHome();  // he has seen enough: black comes, and his town as soon as it is there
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
  void ShowChoice();
  void PrepareTown();
  void WatchFilms();
  void OnTap(engine::Vector2);

  std::vector<std::string> m_loadedScenes;  // in order
  std::unique_ptr<AudioMusic> m_audioMusic;
  float percentProgress = 0;  // of the loading bar
  PrepareContinentContextWorker prepareContinentWorker;
  WorldManager* worldManager = nullptr;
  engine::Ref<WylApp::CinematicTracks> m_greeting;
  bool m_isTownThere = false;                   // and the continent is known
  static inline std::optional<float> m_homeAt;  // when the screen is black
};

}  // namespace WylGameplay
