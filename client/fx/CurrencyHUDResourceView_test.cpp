/*
 * Checks when a currency card waits, counts and sparkles, in frames of 0.05 seconds. A test sets
 * the player's items, calls Show, then changes an amount and lets time pass with RunSeconds. That
 * also raises OnUpdate by hand after each frame, because the card's delay runs on that event.
 */
#include "client/fx/CurrencyHUDResourceView.h"

#include "client/fx/rewards/VFXUI_SparkleBlast.h"
#include "client/session/NoxTimeManager.h"
#include "client/ui/hud/PlayerCurrencyOverlay.h"
#include "client/ui/items/PlayerGoodsTest.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/view/ViewContext.h"
#include "engine/core/Time.h"

namespace {

using ReactiveViewLayer::ViewContext;

struct CurrencyHUDTest : PlayerGoodsTest {
  // Changes the amount, and returns whether a new sparkle appears while the HUD counts to it.
  bool DoesSparkle(const char* good, int amount) {
    const auto sparkles = [&] { return Hux::Util::FindAllComponents<VFXUI_SparkleBlast>(root).size(); };
    // Earlier sparkles may still exist, so a new one is recognized by a higher count.
    const std::size_t before = sparkles();
    SetItemCount(good, amount);
    RunSeconds(1);
    return sparkles() > before;
  }

  void Show(HUDCurrencyFlags currencies) {
    const auto menu = std::make_shared<MenuState>();
    menu->HUDCurrencyFlags = menu->NUECurrencyFlags = currencies;
    ASSERT_TRUE(Render(ViewContext::Element<PlayerCurrencyOverlay>("Currencies", {.menuState = menu}), root));
    game.RunFrames(3);
  }
  void RunSeconds(float seconds) {
    for (int frame = 0; frame < seconds * 20; ++frame) {
      game.RunFrames(1);
      NoxTimeManager::Instance().OnUpdate();
    }
  }

  engine::SceneObject* root = Create("HUD");
  const engine::time::FixedStep step{0.05f};
};

TEST_F(CurrencyHUDTest, MoreSoftCurrencySparkles) {
  SetItemCount("sc", 900);
  SetItemCount("camp", 5);
  Show(HUDCurrencyFlags::SC | HUDCurrencyFlags::Camp);
  EXPECT_TRUE(DoesSparkle("sc", 1500));
  EXPECT_FALSE(DoesSparkle("sc", 1000));
  EXPECT_FALSE(DoesSparkle("camp", 9));
}

TEST_F(CurrencyHUDTest, RequestedDelayAppliesToTheNextChangeOnly) {
  SetItemCount("sc", 900);
  Show(HUDCurrencyFlags::SC);
  // Nothing is being counted yet, so the 2 seconds are kept for the next change. Its count runs
  // from 2 to 2.5 seconds: the label still shows 900 at 1.5 and is finished at 3.
  ReactiveViewLayer::Dispatcher::Dispatch(SetHUDCurrencyAnimationDelay{2, HUDCurrencyFlags::SC});
  SetItemCount("sc", 1500);
  RunSeconds(1.5f);
  EXPECT_EQ(TextOf(*root, "Label"), "900");
  RunSeconds(1.5f);
  EXPECT_EQ(TextOf(*root, "Label"), "1.5K");
  // The default delay and the count take 0.5 seconds each, so 1.5 seconds are enough; another
  // delay of 2 would fail here.
  SetItemCount("sc", 800);
  RunSeconds(1.5f);
  EXPECT_EQ(TextOf(*root, "Label"), "800");
}

}  // namespace
