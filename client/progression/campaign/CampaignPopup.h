#pragma once

#include <string>
#include <string_view>

#include "client/core/runtime/Action.h"

// The map of the campaign. There is none to look at yet.
struct CampaignPopup {
  // `closed` hears that the player leaves, and whether a battle begins; `nid` is the node that he is to see.
  static void Open(const Hux::Action<bool>& closed, const std::string& nid, std::string_view fromMode);
};
