#pragma once

#include <algorithm>
#include <functional>
#include <ranges>

namespace engine {

// Converts a pointer to the found item, or null, to the result of a search. If the items are pointers themselves, the
// result is the found item instead of its address: a std::shared_ptr stays one, any other becomes a plain pointer.
template <class T>
auto FoundPointer(T* found) {
  constexpr bool isOfPointers = requires {
    **found;
    *found == nullptr;
  };
  if constexpr (!isOfPointers) {
    return found;
  } else if constexpr (requires { found->use_count(); }) {
    return found ? *found : T();
  } else {
    return found && *found ? &**found : nullptr;
  }
}

// Returns a pointer to the first item for which `predicate` is true, or null.
template <std::ranges::borrowed_range Items, class Predicate>
auto FindIf(Items&& items, Predicate predicate) {
  const auto found = std::ranges::find_if(items, predicate);
  return FoundPointer(found == std::ranges::end(items) ? nullptr : &*found);
}

// Returns a pointer to the first item that equals `value`, or whose `part` equals it: Find(ships, id, &Ship::id). Null
// if there is none.
template <std::ranges::borrowed_range Items, class Value, class Part = std::identity>
auto Find(Items&& items, const Value& value, Part part = {}) {
  const auto found = std::ranges::find(items, value, part);
  return FoundPointer(found == std::ranges::end(items) ? nullptr : &*found);
}

// Returns whether Find would find an item: Contains(ships, id, &Ship::id).
template <std::ranges::input_range Items, class Value, class Part = std::identity>
bool Contains(Items&& items, const Value& value, Part part = {}) {
  return std::ranges::find(items, value, part) != std::ranges::end(items);
}

// Returns a pointer to the value of a key, or null.
template <class Map, class Key = typename Map::key_type>
auto FindByKey(Map& map, const Key& key) {
  const auto found = map.find(key);
  return FoundPointer(found == map.end() ? nullptr : &found->second);
}

// Returns the index of the item that Find would return, or -1.
template <std::ranges::range Items, class Value, class Part = std::identity>
int IndexOf(const Items& items, const Value& value, Part part = {}) {
  const auto found = std::ranges::find(items, value, part);
  return found == std::ranges::end(items) ? -1 : static_cast<int>(found - std::ranges::begin(items));
}

}  // namespace engine
