#pragma once

#include <string>
#include <string_view>

#include "engine/scene/Component.h"

// A short film in the town itself. While it plays there is no HUD, the player can skip it, and no screen opens by itself.
// Whatever comes in between, all of that ends once.
class UnlockCelebration : public engine::Component {
 public:
  bool IsPlaying() const { return isPlaying_; }

 protected:
  explicit UnlockCelebration(std::string_view cinematicName) : name_(cinematicName) {}

  // Nothing of it ends where it begins anew. `focusKey`: of the look that the quests' camera has taken at somebody, which
  // ends with the celebration.
  void Begin(const std::string& focusKey);
  void EndFilm();      // a screen may follow, which belongs to it
  virtual void End();  // the player has his town again
  // The film ends in black, and `finale` comes there.
  void Skip(engine::Action<> finale);
  virtual void OnSkip() = 0;  // the player has seen enough

  void OnDestroy() override { End(); }

  engine::RoutineHandle film_;

 private:
  void CheckIfShouldSkipCinematic();

  const std::string name_;
  bool isPlaying_ = false, isFilm_ = false;
  int finishAnimationId = 0;
  std::string focusKey_;
};
