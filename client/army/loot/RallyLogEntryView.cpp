/*
 * Draws one rally of the player's log in two steps. Render binds texts, badges and visibility to
 * the widget from the log entry, and UpdateFromProps then fills the two grids with items, since
 * these are real components that can only be reached once the tree exists. The view also depends
 * on the alliance store, from which it takes the enemy's name.
 */
#include "client/army/loot/RallyLogEntryView.h"

#include <fmt/format.h>

#include "client/core/text/Localizer.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/social/alliance/AllianceBadgeView.h"
#include "client/social/AllianceUtils.h"
#include "client/social/chat/ChatUtils.h"
#include "client/ui/items/RewardIcon.h"

using Hux::Localizer;
using ReactiveViewLayer::ElementPtr;

// Returns the text for the health that the commander got back; empty if none.
static std::string HealthBackText(const std::string& healthBackId) {
  // An id without an entry gives null, which leads to an empty text just like a refund of 1 or
  // more.
  const auto* healthBack =
      BalanceDataFacade::Instance().Section(&BalanceData::commanderHealing).GetHealthBackData(healthBackId);
  if (!healthBack || healthBack->HealthRefund >= 1) return {};
  // A HealthRefund of 0.75 is shown as 25. The format {:g} drops trailing zeros and keeps a
  // fraction such as 12.5.
  return Localizer::Substitute("ID_LOG_HEALTH_BACK", "healthBack",
                               fmt::format("{:g}", (1 - healthBack->HealthRefund) * 100));
}

ElementPtr RallyLogEntryView::Render() {
  const RallyLogData& entry = *props->logEntry;
  const std::string enemy = AllianceStore::Instance().GetAllianceName(entry.enemyAid),
                    health = HealthBackText(entry.healthBackId);
  auto root = GetComponentRoot();
  root->Add(Bind("Timestamp", GOP().SetLabelText(ChatUtils::GetRelativeTimestamp(entry.addedTime))));
  root->Add(Bind("ResultLbl", GOP().SetLabelText(entry.won ? "ID_UI_LOG_RALLY_VICTORY" : "ID_UI_LOG_RALLY_DEFEAT")));
  // The name is empty as long as the store doesn't know the alliance; the title then stays blank
  // instead of showing "VS" with nobody after it.
  root->Add(Bind("Title", GOP().SetLabelText(enemy.empty() ? "" : Localizer::GetString("ID_VS") + " " + enemy)));
  root->Add(
      Bind("TopLabel", GOP().SetLabelText(Localizer::GetString("ID_UI_LOG_LOCATION") + entry.location.ToString())));
  // An id of 0 means no alliance: the icon isn't rendered and gets no badge.
  const auto addBadge = [&](const char* name, std::int64_t aid) {
    auto icon = root->Add(Bind(name, GOP().SetIsRendering(aid != 0)));
    if (aid != 0) icon->Add(AllianceBadgeView::Element({.aid = aid}));
  };
  addBadge("Icon1Texture", AllianceUtils::LocalAID());
  addBadge("Icon2Texture", entry.enemyAid);
  for (const char* level : {"Icon1Lbl", "Icon2Lbl"}) root->Add(Bind(level, GOP().SetActive(false)));
  root->Add(Bind("Icon1HealthLbl", GOP().SetActive(!health.empty()).SetLabelText(health)));
  root->Add(Bind("RewardLbl", GOP().SetActive(!entry.rewards.empty())));
  root->Add(Bind("LootLbl", GOP().SetActive(!entry.lost.empty()).SetLabelText("ID_UI_LOG_RESOURCES_LOST")));
  // Both grids are bound without content under the names that the view's child references use.
  root->Add(Bind("RewardGrid"));
  root->Add(Bind("LootGrid"));
  root->Add(Bind("ClaimButton", GOP().SetActive(false)));  // nothing is left to claim
  return root;
}

// Runs after mounting and after each update. A grid whose reference isn't set is skipped.
void RallyLogEntryView::UpdateFromProps() {
  if (rewardsGrid) RewardIcon::Fill(*rewardsGrid, props->logEntry->rewards);
  if (lootGrid) RewardIcon::Fill(*lootGrid, props->logEntry->lost);
}
