#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Json.h"

namespace Hux::Zentro {

// A quantity of something that the backend gives or takes. Store items, prizes and rewards are lists of such items.
// Dot::List drops invalid ones when it reads them.
struct RedeemerItem {
  static constexpr std::int32_t kUnknownBalance = -2;  // `Balance` if the backend sent none
  // The names of members in the backend's tables, short and long.
  static constexpr std::string_view TYPE_KEY_ARRAY[] = {"t", "type"}, DATA_KEY_ARRAY[] = {"n", "data"};
  static constexpr std::string_view QUANTITY_KEY_ARRAY[] = {"q", "quantity"};
  static constexpr std::string_view ACTION_KEY_ARRAY[] = {"a", "action"}, BALANCE_KEY_ARRAY[] = {"b", "balance"};

  static const std::vector<RedeemerItem>& EmptyList();

  std::string Type;  // such as "res" (resources), "inv" (items), "gs" (tokens) or "gent" (permanent entitlements)
  std::string Data;  // id within the type, such as an item's id, or "hc"
  std::int32_t Quantity = 0;
  std::string Action;
  std::int32_t Balance = 0;
  engine::Json Source = engine::Json::Table();  // the table that the item was read from
  std::int32_t MaxQuantity = 0;
  std::int32_t MinQuantity = 0;
  std::string Header;
  std::string Footer;

  RedeemerItem(std::string type, std::string data, std::int32_t quantity, engine::Json source = engine::Json::Table());
  // With `lookup`, types and data that begin with its "keyPrefix" are replaced by their values in its "lookupMap".
  explicit RedeemerItem(const engine::Json& table, const engine::Json& lookup = {});

  bool IsValid() const { return Quantity >= 1 && !Type.empty(); }
  bool IsSameItem(const RedeemerItem& candidate) const { return Type == candidate.Type && Data == candidate.Data; }
  bool operator==(const RedeemerItem& other) const { return IsSameItem(other) && Quantity == other.Quantity; }
  std::int32_t GetHashCode() const;
  void SetQuanity(std::int32_t quantity) { Quantity = quantity; }

  engine::Json toHashTable() const;  // as sent in requests: type, data and quantity
  std::string ToString() const;
};

}  // namespace Hux::Zentro
