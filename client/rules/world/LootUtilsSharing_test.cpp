/*
 * Checks how loot is divided among thieves, mostly by running whole rule sets written as JSON
 * through CalcStolenLootRedeems and comparing the result as short text. Two tests call a single
 * distribution function with random input instead. One checks that weight and room add up, the
 * other compares the result with a plain loop that hands out single units. Both seed their
 * generator with a constant, so a failure can be repeated.
 */
#include <gtest/gtest.h>

#include <limits>
#include <numeric>
#include <random>

#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/DataForTest.h"
#include "client/rules/world/LootUtils.h"
#include "engine/core/Class.h"

namespace WorldShared {
namespace {

using Amounts = LootUtils::Amounts;
using Loot = LootUtils::Loot;
// Room that no loot can fill. It shows that sums and float conversions cope with the extreme
// value.
constexpr std::int64_t kAll = std::numeric_limits<std::int64_t>::max();

// Returns what each thief has, as "wood:6 resin:1|wood:3".
std::string Shares(const std::vector<Loot>& lootPerThief) {
  std::string text;
  for (const Loot& loot : lootPerThief) {
    // The first thief is recognized by its address, so thieves without loot still get their
    // separator: "|" means two thieves with nothing.
    if (&loot != lootPerThief.data()) text += "|";
    for (const RedeemerObject& entry : loot) {
      text += (&entry == loot.data() ? "" : " ") + entry.data + ":" + std::to_string(entry.quantity);
    }
  }
  return text;
}

struct LootSharingTest : testing::Test {
  static std::string Distribute(std::string_view categories, std::string_view loot, const Amounts& lootSteal) {
    const auto rules = engine::ReadRecordText<std::vector<LootSteal::StealableCategory>>(categories);
    return Shares(LootUtils::CalcStolenLootRedeems(RedeemerObject::FromRedeemerString(loot), lootSteal, rules));
  }

  // The idea has no steal weight, so only the strategy that counts plain units hands it out.
  // "nothing", used in some cases, has no config at all.
  const DataForTest data{{"Items.json", R"({
    "crown": {"id": "crown", "rarity": "legendary", "stealWeight": 10, "attributes": ["gold"]},
    "wood": {"id": "wood", "rarity": "common", "stealWeight": 1, "attributes": ["raw", "fuel"]},
    "coal": {"id": "coal", "rarity": "common", "stealWeight": 2, "attributes": ["fuel"]},
    "idea": {"id": "idea", "rarity": "common"}})"}};
};

// The RandomToMax cases shuffle with real random numbers, so each holds at most one kind that can
// be taken. With more, the expected text would vary.
TEST_F(LootSharingTest, EachStrategyDistributesAsMuchAsFits) {
  const struct {
    const char* strategy;
    const char* loot;
    Amounts lootSteal;
    const char* shares;
  } cases[] = {
      {"Fixed", "inv:wood:9", {10, 3}, "wood:6|wood:3"},
      {"Fixed", "inv:wood:9,inv:idea:9", {4, 3, 3}, "wood:3 idea:1|wood:3|wood:3"},
      {"Fixed", "inv:wood:1,inv:coal:-5", {5, -1}, "wood:1|"},
      {"Fixed", "inv:wood:5000000000,inv:coal:1", {kAll, kAll}, "wood:2500000000 coal:1|wood:2500000000"},
      {"SplitByRarity", "inv:crown:5,inv:wood:100", {100}, "crown:5 wood:50"},
      {"SplitByRarity", "inv:crown:2,inv:wood:100", {100}, "crown:2 wood:80"},
      {"SplitByRarity", "inv:wood:9,inv:coal:9", {8}, "wood:2 coal:2"},  // a rarity has the weight of its heaviest item
      {"SplitByRarity", "inv:idea:5,inv:nothing:5", {100, 100}, "|"},
      {"SplitByRarity", "inv:crown:3,inv:wood:7", {kAll}, "crown:3 wood:7"},
      {"RandomToMax", "inv:crown:7", {25, 9, 40}, "crown:2||crown:4"},
      {"RandomToMax", "inv:crown:5", {9, 9}, "|"},
      {"RandomToMax", "inv:idea:5,inv:nothing:5,inv:wood:0", {100}, ""},
      {"RandomToMax", "inv:crown:5", {}, ""},
      {"Fixed", "inv:crown:5", {}, ""},
  };
  for (const auto& it : cases) {
    // Neither the category nor its phase has a filter, so the strategy alone decides the result.
    const std::string rules = std::string(R"([{"phases": [{"distribution": ")") + it.strategy + R"("}]}])";
    EXPECT_EQ(Distribute(rules, it.loot, it.lootSteal), it.shares) << it.strategy << " " << it.loot;
  }
}

TEST_F(LootSharingTest, FirstMatchingCategoryAndPhaseApply) {
  // The phases of a category share its room, but each category has room of its own.
  constexpr std::string_view kRules = R"([
    {"filter": {"validAttributes": ["fuel", "gold"]}, "multipliers": [{"lootSteal": 1, "multiplier": 0.5}],
     "phases": [{"filter": {"redeemerData": "coal"}}, {"filter": {"validAttributes": ["raw"]}}]},
    {"filter": {"redeemerType": "res"}, "phases": [{}]}])";
  // The multiplier turns 20 into 10: 3 go to coal and 7 to wood. The crown belongs to the first
  // category but fits none of its phases, so it is not stolen. The idea fits no category.
  EXPECT_EQ(Distribute(kRules, "inv:wood:9,inv:coal:3,inv:crown:9,res:sc:50,inv:idea:9", {20}), "coal:3 wood:7 sc:20");
}

TEST_F(LootSharingTest, PhasesFilterAndGroupBySource) {
  const auto rules = engine::ReadRecordText<std::vector<LootSteal::StealableCategory>>(R"([
    {"filter": {"sourceContains": "mine"}, "phases": [{}]}, {"phases": [{"groupBySource": true}]}])");
  const Loot loot{{"inv", "coal", 9, {}, "farm"},
                  {"inv", "wood", 9, {}, "hut"},
                  {"inv", "idea", 9, {}, "farm"},
                  {"inv", "crown", 9, {}, ""},
                  {"inv", "coal", 4, {}, "mine2"}};
  const std::vector<Loot> stolen = LootUtils::CalcStolenLootRedeems(loot, Amounts{20}, rules);
  // The first category takes the coal from mine2. In the second, the farm gives 9 + 9 and the hut
  // the remaining 2. The crown has no source and drops out.
  EXPECT_EQ(Shares(stolen), "coal:4 coal:9 idea:9 wood:2");
  EXPECT_EQ(stolen[0][0].source, "mine2");
}

TEST_F(LootSharingTest, RandomSharesUseAllRoom) {
  std::mt19937 generator(7);
  const auto upTo = [&](int last) { return static_cast<int>(generator() % (last + 1)); };
  for (int i = 0; i < 20; ++i) {
    // Made anew in each round because the call reduces the quantities.
    Loot loot = RedeemerObject::FromRedeemerString("inv:wood:30,inv:coal:20,inv:crown:4");
    std::vector<Loot> shares(3);
    Amounts room{50, 0, 61};
    LootUtils::DistributeRandomToMaxLootRedeems(room, loot, shares, upTo);
    std::int64_t weight = 0;
    for (const Loot& share : shares) {
      for (const RedeemerObject& entry : share) {
        weight += entry.quantity * (entry.data == "wood" ? 1 : entry.data == "coal" ? 2 : 10);
      }
    }
    // Whatever was not taken must still be there as room: 50 + 61 = 111.
    EXPECT_EQ(weight + room[0] + room[2], 111);
    // The loot weighs 30 + 40 + 40 = 110, so 1 is left if all is taken, and 10 more per crown left
    // behind. A crown stays only if both thieves have at most 9 left, 18 together, so the limit is
    // one crown and 11.
    EXPECT_LT(room[0] + room[2], 12);
    EXPECT_TRUE(shares[1].empty());
  }
}

// Large steps save time, but must not change the result.
TEST_F(LootSharingTest, EvenSharesEqualHandingOutOneByOne) {
  std::mt19937 generator(7);
  const auto below = [&](int end) { return static_cast<std::int64_t>(generator() % end); };
  for (int round = 0; round < 300; ++round) {
    // Sizes run from 0 to 3, which covers empty loot and a missing thief as well.
    Loot loot(below(4));
    // The name is the entry's index, which lets the comparison below find its column again.
    for (RedeemerObject& entry : loot) entry = {"inv", std::to_string(&entry - loot.data()), below(40)};
    Amounts room(below(4));
    for (std::int64_t& size : room) size = below(60);

    std::vector<Loot> shares(room.size());
    const Amounts totals = LootUtils::DistributeEvenlyToVaryingSizedBuckets(room, loot, shares);

    std::vector<Amounts> expected(room.size(), Amounts(loot.size()));
    Loot left = loot;
    bool hasTaken = false;
    do {
      hasTaken = false;
      // The loops must nest in this order, entries outside and thieves inside, because it decides
      // who gets the last units.
      for (std::size_t i = 0; i < left.size(); ++i) {
        for (std::size_t thief = 0; thief < room.size(); ++thief) {
          if (left[i].quantity == 0 || room[thief] == 0) continue;
          --left[i].quantity, --room[thief], ++expected[thief][i];
          hasTaken = true;
        }
      }
    } while (hasTaken);
    for (std::size_t thief = 0; thief < room.size(); ++thief) {
      // Starts with zeros, since entries a thief got nothing of are absent from its share.
      Amounts share(loot.size());
      for (const RedeemerObject& entry : shares[thief]) share[std::stoi(entry.data)] = entry.quantity;
      EXPECT_EQ(share, expected[thief]) << "round " << round;
      EXPECT_EQ(totals[thief], std::accumulate(share.begin(), share.end(), std::int64_t{0}));
    }
  }
  std::vector<Loot> shares(1);
  EXPECT_THROW(LootUtils::DistributeEvenlyToVaryingSizedBuckets({1, 2}, {}, shares), std::runtime_error);
}

}  // namespace
}  // namespace WorldShared
