/*
 * Fills in a healing item card and forwards taps on its button to the callback given to
 * Initialize. Initialize sets the texts, picture and click handler, and one of the InitButton
 * methods then decides what the button shows.
 */
#include "client/army/recovery/HealItemCard.h"

#include "client/core/text/Localizer.h"
#include "toolkit/input/Listener.h"

REGISTER_CLASS(HealItemCard, engine::Component);

void HealItemCard::Initialize(const std::string& itemLabel, const std::string& texturePath, std::int32_t count,
                              const OnClickCard& onClick) {
  m_onClickCard = onClick;
  toolkit::Listener::Get(PrimaryButton->Owner()).onClick = {this, &HealItemCard::OnClicked};
  CardTexture->SetBaseTexturePath(texturePath);
  UpdateLabel(count);
  CardLabel->SetText(itemLabel);
}

void HealItemCard::OnClicked(engine::SceneObject*) {
  // The callback may be empty, and a tap then does nothing.
  if (m_onClickCard) m_onClickCard(&Owner());
}

void HealItemCard::UpdateLabel(std::int32_t count) {
  CardAmountLabel->Owner().SetActive(true);
  // One item is enough for a use, so a count of 0 reads "0/1" in the missing colour.
  CardAmountLabel->SetText(std::to_string(count) + "/1");
  CardAmountLabel->SetColor(ColorOf(count >= 1));
}

void HealItemCard::InitButtonAsUse(std::int32_t count) {
  ButtonIcon->Owner().SetActive(false);
  ButtonLabel->SetText(Hux::Localizer::GetString("ID_USE"));
  ButtonLabel->SetColor(ColorOf(count >= 1));
}

void HealItemCard::InitButtonAsBuyout(std::int32_t cost, bool canCover) {
  ButtonIcon->Owner().SetActive(true);
  ButtonLabel->SetText(std::to_string(cost));
  ButtonLabel->SetColor(ColorOf(canCover));
}

// Call this after Initialize, which would overwrite the label and show the amount again.
void HealItemCard::InitButtonAsRevive(std::int32_t cost, bool canCover) {
  InitButtonAsBuyout(cost, canCover);
  CardLabel->SetText(Hux::Localizer::GetString("ID_BUTTON_REVIVE"));
  CardAmountLabel->Owner().SetActive(false);
}
