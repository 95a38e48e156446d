#include "client/army/units/ArmyLoadoutUI.h"

#include "client/army/CommanderManager.h"
#include "client/army/commanders/CommanderInfoWindow3.h"
#include "client/army/units/PlayerArmyDataProvider.h"
#include "client/army/units/UnitEditorTest.h"
#include "client/rules/data/TestLocalizer.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/data/WorldActions.h"

namespace {

using Hux::Zentro::Hub;
using ReactiveViewLayer::Dispatcher;

// Ada has seven decks, the first with an empty place; Bo has one. Cy is not the player's.
struct LoadoutTest : UnitEditorTest {
  LoadoutTest() {
    Hub::Instance()->AddManager<CommanderManager>();
    SetDecks("1", "ada", R"([["ant", "", "bee"], ["bee"], ["ant", "ant"], [""], [""], [""], [""]])");
    SetDecks("2", "bo", R"([["bee", "bee"]])");
    CommanderInfoWindow3::CommanderIds = {"ada", "cy", "bo"};
    context = WorldManager::PrimaryContinentContext();
    context->caches().AddOrUpdate(TestEntity(WorldShared::EntityType::Base, "home", {2, 2}, LocalPlayerUtils::uid()));
    Dispatcher::Dispatch(ContinentContextChanged{context});
  }
  ~LoadoutTest() override {
    CommanderInfoWindow3::CommanderIds.clear();
    Dispatcher::Dispatch(ContinentContextChanged{});
  }
  // As the backend pushes them.
  static void SetDecks(const char* id, const char* commander, const char* decks) {
    Hub::Find<CommanderManager>()->Async(
        "Update", engine::Json::List({engine::Json::Table(
                      {{"_id", id}, {"commanderId", commander}, {"level", 1}, {"decks", Hux::JSON::Parse(decks)}})}));
  }
  engine::SceneObject& Open(const char* commander) {
    window = ArmyLoadoutUI::Open({}, {}, commander);
    Settle();
    return window->window->Owner();
  }
  engine::SceneObject* Part(const char* name) const { return Hux::Util::GetObjectExactMatch(window->screenObject, name); }
  // The units in their slots, and what is told of them.
  std::string Deck() const {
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
  const TestLocalizer localizer;
};

TEST_F(LoadoutTest, TheNextCommanderShowsADeckThatHeHas) {
  Open("ada");
  EXPECT_EQ(Deck(), "ant - bee 2.4") << "an empty place counts";
  EXPECT_EQ(Tabs(), "123456");
  TapOn(*Part("Deck_2"));
  EXPECT_EQ(Deck(), "ant ant 3.4");
  Dispatcher::Dispatch(TitleNavRightButtonTapped{});
  game.Frames(2);
  EXPECT_EQ(Deck(), "bee bee 3.9");
  EXPECT_EQ(Tabs(), "") << "there is nothing to choose";
  Dispatcher::Dispatch(TitleNavRightButtonTapped{});
  game.Frames(2);
  EXPECT_EQ(Deck(), "ant - bee 2.4");
}

TEST_F(LoadoutTest, TheDeckIsLockedWhileItsCommanderIsAway) {
  Open("ada");
  EXPECT_FALSE(Part("Locked")->IsActive());
  const auto army = TestEntity(WorldShared::EntityType::Army, "army", {4, 4}, LocalPlayerUtils::uid());
  army->configId = "ada";
  context->caches().AddOrUpdate(army);
  game.Frames(2);
  EXPECT_TRUE(Part("Locked")->IsActive());
  context->caches().Remove("army");
  game.Frames(2);
  EXPECT_FALSE(Part("Locked")->IsActive());
}

TEST_F(LoadoutTest, ItShowsWhatTheBackendMakesOfTheDeck) {
  Open("ada");
  SetDecks("1", "ada", R"([["bee"]])");
  game.Frames(3);
  EXPECT_EQ(Deck(), "bee 3.9");
}

TEST_F(LoadoutTest, ItShowsWhatTheBackendMakesOfTheUnits) {
  Open("ada");
  const auto levelOf = [this](const char* card) {
    return Hux::Util::GetObjectExactMatch(Part("ArmyDeck"), card)->Get<UnitSlotCard>()->Level;
  };
  EXPECT_EQ(levelOf("UnitSlotCard_2"), 5);
  EXPECT_TRUE(ComesToRest());
  Hub::Find<PlayerDataManager>()->Async(
      "updateUnits", Hux::JSON::Parse(R"({"unitData": {"ant": {"id": "ant", "upgradeLevel": 1, "rank": 1},
                                                       "bee": {"id": "bee", "upgradeLevel": 4, "rank": 1}}})"));
  game.Frames(3);
  EXPECT_EQ(levelOf("UnitSlotCard_2"), 4) << "as after a step that it refuses";
}

TEST_F(LoadoutTest, ASecondOneTakesThePlaceOfTheFirst) {
  Open("ada");
  const auto first = window;
  Open("bo");
  EXPECT_FALSE(first->window);
  EXPECT_EQ(ArmyLoadoutUI::Instance(), window->window.Get()) << "the end of the first has not taken it away";
  EXPECT_EQ(Deck(), "bee bee 3.9");
}

TEST_F(LoadoutTest, WithoutACommanderThereAreTheUnitsAlone) {
  Open("");
  EXPECT_FALSE(Part("ArmyDeck"));
  EXPECT_TRUE(Part("ListButtons")->IsActive());
  const auto provider = std::make_shared<PlayerArmyDataProvider>("");
  EXPECT_EQ(provider->Title(), "");
  EXPECT_EQ(provider->GetArmyPower(0, {}), 0);
}

}  // namespace
