#include "client/army/recovery/CommanderRecoveryISDP.h"

#include <algorithm>

#include "client/army/CommanderManager.h"
#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/assets/BundleManager.h"
#include "client/core/runtime/Time.h"
#include "client/core/runtime/Util.h"
#include "client/core/text/Localizer.h"
#include "client/economy/rush/LocalGameExchange.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/commands/ArmyCommands.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/TimeUtils.h"
#include "client/session/ZindleManager.h"
#include "client/ui/items/ItemSelectorUtils.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/kit/UIHelper.h"
#include "client/ui/widgets/UITextureRef.h"
#include "toolkit/sprites/Sprite.h"

static std::int64_t RecoveryTimeLeft(const CommanderData& commander) {
  return std::int64_t{ClientCommanderUtils::GetRecoverySecondsRemaining(commander, Hux::Time::NowMS())} * 1000;
}

static std::string ClockOfRecovery(std::int64_t duration) {
  return TimeUtils::ClockNotationForDuration(duration, false, true, true, false);
}

CommanderRecoveryISDP::CommanderRecoveryISDP(std::shared_ptr<CommanderData> commander)
    : commanderData(std::move(commander)),
      m_timeLeftMS(RecoveryTimeLeft(*commanderData)),
      m_freeSeconds(LocalGameExchange::FreeCommanderRecoveryTimeSeconds()) {}

// ---- What is seen

void CommanderRecoveryISDP::InitUI(engine::SceneObject& parent) {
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
  if (const CommanderConfig* config = WorldRulesFacade::Instance().GetCommanderConfig(commanderData->commanderId)) {
    Hux::Util::FindComponent<toolkit::Sprite>(&header, "CommanderFrame")
        ->SetSpriteName(StyleGuide::GetRarityBorderSpriteByInt(config->rarity));
    Hux::Util::FindComponent<toolkit::Label>(&header, "NameLabel")->SetText(config->FlavorName());
    Hux::Util::FindComponent<Hux::UITextureRef>(&header, "CommanderTexture")
        ->SetBaseTexturePath("Bundles/UITextures/" + config->fullSpriteName);
  }
  engine::SceneObject* badge = UIHelper::InstantiateUIChild("UI/SharedComponents/UI01/LevelIndicator",
                                                            Hux::Util::GetObjectExactMatch(&header, "LevelBadgeAnchor"));
  badge->SetLocalScale(engine::Vector3(kBadgeScale));
  badge->Find("Label")->Get<toolkit::Label>()->SetText(std::to_string(commanderData->level));
}

void CommanderRecoveryISDP::OnCommandersChange(const Commanders&) {
  if (auto now = LocalPlayerUtils::GetCommanderById(commanderData->commanderId)) commanderData = std::move(now);
}

void CommanderRecoveryISDP::Teardown() {
  if (auto* commanders = Hux::Zentro::Hub::Find<CommanderManager>()) {
    commanders->OnCommandersChange -= {this, &CommanderRecoveryISDP::OnCommandersChange};
  }
  BasicISDP::Teardown();
}

float CommanderRecoveryISDP::HealthAfter(std::int64_t timeLeftMS) const {
  const auto whole = static_cast<float>(commanderData->recoverySeconds);
  const float left = whole > 0 ? static_cast<float>(timeLeftMS) / 1000 / whole : 0;
  return commanderData->health + (1 - commanderData->health) * std::clamp(1 - left, 0.f, 1.f);
}

bool CommanderRecoveryISDP::OnProgress(ItemSelectorSingleProgress::Progress& progress) {
  if (GetBuyThroughCost() < 1) return false;
  progress.CurrentPercent = HealthAfter(m_timeLeftMS);
  progress.CurrentAmount = ClockOfRecovery(m_timeLeftMS);
  const std::int64_t freeTime = std::int64_t{m_freeSeconds} * 1000;
  if (m_currentAmount != 0) {
    const std::int64_t after = std::max<std::int64_t>(0, m_timeLeftMS - m_currentAmount);
    const bool lasts = after > freeTime;
    progress.NextPercent = lasts ? HealthAfter(after) : 1;
    progress.NextAmount = lasts       ? ClockOfRecovery(after)
                          : after > 0 ? "ID_BUILDQUEUE_ACTIVE_FREE"
                                      : "ID_COMPLETE_LOWER";
  }
  if (freeTime != 0) {
    progress.Info = Hux::Localizer::Substitute("ID_BUILD_FREE_TIME", "time", ClockOfRecovery(freeTime));
  }
  return true;
}

// ---- In each frame

void CommanderRecoveryISDP::UpdateDataProvider() {
  m_timeLeftMS = std::min(m_timeLeftMS, RecoveryTimeLeft(*commanderData));
}

bool CommanderRecoveryISDP::WantsParentClose() { return m_timeLeftMS <= 0 || GetBuyThroughCost() < 1; }

// ---- Items

bool CommanderRecoveryISDP::ShouldIncludeItem(const ConsumableConfigData& config) const {
  return config.Contains("boost_resupply_speed");
}

void CommanderRecoveryISDP::OnCardSelected(const Item& item) {
  m_currentAmount = 0;
  if (ItemSelectorUtils::IsBuyThrough(item)) {
    m_currentAmount = m_timeLeftMS;
  } else if (const auto* config = WorldRulesFacade::Instance().GetConsumableConfigData(item.id)) {
    m_currentAmount = static_cast<std::int64_t>(config->dataValue) * 1000;
  }
  if (m_progress) m_progress->RefreshUI();
}

std::int32_t CommanderRecoveryISDP::FindAutoSelectIndex(const Cards& cards) const {
  const auto seconds = static_cast<float>(m_timeLeftMS / 1000 - m_freeSeconds);
  return std::max(ItemSelectorUtils::GetAutoSelectIndex2(cards, seconds), 0);
}

std::int32_t CommanderRecoveryISDP::GetAutoSelectIndex(const Cards& cards) {
  return m_lastIndex = FindAutoSelectIndex(cards);
}

bool CommanderRecoveryISDP::WantsUpdateOfAutoSelectAfterUseButtonTapped(const Cards& cards) {
  return FindAutoSelectIndex(cards) != m_lastIndex;
}

void CommanderRecoveryISDP::OnSelected(const Item& item, bool needsBuy) {
  ZindleManager::QueueCommand(
      std::make_shared<Zindle::Commander::UseItemOnRecoveringCommander>(*commanderData, item.id, needsBuy));
  m_timeLeftMS -= m_currentAmount;
}

std::int32_t CommanderRecoveryISDP::GetBuyThroughCost() { return ClientCommanderUtils::GetRushCost(*commanderData); }

void CommanderRecoveryISDP::OnBuyThrough() {
  ZindleManager::QueueCommand(std::make_shared<Zindle::Commander::FinishRecovery>(commanderData->commanderId));
  m_timeLeftMS = 0;
}
