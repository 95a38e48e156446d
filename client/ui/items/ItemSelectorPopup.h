#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "client/ui/items/ItemSelectorUtils.h"
#include "client/ui/kit/NoxPopup.h"
#include "client/ui/kit/TapPause.h"
#include "toolkit/layout/Grid.h"

// Lets the player use items for one purpose, such as shortening a construction. The data provider defines it:
//
//   ItemSelectorPopup::Open(std::make_shared<BuildingRushISDP>(building));
class ItemSelectorPopup : public NoxPopup {
 public:
  struct InitInfo {
    std::shared_ptr<BasicISDP> dataProvider;
  };

  static void Open(std::shared_ptr<BasicISDP> dataProvider,
                   const Hux::Action<const Hux::WindowInfoPtr&>& closeCallback = {});
  static bool IsOpen();

  // ---- Cards
  bool SelectCard(std::int32_t index);  // false if there is no such card
  void DeselectAll();
  void RefreshCards();  // refreshes which cards are usable, the selection, and the button
  void OnCardSelected() { RefreshCards(); }
  bool IncludeBuyThroughIfBuyable() const { return m_dataProvider->IncludeBuyThroughIfBuyable(); }
  std::int32_t MaxCost() const { return m_maxCost; }  // price of finishing everything when a price was last shown

  void SetupWindow() override;
  void WindowReEntry() override;
  void TeardownWindow() override;
  void OnBackClicked() override;

  static void describe(auto& type) {
    Fields<&ItemSelectorPopup::GridItems, &ItemSelectorPopup::NoItemsLabel, &ItemSelectorPopup::CtaButtonBlocker,
           &ItemSelectorPopup::ItemSelectorButtonContainer>(type);
  }

 protected:
  void OnUpdate() override;

 private:
  enum class ItemButtonState { Unset, Use, Buy };

  void SetUpButton();
  void SetUpHud();
  void UpdateCards();
  void SelectAutomatically();
  void OnInventoryChanged(std::string_view, std::int32_t) { RefreshCards(); }
  void OnTappedOutside(engine::SceneObject*) { CloseWindow(); }

  void UpdateButton();
  void ShowButton();
  void ShowPrice(std::int32_t price);
  engine::Routine TransitionToHCCor(bool fadeInOnly);
  void EndTransition();

  void OnButtonTapped();
  bool UseItem(const Item& item, bool needsBuy);
  void FinishAll(const Item& item);
  void EndTap(const Item& item, bool isUsed);
  void EndWaiting();

  engine::Ref<toolkit::Grid> GridItems;
  engine::Ref<toolkit::Label> NoItemsLabel;
  engine::Ref<toolkit::Widget> CtaButtonBlocker, ItemSelectorButtonContainer;
  engine::Ref<CTAButton> CtaButton;
  std::shared_ptr<BasicISDP> m_dataProvider;
  ItemSelectorUtils::Items m_validItems;  // in the order of the cards
  ItemSelectorUtils::Cards m_cards;
  engine::Ref<ItemSelectorCard> m_selectedCard;  // null if the selected card can't be used
  ItemButtonState m_buttonState = ItemButtonState::Unset;
  TapPause m_pause;            // after opening, when taps may still be meant for the window below
  bool m_isUsingItem = false;  // a tap is using an item, after which another card may be selected
  bool m_wasWaiting = false;
  std::int32_t m_maxCost = 0;
  float m_waitedSeconds = 0;            // since the popup began to wait for a response
  int m_waitSession = 0;                // session in which the popup began to wait; when it ends, so does the wait
  std::string m_hcIcon, m_buttonLabel;  // members, to avoid allocations in every frame
};
