/*
 * Plays purchases through the cards and popups against a local backend, and looks at the requests
 * that reach it. The tests cover taps that the player cannot have meant, such as one that lands
 * just after the content has changed. Each test also makes a deliberate tap that must work, so a
 * button that is simply dead fails too.
 */
#include "client/sdk/store/Offer.h"
#include "client/sdk/store/OffersManager.h"
#include "client/session/LocalBackendTest.h"
#include "client/store/cards/ItemStoreCardController.h"
#include "client/store/cards/ItemStoreRefreshCardController.h"
#include "client/store/OfferPopup.h"

namespace {

struct StorePurchasesTest : LocalBackendTest {
  StorePurchasesTest() { LogIn(); }
  StoreDataPtr Fetch(const char* id) {
    StoreDataPtr store;
    Hux::Zentro::Hub::Find<StoreManager>()->GetStoreData(id, [&](const StoreDataPtr& current) { store = current; });
    EXPECT_TRUE(Until([&] { return store != nullptr; }));
    return store;
  }
  static constexpr int kFramesToSeeNews = 40;
};

TEST_F(StorePurchasesTest, DoubleTapPaysForNewGoodsOnce) {
  StoreDataPtr store = Fetch("pvp");
  auto* card = StoreCardBase::CreateCardPrefabInstance(StoreCardBase::Style::Wide, *windows->GetUiRoot());
  auto* controller = card->Owner().Add<ItemStoreRefreshCardController>();
  // Hands itself to the controller again with each new store, so that buy() works more than once.
  const StoreManager::OnStore refill = [&](const StoreDataPtr& restocked) {
    store = restocked;
    controller->Initialize(*card, store, refill);
  };
  controller->Initialize(*card, store, refill);
  const auto buy = [&] {
    const std::int64_t oldGoods = store->uid;
    card->GetCtaButton()->TriggerOnClick();
    // The uid differs only once a new selection of goods has arrived, which makes it the sign of a
    // completed purchase.
    return Until([&] { return store->uid != oldGoods; });
  };
  ASSERT_TRUE(buy());
  // No frame has run since the new goods arrived, so the player cannot have seen them yet.
  card->GetCtaButton()->TriggerOnClick();
  game.RunFrames(kFramesToSeeNews);
  EXPECT_EQ(CallsOf("/store/buyRefresh").size(), 1u) << "the second tap of a double tap must not buy anything";
  EXPECT_TRUE(buy()) << "players who have seen the new goods must be able to replace them";
}

TEST_F(StorePurchasesTest, DescriptionBuysOnlyTheItemThatItShows) {
  const StoreDataPtr store = Fetch("item");
  auto* card = StoreCardBase::CreateCardPrefabInstance(StoreCardBase::Style::Wide, *windows->GetUiRoot());
  auto* controller = card->Owner().Add<ItemStoreCardController>();
  const auto show = [&](std::size_t item) { controller->Initialize(store, item, *card); };
  const auto openDescription = [&] {
    card->GetCtaButton()->TriggerOnClick();
    Settle();
  };
  const auto buyThere = [&] {
    const auto description = windows->Peek(Layer("Modal"));
    // A failed assertion leaves only this lambda, and the test goes on after the call.
    ASSERT_TRUE(description);
    Hux::Util::FindComponentUnder<CTAButton>(description->screenObject, "CTAContainer")->TriggerOnClick();
    Settle();
  };
  show(0);
  openDescription();
  show(1);  // the store has new goods
  buyThere();
  EXPECT_FALSE(windows->Peek(Layer("Modal")));
  show(2);
  openDescription();
  buyThere();
  ASSERT_TRUE(Until([&] { return !CallsOf("/store/buyStoreItem").empty(); }));
  // The first request is for item 2, which also shows that the tap in the outdated description of
  // item 0 sent none.
  EXPECT_EQ(CallsOf("/store/buyStoreItem")[0]["itemId"].Text(), store->items[2].storeItemId);
}

TEST_F(StorePurchasesTest, OfferCannotBeBoughtAtTheMomentItAppears) {
  const auto offer = Hux::Zentro::Hub::Find<Hux::Zentro::OffersManager>()->GetOffer("builders");
  ASSERT_TRUE(offer);
  const auto info = OfferPopup::Open(offer, {});
  ASSERT_TRUE(Until([&] { return IsOpen(info); }));
  auto* button = info->screenObject->GetInChildren<CTAButton>();
  button->TriggerOnClick();
  // Gives an unwanted request the time to arrive, and keeps the offer on screen long enough for
  // the next tap to count.
  game.RunFrames(kFramesToSeeNews);
  EXPECT_TRUE(CallsOf("/offers/accept").empty());
  button->TriggerOnClick();
  EXPECT_TRUE(Until([&] { return !CallsOf("/offers/accept").empty(); }));
}

}  // namespace
