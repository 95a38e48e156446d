/*
 * Opens the real build popup over a small set of rules and one base with a level 1 hall, then
 * looks at the scene objects that result. The fixture's rules offer a mill, which costs only
 * goods, and a yard, which also needs a level 2 hall. The tests change goods or the hall's level,
 * let the user interface settle, and read the cards again.
 */
#include "client/region/windows/BuildPopup.h"

#include "client/core/data/JSON.h"
#include "client/region/BaseManager.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/DataForTest.h"
#include "client/rules/data/LocalizerForTest.h"
#include "client/sdk/rewards/BuffsManager.h"
#include "client/session/ZindleManager.h"
#include "client/ui/items/CraftDeficitPopup.h"
#include "client/ui/items/PlayerGoodsTest.h"
#include "engine/core/Text.h"

namespace {

using Hux::Zentro::Hub;

struct BuildPopupTest : PlayerGoodsTest {
  // The members below, including the rules, are set up before this body runs, so the base is
  // parsed with its building configs already in place.
  BuildPopupTest() {
    Hub::Instance()->AddManager<Hux::Zentro::BuffsManager>();
    Hub::Instance()->AddManager<ZindleManager>();
    Hub::Instance()->AddManager<BaseManager>()->Async("baseUpdated",
                                                      Hux::JSON::Parse(R"({"baseId": "b1", "buildingData": [
        {"entityId": "hall", "buildingConfigId": "hall_01", "level": 1}]})"));
    // This covers the mill's cost of 5 exactly, so wood is the one good it lacks. The crate holds
    // 1 wood but is still unopened.
    SetItemCount("sc", 5);
    SetItemCount("crate", 1);
  }
  // Returns buildings of the player's faction. Earlier tests may have changed that faction.
  static const char* Rows() {
    // The string is static because the returned pointer must outlive this call. It is filled anew
    // on each call, so that the faction is the current one.
    static std::string rows;
    rows = R"({
      "hall_01": {"id": "hall_01", "Level": 1, "BuildingType": "Hall", "Faction": "F"},
      "hall_02": {"id": "hall_02", "Level": 2, "BuildingType": "Hall", "Faction": "F"},
      "mill_00": {"id": "mill_00", "BuildOption": 1, "BuildingType": "Mill", "Faction": "F", "duration": 10,
                  "spends": [{"type": "inv", "data": "sc", "quantity": 5}, {"type": "inv", "data": "wood", "quantity": 3}]},
      "yard_00": {"id": "yard_00", "BuildOption": 1, "BuildingType": "Yard", "Faction": "F", "duration": 10,
                  "RequiredBuildingType": ["Hall"], "RequiredBuildingLevel": [2],
                  "spends": [{"type": "inv", "data": "wood", "quantity": 3}]}})";
    // The quotes are part of the search text, so only the whole value "F" is replaced and not the
    // letter in words such as "Faction".
    engine::ReplaceAll(rows, "\"F\"", '"' + LocalPlayerUtils::Faction() + '"');
    return rows.c_str();
  }
  std::vector<BuildingCard*> Cards() {
    return Hux::Util::FindAllComponents<BuildingCard>(&BuildPopup::Instance()->Owner());
  }
  std::string TopModal() {
    const auto modal = windows->Peek(Layer("Modal"));
    return modal ? modal->name : "";
  }

  const LocalizerForTest localizer;
  const DataForTest rules{{"Items.json", R"({"sc": {"id": "sc"}, "wood": {"id": "wood", "type": 1, "isBuyable": true},
                          "crate": {"id": "crate", "type": 5, "isPack": true, "attributes": ["offer_pack_flow"],
                                    "packRedeemers": [{"type": "inv", "data": "wood", "quantity": 1}]}})"},
                          {"BuildingConfigs.json", Rows()},
                          {"escalating_costs.json", "{}"},
                          {"global_values.json", "{}"}};
};

TEST_F(BuildPopupTest, MissingBuildingsLockCardButMissingGoodsDoNot) {
  BuildPopup::Open();
  Settle();
  // The two halls have no BuildOption and are not offered. The mill comes before the yard because
  // it needs no building.
  ASSERT_EQ(Cards().size(), 2u);
  BuildingCard& mill = *Cards()[0];
  BuildingCard& yard = *Cards()[1];
  EXPECT_EQ(mill.Config().id, "mill_00");
  EXPECT_TRUE(mill.IsUnlocked());
  EXPECT_FALSE(yard.IsUnlocked());
  EXPECT_EQ(mill.Widget().Width(), BuildingCard::CARD_MINIMUM_WIDTH);
  auto* button = Hux::Util::FindComponentUnder<CTAButton>(&mill.Owner(), "Button0");
  EXPECT_TRUE(button->Owner().IsActive());
  EXPECT_FALSE(Hux::Util::GetObjectExactMatch(&yard.Owner(), "Button1")->IsActive());
  const auto looks = [&] {  // the badge for missing goods in an unopened crate, and the icon for the hall's level
    // The yard shows its goods and its hall as cost buttons, and the hall is the last of them.
    const CostButton& hall = *Hux::Util::FindAllComponents<CostButton>(&yard.Owner()).back();
    return std::pair(Hux::Util::GetObjectExactMatch(&mill.Owner(), "NotificationJewel")->IsActive(),
                     Hux::Util::FindComponentUnder<toolkit::Sprite>(&hall.Owner(), "LevelIndicator")->SpriteName());
  };
  EXPECT_EQ(looks(), std::pair(true, std::string(CostButton::INSUFFICIENT_LEVEL_ICON)));
  // With 3 wood the mill lacks nothing, so its badge goes. The yard's icon must stay, as goods do
  // not replace a hall level.
  SetItemCount("wood", 3);
  Settle();
  EXPECT_EQ(looks(), std::pair(false, std::string(CostButton::INSUFFICIENT_LEVEL_ICON)));
  // Wood is taken away again so that the tap below meets a shortage.
  SetItemCount("wood", 0);
  Settle();

  // The card is unlocked although wood is missing, so a tap leads to the window for getting the
  // goods and not to a building.
  button->TriggerOnClick();
  Settle();
  EXPECT_EQ(TopModal(), "CraftRecipeWindow2");
  CraftDeficitPopup::Close();
  Settle();
  SetItemCount("wood", 3);
  button->TriggerOnClick();
  EXPECT_TRUE(Until([] { return !BuildPopup::Instance(); })) << "the popup must close to show the new building";

  // Level 2 is just what the yard requires. The popup is opened afresh, so this checks the lock of
  // newly made cards.
  LocalPlayerUtils::HomeBase()->buildingData[0]->SetLevel(2, "hall_02");
  BuildPopup::Open();
  Settle();
  EXPECT_TRUE(Cards()[1]->IsUnlocked());
}

TEST_F(BuildPopupTest, BlankCardFillsRowAndHasTextIfItFits) {
  BuildPopup::Open();
  Settle();
  auto& blank = *Hux::Util::GetObjectExactMatch(&BuildPopup::Instance()->Owner(), "BlankCard");
  const engine::SceneObject& text = *blank.Find("Why");
  EXPECT_TRUE(text.IsActive());
  toolkit::Widget& last = Cards().back()->Widget();
  // The last card grows by the blank card's width less 40, which leaves exactly 40 for the blank
  // card in that row.
  last.SetWidth(last.Width() + blank.Get<toolkit::Widget>()->Width() - 40);
  // Setting the width on the widget does not notify the popup. The card calls this itself when it
  // changes its own width, so the test has to do the same.
  Cards().back()->OnResize();
  EXPECT_TRUE(blank.IsActive());
  EXPECT_EQ(blank.Get<toolkit::Widget>()->Width(), 40);
  EXPECT_FALSE(text.IsActive());
}

}  // namespace
