#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Json.h"

namespace Hux::Zentro {

// A line of what the backend gives or takes: so much of something. Store items, prizes and rewards are lists of them,
// which Dot::List reads without those that are not valid.
struct RedeemerItem {
  static constexpr std::int32_t kUnknownBalance = -2;  // of a line whose table has none

  std::string Type;  // the kind: "res" resources, "inv" items, "gs" tokens, "gent" what was bought for good
  std::string Data;  // what of that kind: an item's id, "hc"
  std::int32_t Quantity = 0;
  std::string Action;
  std::int32_t Balance = 0;
  engine::Json Source = engine::Json::Table();  // the table that it was read from
  std::int32_t MaxQuantity = 0;
  std::int32_t MinQuantity = 0;
  std::string Header;
  std::string Footer;

  RedeemerItem(std::string type, std::string data, std::int32_t quantity, engine::Json source = engine::Json::Table());
  // With `lookup`, types and data that begin with its "keyPrefix" stand for what its "lookupMap" has of them.
  explicit RedeemerItem(const engine::Json& table, const engine::Json& lookup = {});

  bool IsValid() const { return Quantity >= 1 && !Type.empty(); }
  bool IsSameItem(const RedeemerItem& candidate) const { return Type == candidate.Type && Data == candidate.Data; }
  bool operator==(const RedeemerItem& other) const { return IsSameItem(other) && Quantity == other.Quantity; }

  engine::Json toHashTable() const;  // as requests send it: type, data and quantity
  std::string ToString() const;
};

}  // namespace Hux::Zentro
