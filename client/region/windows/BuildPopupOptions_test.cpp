/*
 * Checks what the build menu contains and how its entries are ordered. The first half logs a
 * player in and runs the real filter over one faction's buildings while the player's state changes
 * step by step. The second half needs no player: it builds bare configs from a table and compares
 * them in pairs.
 */
#include <gmock/gmock.h>

#include "client/region/HomeBaseTest.h"
#include "client/region/windows/BuildPopup.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/RulesFacade.h"

namespace {

struct BuildOptionsTest : HomeBaseTest {
  static std::vector<std::string> Offered() {
    std::vector<const BuildingConfig*> options = RulesFacade::Instance().GetBuildingConfigForFactions("Tehlani");
    BuildPopup::removeUnwantedBuildOptions(options);
    std::vector<std::string> ids;
    for (const BuildingConfig* option : options) ids.push_back(option->id);
    return ids;
  }
};

// The steps build on one another, since the feature and the base keep what the earlier steps did
// to them.
TEST_F(BuildOptionsTest, MenuOffersOnlyBuildingsThatCanBeAdded) {
  Login();
  EXPECT_THAT(Offered(), testing::ElementsAre("mill_00"));
  Of<FeatureKillManager>().HideFeature("crafting");
  EXPECT_THAT(Offered(), testing::IsEmpty());
  // The feature has to be visible again before the mill is added. Otherwise the empty list below
  // would say nothing about the building limit.
  Of<FeatureKillManager>().RevertFeature("crafting");
  LocalPlayerUtils::HomeBase()->buildingData.push_back(std::make_shared<BuildingData>("m", "mill_01", RegionPos(5, 5)));
  EXPECT_THAT(Offered(), testing::IsEmpty()) << "a second mill must not be offered";
}

struct Needs {
  std::vector<std::string> types;
  std::vector<std::int32_t> levels;
  std::vector<RedeemerObject> spends;
  const char* type = "Mill";
};

TEST(BuildMenuOrder, FewerNeedsComeFirst) {
  const auto costs = [](const char* good, std::int64_t quantity) {
    return std::vector{RedeemerObject{.type = "inv", .data = good, .quantity = quantity}};
  };
  const auto config = [](const Needs& needs) {
    BuildingConfig made;
    made.RequiredBuildingType = needs.types;
    made.RequiredBuildingLevel = needs.levels;
    made.spends = needs.spends;
    made.BuildingType = InternedString(needs.type);
    return made;
  };
  struct Case {
    Needs first, second;
    int order;
  };
  const std::int64_t large = std::int64_t{1} << 33;
  // In the second row, Gate has no partner, so Hall decides: 2 is less than 3, which gives -1. In
  // the third row no need is shared, so the result is 0. The row with 1 << 33 guards the width of
  // amounts: cut to 32 bits it would be 0, which is less than 2, and the sign would flip.
  for (const Case& it : {Case{{{}, {}, costs("wood", 9)}, {{"Hall"}, {1}, {}}, -1},
                         {{{"Gate", "Hall"}, {5, 2}, {}}, {{"Hall"}, {3}, {}}, -1},
                         {{{"Hall"}, {2}, {}}, {{"Gate"}, {1}, {}}, 0},
                         {{{"Hall"}, {2}, costs("wood", 1)}, {{"Hall"}, {2}, {}}, 1},
                         {{{}, {}, costs("wood", large)}, {{}, {}, costs("wood", 2)}, 1},
                         {{{}, {}, costs("wood", 2)}, {{}, {}, costs("clay", 1)}, 0},
                         {{{}, {}, {}, "Yard"}, {{}, {}, {}, "Mill"}, 1}}) {
    const BuildingConfig first = config(it.first);
    const BuildingConfig second = config(it.second);
    const auto sign = [](int order) { return (order > 0) - (order < 0); };
    EXPECT_EQ(sign(BuildPopup::UnlockStatusSort(first, second)), it.order);
    // Swapping the arguments must flip the sign, which also keeps a tie a tie.
    EXPECT_EQ(sign(BuildPopup::UnlockStatusSort(second, first)), -it.order);
  }
}

}  // namespace
