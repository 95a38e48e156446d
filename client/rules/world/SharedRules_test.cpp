// The client and the world server apply the same rules, here in one process.
#include <gtest/gtest.h>

#include <set>
#include <thread>

#include "client/rules/world/HexRules.h"
#include "client/rules/world/RulesForTest.h"

namespace WorldShared {
namespace {

using Outcomes = std::vector<EntityEnteredHexOutcome>;

// Returns what an army would do on each hex of a continent with a bit of everything.
Outcomes AllOutcomes() {
  const RulesForTest rules;
  ContinentForTest world(
      "~~#...jj\n"
      "...jj#..\n");
  world.AddBase({2, 2});
  world.AddBase({9, 9}, world.enemy);
  world.AddBase({12, 4}, world.ally);
  world.Add(ObjectType::Attackable, {6, 12}, "camp");
  EntityData& army = world.AddArmy({2, 2}, world.me, "scout");
  Outcomes outcomes;
  for (int r = 0; r < 16; ++r) {
    for (int q = 0; q < 16; ++q) {
      outcomes.push_back(HexRules::GetEnteredHexOutcome(world, army, {q, r}, HexRules::HexOutcomeLocation::MoveStart));
    }
  }
  return outcomes;
}

TEST(SharedRules, GiveEqualResultsOnTwoThreads) {
  Outcomes server;
  std::thread backend([&] {
    for (int i = 0; i < 5; ++i) server = AllOutcomes();
  });
  Outcomes client;
  for (int i = 0; i < 5; ++i) client = AllOutcomes();
  backend.join();
  EXPECT_EQ(client, server);
  EXPECT_GT(std::set<EntityEnteredHexOutcome>(client.begin(), client.end()).size(), 3u);
}

TEST(SharedRules, EachThreadHasItsOwnData) {
  const RulesForTest rules;
  const RulesFacade* const here = &RulesFacade::Instance();
  const RulesFacade* elsewhere = nullptr;
  std::thread([&] { elsewhere = &RulesFacade::Instance(); }).join();
  EXPECT_TRUE(here->IsReady());
  EXPECT_NE(here, elsewhere);
}

}  // namespace
}  // namespace WorldShared
