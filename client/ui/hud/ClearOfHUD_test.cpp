/*
 * Places a menu and its description at fifteen points of a grid and lets the layout run for a
 * frame each time. Both must end up inside the free area without overlapping. At the center they
 * must stay where they were put, and a description without a menu may leave the window.
 */
#include "client/ui/hud/ClearOfHUD.h"

#include "client/ui/kit/KitTest.h"
#include "toolkit/core/Widget.h"

namespace {

using engine::Vector2;
using engine::Vector4;

struct ClearOfHUDTest : KitTest {
  toolkit::Widget& AddWidget(engine::SceneObject& object, int width, int height) {
    auto* widget = object.Add<toolkit::Widget>();
    widget->SetDimensions(width, height);
    return *widget;
  }
  // Converts to the coordinates of the UI root, which FreeArea uses as well.
  Vector4 SidesOf(const toolkit::Widget& widget) {
    const Vector2 position(windows->GetUiRoot()->ToLocal(widget.Owner().Position()));
    return widget.Sides() + Vector4(position, position);
  }
};

TEST_F(ClearOfHUDTest, MenuAndDescriptionAreAlwaysWithinReach) {
  engine::SceneObject* menu = Create("Menu");
  menu->Add<ClearOfHUD>();
  const toolkit::Widget& buttons = AddWidget(*Create("Buttons", menu), 360, 190);
  const engine::Vector3 buttonsPlace(0, 114, 0);
  buttons.Owner().SetLocalPosition(buttonsPlace);
  const toolkit::Widget& description = AddWidget(*Create("Description"), 532, 196);
  description.Owner().Add<ClearOfHUD>()->kind = ClearOfHUD::Kind::Description;
  const Vector4 free = ClearOfHUD::FreeArea(*toolkit::Root::Of(*menu));
  for (const float x : {-600.0f, 0.0f, 600.0f}) {
    for (const float y : {-370.0f, -150.0f, 0.0f, 150.0f, 370.0f}) {
      SCOPED_TRACE(testing::Message() << "at " << x << ", " << y);
      const engine::Vector3 descriptionPlace(x, y - 156, 0);
      menu->SetLocalPosition({x, y, 0});
      // Set again in each round, because the layout moves the description's own object. In the
      // menu it moves the buttons instead, and takes back the previous shift itself.
      description.Owner().SetLocalPosition(descriptionPlace);
      game.RunFrames(1);
      const Vector4 upper = SidesOf(buttons), lower = SidesOf(description);
      for (const Vector4& sides : {upper, lower}) {
        EXPECT_TRUE(sides.x >= free.x && sides.y >= free.y && sides.z <= free.z && sides.w <= free.w);
      }
      // Touching edges are allowed.
      EXPECT_TRUE(lower.w <= upper.y || lower.y >= upper.w) << "the description must not cover the menu";
      // Only the center has room for both without a shift. Places to the left came before it, so
      // this also shows that the buttons return exactly.
      if (x != 0 || y != 0) continue;
      EXPECT_EQ(buttons.Owner().LocalPosition(), buttonsPlace);
      EXPECT_EQ(description.Owner().LocalPosition(), descriptionPlace);
    }
  }

  // Without a menu, nothing clears the selection when its place leaves the window.
  menu->SetActive(false);
  // The menu has to be inactive, since a description leaves its layout to a menu that is in use.
  const engine::Vector3 outside(900, -156, 0);
  description.Owner().SetLocalPosition(outside);
  game.RunFrames(1);
  EXPECT_EQ(description.Owner().LocalPosition(), outside) << "it must leave the window with its place";
}

}  // namespace
