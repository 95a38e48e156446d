/*
 * Checks that FindNoticePosition avoids buttons, headers and titles, and that it stays on the
 * screen when nothing is free. The fixture resets the HUD flags and offers a button at a chosen
 * height; the tests then compare the height of the returned center, where smaller values are
 * lower. The function reserves nothing, so a test can repeat a call and only the obstacles change
 * its result.
 */
#include "client/ui/hud/NoticePosition.h"

#include "client/ui/hud/MenuStore.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/kit/KitTest.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/ScreenRatioManager.h"
#include "client/ui/view/Dispatcher.h"

namespace {

using ReactiveViewLayer::Dispatcher;

struct NoticePositionTest : KitTest {
  // The store has to exist before the flags are dispatched, because it holds the state that the
  // search reads.
  NoticePositionTest() {
    MenuStore::EnsureInstance();
    Dispatcher::Dispatch(SetNUEVisibilityFlags{HUDVisibilityFlags::Default});
    Dispatcher::Dispatch(SetHUDVisibilityFlags{HUDVisibilityFlags::Default});
  }
  ~NoticePositionTest() override { Dispatcher::Dispatch(SetHUDVisibilityFlags{HUDVisibilityFlags::Default}); }

  engine::SceneObject& ShowButton(float height) {
    engine::SceneObject& button = Show<toolkit::Widget>("Kit/Button")->Owner();
    const auto* eye = windows->GetUiRoot()->Get<engine::Camera>();
    // Heights are given in UI coordinates, but the object needs a world position, hence the two
    // conversions.
    button.SetPosition(eye->ScreenToWorld(ScreenRatioManager::Instance().UiToScreenPoint({0, height, 0})));
    game.RunFrames(2);
    return button;
  }
};

TEST_F(NoticePositionTest, NoticesDoNotCoverButtons) {
  const engine::Vector2 wanted(0, 300), size(400, 60);
  const auto find = [&] { return FindNoticePosition(wanted, size).y; };

  engine::SceneObject& tab = ShowButton(320);
  EXPECT_LT(find(), wanted.y);
  // An inactive button must no longer affect the next search.
  tab.SetActive(false);

  engine::SceneObject& lowTab = ShowButton(wanted.y);
  // Now the button covers 280 to 320, inside the notice's 270 to 330. Only the middle row of
  // sample points, at 300, can find it.
  lowTab.Get<toolkit::Widget>()->SetDimensions(200, 40);
  game.RunFrames(2);
  EXPECT_LT(find(), wanted.y) << "a tab that is lower than the notice must stay free, too";
  lowTab.SetActive(false);

  // With both buttons gone, the first candidate is free and must be returned unchanged.
  EXPECT_EQ(find(), wanted.y);
}

TEST_F(NoticePositionTest, ToastsDoNotCoverTitles) {
  constexpr float kHeader = 92;
  const engine::Vector2 size(400, 60);
  const auto find = [&](float height) { return FindNoticePosition({0, height}, size).y; };
  const float top = ScreenRatioManager::Instance().Top();
  Dispatcher::Dispatch(SetHUDVisibilityFlags{HUDVisibilityFlags::WindowHeaderBar});
  EXPECT_LE(find(top - 46) + size.y / 2, top - kHeader);
  Dispatcher::Dispatch(SetHUDVisibilityFlags{HUDVisibilityFlags::Default});

  GenericModal::Open({.title = "A question", .msg = "Is this one?"});
  // FindTitles sees no window until the modal is open, so an earlier search would ignore the
  // title.
  ASSERT_TRUE(Until([] { return WindowBehindNotices() != nullptr; }));
  const Hux::WindowInfoPtr dialog = windows->Peek(QueltWindowLayer::Modal());
  const engine::SceneObject* title = Hux::Util::GetObjectExactMatch(dialog->screenObject, "Title");
  // Converts the title's world position to the coordinates of the UI root, which the search uses.
  const float height = windows->GetUiRoot()->ToLocal(title->Position()).y;
  EXPECT_LT(find(height) + size.y / 2, height);
}

TEST_F(NoticePositionTest, NoticeStaysOnScreenWithoutAnyFreeSpace) {
  auto& wall = *Show<toolkit::Widget>("Kit/Button");
  // Covers all candidates, so the search must fall back to the one with the fewest tappable points
  // and still respect the lower limit.
  wall.SetDimensions(500, 2000);
  game.RunFrames(2);
  const engine::Vector2 size(400, 60);
  const float centerY = FindNoticePosition({0, -150}, size).y;
  EXPECT_GE(centerY - size.y / 2, ScreenRatioManager::Instance().Bottom());
}

}  // namespace
