#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <utility>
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
  std::string infoTitle = {};        // title of its explanation; empty: the card's
  std::string infoIcon = {};         // sprite in its explanation
};

using AspirationalUnlocks = std::map<int, std::vector<AspirationalItem>>;  // by level; levels without any are absent

enum class IDType { BuildingType };  // what an id stands for

// Goes through one table of the rules.
class IWorker {
 public:
  virtual ~IWorker() = default;
  virtual AspirationalUnlocks DoWork(const std::string& id) = 0;
};

class ICrawler {
 public:
  virtual ~ICrawler() = default;
  virtual bool IsValidFor(IDType type) const = 0;
  virtual std::unique_ptr<IWorker> GetWorker() const = 0;
};

// Lists what each level of a building unlocks. Main thread.
class AspirationalController {
 public:
  using Crawlers = std::vector<std::unique_ptr<ICrawler>>;

  explicit AspirationalController(Crawlers crawlers) : availableCrawlers(std::move(crawlers)) {}

  const AspirationalUnlocks& GetUnlocks(const std::string& id, IDType type);  // the result is cached

 private:
  std::map<std::string, AspirationalUnlocks> cache;
  Crawlers availableCrawlers;  // what they find is listed in this order
};
