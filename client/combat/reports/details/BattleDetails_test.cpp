/*
 * Checks the battle list, its cards and the prompt for battles at the base against a local
 * backend. Tests put entity records into a test continent, and Entries runs the late update by
 * hand and returns the list as short texts to compare. The card tests render into a scene object
 * and drive countdowns with OnHuxTick, while the prompt test sends battle messages to the
 * CombatManager and counts open dialogs. The store is a singleton, so the fixture takes its
 * continent away again after each test.
 */
#include <gmock/gmock.h>

#include "client/combat/reports/details/BattleDetailsControllerView.h"
#include "client/combat/reports/details/BattleDetailsEntryView.h"
#include "client/combat/session/CombatLordContext.h"
#include "client/combat/session/CombatManager.h"
#include "client/rules/data/DataForTest.h"
#include "client/session/LocalBackendTest.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/TimeUtils.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/world/data/ClientContinentForTest.h"
#include "client/world/data/EntityStore.h"

namespace BattleDetails {
namespace {

using engine::Json;
using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ViewContext;
using testing::ElementsAre;
using testing::IsEmpty;
using WorldShared::EntityType;
using WorldShared::GroupState;
using Intent = WorldShared::EntityEnteredHexOutcome;

constexpr std::int64_t kEnemy = 9;
constexpr HexPos kHome{2, 2}, kFar{12, 12};

// The player has a base. Tests add armies.
struct BattleDetailsTest : LocalBackendTest {
  using Entity = std::shared_ptr<WorldShared::EntityData>;

  BattleDetailsTest() {
    // Comes first, because the uid that the base and armies are given belongs to the logged-in
    // player.
    LogIn();
    ownUid = LocalPlayerUtils::uid();
    Dispatcher::Dispatch(ContinentContextChanged{context});
    Put(EntityForTest(EntityType::Base, "home", kHome, ownUid));
  }
  // Makes the store drop its entries and its hold on this continent, which would otherwise reach
  // into the next test.
  ~BattleDetailsTest() override { Dispatcher::Dispatch(ContinentContextChanged{}); }

  // Raises ts with each record, so that one put under an eid already in use is newer than the
  // record it replaces.
  Entity Put(const Entity& entity) {
    entity->ts = ++changes;
    context->caches().AddOrUpdate(entity);
    return entity;
  }
  Entity Army(const char* eid, HexPos pos, std::int64_t owner) {
    const Entity army = EntityForTest(EntityType::Army, eid, pos, owner);
    army->configId = "scout";
    return army;
  }
  // Starts at {8, 8} now and arrives after the given seconds; positions hold milliseconds, so 60
  // becomes 60,000.
  Entity March(const char* eid, std::int64_t owner, HexPos to, Intent intent, int seconds = 60) {
    const Entity army = Army(eid, {8, 8}, owner);
    const std::int64_t now = context->clock().GetTime();
    army->pos = {{8, 8}, to, now, now + seconds * 1000};
    army->moveIntent = intent;
    return army;
  }
  Entity Lead(const Entity& army, GroupState state, const char* targetId = "") {
    army->groupData.emplace(state, context->clock().GetTime() + 300'000, 4);
    // Sets both targets, as the store reads groupData->targetId for a gathering rally but
    // moveTargetId for one on the march.
    army->groupData->targetId = army->moveTargetId = targetId;
    return army;
  }
  // Runs the late update first, so that changes made since the last call are in the list. An entry
  // reads "Attacking own fort", or "Attacking own" if it has no other entity.
  static std::vector<std::string> Entries() {
    NoxTimeManager::Instance().OnLateUpdate();
    std::vector<std::string> entries;
    for (const BattleDetailsEntry& entry : BattleDetailsStore::Instance().GetState()->entries) {
      entries.push_back(std::string(engine::EnumName(entry.type)) + " " + entry.localEntity->eid +
                        (entry.otherEntity ? " " + entry.otherEntity->eid : ""));
    }
    return entries;
  }

  const std::shared_ptr<ClientContinentContext> context = ClientContinentForTest();
  const DataForTest rules{
      kRequiredRules,
      {"global_values.json", "{}"},
      {"CombatStateConfig.json", R"({"long": {"id": "long", "PreviewSeconds": 5, "Combat1Seconds": 3600}})"}};
  std::int64_t ownUid = 0;
  std::int64_t changes = 0;
};

TEST_F(BattleDetailsTest, ListsMarchesOfThePlayer) {
  Put(EntityForTest(EntityType::Base, "fort", kFar, kEnemy));
  // No target id is set: the fort must be found as the owner of the destination hex.
  Put(March("own", ownUid, kFar, Intent::StartPVPCombat));
  EXPECT_THAT(Entries(), ElementsAre("Attacking own fort"));
  // Reuses the eid "own", so this march replaces the previous one and does not add a second entry.
  Put(March("own", ownUid, {5, 5}, Intent::StartPVPCombat));
  EXPECT_THAT(Entries(), IsEmpty()) << "a march to a hex without a known target must not be listed";
  Put(March("own", ownUid, {5, 5}, Intent::StartPVECombat));
  EXPECT_THAT(Entries(), ElementsAre("Attacking own"));
  Put(March("own", ownUid, {5, 5}, Intent::StartHarvest));
  EXPECT_THAT(Entries(), IsEmpty());
  Put(Lead(March("own", ownUid, kFar, Intent::StartGroupCombat), GroupState::Traveling, "fort"));
  Entries();  // requests the fort's record, which may be outdated
  EntityStore::Instance().ForceRefresh();
  EXPECT_THAT(Entries(), ElementsAre("RallyAttacking own fort"));
  EXPECT_EQ(BattleDetailsStore::Instance().GetBattleDetailsBadgeCount(), 0);
}

TEST_F(BattleDetailsTest, ListsMarchesToThePlayersBase) {
  const auto status = [] { return BattleDetailsStore::Instance().GetBaseCombatStatus(); };
  Put(March("friend", ownUid, kHome, Intent::ReinforceBase))->moveTargetId = "home";
  // One march gives two entries, seen from the base and from the army. Both sort by the army's
  // arrival, so the order in which they were added has to survive the sort.
  EXPECT_THAT(Entries(), ElementsAre("IncomingReinforce home friend", "Reinforcing friend home"));
  EXPECT_EQ(status(), BaseCombatStatus::None);
  // Sends the army elsewhere with an intent that is not listed, to clear the list for the attacks
  // below.
  Put(March("friend", ownUid, {5, 5}, Intent::StartHarvest));

  // Put in the order 90, 30, 60 and 60 seconds. The expected order is 30, 60, 90, so it can come
  // from sorting alone; the stray, with its PVE intent, must not appear.
  Put(March("late", kEnemy, kHome, Intent::StartPVPCombat, 90));
  Put(March("early", kEnemy, kHome, Intent::StartPVPCombat, 30));
  Put(March("stray", kEnemy, kHome, Intent::StartPVECombat));
  Put(Lead(March("many", kEnemy, kHome, Intent::StartGroupCombat), GroupState::Traveling));
  EXPECT_THAT(Entries(),
              ElementsAre("IncomingAttack home early", "IncomingRallyAttack home many", "IncomingAttack home late"));
  EXPECT_EQ(status(), BaseCombatStatus::Incoming);
  EXPECT_EQ(BattleDetailsStore::Instance().GetBattleDetailsBadgeCount(), 3);

  const Entity base = EntityForTest(EntityType::Base, "home", kHome, ownUid);
  base->combatId = "b1";
  Put(base);
  // The battle sorts by the base's own pos.nextTS, ahead of the three armies still on their way.
  EXPECT_EQ(Entries().front(), "PotentionalCombat home") << "a battle without details must be listed as potential";
  // The attacks are still listed, but a battle outranks them.
  EXPECT_EQ(status(), BaseCombatStatus::Combat);
}

TEST_F(BattleDetailsTest, ListsRalliesThatGatherAgainstTheBase) {
  const auto gather = [&](GroupState state) { Put(Lead(Army("many", kFar, kEnemy), state, "home")); };
  gather(GroupState::Waiting);
  const Entity base = EntityForTest(EntityType::Base, "home", kHome, ownUid);
  // No record exists for the second rally, which must be passed over without disturbing the first.
  base->incomingRallies = {{"many", 0}, {"unknown", 0}};
  Put(base);
  // The first call requests the rally's record, which counts as outdated and yields no entry yet;
  // after the refresh the rally can be listed.
  Entries();
  EntityStore::Instance().ForceRefresh();
  EXPECT_THAT(Entries(), ElementsAre("PendingRallyAttack home many"));
  gather(GroupState::Traveling);
  // The rally no longer gathers, and its position shows no march to the base, so neither search
  // finds it.
  EXPECT_THAT(Entries(), IsEmpty());
}

// The server may report an army's arrival before the client's clock reaches that time.
TEST_F(BattleDetailsTest, ArmyOnHexWithoutOwnerDoesNotHideOthers) {
  const Entity early = Army("early", kFar, ownUid);
  // Its arrival lies a minute ahead, so the army does not own its hex yet and the search for
  // pending rallies finds no owner.
  early->pos.nextTS = context->clock().GetTime() + 60'000;
  Put(early);
  // Put before the earlier march, so that the expected order depends on sorting.
  Put(March("second", ownUid, {5, 5}, Intent::StartPVECombat, 90));
  Put(March("first", ownUid, {5, 5}, Intent::StartPVECombat, 30));
  int notices = 0;
  const engine::Action<> listener([&notices] { ++notices; });
  BattleDetailsStore::Instance().onChanged += listener;
  EXPECT_THAT(Entries(), ElementsAre("Attacking first", "Attacking second"));
  // Nothing has changed since the last call, so this one must not notify the listener.
  Entries();
  // The listener refers to a local variable and has to go before the test ends, as the store lives
  // on.
  BattleDetailsStore::Instance().onChanged -= listener;
  EXPECT_EQ(notices, 1) << "the list must not be rebuilt while nothing has changed";
}

TEST_F(BattleDetailsTest, ListIsEmptyWithoutContinent) {
  Put(March("own", ownUid, {5, 5}, Intent::StartPVECombat));
  EXPECT_THAT(Entries(), ElementsAre("Attacking own"));
  Dispatcher::Dispatch(ContinentContextChanged{});
  // The update does nothing without a continent, so the list must have been emptied by the
  // dispatch itself.
  EXPECT_THAT(Entries(), IsEmpty());
}

TEST_F(BattleDetailsTest, OnlyAnEmptyListSaysThatThereIsNoBattle) {
  auto* parent = engine::SceneObject::Create("Parent", windows->GetUiRoot());
  const auto isEmpty = [parent] { return parent->Find("List/NoBattles") != nullptr; };
  const auto show = [&] {
    ViewContext::RenderHierarchy(ViewContext::Element<BattleDetailsControllerView>("List"), parent,
                                 {{"continentContext", context}});
    Settle();
  };
  show();
  EXPECT_TRUE(isEmpty());
  Put(March("own", ownUid, {5, 5}, Intent::StartPVECombat));
  // Called for its late update: the list must contain the march before it is rendered again.
  Entries();
  show();
  EXPECT_FALSE(isEmpty());
  engine::DestroyNow(parent);
}

TEST_F(BattleDetailsTest, CountdownsTickWithoutAllocations) {
  // In seconds: 30 hours, or 108,000.
  constexpr int kEntries = 40, kHours = 30 * 60 * 60;
  const auto battle = std::make_shared<CombatInstanceData>();
  battle->BattleKnobId = "battle";
  battle->CombatStateConfigId = "long";
  battle->StartTimestamp = context->clock().GetTime() + 60'000;
  hub().GetManager<CombatManager>()->AddCombat(battle);
  auto* parent = engine::SceneObject::Create("Parent", windows->GetUiRoot());
  auto list = ViewContext::Group("List");
  for (int i = 0; i < kEntries; ++i) {
    const Entity army = March(("own" + std::to_string(i)).c_str(), ownUid, {5, 5}, Intent::StartPVECombat, kHours);
    // Odd cards share the battle and even ones show a march, so both kinds of countdown are
    // covered.
    if (i % 2 == 1) army->combatId = "battle";
    const auto type = i % 2 == 1 ? EntryType::Combat : EntryType::Attacking;
    list->Add(ViewContext::Element<BattleDetailsEntryView>(std::to_string(i), {.entry = {type, Put(army)}}));
  }
  ViewContext::RenderHierarchy(list, parent, {{"continentContext", context}});
  Settle();
  const auto textOf = [&](const char* path) {
    const auto* label = parent->Find(path);
    return label ? label->Get<toolkit::Label>()->Text() : "nothing";
  };
  // 30 hours are 1d 6h, but a moment has passed since the march began, so the remaining 29 full
  // hours show as 1d 5h.
  EXPECT_EQ(textOf("List/0/BattleDetailsEntry/TimerLabel"), "1d 5h");
  EXPECT_EQ(textOf("List/1/BattleDetailsEntry/StatusLabel"), "Starts in");
  // Ticks once beforehand, so that anything a first tick sets up is not counted in the second.
  NoxTimeManager::Instance().OnHuxTick();
  EXPECT_EQ(engine::CountAllocations([] { NoxTimeManager::Instance().OnHuxTick(); }), 0);
  engine::DestroyNow(parent);
}

TEST_F(BattleDetailsTest, RallyCountsDownToItsNextRoundAndStopsAtZero) {
  const Entity army = Put(Lead(Army("own", kFar, ownUid), GroupState::Fighting));
  army->groupData->opponentId = "fort";
  auto* parent = engine::SceneObject::Create("Parent", windows->GetUiRoot());
  ViewContext::RenderHierarchy(
      ViewContext::Element<BattleDetailsEntryView>("Card", {.entry = {EntryType::RallyCombat, army}}), parent,
      {{"continentContext", context}});
  Settle();
  const auto* status = parent->Find("Card/BattleDetailsEntry/StatusLabel");
  const auto* timer = parent->Find("Card/BattleDetailsEntry/TimerLabel");
  ASSERT_TRUE(status && timer);
  EXPECT_EQ(status->Get<toolkit::Label>()->Text(), "Next round in");
  // The round was due 5 seconds ago. The card has to read this from the shared entity on the next
  // tick, without a new render, and show zero and not a negative time.
  army->groupData->stateTS = context->clock().GetTime() - 5000;
  NoxTimeManager::Instance().OnHuxTick();
  EXPECT_EQ(status->Get<toolkit::Label>()->Text(), "Next round in");
  EXPECT_EQ(timer->Get<toolkit::Label>()->Text(), TimeUtils::GameFormatMS(0));
  // With no time set, the status must disappear instead of announcing a round.
  army->groupData->stateTS = 0;
  NoxTimeManager::Instance().OnHuxTick();
  EXPECT_EQ(status->Get<toolkit::Label>()->Text(), "");
  engine::DestroyNow(parent);
}

TEST_F(BattleDetailsTest, BattlesThatNobodyCanEnterHaveNoButton) {
  const Entity army = Put(Lead(Army("own", kFar, ownUid), GroupState::Fighting));
  // Links the army to the battle by id; the card has a button as long as the manager knows that
  // battle.
  army->combatId = "K-1";
  auto* parent = engine::SceneObject::Create("Parent", windows->GetUiRoot());
  const auto show = [&] {
    ViewContext::RenderHierarchy(
        ViewContext::Element<BattleDetailsEntryView>("Card", {.entry = {EntryType::RallyCombat, army}}), parent,
        {{"continentContext", context}});
    Settle();
  };
  const auto hasButton = [&] { return parent->Find("Card/BattleDetailsEntry/ButtonContainer/JoinButton") != nullptr; };
  const auto battle = std::make_shared<CombatInstanceData>();
  battle->BattleKnobId = "K-1";
  auto& battles = *hub().GetManager<CombatManager>();
  battles.AddCombat(battle);
  show();
  // The button may take some frames to appear, so this waits for it.
  EXPECT_TRUE(Until(hasButton));
  battles.RemoveCombat("K-1");
  show();
  EXPECT_FALSE(hasButton());
  engine::DestroyNow(parent);
}

TEST_F(BattleDetailsTest, PromptClosesWithItsBattleAndKeepsOtherDialogsOpen) {
  auto& battles = *hub().GetManager<CombatManager>();
  // Builds the message that announces a battle. In this test a gateLevel of 2 calls for a prompt
  // and 0 does not.
  const auto battle = [&](const char* id, int gateLevel) {
    return Json::Table(
        {{"instanceData",
          Json::Table({{"BattleKnobId", id},
                       {"WorldData",
                        Json::Table({{"participants",
                                      Json::List({Json::Table({{"uid", ownUid}, {"gateLevel", gateLevel}})})}})}})}});
  };
  const auto dialogs = [&] {
    // Lets windows finish opening and closing, so that the count covers neither a dialog on its
    // way out nor misses one on its way in.
    Settle();
    return windows->GetStack(QueltWindowLayer::Modal()).size();
  };
  battles.Async("CombatCreated", battle("elsewhere", 0));
  EXPECT_EQ(dialogs(), 0u);
  const auto init = std::make_shared<WylGameplay::CombatModeInit>();
  init->combatData = std::make_shared<CombatInstanceData>();
  init->combatData->CombatType = CombatType::Campaign;
  const auto campaignBattle = std::make_shared<WylGameplay::CombatLordContext>(init);
  battles.CachedCombatContext = campaignBattle;
  battles.Async("CombatCreated", battle("later", 2));
  EXPECT_EQ(dialogs(), 0u) << "the prompt must not cover a battle of the campaign";
  // The manager lets go of the context before it is disposed.
  battles.CachedCombatContext = nullptr;
  campaignBattle->Dispose();
  battles.RemoveCombat("later");
  battles.Async("CombatCreated", battle("brief", 2));
  // Follows without a Settle in between, so the battle ends before its prompt can appear.
  battles.RemoveCombat("brief");
  EXPECT_EQ(dialogs(), 0u) << "the prompt must not stay for a battle that ended before it appeared";
  // Swaps the battles without settling in between, so the old prompt is still closing when the
  // next one is due. A result of 1 means that just the new prompt is left.
  const auto startNextRound = [&](const char* over, const char* next) {
    battles.RemoveCombat(over);
    battles.Async("CombatCreated", battle(next, 2));
    NoxTimeManager::Instance().OnHuxTick();
    return dialogs();
  };
  battles.Async("CombatCreated", battle("first", 2));
  EXPECT_EQ(startNextRound("first", "second"), 1u)
      << "a prompt that is still opening must make way for the next round's";
  EXPECT_EQ(startNextRound("second", "gate"), 1u) << "a prompt that fades out must not close the next round's";
  // Opens an unrelated dialog above the prompt, so closing whatever is on top would close the
  // wrong one.
  GenericModal::OpenSingle("ID_SELL", "ID_SELL", "ID_OK");
  // This battle never had a prompt, so its end must leave both dialogs open.
  battles.RemoveCombat("elsewhere");
  EXPECT_EQ(dialogs(), 2u);
  battles.RemoveCombat("gate");
  EXPECT_EQ(dialogs(), 1u);
  EXPECT_EQ(windows->Peek(QueltWindowLayer::Modal())->name, "GenericModal");

  battles.Async("CombatCreated", battle("joined", 2));
  EXPECT_EQ(dialogs(), 2u);
  const Hux::WindowInfoPtr prompt = windows->Peek(QueltWindowLayer::Modal());
  // Waits for the prompt's content, so that joining is tested with a prompt that is fully open.
  ASSERT_TRUE(Until([&] { return prompt->window->Owner().Find("BaseCombatPromptView"); }));
  Settle();
  battles.JoinCombat("joined", /*observer=*/false, 0);
  // Joining alone does not close the prompt; that happens on the next tick.
  EXPECT_TRUE(IsOpen(prompt));
  NoxTimeManager::Instance().OnHuxTick();  // a whole frame would also begin to load the battle
  EXPECT_FALSE(IsOpen(prompt)) << "the prompt must not cover a battle that the player has entered";
}

}  // namespace
}  // namespace BattleDetails
