#pragma once

#include <cstdint>
#include <string>

#include "client/ui/items/CostButton.h"
#include "client/ui/widgets/UITextureRef.h"
#include "engine/scene/Routine.h"
#include "toolkit/text/Label.h"

// A card with an item or another reward, which flies over the screen.
class LootCard : public engine::Component {
 public:
  void Initialize(const std::string& iconPath, const std::string& message);
  void Initialize(const std::string& itemID, std::int32_t count, bool hideBackground);  // shows a regular item card
  // Shows how many of an item the player has and needs.
  void InitWithItem(const std::string& itemId, std::int32_t needed);
  void RefreshForItem();
  void SetLabelColor(const engine::Color& color) { Label->SetColor(color); }
  void AnimateFadeDownAndDestroy();  // splashes, falls and fades out

  ::CostButton* CostButton() const { return m_costButton.Get(); }  // null unless shown as a regular item card

  static void describe(auto& type) {
    Fields<&LootCard::Icon, &LootCard::Label, &LootCard::SplashGlow, &LootCard::SplashRing>(type);
  }

 private:
  engine::Routine AnimateFadeDownAndDestroyCor();
  engine::Routine SplashAnimCor();

  engine::Ref<Hux::UITextureRef> Icon;
  engine::Ref<toolkit::Label> Label;
  engine::Ref<toolkit::Widget> SplashGlow, SplashRing;
  engine::Ref<::CostButton> m_costButton;
  std::string m_itemId;
  std::int32_t m_needed = 0;
};
