/*
 * Splits text into records and fields by cutting consumed characters off the front of rest_, while
 * text_ stays whole so that an error can tell its line.
 */
#include "engine/core/Csv.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

namespace engine {

bool CsvReader::Next(std::vector<std::string>& fields) {
  fields.clear();
  // At the end of the text the search gives npos, which min turns into the remaining length.
  rest_.remove_prefix(std::min(rest_.find_first_not_of("\r\n"), rest_.size()));
  if (rest_.empty()) return false;
  fields.push_back(TakeField());
  while (rest_.starts_with(',')) {
    rest_.remove_prefix(1);
    fields.push_back(TakeField());
  }
  return true;
}

std::string CsvReader::TakeField() {
  std::string field;
  // A quote right behind a closing one stands for itself, and what follows is quoted again.
  for (bool isFirst = true; rest_.starts_with('"'); isFirst = false) {
    const auto end = rest_.find('"', 1);
    if (end == std::string_view::npos) {
      const auto line = std::ranges::count(text_.substr(0, text_.size() - rest_.size()), '\n') + 1;
      throw std::runtime_error(fmt::format("line {}: a quote is not closed", line));
    }
    // For "a""b" the first pass takes a, the second adds a quote and b.
    if (!isFirst) field += '"';
    field += rest_.substr(1, end - 1);
    rest_.remove_prefix(end + 1);
  }
  const auto end = std::min(rest_.find_first_of(",\r\n"), rest_.size());
  field += rest_.substr(0, end);
  rest_.remove_prefix(end);
  return field;
}

}  // namespace engine
