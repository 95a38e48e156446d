#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Json.h"

namespace standins {

// All that the backend keeps: parts by name, such as "player-1001" or "market", each a tree that is changed in place.
// Then either all changes are kept or none. Only the parts that changed are written, to the end of one file, so a large
// world costs what changes in it. A part is read and written whole: what changes by itself is a part of its own.
class State {
 public:
  // Empty: nothing outlasts this object. Throws std::system_error when another program keeps its state there. A file
  // NAME.json in the folder becomes the part of that name, and goes with the first change.
  explicit State(std::filesystem::path folder);
  ~State();
  State(const State&) = delete;
  State& operator=(const State&) = delete;

  // A part that nobody has filled is an empty table, and one that is emptied goes. The tree is good until the next Keep
  // or Undo. Names have no blanks.
  engine::Json& operator[](std::string_view name);
  bool Has(std::string_view name) const;
  // The names that begin so, in order, and no more than `most` of them.
  std::vector<std::string> Names(std::string_view start, std::size_t most = SIZE_MAX) const;
  std::int64_t NewNumber();  // of the machine's microseconds: larger than all before, also after a restart

  // Writes what has changed since the last time. False when nothing has; otherwise `note` becomes a part too. When it
  // throws nothing was kept, and the changes wait for Undo.
  bool Keep(std::string_view noteName = {}, const engine::Json& note = {});
  void Undo();

 private:
  struct Part {
    std::string text;   // as it is kept; empty when it is not
    engine::Json tree;  // null when nobody has asked for it
    bool isOpen = false;
  };
  using Parts = std::map<std::string, Part, std::less<>>;

  void Read();
  void Write(std::string_view lines);  // whole or not at all
  void WriteAnew();
  void CloseParts();
  static bool IsThere(const Part& part);

  const std::filesystem::path folder_;
  int lock_ = -1, file_ = -1;
  std::size_t size_ = 0, mostSize_ = 0;  // of the file
  std::int64_t number_ = 0;
  std::vector<std::filesystem::path> taken_;  // files whose trees are not in that one yet
  Parts parts_;
  std::vector<Parts::value_type*> open_;
};

}  // namespace standins
