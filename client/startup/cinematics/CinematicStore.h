#pragma once

#include <string>

#include "client/ui/view/Store.h"

namespace WylApp {

// Dispatched when a cinematic begins and ends, by whatever shows it: a scene of its own, the intro movie or a
// celebration.
struct CinematicStarted {
  std::string cinematicName;
};
struct CinematicEnded {
  std::string cinematicName;
};
struct SkipCinematic {};  // the player skips the cinematic; whatever shows it has to end it
struct ResetCinematicData {};
struct MovieFinished {  // the movie on the way from the first island to the continent has ended
  std::string movieName;
};
struct SelectedFaction {};  // the player has joined a faction

struct CinematicState {
  std::string cinematicName;  // the cinematic that last began or ended; "" after a skip
  bool isPlaying = false;
  bool shouldSkip = false;  // the player has skipped the cinematic; reset when one begins or ends
};

class CinematicStore : public ReactiveViewLayer::Store<CinematicStore, CinematicState> {
 public:
  CinematicStore();

  static std::string CinematicName() { return Instance().GetState()->cinematicName; }
  static bool IsPlaying() { return Instance().GetState()->isPlaying; }
  static bool ShouldSkip() { return Instance().GetState()->shouldSkip; }

 private:
  void OnStarted(const CinematicStarted& action) {
    SetState({.cinematicName = action.cinematicName, .isPlaying = true});
  }
  void OnEnded(const CinematicEnded& action);
  void OnSkip(const SkipCinematic&) { SetState({.cinematicName = "", .shouldSkip = true}); }
  void OnReset(const ResetCinematicData&) { SetState({}); }
};

}  // namespace WylApp
