// Healing, decks and action points.
#include "client/modes-extra/ave/store/AvEStore.h"

void AvEStore::OnTryToHealCommander(const ArmySelect::TryToHealCommander&) {}
void AvEStore::ShowHealPrompt(const std::string&, const std::string&) {}
void AvEStore::OnHealCommanderComplete(const std::string&) {}
void AvEStore::ShowNoActionPointsModal(std::int32_t, const Hux::Action<>&) {}
void AvEStore::OnEditDeck(const AvE::EditDeck&) {}
void AvEStore::OnReplaceDeckSlot(const AvE::ReplaceDeckSlot&) {}
