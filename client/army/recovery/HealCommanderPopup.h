#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "client/army/commanders/CommanderWidget.h"
#include "client/rules/data/CommanderData.h"
#include "client/rules/data/RedeemerObject.h"
#include "client/ui/items/CostButton.h"
#include "client/ui/kit/CTAButton.h"
#include "client/ui/kit/NoxPopup.h"
#include "toolkit/layout/Grid.h"
#include "toolkit/sprites/TextureWidget.h"

// A healing item, the amount needed, and a button to use it.
class HealItemWidget : public engine::Component {
 public:
  Hux::Action<HealItemWidget*> onClick;
  Hux::Action<const engine::Value&> onGoTo;  // called when the player wants to find more of the item

  void Initialize(std::int32_t index);
  void Set(const std::string& id, std::int32_t amount);  // stays blank if `id` is not an item
  void AddTapVFX();                                      // plays an effect at the touch position
  int GetStencilRef() const { return cardIndex + 1; }

  static void describe(auto& type) {
    Fields<&HealItemWidget::IconTexture, &HealItemWidget::Label, &HealItemWidget::HealButtonContainer,
           &HealItemWidget::StencilMask, &HealItemWidget::TapVfx>(type);
  }

 protected:
  void OnDestroy() override;

 private:
  void OnHeal() { onClick(this); }
  void OnInventoryChange(std::string_view item, std::int32_t);
  void UpdateLabel();

  engine::Ref<Hux::UITextureRef> IconTexture;
  engine::Ref<toolkit::Label> Label;
  engine::Ref<toolkit::Widget> HealButtonContainer;
  engine::Ref<toolkit::TextureWidget> StencilMask;  // hides the parts of a tap's shock wave that are outside the card
  engine::Ref<engine::SceneObject> TapVfx;
  engine::Ref<CTAButton> ctaButton;
  std::string itemId;
  std::int32_t amountNeeded = 0;
  std::int32_t cardIndex = 0;
};

// Heals a commander immediately, for items.
class HealCommanderPopup : public NoxPopup {
 public:
  struct InitInfo {
    std::string commanderId;
    Hux::Action<> onHealed;  // called once the popup has closed
  };

  static Hux::WindowInfoPtr Open(std::string_view commanderId, const Hux::Action<>& onHealed = {});

  void SetupWindow() override;
  void TeardownWindow() override;

  static void describe(auto& type) {
    Fields<&HealCommanderPopup::HealItemPrefab, &HealCommanderPopup::CommanderWidgetPrefab,
           &HealCommanderPopup::CommanderAnchor, &HealCommanderPopup::CardGrid, &HealCommanderPopup::InputBlocker>(
        type);
  }

 private:
  void Initialize();
  void AddCards(std::int32_t level);
  void UseOption(HealItemWidget& card, std::int32_t index);
  void Heal(HealItemWidget& card, std::int32_t index, bool buyMissingItems);
  void OnFindItem(std::string_view itemId);
  void AnimateHealAndClose(HealItemWidget& used);
  engine::Routine PlayHealing();

  engine::Held<engine::SceneObject> HealItemPrefab, CommanderWidgetPrefab;
  engine::Ref<toolkit::Widget> CommanderAnchor, InputBlocker;
  engine::Ref<toolkit::Grid> CardGrid;
  engine::Ref<CommanderWidget> commanderWidget;
  std::vector<RedeemerObject> options;  // healing items, in the amounts needed
  InitInfo m_initInfo;
  float m_health = 1;  // health before healing, from 0 to 1
  bool m_healingActivated = false;
};
