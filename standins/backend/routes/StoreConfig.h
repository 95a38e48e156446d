#pragma once

#include <stdexcept>
#include <string>
#include <string_view>

#include "client/core/text/Culture.h"
#include "standins/backend/Call.h"

namespace standins {

// The contents of text/standins/store.json: what is sold, what chests hold, and which prizes there are. The file is
// read once, and nobody may change `data`.
class StoreConfig : public Service {
 public:
  void Load(Call& call) override {
    if (data.IsNull()) data = ReadTable(call.package, "text/standins/store.json");
  }
  // Formats a price for that language, or for English if the language is unknown.
  static std::string FormatPrice(const engine::Json& euros, std::string_view language) {
    try {
      return Hux::Culture(std::string(language)).FormatPrice(euros.Number(), "EUR");
    } catch (const std::invalid_argument&) {
      return Hux::Culture("en").FormatPrice(euros.Number(), "EUR");
    }
  }
  engine::Json data;
};

}  // namespace standins
