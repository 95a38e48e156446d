/*
 * Renders the storage view against small rule files and checks which tabs and goods appear, in
 * what order and at what height. Each test sets item counts, calls Show, may tap a tab, and then
 * reads names and positions back from the scene objects. The expected values thus depend on the
 * element names that the views give their groups and cells.
 */
#include <gmock/gmock.h>

#include "client/region/windows/PlayerStorageView.h"
#include "client/rules/data/DataForTest.h"
#include "client/ui/items/PlayerGoodsTest.h"
#include "client/ui/kit/NoxTab.h"
#include "client/ui/view/ViewContext.h"

namespace {

using ReactiveViewLayer::ViewContext;
using testing::ElementsAre;
using Names = std::vector<std::string>;

struct StorageTest : PlayerGoodsTest {
  void Show() {
    ViewContext::RenderHierarchy(ViewContext::Element<PlayerStorageView>("Storage"), root);
    game.RunFrames(20);
  }
  Names Tabs() const {
    Names names;
    for (const NoxTab* tab : Hux::Util::FindAllComponents<NoxTab>(root)) names.push_back(tab->Info().id);
    return names;
  }
  // Returns right after the tap, because the frames that follow may replace the tabs being
  // iterated. An unknown id taps nothing.
  void TapTab(const char* id) {
    for (const NoxTab* tab : Hux::Util::FindAllComponents<NoxTab>(root)) {
      if (tab->Info().id == id) {
        TapOn(tab->Owner());
        return game.RunFrames(20);
      }
    }
  }
  // Returns the ids of the cards, and the id and y position of each group.
  Names Goods() const {
    // The underscore matters: the prefab inside each group is called "StorageGroupView" and must
    // not be counted as well.
    constexpr std::string_view kCard = "ItemStorageView", kGroup = "StorageGroupView_";
    Names names;
    for (const engine::SceneObject* object : Hux::Util::GetObjects(root)) {
      const std::string& name = object->Name();
      if (name.starts_with(kCard)) names.push_back(name.substr(kCard.size()));
      if (name.starts_with(kGroup))
        names.push_back(fmt::format("{}:{}", name.substr(kGroup.size()), object->LocalPosition().y));
    }
    return names;
  }

  const DataForTest rules{
      {"Items.json", R"({
        "sc": {"id": "sc"}, "wood": {"id": "wood", "faction": "Kovant", "type": 1, "rarity": 1, "attributes": ["harvester"]},
        "shell": {"id": "shell", "type": 1, "rarity": 1}, "amber": {"id": "amber", "type": 1, "rarity": 2},
        "pearl": {"id": "pearl", "type": 1, "rarity": 5}, "plank": {"id": "plank", "type": 2, "rarity": 2},
        "zinc": {"id": "zinc", "type": 5, "isPack": true, "packRedeemers": [{"type": "inv", "data": "shell", "quantity": 1}]},
        "ash": {"id": "ash", "type": 5, "isPack": true, "packRedeemers": [{"type": "inv", "data": "shell", "quantity": 9}]},
        "oak": {"id": "oak", "type": 5, "isPack": true, "packRedeemers": [{"type": "inv", "data": "shell", "quantity": 9000}]}
      })"},
      {"Consumables.json", R"({"zinc": {"id": "zinc"}, "ash": {"id": "ash"}, "oak": {"id": "oak"}})"},
      {"client_config.json", R"({"StorageCurrencies": ["sc"]})"}};
  engine::SceneObject* root = Create("Screen");
};

TEST_F(StorageTest, EmptyTabsAreHidden) {
  for (const char* item : {"sc", "wood", "plank"}) SetItemCount(item, 3);
  SetItemCount("pearl", 0);
  Show();
  EXPECT_THAT(Tabs(), ElementsAre("ID_RESOURCES_TAB", "ID_CRAFTS_TAB", "ID_PACK_TAB"));
  // The wood is owned but missing, because only harvested goods of the player's own faction are
  // listed. Its group is then empty and is skipped.
  EXPECT_THAT(Goods(), ElementsAre("currencies:222", "sc"));
}

TEST_F(StorageTest, SortsGoodsByRarityAndPacksByNameOrSize) {
  for (const char* item : {"shell", "amber", "pearl", "zinc", "ash", "oak"}) SetItemCount(item, 3);
  Show();
  TapTab("ID_LOOT_TAB");
  // Amber and shell differ in rarity but share a group, as commodities count as common. One line
  // of cells and the title take 155 + 60 = 215, so the next group is at 222 - 215 = 7.
  EXPECT_THAT(Goods(), ElementsAre("common:222", "amber", "shell", "epic:7", "pearl"));
  TapTab("ID_PACK_TAB");
  // Ash comes before zinc by name although it holds more; oak, with 9000 goods, goes last despite
  // its name.
  EXPECT_THAT(Goods(), ElementsAre("currency:222", "ash", "zinc", "oak"));
}

TEST_F(StorageTest, NewGoodsAppearWhenPlayerReturns) {
  Show();
  SetItemCount("sc", 3);
  game.RunFrames(5);
  // The change alone does not redraw the list; the group shows its title without a cell until the
  // window stack changes.
  EXPECT_THAT(Goods(), ElementsAre("currencies:222"));
  windows->NotifyStackChange(Layer("Popup"));
  EXPECT_TRUE(Until([&] { return Goods().size() == 2; }));
  EXPECT_THAT(Goods(), ElementsAre("currencies:222", "sc"));
}

}  // namespace
