#pragma once

#include <functional>
#include <string>

#include "client/startup/cinematics/CinematicStore.h"
#include "engine/scene/SceneObject.h"

namespace WylApp {

class CinematicTracks;

// Runs the cinematic of its scene, on the same object as its CinematicTracks. The cinematic begins when the game is
// ready, and ends with its clip or when the player skips it. Whatever happens, its start and its end are each announced
// exactly once. Derived classes add what goes with the cinematic:
//
//   class HarborCinematic : public CinematicController {
//     void Begin() override { director_->Disable(); }
//     void Finish() override { director_->Enable(); End(); }
//   };
//
// Tracks that must be bound before the first frame are bound in OnStart, after calling this class's OnStart.
class CinematicController : public engine::Component {
 public:
  std::string sceneName;  // scene to unload, and name in events; by default, CinematicManager::currentCinematic

 protected:
  CinematicTracks* Tracks() const;  // null if the scene has none: the cinematic ends immediately

  virtual bool IsReady() { return true; }  // called each frame until it returns true
  virtual bool CanSkip() { return true; }  // false: plays to its end even if the player skips it
  virtual void Begin() {}                  // called right before the tracks play
  virtual void Skip() { Finish(); }        // called while the tracks still play
  virtual void Finish() { End(); }

  void NotifyStarted();  // called automatically when the cinematic begins

  // Announces the end, under the cinematic's own name or another one, and unloads its scene.
  void End() { End(sceneName); }
  void End(const std::string& name);
  void NotifyEnded(const std::string& name);  // only announces the end; the scene stays loaded
  // Calls `step` after a delay, unless the scene is gone or End has been called by then.
  void After(float seconds, std::function<void()> step);

  void OnCreate() override;
  void OnStart() override;
  void OnUpdate() override;
  void OnDestroy() override;

 private:
  enum class DirectorState { Idle = 0, PrepareToPlay = 1, Playing = 2 };

  void OnEnded(const CinematicEnded& action);

  DirectorState state_ = DirectorState::Idle;
  bool hasNotifiedStart_ = false, hasNotifiedEnd_ = false, isOver_ = false;
};

}  // namespace WylApp
