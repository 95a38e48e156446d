#pragma once

struct BaseData;

// The boats that trade with a base.
struct TradingPostUtils {
  static void AddCaravans(BaseData& /*base*/) {}  // there are none yet
};
