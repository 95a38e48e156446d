#pragma once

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

// Data that does not fit a record. The text names the source, the place and what is wrong there:
// "UnitConfigs.json: rifleman.levels.3.cost: "ten" is no number".
struct RecordError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// Fills described records (engine/core/Class.h) from data that others wrote: replies of the backend, the game's rules.
// A member is found under its exact key. Members that no field takes are passed over. Those that are missing leave their
// fields as they were; so does a null, but it empties a text, a list or a map. Numbers and truths may come as texts,
// texts as numbers, and enumerations as either. For one record, ReadRecord in Class.h takes a line.
class RecordReader {
 public:
  // What a check of the data wants to know.
  struct Findings {
    std::vector<std::string> unknown;  // the places of members that no field takes
    std::vector<std::string> faults;   // as a RecordError tells them
  };

  // `source` names the data in messages, such as a file. With `findings`, reading goes on behind a fault, and a number,
  // a truth or a text there keeps its value; without, the first fault is thrown.
  explicit RecordReader(std::string_view source = {}, Findings* findings = nullptr)
      : source_(source), findings_(findings) {}

  template <class T>
  void Read(const Json& data, T& value) {
    Read(*FieldTypeOf<T>(), &value, data);
  }
  void Read(const FieldType& type, void* value, const Json& data);

  // A row of a table of texts. `columns` are the fields of its cells (Class::FindKey); a null passes over a cell. An
  // empty cell leaves its field as it was, but a list empty; lists are split at commas, and enumerations named exactly.
  void ReadRow(const Class& type, void* record, std::span<const Field* const> columns,
               std::span<const std::string> cells);

  // The name or number of what is read while this lives, in messages.
  class Place {
   public:
    Place(RecordReader& reader, std::string_view name) : Place(reader, name, 0) {}
    Place(RecordReader& reader, std::size_t index) : Place(reader, {}, index) {}
    ~Place() { reader_.place_ = above_; }
    Place(const Place&) = delete;

   private:
    friend RecordReader;
    Place(RecordReader& reader, std::string_view name, std::size_t index)
        : reader_(reader), above_(reader.place_), name_(name), index_(index) {
      reader.place_ = this;
    }
    RecordReader& reader_;
    const Place* above_;
    std::string_view name_;  // null where a number stands
    std::size_t index_;
  };

  // For field types, which fill their members from the data at the present place.
  void Refuse(std::string_view what);                     // a fault
  void RefuseKind(const Json& data, const char* wanted);  // "a text stands where a list should"
  bool IsAbsent(const Json& data);  // null: the member stays as it is. A fault for a whole record.
  std::span<const Json> ItemsOf(const Json& data);
  std::span<const Json::Member> MembersOf(const Json& data);
  void FillBool(bool& value, const Json& data);
  template <class Number>
  void FillNumber(Number& value, const Json& data);
  void FillText(std::string& value, const Json& data);
  bool FillEnum(std::int64_t& value, const Json& data, std::span<const EnumMember> (*members)());
  void FillRecord(const Class& type, void* record, const Json& data);
  // Keys of maps, which are written as texts.
  static std::string KeyText(const Json& key);
  static bool ReadKey(const FieldType& type, void* key, std::string_view text);  // false when it is none

 private:
  std::string Where() const;
  void FillField(const Field& field, void* record, const Json& data);
  void Finish(const Class& type, void* record);

  const std::string source_;
  Findings* const findings_;
  const Place* place_ = nullptr;
  bool isRow_ = false;
  Json pieces_;  // of a cell
};

// The data in a text. Null when the text is empty; throws RecordError when it is no JSON.
Json ParseRecordText(std::string_view json, std::string_view source = {});

}  // namespace engine
