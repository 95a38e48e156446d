/*
 * Checks sprites in two ways. Tests based on SpriteTest put widgets in the middle of a small
 * scene, run one frame after each round of changes, and compare the colors at chosen points with a
 * generated atlas. Tests based on MultiSliceTest need no scene: they call the slice size
 * calculation directly and compare numbers, which are fractions of the sprite's size.
 */
#include "toolkit/sprites/Sprite.h"

#include <gmock/gmock.h>

#include "engine/core/LogForTest.h"
#include "toolkit/core/WidgetTest.h"
#include "toolkit/sprites/TextureWidget.h"

namespace toolkit {
namespace {

using engine::Pixel;
using testing::ElementsAre;
using testing::FloatEq;
using testing::FloatNear;

const Pixel kNothing(0, 0, 0), kRed(255, 0, 0), kGreen(0, 255, 0), kBlue(0, 0, 255), kWhite(255, 255, 255);

// An atlas of 32 by 32 pixels, half a unit each. "frame", in the upper left quarter, is green with a border of 4
// pixels, which is blue at the left and red elsewhere. "halves", beside it, is red on the left and green on the right.
struct SpriteTest : WidgetTest {
  SpriteTest() {
    engine::Picture picture(32, 32);
    for (int y = 0; y < 32; ++y) {
      for (int x = 0; x < 32; ++x) {
        // Counts rows from the top, like the records in the atlas. The right half looks the same
        // in all rows, so it can also be used at full height.
        const int down = 31 - y;
        const bool isBorder = x < 4 || x >= 12 || down < 4 || down >= 12;
        picture.At(x, y) = x >= 16 ? (x < 24 ? kRed : kGreen) : x < 4 ? kBlue : isBorder ? kRed : kGreen;
      }
    }
    auto* texture = engine::MakeAsset<Texture>(std::move(picture));
    // Without blending between neighboring pixels, colors can be compared exactly even close to an
    // edge.
    texture->SetFilter(Texture::Filter::Point);
    auto* material = engine::MakeAsset<Material>(Shader::Find("HuxG/UI/BlendColored"));
    material->SetTexture("_MainTex", texture);
    atlas = SceneObject::Create("Atlas")->Add<Atlas>();
    // A sprite of 16 pixels is thus 8 units wide, and a border of 4 pixels takes 2 units.
    atlas->pixelSize = 0.5f;
    atlas->SetSpriteMaterial(Held<Material>(material));
    SpriteRecord frame{.name = "frame", .width = 16, .height = 16};
    frame.borderLeft = frame.borderRight = frame.borderTop = frame.borderBottom = 4;
    atlas->SetSprites({frame, {.name = "halves", .x = 16, .width = 16, .height = 16}});
  }

  Sprite* Make(const std::string& name, Vector2 size, Sprite::Type type = Sprite::Type::Sliced) {
    auto* sprite = WidgetTest::Make<Sprite>(name, {0, 0}, size);
    sprite->SetAtlas(atlas);
    sprite->SetSpriteName(name);
    sprite->SetType(type);
    return sprite;
  }

  Atlas* atlas;
};

TEST_F(SpriteTest, BordersKeepTheirSize) {
  Sprite* frame = Make("frame", {200, 100});
  game.RunFrames(1);
  // The widget reaches from -100 to 100, so the blue border covers -100 to -98 and the red one at
  // the right 98 to 100.
  EXPECT_EQ(ColorAt({-99, 0}), kBlue);
  EXPECT_EQ(ColorAt({-97, 0}), kGreen) << "a border of 4 pixels must be 2 units wide";
  EXPECT_EQ(ColorAt({98.5, 0}), kRed);
  EXPECT_EQ(ColorAt({0, 48.5}), kRed);

  frame->SetFlip(Flip::Horizontally);
  frame->SetCenterType(Sprite::Center::Invisible);
  game.RunFrames(1);
  EXPECT_EQ(ColorAt({98.5, 0}), kBlue);
  EXPECT_EQ(ColorAt({-99, 0}), kRed);
  EXPECT_EQ(ColorAt({0, 0}), kNothing);

  // Both borders want 2 units but only 2 are there in all, so each gets 1 and they meet at 0. The
  // flip is still on, which is why red is on the left.
  frame->SetDimensions(2, 100);
  game.RunFrames(1);
  EXPECT_EQ(ColorAt({-0.5, 0}), kRed) << "borders that do not fit must share the width";
  EXPECT_EQ(ColorAt({0.5, 0}), kBlue);
}

TEST_F(SpriteTest, TilesAreCutAtTheEdge) {
  Make("halves", {20, 8}, Sprite::Type::Tiled);
  game.RunFrames(1);
  // Tiles start at -10, -2 and 6, each with 4 units of red and then 4 of green. The last has room
  // for its red half only; squeezed into 4 units, it would turn green from 8 on.
  EXPECT_EQ(ColorAt({-8, 0}), kRed);
  EXPECT_EQ(ColorAt({-4, 0}), kGreen);
  EXPECT_EQ(ColorAt({0, 0}), kRed);
  EXPECT_EQ(ColorAt({8, 0}), kRed) << "the last tile must be cut off, not squeezed";
  EXPECT_EQ(ColorAt({11, 0}), kNothing);
}

TEST_F(SpriteTest, ShowsOnlyItsFilledPart) {
  Sprite* bar = Make("halves", {100, 100}, Sprite::Type::Filled);
  using Direction = Image::FillDirection;
  // Halves that a case does not name are expected to show nothing. The radial cases fit a sweep
  // that starts at the top and runs clockwise, or counterclockwise if inverted: 0.4 is 144
  // degrees, which passes the right point but ends before the bottom one.
  const struct {
    Direction direction;
    float amount;
    bool inverted = false;
    Pixel left = kNothing, right = kNothing, top = kNothing, bottom = kNothing;  // colors in the middle of each half
  } cases[] = {
      {.direction = Direction::Horizontal, .amount = 1, .left = kRed, .right = kGreen, .top = kGreen, .bottom = kGreen},
      {.direction = Direction::Horizontal, .amount = 0.5f, .left = kRed},
      {.direction = Direction::Horizontal,
       .amount = 0.5f,
       .inverted = true,
       .right = kGreen,
       .top = kGreen,
       .bottom = kGreen},
      {.direction = Direction::Vertical, .amount = 0.4f, .bottom = kGreen},
      {.direction = Direction::Radial360, .amount = 0.4f, .right = kGreen, .top = kGreen},
      {.direction = Direction::Radial360, .amount = 0.3f, .inverted = true, .left = kRed},
      {.direction = Direction::Radial360, .amount = 0},
  };
  // One widget serves all cases, so each must set all three properties, or it would inherit them
  // from the case before.
  for (const auto& fill : cases) {
    bar->SetFillDirection(fill.direction);
    bar->SetFillAmount(fill.amount);
    bar->SetFillInverted(fill.inverted);
    game.RunFrames(1);
    // The upper and lower points are at x = 2, just inside the green half, so they never show red.
    // The left and right ones are at y = 5, off the horizontal axis. A vertical fill of 0.4 ends
    // at y = -10, below both.
    EXPECT_THAT((std::vector{ColorAt({-30, 5}), ColorAt({30, 5}), ColorAt({2, 40}), ColorAt({2, -40})}),
                ElementsAre(fill.left, fill.right, fill.top, fill.bottom))
        << engine::EnumName(fill.direction) << " " << fill.amount;
  }
}

// The names already logged are kept for the whole run of the program, so no other test may draw
// "noSuchSprite" first.
TEST_F(SpriteTest, MissingSpriteIsLoggedOnceAndReplaced) {
  engine::LogForTest log;
  Sprite* sprite = Make("noSuchSprite", {100, 100});
  game.RunFrames(1);
  // There is no "MISSING" in the atlas yet, so nothing is drawn, but the name is logged already.
  EXPECT_EQ(ColorAt({0, 0}), kNothing);
  atlas->SetSprites({{.name = "MISSING", .x = 16, .width = 8, .height = 8}});
  // None of the widget's own properties has changed, so it is marked by hand. The second drawing
  // looks for the missing name again and must not log it again.
  sprite->MarkAsChanged();
  game.RunFrames(1);
  EXPECT_EQ(ColorAt({0, 0}), kRed);
  sprite->SetSpriteName("blank");
  game.RunFrames(1);
  EXPECT_EQ(ColorAt({0, 0}), kNothing);
  // The single entry also shows that "blank" does not count as missing.
  EXPECT_THAT(log.Take(), ElementsAre(testing::HasSubstr("noSuchSprite")));
}

TEST_F(SpriteTest, TextureWidgetShowsPartOfATexture) {
  auto* widget = WidgetTest::Make<TextureWidget>("Texture", {0, 0}, {100, 100});
  widget->SetMainTexture(atlas->GetTexture());
  // Picks the right half of the texture at full height: red up to three quarters of its width,
  // then green.
  widget->SetUvRect({0.5, 0, 0.5, 1});
  game.RunFrames(1);
  EXPECT_EQ(ColorAt({-30, 0}), kRed);
  EXPECT_EQ(ColorAt({30, 0}), kGreen);
  widget->SetMainTexture(nullptr);
  game.RunFrames(1);
  EXPECT_EQ(ColorAt({0, 0}), kNothing);
}

// ---- Multi-sliced sprites

using Hux::UI::MultiSlicedSpriteData;
using Hux::UI::MultiSlicedSpriteRuntimeInfo;
using Direction = MultiSlicedSpriteData::Direction;
constexpr auto kFixed = MultiSlicedSpriteData::Style::Fixed, kStretched = MultiSlicedSpriteData::Style::Stretched;

// Each slice is given by its style and where it starts, as a fraction of the sprite, and the last
// one only marks the end. The default has fixed columns of 0.2 at both sides of a stretched one.
// The data must be complete, including its record, before Validate derives sizes from it.
struct MultiSliceTest : testing::Test {
  explicit MultiSliceTest(std::vector<MultiSlicedSpriteData::Slice> columns = {
                              {kFixed, 0}, {kStretched, 0.2f}, {kFixed, 0.8f}, {kFixed, 1}}) {
    data->columns = std::move(columns);
    data->Sanatize();
    data->spriteData = &record;
    info.slicedData = data;
    info.Validate();
  }
  SpriteRecord record{.name = "banner", .width = 100, .height = 50};
  std::shared_ptr<MultiSlicedSpriteData> data = std::make_shared<MultiSlicedSpriteData>();
  MultiSlicedSpriteRuntimeInfo info;
};

TEST_F(MultiSliceTest, StretchedSlicesFillTheRest) {
  // Stretched slices start with a size of 1, whatever part of the sprite they show.
  EXPECT_THAT(info.columnWidths, ElementsAre(FloatEq(0.2f), 1, FloatNear(0.2f, 1e-6f)));
  info.SetDimensions(300, 50);
  // 300 units are 3 times the sprite's width of 100, and the fixed columns take 0.4 of that. At 30
  // units only 0.3 is left for them, so the stretched column gets 0 rather than a negative width.
  EXPECT_FLOAT_EQ(info.columnWidths[1], 2.6f);
  info.SetDimensions(30, 50);
  EXPECT_EQ(info.columnWidths[1], 0);
  data->pixelSize = 0.5f;
  info.SetDimensions(300, 50);
  // With half the pixel size the sprite is 50 units wide, so 300 units are 6 widths, less 0.4.
  // Merely scaling the old width could not bring it back from 0.
  EXPECT_FLOAT_EQ(info.columnWidths[1], 5.6f) << "a column must come back from a width of 0";
}

TEST_F(MultiSliceTest, EachPieceShowsItsOwnPartOfTheSprite) {
  info.SetDimensions(300, 100);
  const auto fill = [&] {
    std::vector<Vector3> vertices;
    std::vector<Vector2> uvs;
    info.FillWidgetGeometry(vertices, uvs, {0, 0, 300, 100}, {0, 0, 1, 1});
    std::vector<std::pair<int, int>> corners;  // x and 100 * u of each upper corner
    for (std::size_t i = 0; i < vertices.size(); ++i) {
      if (vertices[i].y > 50) corners.emplace_back(std::lrint(vertices[i].x), std::lrint(uvs[i].x * 100));
    }
    // Sorting makes the comparison independent of the order in which the corners are added.
    std::ranges::sort(corners);
    return corners;
  };
  using P = std::pair<int, int>;
  EXPECT_THAT(fill(), ElementsAre(P(0, 0), P(20, 20), P(20, 20), P(280, 80), P(280, 80), P(300, 100)));
  info.SetFlip(Flip::Horizontally);
  // The arguments are the same as before, so geometry kept from before the flip must not be used
  // again.
  EXPECT_THAT(fill(), ElementsAre(P(0, 100), P(20, 80), P(20, 80), P(280, 20), P(280, 20), P(300, 0)));
  info.SetDimensions(30, 100);
  // Two fixed pieces with two upper corners each are left.
  EXPECT_EQ(fill().size(), 4u) << "a piece without a width must be left out";
}

struct ThreeStretchedTest : MultiSliceTest {
  ThreeStretchedTest()
      : MultiSliceTest(
            {{kFixed, 0}, {kStretched, 0.1f}, {kStretched, 0.4f}, {kStretched, 0.7f}, {kFixed, 0.9f}, {kFixed, 1}}) {}
};

TEST_F(ThreeStretchedTest, ToolsResizeOnePieceAtTheCostOfTheOthers) {
  int changes = 0;
  info.onChange += [&] { ++changes; };
  // The stretched columns have 3 in all, and that sum is kept: 2 for this one leaves 0.5 for each
  // of the others. The request for 4 below is limited to 3, which leaves them 0.
  info.SetMultiSliceSize(Direction::Column, 1, 2);
  EXPECT_THAT(info.columnWidths, ElementsAre(FloatEq(0.1f), 2, 0.5f, 0.5f, FloatNear(0.1f, 1e-6f)));
  info.SetMultiSliceSize(Direction::Column, 1, 4);
  EXPECT_THAT(info.columnWidths, ElementsAre(FloatEq(0.1f), 3, 0, 0, FloatNear(0.1f, 1e-6f)));
  EXPECT_EQ(changes, 2);
}

TEST_F(MultiSliceTest, FixedSliceMovesBetweenItsNeighbors) {
  data->columns = {{kStretched, 0}, {kFixed, 0.4f}, {kStretched, 0.6f}, {kFixed, 1}};
  // The new columns are as many as the old ones, so the old sizes are dropped before new ones are
  // set up.
  info.Clear();
  info.Validate();
  // Index 2 is the stretched column after the fixed one. It gives 0.25 to the stretched column
  // before, which moves the fixed one to the right. The later request for 7 can only take the 0.75
  // that is left.
  info.AdjustAdvancedSliceSize(Direction::Column, 2, 0.25f);
  EXPECT_THAT(info.columnWidths, ElementsAre(1.25f, FloatNear(0.2f, 1e-6f), 0.75f));
  info.AdjustAdvancedSliceSize(Direction::Column, 2, 7);
  EXPECT_THAT(info.columnWidths, ElementsAre(2, FloatNear(0.2f, 1e-6f), 0));
}

TEST_F(SpriteTest, MultiSlicedSpriteFollowsItsSize) {
  SpriteRecord banner{.name = "banner", .x = 16, .width = 16, .height = 16};
  banner.slicedSpriteData = std::make_shared<MultiSlicedSpriteData>();
  // The fixed column is 12 pixels or 6 units wide, and its first 4 units are red. At a width of
  // 100 it covers -50 to -44, and the stretched rest is green. Stretched as a whole, the sprite
  // would be red up to the middle.
  banner.slicedSpriteData->columns = {{kFixed, 0}, {kStretched, 0.75f}, {kFixed, 1}};
  banner.slicedSpriteData->Sanatize();
  atlas->SetSprites({banner});
  Sprite* sprite = Make("banner", {100, 100});
  sprite->SetExtensionType(Sprite::ExtensionType::Multislice);
  game.RunFrames(1);
  EXPECT_EQ(ColorAt({-49, 0}), kRed);
  EXPECT_EQ(ColorAt({-43, 0}), kGreen) << "only the first 4 units must be red";
  sprite->SetWidth(400);
  game.RunFrames(1);
  EXPECT_EQ(ColorAt({-197, 0}), kRed);
  EXPECT_EQ(ColorAt({-193, 0}), kGreen);
}

}  // namespace
}  // namespace toolkit
