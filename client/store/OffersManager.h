#pragma once

#include <string_view>

// Shows offers of the store when they suit what the player does. There are none yet.
struct OffersManager {
  static void MaybeShowOfferForTrigger(std::string_view /*trigger*/) {}
};
