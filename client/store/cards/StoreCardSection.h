#pragma once

#include <string_view>
#include <utility>
#include <vector>

#include "client/store/cards/StoreCardBase.h"
#include "client/ui/hud/HUDFlags.h"

// The cards of one tab of the store, in columns from left to right: two low ones of the same size share one.
class StoreCardSection : public engine::Component {
 public:
  static constexpr int kHeight = 424, kLeastWidth = 670;

  static StoreCardSection* Create(engine::SceneObject& container, HUDCurrencyFlags currencyFlags);

  int Width = 0;                                             // as the last Reposition left it
  HUDCurrencyFlags CurrencyFlags = HUDCurrencyFlags::None;  // what the HUD shows while the player is here

  const std::vector<engine::Ref<StoreCardBase>>& Cards() const { return cards; }
  void AddCard(StoreCardBase* card);
  // Between these two a section is filled anew. The card of a thing that is still there stays, with whatever the player
  // has open of it. `id` is that of its controller.
  void BeginAnew() { old_ = std::exchange(cards, {}); }
  StoreCardBase* CardOf(std::string_view id, StoreCardBase::Style style);  // null, and a log line, for no style
  void EndAnew();

  void RemoveCard(StoreCardBase* card);  // and destroys it at once, as DestroyCards does: nobody finds it any more
  void DestroyCards();
  void Reposition();

 private:
  std::vector<engine::Ref<StoreCardBase>> cards;
  std::vector<engine::Ref<StoreCardBase>> old_;  // that nobody has asked for again yet
};
