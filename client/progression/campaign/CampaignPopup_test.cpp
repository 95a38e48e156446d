/*
 * Opens the campaign's map on a local backend and checks which node is selected after victories,
 * defeats, rewards, popups and taps. A typical test stores victories with Win, calls Open, which
 * copies them to the backend and waits for the window, then runs frames with BecomesIdle before it
 * looks at the result. Victories must therefore be stored before Open. All helpers work on the
 * same campaign data, so a test that opens the map repeatedly has to reset it.
 */
#include "client/progression/campaign/CampaignPopup.h"

#include "client/core/runtime/Util.h"
#include "client/fx/FloatingTextManager.h"
#include "client/fx/rewards/DooberManager.h"
#include "client/progression/campaign/CampaignStore.h"
#include "client/progression/campaign/CharacterBox.h"
#include "client/progression/campaign/map/CampaignColumns.h"
#include "client/progression/campaign/map/CampaignMapParts.h"
#include "client/progression/campaign/map/CampaignNodeView.h"
#include "client/progression/quests/region/QuestGiverActions.h"
#include "client/region/harvest/CollectionTargetRack.h"
#include "client/rules/data/CommanderData.h"
#include "client/session/LocalBackendTest.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/chat/ChatPopup.h"
#include "client/ui/hud/MenuStore.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"

namespace {

using State = CampaignPopup::VisualState;

// A player at the campaign's map.
struct CampaignWindowTest : LocalBackendTest {
  // Each frame advances the game by 0.1 s however fast the machine is, so frame counts in the
  // tests stand for fixed times.
  CampaignWindowTest() {
    LogIn();
    engine::time::SetFixedStep(0.1f);
  }
  static CampaignManager& campaign() { return *CampaignManager::Instance(); }
  // Valid only after Open has waited for the window, because the pointer is not checked.
  static CampaignPopup& map() { return *CampaignPopup::Instance(); }
  // Takes a comma-separated list, so "ef_1,ef_2" gives both nodes the same stars. With isSeen the
  // stars count as already shown; without it they stay pending and the map has to present them
  // when it opens.
  static void Win(const std::string& nodes, std::int32_t stars, bool isSeen) {
    for (const std::string_view piece : engine::Split(nodes, ',')) {
      const std::string nid(piece);
      campaign().setLocalState(nid, stars);
      if (isSeen) campaign().UpdatePending(nid);
    }
  }
  void SaveToBackend() {  // sends the victories, which Win saves only in the client
    backend.Transact([](standins::Call& call) {
      // Replaces the player's whole "campaign" value with the client's data, so both sides agree
      // when the map opens.
      call.player = call.players.Find(LocalPlayerUtils::uid());
      standins::FindOrAddTable(call.player, "account").Set("campaign", engine::WriteRecord(campaign().Data()));
    });
  }
  // The callback only counts requests to leave in `left`; it does not close the map. A failed wait
  // ends just this helper, not the calling test.
  void Open(const std::string& highlight = {}, std::string_view from = "Region") {
    SaveToBackend();
    CampaignPopup::Open([this](bool) { ++left; }, highlight, from);
    ASSERT_TRUE(Until([] { return CampaignPopup::Instance() != nullptr; }));
  }
  // Closes the texts of characters until the map is idle.
  bool BecomesIdle() {
    // Clicks once per check while a box is open. A box that is still typing needs two clicks: the
    // first completes its text, the second closes it.
    return Until([] {
      if (auto* box = map().Owner().GetInChildren<CharacterBox>()) box->HandleClick();
      return map().State() == State::Idle;
    });
  }

  int left = 0;
};

TEST_F(CampaignWindowTest, ShowsResultsOfBattlesBeforeSelectingTheNextNode) {
  struct Case {
    std::string seen = {}, pending = {}, lost = {}, highlight = {}, selected;
  };
  // A new victory moves the selection one node on: ef_1 pending selects ef_2. A defeat at ef_2
  // stays there. Highlights that name no node, such as "Collect", change nothing, and neither does
  // the node ef_1 once ef_1 and ef_2 are won: ef_3 is still selected.
  const Case cases[] = {
      {.selected = "ef_1"},
      {.pending = "ef_1", .selected = "ef_2"},
      {.seen = "ef_1", .lost = "ef_2", .selected = "ef_2"},
      {.seen = "ef_1", .highlight = "Collect", .selected = "ef_2"},
      {.seen = "ef_1", .pending = "ef_2", .highlight = "no such battle", .selected = "ef_3"},
      {.seen = "ef_1,ef_2", .highlight = "ef_1", .selected = "ef_3"},
  };
  for (const Case& it : cases) {
    SCOPED_TRACE(it.seen + "+" + it.pending);
    // All rows share one login, so the stars of the previous row must go first.
    campaign().Data() = {};
    Win(it.seen, 3, /*isSeen=*/true);
    Win(it.pending, 3, /*isSeen=*/false);
    // Assigned in every row, even if empty, because resetting Data() is a separate step.
    campaign().CombatLost = it.lost;
    Open(it.highlight, it.pending.empty() ? "Region" : "Combat");
    ASSERT_TRUE(BecomesIdle()) << static_cast<int>(map().State());
    EXPECT_EQ(map().SelectedNid(), it.selected);
    // The map must use up new stars and the defeat, or the next visit would show them again.
    EXPECT_TRUE(campaign().Data().ostate.empty());
    EXPECT_EQ(campaign().CombatLost, "");
    EXPECT_TRUE(map().IsReady());
    EXPECT_TRUE(StopsAllocating());
    // Without closing the window, the wait in the next Open would end at once on the old map.
    windows->Close(QueltWindowLayer::GameplayOverlay(), CampaignPopup::NAME);
    Settle();
  }
}

// New stars of a battle that is no longer in the rules can never be shown.
TEST_F(CampaignWindowTest, IgnoresNewStarsOfRemovedBattle) {
  // Written directly rather than through Win, so that ef_0 has pending stars but no stored
  // victory. The map must drop the entry and still come to rest at ef_1.
  campaign().Data().ostate["ef_0"] = 1;
  Open();
  ASSERT_TRUE(BecomesIdle());
  EXPECT_EQ(map().SelectedNid(), "ef_1");
  EXPECT_TRUE(campaign().Data().ostate.empty());
}

// The chat opens before the map has selected a node, so the selection happens underneath it. The
// header is read only after the chat has closed, when it must show the title of ef_1.
TEST_F(CampaignWindowTest, TitleNamesTheBattleSelectedBehindAPopup) {
  MenuStore::EnsureInstance();
  Open();
  ChatPopup::Open();
  ASSERT_TRUE(Until([] { return map().SelectedNid() == "ef_1"; }));
  Settle();
  windows->CloseTop(QueltWindowLayer::Popup());
  Settle();
  EXPECT_EQ(MenuStore::Instance().GetState()->HeaderTitle, campaign().getTitle("ef_1"));
}

TEST_F(CampaignWindowTest, ChapterEndGivesRewardAndLeadsToTheNextChapter) {
  Win("ef_1,ef_2,ef_3,ef_4,ef_5,ef_6", 3, /*isSeen=*/true);
  // One star is enough to finish the chapter. This victory is still unseen, so the map presents it
  // and then opens the chapter's reward.
  Win("ef_7", 1, /*isSeen=*/false);
  Open({}, "Combat");
  ASSERT_TRUE(Until([&] { return windows->Peek(QueltWindowLayer::Modal()) != nullptr; }));
  Settle();
  // No node may be selected while the reward is open. Closing the modal claims the reward and,
  // after the tokens' flight, leads to sr_1.
  EXPECT_EQ(map().SelectedNid(), "");
  windows->CloseTop(QueltWindowLayer::Modal());
  ASSERT_TRUE(BecomesIdle());
  EXPECT_TRUE(campaign().HasClaimedChapterReward("ch_emberford"));
  EXPECT_EQ(map().SelectedNid(), "sr_1");
}

TEST_F(CampaignWindowTest, LastBattleOfTheCampaignGivesTheRewardOfItsChapter) {
  Win("ef_1,ef_2,ef_3,ef_4,ef_5,ef_6,ef_7,sr_1", 3, /*isSeen=*/true);
  // Otherwise the search for the first finished chapter without a claimed reward would stop at
  // ch_emberford and never reach ch_saltreach.
  campaign().Data().cr["ch_emberford"] = true;
  Win("sr_2", 1, /*isSeen=*/false);
  Open({}, "Combat");
  ASSERT_TRUE(Until([&] { return windows->Peek(QueltWindowLayer::Modal()) != nullptr; }));
  Settle();
  windows->CloseTop(QueltWindowLayer::Modal());
  ASSERT_TRUE(BecomesIdle());
  EXPECT_TRUE(campaign().HasClaimedChapterReward("ch_saltreach"));
  // With no further chapter to move to, the selection returns to the battle just won.
  EXPECT_EQ(map().SelectedNid(), "sr_2");
}

TEST_F(CampaignWindowTest, AnswersTapsWhileTheMapMovesToANode) {
  Open();
  ASSERT_TRUE(BecomesIdle());
  // Runs a single frame after each tap, so the map is still moving to ef_2 when the tap on ef_1
  // comes. That second tap must take effect at once.
  const auto tap = [this](std::string_view nid) {
    const auto& nodes = *map().Owner().GetInChildren<CampaignColumns>();
    map().OnNodeClicked(&nodes.getCampaignNode(nid)->CampaignNode->Owner());
    game.RunFrames(1);
  };
  tap("ef_2");
  ASSERT_EQ(map().PanDestination(), "ef_2") << "this node must be near the edge";
  tap("ef_1");
  EXPECT_EQ(map().SelectedNid(), "ef_1");
}

TEST_F(CampaignWindowTest, LeavingTheArmyChoiceReturnsToTheNode) {
  Open();
  ASSERT_TRUE(BecomesIdle());
  const CampaignConfig& node = *campaign().Map().Find("ef_1")->config;
  // A locked node leaves the map idle, while an available one clears the selection and opens the
  // army choice. Closing that choice without an army must select ef_1 again.
  map().NodeCTAClicked(CampaignManager::NodeState::Locked, node);
  EXPECT_EQ(map().State(), State::Idle);
  map().NodeCTAClicked(CampaignManager::NodeState::Available, node);
  EXPECT_EQ(map().SelectedNid(), "");
  ASSERT_TRUE(Until([&] { return windows->Peek(QueltWindowLayer::Popup()) != nullptr; }));
  Settle();
  windows->CloseTop(QueltWindowLayer::Popup());
  ASSERT_TRUE(BecomesIdle());
  EXPECT_EQ(map().SelectedNid(), "ef_1");

  // Since the test's callback only counts, the map still exists afterwards and the next call can
  // check that it refuses a battle.
  map().OnBackClicked();
  EXPECT_EQ(left, 1) << "the back button must ask the mode to close the map";
  map().NodeCTAClicked(CampaignManager::NodeState::Available, node);
  EXPECT_EQ(map().State(), State::Idle) << "no battle may begin while the player is leaving";
}

TEST_F(CampaignWindowTest, BattleBeforeMaintenanceCanBeCancelled) {
  // The store registers its handlers in its constructor, so it must exist before the action is
  // dispatched.
  CampaignStore::EnsureInstance();
  Open();
  ASSERT_TRUE(BecomesIdle());
  // Makes the store ask for confirmation instead of starting the battle directly. The answer false
  // must leave no active node.
  cog().OnSoftMaintenance(true);
  const std::string& commander = LocalPlayerUtils::GetCommanders().at(0)->commanderId;
  ReactiveViewLayer::Dispatcher::Dispatch(MarchBuilder::AssembleAndStartCampaignBattle{commander, "0", "ef_1"});
  Settle();
  ASSERT_TRUE(windows->Peek(QueltWindowLayer::Modal())) << "the player must be asked first";
  GenericModal::Close(false);
  Settle();
  EXPECT_EQ(campaign().ActiveNID(), "");
}

TEST_F(CampaignWindowTest, TokensCollectedInTheTownFlyToACounter) {
  MenuStore::EnsureInstance();
  // Without both managers no tokens are spawned, so the test waits for them before the tap.
  FloatingTextManager::Initialize();
  DooberManager::Initialize();
  ASSERT_TRUE(Until([] { return FloatingTextManager::Instance() && DooberManager::Instance(); }));
  Win("ef_1", 3, /*isSeen=*/true);
  Win("ef_7", 1, /*isSeen=*/true);
  // This test never opens the map, so it has to send the victories itself.
  SaveToBackend();
  ReactiveViewLayer::Dispatcher::Dispatch(QuestGiverTapped{"", "Campaign_Tehlani"});
  const auto* label = CollectionTargetRack::Instance()->Owner().Find("ResourceWidgets/First/Label");
  // At 0.1 s per frame this gives the tokens 5 s to reach the counter.
  game.RunFrames(50);
  EXPECT_EQ(label->Get<toolkit::Label>()->Text(), "+10");
}

}  // namespace
