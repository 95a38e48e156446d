/*
 * Draws one harvest of the log with icons, texts, and grids for rewards and lost loot. Render sets
 * texts and visibility from the log entry and the configs of its harvestable and commander, either
 * of which may be unknown. The grids are filled separately in UpdateFromProps, and
 * ShouldComponentUpdate turns down updates that leave the properties equal.
 */
#include "client/army/loot/HarvestLogEntryView.h"

#include "client/core/text/Localizer.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/session/TimeUtils.h"
#include "client/social/chat/ChatUtils.h"
#include "client/ui/items/RewardIcon.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/kit/SidebarConfig.h"
#include "client/world/map/objects/WorldTargetView.h"

using Hux::Localizer;
using ReactiveViewLayer::ElementPtr;

ElementPtr HarvestLogEntryView::Render() {
  const HarvestLogData& entry = *props->logEntry;
  const auto* harvestable = WorldRulesFacade::Instance().GetWorldHarvestableConfig(entry.harvestableId);
  const CommanderConfig* commander = WorldRulesFacade::Instance().GetCommanderConfig(entry.commanderId);
  const SidebarConfig* config = SidebarConfig::Instance();

  auto root = GetComponentRoot();
  // Without a SidebarConfig the target is drawn at scale 1.
  root->Add(Bind("Icon2"))
      ->Add(WorldTargetView::Element("Target", WorldShared::MoveTargetType::Harvestable, entry.harvestableId,
                                     config ? config->LogTargetViewScale : 1, /*isRendering=*/true));
  root->Add(Bind("ResultLbl", GOP().SetLabelText(entry.rally ? "ID_HARVESTABLE_RALLY_TITLE" : "ID_HARVEST")));
  root->Add(Bind("Timestamp", GOP().SetLabelText(ChatUtils::GetRelativeTimestamp(entry.addedTime))));
  // An unknown harvestable leaves the item name empty.
  root->Add(Bind("Title", GOP().SetLabelText(Localizer::Substitute(
                              "ID_HARVESTED_ITEM", "item", harvestable ? harvestable->FlavorName() : std::string()))));
  // For an unknown commander the portrait is not rendered and no texture path is built, as that
  // would read a null config. The level below is still shown.
  auto portrait = GOP().SetIsRendering(commander != nullptr);
  if (commander) {
    portrait.SetTexturePath(PlayerFaction::IconTexturePathForFaction(commander->faction, commander->spriteName));
  }
  root->Add(Bind("Icon1Texture", std::move(portrait)));
  root->Add(Bind("Icon1Lbl", GOP().SetLabelText(std::to_string(entry.commanderLevel))));
  // The log holds milliseconds and the formatter gets whole seconds: 90,500 becomes 90.
  root->Add(
      Bind("TopLabel", GOP().SetLabelText(Localizer::Substitute("ID_HARVESTED_DETAILS")
                                              .Param("duration", TimeUtils::ShortFormatDuration(entry.duration / 1000))
                                              .Param("location", entry.location.ToString())
                                              .Build())));
  root->Add(Bind("ClaimButton", GOP().SetActive(false)));  // nothing is left to claim
  // This label and the next are each hidden when their list is empty.
  root->Add(Bind("RewardLbl", GOP().SetActive(!entry.rewards.empty())));
  root->Add(Bind("LootLbl", GOP().SetActive(!entry.lost.empty())));
  // Both grids are only bound here; UpdateFromProps puts the icons in.
  root->Add(Bind("LootGrid"));
  root->Add(Bind("RewardGrid"));
  return root;
}

// State is ignored, so a change of state alone does not pass this check.
bool HarvestLogEntryView::ShouldComponentUpdate(const Properties& newProps, const State&) {
  return !(newProps == *props);
}

void HarvestLogEntryView::UpdateFromProps() {
  // Either grid may be unset, and is then skipped.
  if (rewardsGrid) RewardIcon::Fill(*rewardsGrid, props->logEntry->rewards);
  if (lootGrid) RewardIcon::Fill(*lootGrid, props->logEntry->lost);
}
