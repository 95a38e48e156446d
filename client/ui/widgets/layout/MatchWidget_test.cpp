#include "client/ui/widgets/layout/MatchWidgetPosition.h"
#include "client/ui/widgets/layout/MatchWidgetSize.h"
#include "engine/physics/Collider.h"
#include "toolkit/core/WidgetTest.h"

namespace Hux {
namespace {

using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;
using toolkit::Widget;
using WhatToResize = MatchWidgetSize::WhatToResize;

struct MatchWidgetTest : toolkit::WidgetTest {
  Widget* source = Make("Source", {100, 50}, {64, 40});
  Widget* target = Make("Target", {0, 0}, {5, 5});

  MatchWidgetSize* Match(auto set) {
    target->Owner().SetActive(false);
    auto* match = target->Owner().Add<MatchWidgetSize>();
    match->widgetToMatch = source;
    set(*match);
    target->Owner().SetActive(true);
    return match;
  }
  Vector2 Size() const { return {target->Width(), target->Height()}; }
};

TEST_F(MatchWidgetTest, AppliesLimitsThenTilesThenTheOffset) {
  const struct {
    int min = 0, max = 0, tile = 0, offset = 0;
    Vector2 size;
  } cases[] = {
      {.size = {64, 40}},
      {.min = 100, .offset = 10, .size = {110, 110}},
      {.max = 50, .size = {50, 40}},
      {.tile = 32, .size = {96, 64}},
      {.max = 50, .tile = 32, .offset = 10, .size = {74, 74}},
  };
  for (const auto& each : cases) {
    MatchWidgetSize* match = Match([&](MatchWidgetSize& it) {
      it.minSize = each.min;
      it.maxSize = each.max;
      it.tileSize = each.tile;
      it.offset = each.offset;
    });
    EXPECT_EQ(Size(), each.size);
    EXPECT_TRUE(match->IsReady());
    engine::DestroyNow(match);
  }
}

TEST_F(MatchWidgetTest, FollowsAWidgetAtOnceAndAContainerWithinTheFrame) {
  Match([&](MatchWidgetSize& it) { it.matchDirection = MatchWidgetSize::MatchDirection::Horizontal; });
  source->SetDimensions(70, 80);
  EXPECT_EQ(Size(), Vector2(70, 5));

  SceneObject* group = SceneObject::Create("Group", &panel->Owner());
  auto* container = group->Add<HuxGWidgetContainer>();
  Widget* left = Make("Left", {-20, 0}, {10, 10}, group);
  Make("Right", {20, 0}, {10, 10}, group);
  Match([&](MatchWidgetSize& it) { it.containerToMatch = container; });
  EXPECT_EQ(Size(), Vector2(50, 10));
  left->Owner().SetLocalPosition({-50, 0, 0});
  game.RunFrames(1);
  EXPECT_EQ(Size(), Vector2(80, 10));
}

TEST_F(MatchWidgetTest, ResizesTheChosenProperty) {
  auto* box = target->Owner().Add<engine::BoxCollider>();
  auto* clip = target->Owner().Add<toolkit::Panel>();
  for (const auto what : {WhatToResize::ColliderBox, WhatToResize::LocalScale, WhatToResize::PanelClipping}) {
    Match([&](MatchWidgetSize& it) { it.whatToResize = what; });
  }
  EXPECT_EQ(Size(), Vector2(5, 5));
  EXPECT_EQ(box->Size(), Vector3(64, 40, 1));
  EXPECT_EQ(target->Owner().LocalScale(), Vector3(64, 40, 1));
  EXPECT_EQ(clip->baseClipRegion, engine::Vector4(0, 0, 64, 40));
}

TEST_F(MatchWidgetTest, MatchesTheSizeInWorldSpace) {
  source->Owner().SetLocalScale({2, 3, 1});
  target->Owner().SetLocalScale({0.5f, 1, 1});
  Match([&](MatchWidgetSize& it) { it.resizeInWorldSpace = true; });
  EXPECT_EQ(Size(), Vector2(256, 120));
}

TEST_F(MatchWidgetTest, PositionsItsObjectAtAnEdge) {
  target->Owner().SetLocalPosition({1, 2, 3});
  auto* match = target->Owner().Add<MatchWidgetPosition>();
  match->widgetToMatch = source;
  match->offset = {5, 10, 0};
  match->Reposition();
  EXPECT_EQ(target->Owner().LocalPosition(), Vector3(73, 2, 3)) << "the left anchor must not change the y position";
  match->matchAnchor = MatchWidgetPosition::MatchAnchor::CenterTop;
  match->Reposition();
  EXPECT_EQ(target->Owner().LocalPosition(), Vector3(105, 80, 3));
  match->SetEnabled(false);
  match->SetEnabled(true);
  source->Owner().SetLocalPosition({0, 0, 0});
  game.RunFrames(1);
  EXPECT_EQ(target->Owner().LocalPosition(), Vector3(5, 30, 3));
}

}  // namespace
}  // namespace Hux
