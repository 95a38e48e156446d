/*
 * Checks a shards row with too few shards, with exactly enough, and with its requirements hidden.
 */
#include "client/army/commanders/CommanderSmallViews.h"

#include "client/rules/data/DataForTest.h"
#include "client/ui/items/PlayerGoodsTest.h"
#include "client/ui/kit/StyleGuide.h"

namespace {

TEST_F(PlayerGoodsTest, ShardsRowShowsOwnedAndNeededAmount) {
  const DataForTest rules{{"Items.json", R"({"shrd_ada": {"id": "shrd_ada"}})"},
                          {"Commanders.json", R"({"ada": {"id": "ada", "rarity": 1}})"}};
  SetItemCount("shrd_ada", 12);
  auto* row = Show<CommanderShardsRow>("UI/SharedComponents/CommanderShardsRow");
  row->Refresh("shrd_ada", 30);
  EXPECT_EQ(TextOf(row->Owner(), "ProgressLabel"), "[c][" + StyleGuide::GetInsufficientHexColor() + "]12[-][/c]/30");
  // 12 / 30 = 0.4.
  EXPECT_FLOAT_EQ(Hux::Util::FindComponent<toolkit::ProgressBar>(&row->Owner())->Value(), 0.4f);
  // Having exactly the needed amount counts as enough, so the number loses its color.
  row->Refresh("shrd_ada", 12);
  EXPECT_EQ(TextOf(row->Owner(), "ProgressLabel"), "12/12");
  row->HideRequirements(true);
  // The shard belongs to the derived row, so this shows that its override runs.
  EXPECT_FALSE(row->Owner().Find("ShardContainer")->IsActive());
}

}  // namespace
