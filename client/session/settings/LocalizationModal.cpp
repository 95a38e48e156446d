/*
 * Lets a developer page through sample texts, with one label per font showing the same text.
 * SetupWindow creates the labels and the two buttons, and m_locIndex then selects the page: -1 is
 * the menu, other values index the languages. Both tap handlers only move or reset that index and
 * let ShowPage redraw everything.
 */
#include "client/session/settings/LocalizationModal.h"

#include "client/core/runtime/Util.h"
#include "client/core/text/Localizer.h"
#include "client/ui/kit/StyleGuide.h"
#include "engine/assets/Resources.h"
#include "engine/core/Text.h"
#include "engine/gui/DevMenu.h"

REGISTER_CLASS(LocalizationModal, NoxModal);

using Hux::Localizer;

void LocalizationModal::Open(std::vector<std::string> languages, Fonts fonts) {
  Show<LocalizationModal>(InitInfo{std::move(languages), std::move(fonts)});
}

void LocalizationModal::SetupWindow() {
  m_info = InitData<InitInfo>();
  for (const auto& font : m_info.fontTests) {
    auto* label = Hux::Util::AddChild(FontsGrid.Get(), TextPrefab)->Get<toolkit::Label>();
    label->SetCustomFont(engine::Ref<toolkit::LabelCustomFont>(font.Get()));
    m_fontLabels.emplace_back(label);
  }
  // Labels and buttons must exist before ShowPage, which writes to all of them and replaces these
  // first captions.
  leftButton = AddButton(*CtaGrid, {"Close", {}, {}}, {this, &LocalizationModal::OnLeftTapped});
  rightButton = AddButton(*CtaGrid, {"Start", {}, {}}, {this, &LocalizationModal::OnRightTapped});
  CtaGrid->Reposition();
  ShowPage();
  NoxModal::SetupWindow();
}

void LocalizationModal::OnLeftTapped() {
  if (m_locIndex < 0) return CloseWindow();
  --m_locIndex;
  ShowPage();
}

void LocalizationModal::OnRightTapped() {
  const int count = static_cast<int>(m_info.localizationTests.size());
  // Steps past the last language back to the menu. With two languages the index runs -1, 0, 1, -1;
  // with an empty list it stays at -1.
  m_locIndex = m_locIndex + 1 < count ? m_locIndex + 1 : -1;
  ShowPage();
}

void LocalizationModal::ShowPage() {
  using enum CTAButton::StyleColor;
  const bool isMenu = m_locIndex < 0;
  const std::string code = isMenu ? "" : engine::ToUpper(m_info.localizationTests[m_locIndex]);
  // A language with a HEAD string shows its head and body under the plain code, such as EN.
  // Otherwise the UNICODE string is used and the title says so, as in UNICODE_JA.
  const bool hasHead = Localizer::HasString("ID_FONT_TEST_HEAD_" + code);
  const std::string text = hasHead ? Localizer::GetString("ID_FONT_TEST_HEAD_" + code) + "\n" +
                                         Localizer::GetString("ID_FONT_TEST_BODY_" + code)
                           : isMenu ? ""
                                    : Localizer::GetString("ID_FONT_TEST_UNICODE_" + code);
  Title->SetText(isMenu ? "Localization" : hasHead ? code : "UNICODE_" + code);
  for (std::size_t i = 0; i < m_fontLabels.size(); ++i) {
    m_fontLabels[i]->SetText(isMenu ? "" : m_info.fontTests[i]->ObjectName() + ":\n\n" + text);
  }
  leftButton->SetState(isMenu ? "Close" : "Back", {}, {}, CTAButton::Style::Active, isMenu ? Secondary : Primary);
  rightButton->SetState(isMenu ? "Start" : "Next", {}, {}, CTAButton::Style::Active, Primary);
  FontsScrollView->ResetPosition();
}

static const engine::DevMenu showLanguages("Look/Languages", [] {
  auto* font = engine::resources::LoadTemplate("UI/Fonts/Text")->Get<Hux::FontLocalizer>();
  LocalizationModal::Open({"en", "de", "ru", "ja", "ko", "zhs", "zht", "th", "arabic"}, {font});
});
