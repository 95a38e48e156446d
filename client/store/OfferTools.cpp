#include "client/sdk/hub/Hub.h"
#include "client/sdk/store/OffersManager.h"
#include "client/store/OfferPopup.h"
#include "engine/gui/DevMenu.h"

// Opens the next offer, even if it wouldn't open automatically now.
const engine::DevMenu showNext("Store/Next offer", [] {
  const auto* service = Hux::Zentro::Hub::Find<Hux::Zentro::OffersManager>();
  const auto offers = service ? service->GetOffers() : Hux::Zentro::OffersManager::OfferList();
  static std::size_t turn = 0;
  if (!offers.empty()) OfferPopup::Open(offers[turn++ % offers.size()], {});
});
