#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Records of fields with commas between them, a line each. A field in quotes may hold commas, line breaks and,
// doubled, quotes. Blank lines are no records.
class CsvReader {
 public:
  explicit CsvReader(std::string_view text) : text_(text), rest_(text) {}  // the text must outlive the reader

  bool Next(std::vector<std::string>& fields);  // false at the end; throws where a quote is not closed

 private:
  std::string TakeField();
  std::string_view text_, rest_;
};

}  // namespace engine
