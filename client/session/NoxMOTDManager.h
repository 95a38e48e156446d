#pragma once

#include <string>

#include "client/core/runtime/Action.h"
#include "engine/core/Value.h"

// Shows the messages of the day: once a day, and immediately when the backend forces new ones.
class NoxMOTDManager {
 public:
  static NoxMOTDManager& Instance();

  // Queues the messages with the other screens that open by themselves, if the player has progressed far enough.
  void MaybeShowMOTD();

 private:
  NoxMOTDManager();
  void OnLoggedIn();
  void OnDisconnected(const std::string& message);
  void DisplayMOTD();
  void ShowMOTD(const engine::Value& customData, const engine::Action<>& done);

  int queuedSurfaceId_ = 0;  // id of the queued surface; 0: none
};
