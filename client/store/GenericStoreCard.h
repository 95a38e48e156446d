#pragma once

#include <string_view>

// A card of the store with a price.
struct GenericStoreCard {
  static void NotEnoughItems(std::string_view itemId);  // tells the player that he has too little of it
};
