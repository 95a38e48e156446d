/*
 * Declares a card with one button that can offer a use, a purchase or a revival. Initialize comes
 * first and stores the click callback; an InitButton method then sets the button's look. The same
 * callback serves all three forms, so its owner has to know which one it chose.
 */
#pragma once

#include <cstdint>
#include <string>

#include "client/core/runtime/Action.h"
#include "client/ui/widgets/UITextureRef.h"
#include "engine/scene/Component.h"
#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/Label.h"

// A healing item, with a button to use it, to buy it, or to revive a commander.
class HealItemCard : public engine::Component {
 public:
  using OnClickCard = Hux::Action<engine::SceneObject*>;

  void Initialize(const std::string& itemLabel, const std::string& texturePath, std::int32_t count,
                  const OnClickCard& onClick);
  void UpdateLabel(std::int32_t count);
  void InitButtonAsUse(std::int32_t count);
  // `canCover` affects nothing but the colour of the price; the button still reacts to taps when
  // it is false.
  void InitButtonAsBuyout(std::int32_t cost, bool canCover);
  void InitButtonAsRevive(std::int32_t cost, bool canCover);

  static void describe(auto& type) {
    Fields<&HealItemCard::PrimaryButton, &HealItemCard::ButtonIcon, &HealItemCard::ButtonLabel,
           &HealItemCard::HealParticles, &HealItemCard::CardLabel, &HealItemCard::CardTexture,
           &HealItemCard::CardAmountLabel, &HealItemCard::ColorHasItem, &HealItemCard::ColorDoesNotHaveItem>(type);
  }

 private:
  // Also used for prices, where the flag means that the player can pay. Returns a reference to a
  // member, valid as long as the card.
  const engine::Color& ColorOf(bool hasItem) const { return hasItem ? ColorHasItem : ColorDoesNotHaveItem; }
  void OnClicked(engine::SceneObject*);

  engine::Ref<toolkit::Widget> PrimaryButton;
  engine::Ref<toolkit::Sprite> ButtonIcon;
  engine::Ref<toolkit::Label> ButtonLabel, CardLabel, CardAmountLabel;
  engine::Ref<engine::SceneObject> HealParticles;
  engine::Ref<Hux::UITextureRef> CardTexture;
  engine::Color ColorHasItem{1}, ColorDoesNotHaveItem{1, 0, 0, 1};
  OnClickCard m_onClickCard;
};
