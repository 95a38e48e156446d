/*
 * Fills one attribute card, either with an icon and texts or as an empty filler. Both icon
 * variants pick their image, hide the other kind of icon and then share the same text layout. A
 * card can be set up repeatedly, so each setup also undoes what an earlier one hid.
 */
#include "client/army/units/AttributeCard.h"

#include "client/core/text/Localizer.h"
#include "client/ui/kit/StyleGuide.h"

REGISTER_CLASS(AttributeCard, engine::Component);

static void ShowOnly(const engine::Ref<toolkit::Widget>& shownWidget,
                     const engine::Ref<toolkit::Widget>& hiddenWidget) {
  shownWidget->Owner().SetActive(true);
  hiddenWidget->Owner().SetActive(false);
}

void AttributeCard::Setup(std::string_view iconPath, std::string_view attrName, std::string_view attrValue,
                          bool canUpgrade, std::string_view upgradeValue) {
  AttrIcon->SetBaseTexturePath(std::string(iconPath));
  ShowOnly(AttrIcon, AttrSprite);
  ShowTexts(attrName, attrValue, canUpgrade, upgradeValue);
}

void AttributeCard::SetupWithSprite(std::string_view spriteName, std::string_view attrName, std::string_view attrValue,
                                    bool canUpgrade, std::string_view upgradeValue) {
  AttrSprite->SetSpriteName(std::string(spriteName));
  ShowOnly(AttrSprite, AttrIcon);
  ShowTexts(attrName, attrValue, canUpgrade, upgradeValue);
}

void AttributeCard::ShowTexts(std::string_view name, std::string_view value, bool canUpgrade,
                              std::string_view upgradeValue) {
  constexpr float kBarAlpha = 0.3f;
  const engine::Color secondary = StyleGuide::secondary();
  // SetupAsBlank hides these two, so a card that was blank before must get them back.
  NameLabel->Owner().SetActive(true);
  LabelAlignment->Owner().SetActive(true);
  NameLabel->SetText(Hux::Localizer::ToUpper(name));
  ValueLabel->SetText(value);
  UpgradeObj->SetActive(canUpgrade);
  UpgradeValueLabel->Owner().SetActive(canUpgrade);
  UpgradeValueLabel->SetText(upgradeValue);
  // Comes after the texts and the active states are set, because both affect the space that the
  // labels take.
  LabelAlignment->Reposition();
  BotBar->SetColor(engine::Color{secondary.r, secondary.g, secondary.b, kBarAlpha});
}

void AttributeCard::SetupAsBlank() {
  BotBar->SetColor(engine::Color{1, 1, 1, 0.12f});
  AttrIcon->Owner().SetActive(false);
  AttrSprite->Owner().SetActive(false);
  NameLabel->Owner().SetActive(false);
  // The upgrade value's own active flag stays as it was; ShowTexts sets it anew.
  LabelAlignment->Owner().SetActive(false);  // contains both values
}
