#pragma once

#include <algorithm>
#include <cstdint>
#include <memory>

#include "client/sdk/hub/Hub.h"
#include "client/sdk/social/AlliancesManager.h"

// What screens and rules ask about alliances.
struct AllianceUtils {
  static std::shared_ptr<Hux::Zentro::Alliance> GetLocalAlliance() {  // the player's; null without one
    const auto* alliances = Hux::Zentro::Hub::Find<Hux::Zentro::AlliancesManager>();
    return alliances ? alliances->DB.currentAlliance : nullptr;
  }
  static std::int64_t LocalAID() {  // 0 without one
    const auto alliance = GetLocalAlliance();
    return alliance ? alliance->aid.Value() : 0;
  }
  static bool IsAlly(std::int64_t uid) {  // a member of the same alliance
    const auto alliance = GetLocalAlliance();
    return alliance && std::ranges::any_of(alliance->members, [&](const auto& each) { return each.uid.Value() == uid; });
  }
};
