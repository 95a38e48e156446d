#pragma once

#include <string>

#include "client/sdk/social/Alliance.h"

// The members of an alliance, sorted by their rank or by what is counted of them.
struct AllianceMemberListPopup {
  static constexpr const char *RANK_STAT = "rank", *CAMPAIGN_STAT = "camp";

  static void Open(const Hux::Zentro::Alliance& alliance, const std::string& defaultStat = RANK_STAT);
};
