/*
 * Checks Find on hand-made screens, without widgets or cameras: the order of the places, the
 * limits of the screen and the sideways move away from a button.
 */
#include "client/world/map/PanelPlace.h"

#include <gtest/gtest.h>

namespace {

using engine::Rect;
using engine::Vector2;

TEST(PanelPlaceTest, PanelStaysOnScreenAndClearOfButtons) {
  const Vector2 size(460, 196);
  const PanelPlace room{{8, 8, 1318, 734}, {{1218, 24, 96, 96}}, 1};
  struct Case {
    const char* what;
    Vector2 place, top;
  };
  // In the last case, x is first limited to 1326 - 230 = 1096 and the top raised to 8 + 196 = 204.
  // The panel then covers the button, which moves it to 1218 - 230 = 988.
  for (const Case& each : {Case{"there is room", {600, 500}, {600, 344}},
                           Case{"near the lower edge it moves up a little", {600, 330}, {600, 204}},
                           Case{"low on the screen it is above the menu", {600, 120}, {600, 532}},
                           Case{"at the side it stays in view", {40, 500}, {238, 344}},
                           Case{"it leaves the button free", {1200, 300}, {988, 204}}}) {
    const Vector2 top = room.Find(each.place, size, 156);
    EXPECT_FLOAT_EQ(top.x, each.top.x) << each.what;
    EXPECT_FLOAT_EQ(top.y, each.top.y) << each.what;
  }
}

TEST(PanelPlaceTest, PanelMovesJustClearOfButton) {
  const PanelPlace room{{8, 8, 2324, 1064}, {{2093.3f, 20, 120, 120}}, 1.44f};
  // Fractional widths make the panel's edge meet the button's with varying rounding errors; were
  // contact taken for overlap, Find would choose another place.
  for (float width = 600; width < 700; width += 0.7f) {
    EXPECT_NEAR(room.Find({1895, 491}, {width, 282}, 225).x, 2093.3f - width / 2, 0.01f) << width;
  }
}

TEST(PanelPlaceTest, PanelMovesBesideMenuIfThereIsNoRoomAboveOrBelow) {
  // Below, the top could be at most 250 - 88 = 162, too low for a height of 200; above, it would
  // be at 666, beyond 500.
  const PanelPlace room{{0, 0, 1200, 500}, {}, 1};
  EXPECT_EQ(room.Find({900, 250}, {400, 200}, 156).x, 900 - 221 - 200);
  EXPECT_EQ(room.Find({250, 250}, {400, 200}, 156).x, 250 + 221 + 200);
}

}  // namespace
