#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/core/Class.h"
#include "engine/core/CsvReader.h"

// Reads a sheet whose first record contains the column names, each only once. The fourth column is named "Column3" if
// it has no name. The text must outlive the reader.
//
//   CSVReaderLabeled sheet(text);
//   while (sheet.ReadNextRecord()) sum += sheet.GetIntValue("count");
//
// A missing column gives the default, unless `exceptionOnMissingColumn` is set. An empty cell also gives the default,
// except for strings. A cell that does not fit the type always throws.
class CSVReaderLabeled {
 public:
  explicit CSVReaderLabeled(std::string_view sr) : m_records(sr, engine::CsvReader::Dialect::Sheet) { Index(); }

  bool ReadNextRecord();  // returns false at the end; throws if the record has fewer cells than there are columns
  bool HasColumn(std::string_view keyName) const { return m_columnMapping.contains(std::string(keyName)); }

  std::uint32_t GetUIntValue(std::string_view keyName, std::uint32_t defaultValue = 0,
                             bool exceptionOnMissingColumn = false) const {
    return Get(keyName, defaultValue, exceptionOnMissingColumn);
  }
  std::int32_t GetIntValue(std::string_view keyName, std::int32_t defaultValue = 0,
                           bool exceptionOnMissingColumn = false) const {
    return Get(keyName, defaultValue, exceptionOnMissingColumn);
  }
  double GetDecimalValue(std::string_view keyName, double defaultValue = 0,
                         bool exceptionOnMissingColumn = false) const {
    return Get(keyName, defaultValue, exceptionOnMissingColumn);
  }
  float GetFloatValue(std::string_view keyName, float defaultValue = 0, bool exceptionOnMissingColumn = false) const {
    return Get(keyName, defaultValue, exceptionOnMissingColumn);
  }
  bool GetBoolValue(std::string_view keyName, bool defaultValue = false, bool exceptionOnMissingColumn = false) const {
    return Get(keyName, defaultValue, exceptionOnMissingColumn);
  }
  std::string GetStringValue(std::string_view keyName, std::string_view defaultValue = {},
                             bool exceptionOnMissingColumn = false) const {
    const std::string* cell = FindCell(keyName, exceptionOnMissingColumn);
    return cell ? *cell : std::string(defaultValue);
  }

 private:
  void Index();
  const std::string* FindCell(std::string_view keyName, bool exceptionOnMissingColumn) const;  // null: there is none
  template <class Value>
  Value Get(std::string_view keyName, Value value, bool exceptionOnMissingColumn) const {
    const std::string* cell = FindCell(keyName, exceptionOnMissingColumn);
    if (cell && !cell->empty()) engine::RecordReader(keyName).Read(*cell, value);
    return value;
  }

  engine::CsvReader m_records;
  std::vector<std::string> m_cells;
  std::unordered_map<std::string, std::size_t> m_columnMapping;
};
