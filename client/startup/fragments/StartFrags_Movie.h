#pragma once

#include <memory>

#include "client/startup/IStartFrag.h"
#include "engine/scene/Routine.h"

namespace WylApp {

// Plays the intro movie for new players, and shows the loading screen to others who are in the tutorial. Also opens the
// tutorial's HUD.
class StartFrag_MovieStartPlaying : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
  void StartFrag_Enter(StartupSequencer& cogStartSeq) override;
  bool StartFrag_UpdateUntilDone(StartupSequencer& cogStartSeq, float dt) override;

 private:
  void PlayMovie(bool force);

  engine::Routine viewInitEnumerator;
  // True while the screen fades to black before the movie. Shared, because the fade may end after a restart has
  // destroyed this fragment.
  std::shared_ptr<bool> flagAwaitingMovieStartCallbackResponse = std::make_shared<bool>(false);
  float timerDelay = 0;  // in seconds
};

// Waits until the intro movie has ended or was skipped.
class StartFrag_MovieAwaitFinish : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
  void StartFrag_Enter(StartupSequencer& cogStartSeq) override;
  void StartFrag_Exit(StartupSequencer& cogStartSeq) override;
  void StartFrag_Abort(StartupSequencer& cogStartSeq) override { StartFrag_Exit(cogStartSeq); }
  bool StartFrag_UpdateUntilDone(StartupSequencer& cogStartSeq, float dt) override;

 private:
  void ReportStart();

  bool m_fadeComplete = false;
  bool m_wasPlaying = false;
  // Whether the start of the movie must still be reported to the backend.
  std::shared_ptr<bool> m_sendNUEEvent = std::make_shared<bool>(true);
};

}  // namespace WylApp
