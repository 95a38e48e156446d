#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/store/cards/StoreCardController.h"
#include "client/ui/view/Listening.h"

namespace Hux::Zentro {
class Offer;
}

// Shows an offer on a card, and buys it.
class OfferStoreCardController : public StoreCardController, public Hux::Listening {
 public:
  using Offer = std::shared_ptr<const Hux::Zentro::Offer>;

  Hux::Action<const Offer&, bool> onPurchaseComplete;  // false if the purchase failed or the player can't afford it
  Hux::Action<const Offer&, StoreCardBase*> onOfferExpired;

  // `loadBGByVisiblity`: the picture is loaded only while the card is visible. Daily deals show no remaining time.
  void Initialize(const Offer& offer, StoreCardBase& storeCard, bool loadBGByVisiblity, bool isDailyDeal);
  void SetIsVisible(bool isVisible);
  void ShowPrice();  // also shows whether the player can afford it

  bool CanAffordCosts() const override;
  void DoBuy();

  // Returns the picture of the offer for cards of this style.
  static std::string GetBackgroundPath(const Hux::Zentro::Offer& offer, StoreCardBase::Style cardStyle);

 private:
  using Rewards = std::vector<Hux::Zentro::RedeemerItem>;

  void ShowContent();
  void HidePrice(std::string_view kind);
  void Tick();
  void OnClickCard();
  static void OnBought(const engine::Ref<OfferStoreCardController>& card, const Rewards& rewards);
  static void OnRefused(const engine::Ref<OfferStoreCardController>& card, const std::string& error);
  void NotifyPurchaseComplete(bool success);

  Offer offer;
  bool m_isVisible = false;
  bool m_loadBGByVisiblity = false;
  std::string m_deferredBGPath;
  std::optional<int> m_purchaseSession;  // the session in which a purchase is under way
};
