/*
 * Renders the dialog with two items and a currency between them, and checks through the amount
 * labels that just the items get a row.
 */
#include "client/progression/levelups/CollectedRewardsModal.h"

#include "client/rules/data/DataForTest.h"
#include "client/ui/items/PlayerGoodsTest.h"
#include "client/ui/view/ViewContext.h"

namespace {

using ReactiveViewLayer::ViewContext;
using CollectedRewardsTest = PlayerGoodsTest;

TEST_F(CollectedRewardsTest, OnlyItemsAreListed) {
  // The currency is known to the rules as well, so it is left out for not being an item and not
  // for lack of data.
  const DataForTest data{{"Items.json", R"({"wood": {"id": "wood", "spriteName": "icn_wood_01", "faction": "All"},
                                         "horn": {"id": "horn", "spriteName": "icn_horn_01", "faction": "All"}})"},
                         {"DisplayableResources.json", R"({"hc": {"id": "hc", "spriteName": "icn_pearl_01"}})"}};
  engine::SceneObject* root = Create("Dialog");
  ASSERT_TRUE(Render(ViewContext::Element<CollectedRewardsModal>(
                         "Body", "UI/SharedComponents/CollectedRewardsModal",
                         {.rewards = {{"inv", "wood", 20}, {"res", "hc", 5}, {"inv", "horn", 1}}}),
                     root));
  const auto amounts = [&] {
    std::string all;
    for (const auto* label : Hux::Util::FindAllComponents<toolkit::Label>(root)) {
      // Picks the labels by name, since the names of the items are labels too.
      if (label->Owner().Name() == "AmountLabel") all += label->Text() + " ";
    }
    return all;
  };
  // The rows appear after some frames, hence the wait. The text also proves the order: wood with
  // 20, then horn with 1, without the 5 of the currency.
  EXPECT_TRUE(Until([&] { return amounts() == "20 1 "; })) << amounts();
}

}  // namespace
