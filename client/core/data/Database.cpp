#include "client/core/data/Database.h"

#include <sqlite3.h>

#include "engine/core/RecordReader.h"

namespace Hux {

Database::Database(const std::filesystem::path& path) : database_(nullptr, sqlite3_close) {
  constexpr int kBusyTimeoutMS = 1000;  // how long to wait while another instance of the game uses the file
  sqlite3* connection = nullptr;
  const int result = sqlite3_open(path.c_str(), &connection);
  database_.reset(connection);
  if (result != SQLITE_OK) throw engine::RecordError(connection ? sqlite3_errmsg(connection) : "out of memory");
  sqlite3_busy_timeout(connection, kBusyTimeoutMS);
}

Database::Rows Database::Run(std::string_view statement, std::initializer_list<std::string_view> values) {
  sqlite3* database = database_.get();
  const auto check = [database](int result) {
    if (result != SQLITE_OK && result != SQLITE_ROW && result != SQLITE_DONE) {
      throw engine::RecordError(sqlite3_errmsg(database));
    }
    return result;
  };
  sqlite3_stmt* prepared = nullptr;
  check(sqlite3_prepare_v2(database, statement.data(), static_cast<int>(statement.size()), &prepared, nullptr));
  const std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)> finalizer(prepared, sqlite3_finalize);
  int parameterIndex = 0;
  for (const std::string_view value : values) {
    check(
        sqlite3_bind_text(prepared, ++parameterIndex, value.data(), static_cast<int>(value.size()), SQLITE_TRANSIENT));
  }
  Rows rows;
  while (check(sqlite3_step(prepared)) == SQLITE_ROW) {
    std::vector<std::string>& row = rows.emplace_back();
    for (int column = 0; column < sqlite3_column_count(prepared); ++column) {
      const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(prepared, column));
      row.emplace_back(text ? text : "", static_cast<std::size_t>(sqlite3_column_bytes(prepared, column)));
    }
  }
  return rows;
}

}  // namespace Hux
