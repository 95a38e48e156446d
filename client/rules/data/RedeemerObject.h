#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Json.h"

// An entry of a reward or a cost: an amount of something.
struct RedeemerObject {
  std::string type;  // the kind, such as "inv" for items and "res" for resources
  std::string data;  // an item's id or a resource's name
  std::int64_t quantity = 0;
  // `context` and `source` are usually left out: {"inv", "sc", 100}. Their braces avoid a compiler warning about it.
  engine::Json context{};  // extra data, such as "displayOverride"
  std::string source{};    // origin of a reward, such as "gacha"

  bool operator==(const RedeemerObject&) const = default;
  // Returns the same goods in another quantity, without the context, which belongs to this entry alone.
  RedeemerObject WithQuantity(std::int64_t other) const { return {type, data, other, {}, source}; }
  std::string ToString() const;    // "redeemer[inv:sc:100]"
  engine::Json Serialize() const;  // without context and source

  static std::string ToRedeemerString(const std::vector<RedeemerObject>& redeemers);
  // Also accepts entries without "redeemer[" and "]". Anything that is not an entry is skipped, but a quantity that is
  // not a number throws.
  static std::vector<RedeemerObject> FromRedeemerString(std::string_view text);
  // Merges entries of the same type and data, and keeps each type together.
  static std::vector<RedeemerObject> Flatten(const std::vector<RedeemerObject>& redeemers);

  // Rules use the long names, messages the short ones.
  static void describe(auto& type) {
    type.field("type", &RedeemerObject::type).also("t");
    type.field("data", &RedeemerObject::data).also("n");
    type.field("quantity", &RedeemerObject::quantity).also("q");
    Fields<&RedeemerObject::context>(type);
    type.field("source", &RedeemerObject::source).also("s");
  }
};

// What a player's command gives and takes.
struct RedeemerPayload {
  std::string name;
  std::int64_t uid = 0;
  std::vector<RedeemerObject> redeems;
  std::vector<RedeemerObject> spends;

  static void describe(auto& type) {
    Fields<&RedeemerPayload::name, &RedeemerPayload::uid, &RedeemerPayload::redeems, &RedeemerPayload::spends>(type);
  }
};
