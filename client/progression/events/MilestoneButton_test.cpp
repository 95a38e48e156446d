/*
 * Checks that a milestone's hint shows quantity and points, and that reusing the overlay for a
 * plain prize removes the points.
 */
#include "client/progression/events/MilestoneButton.h"

#include "client/core/data/JSON.h"
#include "client/rules/data/DataForTest.h"
#include "client/ui/kit/KitTest.h"
#include "toolkit/text/Label.h"

namespace {

struct MilestoneTest : KitTest {
  // Supplies the item that the prize's data "wood" refers to.
  const DataForTest rows{{"Items.json", R"({"wood": {"id": "wood"}})"}};
};

TEST_F(MilestoneTest, HintShowsPrizeAndRequiredPoints) {
  auto* const target = Create("Target")->Add<toolkit::Widget>();
  const Hux::Zentro::Milestone milestone(
      Hux::JSON::Parse(R"({"pgrid": "m", "points": 40, "prizes": [{"type": "inv", "data": "wood", "quantity": 3}]})"));
  MilestoneHintOverlay& hint = MilestoneHintOverlay::Add(*target, milestone);
  const auto part = [&](const char* name) { return Hux::Util::GetObjectExactMatch(&target->Owner(), name); };
  hint.ForcePress(nullptr, /*isPressed=*/true);
  EXPECT_EQ(part("Count")->Get<toolkit::Label>()->Text(), "3");
  // Compares just the ending, because the word before it is localized.
  EXPECT_THAT(std::string(part("Points")->Get<toolkit::Label>()->Text()), testing::EndsWith(": 40"));
  // The second call must return the same overlay, which still holds the 40 points unless they are
  // cleared.
  EXPECT_EQ(&MilestoneHintOverlay::Add(*target, milestone.Prizes.front()), &hint);
  // Pressing again fills the hint with the new data.
  hint.ForcePress(nullptr, /*isPressed=*/true);
  EXPECT_FALSE(part("Points")->IsActive());
  hint.ForcePress(nullptr, /*isPressed=*/false);
}

}  // namespace
