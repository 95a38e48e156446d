#include "client/sdk/store/Offer.h"
#include "client/sdk/store/OffersManager.h"
#include "client/session/LocalBackendTest.h"
#include "client/store/cards/ItemStoreRefreshCardController.h"
#include "client/store/OfferPopup.h"

namespace {

struct StorePurchasesTest : LocalBackendTest {
  StorePurchasesTest() { LogIn(); }
  static constexpr int kFramesToSeeNews = 40;
};

TEST_F(StorePurchasesTest, DoubleTapPaysForNewGoodsOnce) {
  StoreDataPtr store;
  auto* stores = Hux::Zentro::Hub::Find<StoreManager>();
  stores->GetStoreData("pvp", [&](const StoreDataPtr& current) { store = current; });
  ASSERT_TRUE(Until([&] { return store != nullptr; }));

  auto* card = StoreCardBase::CreateCardPrefabInstance(StoreCardBase::Style::Wide, *windows->GetUiRoot());
  auto* controller = card->Owner().Add<ItemStoreRefreshCardController>();
  const StoreManager::OnStore refill = [&](const StoreDataPtr& restocked) {
    store = restocked;
    controller->Initialize(*card, store, refill);
  };
  controller->Initialize(*card, store, refill);
  const auto buy = [&] {
    const std::int64_t oldGoods = store->uid;
    card->GetCtaButton()->TriggerOnClick();
    return Until([&] { return store->uid != oldGoods; });
  };
  ASSERT_TRUE(buy());
  card->GetCtaButton()->TriggerOnClick();
  game.RunFrames(kFramesToSeeNews);
  EXPECT_EQ(CallsOf("/store/buyRefresh").size(), 1u) << "the second tap of a double tap must not buy anything";
  EXPECT_TRUE(buy()) << "players who have seen the new goods must be able to replace them";
}

TEST_F(StorePurchasesTest, OfferCannotBeBoughtAtTheMomentItAppears) {
  const auto offer = Hux::Zentro::Hub::Find<Hux::Zentro::OffersManager>()->GetOffer("builders");
  ASSERT_TRUE(offer);
  const auto info = OfferPopup::Open(offer, {});
  ASSERT_TRUE(Until([&] { return IsOpen(info); }));
  auto* button = info->screenObject->GetInChildren<CTAButton>();
  button->TriggerOnClick();
  game.RunFrames(kFramesToSeeNews);
  EXPECT_TRUE(CallsOf("/offers/accept").empty());
  button->TriggerOnClick();
  EXPECT_TRUE(Until([&] { return !CallsOf("/offers/accept").empty(); }));
}

}  // namespace
