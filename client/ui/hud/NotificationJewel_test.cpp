/*
 * Checks that a badge ignores a changed count until an event arrives, and that two events before
 * the next frame cause only one recount.
 */
#include "client/ui/hud/NotificationJewel.h"

#include "client/ui/kit/KitTest.h"

namespace {

constexpr auto kParcels = static_cast<NotificationJewel::DisplayValue>(100);  // a value that the game does not use
// Count and Changes are plain function pointers, whose lambdas cannot capture anything, so the
// test's state has to be here.
int parcelCount = 0, recounts = 0;
engine::Action<const std::string&> arrival;

using NotificationJewelTest = KitTest;

TEST_F(NotificationJewelTest, BadgeRecountsAfterAnEvent) {
  const JewelCount parcels(
      kParcels,
      [] {
        ++recounts;
        return parcelCount;
      },
      [](NotificationJewel& jewel) { jewel.Watch(arrival); });
  engine::SceneObject* button = Create("Button");
  // Without a widget on the button or its children, no badge would be created.
  button->Add<toolkit::Widget>()->SetDepth(20);
  parcelCount = 0;
  const auto* jewel = NotificationJewel::CreateAndAttachTo(*button, kParcels, 1, 87, 35, 30);
  const auto& dot = *jewel->Owner().Find("Background")->Get<toolkit::Widget>();
  const auto& label = *jewel->Owner().Find("CountLabel")->Get<toolkit::Label>();
  EXPECT_FALSE(dot.IsRendering());

  parcelCount = 12;
  // Two frames are much shorter than the three seconds between regular recounts.
  game.RunFrames(2);
  EXPECT_FALSE(dot.IsRendering()) << "without an event, the badge must not recount immediately";
  arrival("a parcel");
  arrival("another one");
  const int before = recounts;
  game.RunFrames(2);
  EXPECT_EQ(recounts, before + 1);
  EXPECT_TRUE(dot.IsRendering());
  EXPECT_EQ(label.Text(), "12");
}

}  // namespace
