/*
 * Draws one selectable item with its count and turns taps into a selection or a hint. The first
 * tap selects the card through the popup, which clears the other cards; a tap on the selected card
 * explains the item. The popup decides IsEnabled and then calls updateState(), which compares with
 * the state last drawn and changes only what differs. Initialize() comes first, since the other
 * methods use the sprites, the button and the parent that it stores.
 */
#include "client/ui/items/ItemSelectorCard.h"

#include <cmath>
#include <stdexcept>

#include "client/core/runtime/Util.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/region/scene/HomeMapController.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/GameData.h"
#include "client/session/TimeUtils.h"
#include "client/ui/items/CostItemFactory.h"
#include "client/ui/items/ItemHintOverlay.h"
#include "client/ui/items/ItemSelectorPopup.h"
#include "client/ui/items/LocalItemUtils.h"
#include "engine/core/Saturate.h"
#include "toolkit/input/Listener.h"

REGISTER_CLASS(ItemSelectorCard, engine::Component);

using LabelStyle = CostButton::LabelStyle;

void ItemSelectorCard::Initialize(std::int32_t sortIndex, const ::Item& item, ItemSelectorPopup& parent) {
  if (item.type != Item::ItemType::Consumable) {
    throw std::invalid_argument(fmt::format("type {} not handled", ItemTypeExtensions::AsString(item.type)));
  }
  m_item = &item;
  m_sortIndex = sortIndex;
  m_parent = &parent;
  m_consumableConfig = WorldRulesFacade::Instance().GetConsumableConfigData(item.id);
  SelectionIndicator = Hux::Util::FindComponent<toolkit::Sprite>(&Owner(), "SelectionIndicator");
  Background = Hux::Util::FindComponent<toolkit::Sprite>(&Owner(), "Background");
  SelectionIndicator->SetRendering(false);
  toolkit::Listener::Get(Owner()).onClick += {this, &ItemSelectorCard::OnTapped};

  CostButton::InitData data;
  data.item = &item;
  // IsBuyThrough has to be set before Initialize(), as it decides here whether the card gets a
  // count at all.
  if (IsBuyThrough) {
    data.labelStyle = LabelStyle::Custom;
    data.resourceType = CostButton::ResourceType::Currency;
  } else {
    data.labelStyle = LabelStyle::Reward;
    // Remembered as already drawn, so that updateState() below does not set the same label again.
    m_shownCount = LocalItemUtils::GetItemCount(item.id);
    data.number = m_shownCount;
  }
  m_costButton = CostItemFactory::AddCostItem(Owner(), std::move(data), /*useGoTo=*/true);
  m_costButton->Owner().SetLocalScale(engine::Vector3(1.2f));
  m_costButton->Owner().SetLocalPosition({0, 5, 0});
  m_costButton->HintTarget()->Owner().SetActive(false);  // so that the card receives the taps

  m_isShownEnabled = !IsEnabled;  // makes updateState() set the colors
  updateState();
}

bool ItemSelectorCard::updateState() {
  if (m_isShownEnabled != IsEnabled) {
    m_isShownEnabled = IsEnabled;
    if (IsEnabled) {
      m_costButton->SetIconColored();
    } else {
      m_costButton->SetIconGrey();
    }
    Background->SetColor(IsEnabled ? engine::Color(1) : StyleGuide::gray());
  }
  // A buy-through card is compared with its own shown count, so it never receives a count label.
  const std::int32_t count = IsBuyThrough ? m_shownCount : LocalItemUtils::GetItemCount(m_item->id);
  if (m_shownCount != count) {
    m_shownCount = count;
    m_costButton->SetLabel(count, LabelStyle::Reward);
  }
  return true;
}

// ---- Selection

void ItemSelectorCard::OnTapped(engine::SceneObject*) {
  // A disabled card ignores the tap without a sound.
  if (!IsEnabled) return;
  AudioClick::Play();
  if (m_selected) {
    OpenHint();
  } else {
    SelectCard();
  }
}

void ItemSelectorCard::SelectCard() {
  if (m_selected) return;
  // DeselectAll() clears this card as well, so the flag has to be set after it. The popup is
  // notified last, when the new selection is in place.
  m_parent->DeselectAll();
  m_selected = true;
  SelectionIndicator->SetRendering(true);
  m_parent->OnCardSelected();
}

// Also runs for cards that were not selected, hence the check for an overlay.
void ItemSelectorCard::Deselect() {
  m_selected = false;
  SelectionIndicator->SetRendering(false);
  if (itemHintOverlay) ItemHintOverlay::Remove(*Owner().Get<toolkit::Widget>());
  itemHintOverlay = nullptr;
}

// ---- Explaining the item

// Once added, the overlay handles further taps itself.
void ItemSelectorCard::OpenHint() {
  if (itemHintOverlay) return;
  itemHintOverlay = &ItemHintOverlay::Add(*Owner().Get<toolkit::Widget>(), *m_item, /*requiredAmount=*/0);
  itemHintOverlay->OnSwipe = {this, &ItemSelectorCard::FindMore};
  itemHintOverlay->OpenModal();
}

void ItemSelectorCard::FindMore(const engine::Value&) {
  // The destination comes from the cost button, which was created with useGoTo.
  HomeMapController::RegionFindItem(m_costButton->m_gotoItem, m_costButton->m_gotoType);
}

// The config's valueDisplay chooses the format: "NONE" gives no text, an empty one gives the bare
// number unless it is 0, and any value not handled here is used as a localization key.
std::string ItemSelectorCard::GetConsumableValue(const ConsumableConfigData& config) {
  const std::string_view display = config.valueDisplay;
  if (display == "NONE") return {};
  if (display.empty()) return config.dataValue == 0 ? std::string() : fmt::format("{}", config.dataValue);
  // Limits the value to the int32 range before it is formatted as a whole number.
  const auto wholeValue = engine::Saturate<std::int32_t>(config.dataValue);
  // Items without a value show their duration: a dataValue of 0 with a duration of 300 is
  // formatted as 300 seconds, a dataValue of 60 as 60 seconds.
  if (display == "TIME") return TimeUtils::GameFormatSeconds(config.dataValue == 0 ? config.duration : wholeValue);
  if (display == "ID_GENERIC_PERCENT") {
    // 12.5 is shown as 12, and 13.5 as 14.
    return Hux::Localizer::Substitute(display, "number", std::llrint(config.dataValue));  // halves round to even
  }
  return Hux::Localizer::Substitute(display, "number", StyleGuide::FormatInt(wholeValue, /*abbreviate=*/true));
}
