#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

// A tree of data as JSON knows it. A Json is a small value that refers to its list or table: two copies see one
// tree, and a change through one is seen through the other. DeepCopy makes a tree of its own.
// Reading is total: what is missing or of another kind gives the caller's default.
// Any thread may read a tree that nobody changes.
namespace engine {

// The one shared copy of a text that is used again and again, such as a member's name. It is never freed.
std::string_view Intern(std::string_view text);

class Json {
 public:
  enum class Kind : std::uint8_t { Null, Bool, Integer, Single, Double, Text, List, Table };
  struct Member;

  Json() = default;
  Json(std::nullptr_t) {}
  Json(bool value) : node_(value) {}
  Json(float value) : node_(value) {}
  Json(double value) : node_(value) {}
  template <class Integer>
    requires(std::is_integral_v<Integer> && !std::is_same_v<Integer, bool>)
  Json(Integer value) : node_(static_cast<std::int64_t>(value)) {}
  Json(std::string_view text);
  Json(const std::string& text) : Json(std::string_view(text)) {}
  Json(const char* text) : Json(std::string_view(text)) {}
  static Json List(std::vector<Json> items = {});
  static Json Table(std::initializer_list<std::pair<std::string_view, Json>> members = {});

  Kind GetKind() const { return static_cast<Kind>(node_.index()); }
  bool IsNull() const { return GetKind() == Kind::Null; }
  bool IsNumber() const { return GetKind() >= Kind::Integer && GetKind() <= Kind::Double; }
  bool IsText() const { return GetKind() == Kind::Text; }
  bool IsList() const { return GetKind() == Kind::List; }
  bool IsTable() const { return GetKind() == Kind::Table; }

  bool Bool(bool otherwise = false) const;
  std::int64_t Integer(std::int64_t otherwise = 0) const;  // of a fraction, the part before the point; saturates
  double Number(double otherwise = 0) const;
  std::string_view Text(std::string_view otherwise = {}) const;  // lives as long as this node

  // Lists and tables. Of anything else the size is 0 and every item is null.
  std::size_t Size() const;
  std::span<const Json> Items() const;
  std::span<const Member> Members() const;  // in the order in which they were first set
  const Json& operator[](std::size_t index) const;
  const Json& operator[](std::string_view name) const;
  const Json& operator[](const char* name) const { return (*this)[std::string_view(name)]; }
  bool Has(std::string_view name) const;

  // Changes. Those of lists need a list and those of tables a table; a null becomes one. Replacing a member
  // keeps its place.
  void Set(std::string_view name, Json value);
  void Set(std::size_t index, Json value);  // a list grows with nulls up to the index
  void Append(Json value);
  void Remove(std::string_view name);
  void Remove(std::size_t index);
  void Clear();

  Json DeepCopy() const;
  bool IsSameTree(const Json& other) const;               // one shared list or table, not just equal
  friend bool operator==(const Json& a, const Json& b);  // by content; 1 equals 1.0

  // Compact text in plain ASCII.
  std::string ToText() const;

 private:
  std::variant<std::monostate, bool, std::int64_t, float, double, std::shared_ptr<const std::string>,
               std::shared_ptr<std::vector<Json>>, std::shared_ptr<std::vector<Member>>>
      node_;
};

struct Json::Member {
  std::string_view name;  // interned
  Json value;
};

// Reads a file that people write: JSON as the standard has it, and comments from // to the end of the line.
// When it is broken, `value` is null and `fault` says what is wrong and in which line and column.
struct JsonText {
  Json value;
  std::string fault;
};
JsonText ReadJson(std::string_view text);

}  // namespace engine
