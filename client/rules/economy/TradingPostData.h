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

// One boat with what it asks for.
struct TradingPostCaravanData {
  std::vector<TradingPostOrderData> orders;
  std::string startingCaravanId;  // the row that filled it; empty when chance did
  std::string boatId;
  std::int64_t availableTS = 0;  // when it is back, in seconds; 0: it is there

  static void describe(auto& type) {
    Fields<&TradingPostCaravanData::orders, &TradingPostCaravanData::startingCaravanId,
           &TradingPostCaravanData::boatId, &TradingPostCaravanData::availableTS>(type);
  }
};

// What a base trades. The server draws the same orders from the same seed.
struct TradingPostData {
  std::vector<TradingPostCaravanData> caravans;  // in the order in which the boats were unlocked
  RandomMC RNG;
  std::string lastStartingCaravan;  // of the first ones, which are fixed; "done" after the last of them

  static void describe(auto& type) {
    Fields<&TradingPostData::caravans, &TradingPostData::RNG, &TradingPostData::lastStartingCaravan>(type);
  }
};
