#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>

#include "client/sdk/store/PaymentsListener.h"
#include "client/store/OffersManager.h"
#include "client/store/StoreManager.h"
#include "client/ui/view/Listening.h"
#include "engine/scene/Component.h"
#include "toolkit/scroll/ScrollView.h"
#include "toolkit/text/Label.h"

class NoxTab;
class StoreCardBase;
class StoreCardSection;
class TabsWidget;
namespace Hux::Zentro {
class ResourcesStatus;
}

// Everything that is for sale: a strip with a section of cards for each StoreTab, and a row of tabs that scroll to
// them. Empty sections are hidden.
class StoreWidget : public engine::Component, public Hux::Listening {
 public:
  static StoreWidget* Instance();  // null while the store is closed

  void Initialize(StoreTab defaultTab);
  void ScrollToSection(StoreTab tab);                  // takes effect once the cards are loaded
  void FetchNewOffers() { wantsReloadOffers = true; }  // takes effect in the next frame

  // ---- For tours
  // Points at the most expensive item of the campaign that the player can afford. Returns the key of the pointer, or ""
  // if there is no such card.
  std::string PointAtMostAffordableItemForTrials() const;
  // Points at the best chest. Returns the key of the pointer, or "" if there is no such card.
  std::string PointAtPremiumGacha() const;

  static void describe(auto& type) {
    Fields<&StoreWidget::TabsContainer, &StoreWidget::PanelScrollView, &StoreWidget::Spinner, &StoreWidget::hcLabel>(
        type);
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
    Ref<engine::SceneObject> spacer;  // gap after the section
    StoreDataPtr store;               // source of the items; null for other sections
    int end = 0;                      // position in the strip where the section and its spacer end
    bool isStale = false;             // its cards have to be updated
  };

  // ---- Loading
  void ListenToPayments();
  void InitSections();
  void FetchStores();
  void OnStoreResponse();
  void ReloadOffers();
  void LoadStale();
  void Load(StoreTab tab);
  void LoadOffers(Slot& slot, const OffersManager::Offers& offers, bool areDailyDeals);
  void LoadRecruits(Slot& slot);
  void LoadItems(Slot& slot);
  void LoadHCIAP(Slot& slot);
  void Reposition();
  void Show();  // called once everything is loaded

  // ---- Scrolling
  void TrackPan();
  void HandleResize();
  bool IsSectionVisible(StoreTab tab) const;
  void Select(StoreTab tab);
  void MarkOfferCardsVisible();

  // ---- Events
  void OnOfferPurchased(const OffersManager::Offer& offer, bool success);
  void OnOfferExpired(const OffersManager::Offer& offer, StoreCardBase* card);
  void OnPayoutsFetched();
  void OnPaymentFailed(const std::string&, bool) { wantsReloadOffers = true; }
  void OnPaymentSucceeded(const Hux::Zentro::PaymentsListener::Item&, const OffersManager::Rewards&) {
    wantsReloadOffers = true;
  }
  void OnRefreshStoreFor(const StoreDataPtr& store);
  void OnResourceChange(const Hux::Zentro::ResourcesStatus&);
  void OnInventoryChange(std::string_view, std::int32_t) { m_wantsPrices = true; }
  void ShowBalance();
  void UpdatePrices();
  void OnTerms();
  void OnGachaOdds();

  Slot& SlotOf(StoreTab tab) { return m_storeSections.at(static_cast<std::size_t>(tab)); }
  const Slot& SlotOf(StoreTab tab) const { return m_storeSections.at(static_cast<std::size_t>(tab)); }

  Ref<toolkit::Widget> TabsContainer;
  Ref<toolkit::ScrollView> PanelScrollView;
  Ref<engine::SceneObject> Spinner;  // visible until the cards are loaded
  Ref<toolkit::Label> hcLabel;       // the player's premium currency
  Ref<TabsWidget> m_tabs;
  std::array<Slot, static_cast<std::size_t>(StoreTab::Count)> m_storeSections;
  StoreTab defaultTab = StoreTab::Offers, m_shownTab = StoreTab::Count;
  int m_pendingStores = 1;  // pending stores, plus 1 until all of them were requested
  bool m_isShown = false, wantsReloadOffers = false, m_wantsPrices = false;
  float m_lastStripX = 0;  // position of the strip in the last frame
  float m_width = 0;       // width of the visible part
};
