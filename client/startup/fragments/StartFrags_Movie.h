#pragma once

#include "client/startup/IStartFrag.h"
#include "engine/scene/Routine.h"

namespace WylApp {

// Begins the film for a new player, and shows the loading screen to others whom the tutorial guides. The tutorial gets
// its place on the screen meanwhile.
class StartFrag_MovieStartPlaying : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
  void StartFrag_Enter(StartupSequencer& cogStartSeq) override;
  bool StartFrag_UpdateUntilDone(StartupSequencer& cogStartSeq, float dt) override;

 private:
  void PlayFilm(bool force);

  engine::Routine viewInitEnumerator;
  // Until the screen is black. The fade may end after the start has begun anew.
  std::shared_ptr<bool> flagAwaitingMovieStartCallbackResponse = std::make_shared<bool>(false);
  float timerDelay = 0;  // in seconds
};

// Waits for the film to end, or for the player to have seen enough.
class StartFrag_MovieAwaitFinish : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
  void StartFrag_Enter(StartupSequencer& cogStartSeq) override;
  void StartFrag_Exit(StartupSequencer& cogStartSeq) override;
  void StartFrag_Abort(StartupSequencer& cogStartSeq) override { StartFrag_Exit(cogStartSeq); }
  bool StartFrag_UpdateUntilDone(StartupSequencer& cogStartSeq, float dt) override;

 private:
  void TellOfStart();

  bool m_fadeComplete = false;
  bool m_wasPlaying = false;
  // Whether the backend has yet to hear that the film began.
  std::shared_ptr<bool> m_sendNUEEvent = std::make_shared<bool>(true);
};

}  // namespace WylApp
