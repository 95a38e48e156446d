/*
 * Tests the store's cards, from their layout to their prices. The tests of prices and stock make a
 * card from its prefab, add the controller for its kind of goods, initialize it with data written
 * as JSON or structs, and read texts and states back from the scene objects. The tables in the
 * loops pair such input with what must be shown. Cases that depend on time set the clock before
 * Initialize.
 */
#include <tuple>

#include "client/core/data/JSON.h"
#include "client/core/runtime/Time.h"
#include "client/rules/data/DataForTest.h"
#include "client/sdk/store/Offer.h"
#include "client/store/cards/CommanderStoreCard.h"
#include "client/store/cards/CommanderStoreCardController.h"
#include "client/store/cards/ItemStoreCardController.h"
#include "client/store/cards/OfferStoreCardController.h"
#include "client/store/cards/StoreCardSection.h"
#include "client/store/cards/StoreSection.h"
#include "client/store/StoreWidget.h"
#include "client/store/StoreWindow.h"
#include "client/ui/items/CostItemFactory.h"
#include "client/ui/items/PlayerGoodsTest.h"
#include "client/ui/view/Dispatcher.h"

namespace {

using Hux::Zentro::RedeemerItem;
using Style = StoreCardBase::Style;

struct StoreCardsTest : PlayerGoodsTest {
  StoreCardBase* Make(Style style) { return StoreCardBase::CreateCardPrefabInstance(style, *Create("Strip")); }
  // The visible texts of the card's button.
  static std::string ButtonOf(const StoreCardBase& card) {
    // Joined with a bar: a sale gives "[s]150[/s]|100", the slashed price first. The card must
    // have a button.
    std::string said;
    for (const auto* label : Hux::Util::FindAllComponents<toolkit::Label>(&card.GetCtaButton()->Owner())) {
      if (label->IsVisible() && !label->Text().empty()) said += (said.empty() ? "" : "|") + label->Text();
    }
    return said;
  }

  static ChestSale::Chest MakeChest(const char* box) {
    return std::make_shared<Hux::Zentro::GachaBox>(Hux::Zentro::GachaSet(), 0, Hux::JSON::Parse(box));
  }

  const CommanderStoreOfferConfig offer_ = [] {
    CommanderStoreOfferConfig offer;
    offer.spriteName = "ui_icn_gift";
    return offer;
  }();
  const DataForTest rules{
      {"Items.json", R"({"sc": {"id": "sc"}, "wood": {"id": "wood", "type": 1}, "token": {"id": "token"}})"},
      {"DisplayableResources.json", R"({"hc": {"id": "hc", "spriteName": "icn_pearl_01"}})"}};
};

TEST_F(StoreCardsTest, SectionArrangesCardsInColumns) {
  using enum Style;
  struct Case {
    std::vector<Style> cards;
    int width;
    engine::Vector3 last;
  };
  // A Small card is 204 wide: 32 + 204 + 32 = 268 is below the minimum, so the width is 670. In
  // the second case the Wide card's column ends at 488, and two shared columns of 236 lead to 960.
  // In the third case both cards are low, but their styles differ, so each gets its own column and
  // stays in the first row.
  for (const auto& [styles, width, last] :
       {Case{{Small}, 670, {134, -102, 0}}, Case{{Wide, Small, Small, Small, Small}, 960, {826, -322, 0}},
        Case{{Small, Wide}, 724, {480, -102, 0}}, Case{{Large, Tall}, 1164, {975, -212, 0}}}) {
    StoreCardSection* section = StoreCardSection::Create(*Create("Strip"), HUDCurrencyFlags::HC);
    for (const Style style : styles) {
      section->AddCard(StoreCardBase::CreateCardPrefabInstance(style, section->Owner()));
    }
    section->Reposition();
    EXPECT_EQ(section->Width, width);
    EXPECT_EQ(section->Cards().back()->Owner().LocalPosition(), last) << width;
  }
}

TEST_F(StoreCardsTest, CardIsKeptWhileItsItemIsForSale) {
  StoreCardSection* section = StoreCardSection::Create(*Create("Strip"), HUDCurrencyFlags::HC);
  // One round of updating. Setting the ID lets the next round find the card; GetOrAdd keeps the
  // controller that a reused card already has.
  const auto fill = [section](std::vector<std::string> ids) {
    section->BeginUpdate();
    for (const std::string& id : ids) {
      section->ReuseOrCreateCard(id, Style::Wide)->Owner().GetOrAdd<CommanderStoreCardController>().ID = id;
    }
    section->EndUpdate();
    return section->Cards();
  };
  const auto before = fill({"a", "b", "c"});
  const auto after = fill({"c", "d", "a"});
  // The cards of c and a swap places along with their ids. The id b isn't asked for again.
  EXPECT_TRUE(after[0] == before[2] && after[2] == before[0]);
  EXPECT_FALSE(before[1]) << "the card of an item that is no longer for sale must be destroyed";
}

TEST_F(StoreCardsTest, RewardsThatDoNotFitAreCounted) {
  // A Large card has six slots and a Medium card four. With one reward too many the last slot
  // shows the count: 7 rewards on a Large card give 5 pictures and 7 - 5 = 2 for the rest. A Wide
  // card shows neither rewards nor a count.
  for (const auto& [style, rewards, shown, rest] : {std::tuple(Style::Large, 6, 6, ""),
                                                    {Style::Large, 7, 5, "+2"},
                                                    {Style::Medium, 4, 4, ""},
                                                    {Style::Medium, 5, 3, "+2"},
                                                    {Style::Wide, 2, 0, ""}}) {
    StoreCardBase* card = Make(style);
    card->SetRewards({RedeemerItem("inv", "wood", 1)});  // must be replaced by the next rewards
    card->SetRewards(StoreCardBase::Rewards(static_cast<std::size_t>(rewards), RedeemerItem("inv", "wood", 1)));
    // Without this frame the view of the first reward could still be counted.
    game.RunFrames(1);
    EXPECT_EQ(Hux::Util::FindAllComponents<CostButton>(&card->Owner()).size(), shown);
    const auto* overflow = card->Owner().GetInChildren<CostItemOverflow>(engine::Inactive::Included);
    EXPECT_EQ(overflow ? TextOf(overflow->Owner(), "CountLabel") : "", rest);
  }
}

// The caller may set or clear a picture without checking the style first.
TEST_F(StoreCardsTest, SmallCardIgnoresPictures) {
  StoreCardBase* card = Make(Style::Small);
  EXPECT_NO_THROW(card->SetBackgroundS3("https://localhost/offer.png"));
  EXPECT_NO_THROW(card->ClearBackground());
}

TEST_F(StoreCardsTest, SoldOutItemLooksAvailableAgainAfterRestocking) {
  // Exactly the price, so a lack of wood can't affect the price label.
  SetItemCount("wood", 5);
  StoreCardBase* card = Make(Style::Small);
  auto* controller = card->Owner().Add<ItemStoreCardController>();
  // Fills the same card anew and returns the alpha of its title and of its price.
  const auto alphas = [&](int available) {
    const StoreItem item{.storeItemId = "i" + std::to_string(available),
                         .numAvailable = available,
                         .redeemers = {{"inv", "token", 1}},
                         .costs = {{"inv", "wood", 5}}};
    controller->Initialize(std::make_shared<StoreData>(StoreData{.storeId = "pvp", .items = {item}}), 0, *card);
    const auto alphaOf = [&](const char* label) { return card->Owner().Find(label)->Get<toolkit::Label>()->Alpha(); };
    return std::pair(alphaOf("HeaderContainer/Title"), alphaOf("TokenRowAligner/Label1"));
  };
  const auto opaque = std::pair(1.0f, 1.0f);
  EXPECT_EQ(alphas(2), opaque);
  // Pairs compare the titles first; the prices decide if the titles are equal. This step also
  // leaves the faded look that the next one must undo.
  EXPECT_LT(alphas(0), opaque);
  EXPECT_EQ(alphas(3), opaque);
}

TEST_F(StoreCardsTest, ChestShowsPriceOfItsNextDraw) {
  SetPearls(50);
  SetItemCount("sc", 500);
  // The 100 hc of the second chest are more than the player's 50 pearls, yet the button stays
  // enabled. The player has no tokens, so the third chest falls back to its price in hc, while the
  // fourth has no other price and is disabled. The last two depend on the time, 1000: a free draw
  // at 0 is already due, one at 1065 is 65 seconds away. The pattern also accepts a countdown
  // below one minute.
  for (const auto& [box, button, isEnabled] : std::initializer_list<std::tuple<const char*, const char*, bool>>{
           {R"({"name": "soft", "sc": {"cost": 500}})", "Buy", true},
           {R"({"name": "hard", "hc": {"cost": 100}})", "100", true},
           {R"({"name": "tokens", "token": "token", "tokenc": {"cost": 3}, "hc": {"cost": 40}})", "40", true},
           {R"({"name": "only", "token": "token", "tokenc": {"cost": 3}})", "Claim", false},
           {R"({"name": "free", "token": "token", "tokenc": {"cost": 1}, "free": 0})", "Free", true},
           {R"({"name": "waits", "token": "token", "tokenc": {"cost": 1}, "free": 1065})", "0[01]:..", false}}) {
    StoreCardBase* card = Make(Style::Medium);
    Hux::Time::SetNow(1000);  // the clock has moved on since the last case
    card->Owner().Add<CommanderStoreCardController>()->Initialize(offer_, *card, MakeChest(box));
    EXPECT_THAT(ButtonOf(*card), testing::MatchesRegex(button)) << box;
    EXPECT_EQ(card->GetCtaButton()->GetButton()->IsEnabled(), isEnabled) << box;
  }
}

TEST_F(StoreCardsTest, ChestsCanBeShownInAGrid) {
  auto* row = BundleManager::Load("UI/SharedComponents/CommanderStoreCard");
  auto* list = Show<StoreSection>("UI/SharedComponents/StoreSection");
  list->InitSection("Chests", *row, /*wantsRefreshButton=*/false);
  for (int i = 0; i < 5; ++i) {
    auto* card = list->AddItemToGrid()->Get<CommanderStoreCard>();
    card->Initialize(offer_,
                     MakeChest(R"({"name": "tokens", "token": "token", "tokenc": {"cost": 3}, "hc": {"cost": 40}})"));
    EXPECT_EQ(TextOf(card->Owner(), "PurchaseLabel") + " " + TextOf(card->Owner(), "SubBox"), "40 0 / 3 Tokens");
  }
  game.RunFrames(2);
  list->ResizeToFitChildren();
  // Five cards at three to a row make two rows of 88. At two to a row there would be a third row
  // and a different height.
  EXPECT_EQ(list->Owner().Get<toolkit::Widget>()->Height(), 40 + 2 * 88 + 16) << "three cards must stand side by side";
}

TEST_F(StoreCardsTest, OfferShowsItsPriceAndRemainingTime) {
  Hux::Time::SetNow(1000);
  // The clock stands at 1000. In the second case the sale runs until 1060 and the offer until
  // 2000, so the old price is struck through and a timer is shown. An exp of 900 has passed; an
  // exp of 0 means no end, so there is neither a timer nor an expiry. Without a cost the button
  // has no text.
  for (const auto& [offer, button, hasTimer, isOver] :
       std::initializer_list<std::tuple<const char*, const char*, bool, bool>>{
           {R"("item_cost": [{"t": "res", "n": "hc", "q": 150}], "exp": 0)", "150", false, false},
           {R"("item_cost": [{"t": "res", "n": "hc", "q": 150}], "item_sale": [{"t": "res", "n": "hc", "q": 100}],
               "sale_exp": 1060, "exp": 2000)",
            "[s]150[/s]|100", true, false},
           {R"("item_cost": [{"t": "res", "n": "hc", "q": 150}], "exp": 900)", "150", false, true},
           {R"("exp": 0)", "", false, false}}) {
    StoreCardBase* card = Make(Style::Medium);
    const auto record = std::make_shared<Hux::Zentro::Offer>(
        Hux::JSON::Parse(R"({"item_name": "pack", "item_category": "Direct", )" + std::string(offer) + "}"));
    auto* controller = card->Owner().Add<OfferStoreCardController>();
    bool hasExpired = false;
    // Set before Initialize, because an offer that is already over is reported during that call.
    controller->onOfferExpired = [&](const auto&, StoreCardBase*) { hasExpired = true; };
    controller->Initialize(record, *card, /*loadBGByVisiblity=*/true, /*isDailyDeal=*/false);
    EXPECT_EQ(ButtonOf(*card), button) << offer;
    EXPECT_EQ(!TextOf(card->Owner(), "Timer").empty(), hasTimer) << offer;
    EXPECT_EQ(hasExpired, isOver) << offer;
  }
}

TEST_F(StoreCardsTest, OfferShowsHowOftenItCanStillBeBought) {
  // The smaller remainder counts. First it is 3 - 1 = 2 for this activation against 4 - 1 = 3 in
  // total; then 3 - 0 = 3 against 4 - 3 = 1, which also changes the wording.
  for (const auto& [bought, left] : {std::pair(R"("purchaseCount": 1, "totalPurchaseCount": 1)", "2 left"),
                                     {R"("purchaseCount": 0, "totalPurchaseCount": 3)", "Only 1 left"}}) {
    StoreCardBase* card = Make(Style::Medium);
    const auto record = std::make_shared<Hux::Zentro::Offer>(Hux::JSON::Parse(
        R"({"item_name": "pack", "item_category": "Direct", "item_cost": [{"t": "res", "n": "hc", "q": 150}], "exp": 0,
            "maxBuysPerActivation": 3, "maxbuys": 4, )" +
        std::string(bought) + "}"));
    card->Owner().Add<OfferStoreCardController>()->Initialize(record, *card, /*loadBGByVisiblity=*/true,
                                                              /*isDailyDeal=*/false);
    EXPECT_EQ(TextOf(card->Owner(), "PurchasesLeft"), left) << bought;
  }
}

TEST_F(StoreCardsTest, StoreIsDrawnAgainEvenBehindAnotherWindow) {
  using ReactiveViewLayer::Dispatcher;
  AddWindow("Popup", "Page");
  StoreWindow::Open(/*debugMode=*/false, StoreTab::Offers);
  Settle();
  ASSERT_TRUE(StoreWidget::Instance());
  const auto* store = StoreWidget::Instance()->Owner().Get<toolkit::Widget>();
  Dispatcher::Dispatch(SetShopRendering{false});
  EXPECT_FALSE(store->IsRendering());
  Open("Popup", "Page");
  Settle();
  // The popup has made the store inactive, so the next dispatch has to reach it in that state. A
  // store that listened just while active would stay undrawn.
  EXPECT_FALSE(store->Owner().IsActiveInHierarchy());
  Dispatcher::Dispatch(SetShopRendering{true});
  EXPECT_TRUE(store->IsRendering());
}

}  // namespace
