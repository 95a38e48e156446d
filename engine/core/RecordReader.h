#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Enum.h"
#include "engine/core/Json.h"

namespace engine {

class Class;
class Field;
class FieldType;
template <class M>
const FieldType* FieldTypeOf();

// Data from outside, such as a response or a file, that cannot be used. It is logged as an ordinary error, because it
// does not mean that the program has a bug. For records, the message names the source, the position and the error:
// "UnitConfigs.json: rifleman.levels.3.cost: expected a number, not "ten"".
struct RecordError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// Fills described records (engine/core/Class.h) from external data, such as responses of the backend and the game's
// rules. Keys must match exactly, unless `ignoresCase` is set, and members without a field are ignored. Missing members
// and nulls leave their fields unchanged, but a null empties a string, a list or a map. Numbers and booleans may be
// given as strings, strings as numbers, and enumerations as either. To read a single record, ReadRecord in Class.h
// needs only one line.
class RecordReader {
 public:
  // The results of a data check.
  struct Findings {
    std::vector<std::string> unknown;  // positions of members without a field
    std::vector<std::string> errors;   // messages as in a RecordError
  };

  // `source` names the data in messages, such as a file. With `findings`, reading continues after an error, and a
  // number, boolean or string that cannot be read keeps its value. Without `findings`, the first error is thrown.
  explicit RecordReader(std::string_view source = {}, Findings* findings = nullptr)
      : source_(source), findings_(findings) {}

  bool ignoresCase = false;  // whether keys also match if only their case differs

  template <class T>
  void Read(const Json& data, T& value) {
    Read(*FieldTypeOf<T>(), &value, data);
  }
  void Read(const FieldType& type, void* value, const Json& data);

  // Reads a row of a table whose cells are strings. `columns` are the fields of the cells (Class::FindKey); null skips
  // a cell. An empty cell leaves its field unchanged, but empties a list. Lists are separated by commas, and names of
  // enumerators must match exactly.
  void ReadRow(const Class& type, void* record, std::span<const Field* const> columns,
               std::span<const std::string> cells);

  // While this exists, messages include the name or index of what is being read.
  class PathScope {
   public:
    PathScope(RecordReader& reader, std::string_view name) : PathScope(reader, name, 0) {}
    PathScope(RecordReader& reader, std::size_t index) : PathScope(reader, {}, index) {}
    ~PathScope() { reader_.pathScope_ = outer_; }
    PathScope(const PathScope&) = delete;

   private:
    friend RecordReader;
    PathScope(RecordReader& reader, std::string_view name, std::size_t index)
        : reader_(reader), outer_(reader.pathScope_), name_(name), index_(index) {
      reader.pathScope_ = this;
    }
    RecordReader& reader_;
    const PathScope* outer_;
    std::string_view name_;  // null for list items, which have an index
    std::size_t index_;
  };

  // ---- For field types, to fill a field from data
  void ReportError(std::string_view error);                      // throws it, or adds it to the findings
  void ReportWrongKind(const Json& data, const char* expected);  // "expected a list, not a text"
  bool IsAbsent(const Json& data);  // whether `data` is null, which is an error at the top level
  std::span<const Json> ReadItems(const Json& data);
  std::span<const Json::Member> ReadMembers(const Json& data);
  void FillBool(bool& value, const Json& data);
  template <class Number>
  void FillNumber(Number& value, const Json& data);
  void FillText(std::string& value, const Json& data);
  bool FillEnum(std::int64_t& value, const Json& data, std::span<const EnumMember> (*members)());
  void FillRecord(const Class& type, void* record, const Json& data);

  // ---- For map keys, which are written as strings
  static std::string KeyText(const Json& key);
  static bool ReadKey(const FieldType& type, void* key, std::string_view text);  // false if the text is not a valid key

 private:
  std::string CurrentPosition() const;
  void FillField(const Field& field, void* record, const Json& data);
  void Finish(const Class& type, void* record);

  const std::string source_;
  Findings* const findings_;
  const PathScope* pathScope_ = nullptr;
  bool isRow_ = false;
  Json cellItems_;  // items of the current cell
};

// Parses JSON. Returns null if the text is empty; throws RecordError if it is invalid.
Json ParseRecordText(std::string_view json, std::string_view source = {});

}  // namespace engine
