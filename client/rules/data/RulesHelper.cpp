/*
 * Turns the text of one data file into the value of one field of a root, found by the file's name
 * without its extension. Tables go through ReadJsonRows or ReadCsvRows, which both hand their rows
 * to Rows::Add; other fields are read into a new value that then replaces the old one. The
 * RecordReader carries the current path for messages and decides what an error does: it throws, or
 * it is collected when the caller passed findings. Code after a ReportError must therefore work in
 * both cases.
 */
#include "client/rules/data/RulesHelper.h"

#include <fmt/format.h>

#include <filesystem>
#include <memory>
#include <stdexcept>

#include "client/rules/data/Table.h"
#include "engine/core/CsvReader.h"

namespace {

using engine::Field;
using engine::Json;
using engine::RecordReader;

// A table that is being filled.
struct Rows {
  const TableType& type;
  void* table;
  RecordReader& reader;
  std::string_view file;
  RulesHelper::Findings* findings;

  // The scope adds the key to messages, as in "Huts.csv: a: duplicate key". When a key comes
  // twice, the first row stays.
  void Add(std::string_view key, const std::function<void(void* row)>& fill) const {
    const RecordReader::PathScope scope(reader, key);
    if (!type.AddRow(table, key, fill)) reader.ReportError("duplicate key");
  }
};

void ReadJsonRows(const Rows& rows, const Json& data) {
  if (data.IsNull()) return rows.reader.ReportError("missing data");
  for (const auto& [key, row] : rows.reader.ReadMembers(data)) {
    // Without findings, a row with an empty key is skipped silently.
    if (key.empty() && rows.findings) rows.reader.ReportError("a row has no key");
    if (key.empty()) continue;  // looking up an empty key must find nothing
    rows.Add(key, [&, &row = row](void* newRow) { rows.type.Rows().Fill(newRow, row, rows.reader); });
  }
}

// The result runs parallel to the header, with null for columns that match no member, so that
// cells and fields can be paired by position.
std::vector<const Field*> FindColumns(const Rows& rows, const engine::Class& type,
                                      const std::vector<std::string>& header) {
  std::vector<const Field*> columns;
  for (auto name = header.begin(); name != header.end(); ++name) {
    const RecordReader::PathScope scope(rows.reader, *name);
    // Searches only the names before this one, so the second of two equal columns is reported.
    // Columns without a name may repeat.
    if (!name->empty() && std::find(header.begin(), name, *name) != name) rows.reader.ReportError("duplicate column");
    columns.push_back(type.FindKey(*name));
    // The first column holds the keys, for which rows need no member.
    const bool isUnknown = !columns.back() && name != header.begin();
    if (isUnknown && rows.findings) rows.findings->unknown.push_back(fmt::format("{}: {}", rows.file, *name));
  }
  return columns;
}

// Returns false at the end of the text and also after a malformed record, such as one with an
// unclosed quote, so callers stop reading in both cases. Catching the error here lets the reader
// add the file name to it.
bool TakeRecord(engine::CsvReader& records, std::vector<std::string>& fields, RecordReader& reader) {
  try {
    return records.Next(fields);
  } catch (const std::runtime_error& error) {
    reader.ReportError(error.what());
    return false;
  }
}

// Cells edited in spreadsheets sometimes have an extra pair of quotes.
void DropQuotes(std::string& cell) {
  // The size check keeps a cell that is a single quote character, which would otherwise count as
  // both the opening and the closing one.
  if (cell.size() > 1 && cell.front() == '"' && cell.back() == '"') cell = cell.substr(1, cell.size() - 2);
}

void ReadCsvRows(const Rows& rows, std::string_view text) {
  // Only rows that are records have named members for the columns. A table of lists, for example,
  // has none and must be JSON.
  const engine::Class* type = rows.type.Rows().Record();
  if (!type) return rows.reader.ReportError("this table must be a .json file");
  engine::CsvReader records(text, engine::CsvReader::Dialect::Sheet);
  std::vector<std::string> header, cells;
  if (!TakeRecord(records, header, rows.reader)) return;
  const std::vector<const Field*> columns = FindColumns(rows, *type, header);
  while (TakeRecord(records, cells, rows.reader)) {
    if (cells.size() != header.size()) {
      rows.reader.ReportError(
          fmt::format("line {}: {} values for {} columns", records.Line(), cells.size(), header.size()));
      // Reached only when errors are collected; the cells cannot be matched to columns, so reading
      // goes on with the next line.
      continue;
    }
    const std::string key = cells[0];
    // Skips the line before its other cells are converted, so text in a number column of such a
    // line is no error.
    if (key.empty()) continue;
    for (std::string& cell : cells) DropQuotes(cell);
    rows.Add(key, [&](void* row) { rows.reader.ReadRow(*type, row, columns, cells); });
  }
}

}  // namespace

void RulesHelper::PopulateTable(const engine::Class& root, void* rulesCollection, std::string_view fileContents,
                                std::string_view filename, Findings* findings) {
  const std::filesystem::path file(filename);
  const std::string extension = file.extension();
  // The name must match exactly, including case: "huts.csv" does not fill the field Huts.
  const Field* field = root.FindKey(file.stem().string());
  if (!field) {
    if (findings) findings->unknown.emplace_back(filename);
    return;
  }
  RecordReader reader(filename, findings);
  void* member = field->Member(rulesCollection);
  try {
    // Tables are filled row by row and keep the rows read before an error; the other types are
    // replaced as a whole. The extension matters only for tables.
    const auto* table = dynamic_cast<const TableType*>(field->type);
    if (!table) {
      const Json data = engine::ParseRecordText(fileContents, filename);
      if (data.IsNull()) return reader.ReportError("missing data");
      const std::shared_ptr<void> newValue = field->type->Make();
      field->type->Fill(newValue.get(), data, reader);
      return field->type->Copy(newValue.get(), member);  // replaces the old value completely or not at all
    }
    field->type->Fill(member, Json::Table(), reader);  // clears the rows of an earlier file
    const Rows rows{*table, member, reader, filename, findings};
    // The table is already empty here, so a file with another extension leaves it without rows,
    // and this is reported only to findings.
    if (extension == ".csv") {
      ReadCsvRows(rows, fileContents);
    } else if (extension == ".json") {
      ReadJsonRows(rows, engine::ParseRecordText(fileContents, filename));
    } else if (findings) {
      reader.ReportError("a table must be a .csv or .json file");
    }
  } catch (const std::exception& error) {
    // Text that is not valid JSON arrives here as an exception even when errors are collected, so
    // it has to be added to the findings by hand.
    if (!findings) throw;
    findings->errors.push_back(error.what());
  }
}
