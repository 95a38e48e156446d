#pragma once

#include <array>
#include <string>

#include "client/sdk/store/PaymentsListener.h"
#include "client/store/OffersManager.h"
#include "client/store/StoreManager.h"
#include "client/ui/view/Listening.h"
#include "engine/scene/Component.h"
#include "toolkit/scroll/ScrollView.h"

class NoxTab;
class StoreCardBase;
class StoreCardSection;
class TabsWidget;
namespace Hux::Zentro {
class ResourcesStatus;
}

// All that is for sale: a strip of sections with cards, one for each StoreTab, and a row of tabs that lead to them.
// Sections that have nothing to sell are not seen.
class StoreWidget : public engine::Component, public Hux::Listening {
 public:
  static StoreWidget* Instance();  // null while the store is closed

  void Initialize(StoreTab defaultTab);
  void ScrollToSection(StoreTab tab);  // once it is there

  // Point at a card, for a tour: the dearest of the campaign's that the player can pay, or the best chest. They return
  // the pointer's key, or nothing.
  std::string PointAtMostAffordableItemForTrials() const;
  std::string PointAtPremiumGacha() const;

  static void describe(auto& type) {
    Fields<&StoreWidget::TabsContainer, &StoreWidget::PanelScrollView, &StoreWidget::Spinner>(type);
    type.method("OnTerms", &StoreWidget::OnTerms);
    type.method("OnGachaOdds", &StoreWidget::OnGachaOdds);
  }

 protected:
  void OnUpdate() override;
  void OnDestroy() override;

 private:
  template <class T>
  using Ref = engine::Ref<T>;

  struct Slot {
    Ref<StoreCardSection> section;  // null: the feature is switched off
    Ref<NoxTab> tab;
    Ref<engine::SceneObject> spacer;  // behind it
    StoreDataPtr store;               // whose items it has, if it is one of those
    int end = 0;                      // in the strip, with the spacer
    bool isStale = false;             // its cards are still to be made
  };

  // ---- What there is
  void ListenToPayments();
  void InitSections();
  void FetchStores();
  void OnStoreAnswered();
  void ReloadOffers();
  void LoadStale();
  void Load(StoreTab tab);
  void LoadOffers(Slot& slot, const OffersManager::Offers& offers, bool areDailyDeals);
  void LoadRecruits(Slot& slot);
  void LoadItems(Slot& slot);
  void LoadHCIAP(Slot& slot);
  void Reposition();
  void Show();  // all is there

  // ---- Where the player is
  void TrackPan();
  void FollowSize();
  bool IsSeen(StoreTab tab) const;
  void Select(StoreTab tab);
  void MarkOfferCardsVisible();

  // ---- What happens
  void OnOfferPurchased(const OffersManager::Offer& offer, bool success);
  void OnOfferExpired(const OffersManager::Offer& offer, StoreCardBase* card);
  void OnPayoutsFetched();
  void OnOffersUpdated() { wantsReloadOffers = true; }
  void OnPaymentFailed(const std::string&, bool) { wantsReloadOffers = true; }
  void OnPaymentSucceeded(const Hux::Zentro::PaymentsListener::Item&, const OffersManager::Rewards&) {
    wantsReloadOffers = true;
  }
  void OnRefreshStoreFor(const StoreDataPtr& store);
  void OnResourceChange(const Hux::Zentro::ResourcesStatus&) { m_wantsPrices = true; }
  void OnInventoryChange(std::string_view, std::int32_t) { m_wantsPrices = true; }
  void UpdatePrices();
  void OnTerms();
  void OnGachaOdds();

  Slot& SlotOf(StoreTab tab) { return m_storeSections.at(static_cast<std::size_t>(tab)); }
  const Slot& SlotOf(StoreTab tab) const { return m_storeSections.at(static_cast<std::size_t>(tab)); }

  Ref<toolkit::Widget> TabsContainer;
  Ref<toolkit::ScrollView> PanelScrollView;
  Ref<engine::SceneObject> Spinner;  // until the cards are there
  Ref<TabsWidget> m_tabs;
  std::array<Slot, static_cast<std::size_t>(StoreTab::Count)> m_storeSections;
  StoreTab defaultTab = StoreTab::Offers, m_shownTab = StoreTab::Count;
  int m_waitingFor = 1;  // so many stores, and Initialize
  bool m_isShown = false, wantsReloadOffers = false, m_wantsPrices = false;
  float m_lastPlace = 0;  // of the strip, when it was last looked at
  float m_width = 0;      // of what is seen of it
};
