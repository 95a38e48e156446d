#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/rules/data/RedeemerObject.h"
#include "client/ui/kit/NoxModal.h"

namespace Hux::Zentro {
class Offer;
}
class OfferItemModalWidget;
class OfferStoreCardController;

// Lists the goods of an offer, which can be bought here, or any other goods. `useFinder`: tapping a good leads to where
// the player can get more of it.
class OfferItemModalWindow : public NoxModal {
 public:
  using Items = std::vector<RedeemerObject>;
  using Offer = std::shared_ptr<const Hux::Zentro::Offer>;

  struct OfferInitInfo {
    Offer offer;
    engine::Ref<OfferStoreCardController> storeCardController;
    bool useFinder = true;
  };
  struct ItemListInitInfo {
    std::string title = {}, subtitle = {}, description = {}, discount = {};
    bool showOkayButton = false;
    Items items = {};
    bool useFinder = true;
  };

  static Hux::WindowInfoPtr Open(const Offer& offer, OfferStoreCardController& storeCardController, bool useFinder);
  static Hux::WindowInfoPtr Open(const std::string& title, const Items& items, bool useFinder,
                                 const std::string& subtitle = {}, const std::string& discount = {},
                                 bool showOkayButton = false);
  static Hux::WindowInfoPtr Open(const ItemListInitInfo& info);

  void SetupWindow() override;

  static void describe(auto& type) { Fields<&OfferItemModalWindow::Body>(type); }

 private:
  void Close() { CloseWindow(); }

  engine::Ref<OfferItemModalWidget> Body;
};
