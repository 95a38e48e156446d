/*
 * Mounts a radial menu under the UI root and checks which buttons it shows, what a tap reports and
 * how often it asks for the selection to be cleared. Both tests start with Show and then tap a
 * button or move the selection. The fixture's handlers record what the menu dispatches, and the
 * tests compare those records.
 */
#include "client/ui/hud/radial/RadialMenu.h"

#include "client/rules/data/DataForTest.h"
#include "client/session/NoxTimeManager.h"
#include "client/ui/kit/KitTest.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/map/SelectionActions.h"

namespace {

using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ViewContext;

struct RadialMenuTest : KitTest {
  RadialMenuTest() {
    Dispatcher::RegisterHandler(this, &RadialMenuTest::OnTapped);
    Dispatcher::RegisterHandler(this, &RadialMenuTest::OnClearSelection);
  }
  ~RadialMenuTest() override {
    Dispatcher::UnregisterHandler(this, &RadialMenuTest::OnTapped);
    Dispatcher::UnregisterHandler(this, &RadialMenuTest::OnClearSelection);
  }
  void OnTapped(const MenuItemTapped& action) { tapped = action.name; }
  void OnClearSelection(const ClearSelectionAction&) { ++timesCleared; }

  // The position is passed as a function that reads `worldPosition`, so a test can move the
  // selection later without rendering again.
  void Show(std::vector<MenuItemData> items) {
    const engine::Ref camera(windows->GetUiRoot()->Get<engine::Camera>());
    ViewContext::RenderHierarchy(
        ViewContext::Element<RadialMenu>(
            "Menu",
            {.selectionId = "a", .getWorldPos = [this] { return worldPosition; }, .menuItems = std::move(items)},
            ViewContext::Flags::LoadPrefabSync),
        windows->GetUiRoot(), {{"worldCamera", camera}, {"uiCamera", camera}});
    game.RunFrames(30);
  }
  // Supplies the radial data without which an entry gets no button, as "unseen" shows.
  MenuItemData Item(const char* action) const {
    MenuItemData item;
    item.actionName = action;
    return item.SetRadialData(&radialData);
  }

  const DataForTest rules{{"global_values.json", "{}"}};
  const RadialMenuData radialData{
      .id = "a", .title = "^Go", .spriteName = "ui_icn_place", .kovantspriteName = "ui_icn_place"};
  engine::Vector3 worldPosition = RadialMenu::INVALID_POS;
  std::string tapped;
  int timesCleared = 0;
};

TEST_F(RadialMenuTest, EntryUsesTheButtonWithItsIndex) {
  MenuItemData unseen;
  unseen.actionName = "unseen";
  Show({Item("first"), unseen, Item("third").Disable(MenuItemData::DisableType::Shield)});
  const RadialMenu* menu = RadialMenu::Instance();
  ASSERT_TRUE(menu && menu->GetRadialButton("first") && menu->GetRadialButton("third"));
  EXPECT_FALSE(menu->GetRadialButton("unseen"));
  const engine::SceneObject& buttons = *menu->GetRadialButton("first")->Parent();
  EXPECT_TRUE(buttons.Find("Button 1")->IsActive());
  // An entry without radial data leaves its place empty: "third" has index 2 and stays on Button 3
  // instead of moving up to Button 2.
  for (const char* name : {"Button 2", "Button 4", "Button 5"}) EXPECT_FALSE(buttons.Find(name)->IsActive()) << name;
  TapOn(*menu->GetRadialButton("third"));
  EXPECT_EQ(tapped, "third") << "a tap on a disabled entry must be reported, so that its reason can be shown";
}

TEST_F(RadialMenuTest, LeavingTheScreenClearsTheSelection) {
  Show({Item("first")});
  worldPosition = engine::Vector3(1e4f, 0, 0);
  // The late update is called directly, five times, so clearing in each frame would count 5
  // instead of 1.
  for (int i = 0; i < 5; ++i) NoxTimeManager::Instance().OnLateUpdate();
  EXPECT_EQ(timesCleared, 1) << "the selection must be cleared once, not in each frame";
}

}  // namespace
