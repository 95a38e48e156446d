#pragma once

#include <algorithm>
#include <cstddef>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/core/FieldType.h"
#include "engine/core/Find.h"
#include "engine/core/Format.h"
#include "engine/core/Random.h"

namespace Hux {

struct ArrayUtils {
  // Returns the result of `pred` for each item, without results that are null.
  template <class List, class F>
  static auto Map(const List& list, F pred) {
    std::vector<std::decay_t<decltype(pred(*std::begin(list)))>> mapped;
    mapped.reserve(std::size(list));
    for (const auto& item : list) {
      auto result = pred(item);
      if (!IsNull(result)) mapped.push_back(std::move(result));
    }
    return mapped;
  }

  // Returns the items of a JSON list; none if `array` is not a list. Throws std::invalid_argument if an item is not a
  // T.
  template <class T>
  static std::vector<T> ToList(const engine::Json& array) {
    std::vector<T> list(array.Items().size());
    for (std::size_t i = 0; i < list.size(); ++i) {
      const bool isEmptyText = std::is_same_v<T, std::string> && array[i].IsNull();
      if (!isEmptyText && !engine::FieldTypeOf<T>()->Read(&list[i], array[i], nullptr)) {
        throw std::invalid_argument("a list item has the wrong type");
      }
    }
    return list;
  }

  template <class T>
  static std::vector<T> Concat(std::vector<T> x, const std::vector<T>& y) {
    x.insert(x.end(), y.begin(), y.end());
    return x;
  }

  // Joins the items as strings. Leaves out nulls, together with their separator.
  template <class List>
  static std::string Join(const List& list, char separator) {
    std::string text;
    bool isFirst = true;
    for (const auto& item : list) {
      if (IsNull(item)) continue;
      if (!isFirst) text += separator;
      isFirst = false;
      text += engine::Printable(item).ToText();
    }
    return text;
  }
  static std::string Join(const engine::Json& list, char separator) { return Join(list.Items(), separator); }

  template <class List>
  static bool SequenceEqual(const List& list1, const List& list2) {
    return std::equal(std::begin(list1), std::end(list1), std::begin(list2), std::end(list2));
  }

 private:
  template <class T>
  static bool IsNull(const T& item) {
    if constexpr (std::is_same_v<T, engine::Json>) {
      return item.IsNull();
    } else if constexpr (requires {
                           item == nullptr;
                           *item;
                         }) {  // excludes std::string_view, which must not be compared with null
      return item == nullptr;
    } else {
      return false;
    }
  }
};

}  // namespace Hux

namespace ExtensionMethods {

struct ListExtensions {
  template <class T>
  static void Shuffle(std::vector<T>& list) {
    for (std::size_t i = list.size(); i-- > 1;) {
      std::swap(list[i], list[engine::random::Range(0, static_cast<int>(i) + 1)]);
    }
  }

  // Removes the value if the list has it, and adds it otherwise.
  template <class T>
  static void Toggle(std::vector<T>& list, const std::type_identity_t<T>& value) {
    const auto found = std::find(list.begin(), list.end(), value);
    if (found != list.end()) {
      list.erase(found);
    } else {
      list.push_back(value);
    }
  }

  template <class T>
  static bool AddUnique(std::vector<T>& list, const std::type_identity_t<T>& value) {
    if (engine::Contains(list, value)) return false;
    list.push_back(value);
    return true;
  }

  template <class T>
  static bool SequenceEqual(const std::vector<T>& list1, const std::vector<T>& list2) {
    return list1 == list2;
  }
};

}  // namespace ExtensionMethods
