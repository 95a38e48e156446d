/*
 * Checks what a player meets on arriving in the town: the camera flight, the moment input is
 * enabled, and the HUD while a popup is still open. The camera tests drive OnTransitioningIn by
 * itself and then run engine frames at a fixed step, which makes the timing of the flight
 * repeatable. The HUD test calls Register alone and reads the outcome from MenuStore.
 */
#include "client/modes/region/RegionMode.h"

#include <gtest/gtest.h>

#include "client/modes/GameModeCog.h"
#include "client/region/RegionManager.h"
#include "client/rules/data/DataForTest.h"
#include "client/ui/kit/NoxPopup.h"
#include "client/ui/window/WindowTest.h"
#include "client/world/camera/MainGameCamera.h"
#include "engine/app/Driver.h"
#include "engine/core/Time.h"

namespace WylGameplay {
namespace {

// A town that the player is about to see.
struct RegionModeTest : testing::Test {
  RegionModeTest() {
    camera->tag = "MainCamera";
    camera->Add<engine::Camera>();
    camera->Add<MainGameCamera>();
    region = engine::SceneObject::Create("BaseRegion")->Add<RegionManager>();
    game.RunFrames(2);
  }

  // Steps the routine to its end without running a frame, so the flight is still ahead on return
  // and the test's own RunFrames plays it.
  void ComeFrom(std::string_view name) {
    const auto state = std::make_shared<TransitionState>();
    state->FromModeName = name;
    for (auto coming = mode.OnTransitioningIn(state); coming.Step();) {
    }
  }
  // Returns how far in front of its final position the camera starts.
  float StartDistance(std::string_view from) {
    ComeFrom(from);
    const engine::Vector3 begin = camera->Position();
    const engine::Vector3 ahead = camera->Forward();
    game.RunFrames(15);
    // The projection on the starting direction gives the sign: a camera that starts 100 behind its
    // goal yields -100, one that starts 100 beyond it yields 100.
    return glm::dot(begin - camera->Position(), ahead);
  }

  engine::Headless game;
  engine::SceneObject* const camera = engine::SceneObject::Create("Camera");
  RegionManager* region = nullptr;
  RegionMode mode;
  const engine::time::FixedStep step{0.05f};
};

TEST_F(RegionModeTest, InputIsEnabledWhenTheCameraArrives) {
  ComeFrom(GameModeCog::MODE_WORLD);
  // At 0.05 seconds a frame this is 0.25 seconds into the flight; the ten frames below bring it to
  // 0.75, when it must be over.
  game.RunFrames(5);
  EXPECT_FALSE(region->CameraDirector()->IsInputEnabled());
  EXPECT_FALSE(region->StateReady);
  game.RunFrames(10);
  EXPECT_TRUE(region->CameraDirector()->IsInputEnabled());
  EXPECT_TRUE(region->StateReady);
}

TEST_F(RegionModeTest, InputIsEnabledWhenTheCameraFlightIsInterrupted) {
  ComeFrom(GameModeCog::MODE_WORLD);
  game.RunFrames(2);
  region->CameraDirector()->MoveTo({5, 0, 5}, 0, 1);
  EXPECT_TRUE(region->CameraDirector()->IsInputEnabled());
  EXPECT_TRUE(region->StateReady);

  // StateReady was true at the end of the first half, so the arrival or the shutdown has to reset
  // it for the check below to hold.
  ComeFrom(GameModeCog::MODE_WORLD);
  region->RegionShutdown();
  EXPECT_FALSE(region->StateReady) << "a town that the player leaves early must not become ready";
}

TEST_F(RegionModeTest, CameraFliesForwardFromWorldAndBackwardFromCampaign) {
  EXPECT_NEAR(StartDistance(GameModeCog::MODE_WORLD), -100, 1);
  EXPECT_NEAR(StartDistance(GameModeCog::MODE_CAMPAIGN), 100, 1);
}

struct TownHudTest : Hux::WindowTest {
  // The HUD flags live in a shared store and would otherwise carry over into later tests.
  ~TownHudTest() override { NoxPopup::SetHudWithoutPopups(HUDVisibilityFlags::Default, HUDCurrencyFlags::Default); }
};

TEST_F(TownHudTest, TownHasItsHudOnceAnOlderPopupCloses) {
  const DataForTest rules{{"audio.json", "{}"}};
  AddWindow<NoxPopup>("Popup", "Rallies");
  NoxPopup::SetHudWithoutPopups(HUDVisibilityFlags::CombatEnd, HUDCurrencyFlags::None);
  Open("Popup", "Rallies");
  Settle();
  RegionMode().Register(std::make_shared<TransitionState>());
  EXPECT_EQ(MenuStore::Instance().GetState()->HUDVisibilityFlags, HUDVisibilityFlags::None)
      << "an open popup must keep its own HUD";
  windows->CloseTop(Layer("Popup"));
  Settle();
  EXPECT_EQ(MenuStore::Instance().GetState()->HUDVisibilityFlags, HUDVisibilityFlags::Default);
  EXPECT_EQ(MenuStore::Instance().GetState()->HUDCurrencyFlags, HUDCurrencyFlags::Region);
}

}  // namespace
}  // namespace WylGameplay
