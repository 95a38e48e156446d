/*
 * Turns JSON values and rows of text cells into the fields of described records. Read hands the
 * data to a FieldType, whose Fill gets this reader back and can call the Fill functions here;
 * FillRecord finds the field of each member and calls FillField, so nested data recurses. The
 * PathScope objects on the stack form a linked list from the innermost name outwards, from which
 * CurrentPosition builds the position for messages. ReportError either throws or collects, so the
 * code after a call to it must also work when it returns.
 */
#include "engine/core/RecordReader.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "engine/core/Class.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/core/Saturate.h"
#include "engine/core/Text.h"
#include "engine/core/TypeName.h"

namespace engine {
namespace {

// Numbers have more than one Kind, so IsNumber is asked before the switch; otherwise they would
// end up in the default case as "null".
const char* DescribeKind(const Json& data) {
  if (data.IsNumber()) return "a number";
  switch (data.GetKind()) {
    case Json::Kind::Bool: return "a boolean";
    case Json::Kind::Text: return "a text";
    case Json::Kind::List: return "a list";
    case Json::Kind::Table: return "a table";
    default: return "null";
  }
}

// Returns nothing if the type cannot hold the number. Texts for integer types are parsed as
// integers, because a detour through a double would round large ones. Call it only with a number
// or a text.
template <class Number>
std::optional<Number> ToNumber(const Json& data) {
  if constexpr (std::is_floating_point_v<Number>) {
    const auto number = data.IsNumber() ? data.Number() : TextToNumber(data.Text());
    if (!number || std::abs(*number) > std::numeric_limits<Number>::max()) return {};
    return static_cast<Number>(*number);
  } else {
    if (data.IsText()) return TextToInteger<Number>(data.Text());
    // The negated comparison is also true for NaN, which then fails the range test below and gives
    // nothing.
    if (data.GetKind() != Json::Kind::Integer && !(std::abs(data.Number()) < 0x1p63)) {
      // The limit is included, because the largest integers were rounded up to it when they became a double.
      const bool isInRange = std::is_same_v<Number, std::uint64_t> && data.Number() > 0 && data.Number() <= 0x1p64;
      return isInRange ? std::optional(Saturate<Number>(data.Number())) : std::nullopt;
    }
    const std::int64_t integer = data.Integer();
    // in_range compares the mathematical values, so -1 is refused for an unsigned type instead of
    // wrapping around to a large number.
    return std::in_range<Number>(integer) ? std::optional(static_cast<Number>(integer)) : std::nullopt;
  }
}

}  // namespace

void RecordReader::Read(const FieldType& type, void* value, const Json& data) { type.Fill(value, data, *this); }

// If a cell throws, the cells after it and Finish are skipped, but the fields filled so far keep
// their new values. Columns beyond the last cell are left alone.
void RecordReader::ReadRow(const Class& type, void* record, std::span<const Field* const> columns,
                           std::span<const std::string> cells) {
  {
    isRow_ = true;
    // Resets isRow_ even if a cell throws; otherwise a later Read with the same reader would split
    // texts at commas.
    const struct Scope {
      bool& isRow;
      ~Scope() { isRow = false; }
    } scope{isRow_};
    for (std::size_t i = 0; i < std::min(columns.size(), cells.size()); ++i) {
      const Field* field = columns[i];
      // A type with items gets its empty cell too, because ReadItems turns an empty text into no
      // items.
      if (!field || (cells[i].empty() && !field->type->ItemType())) continue;
      try {
        const PathScope pathScope(*this, field->Key());
        FillField(*field, record, cells[i]);
      } catch (const RecordError&) {
        // The path scope of the cell is gone by now, so CurrentPosition no longer includes the
        // field, and the message names it separately. Enumerations and types with inner types keep
        // their original error.
        const FieldType& fieldType = *field->type;
        if (fieldType.IsEnum() || fieldType.ItemType() || fieldType.ValueType() || fieldType.Record()) throw;
        throw RecordError(fmt::format("Invalid Type for field={} in config={} expecting={} value={}", field->Key(),
                                      CurrentPosition(), TypeName(fieldType.Type()), cells[i]));
      }
    }
  }
  Finish(type, record);
}

// Puts each outer name in front of the path so far: a scope "power" inside "a" gives "a.power",
// and with a source "Units.json: a.power".
std::string RecordReader::CurrentPosition() const {
  std::string path;
  for (const PathScope* pathScope = pathScope_; pathScope; pathScope = pathScope->outer_) {
    const std::string name =
        pathScope->name_.data() ? std::string(pathScope->name_) : std::to_string(pathScope->index_);
    path = path.empty() ? name : name + "." + path;
  }
  return source_.empty() || path.empty() ? source_ + path : source_ + ": " + path;
}

void RecordReader::ReportError(std::string_view error) {
  std::string message = CurrentPosition();
  if (!message.empty()) message += ": ";
  message += error;
  if (!findings_) throw RecordError(message);
  findings_->errors.push_back(std::move(message));
}

void RecordReader::ReportWrongKind(const Json& data, const char* expected) {
  ReportError(data.IsText() ? fmt::format("expected {}, not \"{}\"", expected, data.Text())
                            : fmt::format("expected {}, not {}", expected, DescribeKind(data)));
}

// A null at the top level is always an error. Further down, only data checks report nulls, here and in the functions
// below, because nobody writes one on purpose.
bool RecordReader::IsAbsent(const Json& data) {
  if (!data.IsNull()) return false;
  // Without a scope, nothing has been entered yet, so this is the top level.
  if (!pathScope_ || findings_) ReportError("missing data");
  return true;
}

// For a cell, the returned span points into cellItems_, so it is valid only until the next cell
// with a list is read.
std::span<const Json> RecordReader::ReadItems(const Json& data) {
  if (isRow_ && data.IsText()) {
    cellItems_ = Json::List();
    std::string_view rest = data.Text();
    // The items are counted first, because a loop until `rest` is empty would lose an empty last
    // item: "a,b," has two commas and therefore three items.
    const std::ptrdiff_t count = rest.empty() ? 0 : std::ranges::count(rest, ',') + 1;
    for (std::ptrdiff_t i = 0; i < count; ++i) cellItems_.Append(TakeUntil(',', rest));
    return cellItems_.Items();
  }
  if (!data.IsList() && (findings_ || !data.IsNull())) ReportWrongKind(data, "a list");
  return data.Items();
}

std::span<const Json::Member> RecordReader::ReadMembers(const Json& data) {
  if (!data.IsTable() && (findings_ || !data.IsNull())) ReportWrongKind(data, "a table");
  return data.Members();
}

void RecordReader::FillBool(bool& value, const Json& data) {
  if (IsAbsent(data)) return;
  const std::string_view text = Trim(data.Text());
  if (data.GetKind() == Json::Kind::Bool) {
    value = data.Bool();
  } else if (data.IsNumber()) {
    value = data.Number() != 0;
  } else if (EqualsIgnoringCase(text, "true")) {
    value = true;
  } else if (EqualsIgnoringCase(text, "false")) {
    value = false;
  } else {
    ReportWrongKind(data, "true or false");
  }
}

// `value` is assigned last, so it keeps its old number whenever an error was reported.
template <class Number>
void RecordReader::FillNumber(Number& value, const Json& data) {
  if (IsAbsent(data)) return;
  const bool isInteger = std::is_integral_v<Number>;
  const auto number = data.IsNumber() || data.IsText() ? ToNumber<Number>(data) : std::nullopt;
  if (!number) {
    const std::string expected = isInteger ? "a whole number that the field can hold" : "a number";
    // ReportWrongKind would only say "a number" here; the digits show why it was refused, such as
    // 3000000000 for an int.
    if (data.IsNumber()) return ReportError(fmt::format("expected {}, not {}", expected, Printable(data).ToText()));
    return ReportWrongKind(data, expected.c_str());
  }
  // The game uses the integral part; a check of the content reports the fraction.
  if (isInteger && findings_ && data.IsNumber() && std::trunc(data.Number()) != data.Number()) {
    return ReportError(fmt::format("expected a whole number, not {}", data.Number()));
  }
  value = *number;
}
// The template is defined in this file, so each number type used elsewhere needs an instantiation
// here, or the program does not link. long and long long are separate types even where both have
// 64 bits.
template void RecordReader::FillNumber(std::int8_t&, const Json&);
template void RecordReader::FillNumber(std::uint8_t&, const Json&);
template void RecordReader::FillNumber(std::int16_t&, const Json&);
template void RecordReader::FillNumber(std::uint16_t&, const Json&);
template void RecordReader::FillNumber(int&, const Json&);
template void RecordReader::FillNumber(unsigned&, const Json&);
template void RecordReader::FillNumber(long&, const Json&);
template void RecordReader::FillNumber(unsigned long&, const Json&);
template void RecordReader::FillNumber(long long&, const Json&);
template void RecordReader::FillNumber(unsigned long long&, const Json&);
template void RecordReader::FillNumber(float&, const Json&);
template void RecordReader::FillNumber(double&, const Json&);

// Numbers and booleans are taken as JSON writes them, so 17 becomes "17".
void RecordReader::FillText(std::string& value, const Json& data) {
  if (data.IsText() || (data.IsNull() && !findings_)) {
    value = data.Text();
  } else if (data.IsList() || data.IsTable() || data.IsNull()) {
    ReportWrongKind(data, "a text");
  } else {
    value = Printable(data).ToText();
  }
}

// Returns whether `data` gave a value. When findings are collected, an unknown name returns false
// and sets `value` to 0, so callers must look at the result before using it. A number is taken as
// it is, without a search among the members.
bool RecordReader::FillEnum(std::int64_t& value, const Json& data, std::span<const EnumMember> (*members)()) {
  if (IsAbsent(data)) return false;
  if (data.IsText()) {
    const auto named = ParseEnum(members(), data.Text(), isRow_);
    if (!named) ReportError(fmt::format("unknown value \"{}\"", data.Text()));
    value = named.value_or(0);
    return named.has_value();
  }
  if (!data.IsNumber()) ReportWrongKind(data, "a name or its number");
  value = data.Integer();
  return data.IsNumber();
}

void RecordReader::FillRecord(const Class& type, void* record, const Json& data) {
  if (IsAbsent(data)) return;
  // Data that is not a table stands for the main field alone, if the class has one.
  if (const Field* main = data.IsTable() ? nullptr : type.MainField()) return FillField(*main, record, data);
  const std::vector<Class::Key>& keys = type.Keys();
  std::size_t next = 0;  // key to try first, because members usually come in the order of the fields
  for (const auto& [name, value] : ReadMembers(data)) {
    const PathScope pathScope(*this, name);
    // Compares addresses instead of characters, so a key is found only if equal names share the
    // same storage. Names from another source would need a comparison of their texts.
    const auto matches = [&, address = name.data()](const Class::Key& key) { return key.text.data() == address; };
    // Starts behind the previous match, so members in field order are found at once. The second
    // search starts over for members that are out of order or repeated.
    auto found = std::find_if(keys.begin() + static_cast<std::ptrdiff_t>(next), keys.end(), matches);
    if (found == keys.end()) found = std::find_if(keys.begin(), keys.end(), matches);
    // This comes last so that an exact key wins over one that differs in case.
    if (found == keys.end() && ignoresCase) {
      found = std::ranges::find_if(keys, [wanted = std::string_view(name)](const Class::Key& key) {
        return EqualsIgnoringCase(key.text, wanted);
      });
    }
    if (found != keys.end()) {
      next = static_cast<std::size_t>(found - keys.begin()) + 1;
      FillField(*found->field, record, value);
    } else if (findings_) {
      // The scope above already contains the name, so the position ends with the unknown member
      // itself.
      findings_->unknown.push_back(CurrentPosition());
    }
  }
  Finish(type, record);
}

// A setter gets this reader along with the data, so that it can report errors at the current
// position.
void RecordReader::FillField(const Field& field, void* record, const Json& data) {
  if (!field.setter) return field.type->Fill(field.Member(record), data, *this);
  field.setter(field.Member(record), data, nullptr, this);
}

// If OnRead fails, the record keeps what was read.
void RecordReader::Finish(const Class& type, void* record) {
  try {
    type.OnRead(record);
  } catch (const std::exception& error) {
    if (findings_) return ReportError(error.what());
    // Unlike an error in the data, a failing OnRead does not throw when there are no findings, so
    // reading goes on with the next record.
    log::Warning("{}: {}", CurrentPosition(), error.what());
  }
}

std::string RecordReader::KeyText(const Json& key) { return Printable(key).ToText(); }

// The separate reader collects errors instead of throwing them, so a bad key becomes a plain
// false, and the caller can report it with its own position.
bool RecordReader::ReadKey(const FieldType& type, void* key, std::string_view text) {
  Findings findings;
  RecordReader({}, &findings).Read(type, key, text);
  return findings.errors.empty();
}

Json ParseRecordText(std::string_view json, std::string_view source) {
  if (json.empty()) return {};
  ParsedJson read = ReadJson(json, RepeatedNames::LastWins);
  if (!read.error.empty()) throw RecordError(fmt::format("{}{}{}", source, source.empty() ? "" : ": ", read.error));
  // A member of a local variable is not moved automatically on return, so without std::move it
  // would be copied.
  return std::move(read.value);
}

}  // namespace engine
