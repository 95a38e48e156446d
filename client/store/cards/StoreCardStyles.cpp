/*
 * Holds what the Large and Small cards do differently from StoreCardBase; the other three styles
 * are just registered. The Large card adds a close button. The Small card has its price in the
 * token row and shows its state by colors, a lock and a grey picture. SetCanPurchase and
 * SetPurchased both write the lock and the backing, so the later call decides how these look.
 */
#include "client/core/runtime/Util.h"
#include "client/core/text/Localizer.h"
#include "client/rules/data/RulesFacade.h"
#include "client/store/cards/StoreCardBase.h"
#include "client/ui/items/CostItemFactory.h"
#include "engine/core/Log.h"
#include "toolkit/input/Listener.h"

REGISTER_CLASS(StoreCardLarge, StoreCardBase);
REGISTER_CLASS(StoreCardMedium, StoreCardBase);
REGISTER_CLASS(StoreCardWide, StoreCardBase);
REGISTER_CLASS(StoreCardSmall, StoreCardBase);
REGISTER_CLASS(StoreCardTall, StoreCardBase);

// ---- Large

void StoreCardLarge::Initialize() {
  StoreCardBase::Initialize();
  // Stays hidden on cards that get no close callback.
  closeButton->SetActive(false);
}

void StoreCardLarge::SetCloseButtonCallback(const Hux::Action<engine::SceneObject*>& cb) {
  closeButton->SetActive(true);
  toolkit::Listener::Get(*closeButton).onClick += cb;
}

// ---- Small

// Sets the color and makes the label opaque. The color alone would keep the transparency from when the item was sold
// out or locked.
static void SetOpaqueColor(toolkit::Label& label, const char* colorId) {
  label.SetColorLookupName(colorId);
  label.SetAlpha(1);
}

void StoreCardSmall::SetCost(std::string_view iconPath, std::string_view firstCount, bool canApplySpend) {
  ShowInTokenRow(iconPath, firstCount);
  m_tokenLabel->SetLabelStyleName("button");
  SetOpaqueColor(*m_tokenLabel, canApplySpend ? StyleGuide::textLightId : StyleGuide::redId);
}
void StoreCardSmall::SetCostString(std::string_view costString) {
  ShowInTokenRow({}, costString);
  m_tokenLabel->SetLabelStyleName("note");
  SetOpaqueColor(*m_tokenLabel, StyleGuide::textLightId);
}

// Locked and purchased cards share the closed look. The callers set the lock icon, which tells the
// two apart.
void StoreCardSmall::ShowAsOpen(bool isOpen) {
  m_background->SetSpriteName(isOpen ? "ui_02_containerBacking_01" : "ui_01_SidebarGrey_01");
  m_landscape->SetShader(isOpen ? nullptr : engine::Shader::Find("HuxG/UI/BlendColoredGreyscale"));
  m_footer->SetColor(isOpen ? StyleGuide::blackAlpha50() : engine::Color(0.4f, 0.4f, 0.4f, 0.5f));
}

void StoreCardSmall::SetCanPurchase(bool canPurchase) {
  if (canPurchase) {
    SetOpaqueColor(*m_title, StyleGuide::textLightId);
  } else {
    m_title->SetColorLookupName(StyleGuide::textLightAlpha70Id);
  }
  m_lockIcon->SetRendering(!canPurchase);
  ShowAsOpen(canPurchase);
}

void StoreCardSmall::SetPurchased(bool purchased) {
  m_lockIcon->SetRendering(false);
  ShowAsOpen(!purchased);
  // The texts of a card that isn't purchased stay as SetCost and SetCanPurchase left them.
  if (!purchased) return;
  SetCostString(Hux::Localizer::ToUpper(Hux::Localizer::GetString("ID_UI_PURCHASED")));
  m_title->SetColorLookupName(StyleGuide::textLightAlpha70Id);
  // Must follow SetCostString, which makes this label opaque.
  m_tokenLabel->SetColorLookupName(StyleGuide::textLightAlpha30Id);
}

void StoreCardSmall::SetReward(const std::string& itemId, std::int32_t count) {
  // For the same item a new count on the label is enough. After an empty id there is no widget, so
  // the next call goes on to LoadCostItem.
  if (m_itemWidget && itemId == m_itemId) return m_itemWidget->SetLabel(count, CostButton::LabelStyle::Reward);
  m_itemId = itemId;
  if (m_itemWidget) Hux::Util::Destroy(&m_itemWidget->Owner());
  LoadCostItem(itemId, count);
}

void StoreCardSmall::LoadCostItem(const std::string& itemId, std::int32_t count) {
  // Cleared first, so that an empty id doesn't leave a reference to the widget that SetReward has
  // just destroyed.
  m_itemWidget = nullptr;
  if (itemId.empty()) return engine::log::Warning("itemId in LoadCostItem is empty or null.");
  const DisplayableGood* good = RulesFacade::Instance().GetDisplayableGoodById(itemId, {});
  const CostButton::InitData data(DisplayableGoodObject{good, count}, CostButton::LabelStyle::Reward);
  m_itemWidget = CostItemFactory::AddCostItem(*itemContainer, data);
}
