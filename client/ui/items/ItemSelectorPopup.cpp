/*
 * Lets the player pick an item card and use or buy the item with one button. A data provider
 * decides which items are listed, what a use does and when the popup closes. UpdateCards()
 * rebuilds the list, and RefreshCards() finds the selected card, tells the provider and updates
 * the button. A tap goes to UseItem() or FinishAll() and ends in EndTap(). If the provider wants
 * to wait after a use, a blocker holds back input until OnUpdate() or the teardown lifts it.
 */
#include "client/ui/items/ItemSelectorPopup.h"

#include "client/core/runtime/SafeAction.h"
#include "client/core/runtime/Util.h"
#include "client/economy/rush/LocalGameExchange.h"
#include "client/fx/AudioClick.h"
#include "client/fx/AudioManager.h"
#include "client/fx/CurveManager.h"
#include "client/progression/tutorial/rules/NUEStatus.h"
#include "client/region/data/BuildingData.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxInventoryListener.h"
#include "client/store/StoreWindow.h"
#include "client/ui/items/ItemSelectorCard.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/items/SpeedupBuyThroughModal.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/window/blockers/BusyBlockerManager.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/core/TypeName.h"
#include "toolkit/input/Listener.h"
#include "toolkit/motion/Tweens.h"
#include "toolkit/scroll/ScrollView.h"

REGISTER_CLASS(ItemSelectorPopup, NoxPopup);

static constexpr const char* kItemSelectorPopup = "ItemSelectorPopup";

// Lets conditions of the tutorial specify the popup's data provider, and so what the items are used for.
static const WindowSubject selectorPurpose(kItemSelectorPopup,
                                           [](const Hux::WindowInfo& popup, const std::string& provider) {
                                             // A condition that names no provider matches this
                                             // popup whatever it was opened for.
                                             return provider.empty() || popup.IsFrom(provider);
                                           });

static constexpr float kMaxProviderWaitSeconds = 15;  // without a limit, a rejected use would block the game

void ItemSelectorPopup::Open(std::shared_ptr<BasicISDP> dataProvider,
                             const Hux::Action<const Hux::WindowInfoPtr&>& closeCallback) {
  const auto init = std::make_shared<Hux::WindowInitInfo>();
  // Taken as a reference to the object before the pointer is moved away. The typeid of this
  // reference gives the concrete class, such as ItemPackDataISDP, so dataProvider must not be
  // null.
  const BasicISDP& purpose = *dataProvider;
  init->sourceName = engine::ShortTypeName(typeid(purpose));  // gives each purpose a window of its own
  init->data = InitInfo{std::move(dataProvider)};
  Hux::WindowManager::Instance()->Open(QueltWindowLayer::Popup(), kItemSelectorPopup, init, closeCallback);
}

bool ItemSelectorPopup::IsOpen() {
  return Hux::WindowManager::Instance()->IsInStack(QueltWindowLayer::Popup(), kItemSelectorPopup);
}

// ---- Opening and closing

void ItemSelectorPopup::SetupWindow() {
  m_dataProvider = Window::InitData<InitInfo>().dataProvider;
  m_pause.Begin();
  SetUpButton();
  m_dataProvider->InitUI(Owner());
  toolkit::Listener::Get(*Hux::Util::GetObjectExactMatch(&Owner(), "OffPanelTarget")).onClick =
      AudioExit::Add({this, &ItemSelectorPopup::OnTappedOutside});
  UpdateCards();
  SetUpHud();
  NoxPopup::SetupWindow();
  Listen(WYL::NoxInventoryListener::OnInventoryChange, &ItemSelectorPopup::OnInventoryChanged);
}

void ItemSelectorPopup::SetUpButton() {
  m_hcIcon = StyleGuide::HC_ICON_PATH();
  CtaButton = StyleGuide::AddCtaButton(*ItemSelectorButtonContainer);
  CtaButton->SetOnClickCallback({this, &ItemSelectorPopup::OnButtonTapped});
  CtaButton->SetMode(CTAButton::Mode::OneLineWithIcon);
  CtaButton->TurnOnVfx();
  CtaButton->SetDisableAudio(true);  // each use has a sound of its own
  // TransitionToHCCor() switches the blocker on while the button is moving.
  CtaButtonBlocker->Owner().SetActive(false);
}

void ItemSelectorPopup::SetUpHud() {
  // A building in the header takes the place of a title.
  if (const auto building = m_dataProvider->HeaderBuilding()) {
    return SetHudState(HUDVisibilityFlags::Minimal, HUDCurrencyFlags::Minimal, building);
  }
  const std::string title = m_dataProvider->title();
  SetHudState(HUDVisibilityFlags::Minimal, m_dataProvider->CurrencyFlags(),
              title.empty() ? "ID_UI_SELECT_ITEM_TITLE" : title);
}

void ItemSelectorPopup::WindowReEntry() {
  EndTransition();  // it stopped half-way when another screen covered this one
  NoxPopup::WindowReEntry();
}

void ItemSelectorPopup::TeardownWindow() {
  // Comes first so that the blocker does not outlive the popup that added it.
  EndWaiting();
  if (m_dataProvider) m_dataProvider->Teardown();
  NoxPopup::TeardownWindow();
}

void ItemSelectorPopup::OnBackClicked() {
  NoxPopup::OnBackClicked();
  m_dataProvider->OnBackClicked();
}

// Runs the provider each frame while the popup is open. The provider is updated before it is asked
// about closing, so its answer rests on current data, and nothing else is touched once the popup
// closes.
void ItemSelectorPopup::OnUpdate() {
  if (GetState() != State::Open) return;
  m_dataProvider->UpdateDataProvider();
  if (m_dataProvider->WantsParentClose()) {
    EndWaiting();
    return CloseWindow();
  }
  // Counts even when nothing is being waited for, which does no harm: UseItem() sets it to 0 when
  // a wait begins, and EndWaiting() does nothing without one. Unscaled time keeps the limit
  // independent of the game's speed.
  m_waitedSeconds += engine::time::UnscaledFrameTime();
  if (m_waitedSeconds > kMaxProviderWaitSeconds || m_waitSession != Hux::Zentro::Hub::Instance()->Session()) {
    EndWaiting();
  }
  bool isActive = true;
  // The price of finishing everything is drawn again each frame, because it can change while the
  // popup is open. For other cards the provider may replace the button's label and state.
  if (m_selectedCard && m_selectedCard->IsBuyThrough) {
    ShowButton();
  } else if (m_dataProvider->WantsButtonState(m_buttonLabel, isActive)) {
    CtaButton->SetState(m_buttonLabel, {}, {}, isActive ? CTAButton::Style::Active : CTAButton::Style::Disabled);
  }
  if (m_dataProvider->WantsRefresh()) RefreshCards();
}

// ---- The cards

void ItemSelectorPopup::UpdateCards() {
  m_validItems = ItemSelectorUtils::GetAllValidItems(
      [this](const ConsumableConfigData& config) { return m_dataProvider->ShouldIncludeItem(config); });
  // The provider may keep a pointer to this list, as ItemPackDataISDP does, so it has to be a
  // member that is refilled and not a local variable.
  m_dataProvider->OnValidItemsCollected(m_validItems);
  const auto canUse = [this](const Item& item) { return m_dataProvider->CanUse(item); };
  m_cards = ItemSelectorUtils::InitInventory(*GridItems, m_validItems, canUse, m_dataProvider->GetPrefabPath(), *this);
  NoItemsLabel->Owner().SetActive(m_cards.empty());
  // Centers the cards if they fit; otherwise they start at the left.
  auto& scrollView = *GridItems->Owner().GetInParents<toolkit::ScrollView>();
  const engine::Vector4 region = scrollView.Region();
  // With a cell width of 120 and a region 640 wide, five cards take 600 and are centered; six take
  // 720 and start at the left.
  const bool allCardsFit = static_cast<float>(m_cards.size()) * GridItems->cellWidth <= region.z - region.x;
  scrollView.contentPivot = allCardsFit ? toolkit::Pivot::Center : toolkit::Pivot::Left;
  // Has to come before the automatic selection, which looks for an enabled card and so needs
  // IsEnabled to be set.
  RefreshCards();
  SelectAutomatically();
}

// A negative index from the provider means that it has no preference. The first enabled card is
// then selected, or the first card if none is enabled; with no cards at all, SelectCard() rejects
// the index.
void ItemSelectorPopup::SelectAutomatically() {
  std::int32_t index = m_dataProvider->GetAutoSelectIndex(m_cards);
  // Stored before the fallback, so the provider sees its own answer even if it was negative.
  m_dataProvider->autoSelected = index;
  if (index < 0) {
    const auto enabled = std::ranges::find_if(m_cards, [](const auto& card) { return card->IsEnabled; });
    index = enabled == m_cards.end() ? 0 : static_cast<std::int32_t>(enabled - m_cards.begin());
  }
  SelectCard(index);
}

bool ItemSelectorPopup::SelectCard(std::int32_t index) {
  if (index < 0 || index >= static_cast<std::int32_t>(m_cards.size())) return false;
  m_cards[index]->SelectCard();
  return true;
}

void ItemSelectorPopup::DeselectAll() {
  for (const auto& card : m_cards) card->Deselect();
}

void ItemSelectorPopup::RefreshCards() {
  // Found anew on each refresh, since the cards may have been rebuilt. A selected card that is no
  // longer enabled does not count, and the button is hidden.
  m_selectedCard = nullptr;
  for (const auto& card : m_cards) {
    card->IsEnabled = card->IsBuyThrough || m_dataProvider->CanUse(card->Item());
    card->updateState();
    if (!card->IsSelected() || !card->IsEnabled) continue;
    m_selectedCard = card;
    // Called on each refresh and not just when the selection changes, so providers must cope with
    // repeated calls for the same item.
    m_dataProvider->OnCardSelected(card->Item());
  }
  CtaButton->Owner().SetActive(m_selectedCard != nullptr);
  if (m_selectedCard) UpdateButton();
}

// ---- The button

static bool IsToBeBought(const Item& item) { return item.isBuyable && LocalItemUtils::GetItemCount(item.id) == 0; }

// Updates the button for the selected card. A change from using items to spending pearls is animated and blocks taps,
// because the second of two quick taps was meant for an item. The card that finishes everything changes the button
// immediately, unless it was selected automatically after a tap.
void ItemSelectorPopup::UpdateButton() {
  // Returns before m_buttonState is changed, so a visit to this card does not count as a change to
  // buying.
  if (m_selectedCard->IsBuyThrough && !m_isUsingItem) return ShowButton();
  const bool isForPearls = m_selectedCard->IsBuyThrough || IsToBeBought(m_selectedCard->Item());
  const ItemButtonState newState = isForPearls ? ItemButtonState::Buy : ItemButtonState::Use;
  const ItemButtonState oldState = std::exchange(m_buttonState, newState);
  // Nothing is animated when the button is for using an item or was already for buying. The new
  // state is stored by now, and ShowButton() reads it.
  if (newState == ItemButtonState::Use || oldState == ItemButtonState::Buy) return ShowButton();
  EndTransition();
  // On the first display there is no old text to move out, so the price just enters.
  StartRoutine(TransitionToHCCor(oldState == ItemButtonState::Unset), "TransitionToHCCor");
}

void ItemSelectorPopup::ShowButton() {
  if (!m_selectedCard) return;
  if (m_selectedCard->IsBuyThrough) return ShowPrice(m_dataProvider->GetBuyThroughCost());
  if (m_buttonState == ItemButtonState::Use) return CtaButton->SetState("ID_USE");
  if (IncludeBuyThroughIfBuyable()) m_maxCost = m_dataProvider->GetBuyThroughCost();
  ShowPrice(LocalGameExchange::HCCostForItem(m_selectedCard->Item().id, 1));
}

void ItemSelectorPopup::ShowPrice(std::int32_t price) {
  CtaButton->SetStateForPurchase(std::to_string(price), {}, m_hcIcon, /*canBuyThrough=*/true,
                                 LocalPlayerUtils::CanAffordHardCurrency(price));
}

// The old text leaves downward, and the price enters from above.
engine::Routine ItemSelectorPopup::TransitionToHCCor(bool fadeInOnly) {
  // Taps are blocked for 0.55 seconds in all, or 0.3 seconds without the exit.
  constexpr float k_buttonOutroTime = 0.25f, k_buttonIntroTime = 0.25f, k_buttonHoldTime = 0.05f;
  constexpr float k_buttonPosOffset = 60;
  using toolkit::AlphaTween, toolkit::PositionTween;
  engine::SceneObject& button = CtaButton->Owner();
  CtaButtonBlocker->Owner().SetActive(true);
  if (!fadeInOnly) {
    PositionTween::Begin(button, k_buttonOutroTime, {0, -k_buttonPosOffset, 0})->curve =
        CurveManager::Instance().CardIntroCurve;
    AlphaTween::Begin(button, k_buttonOutroTime, 0);
    co_await engine::RealSeconds(k_buttonOutroTime);
  }
  // A tween without duration hides the button at once, which is needed when the exit was skipped.
  AlphaTween::Begin(button, 0, 0);
  co_await engine::RealSeconds(k_buttonHoldTime);
  // The label changes while the button is invisible.
  ShowButton();
  AlphaTween::Begin(button, k_buttonIntroTime, 1);
  // The exit left the button 60 below its place, so it is put 60 above before it moves in.
  button.SetLocalPosition({0, k_buttonPosOffset, 0});
  PositionTween::Begin(button, k_buttonIntroTime, {0, 0, 0})->curve = CurveManager::Instance().CardIntroCurve;
  co_await engine::RealSeconds(k_buttonIntroTime);
  CtaButtonBlocker->Owner().SetActive(false);
}

// A stopped routine does not reach its last steps, so its end state is restored here: full
// opacity, the normal position and no blocker. Without this, the button could stay hidden or
// blocked.
void ItemSelectorPopup::EndTransition() {
  StopRoutine("TransitionToHCCor");
  toolkit::AlphaTween::Begin(CtaButton->Owner(), 0, 1);
  toolkit::PositionTween::Begin(CtaButton->Owner(), 0, {0, 0, 0});
  CtaButtonBlocker->Owner().SetActive(false);
}

// ---- Using the selected item

// Returns false if the use is refused. This is not an error: the inventory may have changed since the last refresh.
static bool TryUse(const auto& use) {
  try {
    use();
    return true;
  } catch (const std::exception& error) {
    engine::log::Warning("The choice in the item selector was refused: {}", error.what());
    return false;
  }
}

void ItemSelectorPopup::OnButtonTapped() {
  // Taps are ignored while no usable card is selected or the pause is active.
  if (!m_selectedCard || m_pause.IsActive()) return;
  const Item& item = m_selectedCard->Item();
  if (m_selectedCard->IsBuyThrough) return FinishAll(item);
  const bool needsBuy = IsToBeBought(item) && m_dataProvider->CanMakePurchases(item);
  const std::int32_t priceOfAll = m_dataProvider->GetBuyThroughCost();
  // If one item costs 50 pearls and finishing everything costs 30, buying the item makes no sense,
  // so finishing is offered instead.
  if (needsBuy && IncludeBuyThroughIfBuyable() && LocalGameExchange::HCCostForItem(item.id, 1) > priceOfAll) {
    // Finishing for less than 1 pearl needs no confirmation.
    if (priceOfAll < 1) return FinishAll(item);
    return SpeedupBuyThroughModal::Open(m_dataProvider,
                                        Hux::SafeAction::Wrap(this, [this, &item] { FinishAll(item); }));
  }
  // Covers EndTap() as well, because the automatic selection there may move on to the card that
  // finishes everything. The flag makes UpdateButton() animate that change, so a second quick tap
  // does not spend pearls.
  m_isUsingItem = true;
  EndTap(item, UseItem(item, needsBuy));
  m_isUsingItem = false;
}

// Returns false if nothing was used.
bool ItemSelectorPopup::UseItem(const Item& item, bool needsBuy) {
  // Checked before the provider is called, so an item that the player can't afford changes
  // nothing. The store opens unless the provider both defers the visit and ignores it.
  if (needsBuy && !LocalPlayerUtils::CanAffordHardCurrency(LocalGameExchange::HCCostForItem(item.id, 1))) {
    const bool isStoreUnwanted =
        m_dataProvider->WantsDeferredStoreGotoWhenInsufficient() && m_dataProvider->IgnoreStoreGoto();
    if (!isStoreUnwanted) StoreWindow::Open(/*debugMode=*/false, StoreTab::Currency);
    return false;
  }
  const bool isUsed = TryUse([&] { m_dataProvider->OnSelected(item, needsBuy); });
  if (GetState() == State::Destroying) return false;  // the item has finished the task, which closed all screens
  if (isUsed) {
    if (needsBuy) {
      AudioSpend::Play();
    } else {
      WylGameplay::AudioManager::Play("ui_craft_freespeedup");
    }
    // Starts the wait from 0 and remembers the session. OnUpdate() ends it after 15 seconds, when
    // the session has changed or when the popup closes.
    if (m_dataProvider->EnterWaitState()) {
      m_wasWaiting = true;
      m_waitedSeconds = 0;
      m_waitSession = Hux::Zentro::Hub::Instance()->Session();
      Hux::BusyBlockerManager::Instance().AddBlocker(QueltBlockerFlag::BlockingCommunication());
    }
  }
  // A bought item can be bought again, so its card stays and a refresh is enough. After the last
  // owned piece is used, the count is 0, and the list is rebuilt with a new selection.
  const bool isStillAvailable = needsBuy || LocalItemUtils::GetItemCount(item.id) > 0;
  if (isStillAvailable) {
    RefreshCards();
  } else {
    UpdateCards();
  }
  return isUsed;
}

void ItemSelectorPopup::FinishAll(const Item& item) {
  // The cost is read again, as it may have changed while the confirmation was open. If it is too
  // high, the store opens and the provider's OnBuyThrough() is not called.
  const bool isAffordable = LocalPlayerUtils::CanAffordHardCurrency(m_dataProvider->GetBuyThroughCost());
  if (!isAffordable) StoreWindow::Open(/*debugMode=*/false, StoreTab::Currency);
  EndTap(item, isAffordable && TryUse([&] { m_dataProvider->OnBuyThrough(); }));
}

// The provider hears of a use only if it succeeded, but the automatic selection is reconsidered
// after a refused one too. A popup that is being destroyed is left alone.
void ItemSelectorPopup::EndTap(const Item& item, bool isUsed) {
  if (GetState() == State::Destroying) return;
  if (isUsed) m_dataProvider->OnUseItem(item);
  if (m_dataProvider->WantsUpdateOfAutoSelectAfterUseButtonTapped(m_cards)) SelectAutomatically();
}

void ItemSelectorPopup::EndWaiting() {
  // Clears the flag while testing it, so the blocker is removed once per wait and callers need not
  // know whether one is running.
  if (!std::exchange(m_wasWaiting, false)) return;
  Hux::BusyBlockerManager::Instance().RemoveBlocker(QueltBlockerFlag::BlockingCommunication());
}
