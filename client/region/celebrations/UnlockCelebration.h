#pragma once

#include <string>
#include <string_view>

#include "engine/scene/Component.h"

// A short cinematic in the town itself. While it plays, the HUD is hidden, no screen opens by itself, and the player
// can skip it. However it ends, all of this is undone exactly once.
class UnlockCelebration : public engine::Component {
 public:
  bool IsPlaying() const { return isPlaying_; }

 protected:
  explicit UnlockCelebration(std::string_view cinematicName) : name_(cinematicName) {}

  // If a celebration is still playing, the new one takes over from it, without giving the town back in between.
  // `focusKey`: key of the quest camera's focus, which is released when the celebration ends.
  void Begin(const std::string& focusKey);
  // Ends only the cinematic; a popup may still follow. Input may stay disabled until EnableInput is called.
  void EndCinematic();
  static void EnableInput();
  virtual void End();  // gives the town back to the player
  // Fades to black, then ends the cinematic and calls `onEnded`.
  void Skip(engine::Action<> onEnded);
  virtual void OnSkip() = 0;  // called when the player skips the cinematic

  void OnDestroy() override { End(); }

  engine::RoutineHandle cinematic_;
  int finishAnimationId = 0;  // id of the pause of the surface queue

 private:
  void CheckIfShouldSkipCinematic();

  const std::string name_;
  bool isPlaying_ = false, isCinematicPlaying_ = false;
  std::string focusKey_;
};
