#include "client/social/AllianceUtils.h"

#include <algorithm>

#include "client/fx/FloatingTextManager.h"
#include "client/rules/data/AllianceRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/social/AlliancesManager.h"
#include "client/session/FeatureKillManager.h"

using Hux::Zentro::Alliance;
using Hux::Zentro::AllianceMember;

std::shared_ptr<Alliance> AllianceUtils::GetLocalAlliance() {
  const auto* alliances = Hux::Zentro::Hub::Find<Hux::Zentro::AlliancesManager>();
  return alliances ? alliances->DB.currentAlliance : nullptr;
}

std::int64_t AllianceUtils::LocalAID() {
  const auto alliance = GetLocalAlliance();
  return alliance ? alliance->aid.Value() : 0;
}

void AllianceUtils::RequestTimerHelp(std::string_view, std::string_view, std::string_view, std::string_view,
                                     std::int32_t, std::int32_t) {
  FeatureKillManager::DisabledUI();
}

const AllianceMember* AllianceUtils::GetMember(const Alliance& alliance, std::int64_t uid) {
  const auto found = std::ranges::find(alliance.members, Hux::Zentro::Id(uid), &AllianceMember::uid);
  return found == alliance.members.end() || uid == 0 ? nullptr : &*found;
}

bool AllianceUtils::IsAlly(std::int64_t uid) {
  const auto alliance = GetLocalAlliance();
  return alliance && GetMember(*alliance, uid);
}

const AllianceConfig* AllianceUtils::GetAllianceConfig(const Alliance& alliance) {
  const WorldRulesFacade& rules = WorldRulesFacade::Instance();
  return rules.worldRules->AllianceConfig.empty() ? nullptr : rules.GetAllianceConfigForXP(alliance.xp);
}

bool AllianceUtils::CanClaimElderspire(const Alliance& alliance) {
  const AllianceConfig* config = GetAllianceConfig(alliance);
  const AllianceMember* member = alliance.GetLocalMember();
  return config && config->numElderspires > 0 && member &&
         std::ranges::find(member->entitlements, "elderspire") != member->entitlements.end();
}

void AllianceUtils::ShareCombat(const CombatLogData&) {
  FloatingTextManager::SpawnTextUI(LocalAID() > 0 ? "ID_UI_AVAILABLE_SOON" : "ID_NEED_ALLIANCE_TO_SHARE_COMBAT");
}
