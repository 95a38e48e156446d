#pragma once

#include <span>
#include <vector>

#include "engine/core/FieldType.h"

namespace engine {

// A value over time, smoothly interpolated between keys. Before the first key and after the last one it is constant.
class Curve {
 public:
  struct Key {
    float time = 0, value = 0;
    float in = 0;   // slope before the key
    float out = 0;  // slope after the key
    bool operator==(const Key&) const = default;
  };

  Curve() = default;                      // 0 at any time
  explicit Curve(std::vector<Key> keys);  // in any order
  static Curve Linear(float fromTime, float fromValue, float toTime, float toValue);
  static Curve EaseInOut(float fromTime, float fromValue, float toTime, float toValue);
  static Curve Constant(float value);

  float At(float time) const;
  std::span<const Key> Keys() const { return keys_; }  // sorted by time
  float FirstTime() const { return keys_.empty() ? 0 : keys_.front().time; }
  float LastTime() const { return keys_.empty() ? 0 : keys_.back().time; }
  bool operator==(const Curve&) const = default;

 private:
  std::vector<Key> keys_;
};

// A list of keys, each [time, value, in, out]. Where the slopes are left out, straight lines connect the keys:
// [[0, 0], [0.5, 2], [1, 1]].
template <>
struct FieldTypeFor<Curve> final : MemberType<Curve> {
  Json Write(const void* member) const override;
  bool Read(void* member, const Json& data, RefResolver* refs) const override;
};

}  // namespace engine
