/*
 * Draws unit icons, sets them out in a grid and shows a modal about one unit. `UnitGridView` makes
 * an icon for each entry, and the icon looks up its unit in the rules by id. A press on the
 * picture hands that unit and its level to `ArmySelectCards`. `UnitInfoControllerView` is a modal
 * that draws from the properties given to `Open` and closes before it runs its follow-up action.
 */
#include "client/army/select/UnitIconView.h"

#include <array>

#include "client/army/select/ArmySelectCards.h"
#include "client/army/select/ArmySelectConfig.h"
#include "client/rules/data/RulesFacade.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/kit/NoxModal.h"
#include "client/ui/kit/ReactModal.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/view/GridViewComponent.h"

using ReactiveViewLayer::ElementPtr;
using ReactiveViewLayer::ViewContext;

// Indexed by the icon's style, so the order must match that enum. A style with no entry here makes
// `at` throw.
static constexpr std::array kUnitIconPrefabs = {"UI/SharedComponents/ArmySelect/UnitIconWidget",
                                                "UI/SharedComponents/ArmySelect/UnitIconWidget_Large",
                                                "UI/SharedComponents/ArmySelect/UnitIconWidget_ExtraLarge"};

ElementPtr UnitIconView::Element(std::string id, const Properties& props) {
  constexpr auto GOP = &ViewContext::GOP;
  const UnitConfig* unit = RulesFacade::Instance().GetUnitConfig(props.unitId);
  auto icon = ViewContext::Prefab(std::move(id), kUnitIconPrefabs.at(static_cast<std::size_t>(props.style)), props);
  // An unknown id gives a null `unit`. The icon still takes its place in the grid, but without
  // picture, level or border, and it can't be pressed.
  auto texture = GOP().SetIsRendering(unit != nullptr);
  if (unit) {
    texture.SetTexturePath(UIUtils::GetUITexturePath(unit->spriteName));
    // Copies the flag and the level, because `props` may be gone by the time of the press. `unit`
    // is kept as a bare pointer, so the rules data must outlive the icon.
    texture.SetOnClick([unit, details = props.showTroopDetailsButtonOnInfoModal, level = props.level] {
      OnClick(unit, details, level);
    });
  }
  if (const ArmySelectConfig* config = ArmySelectConfig::Instance()) {
    // Unavailable units only look different; a press still opens their details. Without a config
    // the shader is left alone.
    texture.SetTextureShader(props.isAvailable ? config->CommanderIconDefaultShader
                                               : config->CommanderIconDisabledShader);
  }
  icon->Add(ViewContext::Bind("Texture", std::move(texture)));
  // A level that is a difference gets a plus sign, so 2 reads "+2".
  icon->Add(ViewContext::Bind("Level",
                              GOP()
                                  .SetLabelText((props.isDelta ? "+" : "") + std::to_string(props.level))
                                  .SetWidgetColor(props.isBuffed ? StyleGuide::textBuffed() : StyleGuide::textLight())
                                  .SetIsRendering(props.showLevel && unit)));
  icon->Add(
      ViewContext::Bind("Border", GOP()
                                      .SetSpriteName(unit ? StyleGuide::GetRarityBorderSpriteByInt(unit->rating) : "")
                                      .SetIsRendering(props.showBorder && unit)));
  icon->Add(ViewContext::Bind("Badge", GOP().SetIsRendering(props.showBadge)));
  // The glow and the lock are bound as optional, so a prefab may do without them, unlike the parts
  // bound above.
  icon->Add(ViewContext::BindOptional("Glow", GOP().SetIsRendering(props.showGlow)));
  icon->Add(ViewContext::BindOptional("LockIcon", GOP().SetIsRendering(props.showLockedIcon)));
  // A fully transparent colour means no background, and the prefab's own is then left as it is.
  // Otherwise it is also activated, in case the prefab has it switched off.
  if (props.backgroundColor.a > 0) {
    icon->Add(ViewContext::Bind("Background", GOP()
                                                  .SetLocalScale(engine::Vector3(0.55f))
                                                  .SetWidgetColor(props.backgroundColor)
                                                  .SetActive(true)
                                                  .SetIsRendering(true)));
  }
  return icon;
}

void UnitIconView::OnClick(const UnitConfig* unit, bool showTroopDetailsButton, std::int32_t level) {
  // Icons set a handler only when they have a unit, so the check matters for other callers.
  if (unit) ArmySelectCards::ShowUnitInfoModal(*unit, showTroopDetailsButton, level);
}

ElementPtr UnitGridView::Element(std::string id, const std::vector<UnitIconProperties>& units,
                                 const engine::Vector3& offset) {
  ReactiveViewLayer::GridViewProperties props;
  // Seven units make a row of four and a row of three.
  props.maxPerLine = 4;
  if (const ArmySelectConfig* config = ArmySelectConfig::Instance()) {
    props.elementWidth = config->UnitGridHorizontalSpacing;
    props.elementHeight = config->UnitGridVerticalSpacing;
  }
  props.SetLocalPosition(offset);
  auto grid = ViewContext::Element<ReactiveViewLayer::GridViewComponent>(std::move(id), std::move(props));
  // Ids come from the position, not the unit, so they stay unique when the same unit is listed
  // twice.
  for (std::size_t i = 0; i < units.size(); ++i) grid->Add(UnitIconView::Element(std::to_string(i), units[i]));
  return grid;
}

void UnitInfoControllerView::Open(const std::string& title, UnitInfoProperties props) {
  ReactModal::Open<UnitInfoControllerView>(title, "", "UI/SharedComponents/ArmySelect/UnitInfoWidget",
                                           std::move(props));
}

ElementPtr UnitInfoControllerView::Render() {
  auto root = GetComponentRoot();
  // `unitConfig` is read without a check, so whoever calls `Open` must set it.
  root->Add(Bind("Texture", GOP().SetTexturePath(UIUtils::GetUITexturePath(props->unitConfig->spriteName))));
  root->Add(Bind("DescriptionLabel", GOP().SetLabelText(props->description)));
  // A level of 0 counts as no level and hides the label.
  root->Add(Bind("Level", GOP().SetLabelText(std::to_string(props->level)).SetIsRendering(props->level > 0)));
  auto container = root->Add(Bind("ButtonContainer"));
  // Without a button text there is no button here, and so nothing in this view that runs
  // `onClick`.
  if (!props->buttonText.empty()) {
    CTAButtonProperties button;
    button.label1 = props->buttonText;
    button.color = CTAButton::StyleColor::Secondary;
    button.onClick = {this, &UnitInfoControllerView::OnOkayClicked};
    container->Add(CTAButtonView::Element("CloseButton", std::move(button)));
  }
  return root;
}

void UnitInfoControllerView::OnOkayClicked() {
  // Copied first, because closing the modals can destroy this view and its properties. The action
  // runs after the closing, so a modal that it opens isn't closed along with the others.
  const Hux::Action<> next = props->onClick;
  NoxModal::CloseAll();
  if (next) next();
}
