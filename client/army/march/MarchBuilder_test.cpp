/*
 * Tests the way from a chosen target to a sent army by dispatching the same actions as the
 * interface and then looking at the windows, the ArmySelectStore and the armies sent. The fixture
 * sets up two commanders and a home base, and records each AssembleAndSendArmy in sentArmies
 * instead of following it further. Tests that open windows call Settle() or Until() before they
 * check the outcome. The last test works on the store alone, without a window.
 */
#include <gmock/gmock.h>

#include "client/army/CommanderManager.h"
#include "client/army/march/CommandersBusyModal.h"
#include "client/army/march/MarchBuilderStore.h"
#include "client/army/select/ArmySelectStore.h"
#include "client/core/data/JSON.h"
#include "client/modes-extra/ave/data/AvEManager.h"
#include "client/region/BaseManager.h"
#include "client/rules/data/DataForTest.h"
#include "client/rules/data/LocalizerForTest.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/PlayerDataManager.h"
#include "client/ui/items/PlayerGoodsTest.h"

namespace {

using ArmySelect::ArmySelectStore;
using ArmySelect::TargetType;
using Hux::Zentro::Hub;
using MarchBuilder::AssembleAndSendArmy;
using MarchBuilder::TryToBuildMarch;
using ReactiveViewLayer::Dispatcher;
using testing::AllOf;
using testing::HasSubstr;
using testing::IsEmpty;

// A player with Ada and Bo at home, on a continent of plains.
struct MarchBuilderTest : PlayerGoodsTest {
  MarchBuilderTest() {
    // The members below, including the rules and the localizer, are constructed before this body
    // runs, so the configuration is in place when commanders are loaded. CommanderManager is
    // looked up rather than added, so it must exist by now.
    Hub::Instance()->AddManager<PlayerDataManager>()->Async("updatePlayerData", Hux::JSON::Parse(R"({"unlocks": []})"));
    Hub::Instance()->AddManager<BaseManager>()->Async("baseUpdated", Hux::JSON::Parse(R"({"baseId": "b1"})"));
    Hub::Find<CommanderManager>()->Async("Update", Hux::JSON::Parse(R"([
        {"_id": "1", "commanderId": "ada", "level": 3, "decks": [[], []]},
        {"_id": "2", "commanderId": "bo", "level": 2, "decks": [[], []]}])"));
    context = WorldManager::PrimaryContinentContext();
    Put(EntityForTest(WorldShared::EntityType::Base, "home", {2, 2}, LocalPlayerUtils::uid()));
    Dispatcher::Dispatch(ContinentContextChanged{context});
    Dispatcher::RegisterHandler(this, &MarchBuilderTest::OnSent);
  }
  ~MarchBuilderTest() override {
    // The handler was registered with this fixture's address and must go before the fixture does.
    // The empty context then keeps this test's continent from remaining the current one.
    Dispatcher::UnregisterHandler(this, &MarchBuilderTest::OnSent);
    Dispatcher::Dispatch(ContinentContextChanged{});
  }
  static const char* Commanders() {
    // The string is static so that the returned pointer outlives the call. A further call
    // overwrites it, so don't hold on to an earlier pointer. The doubled braces in the format
    // stand for single ones in the JSON.
    static std::string rows;
    rows = fmt::format(R"({{"ada": {{"id": "ada", "faction": "{0}", "visible": true, "classId": "Scout"}},
                            "bo": {{"id": "bo", "faction": "{0}", "visible": true, "classId": "Scout"}}}})",
                       LocalPlayerUtils::Faction());
    return rows.c_str();
  }
  static CommanderData& OwnedCommander(const char* id) {
    return *Hub::Find<CommanderManager>()->GetFirstCommanderWithCommanderId(id);
  }
  void Put(const std::shared_ptr<WorldShared::EntityData>& entity) { context->caches().AddOrUpdate(entity); }
  void OnSent(const AssembleAndSendArmy& action) { sentArmies.push_back(action); }
  std::string Top(const char* layer) {
    // An empty layer gives "", so comparing with "" is how the tests check that a window has
    // closed.
    const auto window = windows->Peek(Layer(layer));
    return window ? window->initData->sourceName : "";
  }

  std::shared_ptr<ClientContinentContext> context;
  std::vector<AssembleAndSendArmy> sentArmies;
  const LocalizerForTest localizer;
  const DataForTest rules{
      {"Items.json", R"({"sc": {"id": "sc"}})"},
      {"Commanders.json", Commanders()},
      {"CommanderClasses.json", R"({"Scout": {"id": "Scout", "validActions": ["Attack", "Encamp"]}})"},
      {"CommanderLevels.json", R"({"s": {"id": "s", "level": 3, "classId": "Scout", "stats": {"moveSpeed": 60}}})"},
      {"Unlocks.json", R"({"slot1": {}, "slot2": {}, "slot1_Kovant": {}, "slot2_Kovant": {}})"},
      {"army.json", "{}"},
      {"client_config.json", "{}"},
      {"global_values.json", "{}"}};
};

TEST_F(MarchBuilderTest, SelectedCommanderMarchesWithSelectedDeck) {
  Dispatcher::Dispatch(TryToBuildMarch({5, 5}, HexPos::Invalid, TargetType::Encamp, "Encamp"));
  Settle();
  ASSERT_EQ(Top("Popup"), "MarchBuilderControllerView");
  const auto state = ArmySelectStore::Instance().GetState();
  EXPECT_EQ(state->commanders.size(), 2u);
  EXPECT_EQ(state->selectedDeckId, "0");
  Dispatcher::Dispatch(ArmySelect::SetCommander{"bo"});
  // Each commander has two decks. Stepping back from deck "0" wraps round to "1", which the sent
  // army must then carry as its armyId.
  Dispatcher::Dispatch(ArmySelect::PrevDeck{});

  Dispatcher::Dispatch(MarchBuilder::SendSelectedArmy{});
  Settle();
  ASSERT_EQ(sentArmies.size(), 1u);
  EXPECT_EQ(sentArmies[0].commanderId, "bo");
  EXPECT_EQ(sentArmies[0].armyId, "1");
  EXPECT_EQ(sentArmies[0].pos, HexPos(5, 5));
  // Sending also ends the choice: the window closes and the list of commanders is emptied.
  EXPECT_EQ(Top("Popup"), "");
  EXPECT_THAT(ArmySelectStore::Instance().GetState()->commanders, IsEmpty());
}

TEST_F(MarchBuilderTest, ArmyStaysAtHomeIfItsTargetHasChanged) {
  // Opens the builder, changes the world behind it and then sends. The window must close even
  // though no army leaves.
  const auto sendAfter = [this](const std::function<void()>& change) {
    Dispatcher::Dispatch(TryToBuildMarch({5, 5}, HexPos::Invalid, TargetType::Encamp, "Encamp"));
    Settle();
    EXPECT_EQ(Top("Popup"), "MarchBuilderControllerView");
    change();
    Dispatcher::Dispatch(MarchBuilder::SendSelectedArmy{});
    Settle();
    EXPECT_EQ(Top("Popup"), "");
  };
  // The other uid makes this army a stranger's. It stays in the cache after this call, and the
  // next one needs it there: the builder then opens on a hex with an army, whose removal is the
  // change.
  sendAfter([this] {
    Put(EntityForTest(WorldShared::EntityType::Army, "enemy", {5, 5}, LocalPlayerUtils::uid() + 1));
  });
  EXPECT_THAT(sentArmies, IsEmpty()) << "an army must not attack whoever has arrived in the meantime";
  sendAfter([this] { context->caches().Remove("enemy"); });
  EXPECT_THAT(sentArmies, IsEmpty()) << "an army must not march to a target that is gone";
}

TEST_F(MarchBuilderTest, DeadCommandersAreShownBeforeAbsentOnes) {
  // Ada's army in the field makes her absent, and zero health makes Bo dead. Nobody can march, so
  // the modal appears instead of the builder, with Bo first in the list.
  auto army = EntityForTest(WorldShared::EntityType::Army, "army", {4, 4}, LocalPlayerUtils::uid());
  army->configId = "ada";
  Put(army);
  OwnedCommander("bo").health = 0;
  Dispatcher::Dispatch(TryToBuildMarch({5, 5}, HexPos::Invalid, TargetType::Encamp, "Encamp"));
  Settle();
  EXPECT_EQ(Top("Modal"), "CommandersBusyModal");
  EXPECT_EQ(ArmySelectStore::Instance().GetState()->commanders.at(0).commanderId, "bo");

  // Choosing the dead commander explicitly must not get an army sent either.
  Dispatcher::Dispatch(ArmySelect::SetCommander{"bo"});
  Dispatcher::Dispatch(MarchBuilder::SendSelectedArmy{});
  EXPECT_THAT(sentArmies, IsEmpty());
}

TEST_F(MarchBuilderTest, NextMarchBeginsWithWhoeverIsFreeAgain) {
  auto army = EntityForTest(WorldShared::EntityType::Army, "army", {4, 4}, LocalPlayerUtils::uid());
  army->configId = "ada";
  Put(army);
  OwnedCommander("bo").health = 0;
  const auto choose = [this] {
    Dispatcher::Dispatch(TryToBuildMarch({5, 5}, HexPos::Invalid, TargetType::Encamp, "Encamp"));
    Settle();
  };
  choose();
  ASSERT_EQ(Top("Modal"), "CommandersBusyModal");
  windows->CloseAll(Layer("Modal"));
  // Ada is free again while Bo still has no health. The first attempt ended with Bo in front, as
  // the test above shows, so the second must choose anew rather than keep him.
  context->caches().Remove("army");
  choose();
  ASSERT_EQ(Top("Popup"), "MarchBuilderControllerView");
  EXPECT_EQ(ArmySelectStore::Instance().GetState()->selectedCommanderId, "ada");
}

TEST_F(MarchBuilderTest, PlayerWhoseArmiesAreAllOutLearnsHowToGetOneMore) {
  // Bo is alive and at home here, unlike in the tests above, so it is the number of armies that
  // stops the march and not a lack of commanders.
  auto army = EntityForTest(WorldShared::EntityType::Army, "army", {4, 4}, LocalPlayerUtils::uid());
  army->configId = "ada";
  Put(army);
  Dispatcher::Dispatch(TryToBuildMarch({5, 5}, HexPos::Invalid, TargetType::Encamp, "Encamp"));
  Settle();
  EXPECT_THAT(Top("Modal"), AllOf(HasSubstr("claim a free place"), HasSubstr("You can hire one for a while.")));
}

TEST_F(MarchBuilderTest, CommandersOnTheIslandsAreBusy) {
  // The player's uid is filled in twice, as the participant's key and as its uid. Both commanders
  // are listed in the raid, so the modal must appear without any army on the continent.
  Hub::Instance()->AddManager<AvEManager>()->Async(
      "AvECreated",
      Hux::JSON::Parse(
          fmt::format(R"({{"aveId": "raid", "participants": {{"{0}": {{"uid": {0}, "commanders": ["ada", "bo"]}}}}}})",
                      LocalPlayerUtils::uid())));
  Dispatcher::Dispatch(TryToBuildMarch({5, 5}, HexPos::Invalid, TargetType::Encamp, "Encamp"));
  Settle();
  EXPECT_EQ(Top("Modal"), "CommandersBusyModal");
}

TEST_F(MarchBuilderTest, NextTargetReplacesTheOpenWindow) {
  const auto choose = [this](HexPos hex) {
    Dispatcher::Dispatch(TryToBuildMarch(hex, HexPos::Invalid, TargetType::Encamp, "Encamp"));
    Settle();
    return windows->Peek(Layer("Popup"));
  };
  const auto first = choose({5, 5});
  ASSERT_TRUE(first);
  Dispatcher::Dispatch(ArmySelect::SetCommander{"bo"});
  EXPECT_NE(choose({5, 4}), first);
  // The old window may leave the stack later than the new one arrives, so the test waits for the
  // count instead of checking it at once.
  EXPECT_TRUE(Until([&] { return windows->GetStack(Layer("Popup")).size() == 1; }));
  const auto state = ArmySelectStore::Instance().GetState();
  EXPECT_EQ(state->commanders.size(), 2u) << "the window that closes must not clear the commanders for the next one";
  EXPECT_EQ(state->selectedCommanderId, "ada") << "the next window must begin with the best commander";
}

TEST_F(MarchBuilderTest, NextTargetClosesTheChoiceOfARallysTime) {
  // A new rally first asks for its time, so this popup is on top rather than the builder. The next
  // target must replace it too.
  Dispatcher::Dispatch(TryToBuildMarch({5, 5}, HexPos::Invalid, TargetType::StartAttackRally, "Rally"));
  Settle();
  ASSERT_EQ(Top("Popup"), "RallyTimeSelectPopup");
  Dispatcher::Dispatch(TryToBuildMarch({5, 4}, HexPos::Invalid, TargetType::Encamp, "Encamp"));
  EXPECT_TRUE(Until([&] { return Top("Popup") == "MarchBuilderControllerView"; }));
  EXPECT_TRUE(Until([&] { return windows->GetStack(Layer("Popup")).size() == 1; }));
}

TEST_F(MarchBuilderTest, SelectedCommanderStaysWhileListed) {
  const auto choice = [] { return ArmySelectStore::Instance().GetState(); };
  Dispatcher::Dispatch(ArmySelect::SetTargetInfo{});
  Dispatcher::Dispatch(ArmySelect::SetCommander{"bo"});
  Dispatcher::Dispatch(ArmySelect::SetCommanderList{{"ada", "bo"}});
  EXPECT_EQ(choice()->selectedCommanderId, "bo");
  // With two commanders listed, the first step goes from Bo to Ada and the second wraps back to
  // Bo.
  Dispatcher::Dispatch(ArmySelect::NextCommander{});
  Dispatcher::Dispatch(ArmySelect::NextCommander{});
  EXPECT_EQ(choice()->selectedCommanderId, "bo") << "stepping past the last commander must wrap around";
  // Bo is no longer listed, so the selection falls back to the first commander who is.
  Dispatcher::Dispatch(ArmySelect::SetCommanderList{{"ada"}});
  EXPECT_EQ(choice()->selectedCommanderId, "ada");

  Dispatcher::Dispatch(ArmySelect::SetDeck{"2"});
  // Unlike a commander, a selected deck does not survive a new list: "2" is in it, yet the
  // selection returns to "0". Stepping back from there wraps to the last deck, "2".
  Dispatcher::Dispatch(ArmySelect::SetDeckList{{"0", "1", "2"}});
  EXPECT_EQ(choice()->selectedDeckId, "0");
  Dispatcher::Dispatch(ArmySelect::PrevDeck{});
  EXPECT_EQ(choice()->selectedDeckId, "2");
}

}  // namespace
