#pragma once

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "client/core/data/Id.h"
#include "client/core/runtime/Debug.h"
#include "engine/core/Callback.h"
#include "engine/core/Enum.h"
#include "engine/core/Json.h"
#include "engine/core/Math.h"

namespace Hux {

// Reads data trees by dotted paths: Dot::Integer("rewards.0.amount", reply). A number addresses an item of a list. If
// there are several paths, as in Dot::Integer({"amount", "qty"}, reply), the first one that leads to a value is used.
// Missing or mismatched data never throws, but returns the default. Any thread may read.
class Dot {
 public:
  using Json = engine::Json;

  class Paths {
   public:
    Paths(std::convertible_to<std::string_view> auto const& path) : one_(path) {}
    Paths(std::initializer_list<std::string_view> paths) : many_(paths), isOne_(false) {}
    const std::string_view* begin() const { return isOne_ ? &one_ : many_.begin(); }
    const std::string_view* end() const { return isOne_ ? &one_ + 1 : many_.end(); }

   private:
    std::string_view one_;
    std::initializer_list<std::string_view> many_;
    bool isOne_ = true;
  };

  // Records in lists and maps need IsValid, which tells whether their data made sense.
  template <class T>
  static constexpr bool IDotListItem = requires(const T& item) {
    { item.IsValid() } -> std::convertible_to<bool>;
  };

  // Returns null if the path leads to nothing. Skips empty segments, names within a list, and everything below a plain
  // value: "a.b" finds the 7 in {"a":7}.
  static const Json& Find(std::string_view path, const Json& obj);
  static Json Find(std::string_view path, const Json&& obj) { return Find(path, obj); }  // a copy: `obj` is temporary

  static Json Object(const Paths& paths, const Json& obj, const Json& defaultValue = {});
  static Json Array(const Paths& paths, const Json& obj, const Json& defaultValue = {});
  // Converts numbers and booleans to strings. With `lookupTableData`, passes the string through GetLookupValue.
  static std::string String(const Paths& paths, const Json& obj, std::string_view defaultValue = {},
                            const Json& lookupTableData = {});
  static std::optional<std::string> String(const Paths& paths, const Json& obj, std::nullopt_t,
                                           const Json& lookupTableData = {});

  // Converts strings to numbers and booleans. A number out of range becomes the nearest value of the type.
  static std::int32_t Integer(const Paths& paths, const Json& obj, std::int32_t defaultValue = 0);
  // Converts numbers by way of std::int32_t: -1 becomes UINT32_MAX, and 3000000000 becomes INT32_MAX.
  static std::uint32_t UInteger(const Paths& paths, const Json& obj, std::uint32_t defaultValue = 0);
  static std::int64_t Long(const Paths& paths, const Json& obj, std::int64_t defaultValue = 0);
  static float Single(const Paths& paths, const Json& obj, float defaultValue = 0);
  static double Double(const Paths& paths, const Json& obj, double defaultValue = 0);
  static bool Bool(const Paths& paths, const Json& obj, bool defaultValue = false);
  template <class T>
  static T Enum(const Paths& paths, const Json& obj, T defaultValue = {});
  // Reads a string such as "rgba(255,0,0,0.5)", or a table with "r", "g" and "b" up to 255 and "a" up to 1.
  static engine::Color Colour(const Paths& paths, const Json& obj, const engine::Color& defaultValue = {});
  static Zentro::Id ZentroId(std::string_view path, const Json& obj) { return Zentro::Id(Find(path, obj)); }
  // Returns whether the first value found at one of the paths is of that kind.
  template <Json::Kind kind>
  static bool Is(const Paths& paths, const Json& obj) {
    return First(paths, obj).GetKind() == kind;
  }

  // Leaves out items of the wrong type. StringList also accepts a single string, as a list of one.
  static std::vector<std::string> StringList(const Paths& paths, const Json& obj,
                                             const std::vector<std::string>& defaultValue = {},
                                             const Json& lookupTableData = {});
  static std::vector<std::int32_t> IntegerList(const Paths& paths, const Json& obj,
                                               const std::vector<std::int32_t>& defaultValue = {});

  // Creates a record from each table in a list, and leaves out invalid ones. T is the record or a std::shared_ptr to
  // it; the record is constructed from (table), (table, extraData), (d, table) or (index, table). `d` can be any value
  // that the record's constructor accepts.
  template <class T>
  static std::vector<T> List(const Paths& paths, const Json& obj, std::vector<T> defaultValue = {},
                             bool invalidIsError = true, const Json& extraData = {});
  template <class T, class D>
  requires(!std::convertible_to<D, std::vector<T>>) static std::vector<T> List(const Paths& paths, const Json& obj,
                                                                               D&& d, std::vector<T> defaultValue = {},
                                                                               bool invalidIsError = true);
  template <class T>
  static std::vector<T> IndexedList(const Paths& paths, const Json& obj, std::vector<T> defaultValue = {},
                                    bool invalidIsError = true);
  // Creates a record from each member of a table, and leaves out invalid ones.
  template <class K, class V>
  static std::map<K, V> Dictionary(std::string_view path, const Json& obj, const std::map<K, V>& defaultValue = {});

  // Returns a text in the player's language: from the path with "_loc" appended, or from the path itself if there is
  // none.
  static std::string Loc(const Paths& paths, const Json& obj, std::string_view defaultValue = {},
                         bool useOverride = true);
  // If set, `Loc` calls this instead of searching, unless `useOverride` is false. Receives the path, the tree and the
  // default.
  static engine::Function<std::string, std::string_view, const Json&, std::string_view> LocOverride;
  // Returns the text in the player's language from the data that `Loc` has found. The localizer sets this function when
  // the program starts.
  static engine::Function<std::string, const Json&> GetLocalization;
  // Returns the localized file name of the image at the path `name`. Prefixes it with the address `cdn` if the flag at
  // the path `cdnName`, by default "s3" + name, is set.
  static std::string Image(std::string_view name, std::string_view cdn, const Json& obj,
                           std::string_view defaultValue = {}, std::string_view cdnName = {});
  // Returns the key's value in the member "lookupMap" of `lookupTableData`. Returns the key itself if it has no value
  // there, or does not begin with the prefix in the member "keyPrefix".
  static std::string GetLookupValue(std::string_view key, const Json& lookupTableData);

  // Stores a value, and creates missing lists and tables along the path. Returns false if the path leads through a
  // plain value or has an invalid index.
  static bool Set(std::string_view path, Json obj, const Json& value);
  // Returns a table of all plain values by their paths: {"a":{"b":1},"c":[true]} becomes {"a.b":1,"c.0":true}.
  static Json Flatten(const Json& obj);
  // Recursively merges the members of `source` into `dest`, and returns `dest`. Both trees share the merged values.
  static Json DeepCopy(const Json& source, Json dest);

  // Each of these always returns the same container, so that callers can recognize it. Do not change it.
  static Json EmptyArray();
  static Json EmptyObject();
  static const std::vector<std::string>& EmptyStringList();

 private:
  static const Json& First(const Paths& paths, const Json& obj);  // returns the first value that is not null
  template <class T>
  struct ItemType {
    using Record = T;
    static const T& RecordOf(const T& item) { return item; }
    static T Make(auto&&... args) { return T(args...); }
  };
  template <class T>
  struct ItemType<std::shared_ptr<T>> {
    using Record = T;
    static const T& RecordOf(const std::shared_ptr<T>& item) { return *item; }
    static std::shared_ptr<T> Make(auto&&... args) { return std::make_shared<T>(args...); }
  };
  template <class T, class Make>
  static std::vector<T> MakeList(const Paths& paths, const Json& obj, std::vector<T> list, bool invalidIsError,
                                 Make make);
};

template <class T>
T Dot::Enum(const Paths& paths, const Json& obj, T defaultValue) {
  static_assert(std::is_enum_v<T>, "T must be an enumerated type");
  for (const std::string_view path : paths) {
    const auto value = engine::ParseEnum<T>(engine::Printable(Find(path, obj)).ToText());
    if (value) return *value;
  }
  return defaultValue;
}

// `make` receives the table and its index among the tables of the list.
template <class T, class Make>
std::vector<T> Dot::MakeList(const Paths& paths, const Json& obj, std::vector<T> list, bool invalidIsError, Make make) {
  static_assert(IDotListItem<typename ItemType<T>::Record>);
  for (const std::string_view path : paths) {
    const Json& items = Find(path, obj);
    if (!items.IsList()) continue;
    list.clear();
    std::int32_t index = 0;
    for (const Json& item : items.Items()) {
      if (!item.IsTable()) continue;
      T newItem = make(item, index++);
      if (ItemType<T>::RecordOf(newItem).IsValid()) {
        list.push_back(std::move(newItem));
      } else if (invalidIsError) {
        Debug::LogError("Invalid Item in {0}->{1}", path, item);
      } else {
        Debug::Log("Invalid Item in {0}->{1}", path, item);
      }
    }
    break;
  }
  return list;
}

template <class T>
std::vector<T> Dot::List(const Paths& paths, const Json& obj, std::vector<T> defaultValue, bool invalidIsError,
                         const Json& extraData) {
  using Record = typename ItemType<T>::Record;
  return MakeList(paths, obj, std::move(defaultValue), invalidIsError, [&](const Json& item, std::int32_t) {
    if constexpr (!std::is_constructible_v<Record, const Json&>) {
      return ItemType<T>::Make(item, extraData);
    } else if constexpr (!std::is_constructible_v<Record, const Json&, const Json&>) {
      return ItemType<T>::Make(item);
    } else {
      return extraData.IsNull() ? ItemType<T>::Make(item) : ItemType<T>::Make(item, extraData);
    }
  });
}

template <class T, class D>
requires(!std::convertible_to<D, std::vector<T>>) std::vector<T> Dot::List(const Paths& paths, const Json& obj, D&& d,
                                                                           std::vector<T> defaultValue,
                                                                           bool invalidIsError) {
  return MakeList(paths, obj, std::move(defaultValue), invalidIsError,
                  [&](const Json& item, std::int32_t) { return ItemType<T>::Make(d, item); });
}

template <class T>
std::vector<T> Dot::IndexedList(const Paths& paths, const Json& obj, std::vector<T> defaultValue, bool invalidIsError) {
  return MakeList(paths, obj, std::move(defaultValue), invalidIsError,
                  [&](const Json& item, std::int32_t index) { return ItemType<T>::Make(index, item); });
}

template <class K, class V>
std::map<K, V> Dot::Dictionary(std::string_view path, const Json& obj, const std::map<K, V>& defaultValue) {
  const Json& table = Find(path, obj);
  if (!table.IsTable()) return defaultValue;
  std::map<K, V> records;
  for (const auto& [name, value] : table.Members()) {
    if (value.IsNull()) continue;
    V record(value);
    if (record.IsValid()) records.emplace(name, std::move(record));
  }
  return records;
}

}  // namespace Hux
