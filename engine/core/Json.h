#pragma once

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <cstring>
#include <initializer_list>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/core/Arena.h"

// A tree of JSON data. A Json is a small value that refers to its list or table: copies share one tree, and a change
// through one is visible in the others. DeepCopy creates an independent tree.
// Reading never fails: if a value is missing or of another kind, the caller's default is returned. What is read from a
// temporary tree stays valid: for (const Json& item : Parse(text)["items"].Items()) is safe.
// Any thread may read, copy and drop a tree that nobody changes.
namespace engine {

class Json {
 public:
  enum class Kind : std::uint8_t { Null, Bool, Integer, Single, Double, Text, Fragment, List, Table };
  struct Member;

  static constexpr int kMaxDepth = 200;  // maximum nesting for reading, writing, copying and comparing

  Json() = default;
  Json(std::nullptr_t) {}
  template <class Value>
  requires(std::is_arithmetic_v<Value> || std::is_enum_v<Value>) Json(Value value) {
    if constexpr (std::is_same_v<Value, bool>) {
      Store(Kind::Bool, value);
    } else if constexpr (std::is_floating_point_v<Value>) {
      Store(std::is_same_v<Value, float> ? Kind::Single : Kind::Double, value);
    } else if (std::is_unsigned_v<Value> && static_cast<std::int64_t>(value) < 0) {
      Store(Kind::Double, static_cast<double>(value));  // too large for std::int64_t
    } else {
      Store(Kind::Integer, static_cast<std::int64_t>(value));
    }
  }
  Json(std::string_view text) : Json(Kind::Text, text) {}
  Json(const std::string& text) : Json(std::string_view(text)) {}
  Json(const char* text) : Json(std::string_view(text)) {}
  template <class Value>
  requires std::is_convertible_v<const Value&, Json> Json(const std::optional<Value>& value)
      : Json(value ? Json(*value) : Json()) {}
  template <class Item>
  requires std::is_convertible_v<const Item&, Json> Json(const std::vector<Item>& items) : Json(List()) {
    for (const auto& item : items) Append(item);
  }
  static Json List(std::vector<Json> items = {});
  static Json Table(std::initializer_list<std::pair<std::string_view, Json>> members = {});
  // Wraps finished JSON text, which is written into the output unchanged and unchecked.
  static Json Fragment(std::string_view json) { return Json(Kind::Fragment, json); }

  Json(const Json& other) noexcept { CopyFrom(other); }
  Json(Json&& other) noexcept { Swap(other); }
  Json& operator=(Json other) noexcept {
    Swap(other);
    return *this;
  }
  ~Json() {
    if (size_ == kShared) Drop();
  }

  Kind GetKind() const { return kind_; }
  bool IsNull() const { return kind_ == Kind::Null; }
  bool IsNumber() const { return kind_ >= Kind::Integer && kind_ <= Kind::Double; }
  bool IsText() const { return kind_ == Kind::Text; }
  bool IsList() const { return kind_ == Kind::List; }
  bool IsTable() const { return kind_ == Kind::Table; }

  bool Bool(bool defaultValue = false) const { return kind_ == Kind::Bool ? Load<bool>() : defaultValue; }
  std::int64_t Integer(std::int64_t defaultValue = 0) const;  // truncates fractions; saturates
  double Number(double defaultValue = 0) const;
  // The view is valid until this very Json changes or is destroyed, even if copies of it remain, because short strings
  // are stored inside it.
  std::string_view Text(std::string_view defaultValue = {}) const& { return IsText() ? StoredText() : defaultValue; }
  // A temporary Json returns a std::string, because a view would dangle. It does not convert to a std::string_view by
  // itself, so pass it to functions as std::string(reply["name"].Text()).
  struct OwnedText;
  OwnedText Text(std::string_view defaultValue = {}) const&&;
  std::string_view FragmentText() const& { return kind_ == Kind::Fragment ? StoredText() : std::string_view(); }
  std::string_view FragmentText() const&& = delete;

  // Returns the number of items or members; 0 for other kinds, whose items are all null.
  std::size_t Size() const;
  std::span<const Json> Items() const&;
  std::span<const Member> Members() const&;  // in the order in which they were first set
  const Json& operator[](std::size_t index) const&;
  const Json& operator[](std::string_view name) const&;
  const Json& operator[](const char* name) const& { return (*this)[std::string_view(name)]; }
  // For other integers, and for [0], which could otherwise also be a null `const char*`. A negative index gives null.
  template <std::integral Index>
  const Json& operator[](Index index) const& {
    return (*this)[static_cast<std::size_t>(index)];
  }
  template <class Item>
  class OwningRange;  // a range that keeps its tree alive
  OwningRange<Json> Items() const&&;
  OwningRange<Member> Members() const&&;
  Json operator[](std::size_t index) const&& { return (*this)[index]; }
  Json operator[](std::string_view name) const&& { return (*this)[name]; }
  Json operator[](const char* name) const&& { return (*this)[std::string_view(name)]; }
  template <std::integral Index>
  Json operator[](Index index) const&& {
    return (*this)[index];
  }
  bool Has(std::string_view name) const;

  // Sets a member of a table; a replaced one keeps its position. A null becomes a table, any other kind throws.
  void Set(std::string_view name, Json value);
  // Sets an item of a list, which grows with nulls if it is too short. A null becomes a list, any other kind throws.
  void Set(std::size_t index, Json value);
  void Append(Json value);  // to a list; a null becomes one, any other kind throws
  void Remove(std::string_view name);
  void Remove(std::size_t index);
  void Clear();

  Json DeepCopy() const { return Copy(0); }
  bool IsSameTree(const Json& other) const;                                         // both share one list or table
  friend bool operator==(const Json& a, const Json& b) { return a.IsEqual(b, 0); }  // by content; 1 equals 1.0

  // Returns compact text in plain ASCII.
  std::string ToText() const;

  // ---- For parsers, whose values may share the memory of an arena
  static constexpr std::size_t kShortText = 14;  // maximum size of a string that is stored inside the Json
  Json(std::string_view text, Arena& arena) : Json(Kind::Text, text, &arena) {}
  // Creates a list, and moves the items out of the span.
  static Json TakeList(std::span<Json> items, Arena* arena = nullptr);
  // Creates a table, and moves the members out of the span. If a name appears several times, the last one counts.
  static Json TakeTable(std::span<Member> members, Arena* arena = nullptr);

 private:
  static constexpr std::uint8_t kShared = 255;
  struct Shared;  // data that copies share
  struct LongText;
  template <class Item>
  struct Storage;
  class NameIndex;

  Json(Kind kind, std::string_view text, Arena* arena = nullptr);
  Json(Kind kind, Shared* shared) : size_(kShared) { Store(kind, shared); }

  template <class Value>
  void Store(Kind kind, Value value) {
    static_assert(sizeof(value) <= sizeof(data_));
    std::memcpy(data_, &value, sizeof(value));
    kind_ = kind;
  }
  template <class Value>
  Value Load() const {
    Value value;
    std::memcpy(&value, data_, sizeof(value));
    return value;
  }
  void Swap(Json& other) noexcept {
    char kept[sizeof(Json)];
    std::memcpy(kept, static_cast<void*>(this), sizeof(Json));
    std::memcpy(static_cast<void*>(this), static_cast<void*>(&other), sizeof(Json));
    std::memcpy(static_cast<void*>(&other), kept, sizeof(Json));
  }
  void CopyFrom(const Json& other) noexcept;
  void Drop() noexcept;
  std::string_view StoredText() const;
  template <class Item>
  Storage<Item>& GetStorage() const {
    return static_cast<Storage<Item>&>(*Load<Shared*>());
  }
  std::size_t IndexOf(std::string_view name) const;  // index in Members(); beyond its end if absent
  Json Copy(int depth) const;
  bool IsEqual(const Json& other, int depth) const;
  template <class Item>
  Storage<Item>& MutableStorage();

  alignas(8) char data_[kShortText] = {};  // a number, a short string, or a pointer to shared data
  std::uint8_t size_ = 0;                  // length of a short string; kShared: data_ is a pointer
  Kind kind_ = Kind::Null;
};

struct Json::Member {
  std::string_view name;  // interned
  Json value;
};

// The items or members of a temporary Json, for loops. It does not convert to std::span, which could outlive the tree.
template <class Item>
class Json::OwningRange {
 public:
  struct End {
    const Item* at;
    friend bool operator==(const Item* item, End end) { return item == end.at; }
  };
  OwningRange(const Json& tree, std::span<const Item> items) : tree_(tree), items_(items) {}
  const Item* begin() const& { return items_.data(); }
  const Item* begin() const&& = delete;
  End end() const& { return {items_.data() + items_.size()}; }

 private:
  Json tree_;
  std::span<const Item> items_;
};
struct Json::OwnedText : std::string {
  using std::string::string;
  operator std::string_view() const& { return {data(), size()}; }
  operator std::string_view() const&& = delete;
};
inline Json::OwnedText Json::Text(std::string_view defaultValue) const&& { return OwnedText(Text(defaultValue)); }
inline Json::OwningRange<Json> Json::Items() const&& { return {*this, Items()}; }
inline Json::OwningRange<Json::Member> Json::Members() const&& { return {*this, Members()}; }

// The result of reading a hand-written file: standard JSON, plus comments from // to the end of the line. If it is
// invalid, `value` is null and `error` describes what is wrong, with its line and column.
struct ParsedJson {
  Json value;
  std::string error;
};
enum class RepeatedNames { AreErrors, LastWins };  // names that appear twice in one table
ParsedJson ReadJson(std::string_view text, RepeatedNames repeated = RepeatedNames::AreErrors);

}  // namespace engine
