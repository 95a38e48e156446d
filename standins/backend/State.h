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

// Everything that the backend saves: named parts, such as "player-1001" or "market". Each part is a tree that is
// changed in place. Commit then saves all changes or none. It appends only the changed parts to one file, so its cost
// does not depend on the size of the world. A part is read and written as a whole, so give data that changes
// independently a separate part.
class State {
 public:
  // With an empty `folder`, everything stays in memory. Throws std::system_error if another program uses the folder,
  // and std::runtime_error if a newer version of the game has saved it. A file NAME.json in the folder is imported as
  // the part NAME, and deleted with the first change.
  explicit State(std::filesystem::path folder);
  ~State();
  State(const State&) = delete;
  State& operator=(const State&) = delete;

  // Returns a part, or an empty table if it does not exist yet. Commit removes parts that are empty. The tree is valid
  // until the next Commit or Rollback. Names must not contain spaces.
  engine::Json& operator[](std::string_view name);
  bool Has(std::string_view name);
  // Returns the names that begin with `start`, in order, at most `maxCount` of them.
  std::vector<std::string> Names(std::string_view start, std::size_t maxCount = SIZE_MAX);
  // Whether the saved JSON of a part is invalid. Such a part is logged once and treated as missing, so that the game
  // goes on without it. The invalid JSON stays in the file, where it can be repaired, until the part gets new content.
  bool IsDamaged(std::string_view name) const;
  // Returns the time in microseconds since 1970. It follows the system clock, but never goes back, even if that clock
  // is set back while the backend runs or before its next start. Any thread may call it.
  std::int64_t Time() const;
  std::int64_t NewId();  // returns a number based on Time, larger than all earlier IDs, even after a restart

  // Saves all changes since the last Commit or Rollback. Returns false if there are none; otherwise also saves
  // `extraPart` under the name `extraName`. If it throws, nothing has been saved, and the changes are pending until
  // Rollback.
  bool Commit(std::string_view extraName = {}, const engine::Json& extraPart = {});
  void Rollback();

 private:
  struct Part {
    std::string text;   // JSON as saved; empty if the part is not saved
    engine::Json tree;  // null until requested
    bool isOpen = false;
    bool isDamaged = false;  // `text` turned out to be invalid JSON
  };
  using Parts = std::map<std::string, Part, std::less<>>;

  void Read();
  void BackUpDamaged(engine::BytesView bytes) const;
  void Write(std::string_view lines);  // writes all lines or none
  void Compact();
  void CloseParts();
  static void Parse(Parts::value_type& entry);  // called when the part is first requested
  static bool Exists(Parts::value_type& entry);

  const std::filesystem::path folder_;
  int lock_ = -1, file_ = -1;
  std::size_t size_ = 0;     // bytes in the file
  std::size_t maxSize_ = 0;  // size beyond which the file is rewritten, in bytes
  std::int64_t lastId_ = 0;
  mutable std::mutex timeMutex_;
  mutable std::int64_t ahead_ = 0;  // how far Time is ahead of the steady clock, in microseconds; never decreases
  std::vector<std::filesystem::path> importedFiles_;  // NAME.json files that have not been added to the main file yet
  Parts parts_;
  std::vector<Parts::value_type*> open_;
};

}  // namespace standins
