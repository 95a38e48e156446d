/*
 * Checks the bubble of an unlock, the dot for the online status and the sign of a score. The first
 * two need a logged-in player and so use the fixture; the last builds a small tree in a world of
 * its own.
 */
#include "client/session/LocalPlayerUtils.h"
#include "client/session/PlayerTest.h"
#include "client/ui/kit/OverlayUtils.h"
#include "client/ui/kit/UIUtils.h"
#include "engine/scene/World.h"
#include "toolkit/text/Label.h"

namespace {

using UIUtilsGameStateTest = PlayerTest;

TEST_F(UIUtilsGameStateTest, BubbleShowsStateOfUnlock) {
  Login();
  Of<FeatureKillManager>().DisableFeature("AvE");
  // "AvE" is locked because it was disabled above, and "unheard of" counts as fulfilled because it
  // has no config.
  const std::pair<const char*, GuitarPickState> cases[] = {
      {"AvE", GuitarPickState::Locked},    {"gate", GuitarPickState::None},
      {"rental1", GuitarPickState::Timer}, {"bell", GuitarPickState::QuestFulfilled},
      {"mast", GuitarPickState::Locked},   {"unheard of", GuitarPickState::QuestFulfilled}};
  for (const auto& [id, state] : cases) EXPECT_EQ(UIUtils::GetGuitarPickState(id), state) << id;
}

TEST_F(UIUtilsGameStateTest, LocalPlayerIsAlwaysOnline) {
  Login();
  engine::Color color;
  EXPECT_TRUE(UIUtils::CanShowOnlineIndicator(LocalPlayerUtils::uid(), false, color));
  // This player's status is unknown, so the result just follows `alwaysShow`.
  EXPECT_FALSE(UIUtils::CanShowOnlineIndicator(12345, false, color));
  EXPECT_TRUE(UIUtils::CanShowOnlineIndicator(12345, true, color));
}

TEST(OverlayUtilsTest, ScoreIsShownWithSign) {
  engine::World world;
  engine::SceneObject* sign = engine::SceneObject::Create("Score");
  engine::SceneObject* container = engine::SceneObject::Create("AllScore", sign);
  auto* label = engine::SceneObject::Create("Label", container)->Add<toolkit::Label>();
  // A score of 0 gives a lone minus, without a digit.
  for (const auto& [score, text] : {std::pair(7, "+7"), {-7, "-7"}, {0, "-"}}) {
    OverlayUtils::SetSacredSiteScore(*sign, score, "Altar");
    EXPECT_EQ(label->Text(), text);
  }
}

}  // namespace
