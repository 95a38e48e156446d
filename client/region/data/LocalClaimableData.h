#pragma once

#include <cstdint>
#include <string>

enum class LocalClaimableType { Stat, Bonus, Unknown };

// A daily goal or bonus: one line of the list in which the player claims rewards.
struct LocalClaimableData {
  LocalClaimableType type = LocalClaimableType::Stat;
  std::string id{};
  std::string statId{};  // the statistic that the goal counts
  float progress = 0;    // in percent
  std::int32_t value = 0, valueMax = 0;
  std::string goToToken{};  // destination of the goal's button
  bool canClaim = false, claimed = false;
  std::int32_t uiPriority = 0;
  bool optional = false;
};
