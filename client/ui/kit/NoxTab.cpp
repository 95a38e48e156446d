/*
 * Lays out one tab and switches it between its selected and unselected look. The tab holds
 * separate labels and backgrounds for the two states, and a second pair of labels for the mode
 * with an icon; SelectedLabel and UnselectedLabel pick the pair that fits the mode. Selecting only
 * changes which of them are rendered. Initialize leaves both states hidden, so a call of
 * SetSelected has to follow before the tab shows its text and background.
 */
#include "client/ui/kit/NoxTab.h"

#include <cmath>

#include "client/ui/kit/StyleGuide.h"

REGISTER_CLASS(NoxTab, engine::Component);

bool NoxTab::HasIcon() const { return m_info->tabMode == Mode::OneLineWithIcon; }

// The order matters. HasIcon reads m_info, so that is stored first. SetText comes after
// SetDimensions and SetFontSize because it compares the printed text with m_width and may narrow a
// label that SetDimensions has just set to full width.
void NoxTab::Initialize(const TabInfo& info, int wid, int hei, int fontSize, Style style) {
  m_info = std::make_shared<const TabInfo>(info);
  m_isVisible = true;
  SetMode(wid);
  SetStyle(style);
  SetDimensions(wid, hei);
  SetFontSize(fontSize);
  DropShadow->Owner().SetLocalPosition(DropShadowOffset);
  SetText(info.title);
}

void NoxTab::SetMode(int wid) {
  const bool hasIcon = HasIcon();
  OneLine->SetRendering(!hasIcon);
  OneLineWithIcon->SetRendering(hasIcon);
  OneLineIcon->SetRendering(hasIcon);
  if (hasIcon) {
    OneLineIcon->SetSpriteName(m_info->spriteName);
    // Positions count from the center of the tab. With an icon 20 wide in a tab 120 wide, x is -50
    // + 8 = -42, which puts the icon's left edge at -52, 8 inside the tab's edge at -60.
    OneLineIcon->Owner().SetLocalPosition({(OneLineIcon->Width() - wid) / 2 + IconMargin, 0, 0});
  }
  for (const auto& back : {TabUnselected, TabSelected}) {
    back->Owner().SetActive(true);
    back->SetRendering(false);
  }
  SelectedLabel().SetRendering(false);
  UnselectedLabel().SetRendering(false);
  HideBadge();
}

void NoxTab::SetText(const std::string& str) {
  constexpr int kJewel = 24;  // width of the notification badge, for which long texts make room
  for (toolkit::Label* label : {&SelectedLabel(), &UnselectedLabel()}) {
    label->SetText(str);
    // In a tab 120 wide, a text wider than 72 is in the way. Its label then shrinks from 116 to 92
    // and moves 12 to the left, so its left edge stays at -58 and the 24 at the right become free.
    const bool isInTheWay =
        m_info->notificationJewel && label->PrintedSize().x > static_cast<float>(m_width - 2 * kJewel);
    // Labels beside an icon keep the size and position from SetDimensions.
    if (!isInTheWay || HasIcon()) continue;
    label->SetWidth(m_width - LabelBuffer - kJewel);
    label->Owner().SetLocalPosition({-kJewel / 2, 0, 0});
  }
}

void NoxTab::SetFontSize(int size) {
  for (toolkit::Label* label : {&SelectedLabel(), &UnselectedLabel()}) {
    label->Start();  // otherwise the label would later take the size of its style
    label->SetFontSize(size);
  }
}

void NoxTab::SetStyle(Style style) {
  m_style = style;
  const bool isBar = style == Style::HorizontalBar;
  SelectedLabel().SetColorLookupName(isBar ? StyleGuide::tabTextSelected : StyleGuide::textDarkAlpha70Id);
  UnselectedLabel().SetColorLookupName(isBar ? StyleGuide::tabTextUnselected : StyleGuide::textLightAlpha70Id);
  TabSelected->SetSpriteName(isBar ? "ui_02_tabSelected_01" : "ui_01_tabPressed_01");
  TabUnselected->SetSpriteName(isBar ? "blank" : "ui_01_tabNormal_01");
  DropShadow->SetRendering(!isBar);
  DividerLeft->SetRendering(isBar);
  DividerRight->SetRendering(isBar);
}

// Reads m_style for the flare, so call it again after a change of style.
void NoxTab::SetSelected(bool selected) {
  TabSelected->SetRendering(selected);
  TabUnselected->SetRendering(!selected);
  Flare->SetRendering(selected && m_style == Style::HorizontalBar);
  SelectedLabel().SetRendering(selected);
  UnselectedLabel().SetRendering(!selected);
}

void NoxTab::SetDimensions(int wid, int hei) {
  // The minimum also keeps the inner sizes below positive, at 36 or more.
  m_width = std::max(wid, MinSize);
  m_height = std::max(hei, MinSize);
  Container->SetDimensions(m_width, m_height);
  const int innerWidth = m_width - LabelBuffer, innerHeight = m_height - LabelBuffer;
  for (const auto& inner : {OneLine, OneLineWithIcon}) inner->SetDimensions(innerWidth, innerHeight);
  for (const auto& label : {LabelSelected, LabelUnselected}) label->SetDimensions(innerWidth, innerHeight);
  const int iconRoom = OneLineIcon->Width() + IconMargin;  // width that the icon takes up at the left
  for (const auto& label : {LabelSelectedWithIcon, LabelUnselectedWithIcon}) {
    // For a tab 120 wide with an icon 20 wide, iconRoom is 28 and the label gets 116 - 28 - 8 =
    // 80, centered at x = 14. At the minimum width of 40 the same sum gives 0, which the lower
    // limit raises to 1.
    label->SetDimensions(std::max(innerWidth - iconRoom - IconMargin, 1), innerHeight);
    label->Owner().SetLocalPosition({iconRoom / 2, 0, 0});
  }
  for (const auto& back : {TabUnselected, TabSelected, DropShadow}) back->SetDimensions(m_width, m_height);
  const int halfWidth = m_width / 2, halfHeight = m_height / 2;
  const int dividerHeight = static_cast<int>(static_cast<float>(m_height) * 0.66f);
  DividerLeft->SetHeight(dividerHeight);
  DividerRight->SetHeight(dividerHeight);
  DividerLeft->Owner().SetLocalPosition({-halfWidth, 0, 0});
  DividerRight->Owner().SetLocalPosition({halfWidth, 0, 0});
  Flare->SetWidth(m_width);
  Flare->Owner().SetLocalPosition({0, -halfHeight, 0});
  Badge->Owner().SetLocalPosition({static_cast<float>(halfWidth) - 11.2f, static_cast<float>(halfHeight) - 11.9f, 0});
  UpdateBanner();
}

void NoxTab::UpdateBanner() {
  for (std::size_t i = 0; i < Banners.size(); ++i) {
    // Banners has no entry for None, so entry i belongs to style i + 1: FirstTimeReward (1) shows
    // entry 0, and None (0) matches no entry and hides them all.
    Banners[i]->SetRendering(static_cast<std::size_t>(m_info->bannerStyle) == i + 1);
    Banners[i]->Owner().SetLocalPosition({-m_width / 2 - 8, m_height / 2 + 10, 0});
  }
}

// Each tab of a bar draws the divider at its right, and only the first one also draws its left, so
// that neighbors don't both draw the line between them.
void NoxTab::UpdateDividerVis(bool isFirst) {
  if (m_style != Style::HorizontalBar) return;
  DividerRight->SetRendering(true);
  DividerLeft->SetRendering(isFirst);
}
