#include "client/ui/hud/NoticePlace.h"

#include "client/ui/kit/KitTest.h"

namespace {

struct NoticePlaceTest : KitTest {};

TEST_F(NoticePlaceTest, NoticesCoverNeitherEachOtherNorWhatOneMayTap) {
  using enum NoticeKind;
  const engine::Vector2 wanted(0, 300), size(400, 60);
  const auto find = [&](NoticeKind kind) { return FindNoticePlace(kind, wanted, size, 3).y; };
  EXPECT_EQ(find(Toast), wanted.y);
  const float text = find(Text);
  EXPECT_LE(text, wanted.y - size.y);
  EXPECT_LE(find(Panel), text - size.y);
  EXPECT_EQ(find(Toast), wanted.y) << "it takes the place of the one before";

  engine::SceneObject& tab = Show<toolkit::Widget>("Kit/Button")->Owner();
  tab.SetLocalPosition({0, 320, 0});
  game.Frames(2);
  EXPECT_LT(find(Toast), wanted.y);
  tab.SetActive(false);
  EXPECT_EQ(find(Toast), wanted.y);
}

}  // namespace
