#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/rules/data/RandomMC.h"

struct TradingPostOrderData {
  std::string item;
  std::int32_t quantity = 0;
  std::int32_t complete = 0;  // 1: delivered

  static void describe(auto& type) {
    Fields<&TradingPostOrderData::item, &TradingPostOrderData::quantity, &TradingPostOrderData::complete>(type);
  }
};

// A boat and its orders.
struct TradingPostCaravanData {
  std::vector<TradingPostOrderData> orders;
  std::string startingCaravanId;  // id of the StartingTradingPostCaravans row with its orders; empty: random orders
  std::string boatId;
  std::int64_t availableTS = 0;  // time of return, in seconds; 0: in port

  static void describe(auto& type) {
    Fields<&TradingPostCaravanData::orders, &TradingPostCaravanData::startingCaravanId, &TradingPostCaravanData::boatId,
           &TradingPostCaravanData::availableTS>(type);
  }
};

// A base's trading post. The server draws the same orders from the same seed.
struct TradingPostData {
  std::vector<TradingPostCaravanData> caravans;  // in the order in which the boats were unlocked
  RandomMC RNG;
  std::string lastStartingCaravan;  // row of the latest scripted orders; "done" when there are no more

  static void describe(auto& type) {
    Fields<&TradingPostData::caravans, &TradingPostData::RNG, &TradingPostData::lastStartingCaravan>(type);
  }
};
