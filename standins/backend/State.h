#pragma once

#include <cstddef>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <map>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Bytes.h"
#include "engine/core/Json.h"

namespace standins {

// Everything that the backend saves: named parts, such as "player-1001" or "market", each of them a tree that is
// changed in place. Commit then saves all changes or none. It appends only the changed parts to one file, so its cost
// does not depend on the size of the world. A part is read and written as a whole, so data that changes on its own
// should be a part of its own.
class State {
 public:
  // With an empty `folder`, everything stays in memory. Throws std::system_error if another program uses the folder,
  // and std::runtime_error if a newer version of the game has saved it. A file NAME.json in it becomes the part of that
  // name, and is deleted with the first change.
  explicit State(std::filesystem::path folder);
  ~State();
  State(const State&) = delete;
  State& operator=(const State&) = delete;

  // Returns a part. It is an empty table if it does not exist yet, and an emptied part is removed. The tree is valid
  // until the next Commit or Rollback. Names must not contain spaces.
  engine::Json& operator[](std::string_view name);
  bool Has(std::string_view name);
  // Returns the names that begin with `start`, in order, at most `maxCount` of them.
  std::vector<std::string> Names(std::string_view start, std::size_t maxCount = SIZE_MAX);
  // Whether the saved text of a part cannot be read. Such a part is logged once and treated as missing, so that the
  // game goes on without it. Its text stays in the file, where it can be repaired, until the part gets new content.
  bool IsDamaged(std::string_view name) const;
  // Returns the time in microseconds since 1970. It follows the machine's clock, but never goes back, even if that
  // clock was ahead and is corrected now or before the next start. Any thread may call it.
  std::int64_t Time() const;
  std::int64_t NewId();  // based on Time: larger than all before, even after a restart

  // Saves all changes since the last Commit or Rollback. Returns false if there are none; otherwise also saves
  // `extraPart` under the name `extraName`. If it throws, nothing has been saved, and the changes wait for Rollback.
  bool Commit(std::string_view extraName = {}, const engine::Json& extraPart = {});
  void Rollback();

 private:
  struct Part {
    std::string text;   // as saved; empty if it is not saved
    engine::Json tree;  // null until requested
    bool isOpen = false;
    bool isDamaged = false;  // the text was requested, and is not valid JSON
  };
  using Parts = std::map<std::string, Part, std::less<>>;

  void Read();
  void BackUpDamaged(engine::BytesView bytes) const;
  void Write(std::string_view lines);  // writes all lines or none
  void Compact();
  void CloseParts();
  static void Parse(Parts::value_type& entry);  // on the first request
  static bool Exists(Parts::value_type& entry);

  const std::filesystem::path folder_;
  int lock_ = -1, file_ = -1;
  std::size_t size_ = 0;     // bytes in the file
  std::size_t maxSize_ = 0;  // the file is rewritten when it is larger
  std::int64_t lastId_ = 0;
  mutable std::mutex timeMutex_;
  mutable std::int64_t ahead_ = 0;  // how far Time is ahead of the steady clock, in microseconds; never decreases
  std::vector<std::filesystem::path> importedFiles_;  // NAME.json files that have not been added to the main file yet
  Parts parts_;
  std::vector<Parts::value_type*> open_;
};

}  // namespace standins
