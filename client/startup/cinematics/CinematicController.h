#pragma once

#include <functional>
#include <string>

#include "client/startup/cinematics/CinematicStore.h"
#include "engine/scene/SceneObject.h"

namespace WylApp {

class CinematicTracks;

// Runs the film of its scene, from beside its CinematicTracks: it begins when the game is ready, and ends with its clip
// or when the player has seen enough. Whatever happens, all hear once that it starts and once that it ends. A class of
// its own says what comes with that:
//
//   class HarborCinematic : public CinematicController {
//     void Begin() override { director_->Disable(); }
//     void Finish() override { director_->Enable(); End(); }
//   };
//
// What has to be bound before the first frame is bound in OnStart, behind that of this class.
class CinematicController : public engine::Component {
 public:
  std::string sceneName;  // under which it is told of; usually the one that was played last

 protected:
  CinematicTracks* Tracks() const;  // null for a scene that has none: its film is over at once

  virtual bool IsReady() { return true; }  // asked each frame, until it is
  virtual void Begin() {}                  // right before the tracks play
  virtual void Skip() { Finish(); }        // the tracks still play
  virtual void Finish() { End(); }

  void TellStart();  // comes by itself once it plays

  // Tells that it has ended, under its own name or another, and unloads its scene.
  void End() { End(sceneName); }
  void End(const std::string& name);
  void TellEnd(const std::string& name);  // the scene stays, for what is still to be done in it
  // Neither once the scene has gone nor behind End.
  void After(float seconds, std::function<void()> step);

  void OnCreate() override;
  void OnStart() override;
  void OnUpdate() override;
  void OnDestroy() override;

 private:
  enum class DirectorState { Idle = 0, PrepareToPlay = 1, Playing = 2 };

  void OnEnded(const CinematicEnded& action);

  DirectorState state_ = DirectorState::Idle;
  bool hasToldStart_ = false, hasToldEnd_ = false, isOver_ = false;
};

}  // namespace WylApp
