/*
 * Tests the windows that explain goods, list them or help the player get missing ones, by opening
 * them in a running scene and comparing the texts of their buttons and labels. The fixture's small
 * rule tables decide the price of each good and the ways to get it, and so the expected strings.
 * Most tests open a window, let `Top` wait until it is ready, and then tap or change the
 * inventory. Loops over cases share one scene, so each round has to undo what would disturb the
 * next.
 */
#include <gmock/gmock.h>

#include "client/economy/AttackShieldActions.h"
#include "client/rules/data/DataForTest.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/items/AttackShieldISDP.h"
#include "client/ui/items/CraftDeficitPopup.h"
#include "client/ui/items/CurrencyWidgets.h"
#include "client/ui/items/InventoryUI.h"
#include "client/ui/items/ItemModal.h"
#include "client/ui/items/ItemSelectorPopup.h"
#include "client/ui/items/PlayerGoodsTest.h"
#include "client/ui/items/RedeemerModal.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/core/Time.h"

namespace {

using ReactiveViewLayer::Dispatcher;
using testing::ElementsAre;
using testing::StartsWith;
using WorldShared::EntityAttributeUtils;

struct GoodsWindowTest : PlayerGoodsTest {
  static CraftDeficitPopup::Spends Cost(std::initializer_list<std::pair<const char*, int>> goods) {
    CraftDeficitPopup::Spends spends;
    for (const auto& [id, count] : goods) {
      spends.push_back({.type = "inv", .data = id, .quantity = count});
    }
    return spends;
  }
  // Waits for the opening animation state to end, so that buttons are read and tapped in a
  // finished window. Call it only when a window is expected; IsNoneOpen checks the opposite.
  Hux::Window& Top() {
    Settle();
    const auto top = windows->Peek(Layer("Modal"));
    EXPECT_TRUE(Until([&] { return top->window->GetState() == Hux::Window::State::Open; }));
    return *top->window;
  }
  bool IsNoneOpen() {
    Settle();
    return !windows->Peek(Layer("Modal"));
  }
  // Returns the texts of all visible buttons, each with the name of its container.
  static std::string Buttons(Hux::Window& window) {
    std::string all;
    for (CTAButton* button : Hux::Util::FindAllComponents<CTAButton>(&window.Owner())) {
      if (!button->Owner().IsActiveInHierarchy()) continue;
      std::string text;  // the button's last label, which may be a price
      for (auto* label : Hux::Util::FindAllComponents<toolkit::Label>(&button->Owner())) {
        if (label->Owner().IsActiveInHierarchy() && !label->Text().empty()) text = label->Text();
      }
      // Each entry ends with a space, also the last one, so expected strings need it too:
      // "10@CTA1ButtonContainer ".
      all += text + "@" + button->Owner().Parent()->Name() + " ";
    }
    return all;
  }
  // Hidden buttons are not skipped here as they are in `Buttons`, so an index need not equal the
  // position in that text.
  void TapButton(Hux::Window& window, std::size_t index = 0) {
    TapOn(Hux::Util::FindAllComponents<CTAButton>(&window.Owner()).at(index)->Owner());
  }

  // The prices in the tests follow from calculatedValue: 4 planks at 2.5 cost 10, and 9 base_wood
  // at 1 cost 9. The relic lacks isBuyable, so it can only come from its pack, and the idol
  // carries "nofind". The dome's dataValue has to rank between the shields of 2 and 12 hours that
  // ShieldTest sets up.
  const DataForTest rules{
      {"Items.json", R"({
        "sc": {"id": "sc"},
        "base_wood": {"id": "base_wood", "type": 1, "rarity": 1, "isBuyable": true, "calculatedValue": 1},
        "plank": {"id": "plank", "type": 2, "rarity": 2, "isBuyable": true, "calculatedValue": 2.5},
        "relic": {"id": "relic", "type": 2}, "idol": {"id": "idol", "type": 2, "attributes": ["nofind"]},
        "planks": {"id": "planks", "type": 5, "isPack": true, "attributes": ["offer_pack_flow"],
                   "packRedeemers": [{"type": "inv", "data": "plank", "quantity": 3}]},
        "woods": {"id": "woods", "type": 5, "isPack": true, "attributes": ["offer_pack_flow"],
                  "packRedeemers": [{"type": "inv", "data": "base_wood", "quantity": 3}]},
        "dome": {"id": "dome", "type": 5, "faction": "All", "isBuyable": true, "calculatedValue": 9},
        "relics": {"id": "relics", "type": 5, "isPack": true, "attributes": ["offer_pack_flow"],
                   "packRedeemers": [{"type": "inv", "data": "relic", "quantity": 3}]}
      })"},
      {"Consumables.json", R"({"planks": {"id": "planks"}, "woods": {"id": "woods"}, "relics": {"id": "relics"},
                               "dome": {"id": "dome", "methods": "attack_shield", "dataValue": 28800}})"},
      {"global_values.json", R"({"MinLvToBeAtkd": 3})"},
      {"DisplayableResources.json", R"({"hc": {"id": "hc"}, "xp": {"id": "xp"}})"},
      {"escalating_costs.json", "{}"},
      {"sacred_sites.json", R"({"CaravanCommanders": {"Tehlani": "trader"}})"},
      {"rush_costs.json", "{}"}};
};

// ---- Missing goods

TEST_F(GoodsWindowTest, OffersButtonForEachWayToGetMissingGoods) {
  // `pack` is a pack that the player owns during the case, or null. `hasRequirements` opens the
  // popup for a building with requirements, which takes away the button to buy even for a plank
  // that is for sale.
  struct Case {
    const char *missing, *pack, *buttons, *title;
    bool hasRequirements = false;
  };
  constexpr const char *kCanBuy = "ID_NOT_ENOUGH_RESOURCES", *kCannotBuy = "ID_MISSING_REQUIREMENTS";
  // The container's name tells how many buttons share the row. Their order is fixed: buy, then
  // find, then open packs.
  const Case cases[] = {
      {"plank", nullptr, "10@CTA1ButtonContainer ", kCanBuy},
      {"base_wood", nullptr, "4@CTA2ButtonContainer_L FIND@CTA2ButtonContainer_R ", kCanBuy},
      {"relic", nullptr, "", kCannotBuy},
      {"sc", nullptr, "FIND@CTA1ButtonContainer ", kCannotBuy},
      {"plank", nullptr, "", kCannotBuy, true},
      {"plank", "planks", "OPEN PACKS@CTA1ButtonContainer ", kCannotBuy, true},
      {"plank", "planks", "10@CTA2ButtonContainer_L OPEN PACKS@CTA2ButtonContainer_R ", kCanBuy},
      {"base_wood", "woods", "4@CTA3ButtonContainer_L FIND@CTA3ButtonContainer_M OPEN PACKS@CTA3ButtonContainer_R ",
       kCanBuy},
      {"relic", "relics", "OPEN PACKS@CTA1ButtonContainer ", kCannotBuy},
  };
  for (const Case& it : cases) {
    if (it.pack) SetItemCount(it.pack, 1);
    if (it.hasRequirements) {
      CraftDeficitPopup::OpenWithBuildingReqs(Cost({{it.missing, 4}}), {}, RequirementsConfig());
    } else {
      CraftDeficitPopup::Open(Cost({{it.missing, 4}}), {}, [] {});
    }
    Hux::Window& popup = Top();
    EXPECT_EQ(Buttons(popup), it.buttons) << it.missing;
    EXPECT_EQ(TextOf(popup.Owner(), "HeadlineLabel"), Hux::Localizer::GetString(it.title)) << it.missing;
    // Takes the pack away again, because a later case with the same good would otherwise offer to
    // open it.
    if (it.pack) SetItemCount(it.pack, 0);
  }
}

TEST_F(GoodsWindowTest, ShowsMissingAmountsUnbuyableGoodsFirst) {
  SetItemCount("plank", 4);
  SetItemCount("base_wood", 9);
  // With 4 of 10 planks in stock, 6 are missing; base_wood is covered by its 9 and must not
  // appear. The sc and the relic cannot be bought, so they precede the plank, and sc comes first
  // although the cost lists it last.
  CraftDeficitPopup::Open(Cost({{"plank", 10}, {"base_wood", 9}, {"relic", 2}, {"sc", 7}}), {}, {});
  std::vector<std::string> missing;
  for (CostButton* good : Hux::Util::FindAllComponents<CostButton>(&Top().Owner())) {
    // A card whose good is no longer missing can stay in the scene as an inactive object, so only
    // active cards count.
    if (!good->Owner().IsActive()) continue;
    missing.push_back(good->m_gotoItem + " " + TextOf(good->Owner(), "CountLabel"));
  }
  EXPECT_THAT(missing, ElementsAre("sc 7", "relic 2", "plank 6"));
}

TEST_F(GoodsWindowTest, MissingGoodsReactToTapsAfterAnotherDialogHasHiddenThem) {
  const engine::time::FixedStep step{1.0f / 240};  // longer frames could delay the other dialog until the intro is over
  CraftDeficitPopup::Open(Cost({{"plank", 4}}), {}, [] {});
  ASSERT_TRUE(Until([] { return CraftDeficitPopup::IsOpen(); }));
  const engine::SceneObject* blocker = CraftDeficitPopup::Instance()->Owner().Find("IntroInputBlocker");
  ASSERT_TRUE(blocker);
  GenericModal::Open({.title = "a"});
  Settle();
  // Without this check the test could pass without covering its case: if the intro were already
  // over, the blocker would be inactive anyway.
  ASSERT_TRUE(blocker->IsActive()) << "the other dialog must appear during the intro";
  windows->CloseTop(Layer("Modal"));
  // The blocker must go away once the popup is on top again, or it would keep swallowing the
  // player's taps.
  EXPECT_TRUE(Until([&] { return !blocker->IsActive(); }));
}

TEST_F(GoodsWindowTest, PaysOnceAndOnlyWithEnoughPearls) {
  int paid = 0;
  const auto pay = [&] {
    ++paid;
    CraftDeficitPopup::Close();
  };
  // Four planks cost 10 pearls, so 9 are one too few, and the tap must lead to the store instead
  // of calling `pay`.
  SetPearls(9);
  CraftDeficitPopup::Open(Cost({{"plank", 4}}), {}, pay);
  Hux::Util::FindComponent<CTAButton>(&Top().Owner())->TriggerOnClick();
  EXPECT_FALSE(CraftDeficitPopup::IsOpen()) << "the popup must close when it leads the player to the store";
  EXPECT_EQ(paid, 0);
  // Removes whatever the visit to the store has opened, so that `Top` finds the new popup below.
  windows->CloseAll(Layer("Modal"));

  CraftDeficitPopup::Open(Cost({{"plank", 4}}), {}, pay);
  auto* button = Hux::Util::FindComponent<CTAButton>(&Top().Owner());
  // The balance changes only after the popup has opened, so the tap must compare the price with
  // the current pearls and not with those at opening.
  SetPearls(10);
  button->TriggerOnClick();
  // `pay` has closed the popup during the first tap; a second tap on the same button must not
  // charge again.
  button->TriggerOnClick();
  EXPECT_EQ(paid, 1);
  EXPECT_TRUE(IsNoneOpen());
}

TEST_F(GoodsWindowTest, GoodsReceivedWhilePopupIsOpenAreNotCharged) {
  std::string found;
  const auto find = [&](CostButton* good) { found = good->m_gotoItem; };
  CraftDeficitPopup::Open(Cost({{"plank", 4}, {"base_wood", 9}}), find, [] {});
  Hux::Window& popup = Top();
  // 4 planks at 2.5 and 9 base_wood at 1 make 19. Once the wood has arrived, only the 10 for the
  // planks may remain.
  EXPECT_THAT(Buttons(popup), StartsWith("19@"));
  CostButton* wood = Hux::Util::FindAllComponents<CostButton>(&popup.Owner()).at(1);
  const auto findWood = wood->itemHintOverlay->OnSwipe;  // a copy, like the one that the window about the wood holds
  SetItemCount("base_wood", 9);
  EXPECT_THAT(Buttons(popup), StartsWith("10@"));
  EXPECT_FALSE(wood->Owner().IsActive());
  // The wood's card is hidden by now, but a window opened from it earlier could still call this
  // copy, which must still report the right good.
  findWood({});
  EXPECT_EQ(found, "base_wood");
}

TEST_F(GoodsWindowTest, CardLeadsToGoodWithoutFindCallback) {
  CraftDeficitPopup::Open(Cost({{"base_wood", 9}}), {}, [] {});
  auto* wood = Hux::Util::FindComponent<CostButton>(&Top().Owner());
  wood->OnAllianceHelpClick(nullptr);
  EXPECT_FALSE(IsNoneOpen());
  // No find callback was given, so the card has to lead the player away itself, and that must
  // close the popup as well as the window about the wood.
  wood->itemHintOverlay->OnSwipe({});
  EXPECT_TRUE(IsNoneOpen());
}

TEST_F(GoodsWindowTest, CloseCallbackRunsOnlyWhenPlayerCloses) {
  int closed = 0;
  const auto open = [&] { CraftDeficitPopup::Open(Cost({{"plank", 4}}), {}, {}, [&] { ++closed; }); };
  open();
  Top();
  // Opening the popup while it is open must replace it: the stack keeps one window, and the
  // replaced one does not count as closed by the player.
  open();
  Top();
  EXPECT_EQ(windows->GetStack(Layer("Modal")).size(), 1u);
  // Closing from code leaves the counter at 0; only the Escape key below raises it to 1.
  CraftDeficitPopup::Close();
  EXPECT_TRUE(IsNoneOpen());
  EXPECT_EQ(closed, 0);
  open();
  Top();
  game.Tap(engine::Key::Escape);
  EXPECT_TRUE(IsNoneOpen());
  EXPECT_EQ(closed, 1);
  EXPECT_FALSE(CraftDeficitPopup::IsOpen());
}

// ---- Explaining goods

TEST_F(GoodsWindowTest, ItemModalOffersWaysToGetMore) {
  const auto good = [](const char* id) { return RulesFacade::Instance().rulesIndexer->displayableGoods.at(id); };
  const auto onFind = [](const engine::Value&) {};
  struct Case {
    const char* name;
    ItemModal::InitInfo info;
    const char* buttons;
  };
  // A find button needs a callback or `handleFind`, and "nofind" or `hideCta` suppresses it. The
  // last case passes a plain number, which the modal cannot show as a good, so it offers only to
  // close.
  const Case cases[] = {
      {"without callback", {.data = good("xp")}, ""},
      {"with callback", {.data = good("xp"), .cb = onFind}, "FIND@CTAContainer "},
      {"can be requested from allies", {.data = good("relic"), .cb = onFind, .requesting = true}, "ASK@CTAContainer "},
      {"cannot be found", {.data = good("idol"), .cb = onFind}, ""},
      {"without buttons", {.data = good("relic"), .cb = onFind, .hideCta = true}, ""},
      {"missing, but in an owned pack", {.data = good("relic"), .requiredAmount = 5}, "OPEN PACKS@CTAContainer "},
      {"missing, but on the map and in an owned pack",
       {.data = good("base_wood"), .requiredAmount = 5, .handleFind = true},
       "FIND@FightCTAContainer OPEN PACKS@HarvestCTAContainer "},
      {"for sale", {.data = good("plank"), .cb = onFind, .costVal = "12"}, "12@CTAContainer "},
      {"unknown kind of data", {.data = 5}, "CLOSE@CTAContainer "},
  };
  // The packs are owned in all cases, yet only those with a `requiredAmount` may offer to open
  // them. The relic that can be requested from allies shows ASK alone.
  SetItemCount("relics", 1);
  SetItemCount("woods", 1);
  for (const Case& it : cases) {
    ItemModal::Open(it.info);
    EXPECT_EQ(Buttons(Top()), it.buttons) << it.name;
    windows->CloseAll(Layer("Modal"));
    Settle();
  }
}

TEST_F(GoodsWindowTest, RawGoodsHaveNoRarityTag) {
  for (const auto& [id, isTagged] : {std::pair{"base_wood", false}, {"plank", true}}) {
    // `data` is a generic value, so the cast selects the pointer type under which the item is
    // handed over.
    ItemModal::Open({.data = static_cast<const DisplayableGood*>(RulesFacade::Instance().GetItemConfig(id))});
    EXPECT_EQ(Hux::Util::FindComponent<toolkit::Widget>(&Top().Owner(), "RarityTag")->IsRendering(), isTagged) << id;
    windows->CloseAll(Layer("Modal"));
    Settle();
  }
}

TEST_F(GoodsWindowTest, MainButtonPassesGoodToCallback) {
  // With `handleFind` the modal stays open after the callback, without it the modal closes. The
  // case that leaves a window behind runs last.
  for (const bool handleFind : {false, true}) {
    const Item* relic = RulesFacade::Instance().GetItemConfig("relic");
    int callCount = 0;
    // Counts a call only if it receives the same relic, so a call with another good would leave
    // the count at 0.
    ItemModal::Open({.data = static_cast<const DisplayableGood*>(relic),
                     .cb = [&](const engine::Value& data) { callCount += data.As<const DisplayableGood*>() == relic; },
                     .handleFind = handleFind});
    TapButton(Top());
    EXPECT_EQ(callCount, 1);
    EXPECT_EQ(IsNoneOpen(), !handleFind);
  }
}

// ---- Shields

struct ShieldTest : GoodsWindowTest {
  // The base gets "clvl" 3, equal to MinLvToBeAtkd in the rules, so it can just be attacked and
  // may raise a shield. The handler is bound to this fixture, so the destructor must remove it
  // before the object is gone.
  ShieldTest() {
    Dispatcher::RegisterHandler(this, &ShieldTest::OnShield);
    AddToBase("clvl", 3);
    WorldManager::PrimaryContinentContext()->caches().AddOrUpdate(base);
  }
  ~ShieldTest() override { Dispatcher::UnregisterHandler(this, &ShieldTest::OnShield); }
  void OnShield(const ActivateAttackShield& action) { raised.push_back(action.eid + " " + action.itemId); }
  // Expiry times are in milliseconds on the continent's clock. With 0 hours the attribute gets no
  // expiry, as for "clvl".
  void AddToBase(std::string_view type, double data, std::int64_t hours = 0) {
    const std::int64_t now = WorldManager::PrimaryContinentContext()->clock().GetTime();
    EntityAttributeUtils::UpdateAttribute(
        *base, {.type = std::string(type), .data = data, .expireTS = hours ? now + hours * 3600'000 : 0});
  }
  void OpenSelector() {
    ItemSelectorPopup::Open(shield);
    Settle();
    game.RunFrames(60);
  }
  bool IsSelectorOpen() {
    Settle();
    return ItemSelectorPopup::IsOpen();
  }

  // Belongs to the local player, and its id "home" is the one that the shield's provider is
  // created with.
  const std::shared_ptr<WorldShared::EntityData> base =
      EntityForTest(WorldShared::EntityType::Base, "home", {3, 3}, LocalPlayerUtils::uid());
  const std::shared_ptr<AttackShieldISDP> shield = std::make_shared<AttackShieldISDP>("home");
  std::vector<std::string> raised;
  const Item& dome = *RulesFacade::Instance().GetItemConfig("dome");
};

TEST_F(ShieldTest, ButtonTellsWhyShieldIsUnavailable) {
  OpenSelector();
  std::string label;
  bool isActive = false;
  const auto updateButton = [&] {
    shield->UpdateDataProvider();
    return shield->WantsButtonState(label, isActive);
  };
  EXPECT_FALSE(updateButton()) << "the button must keep its label while a shield can be raised";
  auto& entities = WorldManager::PrimaryContinentContext()->caches();
  const auto army = EntityForTest(WorldShared::EntityType::Army, "army", {3, 3}, base->uid);
  // The player's army heads for {9, 9}, where a base with another uid stands, and this counts as
  // an attack.
  army->pos.next = {9, 9};
  entities.AddOrUpdate(army);
  entities.AddOrUpdate(EntityForTest(WorldShared::EntityType::Base, "victim", {9, 9}, base->uid + 77));
  ItemSelectorRemainingShieldTime::RemainingTime time;
  // Fills `time`, whose MainTime the expected label is built from, so it must run before each
  // comparison.
  shield->OnRemainingTime(time);
  EXPECT_TRUE(updateButton());
  EXPECT_FALSE(isActive) << "a player who attacks must get no shield";
  EXPECT_EQ(time.MainTimeDesc, "ID_SHIELD_COOLDOWN");
  EXPECT_EQ(label, Hux::Localizer::Substitute("ID_SHIELD_USABLE_IN", "time", time.MainTime));
  EXPECT_TRUE(shield->WantsRefresh());
  AddToBase("shield_cooldown", 1, 2);
  shield->OnRemainingTime(time);
  EXPECT_TRUE(updateButton());
  EXPECT_EQ(label, Hux::Localizer::Substitute("ID_SHIELD_USABLE_IN", "time", time.MainTime));
  // One level below the minimum of 3. The army and the cooldown are still there, so this also
  // checks that being out of reach takes precedence over both.
  AddToBase("clvl", 2);
  shield->OnRemainingTime(time);
  EXPECT_TRUE(updateButton());
  EXPECT_EQ(label, Hux::Localizer::GetString("ID_DISABLED")) << "a player whom nobody can attack must get no shield";
}

TEST_F(ShieldTest, LongerShieldReplacesShorterOneOnConfirmation) {
  OpenSelector();
  // 12 hours outlast the dome, so the window shows no button. With the 2 hours set below, the dome
  // is longer, and confirming must raise it once for "home" and close the selector.
  AddToBase("attack_shield", 1, 12);
  shield->OnSelected(dome, /*needsBuy=*/false);
  EXPECT_EQ(Buttons(Top()), "") << "a shorter shield must not be offered as a replacement";
  windows->CloseAll(Layer("Modal"));
  AddToBase("attack_shield", 1, 2);
  shield->OnSelected(dome, /*needsBuy=*/false);
  TapButton(Top());
  Settle();
  EXPECT_THAT(raised, ElementsAre("home dome"));
  EXPECT_FALSE(IsSelectorOpen());
}

// ---- Lists of goods

TEST_F(GoodsWindowTest, InventoryPanelFollowsInventory) {
  // The planks exist before the panel does and get their card when it is created, while base_wood
  // arrives later and must be added by the change event. That gives the expected order.
  SetItemCount("plank", 3);
  const auto* panel = Show<InventoryUI>("UI/SharedComponents/InventoryPanel");
  const auto cards = [&] {
    std::string all;
    for (auto* card : Hux::Util::FindAllComponents<DisplayableItem>(&panel->Owner())) {
      all += card->id() + TextOf(card->Owner(), "ItemCountText") + " ";
    }
    return all;
  };
  SetItemCount("base_wood", 2);
  EXPECT_EQ(cards(), "plank3 base_wood2 ");
  SetItemCount("plank", 0);
  SetItemCount("base_wood", 1);
  game.RunFrames(1);
  EXPECT_EQ(cards(), "base_wood1 ");
}

TEST_F(GoodsWindowTest, BalanceOfCoinsFollowsInventory) {
  engine::SceneObject* balance = Create("Balance");
  auto* label = balance->Add<toolkit::Label>();
  balance->Add<ResourceLabel>()->CurrencyType = ResourceLabel::eCurrencyType::SC;
  SetItemCount("sc", 700);
  game.RunFrames(1);
  EXPECT_EQ(label->Text(), "700");
  // The test runs no frame of its own after this change, so the label has to follow the
  // inventory's event.
  SetItemCount("sc", 200);
  EXPECT_EQ(label->Text(), "200");
}

TEST_F(GoodsWindowTest, RewardsShowAmountOrOverride) {
  RedeemerObject some{.type = "inv", .data = "plank", .quantity = 5}, other = some;
  // `other` is a copy that still has the quantity 5, so "1-3" shows that the override replaces the
  // amount, which otherwise reads "x5".
  other.context = engine::Json::Table({{"displayOverride", "1-3"}});
  RedeemerModal::Open("Found", "", std::vector{some, other});
  std::string counts;
  for (auto* good : Hux::Util::FindAllComponents<CostButton>(&Top().Owner()))
    counts += TextOf(good->Owner(), "CountLabel") + " ";
  EXPECT_EQ(counts, "x5 1-3 ");
}

}  // namespace
