#pragma once

#include <cstdint>
#include <memory>
#include <string_view>

struct AllianceConfig;
class CombatLogData;
namespace Hux::Zentro {
struct Alliance;
struct AllianceMember;
}  // namespace Hux::Zentro

// What screens and rules ask about alliances.
struct AllianceUtils {
  using Alliance = Hux::Zentro::Alliance;
  using AllianceMember = Hux::Zentro::AllianceMember;

  static std::shared_ptr<Alliance> GetLocalAlliance();  // the player's; null without one
  static std::int64_t LocalAID();                       // 0 without one
  static bool CanRequestHelp() { return GetLocalAlliance() != nullptr; }
  // Asks all members to shorten a building's upgrade. They cannot be asked yet.
  static void RequestTimerHelp(std::string_view baseId, std::string_view entityId, std::string_view name,
                               std::string_view buildingConfigId, std::int32_t buildingLvl, std::int32_t maxHelps);
  static const AllianceMember* GetMember(const Alliance& alliance, std::int64_t uid);  // null when he is none
  static const AllianceConfig* GetAllianceConfig(const Alliance& alliance);            // its level; null without rules
  static bool CanClaimElderspire(const Alliance& alliance);  // the player may claim homes for it, or give them up
  static void ShareCombat(const CombatLogData& battle);      // with all members, who cannot see it yet
  static bool IsAlly(std::int64_t uid);                      // a member of the same alliance
};
