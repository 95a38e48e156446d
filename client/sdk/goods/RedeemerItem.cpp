#include "client/sdk/goods/RedeemerItem.h"

#include <fmt/format.h>

#include "client/core/data/Dot.h"

namespace Hux::Zentro {

RedeemerItem::RedeemerItem(std::string type, std::string data, std::int32_t quantity, engine::Json source)
    : Type(std::move(type)), Data(std::move(data)), Quantity(quantity), Source(std::move(source)) {}

RedeemerItem::RedeemerItem(const engine::Json& table, const engine::Json& lookup)
    : Type(Dot::String({"t", "type"}, table, {}, lookup)),
      Data(Dot::String({"n", "data"}, table, {}, lookup)),
      Quantity(Dot::Integer({"q", "quantity"}, table)),
      Action(Dot::String({"a", "action"}, table)),
      Balance(Dot::Integer({"b", "balance"}, table, kUnknownBalance)),
      Source(table),
      MaxQuantity(Dot::Integer("max", table, Quantity)),
      MinQuantity(Dot::Integer("min", table, Quantity)),
      Header(Dot::String("h", table)),
      Footer(Dot::String("f", table)) {}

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
