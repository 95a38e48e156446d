#pragma once

#include "client/startup/IStartFrag.h"

namespace WylApp {

// Starts the platform's games service, with which players sign in. Where there is none, they go without; where it is too
// old, they are asked to bring it up to date.
class StartFrag_InitGooglePlayGames : public IStartFrag {
 public:
  void StartFrag_Init(StartupSequencer& cogStartSeq) override;
  bool StartFrag_UpdateUntilDone(StartupSequencer& cogStartSeq, float dt) override;
  void StartFrag_Exit(StartupSequencer& cogStartSeq) override;

 private:
  static constexpr float POLL_INTERVAL_SECONDS = 2;
  enum class State { Ready, Outdated, Missing };

  State CheckServices();
  State CheckGames();
  State AskForUpdate(const char* package);

  float m_invokeDelay = 0;  // seconds until the next check
  bool m_updating = false;  // the player is asked for an update
};

}  // namespace WylApp
