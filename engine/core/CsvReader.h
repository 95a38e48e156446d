#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Reads records of comma-separated fields, one per line. A quoted field may contain commas, line breaks and doubled
// quotes. Blank lines are skipped.
class CsvReader {
 public:
  enum class Dialect {
    Plain,
    Sheet,  // lines that begin with # are comments, and blanks around a field are ignored
  };
  explicit CsvReader(std::string_view text, Dialect dialect = Dialect::Plain)
      : text_(text), rest_(text), dialect_(dialect) {}

  bool Next(std::vector<std::string>& fields);  // returns false at the end; throws if quotes are invalid
  std::size_t Line() const;                     // line number of the last record; the text must still exist

 private:
  void SkipToRecord();
  void SkipBlanks();
  std::string ReadField();
  [[noreturn]] void Fail(const char* error) const;
  std::size_t LineAt(std::string_view rest) const;

  std::string_view text_, rest_, record_;
  Dialect dialect_;
};

}  // namespace engine
