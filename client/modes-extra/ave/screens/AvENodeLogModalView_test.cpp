/*
 * Opens the battle log on a hand-made node and reads the labels back from the modal, to check the
 * order of the rows and the damage they show.
 */
#include "client/modes-extra/ave/screens/AvENodeLogModalView.h"

#include <gmock/gmock.h>

#include "client/ui/items/PlayerGoodsTest.h"
#include "client/ui/kit/QueltWindowLayer.h"

namespace {

using testing::ElementsAre;

struct AvENodeLogTest : PlayerGoodsTest {
  std::vector<std::string> TextsOf(std::string_view label) {
    std::vector<std::string> texts;
    for (const engine::SceneObject* object :
         Hux::Util::GetObjects(windows->Peek(QueltWindowLayer::Modal())->screenObject)) {
      if (object->Name() == label) texts.push_back(object->Get<toolkit::Label>()->Text());
    }
    return texts;
  }
};

TEST_F(AvENodeLogTest, TheLatestBattlesComeFirst) {
  const auto node = std::make_shared<AvE::NodeData>();
  node->type = AvE::NodeType::MiniBoss;
  node->npcData.resize(3);
  node->npcData[0].log = {{.combatId = "a", .initialHealth = 1, .finalHealth = 0}};
  // The second attempt starts at the 0.8 health that the first one left. The third enemy has no
  // battles, so it adds no row but still counts in "of 3".
  node->npcData[1].log = {{.combatId = "b", .initialHealth = 1, .finalHealth = 0.8f},
                          {.combatId = "c", .initialHealth = 0.8f, .finalHealth = 0.555f}};
  AvENodeLogModalView::Open(node);
  Settle();
  EXPECT_THAT(TextsOf("BattleNameLabel"),
              ElementsAre("Battle 2 of 3, attempt 2", "Battle 2 of 3, attempt 1", "Battle 1 of 3, attempt 1"));
  // Damage is the health lost in that battle alone: 0.8 down to 0.555 is 24.5 points, expected
  // here as 24%.
  EXPECT_THAT(TextsOf("DamageDoneLabel"), ElementsAre("24%", "20%", "100%"));
}

}  // namespace
