#pragma once

#include <cstdint>
#include <string>

// Action: a battle that everybody may want to watch has begun.
struct LumoraTVEvent {
  struct Player {
    std::string Name;
    std::string ATag;  // tag of the player's alliance
    std::int64_t Uid = 0;
  };

  std::string battleKnob;  // id of the battle
  Player player1, player2;
};
