/*
 * Checks the order that UnitSorter produces and what a unit card shows, using the units and the
 * game of the base fixture. The card tests reuse one card on purpose: each step shows another unit
 * and then checks that parts of the last one are gone. Animations only advance when a test runs
 * frames.
 */
#include "client/army/units/UnitEditorTest.h"
#include "client/army/units/UnitSorter.h"

namespace {

using enum UnitSlotInfo::State;

struct UnitCardTest : UnitEditorTest {
  // GoogleTest creates a new fixture for each test, so a card is shared by the steps of one test
  // but not between tests.
  UnitSlotCard& card = *Show<UnitSlotCard>("UI/SharedComponents/UnitSlotCard");
  // Both conditions count, because a part can be inactive itself or through a parent, or be active
  // with a widget that does not render. An inactive part needs no widget, as the second condition
  // is then skipped.
  bool IsSeen(const char* part) {
    const engine::SceneObject* object = Hux::Util::GetObjectExactMatch(&card.Owner(), part);
    return object->IsActiveInHierarchy() && object->Get<toolkit::Widget>()->IsRendering();
  }
  std::string Text(const char* label) { return TextOf(card.Owner(), label); }
};

TEST_F(UnitCardTest, SortsInThreeGroupsIgnoringSmallDifferences) {
  const struct {
    std::int32_t mode, direction;
    const char* expected;
  } cases[] = {{UnitSorter::Rarity, -1, "fox cat ant bee dog"},
               {UnitSorter::Energy, -1, "fox cat bee ant dog"},  // energies 4.2 and 3.9 count as equal
               {UnitSorter::Level, -1, "fox bee ant cat dog"},
               {-1, 1, "fox ant bee cat dog"}};
  for (const auto& [mode, direction, expected] : cases) {
    // Built anew for each case, because Sort rewrites the list in place and units that compare
    // equal keep their earlier order.
    std::vector<UnitSlotInfo> units = {
        {"ant", Enabled}, {"dog", Locked}, {"bee", Enabled}, {"fox", PendingUnlock}, {"cat", Enabled}};
    UnitSorter(mode, direction).Sort(units);
    std::string order;
    for (const UnitSlotInfo& unit : units) order += (order.empty() ? "" : " ") + unit.unitId;
    EXPECT_EQ(order, expected) << mode;
  }
  // The shards of locked units only count if they differ by a full unlock cost.
  EXPECT_EQ(UnitSorter(-1, -1).CompareUnits({"elk", Locked}, {"fox", Locked}), 1);
  // The state passed in decides the comparison, not what the player owns, so units can be compared
  // as locked here whatever their state in the list above.
  EXPECT_EQ(UnitSorter(-1, 1).CompareUnits({"elk", Locked}, {"dog", Locked}), 0);
}

TEST_F(UnitCardTest, ShowsUnitWithoutTracesOfPreviousOne) {
  card.Initialize("", "bee", 7, /*isLevelBuffed=*/true, Enabled);
  EXPECT_TRUE(IsSeen("AliveContainer") && IsSeen("LevelLabel") && IsSeen("EnergyContainer"));
  EXPECT_FALSE(IsSeen("LockedContainer") || IsSeen("PendingContainer"));
  EXPECT_EQ(Text("LevelLabel") + " " + Text("EnergyLabel") + " " + Text("ProgressLabel"), "7 3.9 3/12");

  card.Initialize("", "fox", 1, /*isLevelBuffed=*/false, PendingUnlock);
  EXPECT_TRUE(IsSeen("PendingContainer") && IsSeen("UnlockIcon"));
  EXPECT_FALSE(IsSeen("AliveContainer") || IsSeen("LevelLabel") || IsSeen("EnergyContainer"));
  // The count is not capped at the cost: 30 shards against a cost of 10.
  EXPECT_EQ(Text("ProgressLabel"), "30/10");

  card.Initialize("", "ant", 1, /*isLevelBuffed=*/false, Enabled);  // a unit without a next rank
  EXPECT_TRUE(IsSeen("ProgressBar"));
  // The bar stays visible, so its text and value must both be cleared or the 30/10 of the previous
  // unit would remain.
  EXPECT_EQ(Text("ProgressLabel"), "");
  EXPECT_EQ(Hux::Util::FindComponent<toolkit::ProgressBar>(&card.Owner())->Value(), 0);

  card.InitializeAsEmpty();
  EXPECT_FALSE(IsSeen("AliveContainer") || IsSeen("ProgressBar") || IsSeen("UnlockIcon") || IsSeen("UpgradeIcon"));
}

TEST_F(UnitCardTest, AnimatesTowardsLatestTarget) {
  card.AnimateAlpha(0);
  card.AnimateAlpha(0.5f);
  card.AnimateScale(0.9f);
  game.RunFrames(1);
  // After one frame the card must still be on its way, which shows that the change is gradual.
  EXPECT_GT(card.Widget()->Alpha(), 0.5f);
  game.RunFrames(40);
  // The comparison is exact, so the animation has to end on the target itself and not just near
  // it. A result of 0 would mean that the first call had won.
  EXPECT_EQ(card.Widget()->Alpha(), 0.5f);
  EXPECT_EQ(card.Owner().LocalScale(), engine::Vector3(0.9f));
}

}  // namespace
