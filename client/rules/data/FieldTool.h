#pragma once

#include <string_view>

#include "engine/core/Class.h"

// Reads and changes the members of described records by their names, as sheets have them.
class FieldTool {
 public:
  // Also of what a member holds: "cost.quantity". Null where there is none.
  template <class Record>
  static engine::Json Get(const Record& target, std::string_view name) {
    return Get(engine::RecordClass<Record>(), &target, name);
  }
  // From the text of a cell; throws where that does not fit. False when no member was set: there is none of that name,
  // or the cell is empty, which only empties lists.
  template <class Record>
  static bool Set(Record& target, std::string_view name, std::string_view value) {
    return Set(engine::RecordClass<Record>(), &target, name, value);
  }

 private:
  static engine::Json Get(const engine::Class& type, const void* target, std::string_view name);
  static bool Set(const engine::Class& type, void* target, std::string_view name, std::string_view value);
};
