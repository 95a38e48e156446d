#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "client/core/runtime/Action.h"

struct BuildingData;
struct TradingPostCaravanData;
struct TradingPostData;
struct TradingPostOrderData;

// Identifies a boat of the home base's trading post for views. Pushes and commands replace the records behind it, so
// each call looks them up again, and returns null if the record does not exist.
struct PostBoat {
  std::string post;  // the building's id
  int index = -1;

  std::shared_ptr<BuildingData> Building() const;
  const TradingPostData* Post() const;
  const TradingPostCaravanData* Caravan() const;
  const TradingPostOrderData* Order(int order) const;
  std::int32_t SecondsAway() const;  // 0 if there is no boat
  std::int32_t RushPrice() const;    // price in "hc" of calling the boat back immediately; the building must exist
  // Sends the boat away to get other orders. The goods already delivered are lost.
  void SendAway() const;
  // Asks the player first. Calls back only after "Yes".
  void AskToSendAway(const Hux::Action<>& onSentAway) const;
};
