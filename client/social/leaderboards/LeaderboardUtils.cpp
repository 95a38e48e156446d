/*
 * Looks up the icon of a statistic, and opens the leaderboard overview once a chain of
 * availability checks has passed.
 */
#include "client/social/leaderboards/LeaderboardUtils.h"

#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/sdk/events/LeaderboardS3Manager.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/leaderboards/LBOverviewPopup.h"

std::string LeaderboardUtils::SpriteOf(std::string_view stat) {
  const auto& rules = RulesFacade::Instance().rules;
  const DisplayableResource* good = rules ? rules->DisplayableResources.Find(stat) : nullptr;
  // The sprite depends on the player's faction. Callers test for "" to leave the icon out.
  return good ? good->SkinnedSpriteName(LocalPlayerUtils::Faction()) : "";
}

void LeaderboardUtils::OpenLeaderboardPopup() {
  const auto* boards = Hux::Zentro::Hub::Find<Hux::Zentro::LeaderboardS3Manager>();
  // These conditions fail silently. The kill switch is tested last, so DisabledUI appears only to
  // players who could otherwise open the popup.
  if (!boards || boards->Leaderboards().empty() || !NUEUtils::IsNUEIslandComplete()) return;
  if (!FeatureBlockerManager::Instance().IsElementEnabled(GameElement::LEADERBOARD)) return;
  if (!FeatureKillManager::IsFeatureActive(FeatureKillManager::LEADERBOARDS_V2))
    return FeatureKillManager::DisabledUI();
  LBOverviewPopup::Open();
}
