#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "client/core/runtime/Action.h"

struct BuildingData;
struct TradingPostCaravanData;
struct TradingPostData;
struct TradingPostOrderData;

// A boat of the home base's trading post, as views know it: pushes and commands replace the records behind it, so these
// are looked up for each use. Null where there is none, or none any more.
struct PostBoat {
  std::string post;  // the building's id
  int index = -1;

  std::shared_ptr<BuildingData> Building() const;
  const TradingPostData* Post() const;
  const TradingPostCaravanData* Caravan() const;
  const TradingPostOrderData* Order(int order) const;
  std::int32_t SecondsAway() const;  // 0 without a boat
  std::int32_t RushPrice() const;    // in "hc", to have it back at once; the building must be there
  // The player is asked whether it shall leave for other orders. What he has delivered is lost then.
  void AskToSendAway(const Hux::Action<>& onSentAway) const;
};
