#pragma once

#include <string_view>

#include "engine/core/FieldType.h"
#include "engine/core/Format.h"
#include "engine/core/Intern.h"

// A field for strings that many records repeat: equal strings share one copy, which is never freed.
class InternedString {
 public:
  InternedString() = default;
  explicit InternedString(std::string_view text) {
    if (!text.empty()) _text = engine::Intern(text);
  }
  // Null becomes an empty string; numbers and booleans are converted to strings.
  static InternedString ReadJson(const engine::Json& value) {
    return value.IsNull() ? InternedString() : InternedString(engine::Printable(value).ToText());
  }

  operator std::string_view() const { return _text; }
  friend bool operator==(const InternedString& a, const InternedString& b) { return a._text.data() == b._text.data(); }
  friend bool operator==(const InternedString& a, std::string_view b) { return a._text == b; }

 private:
  std::string_view _text;
};

template <>
struct engine::FieldTypeFor<InternedString> final : engine::MemberType<InternedString> {
  Json Write(const void* member) const override { return Json(std::string_view(At(member))); }
  bool Read(void* member, const Json& data, RefResolver*) const override {
    if (data.IsList() || data.IsTable()) return false;
    At(member) = InternedString::ReadJson(data);
    return true;
  }
  void Fill(void* member, const Json& data, RecordReader& reader) const override {
    if (!Read(member, data, nullptr)) reader.ReportWrongKind(data, "a text");
  }
};
