#pragma once

#include <filesystem>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

struct sqlite3;

namespace Hux {

// An SQLite database that any thread may use. Failures throw engine::RecordError, because most come from outside: the
// disk is full, the file is damaged, or another program is using it.
class Database {
 public:
  explicit Database(const std::filesystem::path& path);  // creates the file if it is missing; ":memory:" needs no file

  // Runs one statement, in which each ? stands for the next of `values`. Returns the rows, with all columns as strings.
  using Rows = std::vector<std::vector<std::string>>;
  Rows Run(std::string_view statement, std::initializer_list<std::string_view> values = {});

 private:
  std::unique_ptr<sqlite3, int (*)(sqlite3*)> database_;
};

}  // namespace Hux
