/*
 * Tests the label of a card and its closing animation on the real prefab. The first test sets item
 * counts and reads the text and color back, and the second runs frames and checks the card at
 * three moments.
 */
#include "client/army/loot/LootCard.h"

#include <gmock/gmock.h>

#include "client/rules/data/DataForTest.h"
#include "client/ui/items/PlayerGoodsTest.h"

namespace {

struct LootCardTest : PlayerGoodsTest {
  LootCard& Card() { return *Show<LootCard>("UI/SharedComponents/Doobers/DooberCard"); }
  const DataForTest rules{{"Items.json", R"({"wood": {"id": "wood"}, "sc": {"id": "sc"}})"},
                          {"global_values.json", "{}"},
                          {"client_config.json", "{}"}};
};

TEST_F(LootCardTest, CardShowsWhetherThereIsEnoughOfAnItem) {
  SetItemCount("wood", 3);
  LootCard& card = Card();
  const auto labelFor = [&](const char* item, int needed) {
    card.InitWithItem(item, needed);
    const auto* label = Hux::Util::FindComponent<toolkit::Label>(&card.Owner(), "Label");
    // Enough and too few differ in the green channel, which is 0 only for the red label.
    return label->Text() + (label->GetColor().g > 0 ? "" : " red");
  };
  EXPECT_EQ(labelFor("wood", 0), "3");
  EXPECT_EQ(labelFor("wood", 3), "3/3");
  EXPECT_EQ(labelFor("wood", 4), "3/4 red");
  EXPECT_EQ(labelFor("sc", 0), "0");
  EXPECT_EQ(labelFor("sc", 5), "5 red");
  SetItemCount("wood", 4);
  // Set up again because the label is computed when the card is filled, not when the count
  // changes.
  card.InitWithItem("wood", 4);
  EXPECT_EQ(TextOf(card.Owner(), "Label"), "4/4");
}

TEST_F(LootCardTest, CardSplashesFallsAndIsDestroyed) {
  const engine::Ref<LootCard> card = &Card();
  card->InitWithItem("wood", 0);
  const float height = card->Owner().LocalPosition().y;
  card->AnimateFadeDownAndDestroy();
  // At 60 frames a second this is half a second, when the ring is still growing.
  game.RunFrames(30);
  EXPECT_LT(card->Owner().LocalPosition().y, height);
  const auto* ring = Hux::Util::GetObjectExactMatch(&card->Owner(), "SplashRing");
  EXPECT_GT(ring->LocalScale().x, 0);
  game.RunFrames(30);
  EXPECT_EQ(Hux::Util::FindComponent<toolkit::Widget>(&card->Owner(), "Icon")->Alpha(), 0);
  // The card goes 5 seconds after its fade, and the reference then turns false.
  game.RunFrames(60 * 6);
  EXPECT_FALSE(card);
}

}  // namespace
