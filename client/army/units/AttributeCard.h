#pragma once

#include <string_view>

#include "client/ui/widgets/layout/AlignUIElements.h"
#include "client/ui/widgets/UITextureRef.h"
#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/Label.h"

// One attribute of a unit: an icon, its name, its value, and its value after the upgrade.
class AttributeCard : public engine::Component {
 public:
  void Setup(std::string_view iconPath, std::string_view attrName, std::string_view attrValue, bool canUpgrade,
             std::string_view upgradeValue);  // `iconPath`: path of a texture
  void SetupWithSprite(std::string_view spriteName, std::string_view attrName, std::string_view attrValue,
                       bool canUpgrade, std::string_view upgradeValue);
  void SetupAsBlank();  // shows only the card itself, which fills a gap in the grid

  static void describe(auto& type) {
    Fields<&AttributeCard::AttrIcon, &AttributeCard::AttrSprite, &AttributeCard::NameLabel, &AttributeCard::ValueLabel,
           &AttributeCard::UpgradeObj, &AttributeCard::UpgradeValueLabel, &AttributeCard::LabelAlignment,
           &AttributeCard::BotBar>(type);
  }

 private:
  void ShowTexts(std::string_view name, std::string_view value, bool canUpgrade, std::string_view upgradeValue);

  engine::Ref<Hux::UITextureRef> AttrIcon;
  engine::Ref<toolkit::Sprite> AttrSprite, BotBar;
  engine::Ref<toolkit::Label> NameLabel, ValueLabel, UpgradeValueLabel;
  engine::Ref<engine::SceneObject> UpgradeObj;  // contains the value after the upgrade
  engine::Ref<Hux::AlignUIElements> LabelAlignment;
};
