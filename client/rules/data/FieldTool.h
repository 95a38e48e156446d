#pragma once

#include <string_view>

#include "engine/core/Class.h"

// Reads and sets members of described records by the names of columns in spreadsheets.
class FieldTool {
 public:
  // Returns a member, or a part of one: "cost.quantity". Null if there is none.
  template <class Record>
  static engine::Json Get(const Record& target, std::string_view name) {
    return Get(engine::RecordClass<Record>(), &target, name);
  }
  // Sets a member from the text of a cell, and throws if the text does not fit. Returns false if there is no such
  // member. An empty cell clears a list; for any other member, it changes nothing and returns false.
  template <class Record>
  static bool Set(Record& target, std::string_view name, std::string_view value) {
    return Set(engine::RecordClass<Record>(), &target, name, value);
  }

 private:
  static engine::Json Get(const engine::Class& type, const void* target, std::string_view name);
  static bool Set(const engine::Class& type, void* target, std::string_view name, std::string_view value);
};
