#pragma once

#include <algorithm>
#include <cstdint>
#include <memory>
#include <string_view>

#include "client/sdk/hub/Hub.h"
#include "client/sdk/social/AlliancesManager.h"
#include "client/session/FeatureKillManager.h"

struct AllianceConfig;
class CombatLogData;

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
  static bool CanRequestHelp() { return GetLocalAlliance() != nullptr; }
  // Asks all members to shorten a building's upgrade. They cannot be asked yet.
  static void RequestTimerHelp(std::string_view /*baseId*/, std::string_view /*entityId*/, std::string_view /*name*/,
                               std::string_view /*buildingConfigId*/, std::int32_t /*buildingLvl*/,
                               std::int32_t /*maxHelps*/) {
    FeatureKillManager::DisabledUI();
  }
  static const Hux::Zentro::AllianceMember* GetMember(const Hux::Zentro::Alliance& alliance, std::int64_t uid) {
    const auto found = std::ranges::find(alliance.members, Hux::Zentro::Id(uid), &Hux::Zentro::AllianceMember::uid);
    return found == alliance.members.end() || uid == 0 ? nullptr : &*found;  // null when he is none
  }
  static const AllianceConfig* GetAllianceConfig(const Hux::Zentro::Alliance& alliance);  // its level; null without rules
  static bool CanClaimElderspire(const Hux::Zentro::Alliance& alliance);  // the player may claim homes for it, or give them up
  static void ShareCombat(const CombatLogData& battle);  // with all members, who cannot see it yet
  static bool IsAlly(std::int64_t uid) {  // a member of the same alliance
    const auto alliance = GetLocalAlliance();
    return alliance && GetMember(*alliance, uid);
  }
};
