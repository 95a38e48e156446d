/*
 * Fills a fixed set of slot cards from the deck in `m_data` and hands name and default-deck
 * changes back to it. The cards are created once, and each later `Initialize` call swaps the two
 * providers and redraws. Cards beyond the deck's units are deactivated, not destroyed, so a card's
 * index in `m_slots` is also its unit's index in the deck.
 */
#include "client/army/units/ArmyLoadoutContainer.h"

#include <algorithm>
#include <span>

#include "client/army/units/ArmyLoadoutUI.h"
#include "client/army/units/UnitSlotCard.h"
#include "client/core/runtime/Util.h"
#include "client/core/text/Localizer.h"
#include "client/ui/kit/InputPopup.h"
#include "toolkit/input/Listener.h"

REGISTER_CLASS(ArmyLoadoutContainer, engine::Component);

using Hux::Localizer;

void ArmyLoadoutContainer::InternalInit() {
  // Both `OnCreate` and `Initialize` come here, in either order. Without the flag, the second call
  // would add another eight cards.
  if (m_initialized) return;
  m_initialized = true;
  CancelButtonText->SetText(Localizer::ToUpper(Localizer::GetString("ID_CANCEL")));
  PreviewLabel->SetText("ID_CHOOSE_DECK_SLOT");
  for (std::int32_t i = 0; i < ArmyLoadoutUI::kMaxSlots; ++i) {
    engine::SceneObject* slot = engine::SceneObject::Create("CardSlot_" + std::to_string(i), &Grid->Owner());
    slot->SetLayer(Owner().Layer());
    engine::SceneObject* card = Hux::Util::AddChild(slot, UnitSlotCardPrefab);
    card->SetName("UnitSlotCard_" + std::to_string(i));
    m_slots.emplace_back(card->Get<UnitSlotCard>());
    m_slots.back()->Initialize();
  }
  Grid->Reposition();
}

void ArmyLoadoutContainer::Initialize(const std::shared_ptr<BaseArmyDataProvider>& data,
                                      const std::shared_ptr<BasePlayerArmyDataProvider>& playerData,
                                      const TargetInfo& targetInfo) {
  Owner().SetActive(true);
  m_data = data;
  m_playerData = playerData;
  InternalInit();
  EditDeckNameButton->Owner().SetActive(false);
  auto& onClick = toolkit::Listener::Get(DefaultDeckButton->Owner()).onClick;
  // Removed before it is added, because `Initialize` runs again for each deck shown and one tap
  // would otherwise call the handler several times.
  onClick -= {this, &ArmyLoadoutContainer::OnSetDefaultDeck};
  onClick += {this, &ArmyLoadoutContainer::OnSetDefaultDeck};
  RefreshUnitSlots(targetInfo);
  ForceRefresh();
  RefreshDeck();
  DeactivatePlacementMode();
}

std::int32_t ArmyLoadoutContainer::NumSlots() const {
  // A deck of 6 units gives 6, and one of 10 gives 8, the number of cards.
  return m_data ? static_cast<std::int32_t>(std::min(m_data->units().size(), m_slots.size())) : 0;
}

// Ignores whether the cards of occupied slots are active, because a card is hidden while a unit flies into its slot.
bool ArmyLoadoutContainer::IsUpToDate() const {
  const std::vector<std::string> units = m_data ? m_data->units() : std::vector<std::string>();
  // With 6 units, cards 0 to 5 must match the deck by `ItemId`, in order, and cards 6 and 7 must
  // be inactive.
  const auto end = m_slots.begin() + static_cast<std::ptrdiff_t>(std::min(units.size(), m_slots.size()));
  return std::ranges::equal(units, std::span(m_slots.begin(), end), {}, {},
                            [](const auto& card) { return card->ItemId; }) &&
         std::none_of(end, m_slots.end(), [](const auto& card) { return card->Active(); });
}

void ArmyLoadoutContainer::RefreshUnitSlots(const TargetInfo& targetInfo) {
  const std::vector<std::string> units = m_data ? m_data->units() : std::vector<std::string>();
  for (std::size_t i = 0; i < m_slots.size(); ++i) {
    UnitSlotCard& card = *m_slots[i];
    // This also brings back a card that was hidden for a unit in flight.
    card.Owner().SetActive(i < units.size());
    if (i >= units.size()) continue;
    if (units[i].empty()) {
      card.InitializeAsEmpty();
      continue;
    }
    // Reached only for occupied slots, so a null deck can come without player data, but a deck
    // that holds a unit cannot.
    const auto level = m_playerData->GetUnitLevel(units[i], targetInfo);
    card.Initialize(m_playerData->GetUnitIconPath(units[i]), units[i], level.Sum(), level.individualBuff,
                    UnitSlotCard::State::Enabled);
  }
}

// Blanks the name until `RefreshDeck` writes it again, so the two belong together in this order.
void ArmyLoadoutContainer::ForceRefresh() { DeckName->SetText({}); }

void ArmyLoadoutContainer::RefreshDeck() {
  DeckName->SetText(m_data ? m_data->name() : "");
  EditNameIcon->SetRendering(m_data && m_data->CanEditName());
  DefaultDeckCheck->Owner().SetActive(m_data && m_data->isDefault());
}

// ---- Placement mode

void ArmyLoadoutContainer::ActivatePlacementMode(const UnitSlotCard& card) {
  PreviewSlotAligner->Owner().SetActive(true);
  PreviewBorder->SetSpriteName(card.Border->SpriteName());
  PreviewTexture->SetBaseTexturePath(card.IconAlive->baseTexturePath());
  PreviewSlotAligner->Reposition();
  DefaultDeckButton->Owner().SetActive(false);
  CancelButton->Owner().SetActive(true);
}

void ArmyLoadoutContainer::DeactivatePlacementMode() {
  PreviewSlotAligner->Owner().SetActive(false);
  // `Initialize` ends with this method too, so it also sets which buttons are visible at the
  // start.
  DefaultDeckButton->Owner().SetActive(m_showDefaultButton);
  CancelButton->Owner().SetActive(false);
}

// ---- Deck name and default deck

void ArmyLoadoutContainer::OnEditDeckName() {
  if (!m_data || !m_data->CanEditName()) return;
  const std::string name = m_data->name();
  // The stored name can be a text key or plain text; a key is translated so that the player does
  // not edit the key itself.
  InputPopup::Show("ID_SET_DECK_NAME", Localizer::HasString(name) ? Localizer::GetString(name) : name,
                   {this, &ArmyLoadoutContainer::OnNameEntered});
}

void ArmyLoadoutContainer::OnNameEntered(const std::string& name) {
  DeckName->SetText(name);
  m_data->SetName(name);
}

void ArmyLoadoutContainer::OnSetDefaultDeck(engine::SceneObject*) {
  // The default can only be moved to this deck, not taken away: a tap while it is already the
  // default does nothing.
  if (!m_data || m_data->isDefault()) return;
  m_data->SetIsDefault(true);
  DefaultDeckCheck->Owner().SetActive(true);
}
