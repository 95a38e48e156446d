#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/data/InternedString.h"
#include "client/rules/data/RedeemerObject.h"

// What a consumable item does.
struct ConsumableConfigData {
  // Values of `valueDisplay` that have their own format.
  enum class ConsumableValueDisplay { TIME, ID_GENERIC_APPLY, ID_GENERIC_PERCENT };

  static constexpr std::string_view ERROR_SHIELD_ATTACKING = "error_shield_attacking";
  static constexpr std::string_view ERROR_SHIELD_REMAINING_TIME_LARGER = "error_shield_remainingtime";
  static constexpr std::string_view ERROR_SPEEDUP_NOT_MOVING = "error_speedup_not_moving";
  static constexpr std::string_view ERROR_GOHOME_NOT_MOVING = "error_gohome_not_moving";
  static constexpr std::string_view ERROR_LEAVESOLO_NOT_HARVESTING = "error_leavesolo_not_harvesting";

  std::string id;
  InternedString typeIcon;
  InternedString methods;     // uses of the item: "march_speedup|army_go_home"
  std::int32_t duration = 0;  // in seconds
  float dataValue = 0;        // size of the effect; for items that skip time, in seconds
  InternedString valueType;
  InternedString valueDisplay;  // a ConsumableValueDisplay or a text id; "NONE": hidden; empty: plain number
  InternedString tags;
  std::vector<RedeemerObject> buffs;

  const std::vector<std::string_view>& Methods() const { return m_methods; }  // the entries of `methods`
  bool Contains(std::string_view method) const;
  bool Intersects(std::span<const std::string_view> methods) const;
  std::int64_t SkippedMS() const;                                     // how much time the item skips
  std::string_view GetMethodWithToken(std::string_view token) const;  // first that contains `token`; empty if none does

  void OnRead();
  static void describe(auto& type) {
    Fields<&ConsumableConfigData::id, &ConsumableConfigData::typeIcon, &ConsumableConfigData::methods,
           &ConsumableConfigData::duration, &ConsumableConfigData::dataValue, &ConsumableConfigData::valueType,
           &ConsumableConfigData::valueDisplay, &ConsumableConfigData::tags, &ConsumableConfigData::buffs>(type);
  }

 private:
  std::vector<std::string_view> m_methods;  // views into `methods`, whose characters are never freed
};
