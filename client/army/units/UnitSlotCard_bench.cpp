/*
 * Builds a headless game with made-up rules and times two loops that share one fixture. An
 * iteration rotates the unit list, sorts a copy of it in the next sort mode and initializes one
 * card per unit. Both benchmarks therefore include the cost of sorting and differ in where the
 * cards come from. The fixture has to be complete before a card is created, because cards hang
 * below the UI root and read the rules.
 */
#include <benchmark/benchmark.h>

#include "client/army/units/UnitSlotCard.h"
#include "client/army/units/UnitSorter.h"
#include "client/assets/BundleManager.h"
#include "client/core/data/JSON.h"
#include "client/core/runtime/Util.h"
#include "client/region/BaseManager.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/UnitRows.h"
#include "client/sdk/goods/InventoryManager.h"
#include "client/sdk/hub/Config.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/PlayerDataManager.h"
#include "client/startup/UiSetup.h"
#include "client/ui/text/TextSetup.h"
#include "client/ui/window/WindowManager.h"
#include "engine/app/Driver.h"

// Measures filling a list of sixty units, with reused cards and with new ones. The game does this at every change of a
// deck, filter or sort order.
namespace {

// Keep this free of the factor 7, because MakeRules also uses it as the modulus for `uiSorting`.
constexpr int kUnits = 60;

struct UnitList {
  UnitList() {
    Hux::Zentro::Config config;
    config.ApiEndpoint = "http://127.0.0.1:1";
    auto& hub = Hux::Zentro::Hub::Create(config);
    hub.InventoryManager = hub.AddManager<Hux::Zentro::InventoryManager>();
    hub.AddManager<BaseManager>()->Async("baseUpdated", Hux::JSON::Parse(R"({"baseId": "b"})"));
    engine::Json ownedUnits = engine::Json::Table();
    // Even indices are owned, which gives 30 units. The loop over `units` below uses the same
    // parity for the states, so change both together.
    for (int i = 0; i < kUnits; i += 2)
      ownedUnits.Set(NameOf(i), engine::Json::Table({{"id", NameOf(i)}, {"rank", 1}}));
    hub.AddManager<PlayerDataManager>()->Async("updatePlayerData", engine::Json::Table({{"ud", ownedUnits}}));
    Hux::SetUpWindows();
    Hux::SetUpTexts(Hux::Language::English);
    for (int i = 0; i < kUnits; ++i) {
      units.push_back({NameOf(i), i % 2 ? UnitSlotInfo::State::Locked : UnitSlotInfo::State::Enabled});
    }
  }

  static std::string NameOf(int i) { return fmt::format("tl_unit_{}", i); }
  static std::unique_ptr<const GameData> MakeRules() {
    const auto rules = std::make_shared<Rules>();
    for (int i = 0; i < kUnits; ++i) {
      UnitConfig& unit = rules->UnitConfigs.Add(NameOf(i));
      unit.id = NameOf(i);
      unit.rating = 1 + i % 5;
      // 7 and 60 share no factor, so every unit gets its own position from 0 to 59, in an order
      // unlike that of the ids: units 0, 1 and 9 get 0, 7 and 3.
      unit.uiSorting = i * 7 % kUnits;
      rules->EntityConfigs.Add(NameOf(i)).DeployCost = static_cast<float>(2 + i % 4);
      for (int rank = 1; rank < 3; ++rank) {
        UnitRankConfig& row = rules->UnitRankConfigs.Add(fmt::format("{}_lv{}", NameOf(i), rank));
        row.unitId = NameOf(i);
        row.upgradeCosts = {{"inv", "shrd_" + NameOf(i), 20}};
      }
    }
    const auto worldRules = std::make_shared<WorldRules>();
    // The item ids must match those in the upgrade costs above, which ask for 20 of the unit's own
    // shards.
    for (int i = 0; i < kUnits; ++i) worldRules->Items.Add("shrd_" + NameOf(i));
    return std::make_unique<const GameData>(rules, worldRules, std::make_shared<BalanceData>());
  }

  // Call this only while a UnitList exists, because its constructor sets up the windows whose root
  // becomes the parent of the card.
  static UnitSlotCard& NewCard() {
    const auto card = BundleManager::Load("UI/SharedComponents/UnitSlotCard");
    return *Hux::Util::AddChild(Hux::WindowManager::Instance()->GetUiRoot(), card)->Get<UnitSlotCard>();
  }
  // Shows a different unit on each card than the last time.
  template <class CardAt>
  void Fill(const CardAt& cardAt) {
    std::ranges::rotate(units, units.begin() + 1);
    // Sorting a copy keeps `units` in its rotated order, so one fill does not hand its sorted
    // result to the next.
    std::vector<UnitSlotInfo> sorted = units;
    // The increment comes first, so the modes run 1, 2, 0 and repeat: Energy, Level, Rarity, each
    // with the highest first.
    UnitSorter(++fills % 3, -1).Sort(sorted);
    for (std::size_t i = 0; i < sorted.size(); ++i) {
      // `cardAt` is called once per index in ascending order. CreateNewUnitCards relies on that,
      // as it appends a card at each call.
      UnitSlotCard& card = cardAt(i);
      card.ResetAnimations();
      card.Initialize("", sorted[i].unitId, 1, /*isLevelBuffed=*/false, sorted[i].state);
    }
  }

  // Members are built in this order and destroyed in reverse, so the rules outlive both `use`,
  // which refers to them, and the game.
  const std::unique_ptr<const GameData> rules = MakeRules();
  const GameData::Use use{*rules};
  engine::Headless game;
  std::vector<UnitSlotInfo> units;
  int fills = 0;
};

void FillUnitCards(benchmark::State& state) {
  UnitList list;
  std::vector<UnitSlotCard*> cards;
  for (int i = 0; i < kUnits; ++i) cards.push_back(&UnitList::NewCard());
  // These frames run before timing starts, so work that new cards put off until their first frames
  // is not measured.
  list.game.RunFrames(2);
  for (auto _ : state) list.Fill([&](std::size_t i) -> UnitSlotCard& { return *cards[i]; });
}

void CreateNewUnitCards(benchmark::State& state) {
  UnitList list;
  std::vector<UnitSlotCard*> cards;
  for (auto _ : state) {
    // The cards of the previous iteration go first, which keeps the scene at 60 cards instead of
    // growing by 60 each time. This removal is part of the measured time.
    for (UnitSlotCard* card : cards) engine::DestroyNow(&card->Owner());
    cards.clear();
    list.Fill([&](std::size_t) -> UnitSlotCard& { return *cards.emplace_back(&UnitList::NewCard()); });
  }
}

BENCHMARK(FillUnitCards)->Unit(benchmark::kMicrosecond);
BENCHMARK(CreateNewUnitCards)->Unit(benchmark::kMicrosecond);

}  // namespace
