/*
 * Opens the item selector over small rule tables, taps its button and checks what reached the data
 * provider. The first cases go through Digging, which records what the popup hands it and whose
 * public fields set its answers. The fixture opens the window, reads the button and runs frames
 * between the steps. Since the popup asks again while it is open, a test can change the price or
 * the selection halfway. The later cases check pack and army providers, the headers and the
 * formatting of values without Digging.
 */
#include <gmock/gmock.h>

#include "client/army/map/ArmyItems.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/DataForTest.h"
#include "client/session/NoxTimeManager.h"
#include "client/ui/items/CostItemFactory.h"
#include "client/ui/items/ItemPackDataISDP.h"
#include "client/ui/items/ItemSelectorCard.h"
#include "client/ui/items/ItemSelectorPopup.h"
#include "client/ui/items/ItemSelectorProgress.h"
#include "client/ui/items/ItemSelectorRemainingShieldTime.h"
#include "client/ui/items/ItemSelectorSingleProgress.h"
#include "client/ui/items/ItemSourceInfo.h"
#include "client/ui/items/PlayerGoodsTest.h"
#include "client/ui/items/TimeISDP.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/window/blockers/BusyBlockerManager.h"
#include "engine/core/LogForTest.h"
#include "engine/core/Text.h"

namespace {

using testing::ElementsAre;
using Names = std::vector<std::string>;

// A data provider for digging a hole, which takes 20 minutes.
struct Digging : TimeISDP {
  Digging() { SetRemainingTime(1200); }

  bool ShouldIncludeItem(const ConsumableConfigData& config) const override { return config.Contains("dig"); }
  // Keeps the address, not a copy, so Listed() shows the vector as it is at that moment and may be
  // called only while the vector exists.
  void OnValidItemsCollected(const std::vector<const Item*>& items) override { listed = &items; }
  // Answers with the fixed index `first`, whatever the cards are, and keeps the cards so that a
  // test can select one or pass them to ItemSelectorUtils.
  std::int32_t GetAutoSelectIndex(const Cards& all) override {
    cards = all;
    return first;
  }
  // With `first` at -1, the popup is not told to select anew after a tap, so a card that the test
  // selected by hand stays in charge.
  bool WantsUpdateOfAutoSelectAfterUseButtonTapped(const Cards&) override { return first >= 0; }
  bool WantsParentClose() override { return RemainingTime() <= 0; }
  bool EnterWaitState() override { return waits; }
  bool IncludeBuyThroughIfBuyable() const override { return canFinish; }
  std::int32_t GetBuyThroughCost() override { return price; }
  void OnBuyThrough() override { done.emplace_back("all"); }
  // Throwing stands for a refused use. The check for room comes before UseInGame, so a refusal
  // leaves the item count alone, and `done` grows only after success. A bought item takes nothing
  // from the inventory and is recorded as, say, "cart bought".
  void OnSelected(const Item& item, bool needsBuy) override {
    auto& inventory = *Hux::Zentro::Hub::Instance()->InventoryManager;
    if (isFull) throw std::runtime_error("there is no room for it");
    if (!needsBuy && !inventory.UseInGame(item.id, 1)) throw std::runtime_error("there is none");
    done.push_back(item.id + (needsBuy ? " bought" : ""));
  }
  void Teardown() override { ++teardowns; }

  Names Listed() const {
    Names names;
    for (const Item* item : *listed) names.push_back(item->id);
    return names;
  }

  const std::vector<const Item*>* listed = nullptr;
  Cards cards;
  std::int32_t first = -1, price = 20;
  bool canFinish = true, waits = false, isFull = false;
  Names done;
  int teardowns = 0;
};

struct ItemSelectorTest : PlayerGoodsTest {
  // The 60 frames matter for more than the price: a tap that comes right after opening is ignored,
  // as DoubleTapThatOpensThePopupUsesNothing shows. The selector must be the top window of its
  // layer, because the result of the cast is dereferenced.
  ItemSelectorPopup& OpenFor(const std::shared_ptr<BasicISDP>& provider) {
    ItemSelectorPopup::Open(provider);
    Settle();
    game.RunFrames(60);  // until the price is visible
    return *dynamic_cast<ItemSelectorPopup*>(windows->Peek(Layer("Popup"))->window.Get());
  }
  // Returns the text of the button, or "nothing" if it is hidden.
  static std::string Offer(const ItemSelectorPopup& popup) {
    // The label reads "Use" for an owned item and otherwise shows the price, so one string tells
    // which of the two the popup offers.
    const auto* button = Hux::Util::FindComponent<CTAButton>(&popup.Owner());
    if (!button->Owner().IsActiveInHierarchy()) return "nothing";
    return Hux::Util::FindComponentUnder<toolkit::Label>(&button->Owner(), "OneLineWithIcon/Label1")->Text();
  }
  void TapButton(const ItemSelectorPopup& popup) {
    TapOn(Hux::Util::FindComponent<CTAButton>(&popup.Owner())->Owner());
    game.RunFrames(60);
  }

  // Each item covers one reason to be listed or left out. Cart and spoon can be bought, so they
  // appear even if none is owned; pinch and scoop appear only when owned. Sieve is buyable but
  // belongs to one faction, and horn has the wrong method. Finish is the item for finishing
  // immediately, named by the global value as well. Log holds a part of what crate holds, while
  // chest adds iron, which crate lacks.
  const DataForTest rules{{"Items.json", R"({
        "cart": {"id": "cart", "type": 5, "faction": "All", "isBuyable": true, "calculatedValue": 15},
        "pinch": {"id": "pinch", "type": 5, "faction": "All"},
        "scoop": {"id": "scoop", "type": 5, "faction": "All"},
        "spoon": {"id": "spoon", "type": 5, "faction": "All", "isBuyable": true, "calculatedValue": 1},
        "sieve": {"id": "sieve", "type": 5, "faction": "Kovant", "isBuyable": true},
        "horn": {"id": "horn", "type": 5, "faction": "All", "isBuyable": true},
        "finish": {"id": "finish", "type": 5, "faction": "All", "attributes": ["buythrough"]},
        "wood": {"id": "wood", "type": 1}, "stone": {"id": "stone", "type": 1}, "iron": {"id": "iron", "type": 1},
        "crate": {"id": "crate", "type": 5, "faction": "All", "isPack": true, "packRedeemers": [
          {"type": "inv", "data": "wood", "quantity": 1000}, {"type": "inv", "data": "stone", "quantity": 5}]},
        "log": {"id": "log", "type": 5, "faction": "All", "isPack": true, "packRedeemers": [
          {"type": "inv", "data": "wood", "quantity": 1000}]},
        "chest": {"id": "chest", "type": 5, "faction": "All", "isPack": true, "packRedeemers": [
          {"type": "inv", "data": "wood", "quantity": 9}, {"type": "inv", "data": "iron", "quantity": 9}]}
      })"},
                          {"Consumables.json", R"({
        "cart": {"id": "cart", "methods": "dig|build", "dataValue": 900},
        "pinch": {"id": "pinch", "methods": "dig", "dataValue": 60},
        "scoop": {"id": "scoop", "methods": "dig", "dataValue": 300},
        "spoon": {"id": "spoon", "methods": "dig", "dataValue": 5},
        "sieve": {"id": "sieve", "methods": "dig", "dataValue": 1},
        "horn": {"id": "horn", "methods": "blow", "dataValue": 1},
        "finish": {"id": "finish"}, "crate": {"id": "crate"}, "log": {"id": "log"}, "chest": {"id": "chest"}
      })"},
                          {"escalating_costs.json", "{}"},
                          {"rush_costs.json", "{}"},
                          {"global_values.json", R"({"ItemSelectorBuyThroughItem": "finish"})"}};
  const std::shared_ptr<Digging> digging = std::make_shared<Digging>();
};

TEST_F(ItemSelectorTest, ListsOwnedOrBuyableItemsByValue) {
  SetItemCount("scoop", 1);
  OpenFor(digging);
  // Finish leads regardless of value; then come spoon with 5, scoop with 300 and cart with 900.
  // Pinch is missing because it is neither owned nor buyable.
  EXPECT_THAT(digging->Listed(), ElementsAre("finish", "spoon", "scoop", "cart"));
  EXPECT_EQ(MenuStore::Instance().GetState()->HeaderTitle, "ID_UI_SELECT_ITEM_TITLE");
  windows->CloseTop(Layer("Popup"));
  Settle();
  EXPECT_EQ(digging->teardowns, 1);

  // The same provider can be opened again after its teardown, and now the list starts with the
  // spoon.
  digging->canFinish = false;
  OpenFor(digging);
  EXPECT_THAT(digging->Listed(), ElementsAre("spoon", "scoop", "cart"));
}

TEST_F(ItemSelectorTest, EachPurposeHasItsOwnWindow) {
  // Burying behaves exactly like Digging and differs only in its type, which must be enough for a
  // second window.
  struct Burying : Digging {};
  const auto burying = std::make_shared<Burying>();
  const ItemSelectorPopup* first = &OpenFor(digging);
  OpenFor(burying);
  ASSERT_TRUE(burying->listed);
  // No teardown yet means that the first window still lives underneath; closing the second one
  // must uncover it.
  EXPECT_EQ(digging->teardowns, 0);
  windows->CloseTop(Layer("Popup"));
  Settle();
  EXPECT_EQ(windows->Peek(Layer("Popup"))->window.Get(), first);
}

TEST_F(ItemSelectorTest, InitialSelectionDependsOnNeededValue) {
  digging->canFinish = false;
  SetItemCount("pinch", 2);
  SetItemCount("scoop", 1);
  SetItemCount("cart", 1);
  // Owning the finishing item must make no difference here: as canFinish is false it gets no card,
  // so index 0 is the spoon.
  SetItemCount("finish", 3);
  OpenFor(digging);  // values: spoon 5 (none owned), pinch 60, scoop 300, cart 900
  struct Case {
    float need;
    int upToNeed, belowNeedOrSmallest;
  };
  // For 30, no owned value is small enough, so the first function gives -1 and the second falls
  // back to the smallest owned item, pinch at 1. For 300, scoop fits exactly: "up to" accepts it
  // and gives 2, while "below" rejects it and gives pinch. At 9999 both take the cart.
  for (const Case& it : {Case{30, -1, 1}, {60, 1, 1}, {200, 1, 1}, {300, 2, 1}, {400, 2, 2}, {9999, 3, 3}}) {
    EXPECT_EQ(ItemSelectorUtils::GetAutoSelectIndex(digging->cards, it.need), it.upToNeed) << it.need;
    EXPECT_EQ(ItemSelectorUtils::GetAutoSelectIndex2(digging->cards, it.need), it.belowNeedOrSmallest) << it.need;
  }
  EXPECT_EQ(ItemSelectorUtils::GetAutoSelectIndexGreatestOwnedValue(digging->cards), 3);
}

TEST_F(ItemSelectorTest, EachTapUsesOneItemUntilNoneIsLeft) {
  SetItemCount("pinch", 2);
  // The cards are finish, spoon, pinch and cart, so index 2 is the pinch.
  digging->first = 2;
  ItemSelectorPopup& popup = OpenFor(digging);
  EXPECT_EQ(Offer(popup), "Use");
  TapButton(popup);
  EXPECT_THAT(digging->done, ElementsAre("pinch"));
  // One pinch skips 60 seconds: 1200 - 60 = 1140. The tolerance of 29 allows for time that passes
  // during the test, yet is too small to hide a missing use (1200) or a double one (1080).
  EXPECT_NEAR(digging->RemainingTime(), 1140, 29);
  EXPECT_THAT(digging->Listed(), ElementsAre("finish", "spoon", "pinch", "cart"));
  TapButton(popup);
  EXPECT_THAT(digging->done, ElementsAre("pinch", "pinch"));
  // With the last pinch used, its card disappears, since it cannot be bought.
  EXPECT_THAT(digging->Listed(), ElementsAre("finish", "spoon", "cart"));
}

TEST_F(ItemSelectorTest, DoubleTapThatOpensThePopupUsesNothing) {
  SetItemCount("pinch", 1);
  digging->first = 2;
  // Opens the popup directly instead of through OpenFor, whose 60 frames would make the tap below
  // count as a deliberate one.
  ItemSelectorPopup::Open(digging);
  Settle();
  TapButton(*dynamic_cast<ItemSelectorPopup*>(windows->Peek(Layer("Popup"))->window.Get()));
  EXPECT_THAT(digging->done, testing::IsEmpty());
}

TEST_F(ItemSelectorTest, RefusedUseCostsNothingAndRefreshesCards) {
  SetItemCount("pinch", 1);
  digging->first = 2;
  ItemSelectorPopup& popup = OpenFor(digging);
  // The card still counts the pinch as owned, so the tap reaches OnSelected, where UseInGame fails
  // and the provider throws. The popup must then keep the time as it was and rebuild the list,
  // which drops the pinch.
  Hux::Zentro::Hub::Instance()->InventoryManager->Override({{"pinch", 0}});  // the popup is not notified
  TapButton(popup);
  EXPECT_THAT(digging->done, testing::IsEmpty());
  EXPECT_NEAR(digging->RemainingTime(), 1200, 29);
  EXPECT_THAT(digging->Listed(), ElementsAre("finish", "spoon", "cart"));
}

TEST_F(ItemSelectorTest, RefusedItemStaysSelected) {
  SetItemCount("pinch", 1);
  ItemSelectorPopup& popup = OpenFor(digging);
  // `first` is -1, so this selection comes from the test alone. If the refusal cleared it, the
  // second tap would have nothing to use.
  digging->cards[2]->SelectCard();
  digging->isFull = true;
  TapButton(popup);
  digging->isFull = false;
  TapButton(popup);
  EXPECT_THAT(digging->done, ElementsAre("pinch"));
}

TEST_F(ItemSelectorTest, EndOfSessionEndsWaiting) {
  SetItemCount("pinch", 2);
  digging->first = 2;
  // Makes the tap start a wait that blocks input. No reply arrives in this test, so the end of the
  // session is what must lift the block.
  digging->waits = true;
  TapButton(OpenFor(digging));
  EXPECT_TRUE(Hux::BusyBlockerManager::Instance().HasFlag(QueltBlockerFlag::BlockingCommunication()));
  Hux::Zentro::Hub::Instance()->EndSession({});
  game.RunFrames(1);
  EXPECT_FALSE(Hux::BusyBlockerManager::Instance().HasAnyFlags());
}

TEST_F(ItemSelectorTest, MissingItemsCanBeBought) {
  // Without any owned items the cards are finish, spoon and cart.
  digging->first = 2;  // the cart
  ItemSelectorPopup& popup = OpenFor(digging);
  EXPECT_EQ(Offer(popup), "15");
  TapButton(popup);
  EXPECT_THAT(digging->done, testing::IsEmpty()) << "without pearls nothing may be bought";
  EXPECT_NEAR(digging->RemainingTime(), 1200, 29);
  // Tapping without enough pearls opens the store in the same layer, above the selector. It has to
  // be closed before the selector's button can be tapped again.
  Settle();
  const auto store = windows->Peek(Layer("Popup"));
  ASSERT_EQ(store->name, "StoreWindow");
  store->window->CloseWindow();
  Settle();
  SetPearls(100);
  TapButton(popup);
  EXPECT_THAT(digging->done, ElementsAre("cart bought"));

  // The cart costs 15, so 14 for finishing everything is the better deal. The tap must open a
  // question and buy nothing until it is answered.
  digging->price = 14;  // finishing immediately now costs less than the cart, so the player is asked
  TapButton(popup);
  EXPECT_THAT(digging->done, ElementsAre("cart bought"));
  // Closes the question without an answer, which must count as no purchase.
  windows->CloseAll(Layer("Modal"));
  Settle();
  popup.SelectCard(0);
  EXPECT_EQ(Offer(popup), "14");
  // Stops the provider from moving the selection back to the cart after the tap.
  digging->first = -1;
  TapButton(popup);
  EXPECT_THAT(digging->done, ElementsAre("cart bought", "all"));

  digging->price = 0;
  // One frame is enough for the new price to show, because the cost of finishing is queried every
  // frame.
  game.RunFrames(1);
  EXPECT_EQ(Offer(popup), "0");
  // Selects the cart on purpose: at a cost of 0 the tap must finish everything instead of spending
  // 15 pearls on it.
  popup.SelectCard(2);
  TapButton(popup);
  EXPECT_THAT(digging->done, ElementsAre("cart bought", "all", "all")) << "free finishing must not buy an item";
}

TEST_F(ItemSelectorTest, AllocatesNothingWhileNothingChanges) {
  SetPearls(100);
  for (const int card : {0, 1}) {  // a price that is queried every frame, and a fixed one
    // Index 0 is finish, whose cost comes from GetBuyThroughCost, and index 1 is the spoon with
    // its configured price of 1.
    digging->first = card;
    OpenFor(digging);
    EXPECT_TRUE(StopsAllocating()) << card;
    windows->CloseTop(Layer("Popup"));
    Settle();
  }
}

TEST_F(ItemSelectorTest, SelectorClosesAtRequiredAmount) {
  SetItemCount("wood", 4000);
  for (const char* pack : {"crate", "log", "chest"}) SetItemCount(pack, 1);
  const Item& crate = *WorldRulesFacade::Instance().GetItemConfig("crate");
  // Plays the use of a pack: the pack is gone and the wood reaches the required 5000, which is the
  // condition for closing.
  const auto packs = std::make_shared<ItemPackDataISDP>(crate, 5000, [](const Item& pack) {
    SetItemCount(pack.id.c_str(), 0);
    SetItemCount("wood", 5000);
  });
  // A pack fits if all its goods also occur in the crate. Log has only wood and passes; chest
  // fails because of its iron, and pinch is no pack at all.
  const auto fits = [&](const char* id) {
    return packs->ShouldIncludeItem(*WorldRulesFacade::Instance().GetConsumableConfigData(id));
  };
  EXPECT_TRUE(fits("crate") && fits("log"));
  EXPECT_FALSE(fits("chest") || fits("pinch")) << "a pack with goods that the crate lacks must not fit";

  ItemSelectorPopup& popup = OpenFor(packs);
  const auto valueOf = [&](const char* bar) {
    return Hux::Util::FindComponent<toolkit::ProgressBar>(&popup.Owner(), bar)->Value();
  };
  // The player has 4000 of 5000 wood, which is 0.8. Crate and log each hold 1000 more, so the
  // preview reaches 1 with either.
  EXPECT_FLOAT_EQ(valueOf("ProgressCurrent"), 0.8f);
  EXPECT_FLOAT_EQ(valueOf("ProgressNext"), 1);
  TapButton(popup);
  Settle();
  EXPECT_FALSE(ItemSelectorPopup::IsOpen()) << "the selector must close once the player has enough";

  const auto none = std::make_shared<ItemPackDataISDP>(crate, 0, nullptr);
  EXPECT_TRUE(none->WantsParentClose()) << "the selector must close when no crate is left";
}

TEST_F(ItemSelectorTest, ClosesIfTheArmyHasAlreadyLeftItsHarvest) {
  const auto continent = WorldManager::PrimaryContinentContext();
  continent->caches().AddOrUpdate(EntityForTest(WorldShared::EntityType::Army, "idle", {5, 5}, 7));
  engine::LogForTest log;
  // "idle" is a known army that is not harvesting, and "gone" is not in the cache at all. Both
  // must close the selector without an exception in the log, although checking harvest items
  // against a null army throws.
  for (const char* eid : {"idle", "gone"}) {
    ItemSelectorPopup::Open(std::make_shared<ArmyLeaveSoloISDP>(eid, continent, ArmyItemISDP::OnArmyItem()));
    Settle();
    EXPECT_TRUE(Until([] { return !ItemSelectorPopup::IsOpen(); })) << eid;
    EXPECT_EQ(log.TakeText(engine::log::Level::Exception), "") << eid;
  }
}

TEST_F(ItemSelectorTest, HeadersHideUnusedParts) {
  const auto isSeen = [](const engine::Component& header, const char* part) {
    return Hux::Util::GetObjectExactMatch(&header.Owner(), part)->IsActiveInHierarchy();
  };
  auto* shield = Show<ItemSelectorRemainingShieldTime>("UI/StackablePopups/ItemSelectorRemainingShieldTime");
  bool isActive = true;
  // The callback fills in every field even when it returns false, so the hidden parts later on
  // follow from the return value and not from empty texts.
  shield->InitUI("", "", "", [&](ItemSelectorRemainingShieldTime::RemainingTime& time) {
    time.MainTime = "8h";
    time.AltTime = time.AltTimeDesc = "Level 5";
    time.ShieldActive = time.ShieldUnavailable = true;
    return isActive;
  });
  game.RunFrames(2);
  EXPECT_TRUE(isSeen(*shield, "Alt") && isSeen(*shield, "OrLabel"));
  EXPECT_EQ(TextOf(shield->Owner(), "Title"), "Protected");
  isActive = false;
  // Triggers the tick by hand, so the header asks the callback again without the test having to
  // wait.
  NoxTimeManager::Instance().OnHuxTick();
  EXPECT_FALSE(isSeen(*shield, "Alt") || isSeen(*shield, "OrLabel"));
  EXPECT_EQ(TextOf(shield->Owner(), "Desc"), "Not active");

  auto* single = Show<ItemSelectorSingleProgress>("UI/StackablePopups/ItemSelectorSingleProgress");
  float end = 0;
  single->InitUI("", "", [&](ItemSelectorSingleProgress::Progress& progress) {
    progress.NextPercent = 0.6f;
    progress.EndPercent = end;
    return true;
  });
  // The bar must have come to rest by then, as the next check compares its value exactly.
  game.RunFrames(40);
  EXPECT_EQ(Hux::Util::FindComponent<toolkit::ProgressBar>(&single->Owner(), "ProgressNext")->Value(), 0.6f);
  EXPECT_FALSE(isSeen(*single, "ProgressEnd"));
  // An end of 0 hides that part of the bar. The callback reads `end` by reference, so RefreshUI
  // picks up 0.3.
  end = 0.3f;
  single->RefreshUI();
  EXPECT_TRUE(isSeen(*single, "ProgressEnd"));
}

TEST_F(ItemSelectorTest, AHeaderCanOfferToFinishAtOnce) {
  auto* header = Show<ItemSelectorProgress>("UI/StackablePopups/ItemSelectorProgress");
  const engine::SceneObject& offer = *Hux::Util::GetObjectExactMatch(&header->Owner(), "Buy");
  int price = 0, finished = 0;
  // Returns false throughout, so the header has no reason to close except a paid finish. `price`
  // is read anew on each call, which lets the test change the offer later.
  const auto onProgress = [&](const engine::Value&, ItemSelectorProgress::Progress& progress) {
    progress.BuyCost = price;
    return false;
  };
  header->InitProgress(
      onProgress, [&] { ++finished; }, /*showBuyThrough=*/true, {},
      Hux::Util::FindComponent<toolkit::ProgressBar>(&header->Owner()));
  game.RunFrames(2);
  // A cost of 0 hides the offer here, unlike in the popup, where it is shown as "0".
  EXPECT_FALSE(offer.IsActive());
  price = 30;
  game.RunFrames(2);
  EXPECT_EQ(TextOf(header->Owner(), "BuyValue"), "30");
  TapOn(offer);
  EXPECT_FALSE(header->WantsWindowClose()) << "without pearls the work must not be finished";
  // Having exactly the price must suffice, and the callback must run once.
  SetPearls(30);
  TapOn(offer);
  EXPECT_TRUE(header->WantsWindowClose());
  EXPECT_EQ(finished, 1);
}

TEST_F(ItemSelectorTest, FormatsValuesAsConfigured) {
  struct Case {
    const char* display;
    float value;
    const char* text;
  };
  // TIME shows the value as a time, 300 as "5m", but falls back to the duration of 3600 seconds,
  // "1h", if the value is 0. Percentages round halves to the even neighbour, so 12.5 gives 12 and
  // 13.5 gives 14.
  for (const Case& it : {Case{"", 0, ""},
                         {"", 2.5f, "2.5"},
                         {"TIME", 300, "5m"},
                         {"TIME", 0, "1h"},
                         {"NONE", 7, ""},
                         {"ID_GENERIC_PERCENT", 12.5f, "12%"},
                         {"ID_GENERIC_PERCENT", 13.5f, "14%"}}) {
    ConsumableConfigData config;
    config.valueDisplay = InternedString(it.display);
    config.dataValue = it.value;
    config.duration = 3600;
    EXPECT_EQ(ItemSelectorCard::GetConsumableValue(config), it.text);
  }
  using Type = ItemSourceInfo::ItemSourceType;
  // A number selects the member at that position, counted from 0, and a leading space is ignored:
  // " 3" is Gather. Names must match in case.
  for (const auto& [text, type] : std::initializer_list<std::pair<const char*, Type>>{
           {"Gacha", Type::Gacha}, {" 3", Type::Gather}, {"gacha", Type::None}, {"77", Type::None}, {"", Type::None}}) {
    EXPECT_EQ(ItemSourceInfo::GetSourceTypeFromString(text), type) << text;
  }
}

TEST_F(ItemSelectorTest, BuyThroughItemShowsOwnedPearls) {
  CostButton::InitData card;
  card.item = WorldRulesFacade::Instance().GetItemConfig("finish");
  card.labelStyle = CostButton::LabelStyle::YouHave;
  const std::string red = StyleGuide::ColorToHex(CostButton::BadColor());
  // The label contains the hex code of the warning colour only if the player has no pearls; 5 is
  // enough to lose it.
  for (const int pearls : {0, 5}) {
    SetPearls(pearls);
    const CostButton* button = CostItemFactory::AddCostItem(*Create("Parent"), card);
    const bool isRed = engine::ContainsText(TextOf(button->Owner(), "CountLabel"), red);
    EXPECT_EQ(isRed, pearls == 0) << pearls;
  }
}

}  // namespace
