#pragma once

#include "client/startup/IStartFrag.h"

namespace WylApp {

// Starts the platform's games service, with which players can sign in. If the service is missing, they play without it;
// if it is outdated, they are asked to update it.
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
  bool m_updating = false;  // the player has been asked to update the service
};

}  // namespace WylApp
