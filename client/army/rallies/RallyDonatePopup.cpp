/*
 * Shows the donation recipes of the player's side as cards and sends the chosen donation to a
 * control point. The popup passes the hex it was opened with to the view, which keeps the selected
 * recipe id in its state. Each render looks up the control point first, then builds the cards,
 * progress bars, send button and travel time. Taps on cards, inventory changes and a different
 * control point entity lead to a new render. Sending works out the price again, then queues the
 * command and closes the popup.
 */
#include "client/army/rallies/RallyDonatePopup.h"

#include "client/core/text/Localizer.h"
#include "client/economy/rush/LocalGameExchange.h"
#include "client/region/scene/HomeMapController.h"
#include "client/rules/data/AllianceRows.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/rules/world/HexUtils.h"
#include "client/rules/world/MovementUtils.h"
#include "client/session/commands/SacredSiteCommands.h"
#include "client/session/goods/BuffUtils.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxInventoryListener.h"
#include "client/session/TimeUtils.h"
#include "client/session/ZindleManager.h"
#include "client/social/AllianceUtils.h"
#include "client/store/StoreWindow.h"
#include "client/ui/items/ItemView.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/data/EntityStore.h"
#include "client/world/data/WorldManager.h"

REGISTER_CLASS(RallyDonatePopup, NoxPopup);

using Hux::Localizer;
using ReactiveViewLayer::ElementPtr;
using ReactiveViewLayer::ViewContext;
using SacredSites::Recipe;

void RallyDonatePopup::SetupWindow() {
  SetHudState(HUDVisibilityFlags::Minimal, HUDCurrencyFlags::Minimal, "ID_RALLY_DONATE_TITLE");
  NoxPopup::SetupWindow();
  RallyDonateProperties properties;
  properties.pos = InitData<HexPos>();
  ViewContext::RenderHierarchy(ViewContext::Bind<RallyDonateView>("Body", std::move(properties)), &Owner());
}

void RallyDonatePopup::OnHintSwipe(const std::string& itemId) {
  CloseWindow();
  HomeMapController::RegionFindItem(itemId, "Collect");
}

// ---- Donation cards

static const Table<Recipe>& Recipes() {
  const auto& recipes = BalanceDataFacade::Instance().Section(&BalanceData::sacred_sites).RecipeData;
  return BySide(recipes.TehlaniRecipes, recipes.KovantRecipes);
}

// Both costs are inventory goods. Their order matters to Card(), which puts the first at the left
// anchor and the second at the right one.
static LocalGameExchange::Redeemers CostsOf(const Recipe& recipe) {
  const std::string type(RedeemerUtil::INVENTORY_REDEEMER);
  return {{type, recipe.Item1ID, recipe.Item1Quantity}, {type, recipe.Item2ID, recipe.Item2Quantity}};
}

RallyDonateView::RallyDonateView() {
  // The first recipe starts out selected. With an empty table the id stays empty, and code that
  // uses Selected() must cope with null.
  if (!Recipes().empty()) SetState({Recipes().begin()->key});
  Listen(WYL::NoxInventoryListener::OnInventoryChange, &RallyDonateView::OnInventoryChanged);
  Listen(EntityStore::Instance().onChanged, &RallyDonateView::OnEntitiesChanged);
}

const Recipe* RallyDonateView::Selected() const { return Recipes().Find(state->recipeId); }

ElementPtr RallyDonateView::Render() {
  // This must come before AddProgress() and AddSendButton(), which read totem_, and it gives
  // OnEntitiesChanged() the entity to compare with.
  totem_ = GetTotemEntity();
  auto root = GetComponentRoot();
  auto grid = root->Add(Bind("Grid"));
  for (const auto& [id, recipe] : Recipes()) grid->Add(Card(id, recipe));
  AddProgress(*root);
  AddSendButton(*root);
  root->Add(Bind("TravelTimeLabel", GOP().SetLabelText(GetTravelTime())));
  root->Add(Bind("InfoButton", GOP().SetOnClick(this, &RallyDonateView::OnInfoClicked)));
  return root;
}

ElementPtr RallyDonateView::Card(const std::string& recipeId, const Recipe& recipe) {
  const bool isSelected = recipeId == state->recipeId;
  auto card = Prefab(recipeId, "UI/SharedComponents/RallyDonateCard",
                     GOP().SetOnClick(this, &RallyDonateView::OnCardTapped, recipeId));
  const std::int32_t xp = BuffUtils::GetBuffedSacredSiteDonationXP(recipe.XPValue);
  card->Add(Bind("SelecttionIndicator", GOP().SetIsRendering(isSelected)));
  card->Add(Bind("LabelTitle", GOP().SetLabelText(recipe.Name)));
  card->Add(Bind("IconTexture", GOP().SetTexturePath(Hux::UIUtils::GetUITexturePath(recipe.Texture))));
  card->Add(Bind("LabelXP", GOP().SetLabelText(Localizer::Substitute("ID_UI_SS_ORDER_XP", "number", xp))));
  const char* anchor = "CostButtonAnchorL";
  for (const RedeemerObject& spend : CostsOf(recipe)) {
    ItemViewProperties item;
    item.initData = CostButton::InitData(spend, CostButton::LabelStyle::Requirement);
    // The item shows the owned amount against the required one: with 3 in the inventory and a cost
    // of 5, number is 3 and denominator is 5.
    item.initData.number = LocalItemUtils::GetItemCount(spend.data);
    item.initData.denominator = static_cast<std::int32_t>(spend.quantity);
    // A tap on the goods of the selected card explains them. On other cards, it selects the card.
    if (!isSelected) {
      // The callback copies the id and checks its reference to the view, because it runs after
      // this method has returned.
      item.OverrideOnSelected = [view = engine::Ref<RallyDonateView>(this), recipeId](const ItemViewProperties&) {
        if (view) view->OnCardTapped(recipeId);
      };
    }
    card->Add(Bind(anchor))->Add(Element<ItemView>("Item", std::move(item)));
    anchor = "CostButtonAnchorR";
  }
  return card;
}

// ---- The control point

RallyDonateView::Entity RallyDonateView::GetTotemEntity() const {
  // Without a continent context or an alliance there is nothing to look up. Otherwise only a
  // control point with the player's own alliance id counts, so one held by another alliance gives
  // null.
  const auto context = WorldManager::PrimaryContinentContext();
  if (!context || !AllianceUtils::IsInAlliance()) return nullptr;
  for (const auto& entity : context->continent().GetEntitiesAt(props->pos)) {
    if (entity->type == WorldShared::EntityType::ControlPoint && entity->aid == AllianceUtils::LocalAID())
      return entity;
  }
  return nullptr;
}

void RallyDonateView::OnEntitiesChanged() {
  // The listener is registered in the constructor, when props may not be set yet. Pointers are
  // compared, so the view renders again when the control point appears, disappears or becomes
  // another object.
  if (props && GetTotemEntity() != totem_) MarkDirty();
}

static std::int32_t MaxLevel() {
  // Levels count from 0, so a table with 6 rows has 5 as its highest level.
  return static_cast<std::int32_t>(WorldRulesFacade::Instance().worldRules->SacredSiteLevelupConfig.size()) - 1;
}

static float LevelProgress(double xp, std::int32_t level) {
  const WorldRulesFacade& rules = WorldRulesFacade::Instance();
  const double levelXP = rules.GetSacredSiteRallyXPForLevel(level);
  const double nextLevelXP = rules.GetSacredSiteRallyXPForLevel(level + 1);
  // The share of the way from this level to the next. If they need 100 and 300 XP, 150 XP gives
  // 0.25 and 350 XP gives 1.25; AddProgress() takes 1 or more as a level-up. Equal thresholds give
  // 0, which avoids a division by zero.
  return levelXP == nextLevelXP ? 0 : static_cast<float>((xp - levelXP) / (nextLevelXP - levelXP));
}

void RallyDonateView::AddProgress(ReactiveViewLayer::ViewElement& root) {
  float progress = 0, newProgress = 0;
  if (totem_) {
    const WorldRulesFacade& rules = WorldRulesFacade::Instance();
    double xp = 0;
    // The context can be dereferenced because totem_ is set only if GetTotemEntity() found one
    // earlier in the same render.
    WorldShared::EntityAttributeUtils::GetModifiedValue(*WorldManager::PrimaryContinentContext(), *totem_,
                                                        WorldShared::EntityAttribute::SACRED_SITE_XP, xp);
    const double newXP = xp + (Selected() ? Selected()->XPValue : 0);
    progress = LevelProgress(xp, totem_->level);
    newProgress = LevelProgress(newXP, totem_->level);
    // Both shares are measured from the current level, so 1 or more means that the donation
    // reaches the next threshold. The label then shows the level for the new total instead of the
    // current one.
    const bool isLevelUp = newProgress >= 1;
    const auto points = static_cast<std::int32_t>(newXP);
    const std::int32_t level = isLevelUp ? rules.GetControlPointLvForXP(points) : totem_->level;
    const std::int32_t neededXP = rules.GetSacredSiteRallyXPForLevel(totem_->level + 1);
    root.Add(Bind("LevelLabel", GOP()
                                    .SetLabelText(level == 0 ? "-" : std::to_string(level))
                                    .SetWidgetColor(isLevelUp ? StyleGuide::green() : StyleGuide::textLight())));
    root.Add(Bind("XPLabel", GOP().SetLabelText(Localizer::Substitute("ID_COLORED_RATIO")
                                                    .Param("color", StyleGuide::ColorToHex(StyleGuide::textBuffed()))
                                                    .Param("number1", std::to_string(points))
                                                    .Param("number2", std::to_string(neededXP))
                                                    .Build())));
  }
  // Without a control point both bars are empty. A value above 1 after a level-up is cut to a full
  // bar.
  root.Add(Bind("SelectedProgress", GOP().SetProgressBar(engine::Clamp01(newProgress))));
  root.Add(Bind("CurrentProgress", GOP().SetProgressBar(engine::Clamp01(progress))));
}

std::string RallyDonateView::GetTravelTime() const {
  const auto home = WorldManager::HomeBaseEntity();
  const auto& caravans = BalanceDataFacade::Instance().Section(&BalanceData::sacred_sites).CaravanCommanders;
  const std::string* commander = caravans.Find(LocalPlayerUtils::Faction());
  // Without a home base or a commander for the faction there is no start point or speed to
  // calculate with, so the label stays empty.
  if (!home || !commander) return {};
  const float speed = WorldRulesFacade::Instance().GetCommanderStat(*commander, 1, CommanderStatID::MoveSpeed);
  const float distance = WorldShared::HexUtils::GetStraightLineDistance(home->pos.next, props->pos, {});
  const float seconds =
      WorldShared::MovementUtils::GetTravelTimeSeconds(speed * WorldShared::MovementUtils::kMinutesPerSecond, distance);
  return Localizer::GetString("ID_UI_TRAVEL_TIME") + ": " +
         TimeUtils::GameFormatSeconds(static_cast<std::int64_t>(seconds));
}

// ---- Sending a donation

void RallyDonateView::AddSendButton(ReactiveViewLayer::ViewElement& root) {
  CTAButtonProperties button;
  button.useContainerBounds = true;
  button.label1 = "ID_RALLY_DONATE_DONATE";
  button.onClick = {this, &RallyDonateView::OnSendClicked};
  // The price covers only the goods that the player lacks. It is 0 if no recipe is selected, and
  // the button then keeps its default look.
  const std::int32_t price = Selected() ? LocalGameExchange::HCCostForDeficit(CostsOf(*Selected())) : 0;
  // The maximum level is tested first, since the price no longer matters there. kNoPrice is
  // handled before the test for a positive price, so it cannot appear as an amount.
  if (totem_ && totem_->level == MaxLevel()) {
    button.label1 = "ID_UI_MAX_LEVEL_REACHED";
    button.style = CTAButton::Style::Disabled;
    button.onClick = {};
  } else if (price == LocalGameExchange::kNoPrice) {
    button.style = CTAButton::Style::Disabled;
    button.onClick = {};
  } else if (price > 0) {
    button.mode = CTAButton::Mode::TwoLinesWithIcon;
    button.label2 = std::to_string(price);
    button.icon = StyleGuide::HC_ICON_PATH();
    // The click handler stays in place here, as OnSendClicked() then opens the store instead of
    // sending.
    if (LocalPlayerUtils::hc() < price) button.style = CTAButton::Style::Insufficient;
  }
  root.Add(Bind("SendButtonAnchor"))->Add(CTAButtonView::Element("SendButton", std::move(button)));
}

void RallyDonateView::OnSendClicked() {
  if (!Selected()) return;
  // The deficit is worked out again at the time of the tap. With 50 HC and missing goods worth 80,
  // the store opens and the method returns before it queues a command or closes the popup.
  const auto missingItems = LocalGameExchange::CreateDeficitSpends(CostsOf(*Selected()));
  if (LocalPlayerUtils::hc() < LocalGameExchange::HCCostForSpends(missingItems)) {
    return StoreWindow::Open(/*debugMode=*/false, StoreTab::Currency);
  }
  ZindleManager::QueueCommand(std::make_shared<Zindle::SacredSite::DonateItems>(state->recipeId, props->pos.q,
                                                                                props->pos.r, !missingItems.empty()));
  Hux::WindowManager::Instance()->CloseTop(QueltWindowLayer::Popup());
}

void RallyDonateView::OnInfoClicked() {
  GenericModal::Open({.title = "ID_DONATE_POPUP_INFO_TITLE", .msg = "ID_DONATE_POPUP_INFO_DESCRIPTION"});
}
