/*
 * Opens the details window on entities placed in the primary continent's cache, then checks the
 * header title, the names of the cards and how often the window renders. The fixture listens for
 * SetWindowHeaderMode, from which it takes both the title and the count of renderings. Entities
 * must be in the cache before the window opens, unless a test is about later changes, and frames
 * must run before anything is checked. `changes` rises with each entity, so that every one gets a
 * higher number than the last.
 */
#include <gmock/gmock.h>

#include "client/rules/data/DataForTest.h"
#include "client/ui/hud/MenuStore.h"
#include "client/ui/items/PlayerGoodsTest.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/details/WorldDetailsPopup.h"

namespace {

using Mode = WorldDetailsPopup::Mode;
using ReactiveViewLayer::Dispatcher;
using testing::ElementsAre;
using WorldShared::EntityData, WorldShared::EntityType, WorldShared::GroupState;

struct DetailsTest : PlayerGoodsTest {
  DetailsTest() { Dispatcher::RegisterHandler(this, &DetailsTest::OnTitle); }
  // The handler is registered with `this`, so it has to be removed before the fixture is gone.
  ~DetailsTest() override { Dispatcher::UnregisterHandler(this, &DetailsTest::OnTitle); }

  void OnTitle(const SetWindowHeaderMode& action) {
    title = action.title;
    // The header action serves as the sign of a rendering; what the tests compare are differences
    // of this count.
    ++renders;
  }
  std::shared_ptr<EntityData> Put(EntityType type, const char* eid, HexPos pos, std::int64_t uid = 55) {
    const auto entity = EntityForTest(type, eid, pos, uid, ++changes);
    WorldManager::PrimaryContinentContext()->caches().AddOrUpdate(entity);
    return entity;
  }
  // All groups are put on {5, 5}, so a window on that hex has to sort out which of them belong
  // together.
  void PutGroup(const char* eid, GroupState state, const char* opponent = "") {
    const auto army = EntityForTest(EntityType::Army, eid, {5, 5}, 55, ++changes);
    army->groupData.emplace(state, 1'000, 4);
    army->groupData->opponentId = opponent;
    WorldManager::PrimaryContinentContext()->caches().AddOrUpdate(army);
  }
  std::string TitleOf(Mode mode, const char* id) {
    WorldDetailsPopup::Open(mode, id);
    // The title arrives through the dispatcher while the window is being built, so it can be read
    // only after this.
    Settle();
    return title;
  }
  // Returns the names of the wrappers made by AddToLayout, such as "Layoutours", from left to
  // right. The row must exist: a window that shows NoBattles instead has none, so its test looks
  // up that element directly.
  std::vector<std::string> Cards() {
    std::vector<std::string> names;
    const auto* row =
        windows->Peek(Layer("Popup"))->screenObject->Find("ControllerView/Scroller/ScrollView/LayoutContainer");
    for (const auto& card : row->Children()) names.push_back(card->Name());
    return names;
  }

  std::string title;
  int renders = 0;
  std::int64_t changes = 0;
  const DataForTest rules{{"AllianceConfig.json", R"({"1": {"rallySize": 4}})"},
                          {"client_config.json", "{}"},
                          {"global_values.json", "{}"}};
};

TEST_F(DetailsTest, TwoGroupsThatFightShareACard) {
  Put(EntityType::SacredSite, "site", {5, 5});
  PutGroup("ours", GroupState::Fighting, "theirs");
  PutGroup("gathering", GroupState::Waiting);
  PutGroup("theirs", GroupState::Fighting, "ours");
  PutGroup("others", GroupState::Ready);
  EXPECT_EQ(TitleOf(Mode::SacredSite, "site"), "ID_WM_DETAILS_TITLE_SACREDSITE_BATTLE_DETAILS");
  // "ours" comes first and takes "theirs" onto its card, "gathering" is left out as a waiting
  // rally, and "others" has no opponent and gets a card of its own.
  EXPECT_THAT(Cards(), ElementsAre("Layoutours", "Layoutothers"));
}

// The window is opened on the helper, but the only card is that of the group which lists it as a
// participant.
TEST_F(DetailsTest, ArmyWaitingInAGroupIsShownWithThatGroup) {
  Put(EntityType::Army, "helper", {5, 5});
  const auto leader = EntityForTest(EntityType::Army, "leader", {5, 5}, 55, ++changes);
  leader->groupData.emplace(GroupState::Fighting, 1'000, 4);
  leader->groupData->participants = {{"helper", 55, 0, WorldShared::ParticipantState::Waiting}};
  WorldManager::PrimaryContinentContext()->caches().AddOrUpdate(leader);
  TitleOf(Mode::Army, "helper");
  EXPECT_THAT(Cards(), ElementsAre("Layoutleader"));
}

TEST_F(DetailsTest, BattlesOfAnAttackingRallyShowWhoHoldsThePlace) {
  for (const char* eid : {"holders", "attackers"}) {
    const auto army = EntityForTest(EntityType::Army, eid, {5, 5}, 55, ++changes);
    // `changes` is lower for the holders than for the attackers, and so are their arrival times,
    // which makes them the owner group of the hex.
    army->pos.prevTS = army->pos.nextTS = changes;  // the holders came first
    army->groupData.emplace(GroupState::Fighting, 1'000, 4);
    // The shared combat is why one card is expected: the attackers are skipped as participants of
    // the owner's fight.
    army->combatId = "fight";
    WorldManager::PrimaryContinentContext()->caches().AddOrUpdate(army);
  }
  TitleOf(Mode::GroupBattles, "attackers");
  EXPECT_THAT(Cards(), ElementsAre("Layoutholders"));
  std::vector<std::string> sides;
  for (const auto* label : Hux::Util::FindAllComponents<toolkit::Label>(windows->Peek(Layer("Popup"))->screenObject)) {
    // "ActionLabel" holds the title of a side, so this collects left before right. The labels
    // contain the localized texts, not the IDs.
    if (label->Owner().Name() == "ActionLabel") sides.push_back(label->Text());
  }
  EXPECT_THAT(sides, ElementsAre("Defending", "Attacking"));
}

TEST_F(DetailsTest, RallyWithoutBattlesSaysSo) {
  PutGroup("ours", GroupState::Traveling);
  TitleOf(Mode::GroupBattles, "ours");
  EXPECT_TRUE(windows->Peek(Layer("Popup"))->screenObject->Find("ControllerView/NoBattles"));
}

TEST_F(DetailsTest, OnlyRendersAgainForChangesOnTheTargetsHex) {
  Put(EntityType::Army, "army", {5, 5});
  EXPECT_EQ(TitleOf(Mode::Army, "army"), "ID_WM_DETAILS_TITLE_HERO_DETAILS");
  // Puts an entity and returns how many renderings that caused within three frames.
  const auto news = [this](const char* eid, HexPos pos) {
    const int before = renders;
    Put(EntityType::Army, eid, pos);
    game.RunFrames(3);
    return renders - before;
  };
  EXPECT_EQ(news("far", {9, 9}), 0);
  EXPECT_EQ(news("near", {5, 5}), 1);
  EXPECT_EQ(news("far", {9, 8}), 0) << "a change elsewhere must not cause a rendering when another army is on the hex";
  // The target itself moves here, which renders once and makes {6, 5} the hex to watch from now
  // on.
  EXPECT_EQ(news("army", {6, 5}), 1);
  EXPECT_EQ(news("near", {5, 5}), 0) << "the hex that the target has left must no longer matter";
}

TEST_F(DetailsTest, EachTargetOpensOneWindow) {
  Put(EntityType::Base, "base", {5, 5});
  Put(EntityType::Base, "outpost", {9, 9}, 1);
  EXPECT_EQ(TitleOf(Mode::Base, "base"), "ID_WM_DETAILS_TITLE_BASE_DETAILS");
  const auto first = windows->Peek(Layer("Popup"));
  EXPECT_EQ(TitleOf(Mode::Base, "base"), "ID_WM_DETAILS_TITLE_BASE_DETAILS");
  // Opening the same target again must leave the same screen on top and not stack a second one.
  EXPECT_EQ(windows->Peek(Layer("Popup")), first);
  EXPECT_EQ(TitleOf(Mode::Base, "outpost"), "ID_WM_DETAILS_TITLE_BASE_DETAILS_NPC_TEHLANI");
  // The base's window now lies beneath that of the outpost. The change reaches it there, but only
  // after the upper window has closed may it set the header again.
  Put(EntityType::Base, "base", {5, 5});
  game.RunFrames(3);
  EXPECT_EQ(title, "ID_WM_DETAILS_TITLE_BASE_DETAILS_NPC_TEHLANI") << "a covered window must leave the header alone";
  windows->Peek(Layer("Popup"))->window->CloseWindow();
  Settle();
  EXPECT_EQ(title, "ID_WM_DETAILS_TITLE_BASE_DETAILS");
}

}  // namespace
