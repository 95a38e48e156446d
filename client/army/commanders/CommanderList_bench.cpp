/*
 * Builds a player who owns half of a 40-commander roster, then times updates to one of them while
 * the commander list is open. The fixture installs the rules, starts a headless game and creates a
 * hub, and then feeds it commander records in the same form the timed loop uses. The first
 * benchmark waits for the popup to open before timing starts, and checks afterwards that a card
 * took the last update. The second opens no window and only walks the rank costs.
 */
#include <benchmark/benchmark.h>

#include "client/army/commanders/CommanderListPopup.h"
#include "client/core/runtime/Util.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/GameData.h"
#include "client/sdk/goods/InventoryManager.h"
#include "client/sdk/hub/Config.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/NoxInventoryListener.h"
#include "client/startup/UiSetup.h"
#include "client/ui/items/LocalItemUtils.h"
#include "engine/app/Driver.h"
#include "engine/core/Find.h"

// Measures how long an update of one commander takes while a list of 40 is open. The baseline only reads the
// commanders' costs.
namespace {

constexpr int kCommanders = 40;

// Gives each commander its own shard item and two rank rows of 20 shards, so the list has 80 costs
// to look up. Rarity runs from 1 to 5 and starts again: commander 4 gets 5, commander 5 gets 1.
std::unique_ptr<const GameData> MakeCommanderRules() {
  const auto world = std::make_shared<WorldRules>();
  for (int i = 0; i < kCommanders; ++i) {
    const std::string id = fmt::format("cmdr{}", i);
    const std::string shard = "shrd_" + id;
    Item& item = world->Items.Add(shard);
    item.id = shard;
    CommanderConfig& row = world->Commanders.Add(id);
    row.id = id;
    row.visible = true;
    row.rarity = 1 + i % 5;
    row.spriteName = "icn_cmdr_tl_sahri_01";
    row.fullSpriteName = "full_cmdr_tl_sahri_01";
    row.classId = "Scout";
    for (int rank = 0; rank < 2; ++rank) {
      CommanderRankConfig& price = world->CommanderRanks.Add(fmt::format("{}_{}", id, rank));
      price.commanderId = id;
      price.level = rank;
      price.costData = {{.type = "inv", .data = shard, .quantity = 20}};
    }
  }
  world->CommanderClasses.Add("Scout").icon = "icn_attack_01";
  return std::make_unique<const GameData>(std::make_shared<Rules>(), world, std::make_shared<BalanceData>());
}

struct CommandersHub : Hux::Zentro::Hub {
  void InitializeComponents() override {
    InventoryManager = AddManager<Hux::Zentro::InventoryManager>();
    AddManager<CommanderManager>();
  }
};

struct PlayerWithCommanders {
  // The order of these members matters: the rules must exist before they are put to use, and they
  // must outlive the game, which is destroyed first.
  const std::unique_ptr<const GameData> rules = MakeCommanderRules();
  const GameData::Use use{*rules};
  engine::Headless game;

  PlayerWithCommanders() {
    // The registration is static because the benchmark library may run a function several times,
    // building this fixture anew each time.
    static const engine::Registration<CommandersHub, Hux::Zentro::Hub> registration;
    Hux::SetUpWindows();
    engine::SceneObject::Create("Views")->Add<ReactiveViewLayer::ViewStateTracker>();
    Hux::Zentro::Config config;
    config.ApiEndpoint = "http://localhost";  // never called
    config.HubType = engine::Class::Of<CommandersHub>();
    config.InventoryConfig.Listener = std::make_shared<WYL::NoxInventoryListener>();
    Hux::Zentro::Hub::Create(config);
    // Only even numbers get a record, so 20 commanders are owned and 20 stay locked.
    for (int i = 0; i < kCommanders; i += 2) Update(i);
  }
  static void Update(int i, int level = 1) {
    Hux::Zentro::Hub::Find<CommanderManager>()->Async(
        "update",
        engine::Json::Table(
            {{"_id", std::to_string(i)}, {"commanderId", fmt::format("cmdr{}", i)}, {"rank", 1}, {"level", level}}));
  }
};

void FillCommanderList(benchmark::State& state) {
  PlayerWithCommanders player;
  CommanderListPopup::Open();
  // Opening takes some frames. Without this wait the updates could be timed before there are cards
  // to fill.
  while (!CommanderListPopup::Instance() || CommanderListPopup::Instance()->GetState() != Hux::Window::State::Open) {
    player.game.RunFrames(1);
  }
  int level = 1;
  // The level rises on each pass (2, 3, 4 and so on), so no update repeats the values of the one
  // before. Commander 4 is among the owned ones.
  for (auto _ : state) player.Update(4, ++level);
  const auto cards = Hux::Util::FindAllComponents<CommanderWidget>(&CommanderListPopup::Instance()->Owner());
  // After the loop, level holds the last value sent. If no card shows it, the timing did not cover
  // filling a card, so the run is reported as an error.
  if (!engine::Contains(cards, level, &CommanderWidget::Level)) state.SkipWithError("no card was filled");
}
void FillCommanderListBaseline(benchmark::State& state) {
  const PlayerWithCommanders player;
  for (auto _ : state) {
    std::int64_t missing = 0;
    for (const auto& [id, row] : WorldRulesFacade::Instance().worldRules->CommanderRanks) {
      for (const RedeemerObject& cost : row.costData)
        missing += cost.quantity - LocalItemUtils::GetItemCount(cost.data);
    }
    // Keeps the compiler from dropping the sum, and with it the lookups being measured.
    benchmark::DoNotOptimize(missing);
  }
}
BENCHMARK(FillCommanderList)->Unit(benchmark::kMicrosecond);
BENCHMARK(FillCommanderListBaseline)->Unit(benchmark::kMicrosecond);

}  // namespace
