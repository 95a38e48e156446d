/*
 * Fills a commander card from the rules and the player's items, and works out where it sorts.
 * Initialize stores the index and the commander first, because ShowProgress reads the commander
 * and lowers the index. Whether the commander is owned then decides between the level label and
 * the lock, and whether the icon is greyed.
 */
#include "client/army/commanders/SetCommanderListCard.h"

#include <stdexcept>

#include "client/army/commanders/CommanderUtils.h"
#include "client/core/text/Localizer.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/kit/PlayerFaction.h"

using Hux::Localizer;

REGISTER_CLASS(SetCommanderListCard, engine::Component);

void SetCommanderListCard::Initialize(std::int32_t index, const Commander& commander,
                                      const Hux::Action<const Commander&>& tapped) {
  sortIndex = index;
  config = commander;
  onCommanderCardTapped = tapped;
  const CommanderConfig* row = WorldRulesFacade::Instance().GetCommanderConfig(commander->commanderId);
  // Thrown before any widget is changed, but after the index, commander and callback are stored.
  if (!row) throw std::runtime_error("Invalid commanderId=" + commander->commanderId + " or config does not exist.");
  IconCommander->SetBaseTexturePath(PlayerFaction::IconTexturePathForFaction(row->faction, row->spriteName));
  LabelName->SetText(row->FlavorName());
  ShowProgress();

  const bool isOwned = !commander->_id.empty();
  LabelLevel->Owner().SetActive(isOwned);
  SpriteLocked->Owner().SetActive(!isOwned);
  IconCommander->SetColor(isOwned ? engine::Color(1) : engine::Color(0.5f, 0.5f, 0.5f, 1));
  if (isOwned)
    LabelLevel->SetText(Localizer::Substitute("ID_UI_COMMANDER_CARD_LEVELLABEL", "number", commander->level));
}

void SetCommanderListCard::ShowProgress() {
  const RedeemerObject* shards = CommanderUtils::GetShardCostForUnlock(config->commanderId);
  ReadyToUnlock->SetActive(false);
  ProgressBar->Owner().SetActive(shards != nullptr);
  ProgressLabel->Owner().SetActive(shards != nullptr);
  // Lower indexes sort first. A card given index 7 ends at -993 if the commander is unlocked and
  // has no shard cost, at -493 if there are enough shards, at -93 if there are some, and otherwise
  // stays at 7. The groups stay apart as long as the indexes passed in differ by less than 100.
  if (CommanderUtils::IsCommanderUnlocked(config->commanderId)) sortIndex -= 1000;
  // Without a shard cost the bar, its label and the ready mark stay hidden.
  if (!shards) return;
  const std::int64_t shardCount = LocalItemUtils::GetItemCount(shards->data);
  const std::int64_t shardsNeeded = shards->quantity;
  ProgressLabel->SetText(Localizer::Substitute(
      "ID_BASIC_RATIO", {{"number1", std::to_string(shardCount)}, {"number2", std::to_string(shardsNeeded)}}));
  // 15 shards of 20 give 0.75.
  ProgressBar->SetValue(static_cast<float>(shardCount) / static_cast<float>(shardsNeeded));
  ReadyToUnlock->SetActive(shardCount >= shardsNeeded);
  if (shardCount >= shardsNeeded) {
    sortIndex -= 500;
  } else if (shardCount > 0) {
    sortIndex -= 100;
  }
}
