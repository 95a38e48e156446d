/*
 * Checks the tutorial's rules against a logged-in Tehlani player with version 2 of the tutorial, a
 * few module and step rows, and an instanced map that stands for the island. The tests write
 * directly into the manager's record through Progress(), call a rule, and read the result from the
 * same record. Where a rule depends on the world, they replace the continent, push a base or start
 * a tour first.
 */
#include "client/progression/tutorial/rules/NUEUtils.h"

#include <gmock/gmock.h>

#include "client/progression/tours/BT_CommanderUnlockTour.h"
#include "client/progression/tours/TourManager.h"
#include "client/progression/tutorial/store/NUEDataManager.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/PlayerTest.h"
#include "client/startup/UiSetup.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/view/ViewStateTracker.h"
#include "client/world/data/ClientContinentForTest.h"

namespace {

using ReactiveViewLayer::Dispatcher;

struct NUEUtilsTest : PlayerTest {
  void SetUp() override {
    // This has to be set before Login(), because the manager takes its record from the login data
    // while it connects.
    loginData.Set("nueData", Hux::JSON::Parse(R"({"enabled": true, "chosenFaction": true, "version": 2})"));
    Login();
    // The faction decides which ids BySide and StepForFaction choose, so the tests expect the
    // Tehlani steps and yards.
    Hub::Instance()->UserManager->GetUser(Hux::JSON::Parse(R"({"uid": 7, "faction": "Tehlani"})"));
    // An instanced map counts as the tutorial island. The default continent, which later tests put
    // in its place, counts as the mainland.
    context = ClientContinentForTest(32, 4, /*isInstancedMap=*/true);
    Of<WorldManager>().SetPrimaryContinentContext(context);
  }
  // Data() is null until the record has arrived, so this can be used only after SetUp has logged
  // in.
  static NUEData& Progress() { return *Of<NUEDataManager>().Data(); }
  static bool MeetsRequirement(const char* requirement) {
    return NUEUtils::HasStatusRequirement(&Progress(), requirement);
  }

  // The constructor runs before SetUp, so the WorldManager is already among the components when
  // the player logs in.
  NUEUtilsTest() { config.GameComponents.push_back(Hux::Zentro::CreateManager<WorldManager>); }

  std::shared_ptr<ClientContinentContext> context;
  // The steps "p1" and "p2" name each other as the next one, which gives the test of endless steps
  // its loop. Module "off" lacks "enabled", and "2140" requires an item that the player doesn't
  // have.
  const DataForTest rows{
      {"BuildingConfigs.json", R"({"commons_03": {"id": "commons_03", "Level": 3,
                                                                 "BuildingType": "Commons", "BuildingClass": "commons"},
                                   "yard_00": {"id": "yard_00", "BuildingType": "YardTehlani"},
                                   "yard_01": {"id": "yard_01", "Level": 1, "BuildingType": "YardTehlani"}})"},
      {"NUEModules.json", R"({
        "211": {"id": "211", "refId": "11", "enabled": true, "firstStepId": "p1", "endingHudVisibility": ["Chat"]},
        "213": {"id": "213", "refId": "13", "enabled": true, "firstStepId": "build_war_hut_01"},
        "224": {"id": "224", "refId": "24", "enabled": true, "firstStepId": "p1", "endingHudVisibility": ["Default"]},
        "253": {"id": "253", "refId": "53", "enabled": true, "firstStepId": "p1"},
        "254": {"id": "254", "refId": "54", "enabled": true, "firstStepId": "p1"},
        "2260": {"id": "2260", "refId": "260", "enabled": true, "firstStepId": "p1"},
        "2214": {"id": "2214", "refId": "214", "enabled": true, "firstStepId": "craft_rocks_new_01"},
        "2140": {"id": "2140", "refId": "140", "enabled": true, "firstStepId": "p1", "saveStart": true,
                 "requiredStatus": ["ItemInInventory|nail"]},
        "off": {"id": "off", "refId": "5", "firstStepId": "p1"}})"},
      {"NUESteps.json", R"({"p1": {"id": "p1", "nextStepId": "p2"}, "p2": {"id": "p2", "nextStepId": "p1"},
                        "craft_rocks_new_01": {"id": "craft_rocks_new_01"},
                        "build_war_hut_01": {"id": "build_war_hut_01"}})"}};
};

TEST_F(NUEUtilsTest, RequirementsDependOnGameState) {
  // An empty or unknown requirement holds, so it can't block a module. With version 2, a maximum
  // of 1 fails, but 0 sets no limit. A building that doesn't exist fails even for level 0. Module
  // "5" counts as complete because it isn't enabled, while "24" is enabled and not yet done.
  constexpr std::pair<const char*, bool> kCases[] = {
      {"", true},
      {"NobodyKnowsThis|3", true},
      {"MaxNUEVersion", false},
      {"MaxNUEVersion|0", true},
      {"MaxNUEVersion|1", false},
      {"MinNUEVersion|2", true},
      {"CommanderCount|0", false},
      {"CommanderCount|1", true},
      {"BuildingLevel|Commons|3", true},
      {"BuildingLevel|Commons|4", false},
      {"BuildingLevel|Mill|0", false},
      {"BuildingAwaitsTap|Commons|2", false},
      {"BuildingAwaitsTap|Commons|3", true},
      {"ItemInInventory|wood", true},
      {"ItemInInventory|nail", false},
      {"HasResource|hc", true},
      {"CampaignCurrencyOver|0", false},
      {"NumUnlockedTroops|1", true},
      {"NumUnlockedTroops|2", false},
      {"NUEModuleComplete|5", true},
      {"NUEModuleComplete|24", false},
      {"OnNUEIsland", true},
      {"NoAlliance", true},
      {"CommanderUnlocked|scout", true},
      {"CommanderUnlockable|scout", false},
      {"WMSelection|npcBase", false},
      {"OpenUI|UnlockPopup|gate", false},
      {"NotInGameMode|", false},
      {"NotInGameMode|Region", true},
  };
  NUEStore::Instance().SetState({});  // no mode yet; the store outlives other tests
  for (const auto& [requirement, holds] : kCases) EXPECT_EQ(MeetsRequirement(requirement), holds) << requirement;
  // These must throw instead of returning false: a number is missing or isn't one, or the mode is
  // left out. "NotInGameMode|" in the table above is different, since its bar gives it an empty
  // argument.
  for (const char* wrong : {"NumUnlockedTroops", "NumUnlockedTroops|x", "NotInGameMode", "CommanderCount"}) {
    EXPECT_ANY_THROW(MeetsRequirement(wrong)) << wrong;
  }
}

TEST_F(NUEUtilsTest, HudDependsOnHighestCompletedModule) {
  using enum HUDCurrencyFlags;
  const auto visible = [&] { return NUEUtils::GetCurrentNUEHUDVisibility(context.get(), &Progress()); };
  EXPECT_EQ(visible(), HUDVisibilityFlags::Default) << "the HUD must be the default before any module is done";
  EXPECT_EQ(static_cast<int>(NUEUtils::GetHUDCurrencyFlags(&Progress())), 876);
  // The numbers must be compared as numbers, since "9" comes after "11" as text. "odd" is not a
  // number and must be ignored, so 11 is the highest, and its row says "Chat".
  Progress().completed = {"11", "odd", "9"};
  EXPECT_EQ(visible(), HUDVisibilityFlags::Chat);
  // The highest module decides wherever it stands in the list. Here it is 24, whose "Default" must
  // become NUEOffRails.
  Progress().completed = {"9", "24", "11", "10"};
  EXPECT_EQ(visible(), HUDVisibilityFlags::NUEOffRails);
  EXPECT_EQ(NUEUtils::GetHUDCurrencyFlags(&Progress()), AC | PvP | Rally | Camp | AvEAP | AvEC | SC);
}

TEST_F(NUEUtilsTest, PlayerIsOnRailsAtFirstAndInLastBattle) {
  EXPECT_TRUE(NUEUtils::IsNUEOnRails());
  Progress().completed = {"24"};
  EXPECT_FALSE(NUEUtils::IsNUEOnRails());
  // Module 24 has taken the player off the rails, but the running module "253" puts him back on
  // them although 24 stays completed.
  Progress().currentModule = "253";
  EXPECT_TRUE(NUEUtils::IsNUEOnRails());
  EXPECT_EQ(NUEUtils::GetLastStepInModule("253"), "p1") << "a loop of steps must not be followed forever";
  Progress().currentModule = "2260";
  Progress().currentStep = "ave_unlock_13";
  EXPECT_FALSE(NUEUtils::CanCollectGacha());
  // Nothing but uiReady changes between the two checks, so it alone must decide whether the gacha
  // can be collected.
  Progress().uiReady = true;
  EXPECT_TRUE(NUEUtils::CanCollectGacha());
  EXPECT_TRUE(NUEUtils::HandleAttackNUEWMObject("npc_kovant_nue_3"));
  EXPECT_FALSE(NUEUtils::HandleAttackNUEWMObject("npc_kovant_nue_2"));
}

TEST_F(NUEUtilsTest, InterruptedModuleContinuesAtPossibleStep) {
  Progress().currentModule = "2214";
  // This step has no row in the test data. The repair needs none, because it works on the ids
  // alone.
  Progress().currentStep = "craft_rocks_new_05";
  NUEUtils::FixupModules(Progress(), /*onStartup=*/false);
  EXPECT_EQ(Progress().currentStep, "craft_rocks_new_05");
  // On startup the ending "_05" is replaced by repair "_2". The call before it, with onStartup
  // false, had to leave the step alone.
  NUEUtils::FixupModules(Progress(), /*onStartup=*/true);
  EXPECT_EQ(Progress().currentStep, "craft_rocks_fixup_new_2");
  Progress().currentStep = "craft_rocks_new_01";
  NUEUtils::FixupModules(Progress(), /*onStartup=*/true);
  EXPECT_EQ(Progress().currentStep, "craft_rocks_new_01") << "a module that had not begun must keep its first step";
  // The module saves its start and is still at its first step, and the player has no nail, so all
  // conditions for dropping it are met.
  Progress().currentModule = "2140";
  Progress().currentStep = "p1";
  NUEUtils::FixupModules(Progress(), /*onStartup=*/true);
  EXPECT_EQ(Progress().currentModule, "") << "a hint whose requirements no longer hold must be dropped";
}

TEST_F(NUEUtilsTest, YardThatExistsNeedNotBeBuiltAgain) {
  // The yard is the JSON of one building, placed between the brackets of buildingData. An empty
  // string gives a base without buildings.
  struct Case {
    const char* yard;
    const char* module;
    const char* step;
  };
  // Without a yard the step stays. "yard_00" has no level, which counts as 0 and leads to step 07.
  // "yard_01" has level 1 and leads to step 08, where the module is completed at once, so module
  // and step end up empty.
  for (const auto& [yard, module, step] :
       {Case{"", "213", "build_war_hut_02"},
        {R"({"entityId": "e1", "buildingConfigId": "yard_00"})", "213", "build_war_hut_07"},
        {R"({"entityId": "e1", "buildingConfigId": "yard_01", "level": 1})", "", ""}}) {
    Of<BaseManager>().Async("baseUpdated",
                            Hux::JSON::Parse(std::string(R"({"baseId": "b1", "buildingData": [)") + yard + "]}"));
    // Module and step are set again in each round, because the round before may have moved or
    // ended them.
    Progress().currentModule = "213";
    Progress().currentStep = "build_war_hut_02";
    NUEUtils::FixupModules(Progress(), /*onStartup=*/true);
    EXPECT_EQ(Progress().currentModule, module) << yard;
    EXPECT_EQ(Progress().currentStep, step) << yard;
  }
  // The last case completed the module, and the completed list holds its refId "13" instead of the
  // id "213".
  EXPECT_TRUE(NUEUtils::IsModuleCompleted(Progress(), "13"));
}

TEST_F(NUEUtilsTest, HintsRemainAvailableIfTheIslandsLastModuleWasInterrupted) {
  NUEUtils::FixupModules(Progress(), /*onStartup=*/true);
  EXPECT_FALSE(NUEUtils::IsModuleCompleted(Progress(), "54")) << "the player is still on the island";
  // Only the continent changes between the two calls. No module is active, so nothing else holds
  // the completion back.
  Of<WorldManager>().SetPrimaryContinentContext(ClientContinentForTest());
  NUEUtils::FixupModules(Progress(), /*onStartup=*/true);
  EXPECT_TRUE(NUEUtils::IsModuleCompleted(Progress(), "54"));
}

TEST_F(NUEUtilsTest, HintsWaitWhileNewCommanderArrives) {
  using ReactiveViewLayer::ViewStateTracker;
  Hux::SetUpWindows();
  ViewStateTracker::Instance()->Push(ViewStateTracker::GameMode::Region);
  Of<WorldManager>().SetPrimaryContinentContext(ClientContinentForTest());
  // This shows that nothing blocks a module beforehand, so the next check can fail or pass only
  // because of the tour.
  EXPECT_FALSE(NUEUtils::PreventStartingNUEModule());
  TourManager::Instance().StartTour(std::make_unique<BT_CommanderUnlockTour>("scout"));
  EXPECT_TRUE(NUEUtils::PreventStartingNUEModule());
  // There is no cinematic in this test, so the tour soon ends.
  EXPECT_TRUE(Until(world, [] { return !NUEUtils::PreventStartingNUEModule(); }));
}

}  // namespace
