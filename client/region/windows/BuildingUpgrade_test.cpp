/*
 * Drives the upgrade popup and its neighbour windows against rules and a base given as JSON. The
 * fixture registers itself as a handler of StartBuildingUpgrade, which notes the upgrade in
 * started and marks the building busy. Tests set item counts and end times, open or tap a window
 * and then look at the open windows or their labels. Opening and closing may not take effect until
 * Settle, so it has to run before the result is read.
 */
#include <gmock/gmock.h>

#include "client/core/data/JSON.h"
#include "client/core/runtime/Time.h"
#include "client/region/BaseManager.h"
#include "client/region/BuildingActions.h"
#include "client/region/windows/BuildingRushISDP.h"
#include "client/region/windows/BuildingUpgradePopup.h"
#include "client/region/windows/BuildQueueModal.h"
#include "client/region/windows/SimpleItemController.h"
#include "client/rules/data/DataForTest.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/LocalizerForTest.h"
#include "client/sdk/rewards/BuffsManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/items/CraftDeficitPopup.h"
#include "client/ui/items/PlayerGoodsTest.h"
#include "client/ui/view/Dispatcher.h"

namespace {

using Hux::Zentro::Hub;
using ReactiveViewLayer::Dispatcher;
using testing::ElementsAre;
using testing::IsEmpty;
using Texts = std::vector<std::string>;

// localizer and rules are members, so they are in place before the constructor body loads the
// base, whose buildings refer to those rules.
struct BuildingUpgradeTest : PlayerGoodsTest {
  BuildingUpgradeTest() {
    Hub::Instance()->AddManager<Hux::Zentro::BuffsManager>();
    Hub::Instance()->AddManager<BaseManager>()->Async("baseUpdated",
                                                      Hux::JSON::Parse(R"({"baseId": "b1", "buildingData": [
        {"entityId": "hall", "buildingConfigId": "hall_01", "level": 1},
        {"entityId": "gate", "buildingConfigId": "gate_05", "level": 5}]})"));
    Dispatcher::RegisterHandler(this, &BuildingUpgradeTest::OnStart);
  }
  ~BuildingUpgradeTest() override { Dispatcher::UnregisterHandler(this, &BuildingUpgradeTest::OnStart); }
  void OnStart(const StartBuildingUpgrade& action) {
    // An upgrade that also buys goods would be listed as "hall for pearls", so a plain "hall"
    // shows that nothing was bought.
    started.push_back(action.entityId + (action.buyMissing ? " for pearls" : ""));
    // Makes IsUpgrading true for the building, which is what the popup checks on a second tap.
    SetBusy(action.entityId.c_str(), 600);
  }

  static std::shared_ptr<BuildingData> At(const char* id) {
    return LocalPlayerUtils::HomeBase()->BuildingDataForEntityId(id);
  }
  // ts is the end of the work in milliseconds: 600 seconds from now adds 600,000.
  static void SetBusy(const char* id, int seconds) { At(id)->ts = Hux::Time::NowMS() + seconds * 1000; }
  BuildingUpgradePopup& Open(const char* id) {
    BuildingUpgradePopup::Open(At(id));
    Settle();
    return *BuildingUpgradePopup::Instance();
  }
  // Returns the icon, the old value and the new one of each row.
  static Texts Benefits(const char* from, const char* to) {
    const auto row = [](const char* id) -> auto& {
      return *RulesFacade::Instance().GetBuildingConfig(id, /*allowInvalid=*/false);
    };
    Texts texts;
    for (const auto& it : BuildingUpgradeBenefits::GetUpgradeBenefits(row(from), row(to))) {
      // Without a slash in the path, npos + 1 is 0 and the whole path stays. The values are joined
      // without a separator, so a space between them is part of the value.
      texts.push_back(it.IconPath.substr(it.IconPath.rfind('/') + 1) + ": " + it.ItemOldValue + it.ItemValue);
    }
    return texts;
  }

  Texts started;
  const LocalizerForTest localizer;
  // hall_01 leads to hall_02 for 30 wood, while gate_05 names no next level and so opens as the
  // last one. The last 300 seconds of an upgrade are free, which the queue and rush tests use.
  const DataForTest rules{
      {"Items.json", R"({
        "sc": {"id": "sc", "faction": "All", "spriteName": "coin"},
        "wood": {"id": "wood", "faction": "All", "spriteName": "wood", "isBuyable": true, "calculatedValue": 1},
        "beam": {"id": "beam", "faction": "All", "spriteName": "beam"},
        "lamp": {"id": "lamp", "faction": "All", "spriteName": "lamp"},
        "minute": {"id": "minute", "faction": "All", "type": 5},
        "builder": {"id": "builder", "faction": "All", "type": 5}
      })"},
      {"Consumables.json", R"({"minute": {"id": "minute", "methods": "building_upgrade_speedup", "dataValue": 60},
                               "builder": {"id": "builder", "methods": "buildQueue_1"}})"},
      {"BuildingConfigs.json", R"({
        "hall_01": {"id": "hall_01", "Level": 1, "BuildingType": "Hall", "BuildingClass": "commons", "duration": 600,
                    "UpgradesTo": "hall_02", "spends": [{"type": "inv", "data": "wood", "quantity": 30}]},
        "hall_02": {"id": "hall_02", "Level": 2, "BuildingType": "Hall", "BuildingClass": "commons", "ProtectedSC": 50},
        "gate_04": {"id": "gate_04", "Level": 4, "BuildingType": "Gate", "BuildingClass": "gate", "BaseHealth": 500,
                    "spriteName": "gate"},
        "gate_05": {"id": "gate_05", "Level": 5, "BuildingType": "Gate", "BuildingClass": "gate", "BaseHealth": 1700},
        "grove_01": {"id": "grove_01", "Level": 1, "BuildingType": "Grove", "BuildingClass": "harvester",
                     "Faction": "Tehlani"},
        "grove_02": {"id": "grove_02", "Level": 2, "BuildingType": "Grove", "BuildingClass": "harvester",
                     "Faction": "Tehlani"},
        "kiln_01": {"id": "kiln_01", "Level": 1, "UnlockOptions": "wood|beam", "MaxCraftCounts": [5, 5]},
        "kiln_02": {"id": "kiln_02", "Level": 2, "UnlockOptions": "wood|beam_2|lamp", "MaxCraftCounts": [5, 8, 9]},
        "pier_01": {"id": "pier_01", "Level": 1}, "pier_02": {"id": "pier_02", "Level": 2},
        "pier_03": {"id": "pier_03", "Level": 3}
      })"},
      {"HarvesterConfig.json", R"({
        "g1": {"id": "g1", "Item": "wood", "Level": 1, "BuildingTypeList": ["Grove"], "TimePerUnit": 10, "BasketCapacity": 40},
        "g2": {"id": "g2", "Item": "wood", "Level": 2, "BuildingTypeList": ["Grove"], "TimePerUnit": 8, "BasketCapacity": 40}
      })"},
      {"TradingPostBuildingConfig.json", R"({"pier_01": {"unlocks": ["a"]}, "pier_02": {"unlocks": ["a_level2"]},
                                             "pier_03": {"unlocks": ["a_level2", "b"]}})"},
      {"TradingPostCaravansUnlocks.json", R"({"a_level2": {"clan": "reed"}, "b": {"clan": "reed"}})"},
      {"ClanConfig.json", R"({"reed": {"icon": "reed"}})"},
      {"EntityConfigs.json", R"({
        "kovant_gate_turret": {"id": "kovant_gate_turret", "MaxHealth": 100},
        "kovant_gate_turret_turret": {"id": "kovant_gate_turret_turret", "MaxHealth": 50, "Damage": 2.5}})"},
      {"CombatStateConfig.json", R"({"default": {"id": "default", "UnitHealthPerLevel": 1, "UnitDamagePerLevel": 1}})"},
      {"global_values.json", R"({"GateTurretLevelMultiplier": 3})"},
      {"escalating_costs.json", "{}"},
      {"rush_costs.json", R"({"FreeRushSecondsBuilding": 300, "CostCurves": {
        "Building": [{"t": 600, "cost": 10}, {"t": 7200, "cost": 120}]}})"}};
};

TEST_F(BuildingUpgradeTest, BenefitsListEachChange) {
  EXPECT_THAT(Benefits("hall_01", "hall_02"), ElementsAre("coin: 0+50"));
  // 1,700 - 500 is 1,200. The second row multiplies the level by GateTurretLevelMultiplier: 4 x 3
  // = 12 and 5 x 3 = 15, hence +3. From 12 to 15 the turret's two figures double, from 800 to
  // 1,600 and from 20 to 40.
  EXPECT_THAT(Benefits("gate_04", "gate_05"),
              ElementsAre("gate: 500 +1,200", "HARDCODED: 12 +3", "gate: 800 +800", "gate: 20 +20"));
  // Harvest rows appear even without a change: the time falls from 10 to 8, while the basket stays
  // at 40 and still gives +0.
  EXPECT_THAT(Benefits("grove_01", "grove_02"), ElementsAre("wood: 10 -2", "wood: 40 +0"));
  // wood was already unlocked and gets no row. Of the craft limits, 5 to 5 is no change, 5 to 8
  // gives +3, and the third has no earlier limit to compare with.
  EXPECT_THAT(Benefits("kiln_01", "kiln_02"), ElementsAre("beam: ID_beam", "lamp: ID_lamp", "beam: 5 +3"));
  // a_level2 replaces a and is shown as a level; b in the next case is new and is counted, with no
  // old value.
  EXPECT_THAT(Benefits("pier_01", "pier_02"), ElementsAre("reed: Lv. 2"));
  EXPECT_THAT(Benefits("pier_02", "pier_03"), ElementsAre("reed:  +1"));
  EXPECT_THAT(Benefits("pier_03", "pier_03"), IsEmpty());
}

TEST_F(BuildingUpgradeTest, ListKeepsItsLengthAndLastLevelHasNoButton) {
  // The second pass opens gate while hall is still open, so a single popup on the stack at the end
  // proves the replacement.
  for (const bool isLast : {false, true}) {
    auto& window = Open(isLast ? "gate" : "hall").Owner();
    const auto* list = Hux::Util::FindComponent<toolkit::Grid>(&window, "BenefitsGrid");
    EXPECT_EQ(list->GetChildList().size(), 6u);
    EXPECT_EQ(Hux::Util::GetObjectExactMatch(&window, "Skippy")->IsActive(), !isLast);
  }
  EXPECT_EQ(windows->GetStack(Layer("Popup")).size(), 1u);
}

TEST_F(BuildingUpgradeTest, CostCardsUpdateInPlace) {
  auto& window = Open("hall").Owner();
  // hall_01 has no requirements and one cost, so the first card found is the one for wood.
  const auto* card = Hux::Util::FindComponent<CostButton>(&window);
  SetItemCount("wood", 7);
  EXPECT_EQ(Hux::Util::FindComponent<CostButton>(&window), card);
  EXPECT_THAT(TextOf(card->Owner(), "CountLabel"), testing::HasSubstr("7[-]"));
}

TEST_F(BuildingUpgradeTest, TwoTapsBeginOneUpgrade) {
  SetItemCount("wood", 100);
  auto* button = Hux::Util::FindComponent<CTAButton>(&Open("hall").Owner());
  button->TriggerOnClick();
  // No Settle in between, so the popup is still there and its handler has to notice the running
  // upgrade.
  button->TriggerOnClick();
  Settle();
  EXPECT_THAT(started, ElementsAre("hall"));
  EXPECT_FALSE(BuildingUpgradePopup::IsOpen());
  EXPECT_FALSE(windows->Peek(Layer("Modal")));
}

TEST_F(BuildingUpgradeTest, ShowsWhatPreventsUpgrade) {
  const auto tap = [&] {
    Hux::Util::FindComponent<CTAButton>(&Open("hall").Owner())->TriggerOnClick();
    Settle();
    const auto modal = windows->Peek(Layer("Modal"));
    return modal ? modal->name : "";
  };
  SetItemCount("wood", 29);
  EXPECT_EQ(tap(), "CraftRecipeWindow2");
  CraftDeficitPopup::Close();
  Settle();
  // Now the goods suffice, so the check gets as far as the queue, which the work on gate fills.
  SetItemCount("wood", 30);
  SetBusy("gate", 600);
  EXPECT_EQ(tap(), "BuildQueueModal");
  EXPECT_THAT(started, IsEmpty());
}

TEST_F(BuildingUpgradeTest, LevelChangeClosesPopupAndItsCosts) {
  Hux::Util::FindComponent<CTAButton>(&Open("hall").Owner())->TriggerOnClick();
  Settle();
  ASSERT_TRUE(CraftDeficitPopup::IsOpen());
  // Changes the record in place, so the popup can notice it only because it kept the old row.
  At("hall")->SetLevel(2, "hall_02");
  Hub::Find<BaseManager>()->Notify();
  Settle();
  EXPECT_FALSE(BuildingUpgradePopup::IsOpen());
  EXPECT_FALSE(CraftDeficitPopup::IsOpen());
}

TEST_F(BuildingUpgradeTest, QueueShowsEachBuilderAndOneToHire) {
  const auto buttons = [&] {
    BuildQueueModal::Open();
    Settle();
    Texts texts;
    const engine::SceneObject* modal = windows->Peek(Layer("Modal"))->screenObject.Get();
    for (engine::SceneObject* card : modal->GetInChildren<toolkit::Grid>()->GetChildList()) {
      for (const char* label : {"ButtonLabel", "ButtonActiveLabel"}) {
        auto* text = Hux::Util::FindComponent<toolkit::Label>(card, label);
        if (text->Owner().IsActiveInHierarchy()) texts.push_back(text->Text());
      }
    }
    windows->CloseAll(Layer("Modal"));
    Settle();
    return texts;
  };
  EXPECT_THAT(buttons(), ElementsAre("Find work", "Hire a builder"));
  SetBusy("hall", 600);
  // 600 seconds are left, above the 300 that are free.
  EXPECT_THAT(buttons(), ElementsAre("Hurry", "Hire a builder"));
  SetBusy("gate", 200);
  // With 200 seconds left, gate is within the free limit, and two running upgrades leave no card
  // for hiring.
  EXPECT_THAT(buttons(), ElementsAre("Hurry", "Finish for free")) << "an ended rental must not stop an upgrade";
}

TEST_F(BuildingUpgradeTest, RushWindowClosesOnceRestOfUpgradeIsFree) {
  SetBusy("hall", 330);
  BuildingRushISDP rush(At("hall"));
  EXPECT_FALSE(rush.WantsParentClose());
  // The clock runs on during the test, so almost a second of drift is allowed.
  EXPECT_NEAR(rush.RemainingTime(), 330'000, 999);
  rush.OnUseItem(*RulesFacade::Instance().GetItemConfig("minute"));
  EXPECT_NEAR(rush.RemainingTime(), 270'000, 999);
  // Brings the record from 330 to 270 seconds, below the 300 that are free, which is when the
  // window wants to close.
  At("hall")->ReduceRemainingDuration(60'000);
  EXPECT_TRUE(rush.WantsParentClose());
}

}  // namespace
