#pragma once

#include <cstdint>
#include <string>

#include "client/ui/widgets/UITextureRef.h"
#include "toolkit/text/Label.h"

class CostButton;

// A small card that flies to where the player's goods are counted: a picture with a text, or a good with its amount.
class LootCard : public engine::Component {
 public:
  void Initialize(const std::string& iconPath, const std::string& message);
  void Initialize(const std::string& itemID, std::int32_t count, bool hideBackground);
  void SetLabelColor(const engine::Color& color) { Label->SetColor(color); }
  ::CostButton* CostButton() const { return costButton_.Get(); }  // null unless it shows a good

  static void describe(auto& type) {
    type.field("Icon", &LootCard::Icon);
    type.field("Label", &LootCard::Label);
    type.field("SplashGlow", &LootCard::SplashGlow);
    type.field("SplashRing", &LootCard::SplashRing);
  }

 private:
  engine::Ref<Hux::UITextureRef> Icon;
  engine::Ref<toolkit::Label> Label;
  engine::Ref<toolkit::Widget> SplashGlow, SplashRing;
  engine::Ref<::CostButton> costButton_;
};
