/*
 * Tests the path from backend messages about levels and renown to the windows that celebrate them,
 * and to the renown counter of the HUD. The fixture logs a player in, then feeds messages to the
 * managers and runs frames while ticking the surface queue by hand. What is on screen is read from
 * the labels of the open windows, where an empty text means that nothing is shown. The tests cover
 * waiting for an idle player, merging of gains, the order of celebrations, and closing by tap or
 * by force.
 */
#include "client/core/text/Localizer.h"
#include "client/kernel/ApparatusForTest.h"
#include "client/kernel/CogManager.h"
#include "client/progression/levelups/CelebrationManager.h"
#include "client/progression/levelups/CelebrationModal.h"
#include "client/progression/levelups/ChaseScorePopup.h"
#include "client/sdk/events/StatsManager.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/PlayerTest.h"
#include "client/startup/UiSetup.h"
#include "client/ui/hud/PlayerInfoOverlay.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/text/TextSetup.h"
#include "client/ui/UISurfaceQueueManager.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/view/ViewContext.h"
#include "client/ui/view/ViewStateTracker.h"
#include "client/ui/window/WindowManager.h"
#include "toolkit/input/Listener.h"
#include "toolkit/text/Label.h"

namespace {

using Hux::Zentro::StatsManager;
using ReactiveViewLayer::ViewStateTracker;

// A player in the town, without any stats yet.
struct CelebrationsTest : PlayerTest, WylCommon::ApparatusForTest {
  // The order matters: the stats manager and the login data are registered before Login() uses
  // them, and CelebrationManager starts last, when the player, the windows and the texts are
  // there.
  CelebrationsTest() {
    config.GameComponents.push_back(Hux::Zentro::CreateManager<StatsManager>);
    loginData.Set("gamestats", Hux::JSON::Parse(R"({"setData": {"pcs": {"sid": "pcs"}}})"));
    // The tests raise the player up to level 4, so each level up to that one needs a row here.
    loginData.Set("levelData", Hux::JSON::Parse(R"({"xp": [{"level": 1}, {"level": 2}, {"level": 3}, {"level": 4}]})"));
    Hux::SetUpWindows();
    Hux::SetUpTexts(Hux::Language::English);
    Login();
    Hub::Instance()->StatsManager = &Of<StatsManager>();
    ViewStateTracker::Instance()->Push(ViewStateTracker::GameMode::Region);
    PlayerInfoOverlay::SetChaseFeedbackDelay(0.1f);  // makes the HUD forget the renown of earlier tests
    CelebrationManager::Init();
  }
  // The texts are global and would otherwise leak into the next test.
  ~CelebrationsTest() override { Hux::Localizer::Clear(); }

  void RunSeconds(double seconds) {
    // A frame stands for a tenth of a second, so 0.7 seconds are seven frames.
    for (int frame = 0; frame < seconds * 10; ++frame) {
      world.RunFrames(1);
      // The queue is not driven by the world's frames here, so without this tick no waiting
      // celebration would open.
      surfaces.Cog_UpdateTickMain(cogs, 0);
    }
  }
  // Waits until the window shows the text, since windows load in the background.
  bool WaitForText(std::string (*said)(), const char* text) {
    return Until(world, [&] {
      // Each attempt also ticks the queue, since the window may still be waiting there rather than
      // loading.
      surfaces.Cog_UpdateTickMain(cogs, 0);
      return said() == text;
    });
  }
  static void LevelUp(int level) {
    // Takes the same way as a message from the backend, so the manager's own handling is tested
    // too.
    Of<Hux::Zentro::LevelRewardsManager>().Async("level-up", Json::Table({{"newLevel", level}, {"category", "xp"}}));
  }
  static void SetRenown(int renown) {
    // The message carries the new total, not the gain; the gain must be worked out from the total
    // before.
    Of<StatsManager>().Async("stats-updated", Json::Table({{"result", Json::Table({{"pcs", renown}})}}));
  }
  // Returns the text of a label in the window; empty while the window is closed.
  static std::string TextOf(const Hux::WindowLayer* layer, const char* window, const char* label) {
    const auto info = Hux::WindowManager::Instance()->GetWindow(layer, window);
    // The info can exist before its window has loaded, so both are checked. The label itself must
    // exist under this path.
    return info && info->window ? info->window->Owner().Find(label)->Get<toolkit::Label>()->Text() : "";
  }
  static std::string ShownLevel() { return TextOf(QueltWindowLayer::Modal(), "LevelUpPopup", "LevelLabel"); }
  static std::string ShownRenown() {
    return TextOf(QueltWindowLayer::Overlay(), ChaseScorePopup::NAME, "MessageContainer/Message");
  }
  engine::SceneObject* ShowHud() {
    using Context = ReactiveViewLayer::ViewContext;
    // Earlier tests may have left the counter hidden, and hidden numbers do not change.
    ReactiveViewLayer::Dispatcher::Dispatch(SetNUEVisibilityFlags{HUDVisibilityFlags::Default});
    ReactiveViewLayer::Dispatcher::Dispatch(SetHUDVisibilityFlags{HUDVisibilityFlags::Default});
    engine::SceneObject* hud = engine::SceneObject::Create("HUD", Hux::WindowManager::Instance()->GetUiRoot());
    hud->Add<NoxTimeManagerBehaviour>();
    bool isThere = false;
    Context::RenderHierarchy(Context::Element<PlayerInfoOverlay>("Player", "UI/SharedComponents/HUD/PlayerInfoOverlay"),
                             hud, {}, [&isThere] { isThere = true; });
    // The HUD is rendered in the background, and its labels cannot be read before the callback has
    // run.
    EXPECT_TRUE(Until(world, [&isThere] { return isThere; }));
    return hud;
  }
  static std::string CountOf(const engine::SceneObject& hud) {
    return hud.Find("Player/TopLeft/ChaseScoreContainer/ChaseScoreValue")->Get<toolkit::Label>()->Text();
  }

  WylCommon::CogManager cogs{*this};
  UISurfaceQueueManager surfaces;
};

TEST_F(CelebrationsTest, HighestLevelIsCelebratedOnceThePlayerIsIdle) {
  // An open building view makes the player busy, which must hold back celebrations until it is
  // popped.
  const auto busy = ViewStateTracker::Instance()->Push(ViewStateTracker::ViewMode::BuildingUI);
  LevelUp(2);
  LevelUp(3);
  RunSeconds(5);
  EXPECT_EQ(ShownLevel(), "");
  ViewStateTracker::Instance()->Pop(busy);
  RunSeconds(0.5);
  LevelUp(4);
  // By now 1.2 seconds have passed since the player became idle, but only 0.7 since level 4
  // arrived. The two intervals tell a restarted wait from one that simply ran on.
  RunSeconds(0.7);
  EXPECT_EQ(ShownLevel(), "") << "another level must restart the wait before the celebration";
  EXPECT_TRUE(WaitForText(&ShownLevel, "4"));
}

TEST_F(CelebrationsTest, RenownGainedWhileWaitingIsCelebratedTogether) {
  // Sets the base from which later gains are counted.
  SetRenown(120);
  RunSeconds(1);
  EXPECT_EQ(ShownRenown(), "") << "the first known amount of renown must not be celebrated";
  // Three messages make one celebration: 175 - 120 = 55, rather than +30, +10 and +15 one after
  // another.
  for (const int renown : {150, 160, 175}) SetRenown(renown);
  LevelUp(2);
  EXPECT_TRUE(WaitForText(&ShownRenown, "+55"));
  RunSeconds(2);
  // The renown popup lies in the overlay layer and the level in the modal layer, so both can be
  // open at once.
  EXPECT_TRUE(Hux::WindowManager::Instance()->GetWindow(QueltWindowLayer::Modal(), "LevelUpPopup"))
      << "the level must not wait until the renown has disappeared";
  EXPECT_EQ(ShownRenown(), "+55");
  EXPECT_TRUE(WaitForText(&ShownLevel, "2"));
}

TEST_F(CelebrationsTest, HudCountsRenownOnceItIsCelebrated) {
  SetRenown(120);
  const engine::SceneObject* hud = ShowHud();
  // Stands for a cinematic that blocks the queue. Its 60 seconds are far more than the 7 that run
  // below, so the celebration waits until Finish().
  const int cinematic = surfaces.PauseQueue(60);
  SetRenown(150);
  RunSeconds(7);
  EXPECT_EQ(CountOf(*hud), "120") << "renown must not be counted before its celebration";
  surfaces.Finish(cinematic);
  ASSERT_TRUE(WaitForText(&ShownRenown, "+30"));
  // Longer than the 2.5 seconds by which ChaseScorePopup delays the counter.
  RunSeconds(4);
  EXPECT_EQ(CountOf(*hud), "150");
}

TEST_F(CelebrationsTest, HudAlsoCountsRenownThatIsNotCelebrated) {
  SetRenown(120);
  // Destroying the manager makes it forget the 120, while the stats manager still knows them. It
  // must be gone at once, before Init() makes the next one.
  engine::DestroyNow(&CelebrationManager::Instance()->Owner());
  CelebrationManager::Init();  // the next gain is the first one since the start of the game, and not celebrated
  const engine::SceneObject* hud = ShowHud();
  SetRenown(150);
  RunSeconds(3);
  EXPECT_EQ(CountOf(*hud), "150");
  EXPECT_EQ(ShownRenown(), "");
  // The new manager learned 150 from the gain before, so this one is celebrated as 160 - 150 = 10.
  SetRenown(160);
  ASSERT_TRUE(WaitForText(&ShownRenown, "+10"));
  RunSeconds(4);
  EXPECT_EQ(CountOf(*hud), "160");
}

TEST_F(CelebrationsTest, NextCelebrationComesAfterForcedClose) {
  LevelUp(2);
  ASSERT_TRUE(WaitForText(&ShownLevel, "2"));
  // The back key and changes of the game mode close windows in this way, too.
  Hux::WindowManager::Instance()->CloseAll(QueltWindowLayer::Modal());
  LevelUp(3);
  EXPECT_TRUE(WaitForText(&ShownLevel, "3"));
}

TEST_F(CelebrationsTest, TapRightAfterOpeningIsIgnored) {
  int closed = 0;
  CelebrationModal::Open("Together", "You are one of us.", /*wantsAllianceDisplay=*/true, [&closed] { ++closed; });
  // Captures nothing, so that it converts to the plain function pointer that WaitForText() takes.
  const auto title = [] { return TextOf(QueltWindowLayer::Modal(), "CelebrationModal", "Texts/TitleText"); };
  ASSERT_TRUE(WaitForText(title, "Together"));
  engine::SceneObject& window = Hux::WindowManager::Instance()->Peek(QueltWindowLayer::Modal())->window->Owner();
  EXPECT_FALSE(window.Find("Texts/Alliance")->IsActive()) << "the alliance must be hidden for a player without one";
  auto& trap = toolkit::Listener::Get(*window.Find("BackgroundTrap"));
  // The first tap falls within the delay of one second that starts when the window is set up, and
  // must not close it.
  trap.onClick(&trap.Owner());
  RunSeconds(0.5);
  EXPECT_EQ(closed, 0);
  // A second tap closes the window even if the delay is not over. Closing takes some frames, hence
  // the wait for the callback.
  trap.onClick(&trap.Owner());
  EXPECT_TRUE(Until(world, [&closed] { return closed == 1; }));
}

}  // namespace
