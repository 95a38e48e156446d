#pragma once

#include <memory>
#include <string>

#include "client/ui/kit/NoxModal.h"

namespace Hux::Zentro {
class Offer;
}

// An action: the player has seen an offer that showed in his home region.
struct RegionOfferPopupClosed {};

// An offer that shows by itself. It closes once it was bought.
class OfferPopup : public NoxModal {
 public:
  using Offer = std::shared_ptr<const Hux::Zentro::Offer>;
  static constexpr std::string_view kName = "OfferPopup";

  static Hux::WindowInfoPtr Open(const Offer& offer, const std::string& location);
  static bool IsOpen();
};
