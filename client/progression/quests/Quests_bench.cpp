/*
 * Measures four costs of quests: finding the available ones, an idle frame of QuestManager, an
 * idle frame of the speech bubbles, and refreshing the rows of a quest. Each benchmark is followed
 * by a baseline that does little more than the unavoidable work, so the two numbers are meant to
 * be read together. They share TownWithGivers, which supplies the rules and a logged-in player
 * with one active quest for each giver. Setup stays outside the timed loops.
 */
#include <benchmark/benchmark.h>

#include "client/assets/BundleManager.h"
#include "client/core/runtime/Util.h"
#include "client/kernel/ApparatusForTest.h"
#include "client/kernel/CogManager.h"
#include "client/progression/quests/model/QuestManager.h"
#include "client/progression/quests/model/QuestUtils.h"
#include "client/progression/quests/region/QuestGiverOverlay.h"
#include "client/progression/quests/screens/QuestReqRow.h"
#include "client/region/HomeBaseTest.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/QuestLog.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/Factions.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/startup/UiSetup.h"
#include "client/ui/view/ViewStateTracker.h"
#include "engine/core/Time.h"
#include "toolkit/text/Label.h"

// Benchmarks of quests with eight givers, each next to the minimal code for the same result.
namespace {

using engine::SceneObject;
using ReactiveViewLayer::ViewContext;
using ReactiveViewLayer::ViewStateTracker;

constexpr int kGivers = 8, kQuests = 500;

// Quests are dealt out in turn: Quest0, Quest8 and Quest16 belong to BaseGiver0, Quest1 and Quest9
// to BaseGiver1.
std::string GiverOf(int quest) { return fmt::format("BaseGiver{}", quest % kGivers); }

const std::string& GiverRows() {
  // The text is built at the first call and then kept, so later benchmarks that create a town
  // don't pay for it again.
  static const std::string text = [] {
    engine::Json rows = engine::Json::Table();
    for (int i = 0; i < kGivers; ++i) {
      rows.Set(GiverOf(i), engine::Json::Table({{"id", GiverOf(i)}, {"faction", Factions::Tehlani}}));
    }
    return rows.ToText();
  }();
  return text;
}

// Each giver has a chain of quests; the player is at the first one.
const std::string& QuestRows() {
  static const std::string text = [] {
    engine::Json rows = engine::Json::Table();
    for (int i = 0; i < kQuests; ++i) {
      const std::string id = fmt::format("Quest{}", i);
      // The first eight quests have no predecessor. After that, each needs the one eight places
      // earlier, which has the same giver: Quest8 needs Quest0, and Quest16 needs Quest8. With 500
      // quests, the chains are 62 or 63 long.
      const std::string before = i < kGivers ? "-1" : fmt::format("Quest{}", i - kGivers);
      rows.Set(id, engine::Json::Table({{"id", id},
                                        {"giverId", GiverOf(i)},
                                        {"type", "Collect"},
                                        {"items", engine::Json::List({"wood"})},
                                        {"itemCount", engine::Json::List({60})},
                                        {"prereq", engine::Json::List({before})}}));
    }
    return rows.ToText();
  }();
  return text;
}

// A test fixture that benchmarks create as a local variable, without the test runner. The rule
// tables are members, so they are in place before the constructor's body logs in.
struct TownWithGivers : HomeBaseTest, WylCommon::ApparatusForTest {
  TownWithGivers() {
    engine::Json active = engine::Json::List();
    for (int i = 0; i < kGivers; ++i) {
      active.Append(
          engine::Json::Table({{"questId", fmt::format("Quest{}", i)}, {"giverId", GiverOf(i)}, {"bViewed", true}}));
    }
    // The quest log has to be in the login data before Login is called. The copy is changed and
    // then put back, with Quest0 to Quest7 active and already viewed.
    engine::Json player = loginData["playerData"].DeepCopy();
    player.Set("qLog", engine::Json::Table({{"active", active}}));
    loginData.Set("playerData", player);
    Login();
    // The faction has to match the one in GiverRows and the name of the QuestsTehlani table, or
    // the givers and quests would not belong to this player.
    Hub::Instance()->UserManager->GetUser(Hux::JSON::Parse(R"({"uid": 7, "faction": "Tehlani"})"));
  }
  // GoogleTest leaves TestBody pure virtual, so without this empty override the fixture could not
  // be created directly.
  void TestBody() override {}

  WylCommon::CogManager cogs{*this};
  const DataForTest quests{{"QuestGivers.json", GiverRows()}, {"QuestsTehlani.json", QuestRows()}};
};

// ---- Available quests of all givers, which are needed after each quest

void GetAvailableQuests(benchmark::State& state) {
  const TownWithGivers town;
  const QuestLog log;
  for (auto _ : state) {
    // One iteration covers the eight givers, to be comparable with the single pass of the
    // baseline. DoNotOptimize keeps the compiler from dropping results that nobody reads.
    for (int i = 0; i < kGivers; ++i) benchmark::DoNotOptimize(QuestUtils::GetAvailableQuests(log, GiverOf(i)));
  }
}
BENCHMARK(GetAvailableQuests)->Unit(benchmark::kMicrosecond);

void GetAvailableQuestsMinimal(benchmark::State& state) {
  const TownWithGivers town;
  const QuestLog log;
  for (auto _ : state) {
    // A single pass asks once for each of the 500 quests, whoever gives it. Scanning the table
    // again for each giver would take 4,000 steps.
    for (const auto& [id, quest] : RulesFacade::Instance().GetPlayerQuestConfigs(Factions::Tehlani)) {
      benchmark::DoNotOptimize(QuestUtils::CanStartQuest(log, id));
    }
  }
}
BENCHMARK(GetAvailableQuestsMinimal)->Unit(benchmark::kMicrosecond);

// ---- A frame in which nothing has changed

void QuestGiversIdleFrame(benchmark::State& state) {
  TownWithGivers town;
  // QuestManager's tick returns early without a tracker, and checks quests only at the region or
  // the world. Without this view, the benchmark would miss part of an idle frame.
  SceneObject::Create("Views")->Add<ViewStateTracker>()->Push(ViewStateTracker::GameMode::Region);
  QuestManager manager;
  // Before Init, the tick returns at its first line and there would be nothing to measure.
  manager.Init();
  // The first call may still check the quests. Later ones find areQuestsChecked_ set and skip that
  // work, which is the case of interest.
  for (auto _ : state) manager.Cog_UpdateTickMain(town.cogs, 0);
}
BENCHMARK(QuestGiversIdleFrame);

void QuestGiversIdleFrameWithoutCache(benchmark::State& state) {  // what each frame would cost without caching
  const TownWithGivers town;
  const QuestLog& log = LocalPlayerUtils::QuestLog();
  for (auto _ : state) {
    // The log holds eight active quests, so an iteration makes eight checks, like a tick that has
    // to look at each giver again.
    for (const QuestData& quest : log.active)
      benchmark::DoNotOptimize(QuestUtils::IsQuestFulfilled(log, quest.questId));
  }
}
BENCHMARK(QuestGiversIdleFrameWithoutCache);

// ---- Speech bubbles of the givers, with a still camera

template <class MakeElement>
void BenchIdleFrame(benchmark::State& state, const MakeElement& make) {
  TownWithGivers town;
  Hux::SetUpWindows();
  SceneObject* top = SceneObject::Create("Top");
  top->Add<NoxTimeManagerBehaviour>();
  // One camera serves as both the world and the UI camera. Nothing moves it during the loop.
  const engine::Ref camera(SceneObject::Create("Camera")->Add<engine::Camera>());
  auto bubbles = ViewContext::Group("Bubbles");
  for (int i = 0; i < kGivers; ++i) bubbles->Add(make(GiverOf(i)));
  ViewContext::RenderHierarchy(bubbles, top, {{"worldCamera", camera}, {"uiCamera", camera}});
  // The first frames after rendering do one-time work, so they run before the timing starts.
  engine::World::Instance().RunFrames(3);
  const engine::time::FixedStep step{0.001f};  // so short that bubbles rarely check their quests, as in the game
  for (auto _ : state) engine::World::Instance().RunFrame();
}
void QuestBubblesIdleFrame(benchmark::State& state) {
  BenchIdleFrame(state,
                 [](const std::string& id) { return ViewContext::Element<QuestGiverOverlay>(id, {.giverId = id}); });
}
// The baseline has the same eight nodes under the same parent, but without content, so it shows
// what the frame itself costs.
void EmptyGroupsIdleFrame(benchmark::State& state) {
  BenchIdleFrame(state, [](const std::string& id) { return ViewContext::Group(id); });
}
BENCHMARK(QuestBubblesIdleFrame)->Unit(benchmark::kMicrosecond);
BENCHMARK(EmptyGroupsIdleFrame)->Unit(benchmark::kMicrosecond);

// ---- The rows of a quest that asks for five things, when the player's goods change

constexpr int kRows = 5;

void RefreshQuestRows(benchmark::State& state) {
  const TownWithGivers town;
  std::vector<QuestReqRow*> rows;
  for (int i = 0; i < kRows; ++i) {
    SceneObject* made =
        Hux::Util::AddChild(SceneObject::Create("HUD"), BundleManager::Load("UI/SharedComponents/QuestReqRow"));
    rows.push_back(made->Get<QuestReqRow>());
    // Each row asks for 60 pieces of wood and differs from the others only in its index.
    rows.back()->Initialize("wood", 60, "Collect", i, 0, {}, "");
  }
  for (auto _ : state) {
    for (QuestReqRow* row : rows) row->Refresh();
  }
}
BENCHMARK(RefreshQuestRows)->Unit(benchmark::kMicrosecond);

// The baseline finds the labels of the five rows once, inactive ones included, and then only
// writes to them. It reads the inventory for each label, so that the lookup and the formatting are
// part of the cost.
void SetQuestRowLabels(benchmark::State& state) {
  const TownWithGivers town;
  SceneObject* screen = SceneObject::Create("HUD");
  for (int i = 0; i < kRows; ++i) Hux::Util::AddChild(screen, BundleManager::Load("UI/SharedComponents/QuestReqRow"));
  std::vector<toolkit::Label*> labels;
  screen->GetAllInChildren(labels, engine::Inactive::Included);
  for (auto _ : state) {
    for (toolkit::Label* label : labels) {
      label->SetText(fmt::format("/{}", LocalPlayerUtils::GetInventoryCount("wood")));
      label->SetColor(engine::Color(1));
    }
  }
}
BENCHMARK(SetQuestRowLabels)->Unit(benchmark::kMicrosecond);

}  // namespace
