/*
 * Checks where FindNoticePlace puts a notice when buttons, window titles or other notices are in
 * the way. The tests put obstacles on the screen, let frames pass after moving or resizing a
 * button, and then compare the returned height of the center. Heights grow upward, so a notice
 * that gives way gets a smaller y. Calls with 0 seconds only ask for a place, while those with 3
 * seconds also block it for the calls that follow.
 */
#include "client/ui/hud/NoticePlace.h"

#include "client/ui/hud/MenuStore.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/kit/KitTest.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/ScreenRatioManager.h"
#include "client/ui/view/Dispatcher.h"

namespace {

using ReactiveViewLayer::Dispatcher;

struct NoticePlaceTest : KitTest {
  NoticePlaceTest() {
    MenuStore::EnsureInstance();
    Dispatcher::Dispatch(SetNUEVisibilityFlags{HUDVisibilityFlags::Default});
    Dispatcher::Dispatch(SetHUDVisibilityFlags{HUDVisibilityFlags::Default});
  }
  // Also runs when an ASSERT ends a test early, so header flags from one test do not shift the
  // notices of the next.
  ~NoticePlaceTest() override { Dispatcher::Dispatch(SetHUDVisibilityFlags{HUDVisibilityFlags::Default}); }

  // Centers a button at this UI height, going through screen coordinates because the camera can
  // only turn those into world positions. The two frames let the new position take effect before a
  // test searches for a place.
  engine::SceneObject& ShowButton(float height) {
    engine::SceneObject& button = Show<toolkit::Widget>("Kit/Button")->Owner();
    const auto* eye = windows->GetUiRoot()->Get<engine::Camera>();
    button.SetPosition(eye->ScreenToWorld(ScreenRatioManager::Instance().UiToScreenPoint({0, height, 0})));
    game.Frames(2);
    return button;
  }
};

TEST_F(NoticePlaceTest, NoticesCoverNeitherEachOtherNorButtons) {
  using enum NoticeKind;
  const engine::Vector2 wanted(0, 300), size(400, 60);
  const auto find = [&](NoticeKind kind, float seconds) { return FindNoticePlace(kind, wanted, size, seconds).y; };

  // The notice would reach from 270 to 330, so a button at 320 is in its way.
  engine::SceneObject& tab = ShowButton(320);
  EXPECT_LT(find(Toast, 0), wanted.y);
  tab.SetActive(false);

  engine::SceneObject& lowTab = ShowButton(wanted.y);
  // At a height of 40, the button reaches from 280 to 320. It touches neither the upper nor the
  // lower edge of the notice, so a search that looks only at the edges would miss it.
  lowTab.Get<toolkit::Widget>()->SetDimensions(200, 40);
  game.Frames(2);
  EXPECT_LT(find(Toast, 0), wanted.y) << "a tab that is lower than the notice must stay free, too";
  lowTab.SetActive(false);

  EXPECT_EQ(find(Toast, 3), wanted.y);
  // The toast keeps 300 for three seconds, so the text must go to 240 or lower, and the panel at
  // least another 60 below the text.
  const float text = find(Text, 3);
  EXPECT_LE(text, wanted.y - size.y);
  EXPECT_LE(find(Panel, 3), text - size.y);
  EXPECT_EQ(find(Toast, 0), wanted.y) << "a new toast must take the place of the last one";
}

TEST_F(NoticePlaceTest, ToastsDoNotCoverTitles) {
  constexpr float kHeader = 92;
  const engine::Vector2 size(400, 60);
  const auto find = [&](float height) { return FindNoticePlace(NoticeKind::Toast, {0, height}, size, 0).y; };
  const float top = ScreenRatioManager::Instance().Top();
  Dispatcher::Dispatch(SetHUDVisibilityFlags{HUDVisibilityFlags::WindowHeaderBar});
  // The wanted center is in the middle of the header. The upper edge of the notice must end up
  // below the whole header, which puts the center at least 122 below the top.
  EXPECT_LE(find(top - 46) + size.y / 2, top - kHeader);
  Dispatcher::Dispatch(SetHUDVisibilityFlags{HUDVisibilityFlags::Default});

  GenericModal::Open({.title = "A question", .msg = "Is this one?"});
  // The modal does not count until its state is Open, so the search has to wait for that.
  ASSERT_TRUE(Until([] { return WindowBehindNotices() != nullptr; }));
  const Hux::WindowInfoPtr dialog = windows->Peek(QueltWindowLayer::Modal());
  const engine::SceneObject* title = Hux::Util::GetObjectExactMatch(dialog->screenObject, "Title");
  const float height = windows->GetUiRoot()->ToLocal(title->Position()).y;
  EXPECT_LT(find(height) + size.y / 2, height);
}

TEST_F(NoticePlaceTest, TextThatMovesDownDoesNotCoverTheOneBelow) {
  const engine::Vector2 size(400, 60);
  const auto find = [&](float height) { return FindNoticePlace(NoticeKind::Text, {0, height}, size, 3).y; };
  // The button pushes the text that is wanted at 300 downward, toward the one at 225. That one was
  // wanted elsewhere and therefore stays, so the second text must go to 165 or lower.
  ShowButton(320);
  EXPECT_EQ(find(225), 225);
  EXPECT_LE(find(300), 225 - size.y);
  EXPECT_EQ(find(225), 225) << "a new text must take the place of the one that was there";
}

TEST_F(NoticePlaceTest, NoticeStaysOnScreenWithoutAnyFreeSpace) {
  auto& wall = *Show<toolkit::Widget>("Kit/Button");
  // The button is wider than the notice and much taller than the range of the search, so no
  // candidate is free.
  wall.SetDimensions(500, 2000);
  game.Frames(2);
  const engine::Vector2 size(400, 60);
  const float place = FindNoticePlace(NoticeKind::Text, {0, -150}, size, 0).y;
  EXPECT_GE(place - size.y / 2, ScreenRatioManager::Instance().Bottom());
}

}  // namespace
