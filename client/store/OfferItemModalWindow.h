#pragma once

#include <string>
#include <vector>

#include "client/ui/kit/GenericModal.h"

// Lists goods, such as those of a pack.
struct OfferItemModalWindow {
  // `useFinder`: the goods lead to where there is more of them.
  static void Open(const std::string& title, const std::vector<RedeemerObject>& items, bool /*useFinder*/,
                   const std::string& subtitle = {}) {
    GenericModal::Open({.title = title, .msg = subtitle, .leftButtonText = "ID_UI_OKAY", .rewards = items});
  }
};
