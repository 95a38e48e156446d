#pragma once

#include <map>
#include <memory>
#include <string_view>
#include <vector>

enum class IDType { BuildingType };

// Something that a level of a building brings.
class AspirationalItem {
 public:
  virtual ~AspirationalItem() = default;
};

// Finds what one table of the rules has to offer.
class ICrawler {
 public:
  virtual ~ICrawler() = default;
};
class UnlocksCrawler : public ICrawler {};
class BuildingsCrawler : public ICrawler {};
class BoatsCrawler : public ICrawler {};

// Tells what each level of a building brings. Until crawlers find something, that is nothing.
class AspirationalController {
 public:
  using Unlocks = std::map<int, std::vector<std::shared_ptr<AspirationalItem>>>;  // by level

  explicit AspirationalController(std::vector<std::unique_ptr<ICrawler>> crawlers)
      : availableCrawlers(std::move(crawlers)) {}
  const Unlocks& GetUnlocks(std::string_view id, IDType /*type*/) { return cache[std::string(id)]; }

 private:
  std::vector<std::unique_ptr<ICrawler>> availableCrawlers;
  std::map<std::string, Unlocks> cache;
};
