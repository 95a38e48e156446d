#pragma once

#include "standins/backend/Call.h"

namespace standins {

// What is sold, what chests hold, and which prizes there are. It is read once, and nobody may change it.
class StorePlan : public Service {
 public:
  void Load(Call& call) override {
    if (plan.IsNull()) plan = ReadTable(call.package, "text/standins/store.json");
  }
  engine::Json plan;
};

}  // namespace standins
