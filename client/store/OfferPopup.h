#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/ui/kit/NoxModal.h"
#include "client/ui/kit/TapPause.h"

namespace Hux::IAP {
class Item;
}
namespace Hux::Zentro {
class Offer;
struct RedeemerItem;
}  // namespace Hux::Zentro
class OfferStoreCardController;

// A popup with a single offer, on the same card as in the store. Closes after the purchase, and also if the purchase is
// refused or the player lacks pearls.
class OfferPopup : public NoxModal {
 public:
  using Offer = std::shared_ptr<const Hux::Zentro::Offer>;
  static constexpr std::string_view kName = "OfferPopup";

  static Hux::WindowInfoPtr Open(const Offer& offer, const std::string& location);
  static bool IsOpen();

  void SetupWindow() override;
  void OnIntroTransitionComplete() override;
  void TeardownWindow() override;
  // Closes it only if it has no card: the player may have aimed at what it has just covered.
  void OnClickBackground(SceneObject*) override;

  static void describe(auto& type) { Fields<&OfferPopup::Body>(type); }

 private:
  struct InitInfo {
    Offer offerData;
    std::string location;
  };

  void AddCard(const Offer& offer);
  void OnBuyClicked();
  void OnCloseButton(SceneObject*);
  void OnPurchased(const Offer& offer, bool success);
  void OnIAPSucceeded(const std::shared_ptr<const Hux::IAP::Item>&, const std::vector<Hux::Zentro::RedeemerItem>&);

  engine::Ref<SceneObject> Body;
  engine::Ref<OfferStoreCardController> controller_;
  std::string location_;
  TapPause pause_;
};
