/*
 * Renders the HUD button with its warning visible and taps first the button, then the warning's
 * label, to check that both reach the same onClick.
 */
#include "client/combat/reports/details/BattleDetailsButtonView.h"

#include "client/ui/kit/KitTest.h"

namespace {

using BattleDetails::BaseCombatStatus;

using BattleDetailsButtonTest = KitTest;

TEST_F(BattleDetailsButtonTest, WarningOpensTheListAsTheButtonDoes) {
  int taps = 0;
  BattleDetailsButtonView::Properties props;
  props.baseCombatStatus = BaseCombatStatus::Incoming;
  props.onClick = Hux::Action<>([&taps] { ++taps; });
  engine::SceneObject* root = Create("HUD");
  ASSERT_TRUE(Render(BattleDetailsButtonView::CreateElement("Battles", props), root));
  TapOn(*root->Find("Battles"));
  EXPECT_EQ(taps, 1);
  TapOn(*root->Find("Battles/BaseCombatIndicator/Label"), {-20, 0});  // its right edge is at its position
  // Going from 1 to 2 shows that the label neither swallows the tap nor reports it twice.
  EXPECT_EQ(taps, 2);
}

}  // namespace
