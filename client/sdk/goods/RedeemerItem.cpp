/*
 * Builds items from the backend's tables or from plain values, and writes them back as tables for
 * requests and as text for logs and test messages.
 */
#include "client/sdk/goods/RedeemerItem.h"

#include <fmt/format.h>

#include <functional>

#include "client/core/data/Dot.h"

namespace Hux::Zentro {

RedeemerItem::RedeemerItem(std::string type, std::string data, std::int32_t quantity, engine::Json source)
    : Type(std::move(type)), Data(std::move(data)), Quantity(quantity), Source(std::move(source)) {}

// Members are initialised in the order of their declaration, so Quantity must stay declared before
// MaxQuantity and MinQuantity, which use it as their default: {"q": 4, "max": 10} gives a maximum
// of 10 and a minimum of 4.
RedeemerItem::RedeemerItem(const engine::Json& table, const engine::Json& lookup)
    : Type(Dot::String({TYPE_KEY_ARRAY[0], TYPE_KEY_ARRAY[1]}, table, {}, lookup)),
      Data(Dot::String({DATA_KEY_ARRAY[0], DATA_KEY_ARRAY[1]}, table, {}, lookup)),
      Quantity(Dot::Integer({QUANTITY_KEY_ARRAY[0], QUANTITY_KEY_ARRAY[1]}, table)),
      Action(Dot::String({ACTION_KEY_ARRAY[0], ACTION_KEY_ARRAY[1]}, table)),
      Balance(Dot::Integer({BALANCE_KEY_ARRAY[0], BALANCE_KEY_ARRAY[1]}, table, kUnknownBalance)),
      Source(table),
      MaxQuantity(Dot::Integer("max", table, Quantity)),
      MinQuantity(Dot::Integer("min", table, Quantity)),
      Header(Dot::String("h", table)),
      Footer(Dot::String("f", table)) {}

const std::vector<RedeemerItem>& RedeemerItem::EmptyList() {
  static const std::vector<RedeemerItem> none;
  return none;
}

// Uses the same three members as operator==, so equal items get equal hashes. Different items may
// share one.
std::int32_t RedeemerItem::GetHashCode() const {
  const std::hash<std::string> hash;
  return static_cast<std::int32_t>(hash(Type) ^ hash(Data)) ^ Quantity;
}

// Writes the short keys, which the table constructor reads back into an equal item.
engine::Json RedeemerItem::toHashTable() const {
  engine::Json table = engine::Json::Table();
  table.Set("t", Type);
  table.Set("n", Data);
  table.Set("q", Quantity);
  return table;
}

std::string RedeemerItem::ToString() const {
  const std::string text = fmt::format("Type:{} Data:{} Quantity:{}", Type, Data, Quantity);
  return Action.empty() ? text : fmt::format("{} Action:{}", text, Action);
}

}  // namespace Hux::Zentro
