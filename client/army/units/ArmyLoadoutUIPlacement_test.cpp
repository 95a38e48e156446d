/*
 * Drives the loadout window with simulated taps and checks the deck's data, the visible list and
 * the screens that open. FixedDecks supplies one FixedDeck and six units, and the tests change its
 * fields to lock the deck, hide it or make it refuse a unit. PlacementTest::Open has to come
 * first, because it finds the objects that the other helpers use. Since animations take time, the
 * helpers run some frames before they tap.
 */
#include "client/army/units/ArmyLoadoutUI.h"
#include "client/army/units/UnitEditorTest.h"
#include "client/ui/kit/GenericContextMenu.h"

namespace {

using enum UnitSlotInfo::State;
using Units = std::vector<std::string>;

// A deck of six slots. The first one accepts no unit.
struct FixedDeck : BaseArmyDataProvider {
  bool CanEditName() const override { return false; }
  std::string name() const override { return "0"; }
  void SetName(const std::string&) override {}
  bool isDefault() const override { return true; }
  void SetIsDefault(bool) override {}
  Units units() const override { return slots; }
  bool ReplaceSlot(std::int32_t index, const std::string& itemId) override {
    if (!refuses) slots[index] = itemId;
    return !refuses;
  }
  // The upper bound matters because the window asks about each of its kMaxSlots slots, more than
  // this deck has.
  bool CanReplaceSlot(std::int32_t index, const std::string&) const override {
    return index > 0 && index < std::ssize(slots);
  }

  // Slot 2 is empty, and ant, bee and cat are missing, so those three appear in the list at first.
  Units slots{"elk", "fox", "", "dog", "dog", "dog"};
  // Affects ReplaceSlot but not CanReplaceSlot. A slot can thus be offered as valid and still
  // refuse the unit.
  bool refuses = false;
};

struct FixedDecks : BasePlayerArmyDataProvider {
  std::string Title() const override { return "Deck"; }
  bool ShowDeckTabs() const override { return true; }
  bool IsLocked() const override { return isLocked; }
  bool ShowArmy() const override { return showsArmy; }
  std::int32_t GetArmyPower(std::int32_t, const TargetInfo&) const override { return 5; }
  std::int32_t GetArmyCount() const override { return 1; }
  std::shared_ptr<BaseArmyDataProvider> GetArmyDataAtIndex(std::int32_t) const override { return deck; }
  std::int32_t GetDefaultArmyIndex() const override { return 0; }
  UnitLevel GetUnitLevel(const std::string&, const TargetInfo&) const override { return {2}; }
  void ActivateUnitInfo(const std::string& unitId, std::int32_t, std::int32_t) override { openedUnit = unitId; }
  std::vector<UnitSlotInfo> GetUnitList() const override { return all; }

  std::vector<UnitSlotInfo> all = {{"ant", Enabled}, {"bee", Enabled}, {"cat", Enabled},
                                   {"dog", Enabled}, {"elk", Enabled}, {"fox", Enabled}};
  std::shared_ptr<FixedDeck> deck = std::make_shared<FixedDeck>();
  bool isLocked = false, showsArmy = true;
  // Stays empty until ActivateUnitInfo is called, which lets a test also check that nothing was
  // opened.
  std::string openedUnit;  // unit whose details the player has opened
};

struct PlacementTest : UnitEditorTest {
  void Open() {
    const auto info = ArmyLoadoutUI::Open({}, decks);
    Settle();
    window = &info->window->Owner();
    const engine::SceneObject* scrollView = window->Find("UnitGridPanel/UnitGridScrollView");
    list = scrollView->Find("UnitGrid");
    deck = scrollView->Find("ContentContainer/ArmyDeck");
  }
  // Returns the units that are visible in the list.
  std::string Listed() const {
    std::string all;
    for (const auto& card : list->Children()) {
      if (card->IsActive()) all += (all.empty() ? "" : " ") + card->Get<UnitSlotCard>()->ItemId;
    }
    return all;
  }
  // Skips inactive cards, since surplus ones stay in the grid with their old ItemId. Throws if the
  // unit is not listed, so the failure names it.
  const engine::SceneObject& CardOf(const std::string& unit) const {
    for (const auto& card : list->Children()) {
      if (card->IsActive() && card->Get<UnitSlotCard>()->ItemId == unit) return *card;
    }
    throw std::runtime_error("the list lacks " + unit);
  }
  void ScrollToList() {
    auto* view = window->Find("UnitGridPanel/UnitGridScrollView")->Get<toolkit::ScrollView>();
    // MoveRelative adds to the current position; the reset makes the result the same wherever the
    // view was.
    view->ResetPosition();
    view->MoveRelative({-900, 0});
  }
  // Returns the parent that marks the slot's position. The unit's card is its first child and may
  // be hidden during a replacement, while the parent can still be tapped.
  engine::SceneObject& Slot(int index) const {
    return *Hux::Util::GetObjectExactMatch(deck, "CardSlot_" + std::to_string(index));
  }
  void TapSlot(int index) {
    game.RunFrames(60);  // wait until the deck has scrolled into view
    TapOn(Slot(index));
  }
  // The tests rely on this being null while the menu is hidden, although the menu object exists
  // from the start.
  GenericContextMenu* Menu() const { return window->GetInChildren<GenericContextMenu>(); }
  // The index follows the order in which the menu's buttons are set up: 0 opens the details, 1
  // assigns the unit.
  void TapMenu(std::size_t index) {
    game.RunFrames(20);
    std::vector<GenericContextMenuButton*> buttons;
    Menu()->Owner().GetAllInChildren(buttons);
    TapOn(buttons.at(index)->Owner());
  }
  // Leaves the window waiting for a slot, unless the deck is locked.
  void Assign(const std::string& unit) {
    ScrollToList();
    TapOn(CardOf(unit));
    TapMenu(1);
  }

  const std::shared_ptr<FixedDecks> decks = std::make_shared<FixedDecks>();
  engine::SceneObject *window = nullptr, *list = nullptr, *deck = nullptr;
};

TEST_F(PlacementTest, ListShowsUnitsMissingFromDeckAndReusesCards) {
  Open();
  EXPECT_EQ(Listed(), "cat ant bee");
  const auto count = list->ChildCount();
  ScrollToList();
  TapOn(*Hux::Util::GetObjectExactMatch(window, "FilterButton"));
  // The first tap keeps the units with the attribute "Ground", the second those with "Air".
  EXPECT_EQ(Listed(), "cat ant");
  TapOn(*Hux::Util::GetObjectExactMatch(window, "FilterButton"));
  EXPECT_EQ(Listed(), "bee");
  // Filtering hides cards and later fills them again, so the grid must not grow.
  EXPECT_EQ(list->ChildCount(), count);
}

TEST_F(PlacementTest, PlacesMenuUnitEvenIfAnotherCardIsPressedLater) {
  Open();
  ScrollToList();
  TapOn(CardOf("ant"));
  ASSERT_TRUE(Menu());
  const auto* eye = windows->GetUiRoot()->Get<engine::Camera>();
  const engine::Vector2 other(eye->WorldToScreen(CardOf("cat").Position()));
  // The short drag presses cat's card while ant's menu is open. That must change just the pressed
  // card, not the unit to be placed.
  game.Drag(other, other - engine::Vector2(40, 0));
  TapMenu(1);
  TapSlot(0);  // accepts no unit, so the placement goes on
  TapSlot(1);
  // The deck changes with the tap, before the animation ends.
  EXPECT_EQ(decks->deck->slots, (Units{"elk", "ant", "", "dog", "dog", "dog"}));
  EXPECT_FALSE(Slot(1).Child(0)->IsActive());  // the unit is still on its way
  // The replaced fox is back in the list, and ant has left it.
  EXPECT_EQ(Listed(), "cat fox bee");
  // Long enough for the flight of 0.25 seconds to end and the slot's card to return.
  game.RunFrames(40);
  EXPECT_TRUE(Slot(1).Child(0)->IsActive());
  EXPECT_EQ(Slot(1).Child(0)->Get<UnitSlotCard>()->GetData().ItemId, "ant");

  Assign("bee");
  TapSlot(2);
  EXPECT_TRUE(Slot(2).Child(0)->IsActive());  // the card of an empty slot must stay visible
  EXPECT_EQ(decks->deck->slots, (Units{"elk", "ant", "bee", "dog", "dog", "dog"}));
}

TEST_F(PlacementTest, RefusedPlacementChangesNothing) {
  Open();
  // Slot 1 still counts as valid, so the refusal comes from ReplaceSlot, after the tap.
  decks->deck->refuses = true;
  Assign("ant");
  TapSlot(1);
  EXPECT_EQ(Slot(1).Child(0)->Get<UnitSlotCard>()->ItemId, "fox");
  EXPECT_EQ(Listed(), "cat ant bee");
  // The deck would accept ant now, so a placement that was still running would change slot 1
  // instead of opening fox.
  decks->deck->refuses = false;
  TapSlot(1);  // the placement is over, so this opens the unit's details
  EXPECT_EQ(decks->openedUnit, "fox");
  decks->openedUnit = "";
  TapSlot(2);
  TapSlot(7);
  EXPECT_EQ(decks->openedUnit, "");  // slot 2 is empty, and the deck has no slot 7
}

TEST_F(PlacementTest, LockedDeckCannotBeChanged) {
  decks->isLocked = true;
  Open();
  Assign("ant");
  Settle();
  ASSERT_TRUE(windows->Peek(Layer("Modal")));
  EXPECT_EQ(windows->Peek(Layer("Modal"))->name, "GenericModal");
  // The locked deck is reported before the menu would be closed, so the menu stays open behind the
  // modal.
  EXPECT_TRUE(Menu());
}

TEST_F(PlacementTest, TapOpensUnitDetailsIfThereIsNoDeck) {
  decks->showsArmy = false;
  Open();
  // With no deck to leave units out, the list holds all six.
  EXPECT_EQ(Listed(), "dog cat ant elk fox bee");
  TapOn(CardOf("ant"));
  EXPECT_EQ(decks->openedUnit, "ant");
  EXPECT_FALSE(Menu());
}

TEST_F(PlacementTest, OnlyFirstPressShowsUnlockableUnits) {
  // This is fox, which is in the deck: the search for unlockable units covers the provider's whole
  // list, not just the cards shown.
  decks->all.back().state = PendingUnlock;
  Open();
  ArmyLoadoutUI::Instance()->InitOverlayCollider();
  TapOn(*window);
  Settle();
  const auto modal = windows->Peek(Layer("Modal"));
  ASSERT_TRUE(modal);
  EXPECT_EQ(modal->name, "GachaModal");
  modal->window->CloseWindow();
  Settle();
  // The first press switched the overlay's collider off, so this one must not open the modal
  // again.
  TapOn(*window);
  Settle();
  EXPECT_FALSE(windows->Peek(Layer("Modal")));
}

}  // namespace
