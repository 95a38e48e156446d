/*
 * Times two loops that differ in one step: FillShelf also gives each card a controller and
 * initializes it with an offer, so its time minus that of CopyCards is the cost of filling the
 * cards. Both create the strip within the timed part and clear it away outside.
 */
#include <benchmark/benchmark.h>

#include "client/core/data/JSON.h"
#include "client/sdk/store/Offer.h"
#include "client/store/cards/OfferStoreCardController.h"
#include "client/store/cards/StoreCardSection.h"
#include "client/ui/items/PlayerGoodsTest.h"

// The time to create cards for sixty offers, compared with sixty empty cards.
namespace {

constexpr int kOffers = 60;

// Used without the test runner, so SetUp isn't called. TestBody is there because a fixture is
// abstract without it.
struct Shop : PlayerGoodsTest {
  void TestBody() override {}
  StoreCardBase* Make(engine::SceneObject& strip) {
    return StoreCardBase::CreateCardPrefabInstance(StoreCardBase::Style::Medium, strip);
  }
  // Runs a frame so that the destroyed cards are gone before the next strip is made.
  void EndStrip(engine::SceneObject& strip) {
    Hux::Util::Destroy(&strip);
    game.RunFrames(1);
  }
};

void FillShelf(benchmark::State& state) {
  Shop shop;
  // Parsed once before the loop, which keeps the JSON out of the measured time.
  const auto offer = std::make_shared<Hux::Zentro::Offer>(Hux::JSON::Parse(
      R"({"item_name": "pack", "item_category": "Direct", "exp": 0, "item_cost": [{"t": "res", "n": "hc", "q": 150}],
          "items": [{"t": "inv", "n": "sc", "q": 200}, {"t": "res", "n": "hc", "q": 5}]})"));
  for (auto _ : state) {
    engine::SceneObject& strip = *shop.Create("Strip");
    for (int i = 0; i < kOffers; ++i) {
      StoreCardBase* card = shop.Make(strip);
      card->Owner().Add<OfferStoreCardController>()->Initialize(offer, *card, /*loadBGByVisiblity=*/true,
                                                                /*isDailyDeal=*/false);
    }
    state.PauseTiming();
    shop.EndStrip(strip);
    state.ResumeTiming();
  }
}
void CopyCards(benchmark::State& state) {
  Shop shop;
  for (auto _ : state) {
    engine::SceneObject& strip = *shop.Create("Strip");
    for (int i = 0; i < kOffers; ++i) shop.Make(strip);
    state.PauseTiming();
    shop.EndStrip(strip);
    state.ResumeTiming();
  }
}
BENCHMARK(FillShelf)->Unit(benchmark::kMillisecond);
BENCHMARK(CopyCards)->Unit(benchmark::kMillisecond);

}  // namespace
