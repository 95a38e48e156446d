/*
 * Feeds the item selector while a commander recovers: it shows the progress, filters the items and
 * sends the commands to use one or to pay for the rest. The remaining time is kept locally,
 * lowered as soon as an item is used, and compared with the commander's record on each update.
 * Selecting a card sets how much time it would save, and using the item then subtracts that
 * amount. The selector is asked to close when no time is left or finishing costs nothing.
 */
#include "client/army/recovery/CommanderRecoveryISDP.h"

#include <algorithm>

#include "client/army/CommanderManager.h"
#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/assets/BundleManager.h"
#include "client/core/runtime/Time.h"
#include "client/core/runtime/Util.h"
#include "client/economy/rush/LocalGameExchange.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/commands/ArmyCommands.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/ZindleManager.h"
#include "client/ui/items/ItemSelectorUtils.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/kit/UIHelper.h"
#include "client/ui/widgets/UITextureRef.h"
#include "toolkit/sprites/Sprite.h"

// Seconds are widened to 64 bits before the multiplication; in 32 bits the result would overflow
// from 2,147,484 seconds on, about 25 days.
static std::int64_t RecoveryTimeLeft(const CommanderData& commander) {
  return std::int64_t{ClientCommanderUtils::GetRecoverySecondsRemaining(commander, Hux::Time::NowMS())} * 1000;
}

// The time is read through commanderData because the parameter has already been moved from. This
// relies on commanderData being declared before m_timeLeftMS. The commander must not be null.
CommanderRecoveryISDP::CommanderRecoveryISDP(std::shared_ptr<CommanderData> commander)
    : commanderData(std::move(commander)),
      m_timeLeftMS(RecoveryTimeLeft(*commanderData)),
      m_freeSeconds(LocalGameExchange::FreeCommanderRecoveryTimeSeconds()) {}

// ---- Display

void CommanderRecoveryISDP::InitUI(engine::SceneObject& parent) {
  // Teardown removes this listener again, with the same check for a manager.
  if (auto* commanders = Hux::Zentro::Hub::Find<CommanderManager>()) {
    commanders->OnCommandersChange += {this, &CommanderRecoveryISDP::OnCommandersChange};
  }
  engine::SceneObject* header = ItemSelectorUtils::AddHeader(
      parent, BundleManager::Load("UI/StackablePopups/ItemSelectorSingleProgressCommanderHealing"));
  m_progress = header->Get<ItemSelectorSingleProgress>();
  m_progress->InitUI("ID_RECOVER_INFO_TITLE", "ID_RECOVER_INFO", {this, &CommanderRecoveryISDP::OnProgress});
  ShowCommander(*header);
}

void CommanderRecoveryISDP::ShowCommander(engine::SceneObject& header) const {
  constexpr float kBadgeScale = 0.65f;
  // Without a config the frame, name and picture stay as in the prefab, but the level badge is
  // still added.
  if (const CommanderConfig* config = WorldRulesFacade::Instance().GetCommanderConfig(commanderData->commanderId)) {
    Hux::Util::FindComponent<toolkit::Sprite>(&header, "CommanderFrame")
        ->SetSpriteName(StyleGuide::GetRarityBorderSpriteByInt(config->rarity));
    Hux::Util::FindComponent<toolkit::Label>(&header, "NameLabel")->SetText(config->FlavorName());
    Hux::Util::FindComponent<Hux::UITextureRef>(&header, "CommanderTexture")
        ->SetBaseTexturePath("Bundles/UITextures/" + config->fullSpriteName);
  }
  engine::SceneObject* badge = UIHelper::InstantiateUIChild(
      "UI/SharedComponents/UI01/LevelIndicator", Hux::Util::GetObjectExactMatch(&header, "LevelBadgeAnchor"));
  badge->SetLocalScale(engine::Vector3(kBadgeScale));
  badge->Find("Label")->Get<toolkit::Label>()->SetText(std::to_string(commanderData->level));
}

void CommanderRecoveryISDP::OnCommandersChange(const Commanders&) {
  // Records are replaced, not changed in place, so the new one is fetched by id. If the commander
  // is not found, the last known record stays in use and the pointer never becomes null.
  if (auto now = LocalPlayerUtils::GetCommanderById(commanderData->commanderId)) commanderData = std::move(now);
}

void CommanderRecoveryISDP::Teardown() {
  if (auto* commanders = Hux::Zentro::Hub::Find<CommanderManager>()) {
    commanders->OnCommandersChange -= {this, &CommanderRecoveryISDP::OnCommandersChange};
  }
  BasicISDP::Teardown();
}

// Returns false once finishing costs nothing, the same condition that closes the selector. All
// times passed on are in milliseconds, so 600 recovery seconds become 600,000.
bool CommanderRecoveryISDP::OnProgress(ItemSelectorSingleProgress::Progress& progress) {
  if (GetBuyThroughCost() < 1) return false;
  progress.Show({.left = m_timeLeftMS,
                 .skipped = m_currentAmount,
                 .total = std::int64_t{commanderData->recoverySeconds} * 1000,
                 .free = std::int64_t{m_freeSeconds} * 1000,
                 .start = commanderData->health});
  return true;
}

// ---- Called every frame

void CommanderRecoveryISDP::UpdateDataProvider() {
  // Example: with 60 seconds left, a 20-second item lowers the local time to 40. While the record
  // still says 60, the minimum stays 40, and once the record drops below that, it takes over.
  m_timeLeftMS = std::min(m_timeLeftMS, RecoveryTimeLeft(*commanderData));
}

bool CommanderRecoveryISDP::WantsParentClose() { return m_timeLeftMS <= 0 || GetBuyThroughCost() < 1; }

// ---- Items

bool CommanderRecoveryISDP::ShouldIncludeItem(const ConsumableConfigData& config) const {
  return config.Contains("boost_resupply_speed");
}

void CommanderRecoveryISDP::OnCardSelected(const Item& item) {
  // Kept for OnSelected, which subtracts it, and for the progress bar, which shows it as the
  // skipped part.
  m_currentAmount = ItemSelectorUtils::SkippedMS(item, m_timeLeftMS);
  if (m_progress) m_progress->RefreshUI();
}

std::int32_t CommanderRecoveryISDP::GetAutoSelectIndex(const Cards& cards) {
  // The free part needs no item: with 300 seconds left and 60 free, an item is sought for 240. A
  // negative index from the search becomes 0, the first card.
  const auto seconds = static_cast<float>(m_timeLeftMS / 1000 - m_freeSeconds);
  return std::max(ItemSelectorUtils::GetAutoSelectIndex2(cards, seconds), 0);
}

void CommanderRecoveryISDP::OnSelected(const Item& item, bool needsBuy) {
  ZindleManager::QueueCommand(
      std::make_shared<Zindle::Commander::UseItemOnRecoveringCommander>(*commanderData, item.id, needsBuy));
  // Lowered right away rather than when the record changes, so the bar and the next automatic
  // choice already count the item.
  m_timeLeftMS -= m_currentAmount;
}

std::int32_t CommanderRecoveryISDP::GetBuyThroughCost() { return ClientCommanderUtils::GetRushCost(*commanderData); }

void CommanderRecoveryISDP::OnBuyThrough() {
  ZindleManager::QueueCommand(std::make_shared<Zindle::Commander::FinishRecovery>(commanderData->commanderId));
  // Makes WantsParentClose true without waiting for the updated record.
  m_timeLeftMS = 0;
}
