#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Json.h"

namespace Hux::Zentro {

class BuffsDB;

// A bonus that changes a number of the game, or unlocks a part of it. It is either a definition in the catalog or an
// instance that a player has. The backend's data for an instance omits what equals the definition.
struct Buff {
  enum class Scope { Unknown, Global, User };
  enum class ValueType { Unknown, Percent, Absolute, String };
  using Params = std::map<std::string, std::string, std::less<>>;
  using Sources = std::map<std::string, std::int32_t, std::less<>>;

  std::string id;
  std::string localizedName;
  std::string localizedDesc;
  std::string localizedDescShort;
  std::vector<std::string> modesAvail;  // the modes in which it applies; empty: everywhere
  Scope scope{};
  float value = 0;  // effect of a quantity of 1: a percentage or an amount
  std::string valueStr;
  ValueType valueType{};
  std::string buffType;                // what kind of thing it changes
  std::shared_ptr<Params> buffParams;  // details of what it changes, by name; shared between copies
  std::string group;
  bool hasDuration = true;
  std::int32_t duration = 0;         // in seconds
  std::int32_t expiry = 0;           // end time, in seconds since 1970; 0: not set
  std::int32_t quantity = 1;         // multiplies the effect
  std::shared_ptr<Sources> sources;  // quantity from each source; shared between copies

  Buff() = default;
  // If `buffId` is empty, the data's own id is used. Missing data is taken from the definition in `db`, if there is
  // one.
  Buff(const engine::Json& data, std::string_view buffId, const BuffsDB* db);
  Buff(const engine::Json& data, Scope defaultScope, std::string_view buffId);

  bool IsValid() const { return !id.empty(); }
  bool IsExpired() const;
  bool IsExpired(std::int32_t now) const { return hasDuration && expiry != 0 && now >= expiry; }
  std::int32_t GetExpiryCountdown() const;                     // in seconds; 0: expired or not set; -1: no duration
  std::string_view GetParamValue(std::string_view key) const;  // "" if not set
  bool IsAvailableForModes(std::span<const std::string> modes) const;
  std::shared_ptr<Buff> Instantiate(std::int32_t count) const;  // returns a copy that never expires
  bool IsSameItem(const Buff& candidate) const { return id == candidate.id && expiry == candidate.expiry; }
  std::string ToString() const;

  void UpdateFromAdd(const Buff& newBuff);  // merges `newBuff` into this one; both must have sources
  bool UpdateFromRemove(std::string_view sourceId, std::int32_t removedAmount);  // false: not from this source
};

using BuffList = std::vector<std::shared_ptr<Buff>>;

// How buffs of a group are shown.
struct BuffGroup {
  bool stackable = true;
  bool active_display = false;  // whether to list them among the player's active buffs

  BuffGroup() = default;
  explicit BuffGroup(const engine::Json& data);
};

// Buff definitions by id.
using BuffsDict = std::map<std::string, Buff, std::less<>>;

class BuffsDB {
 public:
  BuffsDict globalBuffs, userBuffs;

  BuffsDB() = default;
  explicit BuffsDB(const engine::Json& data);

  const Buff* GetBuffDetails(std::string_view id) const;  // global buffs take precedence; null if there is none
  void Clear();
};

}  // namespace Hux::Zentro
