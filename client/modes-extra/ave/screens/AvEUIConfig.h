#pragma once

#include "engine/assets/Asset.h"
#include "engine/core/Class.h"

// What follows once the player has chosen a reward.
struct AvEBuffSelectConfig {
  float FloatingTextOffset = 0.5f;  // the height of the message, as a share of the screen's
  int FloatingTextSize = 40;
  float FadeOutDelay = 0, FadeOutDuration = 0;  // seconds until the others fade, and while they do
  float CloseDelay = 0;                         // seconds from there to the end

  static void describe(auto& type) {
    Fields<&AvEBuffSelectConfig::FloatingTextOffset, &AvEBuffSelectConfig::FloatingTextSize,
           &AvEBuffSelectConfig::FadeOutDelay, &AvEBuffSelectConfig::FadeOutDuration,
           &AvEBuffSelectConfig::CloseDelay>(type);
  }
};

// How the mode looks that the members of an alliance play together.
class AvEUIConfig : public engine::Asset {
 public:
  AvEBuffSelectConfig BuffSelectConfig;
  float PostCombatRevealDelay = 0.6f;  // seconds that the player sees the map before it shows what a battle brought

  static const AvEUIConfig& Instance();

  static void describe(auto& type) { Fields<&AvEUIConfig::BuffSelectConfig, &AvEUIConfig::PostCombatRevealDelay>(type); }
};
