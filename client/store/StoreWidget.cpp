/*
 * Shows the store as one horizontal strip of sections, with a tab for each. Many replies and
 * events only mark sections as stale or set a flag; OnUpdate then fills stale sections within a
 * time budget, Reposition lays out the strip, and TrackPan selects the tab that matches the scroll
 * position. The slots are indexed by StoreTab and hold a section's goods, cards, tab and right
 * edge. A slot whose feature is off has no section, so loops over all slots must check for that.
 * The strip stays hidden until the stores have responded and no section is stale.
 */
#include "client/store/StoreWidget.h"

#include <algorithm>
#include <chrono>
#include <limits>

#include "client/core/data/Dot.h"
#include "client/core/text/Localizer.h"
#include "client/progression/tours/CalloutUI.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/sdk/goods/GachaManager.h"
#include "client/sdk/goods/ResourcesManager.h"
#include "client/sdk/login/TosManager.h"
#include "client/sdk/services/URLManager.h"
#include "client/sdk/store/iap/Item.h"
#include "client/sdk/store/Offer.h"
#include "client/sdk/store/OffersManager.h"
#include "client/sdk/store/PaymentsManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxInventoryListener.h"
#include "client/store/cards/CommanderStoreCardController.h"
#include "client/store/cards/IAPStoreCardController.h"
#include "client/store/cards/ItemStoreCardController.h"
#include "client/store/cards/ItemStoreRefreshCardController.h"
#include "client/store/cards/OfferStoreCardController.h"
#include "client/store/cards/StoreCardSection.h"
#include "client/store/OffersManager.h"
#include "client/store/StoreJewels.h"
#include "client/ui/hud/MenuStore.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/kit/TabsWidget.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/assets/Resources.h"
#include "engine/core/Enum.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/scene/World.h"
#include "toolkit/motion/Tweens.h"

REGISTER_CLASS(StoreWidget, engine::Component);

using engine::SceneObject;
using Hux::Zentro::GachaManager;
using Hux::Zentro::Hub;
using Style = StoreCardBase::Style;

namespace {

struct SectionStyle {
  const char* title;
  HUDCurrencyFlags currencies;
  std::optional<NotificationJewel::DisplayValue> jewel = {};
  const char* storeId = "";  // store whose items are shown; "" for other sections
};

// Indexed by StoreTab.
constexpr SectionStyle kSections[] = {
    {"ID_STORE_TAB_OFFERS", HUDCurrencyFlags::Store_Offers, NotificationJewel::DisplayValue::UnseenStoreOffers},
    {"ID_STORE_TAB_DAILY_DEALS", HUDCurrencyFlags::Store_DailyDeals},
    {"ID_STORE_TAB_RECRUITS", HUDCurrencyFlags::Store_Recruit, NotificationJewel::DisplayValue::GachaReady},
    {"ID_STORE_TAB_ITEMS", HUDCurrencyFlags::Store_Item, {}, "item"},
    {"ID_STORE_TAB_HONOR", HUDCurrencyFlags::Store_Honor, {}, "pvp"},
    {"ID_STORE_TAB_ALLIANCE", HUDCurrencyFlags::Store_Social, {}, "alliance"},
    {"ID_STORE_TAB_CAMPAIGN", HUDCurrencyFlags::Store_Campaign, {}, "campaign"},
    {"ID_STORE_TAB_CURRENCY", HUDCurrencyFlags::Store_Currency},
};

constexpr float kCardsTop = 180;  // upper edge of the cards, above the center of the screen
constexpr int kSpacerWidth = 64;
constexpr float kSkippedMargin = 10;  // how much of a section's margin is skipped when a tab scrolls to it
constexpr float kUnknownX = std::numeric_limits<float>::max();  // makes the next frame select a tab
constexpr double kLoadSecondsPerFrame = 0.003;                  // time for creating cards

// The widget that was initialized last. A newer widget takes the place of an older one.
engine::Ref<StoreWidget> currentStoreWidget;

// Without a card, points at nothing and returns an empty string.
std::string PointAt(const StoreCardBase* card) {
  return card ? CalloutUI::PointToUI(card->Owner(), engine::Vector3(0), /*rotation=*/0, /*duration=*/5) : "";
}

}  // namespace

StoreWidget* StoreWidget::Instance() { return currentStoreWidget.Get(); }

// ---- Loading

void StoreWidget::Initialize(StoreTab tab) {
  currentStoreWidget = this;
  defaultTab = tab;
  // The strip stays transparent while its sections are being filled; Show fades it in.
  PanelScrollView->GetPanel()->SetAlpha(0);
  // Must come before the listeners and FetchStores, because their callbacks use the sections and
  // tabs created here, and a cached store calls back immediately.
  InitSections();
  Listen<Hux::Zentro::ResourcesManager>(&Hux::Zentro::ResourcesManager::OnResourceChange,
                                        &StoreWidget::OnResourceChange);
  Listen(WYL::NoxInventoryListener::OnInventoryChange, &StoreWidget::OnInventoryChange);
  Listen<StoreManager>(&StoreManager::OnStoreChanged, &StoreWidget::OnRefreshStoreFor);
  using OfferService = Hux::Zentro::OffersManager;
  Listen<OfferService>(&OfferService::OnOffersUpdated, &StoreWidget::FetchNewOffers);
  ListenToPayments();
  ShowBalance();
  FetchStores();
  OffersManager::MaybeShowOfferForLocation("store");
}

// Without payment events the store still works, but the section with pearls is then filled only by
// the first load.
void StoreWidget::ListenToPayments() {
  auto* listener = OffersManager::PaymentEvents();
  if (!listener) return;
  Listen(listener->OffersFetched, &StoreWidget::OnPayoutsFetched);
  Listen(listener->OfferPurchaseFailed, &StoreWidget::OnPaymentFailed);
  Listen(listener->OfferPurchaseSuceeded, &StoreWidget::OnPaymentSucceeded);
}

void StoreWidget::InitSections() {
  std::vector<TabInfo> tabs;
  // One side has titles of its own, whose ids end in this suffix, such as
  // "ID_STORE_TAB_ITEMS_Kovant".
  const std::string faction = BySide("", "_Kovant");
  SceneObject* spacer = engine::resources::Load<SceneObject>("UI/SharedComponents/StoreSectionSpacer");
  for (std::size_t i = 0; i < m_storeSections.size(); ++i) {
    const auto tab = static_cast<StoreTab>(i);
    // Leaves the slot without section, tab and spacer. The tabs after it move up by one, so from
    // here on a tab's index may differ from its StoreTab.
    if (tab == StoreTab::Campaign && !FeatureKillManager::IsFeatureActive(FeatureKillManager::CAMPAIGN)) continue;
    TabInfo& info =
        tabs.emplace_back(std::string(engine::EnumName(tab)), Hux::Localizer::GetString(kSections[i].title + faction));
    // The StoreTab travels with the tab, as the tab's index cannot replace it: without Campaign,
    // Currency has index 6 but the value 7.
    info.data = i;
    info.notificationJewel = kSections[i].jewel;
    m_storeSections[i].section = StoreCardSection::Create(PanelScrollView->Owner(), kSections[i].currencies);
    // Currency is the last section, so nothing needs to be separated from it on the right.
    if (tab != StoreTab::Currency) m_storeSections[i].spacer = spacer->Instantiate(&PanelScrollView->Owner());
  }
  m_tabs = TabsWidget::CreateTabs(tabs, TabsContainer->Owner(), StyleGuide::TAB_WIDTH, StyleGuide::TAB_HEIGHT,
                                  StyleGuide::TAB_SPACING, /*fontSize=*/21, TabsWidget::Alignment::Center,
                                  TabsWidget::Style::HorizontalBar);
  // The tabs exist only after CreateTabs, so the slots get them in a second pass.
  for (int i = 0; i < m_tabs->GetTabCount(); ++i) {
    m_storeSections.at(m_tabs->GetTab(i)->Info().data.Integer()).tab = m_tabs->GetTab(i);
  }
  m_tabs->OnClickTab += [self = Ref(this)](NoxTab* tab) {
    if (self) self->ScrollToSection(static_cast<StoreTab>(tab->Info().data.Integer()));
  };
}

// Whether the section is available yet. On the first island, only chests and pearls are sold.
static bool IsSectionAvailable(StoreTab tab) {
  // A section for which this is false is not marked as stale, so it gets no cards, and Reposition
  // hides it together with its tab.
  return tab == StoreTab::Recruits || tab == StoreTab::Currency || NUEUtils::IsNUEIslandComplete();
}

// The strip is built once all stores have responded. A store that could not be loaded counts as empty.
void StoreWidget::FetchStores() {
  auto* stores = Hub::Find<StoreManager>();
  for (std::size_t i = 0; stores && i < m_storeSections.size(); ++i) {
    if (!*kSections[i].storeId) continue;
    // Counted before the request, because a cached store responds within the call.
    ++m_pendingStores;
    // The reply may arrive after the store was closed, so the callback holds a Ref and checks it
    // before touching the widget.
    stores->GetStoreData(kSections[i].storeId, [self = Ref(this), i](const StoreDataPtr& store) {
      if (!store) engine::log::Info("storeData is null");
      if (!self) return;
      self->m_storeSections[i].store = store;
      self->OnStoreResponse();
    });
  }
  // Accounts for the loop itself. LoadStale shows the strip only at a count of exactly 0, so the
  // count has to start at 1: four requests raise it to 5, and four replies and this call bring it
  // back to 0. It also gets the sections without a store loaded if nothing was requested.
  OnStoreResponse();
}

// Only marks the sections. LoadStale fills them from OnUpdate, spread over several frames if
// necessary.
void StoreWidget::OnStoreResponse() {
  if (--m_pendingStores > 0) return;
  for (std::size_t i = 0; i < m_storeSections.size(); ++i)
    m_storeSections[i].isStale = IsSectionAvailable(static_cast<StoreTab>(i));
}

// Marks the sections whose content depends on offers or chests. The cards change only when
// LoadStale gets to them.
void StoreWidget::ReloadOffers() {
  for (const StoreTab tab : {StoreTab::Offers, StoreTab::DailyDeals, StoreTab::Recruits})
    SlotOf(tab).isStale = IsSectionAvailable(tab);
}

// Fills as many sections as the time allows in this frame, but always at least one whole section.
void StoreWidget::LoadStale() {
  const auto begin = std::chrono::steady_clock::now();
  bool hasChanged = false;
  for (std::size_t i = 0; i < m_storeSections.size(); ++i) {
    // Clears the mark even if the slot has no section, as otherwise it would stay set for good.
    const bool wasStale = std::exchange(m_storeSections[i].isStale, false);
    if (!wasStale || !m_storeSections[i].section) continue;
    Load(static_cast<StoreTab>(i));
    hasChanged = true;
    // Checked after a section is filled, so one slow section can exceed the limit but progress is
    // certain. If the first section takes 0.004 seconds, the others keep their marks until the
    // next frame; if it takes 0.001, the next one follows at once.
    if (std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count() > kLoadSecondsPerFrame) break;
  }
  // Returns without showing the strip, so Show has to wait for a frame in which nothing was left
  // to fill and all positions are final.
  if (hasChanged) return Reposition();
  if (!m_isShown && m_pendingStores == 0) Show();
}

void StoreWidget::Show() {
  // Must be set before ScrollToSection, which otherwise only remembers the tab. OnPayoutsFetched
  // can clear it to make all of this happen again.
  m_isShown = true;
  Spinner->SetActive(false);
  toolkit::AlphaTween::Begin(PanelScrollView->Owner(), StyleGuide::QUICK_FADE_DURATION, 1);
  ScrollToSection(defaultTab);
}

// The slot must have a section; LoadStale skips those without one. The default case covers the
// four sections that show a store's items.
void StoreWidget::Load(StoreTab tab) {
  Slot& slot = SlotOf(tab);
  switch (tab) {
    case StoreTab::Offers: return LoadOffers(slot, OffersManager::GetStoreOfferList(), /*areDailyDeals=*/false);
    case StoreTab::DailyDeals: return LoadOffers(slot, OffersManager::GetDailyDealsOfferList(), /*areDailyDeals=*/true);
    case StoreTab::Recruits: return LoadRecruits(slot);
    case StoreTab::Currency: return LoadHCIAP(slot);
    default: return LoadItems(slot);
  }
}

// Returns null and logs an error if there is no such style.
static StoreCardBase* AddCard(StoreCardSection& section, Style style) {
  StoreCardBase* card = StoreCardBase::CreateCardPrefabInstance(style, section.Owner());
  if (card) section.AddCard(card);
  return card;
}

void StoreWidget::LoadOffers(Slot& slot, const OffersManager::Offers& offers, bool areDailyDeals) {
  slot.section->BeginUpdate();
  for (const OffersManager::Offer& offer : offers) {
    // An offer with an unknown layout is still sold, on a large card.
    const Style style = StoreCardBase::GetStyle(offer->Layout).value_or(Style::Large);
    StoreCardBase* card = slot.section->ReuseOrCreateCard(offer->OfferName, style);
    if (!card) continue;
    auto& controller = card->Owner().GetOrAdd<OfferStoreCardController>();
    controller.onOfferExpired = {};  // no card may be removed while its section is being filled
    controller.Initialize(offer, *card, !areDailyDeals, areDailyDeals);
    controller.onPurchaseComplete = {this, &StoreWidget::OnOfferPurchased};
    // A reused card still has this handler from the previous load, which is why it is cleared
    // before Initialize and set again after it.
    controller.onOfferExpired = {this, &StoreWidget::OnOfferExpired};
  }
  slot.section->EndUpdate();
}

// Puts the tutorial's offers first, in their own order, and then the other chests by ascending
// displayPrio. With the tutorial offer T and the chests A (2), T (0) and B (1), the cards are T,
// B, A.
void StoreWidget::LoadRecruits(Slot& slot) {
  slot.section->BeginUpdate();
  const auto* stores = Hub::Find<StoreManager>();
  const auto* gacha = Hub::Find<GachaManager>();
  auto offers = stores->GetAllCommanderStoreOffersForFaction(LocalPlayerUtils::Faction(),
                                                             LocalPlayerUtils::GetHomeBaseStrongholdLevel());
  const auto tutorialOffers = stores->GetTutorialOffers();
  const auto isTutorialOffer = [&](const auto* offer) { return engine::Contains(tutorialOffers, offer); };
  // A tutorial offer may also be among the regular ones. Without this it would be in the list
  // twice.
  std::erase_if(offers, isTutorialOffer);
  // Stable, so chests with equal priority keep the order in which the manager returned them.
  std::ranges::stable_sort(offers, {}, &CommanderStoreOfferConfig::displayPrio);
  offers.insert(offers.begin(), tutorialOffers.begin(), tutorialOffers.end());
  for (const CommanderStoreOfferConfig* offer : offers) {
    const auto box = gacha->GetBox(offer->gachaBox);
    const auto style = StoreCardBase::GetStyle(offer->storeCardStyle);
    // A chest is left out if its gacha box is unknown or its style does not exist. Offers, in
    // contrast, fall back to a default style.
    StoreCardBase* card = box && style ? slot.section->ReuseOrCreateCard(offer->id, *style) : nullptr;
    if (!card) continue;
    // While the tutorial leads the player step by step, only its own offers can be bought.
    if (NUEUtils::IsNUEOnRails() && !isTutorialOffer(offer)) card->HideCtaButton();
    // Looks up the box by name at each call instead of keeping it, so that the badge follows the
    // current number of ready draws. It stays off if the box no longer exists.
    card->EnableNotificationBadgeDelegate = [gacha, name = box->Name] {
      const auto currentBox = gacha->GetBox(name);
      return currentBox && CountReadyDraws(*currentBox) > 0;
    };
    card->Owner().GetOrAdd<CommanderStoreCardController>().Initialize(*offer, *card, box);
  }
  slot.section->EndUpdate();
}

// Reuses the cards of the section, and updates only those that have changed.
void StoreWidget::LoadItems(Slot& slot) {
  StoreCardSection& section = *slot.section;
  if (!slot.store) return section.DestroyCards();
  // Cards are reused by position. This works because the position decides the style: the wide
  // refresh card is always at 0, and small item cards follow.
  const auto getOrAddCard = [&](std::size_t index, Style style) {
    return index < section.Cards().size() ? section.Cards()[index].Get() : AddCard(section, style);
  };
  StoreCardBase& refreshCard = *getOrAddCard(0, Style::Wide);
  refreshCard.Owner().GetOrAdd<ItemStoreRefreshCardController>().Initialize(refreshCard, slot.store,
                                                                            {this, &StoreWidget::OnRefreshStoreFor});
  std::size_t nextCard = 1;
  for (std::size_t i = 0; i < slot.store->items.size(); ++i) {
    StoreCardBase& card = *getOrAddCard(nextCard, Style::Small);
    // If the controller turns an item down, its card stays free for the next item. With three
    // items of which the second is turned down, the first gets card 1 and the third gets card 2.
    if (card.Owner().GetOrAdd<ItemStoreCardController>().Initialize(slot.store, i, card)) ++nextCard;
  }
  // Removes what is left over from a longer list, and also a card that was created for an item at
  // the end that was turned down. The refresh card stays, since nextCard is at least 1.
  while (section.Cards().size() > nextCard) {
    StoreCardBase* card = section.Cards().back().Get();
    // Taken out of the section first, so that the section does not keep a destroyed card.
    section.RemoveCard(card);
    engine::DestroyNow(&card->Owner());
  }
}

void StoreWidget::LoadHCIAP(Slot& slot) {
  // These cards are not reused but built anew each time, which is why the controller can be added
  // below without looking for an existing one.
  slot.section->DestroyCards();
  const auto* payments = Hub::Find<Hux::Zentro::PaymentsManager>();
  if (!payments) return;
  for (const auto& product : payments->GetItemsForTab("hc")) {
    if (!engine::Contains(product->tabs, "hc")) continue;
    const std::string style = Hux::Dot::String("cardStyle", product->metadata);
    // A product with a missing or unknown "cardStyle" gets a wide card.
    StoreCardBase* card = AddCard(*slot.section, StoreCardBase::GetStyle(style).value_or(Style::Wide));
    if (card) card->Owner().Add<IAPStoreCardController>()->Initialize(product, *card);
  }
}

// Lays out the sections that have cards from left to right and hides the others. A section of
// width 500 at x = 0 gets its spacer at 532, and the next section starts at 564, which is also the
// first one's `end`.
void StoreWidget::Reposition() {
  int x = 0;
  for (Slot& slot : m_storeSections) {
    // Slots without cards get an `end` too, equal to their start, because ScrollToSection takes
    // the start of a section from the slot before it.
    slot.end = x;
    if (!slot.section) continue;
    const bool hasCards = !slot.section->Cards().empty();
    slot.section->Owner().SetActive(hasCards);
    slot.tab->SetVisible(hasCards);
    if (slot.spacer) slot.spacer->SetActive(hasCards);
    if (!hasCards) continue;
    slot.section->Owner().SetLocalPosition({x, kCardsTop, 0});
    slot.section->Reposition();
    x += slot.section->Width;
    if (slot.spacer) {
      slot.spacer->SetLocalPosition({x + kSpacerWidth / 2, kCardsTop, 0});
      x += kSpacerWidth;
    }
    slot.end = x;
  }
  m_tabs->Reposition();
  // The sections may have moved under an unchanged scroll position, so TrackPan must choose the
  // tab and the visible offers again.
  m_lastStripX = kUnknownX;
  if (m_isShown) PanelScrollView->RestrictWithinBounds(false);
}

// ---- Scrolling

void StoreWidget::ScrollToSection(StoreTab tab) {
  // Remembered even while the strip is hidden, so that Show can scroll there later.
  defaultTab = tab;
  if (!m_isShown || tab == StoreTab::Count) return;
  const auto tabSection = m_storeSections.begin() + static_cast<int>(tab);
  const int begin = tab == StoreTab::Offers ? 0 : std::prev(tabSection)->end;
  // How far the strip can move: its whole width minus the visible width. It is not positive if
  // everything fits on the screen.
  const float scrollRange =
      static_cast<float>(m_storeSections.back().end) - PanelScrollView->GetPanel()->FinalClipRegion().z;
  // The drag amount goes from 0 to 1. With a strip of 3000, a visible width of 1000 and a section
  // that begins at 1000, it is 1010 / 2000 = 0.505. A section that begins at 2500 would give more
  // than 1, so the strip stops at its right end.
  PanelScrollView->SetDragAmount(
      scrollRange > 0 ? std::min((static_cast<float>(begin) + kSkippedMargin) / scrollRange, 1.0f) : 0, 0);
  m_lastStripX = kUnknownX;
  if (!IsSectionVisible(tab)) return;
  // TrackPan must run first: it records the new position and may select the section in the middle,
  // which Select then overrides. As the position is the same in the next frame, the tapped tab
  // stays selected.
  TrackPan();
  Select(tab);
}

bool StoreWidget::IsSectionVisible(StoreTab tab) const {
  const Slot& slot = SlotOf(tab);
  // A slot without a section has no tab either, so the section is checked first. Reposition hides
  // the tabs of empty sections, so this is false for them as well.
  return slot.section && slot.tab->Visible();
}

// The section must be visible, because TrackPan reads the currencies of m_shownTab from it in each
// frame.
void StoreWidget::Select(StoreTab tab) {
  m_shownTab = tab;
  m_tabs->SetSelected(SlotOf(tab).tab->Info().index, /*force=*/false);
}

// When the window is resized, keeps the left edge of the visible part where it was.
void StoreWidget::HandleResize() {
  const float width = PanelScrollView->GetPanel()->FinalClipRegion().z;
  const float oldWidth = std::exchange(m_width, width);
  // The old width is 0 at the first call, when there is no earlier position to keep.
  if (oldWidth == width || oldWidth == 0) return;
  // The strip's position is relative to the center, which moves by half of the change. When the
  // width grows from 1000 to 1200, the strip moves by -100, and the left edge shows the same point
  // as before.
  PanelScrollView->MoveRelative({(oldWidth - width) / 2, 0});
  PanelScrollView->RestrictWithinBounds(true);
}

// Selects the section in the middle of the screen. After a tap on a tab, its section stays selected until the player
// scrolls, because it may be too short to reach the middle.
void StoreWidget::TrackPan() {
  // May move the strip, so it has to run before the position is read.
  HandleResize();
  // The point of the strip at the center of the screen is -stripX.
  const float stripX = PanelScrollView->Owner().LocalPosition().x;
  if (stripX != m_lastStripX) {
    m_lastStripX = stripX;
    for (int i = 0; i < static_cast<int>(StoreTab::Count); ++i) {
      const auto tab = static_cast<StoreTab>(i);
      // Takes the first visible section that ends to the right of the center. With ends at 564 and
      // 1100 and a stripX of -600, the first ends before 600, so the second is selected. If the
      // center is beyond the last section, the selection stays as it was.
      if (!IsSectionVisible(tab) || static_cast<float>(SlotOf(tab).end) <= -stripX) continue;
      Select(tab);
      break;
    }
    MarkOfferCardsVisible();
  }
  if (m_shownTab == StoreTab::Count) return;
  const HUDCurrencyFlags currencies = SlotOf(m_shownTab).section->CurrencyFlags;
  // This runs in every frame, so the flags are dispatched only when they differ.
  if (MenuStore::Instance().GetState()->HUDCurrencyFlags != currencies) {
    ReactiveViewLayer::Dispatcher::Dispatch(SetHUDCurrencyFlags{currencies});
  }
}

// Keeps the pictures of offers loaded only while their cards are visible.
void StoreWidget::MarkOfferCardsVisible() {
  const float width = PanelScrollView->GetPanel()->FinalClipRegion().z;
  // Where the strip begins, measured from the left edge of the visible part. With a width of 1000
  // and a position of -700, it is -200. Needs the m_lastStripX that TrackPan has just stored.
  const float stripStart = width / 2 + m_lastStripX;
  for (const StoreTab tab : {StoreTab::Offers, StoreTab::DailyDeals}) {
    for (const auto& card : SlotOf(tab).section->Cards()) {
      const float center = stripStart + card->Owner().Parent()->LocalPosition().x + card->Owner().LocalPosition().x;
      const auto cardWidth = static_cast<float>(card->Width());
      // Uses the full card width instead of half of it, so a picture is requested while its card
      // is still up to half a width outside. A card of width 300 centered at 1250 counts as
      // visible in a width of 1000, although it starts at 1100.
      card->Owner().Get<OfferStoreCardController>()->SetIsVisible(center - cardWidth < width &&
                                                                  center + cardWidth >= 0);
    }
  }
}

// ---- Events

void StoreWidget::OnUpdate() {
  // Event handlers only set the flag, so several purchases and expired offers in one frame lead to
  // a single refresh.
  if (std::exchange(wantsReloadOffers, false)) OffersManager::RefreshOffers({this, &StoreWidget::ReloadOffers});
  LoadStale();
  // After LoadStale, so that cards created in this frame are included.
  if (std::exchange(m_wantsPrices, false)) UpdatePrices();
  if (m_isShown) TrackPan();
}

void StoreWidget::OnResourceChange(const Hux::Zentro::ResourcesStatus&) {
  ShowBalance();
  // The balance is updated at once, but going through all cards waits for OnUpdate, however many
  // resources change in a frame.
  m_wantsPrices = true;
}

void StoreWidget::ShowBalance() { hcLabel->SetText(Hux::Localizer::FormatLong(LocalPlayerUtils::hc())); }

// Updates the cards whose look depends on what the player owns. Cards of chests and pearls have
// none of these controllers and are left alone.
void StoreWidget::UpdatePrices() {
  for (const Slot& slot : m_storeSections) {
    if (!slot.section) continue;
    for (const auto& card : slot.section->Cards()) {
      if (auto* offer = card->Owner().Get<OfferStoreCardController>()) offer->ShowPrice();
      if (auto* refreshCard = card->Owner().Get<ItemStoreRefreshCardController>()) refreshCard->UpdateState();
      if (auto* item = card->Owner().Get<ItemStoreCardController>()) item->UpdateState();
    }
  }
}

// Fills the section that sells pearls, and updates the prices of offers: the payment service may reply later than the
// stores. If the player had opened the store to buy pearls, scrolls to that section again.
void StoreWidget::OnPayoutsFetched() {
  Slot& slot = SlotOf(StoreTab::Currency);
  // Products that are already on sale are not rebuilt when the payment service reports again.
  if (!slot.section->Cards().empty()) return;
  slot.isStale = true;
  ReloadOffers();
  // Makes LoadStale call Show again once the sections are filled, and Show scrolls to defaultTab.
  // If the player taps another tab before that, defaultTab changes and Show goes there instead.
  if (defaultTab == StoreTab::Currency) m_isShown = false;
}

void StoreWidget::OnOfferPurchased(const OffersManager::Offer& offer, bool success) {
  // If the player could afford the offer and the purchase still failed, the offers may be out of
  // date, so they are fetched again. Only a lack of funds leads to the section that sells pearls.
  if (success || OffersManager::CanAffordOffer(*offer)) {
    wantsReloadOffers = true;
  } else {
    ScrollToSection(StoreTab::Currency);
  }
}

// Hides the card until the store closes instead of destroying it, because a purchase may still report to it.
void StoreWidget::OnOfferExpired(const OffersManager::Offer&, StoreCardBase* card) {
  card->Owner().SetActive(false);
  // The event does not tell which of the two sections has the card, so both are asked to remove
  // it.
  for (const StoreTab tab : {StoreTab::Offers, StoreTab::DailyDeals}) SlotOf(tab).section->RemoveCard(card);
  // Moves the card out of its section's object, so that it lives as long as the widget.
  card->Owner().SetParent(&Owner());
  Reposition();
  wantsReloadOffers = true;
}

void StoreWidget::OnRefreshStoreFor(const StoreDataPtr& store) {
  if (!store) return;  // the request failed
  const StoreTab tab = StoreManager::GetStoreTabByStoreId(store->storeId);
  // Refuses ids that belong to no section, sections that show no store, and those that are
  // switched off or not available yet.
  if (tab == StoreTab::Count || !*kSections[static_cast<std::size_t>(tab)].storeId || !SlotOf(tab).section ||
      !IsSectionAvailable(tab)) {
    return engine::log::Info("OnRefreshStoreFor Failed for storeId: {}", store->storeId);
  }
  SlotOf(tab).store = store;
  if (!m_isShown) return;  // the sections are still being filled
  // The refresh card's own controller may be what called this. Its card survives, because
  // LoadItems reuses the first card.
  LoadItems(SlotOf(tab));
  Reposition();
}

void StoreWidget::OnTerms() {
  const Hub& hub = *Hub::Instance();
  hub.URLManager->HandleUrl(hub.TosManager->GetToSLink(), "storeterms");
}

void StoreWidget::OnGachaOdds() {
  const Hub& hub = *Hub::Instance();
  hub.URLManager->HandleUrl(hub.TosManager->GetGachaOddsLink(), "storegachaodds");
}

void StoreWidget::OnDestroy() {
  StopListening();
  // All offers of this list count as seen once the store closes, even if the player never scrolled
  // to them. Daily deals are not marked here.
  for (const OffersManager::Offer& offer : OffersManager::GetStoreOfferList()) {
    if (!LocalPlayerUtils::HasSeen(offer->Uid())) LocalPlayerUtils::MarkSeen(offer->Uid());
  }
}

// ---- For tours

std::string StoreWidget::PointAtMostAffordableItemForTrials() const {
  // Finds the item with the highest cost that the player can pay. The quantities of all goods in a
  // cost are simply added up, whatever their kind: 5 of one and 10 of another make 15. The refresh
  // card is skipped because it has no item controller. If the section is missing or nothing is
  // affordable, the result is empty.
  const StoreCardSection* section = SlotOf(StoreTab::Campaign).section.Get();
  const StoreCardBase* mostExpensiveCard = nullptr;
  std::int64_t highestCost = 0;
  for (std::size_t i = 0; section && i < section->Cards().size(); ++i) {
    const auto* item = section->Cards()[i]->Owner().Get<ItemStoreCardController>();
    if (!item || !LocalPlayerUtils::CanAffordCost(item->Item().costs)) continue;
    std::int64_t cost = 0;
    for (const RedeemerObject& good : item->Item().costs) cost += good.quantity;
    // With equal costs the later card wins, and an item that costs nothing can be chosen too.
    if (cost < highestCost) continue;
    highestCost = cost;
    mostExpensiveCard = section->Cards()[i].Get();
  }
  return PointAt(mostExpensiveCard);
}

// If several chests have a matching ID, points at the last one.
std::string StoreWidget::PointAtPremiumGacha() const {
  const StoreCardBase* bestCard = nullptr;
  for (const auto& card : SlotOf(StoreTab::Recruits).section->Cards()) {
    const auto* chest = card->Owner().Get<CommanderStoreCardController>();
    if (chest && engine::ContainsText(chest->ID, "gacha_prem_token")) bestCard = card.Get();
  }
  return PointAt(bestCard);
}
