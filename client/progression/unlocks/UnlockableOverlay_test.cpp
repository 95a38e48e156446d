/*
 * Checks that the bubble changes from locked to ready when the player receives the goods, and that
 * a tap on it dispatches the unlock.
 */
#include "client/progression/unlocks/UnlockableOverlay.h"

#include "client/region/HomeBaseTest.h"
#include "client/region/RegionActions.h"
#include "client/session/NoxTimeManager.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/view/ViewContext.h"
#include "toolkit/input/Listener.h"

namespace {

using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ViewContext;

struct UnlockableOverlayTest : HomeBaseTest {
  // The herald costs 60 wood. Its object has no building type, so a tap must dispatch
  // UnlockObjectTapped instead of opening the popup. The two pick states have different icons, by
  // which the test tells them apart.
  const DataForTest objects{
      {"Unlocks.json", R"({"herald": {"id": "herald", "spends": [{"type": "inv", "data": "wood", "quantity": 60}]}})"},
      {"Items.json", R"({"wood": {"id": "wood"}})"},
      {"RegionObjects.json", R"({"crier": {"id": "crier", "faction": "Tehlani", "unlockId": "herald"}})"},
      {"GuitarPickConfig.json", R"({"Locked": {"id": "Locked", "icon": "lock"},
                                    "QuestFulfilled": {"id": "QuestFulfilled", "icon": "gift"}})"}};
  void SetUp() override { Dispatcher::RegisterHandler(this, &UnlockableOverlayTest::OnTapped); }
  // The handler points to this fixture, so it must be removed before the fixture is destroyed.
  void TearDown() override { Dispatcher::UnregisterHandler(this, &UnlockableOverlayTest::OnTapped); }
  void OnTapped(const UnlockObjectTapped& action) { tapped = action.unlockId; }
  std::string tapped;
};

TEST_F(UnlockableOverlayTest, ShowsWhetherObjectCanBeUnlocked) {
  Login();
  // The faction must equal that of the crier, since the overlay only searches the objects of the
  // player's faction.
  Hub::Instance()->UserManager->GetUser(Hux::JSON::Parse(R"({"uid": 7, "faction": "Tehlani"})"));
  engine::SceneObject* hud = engine::SceneObject::Create("HUD");
  ViewContext::RenderHierarchy(
      ViewContext::Element<UnlockableOverlay>("Lock", {.locatorId = "crier", .unlockId = "herald"}), hud);
  const engine::SceneObject* pick = hud->Find("Lock/GuitarPickGO/container");
  ASSERT_TRUE(pick);
  const auto* icon = pick->Find("PickBackgound/PickIcon")->Get<toolkit::Sprite>();
  EXPECT_EQ(icon->SpriteName(), "lock");
  // Exactly the 60 wood that the unlock costs: the smallest amount that should turn the lock into
  // a gift.
  Of<Hux::Zentro::InventoryManager>().Async("update", Hux::JSON::Parse(R"({"item": "wood", "quantity": 60})"));
  // The overlay compares its state on the tick only. The frames after it let the redraw happen.
  NoxTimeManager::Instance().OnHuxTick();
  world.RunFrames(2);
  EXPECT_EQ(icon->SpriteName(), "gift");

  toolkit::Listener::Get(*hud->Find("Lock/GuitarPickGO/container")).onClick(nullptr);
  EXPECT_EQ(tapped, "herald");
}

}  // namespace
