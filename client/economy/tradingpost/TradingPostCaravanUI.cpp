/*
 * Shows one boat either as docked, with its clan, orders and rewards, or as away, with a countdown
 * and the price of calling it back. InitCaravan() stores the boat and Show() picks the mode from
 * the caravan's timer. While the boat is away, OnUpdate() keeps the countdown going, and when that
 * runs out UpdateTimer() goes back to Show(). A change of mode starts a tap pause, which the price
 * button obeys and which is also handed to the order cells. The panel can be initialised again and
 * again, so its cells and reward slots are reused.
 */
#include "client/economy/tradingpost/TradingPostCaravanUI.h"

#include <algorithm>
#include <utility>

#include "client/core/text/Localizer.h"
#include "client/economy/tradingpost/TradingPostOrderUI.h"
#include "client/economy/tradingpost/TradingPostPopup.h"
#include "client/economy/tradingpost/TradingPostUtils.h"
#include "client/fx/AudioClick.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/sdk/goods/GachaBox.h"
#include "client/sdk/goods/GachaManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/commands/TradingPostCommands.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/TimeUtils.h"
#include "client/session/ZindleManager.h"
#include "client/ui/items/ItemHintOverlay.h"
#include "engine/core/Find.h"
#include "engine/scene/World.h"

REGISTER_CLASS(RewardUI, engine::Component);
REGISTER_CLASS(TradingPostCaravanUI, engine::Component);

using Hux::Localizer;

void TradingPostCaravanUI::InitCaravan(const InitData& data) {
  m_initData = data;
  Show();
}

// Leaves the panel as it was if the caravan cannot be found. The pause begins only when the mode
// differs from the one shown before. On the first call m_wasAway is empty, so value_or() yields
// the current mode and no pause begins. The pause has to start before ShowOrders(), which passes
// it on to the cells.
void TradingPostCaravanUI::Show() {
  const TradingPostCaravanData* caravan = m_initData.Boat.Caravan();
  if (!caravan) return;
  const bool isAway = TradingPostUtils::IsTimingDown(*caravan);
  Active->SetActive(!isAway);
  OrderGrid->Owner().SetActive(!isAway);
  TrashButton->SetActive(!isAway);
  // The price and the orders take each other's place.
  if (std::exchange(m_wasAway, isAway).value_or(isAway) != isAway) m_pause.Begin();
  Timer->Owner().SetActive(isAway);
  // Zero keeps OnUpdate() from touching the timer while the boat is docked. UpdateTimer() sets the
  // real value if the boat is away.
  m_shownSeconds = 0;
  if (isAway) return UpdateTimer();
  UpdateClan();
  UpdateRewards();
  ShowOrders();
}

// Brings the number of cells in line with the number of orders by cloning the first cell or
// destroying cells from the end. One cell stays even without orders, because later clones are made
// from it.
void TradingPostCaravanUI::ShowOrders() {
  constexpr int kExtraWidth = 200, kHeightPerLine = 200;  // of the sprite behind the orders
  const auto count = m_initData.Boat.Caravan()->orders.size();
  engine::SceneObject& grid = OrderGrid->Owner();
  while (grid.Children().size() < count) grid.Children().front()->Instantiate(&grid);
  while (grid.Children().size() > std::max<std::size_t>(count, 1)) engine::DestroyNow(grid.Children().back().get());
  int index = 0;
  for (const auto& cell : grid.Children()) {
    // Without orders the remaining cell has index 0, and 0 < 0 is false, so the template is hidden
    // instead of being given an order.
    const bool isUsed = static_cast<std::size_t>(index) < count;
    cell->SetActive(isUsed);
    if (isUsed) cell->Get<TradingPostOrderUI>()->InitOrder({m_initData.Window, m_initData.Boat, index, m_pause});
    ++index;
  }
  OrderGrid->Reposition();
  // A maxPerLine of 0 means that there is no limit, so all orders count as one line.
  const int orders = static_cast<int>(count), perLine = OrderGrid->maxPerLine > 0 ? OrderGrid->maxPerLine : orders;
  // The number of lines is rounded up. With 5 orders, 2 per line and cells 150 wide, the sprite
  // becomes 150 * 2 + 200 = 500 wide and (5 + 1) / 2 * 200 = 600 high.
  Train->SetDimensions(static_cast<int>(OrderGrid->cellWidth) * std::min(perLine, orders) + kExtraWidth,
                       (orders + perLine - 1) / std::max(perLine, 1) * kHeightPerLine);
}

void TradingPostCaravanUI::UpdateClan() {
  const ClanConfig* clan = TradingPostUtils::GetClan(*m_initData.Boat.Building()->Config(), *m_initData.Boat.Caravan());
  // The text key is the clan's id behind "ID_". The title is emptied if there is no clan, since
  // the panel may still show that of an earlier boat.
  Title->SetText(clan ? Localizer::GetString("ID_" + clan->id) : "");
  if (!clan) return;
  Icon->SetBaseTexturePath(clan->IconPath());
  ItemHintOverlay::Add(*Icon, *clan);
}

// ---- Rewards

// Returns the first clan item that the boat's gacha box may contain, and sets `box` to that box.
static const Hux::Zentro::RedeemerItem* FindClanPrize(const TradingPostCaravanData& caravan,
                                                      std::shared_ptr<const Hux::Zentro::GachaBox>& box) {
  const auto* boxes = Hux::Zentro::Hub::Find<Hux::Zentro::GachaManager>();
  const std::string_view id = TradingPostUtils::GetGachaForData(caravan);
  // Without a manager or an id, `box` stays null and the caller gets no prize.
  if (boxes && !id.empty()) box = boxes->GetBox(id);
  if (!box) return nullptr;
  return engine::FindIf(box->PossiblePrizes(), [](const auto& each) {
    // A prize need not be an item of the rules, so the config is checked for null before its type
    // is read.
    const Item* item = WorldRulesFacade::Instance().GetItemConfig(each.Data);
    return item && item->type == Item::ItemType::ClanItem;
  });
}

static void ShowReward(const RewardUI& slot, std::string_view item, std::int32_t amount) {
  // The id must belong to a displayable good, because the result is dereferenced at once.
  const DisplayableGood& good = *RulesFacade::Instance().GetDisplayableGoodById(item, {});
  slot.Amount->SetText(Localizer::Substitute("ID_GENERIC_AMOUNT", "number", amount));
  // UpdateRewards() may have switched the icon off when this slot had nothing to show.
  slot.Icon->SetRendering(true);
  slot.Icon->SetBaseTexturePath(good.IconPath(LocalPlayerUtils::Faction()));
  ItemHintOverlay::Add(*slot.Icon, good, 0);
}

// Fills the slots from the front: first the additional rewards of the building type, then the clan
// prize in the next free slot. With one additional reward and two slots, slot 0 shows the reward
// and slot 1 the prize, or nothing if the box has no clan item.
void TradingPostCaravanUI::UpdateRewards() {
  const TradingPostCaravanData& caravan = *m_initData.Boat.Caravan();
  const BuildingConfig& building = *m_initData.Boat.Building()->Config();
  const std::int32_t value = TradingPostUtils::CalculateHCValue(caravan);
  // Null if the building type has no additional rewards. The loop is then skipped and the clan
  // prize moves up to slot 0.
  const auto* items =
      BalanceDataFacade::Instance().global_values().TradingPostAdditionalRewards.Find(building.BuildingType);
  std::size_t next = 0;
  for (; items && next < std::min(items->size(), Rewards.size()); ++next) {
    const std::string& item = (*items)[next];
    ShowReward(*Rewards[next], item, TradingPostUtils::CalculateValue(value, item, building));
  }
  if (next >= Rewards.size()) return;
  // Holds the box for as long as `prize` is in use, because the prize belongs to it.
  std::shared_ptr<const Hux::Zentro::GachaBox> box;
  if (const auto* prize = FindClanPrize(caravan, box))
    return ShowReward(*Rewards[next], prize->Data, prize->MaxQuantity);
  Rewards[next]->Icon->SetRendering(false);
  Rewards[next]->Amount->SetText("");
}

// ---- Countdown

void TradingPostCaravanUI::OnUpdate() {
  // The labels are written only when the number of seconds has changed, not in each frame.
  if (m_shownSeconds > 0 && m_initData.Boat.SecondsAway() != m_shownSeconds) UpdateTimer();
}

void TradingPostCaravanUI::UpdateTimer() {
  m_shownSeconds = m_initData.Boat.SecondsAway();
  // The time is up, so Show() looks at the boat again and chooses the mode anew.
  if (m_shownSeconds <= 0) return Show();
  Timer->SetText(TimeUtils::GameFormatSeconds(m_shownSeconds));
  // The price is asked for again with each new second, so that it fits the time shown beside it.
  BuyLabel->SetText(std::to_string(m_initData.Boat.RushPrice()));
}

// ---- Player actions

void TradingPostCaravanUI::OnBuyButtonClicked() {
  const auto building = m_initData.Boat.Building();
  // The price appears where the orders were. The pause drops the second tap of a double tap on the
  // last order, which would otherwise pay for the boat's return.
  if (!building || m_pause.IsActive()) return;
  // The owner of the panel decides what happens when the player cannot pay. Nothing is sent in
  // that case.
  if (!LocalPlayerUtils::CanAffordHardCurrency(m_initData.Boat.RushPrice())) return m_initData.OnHCDeficit();
  AudioSpend::Play();
  ZindleManager::TryCommand(std::make_shared<Zindle::TradingPost::RushCaravan>(
      LocalPlayerUtils::HomeBase()->baseId, building->buildingConfigId, m_initData.Boat.index));
}

void TradingPostCaravanUI::OnTrashClicked() {
  AudioClick::Play();
  m_initData.Boat.SendAway();
  // The panel also works without a window; its owner then has to call InitCaravan() again to show
  // the change.
  if (m_initData.Window) m_initData.Window->TradingPostPopupRefresh();
}
