/*
 * Drives the deck editor as a player and the backend would: a test opens the window for a
 * commander, taps a part or pushes data, lets frames run, and compares the text of cards, cost
 * label and tabs. The fixture puts two commanders' decks and a home base into shared managers, and
 * its destructor clears the commander list and the continent again. Opening has to settle before
 * parts are looked up, and later changes are read only after a few frames.
 */
#include "client/army/units/ArmyLoadoutUI.h"

#include <gmock/gmock.h>

#include "client/army/CommanderManager.h"
#include "client/army/commanders/CommanderInfoWindow3.h"
#include "client/army/units/PlayerArmyDataProvider.h"
#include "client/army/units/UnitEditorTest.h"
#include "client/modes-extra/ave/data/AvEManager.h"
#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/rules/data/LocalizerForTest.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/data/WorldActions.h"

namespace {

using Hux::Zentro::Hub;
using ReactiveViewLayer::Dispatcher;

// Ada has seven decks, the first with an empty slot; Bo has one. The player does not own Cy.
struct LoadoutTest : UnitEditorTest {
  // The manager must be added before SetDecks, which looks it up and uses it at once. The base at
  // {2, 2} is the home that the locking test sends its army away from.
  LoadoutTest() {
    Hub::Instance()->AddManager<CommanderManager>();
    SetDecks("1", "ada", R"([["ant", "", "bee"], ["bee"], ["ant", "ant"], [""], [""], [""], [""]])");
    SetDecks("2", "bo", R"([["bee", "bee"]])");
    CommanderInfoWindow3::CommanderIds = {"ada", "cy", "bo"};
    context = WorldManager::PrimaryContinentContext();
    context->caches().AddOrUpdate(
        EntityForTest(WorldShared::EntityType::Base, "home", {2, 2}, LocalPlayerUtils::uid()));
    Dispatcher::Dispatch(ContinentContextChanged{context});
  }
  ~LoadoutTest() override {
    // The list of ids is static, so it would otherwise carry over into the next test.
    CommanderInfoWindow3::CommanderIds.clear();
    Dispatcher::Dispatch(ContinentContextChanged{});
  }
  // Pushes the decks like the backend does.
  static void SetDecks(const char* id, const char* commander, const char* decks) {
    // Pushing the same id again replaces that commander's decks: record "1" starts with seven
    // decks and has one after the second push in ShowsDeckPushedByBackend.
    Hub::Find<CommanderManager>()->Async(
        "Update", engine::Json::List({engine::Json::Table(
                      {{"_id", id}, {"commanderId", commander}, {"level", 1}, {"decks", Hux::JSON::Parse(decks)}})}));
  }
  engine::SceneObject& Open(const char* commander) {
    window = ArmyLoadoutUI::Open({}, {}, commander);
    // The window is dereferenced only after settling, because it may still be loading when Open
    // returns.
    Settle();
    return window->window->Owner();
  }
  engine::SceneObject* Part(const char* name) const {
    // Null if there is no such part. Tests that dereference the result rely on the part being
    // there.
    return Hux::Util::GetObjectExactMatch(window->screenObject, name);
  }
  // Returns the units in slot order, and the average cost.
  std::string Deck() const {
    // An empty slot becomes "-", so the slots ant, empty, bee with an average of 2.7 give "ant -
    // bee 2.7".
    std::string all;
    std::vector<UnitSlotCard*> cards;
    Part("ArmyDeck")->GetAllInChildren(cards);
    for (const UnitSlotCard* card : cards) all += (card->ItemId.empty() ? "-" : card->ItemId) + " ";
    return all + TextOf(*Part("AverageEnergyCost"), "Label2");
  }
  std::string Tabs() const {
    std::vector<NoxTab*> tabs;
    Part("SlotTabs")->GetAllInChildren(tabs);
    std::string all;
    for (const NoxTab* tab : tabs) all += tab->Info().title;
    return all;
  }

  Hux::WindowInfoPtr window;
  std::shared_ptr<ClientContinentContext> context;
  const LocalizerForTest localizer;
};

TEST_F(LoadoutTest, SwitchingCommanderSelectsExistingDeck) {
  Open("ada");
  // The other decks show that ant costs 4.2 and bee 3.9. The average is (4.2 + 0 + 3.9) / 3 = 2.7;
  // without the empty slot it would be 4.05.
  EXPECT_EQ(Deck(), "ant - bee 2.7") << "an empty slot must count toward the average cost";
  // The titles are joined without separators. Ada's seventh deck gets no tab.
  EXPECT_EQ(Tabs(), "123456");
  // Part names count from 0, so this is the third deck.
  TapOn(*Part("Deck_2"));
  EXPECT_EQ(Deck(), "ant ant 4.2");
  // Going right from ada skips cy, who is not owned, and reaches bo. The next tap wraps around to
  // ada and shows her first deck, not the third one chosen before.
  Dispatcher::Dispatch(TitleNavRightButtonTapped{});
  game.RunFrames(2);
  EXPECT_EQ(Deck(), "bee bee 3.9");
  EXPECT_EQ(Tabs(), "") << "a commander with a single deck must have no deck tabs";
  Dispatcher::Dispatch(TitleNavRightButtonTapped{});
  game.RunFrames(2);
  EXPECT_EQ(Deck(), "ant - bee 2.7");
}

TEST_F(LoadoutTest, DeckIsLockedWhileCommanderIsAway) {
  Open("ada");
  EXPECT_FALSE(Part("Locked")->IsActive());
  const auto army = EntityForTest(WorldShared::EntityType::Army, "army", {4, 4}, LocalPlayerUtils::uid());
  // Ties the army to the commander, and is set before the army enters the caches so that a lookup
  // by commander can find it.
  army->configId = "ada";
  context->caches().AddOrUpdate(army);
  game.RunFrames(2);
  EXPECT_TRUE(Part("Locked")->IsActive());
  context->caches().Remove("army");
  game.RunFrames(2);
  EXPECT_FALSE(Part("Locked")->IsActive());
}

TEST_F(LoadoutTest, ShowsDeckPushedByBackend) {
  Open("ada");
  SetDecks("1", "ada", R"([["bee"]])");
  game.RunFrames(3);
  EXPECT_EQ(Deck(), "bee 3.9");
}

TEST_F(LoadoutTest, ShowsUnitLevelsPushedByBackend) {
  Open("ada");
  const auto levelOf = [this](const char* card) {
    return Hux::Util::GetObjectExactMatch(Part("ArmyDeck"), card)->Get<UnitSlotCard>()->Level;
  };
  // Slots count from 0 and include the empty one, so this is the card of bee in "ant - bee".
  EXPECT_EQ(levelOf("UnitSlotCard_2"), 5);
  EXPECT_TRUE(StopsAllocating());
  Hub::Find<PlayerDataManager>()->Async(
      "updateUnits", Hux::JSON::Parse(R"({"unitData": {"ant": {"id": "ant", "upgradeLevel": 1, "rank": 1},
                                                       "bee": {"id": "bee", "upgradeLevel": 4, "rank": 1}}})"));
  game.RunFrames(3);
  EXPECT_EQ(levelOf("UnitSlotCard_2"), 4) << "the card must follow when the backend lowers a unit's level";
}

TEST_F(LoadoutTest, SecondEditorReplacesFirst) {
  Open("ada");
  // Keeps the first window's info after `window` is overwritten, so that the test can see that its
  // window is gone.
  const auto firstWindow = window;
  Open("bo");
  EXPECT_FALSE(firstWindow->window);
  EXPECT_EQ(ArmyLoadoutUI::Instance(), window->window.Get()) << "closing the first window must not reset the instance";
  EXPECT_EQ(Deck(), "bee bee 3.9");
}

TEST_F(LoadoutTest, OnTheIslandsEachCommanderHasADeck) {
  Hub::Instance()->AddManager<AvEManager>();
  AvEStore::EnsureInstance();
  const auto map = std::make_shared<AvE::InstanceData>();
  map->mapWidth = map->mapHeight = 5;
  AvE::InstanceParticipantData& player = map->participants[LocalPlayerUtils::uid()];
  player.uid = LocalPlayerUtils::uid();
  player.commanders["ada"].deck = {"ant"};
  player.commanders["bo"].deck = {"bee"};
  Dispatcher::Dispatch(AvE::SetInstanceData{map});
  // An empty id must open a deck as well, here ada's. With bo first, the second pass also shows
  // that the editor leaves the deck it had open.
  for (const auto& [commander, unit] : {std::pair("bo", "bee"), {"", "ant"}}) {
    Dispatcher::Dispatch(AvE::EditDeck{commander});
    Settle();
    EXPECT_THAT(ArmyLoadoutUI::Instance()->CurrentArmy()->units(), testing::ElementsAre(unit));
  }
  Dispatcher::Dispatch(AvE::SetInstanceData());
}

TEST_F(LoadoutTest, WithoutCommanderOnlyUnitsAreShown) {
  Open("");
  // The deck is absent here, not just inactive.
  EXPECT_FALSE(Part("ArmyDeck"));
  EXPECT_TRUE(Part("ListButtons")->IsActive());
  const auto provider = std::make_shared<PlayerArmyDataProvider>("");
  EXPECT_EQ(provider->Title(), "");
  EXPECT_EQ(provider->GetArmyPower(0, {}), 0);
}

}  // namespace
