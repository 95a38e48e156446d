#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

struct DisplayableGood;

// Something that a building's level unlocks, with the content of its card.
struct AspirationalItem {
  enum class State { Unlocked, NextUnlock, Locked };  // level reached, next level with unlocks, later levels

  std::string id;
  std::string title, info;           // localization ids
  const DisplayableGood* good = {};  // if set, its name is the title
  std::int64_t quantity = 0;         // amount of the good
  std::string picture = {};          // texture path; empty: shows the model
  std::string model = {};            // address of a template
  int cells = 1;                     // length of the model, in cells
  std::string goal = {};             // target for RegionFindItem; empty: none
  std::string goalType = {};         // type of that target
};

// Lists what each level of a building unlocks. Main thread.
class AspirationalController {
 public:
  using Unlocks = std::map<int, std::vector<AspirationalItem>>;  // by level

  // The result is cached. Levels without unlocks are absent.
  const Unlocks& GetUnlocks(const std::string& buildingType);

 private:
  std::map<std::string, Unlocks> cache;
};
