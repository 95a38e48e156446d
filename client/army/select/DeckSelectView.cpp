/*
 * Builds the deck panel: a number or icon, the name, the units, two arrows and an edit button.
 * `Element` turns the selection state into plain properties, and `Render` draws from these. The
 * arrows change nothing here: they dispatch an action, and another deck appears once `Element` is
 * called with the changed state. The edit button runs the caller's action or opens the loadout
 * screen.
 */
#include "client/army/select/DeckSelectView.h"

#include <charconv>

#include "client/army/ArmyUtils.h"
#include "client/army/select/ArmySelectUtils.h"
#include "client/army/units/ArmyLoadoutUI.h"
#include "client/fx/AudioClick.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/kit/PaginationView.h"

using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ElementPtr;

ElementPtr DeckSelectView::Element(const ArmySelect::ArmySelectState& choice, const Hux::Action<>& onEditDeck) {
  if (choice.selectedDeckId.empty()) engine::log::Error("DeckSelectView null selectedDeckId");
  DeckSelectProperties deck;
  // An empty id is logged but still drawn, with the default deck's name standing in for it in the
  // lookup and the label.
  deck.deckName = choice.selectedDeckId.empty() ? ArmyUtils::DefaultArmyId : choice.selectedDeckId;
  // The label is one more than the id: "2" is read as 2 and shown as 3. A name that doesn't start
  // with a number leaves `deckNumber` at 0, so 1 is shown; `from_chars` throws nothing.
  std::from_chars(deck.deckName.data(), deck.deckName.data() + deck.deckName.size(), deck.deckNumber);
  ++deck.deckNumber;
  deck.showPageButtons = choice.deckIds.size() > 1;
  const auto* units = choice.selectedCommanderId.empty()
                          ? nullptr
                          : LocalPlayerUtils::GetDeck(choice.selectedCommanderId, deck.deckName);
  // With no commander, or when the lookup gives null, a default deck is passed, so the unit
  // properties are still built.
  deck.units = ArmySelectUtils::GetUnitGridProps(choice, units ? *units : ArmySelectUtils::Deck());
  deck.commanderId = choice.selectedCommanderId;
  // The editor is opened for a commander, so without one there is nothing to edit.
  deck.showEditDeck = !choice.selectedCommanderId.empty();
  deck.targetInfo = choice.targetInfo;
  deck.onEditDeckClicked = onEditDeck;
  return ViewContext::Element<DeckSelectView>("DeckSelectView", std::move(deck));
}

ElementPtr DeckSelectView::Render() {
  const bool canEdit = props->showEditDeck && NUEUtils::IsNUEIslandComplete();
  const bool hasIcon = !props->deckIcon.empty();
  const bool hasPages = props->showPageButtons;
  auto root = GetComponentRoot();
  auto deck = root->Add(Prefab("DeckSelectWidget", "UI/SharedComponents/ArmySelect/DeckSelectWidget"));
  // Number and icon exclude each other, and both are hidden when there is just one deck to show.
  // Both are bound either way, so the prefab's own content doesn't show through.
  deck->Add(
      Bind("DeckNumber", GOP().SetIsRendering(hasPages && !hasIcon).SetLabelText(std::to_string(props->deckNumber))));
  deck->Add(Bind("DeckIcon", GOP().SetIsRendering(hasPages && hasIcon).SetSpriteName(props->deckIcon)));
  deck->Add(Bind("NameLabel", GOP().SetIsRendering(hasPages || props->showDeckName).SetLabelText(props->deckName)));
  // `action` is generic because the two arrows dispatch different types. The handler copies it,
  // since it runs long after this call has ended.
  const auto addArrow = [&](std::string_view name, PageButtonView::Direction direction, const auto& action) {
    auto container = deck->Add(Bind(std::string(name) + "Container"));
    if (!hasPages) return;
    container->Add(PageButtonView::Element(std::string(name), direction, [action](engine::SceneObject*) {
      AudioClick::Play();
      Dispatcher::Dispatch(action);
    }));
  };
  addArrow("LeftArrow", PageButtonView::Direction::Left, ArmySelect::PrevDeck{});
  addArrow("RightArrow", PageButtonView::Direction::Right, ArmySelect::NextDeck{});
  // The grid moves aside for the edit button: it sits at (65, 26) with the button and at (0, 13)
  // without.
  const engine::Vector3 offset(canEdit ? 65 : 0, canEdit ? 26 : 13, 0);
  deck->Add(Bind("GridContainer"))->Add(UnitGridView::Element("UnitGridView", props->units, offset));
  // The lock goes on the root, beside the deck widget and not inside it.
  if (props->showLocked) addLockedIcon(*root);
  auto editContainer = deck->Add(Bind("EditDeckContainer"));
  if (canEdit) {
    CTAButtonProperties edit;
    edit.label1 = "ID_EDIT_DECK_2_LINE";
    edit.color = CTAButton::StyleColor::Secondary;
    edit.useContainerBounds = true;
    edit.onClick = {this, &DeckSelectView::OnEditDeck};
    editContainer->Add(CTAButtonView::Element("EditDeck", std::move(edit)));
  }
  return root;
}

// Puts a card behind the units, with a lock and an info button that explain why the deck is locked.
void DeckSelectView::addLockedIcon(ReactiveViewLayer::ViewElement& root) const {
  constexpr const char* kIconPrefab = "UI/SharedComponents/GenericIconWidget";
  const auto add = [&root](const char* name, const engine::Vector3& position, float scale) {
    auto iconProperties = GOP().SetLocalPosition(position).SetLocalScale(engine::Vector3(scale));
    return root.Add(Prefab(name, kIconPrefab, std::move(iconProperties)));
  };
  const auto addButton = [&](const char* name, const engine::Vector3& position, float scale, const char* sprite,
                             float alpha) {
    auto icon = add(name, position, scale);
    // Both buttons run the same action, so a press on the lock or on the info sign gives the same
    // explanation.
    icon->Add(Bind("Texture", GOP().SetSpriteName(sprite).SetWidgetAlpha(alpha).SetOnClick(props->onLockClicked)));
    return icon;
  };
  auto background = add("LockedBackground", {0, -9, 0}, 1);
  // Hides the prefab's picture, so that only the card sprite below is seen. That one is sliced,
  // which lets it stretch to 500 by 200 without distorting its corners.
  background->Add(Bind("Texture", GOP().SetActive(false)));
  background->Add(Bind("Background", GOP()
                                         .SetSpriteName("ui_01_cardDisabled_01")
                                         .SetWidgetSize(500, 200)
                                         .SetSpriteType(toolkit::Sprite::Type::Sliced)));
  // With the card centred on its position, its sides are at x = -250 and 250, so both signs sit 25
  // units inside them.
  addButton("LockedIcon", {-225, 0, 0}, 0.4f, "ui_01_icn_stat_lock_01", 0.5f);
  addButton("InfoIcon", {225, 68, 0}, 0.3f, "ui_01_infoNormal_01", 1)->Add(Bind("Background", GOP().SetActive(false)));
}

void DeckSelectView::OnEditDeck() {
  // The caller's action replaces the editor; the two never run together.
  if (props->onEditDeckClicked) return props->onEditDeckClicked();
  ArmyLoadoutUI::Open({}, {}, props->commanderId, props->targetInfo);
}
