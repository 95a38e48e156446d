#pragma once

#include <string_view>

// Shows offers of the store when they suit what the player does; there are none yet. Hux::Zentro's holds them.
struct OffersManager {
  static void EnableOffersListener(bool /*on*/) {}  // whether one that comes shows at once
  static void MaybeShowOfferForTrigger(std::string_view /*trigger*/) {}
};
