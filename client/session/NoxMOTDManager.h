#pragma once

#include <string>

#include "client/core/runtime/Action.h"
#include "engine/core/Value.h"

// Shows the messages of the day: once a day, and at once when the backend forces new ones.
class NoxMOTDManager {
 public:
  static NoxMOTDManager& Instance();

  // In their turn among the screens that come by themselves, and only to who has come far enough for them.
  void MaybeShowMOTD();

 private:
  NoxMOTDManager();
  void OnLoggedIn();
  void OnDisconnected(const std::string& message);
  void DisplayMOTD();
  void ShowMOTD(const engine::Value& customData, const engine::Action<>& done);

  int waiting_ = 0;  // the surface that waits for its turn
};
