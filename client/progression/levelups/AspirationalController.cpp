#include "client/progression/levelups/AspirationalController.h"

#include "client/rules/data/RulesFacade.h"

std::shared_ptr<AspirationalController> MakeAspirationalController() {
  std::vector<std::unique_ptr<ICrawler>> crawlers;
  crawlers.push_back(std::make_unique<UnlocksCrawler>());
  crawlers.push_back(std::make_unique<BuildingsCrawler>());
  crawlers.push_back(std::make_unique<BoatsCrawler>());
  return std::make_shared<AspirationalController>(std::move(crawlers));
}
