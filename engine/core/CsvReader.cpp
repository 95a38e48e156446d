/*
 * Reads one record per call of Next by shortening rest_ from the front, while text_ stays whole
 * for counting lines. The dialect decides whether comment lines and blanks around fields are
 * dropped or kept as data.
 */
#include "engine/core/CsvReader.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "engine/core/Text.h"

namespace engine {

bool CsvReader::Next(std::vector<std::string>& fields) {
  fields.clear();
  SkipToRecord();
  // Saved after the skipping, so Line counts from the record's own first line, even if a quoted
  // field spans several.
  record_ = rest_;
  if (rest_.empty()) return false;
  fields.push_back(ReadField());
  while (rest_.starts_with(',')) {
    rest_.remove_prefix(1);
    fields.push_back(ReadField());
  }
  return true;
}

void CsvReader::SkipToRecord() {
  while (true) {
    rest_.remove_prefix(std::min(rest_.find_first_not_of("\r\n"), rest_.size()));
    const std::string_view line = rest_.substr(0, rest_.find_first_of("\r\n"));
    const bool isRecord = dialect_ == Dialect::Plain || !(line.starts_with('#') || Trim(line).empty());
    if (rest_.empty() || isRecord) return;
    // The line break stays in rest_ and is removed at the start of the next round.
    rest_.remove_prefix(line.size());
  }
}

void CsvReader::SkipBlanks() {
  if (dialect_ == Dialect::Sheet) rest_.remove_prefix(std::min(rest_.find_first_not_of(" \t"), rest_.size()));
}

std::string CsvReader::ReadField() {
  SkipBlanks();
  const bool isQuoted = rest_.starts_with('"');
  std::string field;
  // A doubled quote stands for one quote character, and the quoted text continues after it.
  for (bool isFirst = true; rest_.starts_with('"'); isFirst = false) {
    const auto end = rest_.find('"', 1);
    if (end == std::string_view::npos) Fail("a quote is not closed");
    if (!isFirst) field += '"';
    field += rest_.substr(1, end - 1);
    rest_.remove_prefix(end + 1);
  }
  if (isQuoted) SkipBlanks();
  std::string_view unquoted = rest_.substr(0, rest_.find_first_of(",\r\n"));
  rest_.remove_prefix(unquoted.size());
  if (dialect_ == Dialect::Sheet) {
    // Blanks behind the quote are already skipped, so whatever is left is real text. The Plain
    // dialect appends it instead: "a"b gives ab.
    if (isQuoted && !unquoted.empty()) Fail("text follows a closed quote");
    // If only blanks are left, npos + 1 wraps to 0 and the field becomes empty.
    unquoted = unquoted.substr(0, unquoted.find_last_not_of(" \t") + 1);
  }
  field += unquoted;
  return field;
}

std::size_t CsvReader::Line() const { return LineAt(record_); }

std::size_t CsvReader::LineAt(std::string_view rest) const {
  return static_cast<std::size_t>(std::ranges::count(text_.substr(0, text_.size() - rest.size()), '\n')) + 1;
}

void CsvReader::Fail(const char* error) const {
  throw std::runtime_error(fmt::format("line {}: {}", LineAt(rest_), error));
}

}  // namespace engine
