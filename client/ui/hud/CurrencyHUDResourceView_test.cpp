/*
 * Renders the currency overlay and checks that only a growing amount of soft currency adds a
 * sparkle. Own sets an amount, and DoesSparkle then compares the number of sparkle components
 * below `root` before and after one second of frames.
 */
#include "client/ui/hud/CurrencyHUDResourceView.h"

#include "client/fx/rewards/VFXUI_SparkleBlast.h"
#include "client/session/NoxTimeManager.h"
#include "client/ui/hud/PlayerCurrencyOverlay.h"
#include "client/ui/items/PurseTest.h"
#include "client/ui/view/ViewContext.h"
#include "engine/core/Time.h"

namespace {

using ReactiveViewLayer::ViewContext;

struct CurrencyHUDTest : PurseTest {
  CurrencyHUDTest() { engine::time::SetFixedStep(0.05f); }
  ~CurrencyHUDTest() override { engine::time::SetFixedStep(0); }

  // Whether one more sparkle plays by the time that the new amount is counted to.
  bool DoesSparkle(const char* good, int amount) {
    const auto sparkles = [&] { return Hux::Util::FindAllComponents<VFXUI_SparkleBlast>(root).size(); };
    const std::size_t before = sparkles();
    Own(good, amount);
    // Twenty frames of 0.05 seconds make one second. The update is called by hand in each of them.
    for (int frame = 0; frame < 20; ++frame) {
      game.Frames(1);
      NoxTimeManager::Instance().OnUpdate();
    }
    return sparkles() > before;
  }

  engine::SceneObject* root = Create("HUD");
};

TEST_F(CurrencyHUDTest, MoreSoftCurrencySparkles) {
  Own("sc", 900);
  Own("camp", 5);
  const auto menu = std::make_shared<MenuState>();
  menu->HUDCurrencyFlags = menu->NUECurrencyFlags = HUDCurrencyFlags::SC | HUDCurrencyFlags::Camp;
  bool isThere = false;
  ViewContext::RenderHierarchy(ViewContext::Element<PlayerCurrencyOverlay>("Currencies", {.menuState = menu}), root, {},
                               [&] { isThere = true; });
  // The hierarchy reports through its callback when it is ready, so the amounts must not change
  // before that.
  ASSERT_TRUE(Until([&] { return isThere; }));
  game.Frames(3);
  EXPECT_TRUE(DoesSparkle("sc", 1500));
  // From 1500 down to 1000: spending must not sparkle.
  EXPECT_FALSE(DoesSparkle("sc", 1000));
  EXPECT_FALSE(DoesSparkle("camp", 9));
}

}  // namespace
