#pragma once

#include <optional>
#include <string>
#include <string_view>

struct TutorialRules {
  // How a step of the tutorial leaves a commander, by its row: "cmdr_tl_sahri|0.5".
  struct Wound {
    std::string commanderId;
    float health = 0;
  };
  static std::optional<Wound> WoundOf(std::string_view stepId);
};
