/*
 * Shows an item with its count, a text and an optional button in a window. Open hands over an
 * InitInfo, SetupWindow copies it and looks up the buttons, and FillDisplay puts the content in
 * place. A tap on the button closes the window and passes the stored data to the callback.
 */
#include "client/ui/kit/GenericStatDisplayModal.h"

#include "client/core/runtime/Util.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/ui/items/CostItemFactory.h"
#include "engine/core/NotifyAll.h"

REGISTER_CLASS(GenericStatDisplayModal, NoxModal);

Hux::WindowInfoPtr GenericStatDisplayModal::Open(const InitInfo& initInfo) {
  AudioClick::Play();
  return Show<GenericStatDisplayModal>(initInfo);
}

void GenericStatDisplayModal::SetupWindow() {
  NoxModal::SetupWindow();
  const auto initInfo = Window::InitInfo();
  // If there is no init info, or its data has another type, m_initInfo keeps its previous content.
  if (const auto* info = initInfo ? initInfo->data.GetIf<InitInfo>() : nullptr) m_initInfo = *info;
  Button = ButtonIn("CTAContainer");
  Button->SetWidth(620);
  Button->SetOnClickCallback({this, &GenericStatDisplayModal::OnClickButton});
  // The button is shown only if there is a callback to run.
  Button->Owner().SetActive(static_cast<bool>(m_initInfo.cb));
  FightButton = ButtonIn("FightCTAContainer");
  FightButton->Owner().SetName("FightButton");
  // This button and the next one start hidden; FillDisplay fills only the first button.
  FightButton->Owner().SetActive(false);
  HarvestButton = ButtonIn("HarvestCTAContainer");
  HarvestButton->Owner().SetName("HarvestButton");
  HarvestButton->Owner().SetActive(false);
  // Comes last, because it writes to the button found above.
  FillDisplay();
}

// Each container named in SetupWindow must hold a CTAButton, since the result is used directly.
CTAButton* GenericStatDisplayModal::ButtonIn(std::string_view container) {
  return Hux::Util::FindComponentUnder<CTAButton>(&Owner(), container);
}

void GenericStatDisplayModal::FillDisplay() {
  Title->SetText(m_initInfo.title);
  InfoText->SetText(m_initInfo.infoText);
  Button->SetMode(CTAButton::Mode::OneLine);
  // Translates first and converts to capitals afterwards, because the lookup needs the ID
  // unchanged.
  Button->SetState(Hux::Localizer::ToUpper(Hux::Localizer::GetString(m_initInfo.buttonText)), {}, {},
                   CTAButton::Style::Active, CTAButton::StyleColor::Secondary);
  CostButton::InitData item;
  item.number = m_initInfo.count;
  item.labelStyle = CostButton::LabelStyle::YouHave;
  item.resourceType = CostButton::ResourceType::Other;
  item.customSpriteOverride = m_initInfo.iconPath;
  CostButton& card = *CostItemFactory::AddCostItem(ItemContainer->Owner(), item);
  card.SetLabelPivot(toolkit::Pivot::Top);  // shows the label below the picture, in one line
  card.SetLabelPosition({0, -40, 0});
  card.SetLabelScale(0.5f);
  // Takes the width from the info text, so the label follows the layout of the window instead of a
  // fixed number.
  card.SetLabelWidth(InfoText->Width());
  card.Owner().SetActive(true);
}

void GenericStatDisplayModal::OnClickButton() {
  if (GetState() != State::Open) return;  // already tapped
  CloseWindow();
  // Reads m_initInfo after CloseWindow, so this relies on the window object outliving that call.
  engine::NotifyAll("the callback of GenericStatDisplayModal", m_initInfo.cb, m_initInfo.data);
}
