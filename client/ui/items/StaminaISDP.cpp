/*
 * Offers items that restore the resource pve, previews the effect of the selected one and queues a
 * command to use it. OnCardSelected stores what the item would add, and OnProgress turns that into
 * the preview. The reply to the command queued by OnSelected sets the shared m_refresh flag, which
 * WantsRefresh reports. WantsParentClose compares the player's current stamina with the required
 * amount.
 */
#include "client/ui/items/StaminaISDP.h"

#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/sdk/goods/ResourcesManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/commands/PlayerCommands.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/PlayerData.h"
#include "client/session/TimeUtils.h"
#include "client/session/ZindleManager.h"
#include "client/ui/items/ItemSelectorUtils.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/window/blockers/BusyBlockerManager.h"

using Hux::Localizer;

void StaminaISDP::InitUI(engine::SceneObject& parent) {
  m_progress = ItemSelectorUtils::AddHeader<ItemSelectorSingleProgress>(parent);
  m_progress->InitUI("ID_STAMINA_INFO_TITLE", "ID_STAMINA_INFO", {this, &StaminaISDP::OnProgress});
}

bool StaminaISDP::ShouldIncludeItem(const ConsumableConfigData& config) const { return config.Contains("res_pve"); }

void StaminaISDP::OnCardSelected(const Item& item) {
  const ConsumableConfigData* config = WorldRulesFacade::Instance().GetConsumableConfigData(item.id);
  // An item without config counts as 0, which OnProgress treats as no selection.
  m_currentAmount = config ? static_cast<std::int32_t>(config->dataValue) : 0;
  if (m_progress) m_progress->RefreshUI();
}

std::int32_t StaminaISDP::GetAutoSelectIndex(const Cards& cards) {
  return ItemSelectorUtils::GetAutoSelectIndexGreatestOwnedValue(cards);
}

bool StaminaISDP::WantsParentClose() { return m_requiredAmount > 0 && LocalPlayerUtils::pve() >= m_requiredAmount; }

// Blocks touches until the last copy of the result is released.
static std::shared_ptr<void> BlockTouchesWhileHeld() {
  const auto* flag = QueltBlockerFlag::BlockingCommunication();
  Hux::BusyBlockerManager::Instance().AddBlocker(flag);
  // The stored pointer is null, but a shared_ptr with a deleter still runs it when the last owner
  // goes. The blocker is therefore removed once, whether the command got its reply or was dropped.
  return {nullptr, [flag](void*) { Hux::BusyBlockerManager::Instance().RemoveBlocker(flag); }};
}

void StaminaISDP::OnSelected(const Item& item, bool needsBuy) {
  // The command keeps touches blocked until the server has replied, or until the command is refused.
  const std::shared_ptr<void> block = needsBuy ? BlockTouchesWhileHeld() : nullptr;
  // The callback captures block and a copy of the m_refresh pointer rather than this, so it stays
  // valid after the provider is destroyed. Without a purchase block is null and touches are not
  // blocked.
  const auto onReply = [block, refresh = m_refresh] { *refresh = true; };
  ZindleManager::QueueCommand(std::make_shared<Zindle::Player::UseResourceItem>("pve", item.id, needsBuy, onReply));
}

bool StaminaISDP::OnProgress(ItemSelectorSingleProgress::Progress& progress) {
  const auto* resources = Hux::Zentro::Hub::Find<Hux::Zentro::ResourcesManager>();
  const auto* stamina = resources ? resources->Status().GetResource("pve") : nullptr;
  if (!stamina) return false;
  const std::int64_t now = Hux::Time::Now();
  const std::int64_t amount = stamina->Amount();
  const auto fraction = [&](std::int64_t part) {
    // A maximum of 0 gives an empty bar instead of a division by zero.
    return stamina->Max > 0 ? static_cast<float>(part) / static_cast<float>(stamina->Max) : 0;
  };
  // With 40 of 100 stamina and a selected item worth 25, the next amount is 65 and the bar
  // previews 0.65. Without a selection the text uses the next natural growth, while the preview
  // bar stays at 0.
  const std::int64_t nextAmount = amount + (m_currentAmount < 1 ? stamina->GetNextGrowthAmount() : m_currentAmount);
  progress.CurrentAmount = std::to_string(amount);
  progress.CurrentPercent = fraction(amount);
  progress.NextAmount = std::to_string(nextAmount);
  progress.NextPercent = m_currentAmount < 1 ? 0 : fraction(nextAmount);
  const std::int64_t nextGrowthTime = stamina->EstimateNextGrowthTime();
  const bool willGrow = nextGrowthTime > now && amount < stamina->Max;
  const auto formatTimeUntil = [now](const char* text, std::int64_t time) {
    return Localizer::Substitute(text, "time", TimeUtils::GameFormatSeconds(time - now));
  };
  progress.Info = willGrow ? formatTimeUntil("ID_ITEM_SELECTOR_STAMINA_NEXT", nextGrowthTime) : "";

  const auto player = LocalPlayerUtils::PlayerData();
  const EscalatingCostData* bought = player ? player->ecd.Find("st") : nullptr;
  // Without a recorded purchase under st the time is 0, which is not later than now, so the line
  // about the price is left out.
  const std::int64_t priceResetTime = bought ? TimeUtils::GetNextRefreshTimeUTC(bought->ts / 1000, 0) : 0;
  if (priceResetTime > now) {
    progress.Info += "\n" + formatTimeUntil("ID_ITEM_SELECTOR_STAMINA_NEXT_REFRESH", priceResetTime);
  }
  return true;
}
