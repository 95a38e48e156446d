#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Json.h"

namespace Hux::Zentro {

class BuffsDB;

// Something that changes a number of the game, or unlocks a part of it: what the catalogue says of it, or what a player
// has of it. The backend leaves out of a player's what the catalogue says already.
struct Buff {
  enum class Scope { Unknown, Global, User };
  enum class ValueType { Unknown, Percent, Absolute, String };
  using Params = std::map<std::string, std::string, std::less<>>;
  using Sources = std::map<std::string, std::int32_t, std::less<>>;

  std::string id;
  std::string localizedName;
  std::string localizedDesc;
  std::string localizedDescShort;
  std::vector<std::string> modesAvail;  // where it applies; everywhere without any
  Scope scope{};
  float value = 0;  // of one: a share in percent, or an amount
  std::string valueStr;
  ValueType valueType{};
  std::string buffType;                // what kind of thing it changes
  std::shared_ptr<Params> buffParams;  // and which ones of that kind; shared by all that were made from one another
  std::string group;
  bool hasDuration = true;
  std::int32_t duration = 0;         // in seconds
  std::int32_t expiry = 0;           // the second in which it ends; 0: none is set
  std::int32_t quantity = 1;         // it counts so many times
  std::shared_ptr<Sources> sources;  // how many of them came from where; shared likewise

  Buff() = default;
  // Without an id the data's own counts. What the data lacks comes from the catalogue, if there is one.
  Buff(const engine::Json& data, std::string_view buffId, const BuffsDB* db);
  Buff(const engine::Json& data, Scope defaultScope, std::string_view buffId);

  bool IsValid() const { return !id.empty(); }
  bool IsExpired() const;
  bool IsExpired(std::int32_t now) const { return hasDuration && expiry != 0 && now >= expiry; }
  std::int32_t GetExpiryCountdown() const;                      // -1 when it never ends
  std::string_view GetParamValue(std::string_view key) const;  // "" without one
  bool IsAvailableForModes(std::span<const std::string> modes) const;
  std::shared_ptr<Buff> Instantiate(std::int32_t count) const;  // which does not end
  bool IsSameItem(const Buff& candidate) const { return id == candidate.id && expiry == candidate.expiry; }
  std::string ToString() const;

  void UpdateFromAdd(const Buff& newBuff);  // both have sources
  bool UpdateFromRemove(std::string_view sourceId, std::int32_t removedAmount);  // false: it is not from there
};

using BuffList = std::vector<std::shared_ptr<Buff>>;

// How buffs of a group are shown.
struct BuffGroup {
  bool stackable = true;
  bool active_display = false;  // among those that the player has

  BuffGroup() = default;
  explicit BuffGroup(const engine::Json& data);
};

// All buffs that there are, by their ids.
using BuffsDict = std::map<std::string, Buff, std::less<>>;

class BuffsDB {
 public:
  BuffsDict globalBuffs, userBuffs;

  BuffsDB() = default;
  explicit BuffsDB(const engine::Json& data);

  const Buff* GetBuffDetails(std::string_view id) const;  // the global one first; or null
  void Clear();
};

}  // namespace Hux::Zentro
