/*
 * Builds the reward cards and the modal windows that explain a fight's rewards and a commander's
 * recommendation. Each window has a static Open, which hands its properties to ReactModal, and a
 * Render, which binds them to the layout prefab. Both windows share one kind of close button. The
 * cards and rows are plain functions that wrap an ItemView, so other views can use them without
 * opening a window.
 */
#include "client/army/loot/RewardInfoViews.h"

#include "client/army/loot/ClientCombatRewardUtils.h"
#include "client/army/select/ArmySelectConfig.h"
#include "client/core/text/Localizer.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/CommanderRewards.h"
#include "client/ui/items/ItemView.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/ReactModal.h"
#include "client/ui/view/GridViewComponent.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Enum.h"
#include "engine/core/Saturate.h"
#include "engine/core/Text.h"

using Hux::Localizer;
using ReactiveViewLayer::ElementPtr;

ElementPtr ExpectedRewardCard(std::string id, const RedeemerObject& reward, bool isDebuffed, bool disableFinder) {
  using LabelStyle = CostButton::LabelStyle;
  // A display override takes precedence over the debuffed style, because only the Custom style
  // goes with a replacement text. A debuffed reward with an override therefore shows the text and
  // no sign of the debuff.
  const bool isOverridden = reward.context.Has(ClientCombatRewardUtils::kDisplayOverride);
  CostButton::InitData card(reward, isOverridden ? LabelStyle::Custom
                                    : isDebuffed ? LabelStyle::Reward_Debuffed
                                                 : LabelStyle::Reward);
  if (isOverridden) card.customLabelOverride = reward.context[ClientCombatRewardUtils::kDisplayOverride].Text();
  return ReactiveViewLayer::ViewContext::Element<ItemView>(
      std::move(id), {.initData = std::move(card), .disableFinder = disableFinder});
}

static ElementPtr CloseModalButton(CTAButton::StyleColor color) {
  CTAButtonProperties button;
  button.label1 = "ID_UI_OKAY";
  button.color = color;
  button.useContainerBounds = true;
  // Closes whatever is on top of the modal layer, so the button needs no reference to the window
  // that contains it.
  button.onClick = [] { Hux::WindowManager::Instance()->CloseTop(QueltWindowLayer::Modal()); };
  return CTAButtonView::Element("CloseButton", std::move(button));
}

// ---- Rewards by the strength of the armies

void RewardClampingInfoControllerView::Open(Properties properties) {
  ReactModal::Open<RewardClampingInfoControllerView>("ID_UI_REWARD_CLAMPING_TITLE", "", kLayoutPrefab,
                                                     std::move(properties));
}

ElementPtr RewardClampingInfoControllerView::Render() {
  // Multiplies in single precision, so that 0.65 becomes 65 and not 64.
  const auto percent = [](float fraction) { return engine::Saturate<std::int32_t>(double{fraction * 100}); };
  const float ratio = props->powerRatio;
  const auto& loot = BalanceDataFacade::Instance().Section(&BalanceData::commanderRewards).CombatLoot;

  auto root = GetComponentRoot();
  auto grid =
      root->Add(Bind("GridContainer"))
          ->Add(Element<ReactiveViewLayer::GridViewComponent>("GridView", {.elementWidth = 120, .elementHeight = 72}));
  for (const RedeemerObject& reward : props->rewards) {
    // The number of cards so far serves as the id, giving "0", "1" and so on. Ids stay unique even
    // if two rewards have the same data.
    grid->Add(ExpectedRewardCard(std::to_string(grid->Children.size()), reward, /*isDebuffed=*/false));
  }
  root->Add(Bind("ButtonContainer"))->Add(CloseModalButton(CTAButton::StyleColor::Primary));
  // The text gives the distance from an even fight: a ratio of 1.25 reads as 25 percent higher and
  // 0.5 as 50 percent lower. Equal armies fall into the first case, with 0 percent.
  root->Add(
      Bind("LoadoutLbl",
           GOP().SetLabelText(
               ratio >= 1 ? Localizer::Substitute("ID_UI_REWARD_CLAMPING_LOADOUT_HIGHER", "percent", percent(ratio - 1))
                          : Localizer::Substitute("ID_UI_REWARD_CLAMPING_LOADOUT_LOWER", "percent",
                                                  engine::Saturate<std::int32_t>((1 - double{ratio}) * 100)))));
  // Shows the multiplier that the balance data gives for this ratio as a percentage, so 0.5
  // becomes 50. It is looked up for "sc" alone, whatever rewards the grid above lists.
  root->Add(Bind("RewardsLbl", GOP().SetLabelText(Localizer::Substitute("ID_UI_REWARD_CLAMPING_PERCENT", "percent",
                                                                        percent(loot.GetMultiplier("sc", ratio, 1))))));
  return root;
}

// Makes a row for either an item or a good. At least one of the two must be set, since the good is
// dereferenced when there is no item.
ElementPtr RewardClampingRowView::Element(std::string id, const Item* item, const DisplayableGood* good,
                                          std::string_view leftText, std::string_view rightText) {
  using ReactiveViewLayer::ViewContext;
  CostButton::InitData card;
  card.displayableGood = good;
  card.item = item;
  card.labelStyle = CostButton::LabelStyle::Custom;
  auto row = ViewContext::Prefab(std::move(id), "UI/SharedComponents/MarchBuilder/RewardClampingRowWidget");
  row->Add(ViewContext::Bind("LeftLabel", ViewContext::GOP().SetLabelText(leftText)));
  row->Add(ViewContext::Bind("RightLabel", ViewContext::GOP().SetLabelText(rightText)));
  // The item's id wins if both are given. The id has to be taken here, while the card that carries
  // both pointers is moved away in the next statement.
  std::string cardId(item ? item->GetId() : good->GetId());
  row->Add(ViewContext::Bind("IconContainer"))->Add(ItemView::Element(std::move(cardId), std::move(card)));
  return row;
}

// ---- Recommendations

void RecomendationInfoControllerView::Open(ArmySelect::RecommendationType type) {
  // The name of the enumerator in capitals completes the text key, so None leads to a key ending
  // in _NONE. Renaming an enumerator or adding one needs matching texts, here and for the
  // description in Render.
  ReactModal::Open<RecomendationInfoControllerView>(
      "ID_UI_RECOMMENDATION_INFO_TITLE_" + engine::ToUpper(engine::EnumName(type)), "", kLayoutPrefab, {.type = type});
}

ElementPtr RecomendationInfoControllerView::Render() {
  const ArmySelectConfig* config = ArmySelectConfig::Instance();
  auto root = GetComponentRoot();
  // The config may not be available; the icon then gets an empty sprite name and the rest of the
  // window still works.
  root->Add(Bind("RecommendationIcon",
                 GOP().SetSpriteName(config ? config->GetRecommenationSprite(props->type) : std::string())));
  root->Add(Bind("DescriptionLabel", GOP().SetLabelText("ID_UI_RECOMMENDATION_INFO_DESCRIPTION_" +
                                                        engine::ToUpper(engine::EnumName(props->type)))));
  root->Add(Bind("ButtonContainer"))->Add(CloseModalButton(CTAButton::StyleColor::Secondary));
  return root;
}
