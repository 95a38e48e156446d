/*
 * Runs tutorial actions by keyword, as a step would, and checks the errors they log and what they
 * change in windows, tap blocking, speech and the store. The fixture logs a player in and puts the
 * shared NUEStore into a running tutorial; GoTo then selects a step, and Do returns just the
 * errors of one action. Since the store and the tour manager are singletons, the order of calls
 * within a test matters, and the fixture ends tours and cinematics afterwards. The last test needs
 * none of this and only checks positions.
 */
#include "client/progression/tutorial/actions/StepActions.h"

#include <gmock/gmock.h>

#include "client/progression/tours/TourManager.h"
#include "client/progression/tutorial/actions/StepPositions.h"
#include "client/progression/tutorial/overlays/NUEHUD.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/progression/tutorial/store/NUETapBlocker.h"
#include "client/rules/data/CommanderData.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/LocalBackendTest.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxCriticalError.h"
#include "client/startup/cinematics/CinematicStore.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/view/ViewContext.h"
#include "engine/core/LogForTest.h"

namespace {

using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;
using testing::IsEmpty;

// A player in the middle of the tutorial, while neither the home base nor the map is loaded.
struct StepActionsTest : LocalBackendTest {
  StepActionsTest() {
    LogIn();
    // The rules load asynchronously, and the steps and commanders that the tests name come from
    // them.
    EXPECT_TRUE(Until([] { return RulesFacade::Instance().IsReady(); }));
    auto progress = std::make_shared<NUEData>();
    progress->enabled = progress->chosenFaction = true;
    store.SetState(store.GetState()->WithRecord(progress));
  }
  ~StepActionsTest() override {  // ends what the actions have started
    TourManager::Instance().CancelActiveTour();
    ReactiveViewLayer::Dispatcher::Dispatch(WylApp::ResetCinematicData{});
  }
  void GoTo(const std::string& moduleId, const std::string& stepId, std::string_view mode) {
    // Module and step are written into the record first, so that whatever reacts to SetState
    // already sees the new step.
    store.GetState()->nueData->currentModule = moduleId;
    store.GetState()->nueData->currentStep = stepId;
    store.SetState(store.GetState()->WithMode(mode));
  }
  // Runs an action, and returns the errors that it logs.
  std::vector<std::string> Do(std::string_view keyword, const std::string& value) {
    // Drops older messages, so that the result belongs to this action alone.
    log.Take();
    StepActions::Do(store, keyword, value);
    return log.Take(engine::log::Level::Error);
  }

  NUEStore& store = NUEStore::Instance();
  engine::LogForTest log;
};

// Returns a valid value that names something that does not exist.
std::string ValueFor(const StepActions::Keyword& action) {
  // These actions need a value of a certain form, such as a member of an enumeration or three
  // numbers, for which the "1" used below would not do. UnlockCommander gets the id of a commander
  // that the player's data contains.
  const std::map<std::string_view, std::string> specialValues = {
      {"ShowHUDCurrency", "HC"},
      {"SetMiniChatMode", "ALLIANCE"},
      {"SetSacredSiteState", "Empty"},
      {"MoveCamera", "1,2,3"},
      {"SpawnWMDoobers", "inv:sc:1"},
      {"PointTo", "hex"},
      {"UnlockCommander", LocalPlayerUtils::GetCommanders().at(0)->commanderId}};
  if (const auto found = specialValues.find(action.name); found != specialValues.end()) return found->second;
  std::string value;
  // Builds the shortest value that Do accepts: a minimum of 3 gives "1|1|1", and a minimum of 0
  // gives an empty value.
  for (int i = 0; i < action.minParts; ++i) value += i ? "|1" : "1";
  return value;
}

// Runs no frames in between, since some actions would then change the game mode.
TEST_F(StepActionsTest, ActionsSurviveMissingTargets) {
  // Takes the keywords from the tables themselves, so a new action is covered without a change
  // here. It may need an entry in ValueFor, though.
  const auto actions = StepActions::Keywords();
  // With an empty list, the loop would pass without testing anything.
  ASSERT_FALSE(actions.empty());
  for (const auto& action : actions) {
    // Looks only for the text that the guard in Do puts into its message. An action may log other
    // errors about a missing target, but it must not throw.
    EXPECT_THAT(Do(action.name, ValueFor(action)), Each(Not(HasSubstr("the tutorial's action")))) << action.name;
  }
}

TEST_F(StepActionsTest, InvalidValueSkipsOnlyThatAction) {
  const auto noExceptions = engine::ExpectNoExceptions();
  for (const auto& [keyword, value] : {std::pair("Delay", "soon"),
                                       {"Delay", ""},
                                       {"UpgradeBuilding", "Commons"},
                                       {"SetSacredSiteState", "Sunk"},
                                       {"MoveCamera", "1,2"},
                                       {"CombatPause", "x"}}) {
    // Exactly one error is expected for each value, and it has to name the action, so that the row
    // can be found from the log.
    EXPECT_THAT(Do(keyword, value), ElementsAre(HasSubstr(keyword))) << value;
  }
  // An unknown keyword returns before the guard, so nothing is logged.
  EXPECT_THAT(Do("NoSuchAction", ""), IsEmpty());
}

TEST_F(StepActionsTest, ScreensNeedTheirParameters) {
  const auto top = [] {
    const auto window = Hux::WindowManager::Instance()->Peek(QueltWindowLayer::Popup());
    return window ? window->name : "";
  };
  // Covers a missing, an empty and a surplus parameter. Each has to log one error and open no
  // window.
  for (const char* screen :
       {"CommanderInfo", "CommanderInfo|", "CommanderInfo|warrior_01|2", "CelebrationModal|Hello"}) {
    EXPECT_EQ(Do("OpenUI", screen).size(), 1u) << screen;
    EXPECT_EQ(top(), "") << screen;
  }
  // The store differs: it reports the missing parameter but opens all the same. It comes last
  // because its window stays open, and the checks above expect none.
  EXPECT_THAT(Do("OpenUI", "Store"), ElementsAre(EndsWith("Missing parameter for OpenUI action: Store")));
  EXPECT_EQ(top(), "StoreWindow");
}

TEST_F(StepActionsTest, SpeakerWaitsWhileWindowsAreOpen) {
  GoTo("215", "wm_harvest_06", "World");
  EXPECT_TRUE(NUETapBlocker::IsBlockingTaps());
  // An open window suspends the blocking and closing it brings the blocking back, without any
  // change of the step.
  Do("OpenUI", "Store|Items");
  EXPECT_FALSE(NUETapBlocker::IsBlockingTaps()) << "the player must be able to use the store";
  windows->CloseAll(QueltWindowLayer::Popup());
  EXPECT_TRUE(NUETapBlocker::IsBlockingTaps());
  WylApp::NoxCriticalError::ShowQuitApp();
  EXPECT_TRUE(NUETapBlocker::IsInterrupted()) << "the arrow would lie above the question";
}

TEST_F(StepActionsTest, SpeechCanEndWhileAQuestionIsOpen) {
  using ReactiveViewLayer::ViewContext;
  // The fixture creates no HUD, so this test renders one to have a speaker.
  ViewContext::RenderHierarchy(ViewContext::Element<NUEHUD>("NUEHUD"), engine::SceneObject::Create("Root"), {});
  GoTo("215", "wm_harvest_06", "World");
  game.RunFrames(3);
  EXPECT_TRUE(NUEHUD::IsSpeaking());
  WylApp::NoxCriticalError::ShowQuitApp();
  Settle();
  EXPECT_TRUE(NUEHUD::IsSpeaking()) << "other windows must not open before the player goes on";
  // The module has to end while the question is still open, because that is the case under test.
  // The speech must then be over once the question closes.
  store.CancelCurrentModule();
  game.RunFrames(3);
  WylApp::NoxCriticalError::Close();
  Settle();
  EXPECT_FALSE(NUEHUD::IsSpeaking()) << "other windows would wait forever";
}

TEST_F(StepActionsTest, StepPointsAtItsPlaceAgainAfterWindows) {
  GoTo("215", "wm_harvest_02", "World");
  Do("OpenUI", "Store|Items");
  // Discards what opening the store has logged, so that the message below can only come from
  // closing it.
  log.Take();
  windows->CloseAll(QueltWindowLayer::Popup());
  EXPECT_THAT(log.Take(), Contains(HasSubstr("The tutorial is at wm_harvest_02")));
}

TEST_F(StepActionsTest, CommandersStayHiddenUntilAllAreShown) {
  Do("HideWMCommanders", "warrior_01|hunter_05");
  // A second call adds to the hidden commanders instead of replacing them, and the order of the
  // calls is kept. Showing them takes no names and empties the whole list.
  Do("HideWMCommanders", "science_07");
  EXPECT_THAT(store.GetState()->hiddenCommanders, ElementsAre("warrior_01", "hunter_05", "science_07"));
  Do("ShowWMCommanders", "");
  EXPECT_THAT(store.GetState()->hiddenCommanders, IsEmpty());
}

// Positions on the tutorial island, which is 40 hexes wide and 32 high.
TEST(StepPlacesTest, WalkGoesStraight) {
  using enum HexDir;
  // A diagonal step changes the row by one and the column by half, so ten steps to the north-east
  // lead from (8, 14) to (13, 24), and 13 to the east end at (26, 24).
  const HexPos home{8, 14};
  EXPECT_EQ(StepPositions::Walk(home, {{NorthEast, 10}, {East, 13}}), HexPos(26, 24));
  EXPECT_EQ(StepPositions::Walk(home, {{SouthEast, 8}, {East, 11}}), HexPos(23, 6));
  const HexPos moved = StepPositions::Walk(home, {{East, 14}, {NorthEast, 2}});
  EXPECT_EQ(moved, HexPos(23, 16));
  // Starts from the moved position: 12 to the west give (11, 16), and two to the south-west give
  // (10, 14).
  EXPECT_EQ(StepPositions::Walk(moved, {{West, 12}, {SouthWest, 2}}), HexPos(10, 14));
}

}  // namespace
