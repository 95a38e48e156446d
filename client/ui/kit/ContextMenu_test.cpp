/*
 * Checks two menus: one that is refilled in place and parks its spare buttons, and a modal dialog
 * that closes before the chosen action runs. Objects are looked up by name, so the tests depend on
 * the names in the templates and on those that Render gives its grids.
 */
#include "client/ui/kit/ContextMenuView.h"
#include "client/ui/kit/GenericContextMenu.h"
#include "client/ui/kit/KitTest.h"

namespace {

struct ContextMenuTest : KitTest {
  static std::vector<GenericContextMenu::ButtonData> Options(std::size_t count) {
    return std::vector<GenericContextMenu::ButtonData>(count, {"Option", {}, GenericContextMenu::ButtonStyle::Primary});
  }
};

TEST_F(ContextMenuTest, ReusesButtonsAndFitsTheirSize) {
  auto& menu = *Show<GenericContextMenu>("UI/SharedComponents/GenericContextMenu");
  const auto* grid = menu.Owner().Find("ButtonGrid");
  const auto* parked = menu.Owner().Find("DisabledButtons");
  menu.Initialize(Options(5), 300, 10);
  const engine::SceneObject* first = grid->Child(0);
  // Going from five buttons to three must keep the first object and park the two left over.
  menu.Initialize(Options(3), 300, 10);
  EXPECT_EQ(grid->ChildCount(), 3u);
  EXPECT_EQ(grid->Child(0), first);
  EXPECT_EQ(parked->ChildCount(), 2u);
  const auto* back = menu.Owner().Find("Background")->Get<toolkit::Widget>();
  // The button width of 300 plus a margin of 10 on both sides.
  EXPECT_EQ(back->Width(), 320);
  EXPECT_EQ(back->Height(), 3 * grid->Get<toolkit::Grid>()->cellHeight + 20);

  const engine::SceneObject* pointer = menu.Owner().Find("Pointer");
  const int half = pointer->Get<toolkit::Widget>()->Height() / 2;
  menu.SetPointer(GenericContextMenu::Direction::Left);
  // Half the background's width of 320 plus half the pointer's height, to the left of the centre.
  EXPECT_EQ(pointer->LocalPosition(), engine::Vector3(-160 - half, 0, 0));
  menu.SetPointer(GenericContextMenu::Direction::None);
  EXPECT_FALSE(pointer->IsActive());
}

TEST_F(ContextMenuTest, ButtonCallbackCanRefillMenu) {
  auto& menu = *Show<GenericContextMenu>("UI/SharedComponents/GenericContextMenu");
  int taps = 0;
  // Refills the menu from within its own button's callback, so the button is given new data while
  // its tap is still being handled.
  menu.Initialize({{"More", [&] { menu.Initialize(Options(2), 200, 10), ++taps; }}}, 200, 10);
  const engine::SceneObject& button = *menu.Owner().Find("ButtonGrid")->Child(0);
  menu.DisableInput();
  TapOn(button);
  EXPECT_EQ(taps, 0);
  menu.EnableInput();
  TapOn(button);
  TapOn(button);  // has no callback
  EXPECT_EQ(taps, 1);
}

TEST_F(ContextMenuTest, DialogClosesBeforeCallbackRuns) {
  Hux::WindowInfoPtr dialog;
  std::string seen;
  ContextMenuView::Builder menu;
  // The first group has three buttons because its height then decides the name and position of the
  // second grid: 3 * 72 + 16 = 232.
  menu.StartGroup().AddButton("A", {}).AddButton("B", {}).AddButton("C", {}).EndGroup().StartGroup().AddButton(
      "D", [&] { seen = IsOpen(dialog) ? "open" : "closed"; });
  ContextMenuView::Open("Title", "", menu.Build());
  Settle();
  dialog = windows->Peek(Layer("Modal"));
  // This menu has no top content, so its grids are in the top container.
  const engine::SceneObject* container = Hux::Util::GetObjectExactMatch(dialog->screenObject, "TopContentContainer");
  EXPECT_EQ(container->Child(0)->Name(), "ButtonGrid0");
  EXPECT_EQ(container->Child(1)->Name(), "ButtonGrid232");
  EXPECT_EQ(container->Child(1)->LocalPosition().y, -232);
  // The callback records whether the dialog is open at the moment it runs, which a check after the
  // tap could not tell.
  TapOn(*Hux::Util::GetObjectExactMatch(container->Child(1), "D"));
  EXPECT_EQ(seen, "closed");
}

}  // namespace
