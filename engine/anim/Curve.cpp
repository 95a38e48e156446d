/*
 * Evaluates curves as cubic Hermite segments and converts them to and from JSON. The constructor
 * sorts the keys, and At relies on that order for its binary search. Slopes are in value per unit
 * of time, whether a factory, a caller or Read sets them.
 */
#include "engine/anim/Curve.h"

#include <algorithm>

namespace engine {
namespace {

// Two keys at the same time form a jump, which gets slope 0 instead of a division by zero.
float Slope(const Curve::Key& from, const Curve::Key& to) {
  return to.time == from.time ? 0 : (to.value - from.value) / (to.time - from.time);
}

}  // namespace

// The sort is stable, so keys with equal times keep their given order, and At returns the value of
// the last one at that time.
Curve::Curve(std::vector<Key> keys) : keys_(std::move(keys)) { std::ranges::stable_sort(keys_, {}, &Key::time); }

Curve Curve::Linear(float fromTime, float fromValue, float toTime, float toValue) {
  Key from{fromTime, fromValue}, to{toTime, toValue};
  from.in = from.out = to.in = to.out = Slope(from, to);
  return Curve({from, to});
}

Curve Curve::EaseInOut(float fromTime, float fromValue, float toTime, float toValue) {
  return Curve({{fromTime, fromValue}, {toTime, toValue}});
}

Curve Curve::Constant(float value) { return Curve({{0, value}}); }

float Curve::At(float time) const {
  if (keys_.empty()) return 0;
  // Finds the first key later than the time, so length below is never 0, even between keys with
  // equal times.
  const auto next = std::ranges::upper_bound(keys_, time, {}, &Key::time);
  if (next == keys_.begin()) return next->value;
  const Key& from = *(next - 1);
  if (next == keys_.end()) return from.value;

  const float length = next->time - from.time;
  const float t = (time - from.time) / length;
  const float rest = 1 - t;
  // The slopes are scaled by length because t runs from 0 to 1. EaseInOut(0, 0, 2, 8) at 0.5 has t
  // = 0.25 and gives 0.0625 * 2.5 * 8 = 1.25.
  return (1 + 2 * t) * rest * rest * from.value + t * rest * rest * length * from.out +
         t * t * (3 - 2 * t) * next->value - t * t * rest * length * next->in;
}

Json FieldTypeFor<Curve>::Write(const void* member) const {
  Json list = Json::List();
  for (const Curve::Key& key : At(member).Keys()) list.Append(Json::List({key.time, key.value, key.in, key.out}));
  return list;
}

bool FieldTypeFor<Curve>::Read(void* member, const Json& data, RefResolver*) const {
  if (!data.IsList()) return false;
  std::vector<Curve::Key> keys;
  for (const Json& item : data.Items()) {
    const std::size_t numbers = item.Size();
    if (!item.IsList() || (numbers != 2 && numbers != 4)) return false;
    if (!std::ranges::all_of(item.Items(), &Json::IsNumber)) return false;
    const auto number = [&item](std::size_t index) { return static_cast<float>(item[index].Number()); };
    keys.push_back({number(0), number(1), number(2), number(3)});
  }
  for (std::size_t i = 1; i < keys.size(); ++i) {
    const float slope = Slope(keys[i - 1], keys[i]);
    if (data[i - 1].Size() == 2) keys[i - 1].out = slope;
    if (data[i].Size() == 2) keys[i].in = slope;
  }
  // The member is replaced only after the whole list was accepted, so a failed read leaves the old
  // curve.
  At(member) = Curve(std::move(keys));
  return true;
}

}  // namespace engine
