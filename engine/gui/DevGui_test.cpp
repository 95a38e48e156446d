/*
 * Plays the developers' tools in a headless game. The fixture draws a small panel through OnDraw,
 * and the tests look up its elements by their text, press at the positions found and check whether
 * the tool or the game received the touch.
 */
#include "engine/gui/DevGui.h"

#include <gtest/gtest.h>

#include "engine/app/Driver.h"
#include "engine/gui/DevMenu.h"
#include "engine/input/Input.h"

namespace engine {
namespace {

int opened = 0;
// The lambda must capture nothing to become a plain function pointer, so it counts in a global.
const DevMenu entry("A test/Count", [] { ++opened; });

struct DevGuiTest : testing::Test {
  DevGuiTest() { DevGui::OnDraw += {this, &DevGuiTest::Draw}; }
  ~DevGuiTest() override { DevGui::OnDraw -= {this, &DevGuiTest::Draw}; }
  void Draw() {
    const DevGui::Panel panel("Detail", {100, 300});
    DevGui::Text("Choose one");
    clicks += DevGui::Button("High");
    DevGui::Toggle("Fog", hasFog);
  }
  int clicks = 0;
  bool hasFog = false;
};

TEST_F(DevGuiTest, TouchesOnAToolDoNotReachTheGame) {
  Headless game({.width = 800, .height = 600, .developer = "Select"});
  // FindText knows only what earlier frames drew, so some must run first.
  game.RunFrames(3);
  const auto button = DevGui::FindText("High", /*isTouchable=*/true);
  const auto toggle = DevGui::FindText("Fog", /*isTouchable=*/true);
  ASSERT_TRUE(button && toggle);
  EXPECT_TRUE(DevGui::FindText("Choose one", /*isTouchable=*/false));
  EXPECT_FALSE(DevGui::FindText("Choose one", /*isTouchable=*/true));

  game.Press(*button);
  game.RunFrames(1);
  EXPECT_TRUE(input::Touches().empty());
  game.Release(*button);
  game.RunFrames(1);
  EXPECT_EQ(clicks, 1);
  game.Tap(*toggle);
  EXPECT_TRUE(hasFog);

  // This point lies outside the panel, so the touch stays visible to the game.
  game.Press({700, 500});
  game.RunFrames(1);
  EXPECT_EQ(input::Touches().size(), 1u);
}

TEST_F(DevGuiTest, MenuOpensRegisteredTools) {
  Headless game({.developer = "Select"});
  EXPECT_FALSE(DevGui::FindText("Count", /*isTouchable=*/true));
  game.Tap(Key::F1);
  game.RunFrames(2);
  const auto position = DevGui::FindText("Count", /*isTouchable=*/true);
  ASSERT_TRUE(position);
  game.Tap(*position);
  EXPECT_EQ(opened, 1);
  game.RunFrames(1);
  EXPECT_FALSE(DevGui::FindText("Count", /*isTouchable=*/true));  // the menu has closed
}

TEST_F(DevGuiTest, PlayersHaveNoTools) {
  // The fixture's Draw is still subscribed here, but without developer mode its panel never
  // appears.
  Headless game;
  game.Tap(Key::F1);
  EXPECT_FALSE(DevGui::IsOn());
  EXPECT_FALSE(DevGui::FindText("High", /*isTouchable=*/false));
}

}  // namespace
}  // namespace engine
