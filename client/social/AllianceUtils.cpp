#include "client/social/AllianceUtils.h"

#include "client/fx/FloatingTextManager.h"
#include "client/rules/data/AllianceRows.h"
#include "client/rules/data/WorldRulesFacade.h"

const AllianceConfig* AllianceUtils::GetAllianceConfig(const Hux::Zentro::Alliance& alliance) {
  const WorldRulesFacade& rules = WorldRulesFacade::Instance();
  return rules.worldRules->AllianceConfig.empty() ? nullptr : rules.GetAllianceConfigForXP(alliance.xp);
}

bool AllianceUtils::CanClaimElderspire(const Hux::Zentro::Alliance& alliance) {
  const AllianceConfig* config = GetAllianceConfig(alliance);
  const Hux::Zentro::AllianceMember* member = alliance.GetLocalMember();
  return config && config->numElderspires > 0 && member &&
         std::ranges::find(member->entitlements, "elderspire") != member->entitlements.end();
}

void AllianceUtils::ShareCombat(const CombatLogData&) {
  FloatingTextManager::SpawnTextUI(LocalAID() > 0 ? "ID_UI_AVAILABLE_SOON" : "ID_NEED_ALLIANCE_TO_SHARE_COMBAT");
}
