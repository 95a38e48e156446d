#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Json.h"

// A line of a reward or a cost: so much of something.
struct RedeemerObject {
  std::string type;  // the kind, such as "inv" for items and "res" for resources
  std::string data;  // what of that kind: an item's id, a resource's name
  std::int64_t quantity = 0;
  engine::Json context;  // travels with the line
  std::string source;    // where it came from

  bool operator==(const RedeemerObject&) const = default;
  std::string ToString() const;       // "redeemer[inv:sc:100]"
  engine::Json Serialize() const;     // what and how much, without context and source

  static std::string ToRedeemerString(const std::vector<RedeemerObject>& redeemers);
  // Also reads lines without their "redeemer[" and "]". What is no line is passed over; a quantity that is no number
  // throws.
  static std::vector<RedeemerObject> FromRedeemerString(std::string_view text);
  // Joins the lines of one type and data, in the order of their first.
  static std::vector<RedeemerObject> Flatten(const std::vector<RedeemerObject>& redeemers);

  // Rules use the long names; what travels uses the short ones.
  static void describe(auto& type) {
    type.field("type", &RedeemerObject::type).also("t");
    type.field("data", &RedeemerObject::data).also("n");
    type.field("quantity", &RedeemerObject::quantity).also("q");
    Fields<&RedeemerObject::context>(type);
    type.field("source", &RedeemerObject::source).also("s");
  }
};

// What a command of the player's gives and takes.
struct RedeemerPayload {
  std::string name;
  std::int64_t uid = 0;
  std::vector<RedeemerObject> redeems;
  std::vector<RedeemerObject> spends;

  static void describe(auto& type) {
    Fields<&RedeemerPayload::name, &RedeemerPayload::uid, &RedeemerPayload::redeems, &RedeemerPayload::spends>(
        type);
  }
};
