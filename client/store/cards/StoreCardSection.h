#pragma once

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
  void RemoveCard(StoreCardBase* card);  // and destroys it at once, as DestroyCards does: nobody finds it any more
  void DestroyCards();
  void Reposition();

 private:
  std::vector<engine::Ref<StoreCardBase>> cards;
};
