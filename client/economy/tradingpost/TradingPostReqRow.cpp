/*
 * Runs one order row in a boat's window: it compares the order with the player's stock, derives a
 * view state and paints the crate, label and buttons from it. Initialize comes first, as it
 * creates the buttons that ShowState works on. An inventory event only marks the row stale, and
 * the next OnUpdate calls Refresh, which recomputes the state and calls ShowState. Clicks go to
 * Buy or BuyMissing according to the last computed state, and a delivery attempt ends in another
 * Refresh.
 */
#include "client/economy/tradingpost/TradingPostReqRow.h"

#include "client/assets/Assets.h"
#include "client/core/runtime/Util.h"
#include "client/core/text/Localizer.h"
#include "client/economy/tradingpost/TradingPostPopup2.h"
#include "client/economy/tradingpost/TradingPostUtils.h"
#include "client/fx/AudioClick.h"
#include "client/fx/VFXManager.h"
#include "client/region/data/BaseData.h"
#include "client/region/scene/HomeMapController.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/commands/TradingPostCommands.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxInventoryListener.h"
#include "client/session/ZindleManager.h"
#include "client/ui/items/CostItemFactory.h"
#include "client/ui/items/CraftDeficitPopup.h"
#include "client/ui/items/ItemModal.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/kit/UIModels.h"
#include "client/ui/widgets/UIUtils.h"
#include "engine/assets/Resources.h"
#include "engine/core/Log.h"
#include "toolkit/input/Listener.h"
#include "toolkit/motion/Tweens.h"

REGISTER_CLASS(TradingPostReqRow, engine::Component);

using engine::SceneObject;
using engine::Vector3;

static const DisplayableGood* GoodOf(std::string_view itemId) {
  return RulesFacade::Instance().GetDisplayableGoodById(itemId, {});
}

// ---- Setup

void TradingPostReqRow::Initialize(const InitData& data, bool showDivider, float introDelay) {
  // Must be set first, because Order() looks the order up through the boat and index stored here.
  m_initData = data;
  const TradingPostOrderData* order = Order();
  if (!order) return;
  // Kept apart from the order so that Refresh can notice when the same index later holds an order
  // for another good.
  m_item = order->item;
  Divider->SetRendering(showDivider);
  MakeCrate(introDelay);

  m_ctaButton = StyleGuide::AddCtaButton(*CtaButtonContainer);
  m_ctaButton->Owner().SetName("BoatReqCtaButton_" + std::to_string(data.OrderIndex));
  m_ctaButton->SetMode(CTAButton::Mode::OneLine);
  m_ctaButton->SetOnClickCallback({this, &TradingPostReqRow::OnClickCta});
  m_ctaButton->TurnOnVfx();
  toolkit::Listener::Get(ResourceProgressButton->Owner()).onClick +=
      AudioClick::Add({this, &TradingPostReqRow::OnClickResourceProgressButton});
  WYL::NoxInventoryListener::OnInventoryChange += {this, &TradingPostReqRow::OnInventoryChange};

  // The quantity is 0 and the label style None because CostLabel shows the amounts.
  m_costItem = CostItemFactory::AddCostItem(
      CostItemContainer->Owner(),
      CostButton::InitData(DisplayableGoodObject{GoodOf(m_item), 0}, CostButton::LabelStyle::None));
  // Comes last, since ShowState uses both m_ctaButton and m_costItem.
  Refresh();
}

void TradingPostReqRow::OnDestroy() {
  // Must name the same object and method as the subscription in Initialize.
  WYL::NoxInventoryListener::OnInventoryChange -= {this, &TradingPostReqRow::OnInventoryChange};
}

// Each crate is a little closer to the camera than the one above it, so that they don't cut into each other.
void TradingPostReqRow::MakeCrate(float introDelay) {
  constexpr float kCrateDistance = 60, kSeconds = 0.3f;
  const Vector3 position = BasketTransform->LocalPosition();
  // For order indices 0, 1 and 2, the local z drops by 0, 60 and 120.
  BasketTransform->SetLocalPosition(position -
                                    Vector3(0, 0, kCrateDistance * static_cast<float>(m_initData.OrderIndex)));
  m_basket = Hux::Util::AddChild(
      BasketTransform, engine::resources::Load<SceneObject>("UI/SharedComponents/TradingPost/TradingPostCrate_" +
                                                            LocalPlayerUtils::Faction()));
  // Without a crate the row still works: m_basketFull and m_basketReady stay null, and later code
  // checks for that.
  if (!m_basket) return;
  Hux::UIUtils::SetChildrenShadersToUIMode(*m_basket, true);
  m_basketFull = Hux::Util::GetObjectExactMatch(m_basket, "scaleroot/GeoContainer/Full");
  m_basketReady = Hux::Util::GetObjectExactMatch(m_basket, "scaleroot/GeoContainer/Ready");
  // Starts at zero size, so the crate stays unseen until the tween begins after introDelay.
  m_basket->SetLocalScale(Vector3(0));
  auto* grow = toolkit::ScaleTween::Begin(*m_basket, kSeconds, Vector3(1));
  grow->method = toolkit::Tween::Method::EaseOut;
  grow->delay = introDelay;
}

void TradingPostReqRow::OnUpdate() {
  // The flag is cleared before the refresh, so several inventory changes between two updates cost
  // one Refresh, and a change raised during it is kept for the next update.
  if (std::exchange(m_isStale, false)) Refresh();
  if (m_basket) Hux::UIUtils::DrawInFrontOf(*m_basket, *Background, m_basketQueue);
}

// ---- State

void TradingPostReqRow::OnInventoryChange(std::string_view item, std::int32_t quantity) {
  engine::log::Info("item: {}, quantity: {}", item, quantity);
  // The item isn't compared with m_item, so a change to any good marks the row.
  m_isStale = true;
}

void TradingPostReqRow::Refresh() {
  const TradingPostOrderData* order = Order();
  if (!order || order->item != m_item) return;  // the boat has other orders now; this row will be removed soon
  m_have = LocalItemUtils::GetItemCount(m_item);
  m_need = order->quantity;
  // Completion is tested first, because a delivered order stays Traded however few goods are left.
  // With 10 needed, having 9 gives Find and having 10 gives CanTrade.
  m_viewState = order->complete ? ViewState::Traded : m_have < m_need ? ViewState::Find : ViewState::CanTrade;
  ShowState();
}

void TradingPostReqRow::ShowState() {
  constexpr int kTwoLinesFrom = 8;  // characters in both numbers together
  const bool isOpen = m_viewState != ViewState::Traded, canTrade = m_viewState == ViewState::CanTrade;
  m_ctaButton->Owner().SetActive(isOpen);
  m_ctaButton->SetStateForPurchase(Hux::Localizer::GetString(canTrade ? "ID_TRADE" : "ID_FIND"), {}, {},
                                   /*canBuyThrough=*/canTrade, /*enoughCurrency=*/true);
  CheckMark->SetRendering(false);
  CostLabel->SetRendering(isOpen);
  CostLabel->SetText(StyleGuide::FormatProgressString(m_have, m_need, /*abbreviate=*/true, kTwoLinesFrom));
  CostItemContainer->SetRendering(isOpen);
  ResourceProgressButton->Owner().SetActive(isOpen);
  // Find hides both crate contents, CanTrade shows only Ready, and Traded shows only Full.
  if (m_basketFull) m_basketFull->SetActive(!isOpen);
  if (m_basketReady) m_basketReady->SetActive(canTrade);
  // Widened before subtracting so that the difference can't overflow. Having 3 of 10 gives 7;
  // having 12 gives -2, which skips the search for an item pack.
  const std::int64_t missing = std::int64_t{m_need} - m_have;
  m_costItem->ToggleNotificationJewel(missing > 0 && LocalItemUtils::GetFirstItemPackFor(m_item, missing));
}

// ---- Player actions

void TradingPostReqRow::OnClickCta() {
  if (m_viewState == ViewState::CanTrade) {
    Buy();
  } else {
    // Also reached for a Traded order, for which BuyMissing returns at once.
    BuyMissing();
  }
}

void TradingPostReqRow::OnClickResourceProgressButton(SceneObject*) {
  // With enough goods the button opens the item's details, whose find action leads to FindItem
  // through OnFind. Otherwise it does the same as the main button.
  if (m_viewState != ViewState::CanTrade) return BuyMissing();
  ItemModal::Open({.data = GoodOf(m_item), .cb = {this, &TradingPostReqRow::OnFind}, .handleFind = true});
}

void TradingPostReqRow::Buy() {
  const auto building = m_initData.Boat.Building();
  if (!building) return;
  const auto command = std::make_shared<Zindle::TradingPost::BuyOrder>(
      LocalPlayerUtils::HomeBase()->baseId, building->buildingConfigId, m_initData.Boat.index, m_initData.OrderIndex);
  // Played before the command runs, so it is also heard when the order fails.
  AudioSpend::Play();
  // The result is read only after TryCommand has returned true.
  if (ZindleManager::TryCommand(command) && command->result.Success) {
    const Vector3 position = m_ctaButton->Owner().Position();
    if (const std::int32_t* xp = command->result.AdditionalItems.Find("xp")) {
      m_initData.Window->QueueXpReward(m_initData.Boat.index, *xp, position);
    }
    VFXManager::CreateFX("ui_buildMenuCTAVFX", position, engine::kNoRotation, Vector3(1), {}, /*max=*/1000);
    m_initData.Window->RequirementProgressChange(command->result.Complete);
  }
  // Runs after a failure too, so the row shows the current data either way, without waiting for
  // the next update.
  Refresh();
}

void TradingPostReqRow::BuyMissing() {
  // Stock may have grown since the last Refresh, so it is checked again here before offering a
  // purchase.
  if (m_viewState == ViewState::Traded || LocalItemUtils::CanUseItem(m_item, m_need)) return;
  // Passes the whole amount needed, not just the missing part. Both callbacks close the popup
  // first; then one goes to the item's source and the other delivers through Buy.
  CraftDeficitPopup::Open({RedeemerUtil::CostDataToRedeemer(m_item, m_need)}, {this, &TradingPostReqRow::OnDeficitFind},
                          {this, &TradingPostReqRow::OnDeficitPurchase});
}

void TradingPostReqRow::OnDeficitPurchase() {
  CraftDeficitPopup::Close();
  Buy();
}

void TradingPostReqRow::OnDeficitFind(CostButton*) {
  CraftDeficitPopup::Close();
  FindItem();
}

void TradingPostReqRow::FindItem() const { HomeMapController::RegionFindItem(m_item, "order"); }
