#pragma once

#include <string_view>
#include <utility>
#include <vector>

#include "client/store/cards/StoreCardBase.h"
#include "client/ui/hud/HUDFlags.h"

// The cards of one tab of the store, in columns from left to right. Two low cards of the same style share a column.
class StoreCardSection : public engine::Component {
 public:
  static constexpr int kHeight = 424, kMinWidth = 670;

  static StoreCardSection* Create(engine::SceneObject& container, HUDCurrencyFlags currencyFlags);

  int Width = 0;                                            // set by Reposition
  HUDCurrencyFlags CurrencyFlags = HUDCurrencyFlags::None;  // what the HUD shows while this section is selected

  const std::vector<engine::Ref<StoreCardBase>>& Cards() const { return cards; }
  void AddCard(StoreCardBase* card);
  // To update the cards, call BeginUpdate, then ReuseOrCreateCard for each thing for sale, then EndUpdate. A thing that
  // is still for sale keeps its card, and with it any window that the player has opened from the card. `id` is the
  // controller's ID.
  void BeginUpdate() { unclaimedCards_ = std::exchange(cards, {}); }
  StoreCardBase* ReuseOrCreateCard(std::string_view id, StoreCardBase::Style style);  // null if there is no such style
  void EndUpdate();

  void RemoveCard(StoreCardBase* card);  // moves it to the top level of the scene, where the caller takes it over
  void DestroyCards();                   // immediately, so that nothing finds the cards anymore
  void Reposition();

 private:
  std::vector<engine::Ref<StoreCardBase>> cards;
  std::vector<engine::Ref<StoreCardBase>> unclaimedCards_;  // cards from before BeginUpdate that are not reused yet
};
