/*
 * Reads buffs and their catalog from JSON and keeps a player's instances up to date. An instance
 * starts as a copy of its definition in `BuffsDB`, and the data then overrides what it contains;
 * the definitions themselves are read without a database. Copies share their parameter and source
 * maps through shared pointers, so a change to an instance's sources is visible in its copies too.
 */
#include "client/sdk/rewards/Buff.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/core/runtime/Time.h"
#include "engine/core/Find.h"
#include "engine/core/Saturate.h"

namespace Hux::Zentro {
namespace {

using engine::Json;

// Takes doubles because they represent the sum of two 32-bit integers exactly, so nothing
// overflows before `Saturate` converts it back.
std::int32_t AddSaturated(double count, double change) { return engine::Saturate<std::int32_t>(count + change); }

// Reads a map from a table. If there is no table, returns `defaultValue`. Null values are skipped. `read` receives an
// empty path, which stands for the value itself.
template <class Map, class Read>
std::shared_ptr<Map> ReadMap(const Json& table, std::shared_ptr<Map> defaultValue, Read read) {
  // Returns the very map that was passed in, so the buff goes on sharing it with its definition. A
  // table replaces that map completely, even if it is empty; the two are not merged.
  if (!table.IsTable()) return defaultValue;
  auto map = std::make_shared<Map>();
  for (const auto& [name, value] : table.Members()) {
    if (!value.IsNull()) map->insert_or_assign(std::string(name), read("", value));
  }
  return map;
}

void ReadValue(Buff& buff, const Json& data) {
  const std::string type = Dot::String("valueType", data);
  // Without a type, a value in the data is ignored too, and the definition's type and value stay
  // together.
  if (type.empty()) return;
  using enum Buff::ValueType;
  buff.valueType = type == "pct" ? Percent : type == "abs" ? Absolute : type == "str" ? String : Unknown;
  if (buff.valueType == String) {
    buff.valueStr = Dot::String("valueStr", data, buff.valueStr);
  } else {
    buff.value = Dot::Single("value", data, buff.value);
  }
}

BuffsDict ReadBuffs(const Json& table, Buff::Scope scope) {
  BuffsDict buffs;
  // The key in the table is the id, whatever id the data itself contains.
  for (const auto& [id, data] : table.Members()) buffs.insert_or_assign(std::string(id), Buff(data, scope, id));
  return buffs;
}

}  // namespace

Buff::Buff(const Json& data, std::string_view buffId, const BuffsDB* db) {
  const std::string ownId = buffId.empty() ? Dot::String("id", data) : std::string(buffId);
  // Must come first, because it overwrites all members. Most reads below pass the current member
  // as the default, which is how missing data keeps the definition's value.
  if (const Buff* definition = db ? db->GetBuffDetails(ownId) : nullptr) *this = *definition;
  id = ownId;
  localizedName = Dot::Loc("loc_name", data, localizedName);
  localizedDesc = Dot::Loc("loc_desc", data, localizedDesc);
  localizedDescShort = Dot::Loc("loc_desc_short", data, localizedDescShort);
  modesAvail = Dot::StringList("modeAvail", data, modesAvail);
  ReadValue(*this, data);
  buffType = Dot::String("buffType", data, buffType);
  buffParams = ReadMap(data["p"], buffParams, [](auto path, const Json& text) { return Dot::String(path, text); });
  group = Dot::String("group", data, group);
  hasDuration = Dot::Bool("hasDuration", data, hasDuration);
  sources = ReadMap(data["s"], sources, [](auto path, const Json& count) { return Dot::Integer(path, count); });

  // These values never come from the definition.
  const std::string scopeName = Dot::String("scope", data);
  // Any other text gives Unknown, which the constructor below relies on to apply its default.
  scope = scopeName == "global" ? Scope::Global : scopeName == "user" ? Scope::User : Scope::Unknown;
  duration = Dot::Integer("time.amount", data);
  expiry = Dot::Integer("e", data);
  quantity = Dot::Integer("c", data, 1);
}

Buff::Buff(const Json& data, Scope defaultScope, std::string_view buffId) : Buff(data, buffId, nullptr) {
  if (scope == Scope::Unknown) scope = defaultScope;
}

// Checks the cheap conditions first, so the clock is read only for a buff that can expire.
bool Buff::IsExpired() const { return hasDuration && expiry != 0 && IsExpired(Time::Now()); }

std::int32_t Buff::GetExpiryCountdown() const {
  if (!hasDuration) return -1;
  return expiry == 0 ? 0 : std::max(expiry - Time::Now(), 0);
}

// The result is a view into the shared map, so it must not be used after that entry is changed or
// removed.
std::string_view Buff::GetParamValue(std::string_view key) const {
  if (!buffParams) return {};
  const auto found = buffParams->find(key);
  return found == buffParams->end() ? std::string_view() : found->second;
}

bool Buff::IsAvailableForModes(std::span<const std::string> modes) const {
  // One common mode is enough. If the buff is limited to certain modes and `modes` is empty, the
  // result is false.
  return modesAvail.empty() || std::ranges::find_first_of(modesAvail, modes) != modesAvail.end();
}

std::shared_ptr<Buff> Buff::Instantiate(std::int32_t count) const {
  auto instance = std::make_shared<Buff>(*this);
  // `IsExpired` treats 0 as no end time. `hasDuration` keeps its value, so the countdown of such a
  // copy can be 0 although it has not expired.
  instance->expiry = 0;
  instance->quantity = count;
  return instance;
}

std::string Buff::ToString() const {
  return fmt::format("id:{} buffType:{} IsValid:{}", id, buffType, IsValid() ? "True" : "False");
}

void Buff::UpdateFromAdd(const Buff& newBuff) {
  quantity = AddSaturated(quantity, newBuff.quantity);
  for (const auto& [source, amount] : *newBuff.sources) (*sources)[source] = amount;
}

bool Buff::UpdateFromRemove(std::string_view sourceId, std::int32_t removedAmount) {
  if (!sources) return false;
  const auto source = sources->find(sourceId);
  // Both checks come before any change, so a result of false means that the buff is as it was.
  if (source == sources->end()) return false;
  // Negating as a double also works for the smallest integer, whose negative does not fit into 32
  // bits.
  quantity = AddSaturated(quantity, -1.0 * removedAmount);
  // With 5 from this source, removing 2 leaves 3, while removing 5 or more erases the entry, so no
  // source is left with zero or less.
  if (removedAmount < source->second) {
    source->second = AddSaturated(source->second, -1.0 * removedAmount);
  } else {
    sources->erase(source);
  }
  return true;
}

BuffGroup::BuffGroup(const Json& data)
    : stackable(Dot::Bool("stackable", data, /*defaultValue=*/true)),
      active_display(Dot::Bool("active_display", data)) {}

BuffsDB::BuffsDB(const Json& data)
    : globalBuffs(ReadBuffs(data["globalBuffs"], Buff::Scope::Global)),
      userBuffs(ReadBuffs(data["userBuffs"], Buff::Scope::User)) {}

// The pointer refers to an entry of the map and is valid until that entry is removed, for example
// by `Clear`. Buffs created from a definition are copies and remain usable.
const Buff* BuffsDB::GetBuffDetails(std::string_view id) const {
  for (const BuffsDict* buffs : {&globalBuffs, &userBuffs}) {
    if (const Buff* found = engine::FindByKey(*buffs, id)) return found;
  }
  return nullptr;
}

void BuffsDB::Clear() {
  globalBuffs.clear();
  userBuffs.clear();
}

}  // namespace Hux::Zentro
