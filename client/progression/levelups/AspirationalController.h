#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

struct DisplayableGood;

// Something that a level of a building brings, as a card tells it.
struct AspirationalItem {
  enum class State { Unlocked, NextUnlock, Locked };  // the level is reached, the next one to bring anything, far off

  std::string id;
  std::string title, info;           // ids of texts
  const DisplayableGood* good = {};  // whose name is the title
  std::int64_t quantity = 0;         // of that
  std::string picture = {};          // the path of a texture, or else ...
  std::string model = {};            // ... the address of a template, ...
  int cells = 1;                     // ... which is so many cells long
  std::string goal = {};             // what RegionFindItem leads to; empty: there is no way
  std::string goalType = {};         // as what it is looked for
};

// Tells what each level of a building brings. Main thread.
class AspirationalController {
 public:
  using Unlocks = std::map<int, std::vector<AspirationalItem>>;  // by level

  // As it was when that type was first asked for. Levels that bring nothing are absent.
  const Unlocks& GetUnlocks(const std::string& buildingType);

 private:
  std::map<std::string, Unlocks> cache;
};
