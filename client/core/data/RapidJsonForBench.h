#pragma once

#include <rapidjson/document.h>

#include <string>

// Reads member `name` of `row`, if it exists. For benchmarks that compare records with hand-written code.
inline void ReadMember(std::string& into, const rapidjson::Value& row, const char* name) {
  if (const auto at = row.FindMember(name); at != row.MemberEnd()) {
    into.assign(at->value.GetString(), at->value.GetStringLength());
  }
}
inline void ReadMember(bool& into, const rapidjson::Value& row, const char* name) {
  if (const auto at = row.FindMember(name); at != row.MemberEnd()) into = at->value.GetBool();
}
template <class Number>
void ReadMember(Number& into, const rapidjson::Value& row, const char* name) {
  if (const auto at = row.FindMember(name); at != row.MemberEnd()) into = static_cast<Number>(at->value.GetDouble());
}
