/*
 * Fills the crafting window, tracks the selected recipe and sends orders for it. Events of the
 * base, the queues and the inventory just mark the window stale, and the next OnUpdate then closes
 * it, rebuilds its slots or updates what they show. The slots, the panel and the orders share the
 * selection in buttonItemId. An order goes through TryToCraft, which either sends it or opens a
 * popup for the missing goods, whose callbacks carry on with the stored amount. Guides to an
 * ingredient wait until the instance is cleared at teardown.
 */
#include "client/economy/crafting/ParallelCraftUI.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "client/core/runtime/Coroutines.h"
#include "client/core/runtime/Util.h"
#include "client/core/text/Localizer.h"
#include "client/economy/crafting/CraftDataISDP.h"
#include "client/economy/crafting/CraftUtils.h"
#include "client/economy/crafting/LocalRecipeUtils.h"
#include "client/fx/AudioClick.h"
#include "client/fx/CurveManager.h"
#include "client/fx/FloatingTextManager.h"
#include "client/fx/rewards/DooberManager.h"
#include "client/fx/VFXManager.h"
#include "client/progression/tours/CalloutUI.h"
#include "client/progression/tutorial/rules/NUEStatus.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/progression/tutorial/store/NUETapBlocker.h"
#include "client/region/BaseManager.h"
#include "client/region/BuildingWindow.h"
#include "client/region/data/RegionViewUtils.h"
#include "client/region/scene/BuildingCloseUp.h"
#include "client/region/scene/HomeMapController.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/CraftRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/economy/CraftQueue.h"
#include "client/session/commands/CraftingCommands.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxInventoryListener.h"
#include "client/session/ZindleManager.h"
#include "client/store/OffersManager.h"
#include "client/ui/items/CostItemFactory.h"
#include "client/ui/items/CraftDeficitPopup.h"
#include "client/ui/items/DurationBuffUtils.h"
#include "client/ui/items/ItemModal.h"
#include "client/ui/items/ItemSelectorPopup.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/UIHelper.h"
#include "client/ui/window/MakeClosingData.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Random.h"
#include "engine/core/SetIfChanged.h"
#include "toolkit/motion/Tweens.h"

REGISTER_CLASS(ParallelCraftUI, NoxPopup);

// Lets conditions of the tutorial ask for the window of a certain type of workshop.
static const WindowSubject shownWorkshop("ParallelCraftUI2", [](const Hux::WindowInfo& popup, const std::string& type) {
  // A condition without a type accepts the window for whichever building it was opened.
  if (type.empty()) return true;
  // The init data is the entity id that Open stored. Each later lookup passes a null on, so a
  // missing base, building or config ends as false.
  const auto* building = popup.initData ? popup.initData->data.GetIf<std::string>() : nullptr;
  const auto base = building && LocalPlayerUtils::HasBase() ? LocalPlayerUtils::HomeBase() : nullptr;
  const auto* bases = base ? Hux::Zentro::Hub::Find<BaseManager>() : nullptr;
  const auto workshop = bases ? bases->GetBuildingData(base->baseId, *building) : nullptr;
  const BuildingConfig* row = workshop ? workshop->Config() : nullptr;
  return row && row->BuildingType == type;
});

using engine::Vector3;
using Hux::Localizer;
using toolkit::AlphaTween;

static const BuildingWindow workshop(BuildingConfig::CRAFTING, GameElement::CRAFTING, &ParallelCraftUI::Open);

// Returns the text for this type of building, or by default the text for all workshops.
static std::string WorkshopText(std::string_view id, const BuildingConfig& config) {
  // For the id "ID_CRAFT_CTA" and a type "Forge", this tries "ID_CRAFT_CTA_Forge" and falls back
  // to "ID_CRAFT_CTA".
  const std::string textId = fmt::format("{}_{}", id, std::string_view(config.BuildingType));
  return Localizer::GetString(Localizer::HasText(textId) ? textId : std::string(id));
}

// Slots 0 to 2 belong to the left side, and higher indexes to the right.
static constexpr int kSlotsPerSide = 3;

// ---- Opening and closing

void ParallelCraftUI::Open(const Building& building) {
  const CurveManager& curves = CurveManager::Instance();
  BuildingCloseUp::Begin(*building, curves.CraftZoomMount.y, curves.CraftZoomMount.z, curves.CraftZoomLookAt.y);
  const auto init = std::make_shared<Hux::WindowInitInfo>();
  // SetupWindow and the tutorial subject above both read this back as a std::string, so the stored
  // type must stay the same in all three places.
  init->data = building->entityId;
  Hux::WindowManager::Instance()->Open(QueltWindowLayer::Popup(), "ParallelCraftUI2", init);
}

void ParallelCraftUI::SetupWindow() {
  m_instance = this;
  // Both pointers start invisible. TurnPointers fades in the one on the side of the selected slot.
  for (const auto& pointer : {RadialPointerLeft, RadialPointerRight}) pointer->SetAlpha(0);
  const auto* entityId = FindInitData<std::string>();
  m_entityId = entityId ? *entityId : "";
  const Building building = FindBuilding();
  if (building && building->Config()) {
    SetHudState(HUDVisibilityFlags::MinimalNoBlur, HUDCurrencyFlags::Minimal, building);
    const BuildingConfig& config = *building->Config();
    // These texts must be ready before SetUpSlots, which hands them to every slot.
    m_craftingVerb = WorkshopText("ID_CRAFTING_VERB", config);
    m_actNow = WorkshopText("ID_CRAFT_NOW", config);
    Hux::Util::FindComponent<toolkit::Label>(&CraftButton->Owner())->SetText(WorkshopText("ID_CRAFT_CTA", config));
    SetUpSlots(*building);
  } else {
    CraftStates->Owner().SetActive(false);
    SelectionPanel->Owner().SetActive(false);
    // Without an entity id the window is left open with its content hidden. With an id whose
    // building cannot be shown, it is an error and the window closes.
    if (entityId) {
      engine::log::Error("ParallelCraftUI has no building to show");
      m_isStale = true;  // the next refresh closes the window
    }
  }

  Listen<BaseManager>(&BaseManager::onBaseUpdated, &ParallelCraftUI::OnBaseUpdated);
  Listen<BaseManager>(&BaseManager::onCraftUpdated, &ParallelCraftUI::OnCraftUpdated);
  Listen(WYL::NoxInventoryListener::OnInventoryChange, &ParallelCraftUI::OnInventoryChanged);
  NoxPopup::SetupWindow();
  OffersManager::MaybeShowOfferForLocation("crafting");
}

void ParallelCraftUI::TeardownWindow() {
  NoxPopup::TeardownWindow();
  // FindOnceClosed polls the instance, so clearing it lets a waiting guide start.
  m_instance = nullptr;
  // Ends the close-up that Open began before the window existed.
  BuildingCloseUp::End();
}

void ParallelCraftUI::ClosePopup() { CloseWindow(Hux::MakeClosingData(true)); }

ParallelCraftUI::Building ParallelCraftUI::FindBuilding() const {
  // The record is looked up on each call instead of being kept, so callers work with the current
  // one and must handle null.
  return LocalPlayerUtils::HasBase() ? LocalPlayerUtils::HomeBase()->BuildingDataForEntityId(m_entityId) : nullptr;
}

// ---- Rendering

// Refreshes at most once per frame.
void ParallelCraftUI::OnUpdate() {
  if (m_isStale) Refresh();
}

void ParallelCraftUI::Refresh() {
  // Cleared first, so that an event raised during the refresh still leads to another one in a
  // later frame.
  m_isStale = false;
  const Building building = FindBuilding();
  if (!building || !building->Config()) return CloseWindow();
  // SetUpSlots stores the new config, so the next refresh takes the normal path again. The rebuild
  // also selects the first recipe and replays the intro.
  if (building->Config() != m_config) return SetUpSlots(*building);  // the building was upgraded
  for (const auto& slot : CraftStates->Owner().Children()) slot->Get<CraftState>()->RefreshState();
  ShowRecipe(*building);
}

void ParallelCraftUI::SetUpSlots(const BuildingData& building) {
  // Refresh compares against this pointer to notice an upgrade.
  m_config = building.Config();
  const auto options = CraftUtils::GetAllCraftOptions(m_config->BuildingType, m_config->Faction);
  // Taken from the first locked option, so the options must come in ascending order of level. With
  // a building of level 3 and options of levels 1, 3, 5, 5 and 8, the slots become Unlocked,
  // Unlocked, Preview, Preview and Locked.
  std::int32_t nextLevel = -1;  // the next level that adds recipes
  int index = 0;
  for (const auto& child : CraftStates->Owner().Children()) {
    CraftState& slot = *child->Get<CraftState>();
    CraftState::Setup setup{.entityId = m_entityId, .index = index, .craftingVerb = m_craftingVerb, .actNow = m_actNow};
    // A slot beyond the last option is still initialized, but without a recipe, so it drops
    // whatever an earlier setup gave it.
    if (static_cast<std::size_t>(index) < options.size()) {
      const auto& [recipeId, level] = options[index];
      const bool isLocked = building.level < level;
      if (isLocked && nextLevel == -1) nextLevel = level;
      setup.recipeId = recipeId;
      setup.mode = !isLocked            ? CraftState::Mode::Unlocked
                   : level == nextLevel ? CraftState::Mode::Preview
                                        : CraftState::Mode::Locked;
      setup.lockedText = Localizer::Substitute(
          "ID_CRAFT_LOCKED", {{"building", m_config->FlavorName()}, {"level", std::to_string(level)}});
    }
    slot.onTapped = {this, &ParallelCraftUI::OnSlotTapped};
    slot.onSpeedUp = {this, &ParallelCraftUI::OnSpeedUp};
    slot.Initialize(std::move(setup));
    ++index;
  }
  // Comes after the loop because the selection is found through the ids that the slots have just
  // received. With no options, the empty id matches no slot and the panel is hidden.
  SelectCraft(options.empty() ? std::string() : options.front().recipeId);
  // An upgrade can rebuild the slots while an earlier intro is still waiting. Stopping that one
  // keeps two intros from driving the same alpha and scale.
  StopRoutine("Intro");
  StartRoutine(PlayIntro(), "Intro");
}

engine::Routine ParallelCraftUI::PlayIntro() {
  using enum toolkit::Tween::Method;
  // Hides both parts for the length of the delay. The panel is hidden by alpha and not by its
  // active state, which belongs to SelectCraft.
  CraftStates->SetAlpha(0);
  SelectionPanel->SetAlpha(0);
  co_await engine::Seconds(CurveManager::Instance().cr_introDelay);
  // Fetched again after the wait, so no reference is held while the routine is suspended.
  const CurveManager& curves = CurveManager::Instance();
  engine::SceneObject& slots = CraftStates->Owner();
  AlphaTween::Begin(slots, curves.cr_stateIntroDuration, 1)->method = EaseOut;
  slots.SetLocalScale(Vector3(curves.cr_stateStartScale));
  toolkit::ScaleTween::Begin(slots, curves.cr_stateIntroDuration, Vector3(1))->method = EaseOut;
  AlphaTween* panel = AlphaTween::Begin(SelectionPanel->Owner(), curves.cr_centerPanelFadeDuration, 1);
  panel->delay = curves.cr_centerPanelFadeDelay;
  panel->method = EaseIn;
}

CraftState* ParallelCraftUI::FindSlot(std::string_view recipeId) const {
  for (const auto& slot : CraftStates->Owner().Children()) {
    auto* state = slot->Get<CraftState>();
    // The check for an empty id matters because slots without a recipe could otherwise match it.
    if (!recipeId.empty() && state->GetCraftId() == recipeId) return state;
  }
  return nullptr;
}

// Makes a recipe the target of the panel and of later orders. If no slot has it or the building is
// gone, the panel is hidden and buttonItemId keeps its former value.
void ParallelCraftUI::SelectCraft(const std::string& recipeId) {
  const Building building = FindBuilding();
  const CraftState* selected = FindSlot(recipeId);
  SelectionPanel->Owner().SetActive(selected && building);
  if (!selected || !building) return;
  buttonItemId = recipeId;
  // The offer of the maximum amount belongs to the recipe that was just ordered, so a new
  // selection starts without it.
  isMaxCraftMode = false;
  // Goes through all slots so that the previously selected one is cleared as well.
  for (const auto& slot : CraftStates->Owner().Children()) {
    auto* state = slot->Get<CraftState>();
    state->SetSelected(state == selected);
  }
  TurnPointers(*selected);
  // Reads buttonItemId, so it must follow the assignment above.
  ShowRecipe(*building);
}

// Points the panel at the selected slot.
void ParallelCraftUI::TurnPointers(const CraftState& slot) {
  constexpr float kFadeSeconds = 0.25f, kDegreesPerSlot = 21.5f;
  using enum toolkit::Tween::Method;
  const bool isLeft = slot.Index() < kSlotsPerSide;
  engine::SceneObject& pointer = (isLeft ? RadialPointerLeft : RadialPointerRight)->Owner();
  // Both pointers fade, but just the one that becomes visible is turned. The other fades out at
  // its old angle.
  AlphaTween::Begin(RadialPointerLeft->Owner(), kFadeSeconds, isLeft ? 1 : 0)->method = EaseInOut;
  AlphaTween::Begin(RadialPointerRight->Owner(), kFadeSeconds, isLeft ? 0 : 1)->method = EaseInOut;
  // The middle slot of a side gives 0, and the sides mirror each other. Slots 0, 1 and 2 give
  // -21.5, 0 and 21.5 degrees, while slots 3, 4 and 5 give 21.5, 0 and -21.5.
  const float angle =
      static_cast<float>(slot.Index() % kSlotsPerSide - 1) * (isLeft ? kDegreesPerSlot : -kDegreesPerSlot);
  toolkit::RotationTween::Begin(pointer, kFadeSeconds, {0, 0, angle})->method = EaseInOut;
}

void ParallelCraftUI::ShowRecipe(const BuildingData& building) {
  const CraftRecipe* recipe = RulesFacade::Instance().GetCraftRecipeConfig(buttonItemId);
  // The selection is a recipe id, which can differ from the id of the item it makes. The count of
  // owned goods below therefore uses good->id.
  const Item* good = LocalRecipeUtils::GetItem(buttonItemId);
  if (!recipe || !good) return;
  const std::int64_t quantity = recipe->result.quantity;
  // A recipe that yields 3 at once is shown as the name followed by " x3". A single one gets no
  // number.
  ItemLabel->SetText(quantity < 2 ? good->FlavorName() : good->FlavorName() + " x" + std::to_string(quantity));
  InventoryCount->SetText(Localizer::Substitute("ID_OWNED", "number", LocalPlayerUtils::GetInventoryCount(good->id)));
  const DurationBuffInfo duration = DurationBuffUtils::GetCraftDurationBuffInfo(m_entityId, *recipe);
  // A negative percentage shortens the crafting time, so it gets the good color.
  const engine::Color durationColor = duration.buffPercent < 0   ? CostButton::GoodColor()
                                      : duration.buffPercent > 0 ? CostButton::BadColor()
                                                                 : CostButton::NormalColor();
  DurationBuffViewUtils::UpdateDurationLabel(*DurationLabel, duration, durationColor, {});
  ShowIngredients(*recipe);
  const std::int32_t maxCount = CraftUtils::GetMaxPossibleCraftTillLimit(building, buttonItemId);
  // Needs a first order of this recipe and room for at least two more, since a maximum of one
  // would repeat the normal button. It stays hidden until the tutorial island is complete.
  CraftMaxButton->Owner().SetActive(isMaxCraftMode && maxCount >= 2 && NUEUtils::IsNUEIslandComplete());
  Hux::Util::FindComponent<toolkit::Label>(&CraftMaxButton->Owner())->SetText(fmt::format("x{}", maxCount));
}

// Keeps the cards while the recipe stays the same, because a window opened from a card still uses its callback.
void ParallelCraftUI::ShowIngredients(const CraftRecipe& recipe) {
  // Stores the new id when it differs. For the same recipe just the owned counts can have changed,
  // so updating the labels is enough.
  if (!engine::SetIfChanged(m_shownRecipe, buttonItemId)) {
    for (const auto& card : m_costItems) {
      card->SetLabel(LocalItemUtils::GetItemCount(card->RedeemData()->data), CostButton::LabelStyle::Requirement);
    }
    return;
  }
  const auto& costs = recipe.craftReqs;
  if (costs.size() > kMaxIngredients) {
    engine::log::Warning(
        "There are more craft requirements than the Craft UI supports. Requirements Count: {}, Max Allowed: {}",
        costs.size(), kMaxIngredients);
  }
  // The references are dropped before the cards they point to are destroyed.
  m_costItems.clear();
  UIHelper::DestroyChildren(&Grid->Owner());
  for (const RedeemerObject& cost : costs) {
    // Costs beyond the sixth get no card, but they are still part of the order's price.
    if (m_costItems.size() == kMaxIngredients) break;
    CostButton* card = CostItemFactory::AddRequirement(Grid->Owner(), cost);
    // Taken before the card is added, so the names run from RecipeItem0 to at most RecipeItem5. A
    // rarity ring, where there is one, gets the number of its card.
    const std::string index = std::to_string(m_costItems.size());
    card->Owner().SetName("RecipeItem" + index);
    if (auto* ring = Hux::Util::GetObjectExactMatch(&card->Owner(), "RarityRing")) ring->SetName("RarityRing" + index);
    card->OnGotoButton += {this, &ParallelCraftUI::OnGoto};
    m_costItems.emplace_back(card);
  }
  // Up to three cards are enlarged: a cell of 100 at scale 1.24 takes 124 units of the parent.
  // From four cards on, a cell takes 95.
  const bool isLarge = costs.size() < 4;
  Grid->cellWidth = isLarge ? 100 : 95;
  Grid->Owner().SetLocalScale(Vector3(isLarge ? 1.24f : 1));
  // Has to come last, because the layout depends on the cards and on the cell width.
  Grid->Reposition();
}

// ---- Player actions

// Stays open while the tutorial blocks taps. This tap can still get through, because the tutorial's overlay may not
// have loaded yet.
void ParallelCraftUI::OnTappedOutside() {
  if (NUETapBlocker::IsBlockingTaps()) return;
  AudioClick::Play();
  CloseWindow();
}

void ParallelCraftUI::OnDraggedOutside() {
  if (!NUEUtils::IsNUEOnRails()) CloseWindow();
}

// The first tap selects a recipe, the second shows its details. Locked recipes only show their details.
void ParallelCraftUI::OnSlotTapped(CraftState& slot) {
  AudioClick::Play();
  if (slot.GetMode() == CraftState::Mode::Unlocked && slot.GetCraftId() != buttonItemId) {
    return SelectCraft(slot.GetCraftId());
  }
  const DisplayableGood* good = LocalRecipeUtils::GetItem(slot.GetCraftId());
  // A slot whose id leads to no item just plays the click.
  if (good) ItemModal::Open({.data = good, .handleFind = true});
}

void ParallelCraftUI::OnSpeedUp(CraftState& slot) {
  AudioClick::Play();
  // Selects the slot first, so that the panel behind the popup shows the same recipe. This also
  // withdraws the offer of the maximum amount.
  SelectCraft(slot.GetCraftId());
  ItemSelectorPopup::Open(std::make_shared<CraftDataISDP>(slot.GetCraftId(), m_entityId));
}

// After the first order, a button offers the maximum amount.
void ParallelCraftUI::OnCraft() {
  // Takes effect when ShowRecipe runs next, which Order brings about by marking the window stale.
  isMaxCraftMode = true;
  TryToCraft(1);
}

void ParallelCraftUI::OnCraftMax() {
  const Building building = FindBuilding();
  // Computed anew at the tap, because the number on the button dates from the last refresh. A
  // result of 0 is ignored by TryToCraft.
  if (building) TryToCraft(CraftUtils::GetMaxPossibleCraftTillLimit(*building, buttonItemId));
}

// Checks the queue and storage before the price, so the player is not asked to buy goods for an
// order that has no room.
void ParallelCraftUI::TryToCraft(std::int32_t amount) {
  const Building building = FindBuilding();
  if (!building || amount < 1) return;
  bool canQueue = false, canStore = false;
  // On a refusal, canStore tells the reasons apart: if the result could be stored, the limit is
  // what stands in the way.
  if (!CraftUtils::CanCraft(*building, buttonItemId, amount, canQueue, canStore)) {
    return FloatingTextManager::SpawnTextUI(canStore ? "ID_CRAFT_AT_LIMIT" : "ID_CRAFT_STORAGE_FULL");
  }
  const auto cost = CraftQueue::CostOf(buttonItemId, amount);
  if (LocalPlayerUtils::CanApplySpends(cost, /*ignoreBuyable=*/false)) {
    // The effects play just for an accepted order. A refused one leaves the window to the refresh
    // that Order requests.
    if (Order(amount, /*buyMissing=*/false)) PlayCraftFeedback(amount);
    return;
  }
  // The popup's callbacks do not carry the amount, so OnDeficitBought reads it from here.
  craftAmount = amount;
  CraftDeficitPopup::Open(cost, {this, &ParallelCraftUI::OnFindMissing}, {this, &ParallelCraftUI::OnDeficitBought});
}

// Sends whatever recipe is selected now, so the selection must still be the one for which the
// caller determined the amount.
bool ParallelCraftUI::Order(std::int32_t amount, bool buyMissing) {
  m_isStale = true;  // also after a refusal, which means that something has changed
  return ZindleManager::TryCommand(std::make_shared<Zindle::Crafting::StartCraft>(
      buttonItemId, LocalPlayerUtils::HomeBase()->baseId, m_entityId, amount, buyMissing));
}

// The popup stays open while the same order can be bought again.
void ParallelCraftUI::OnDeficitBought() {
  const bool isOrdered = Order(craftAmount, /*buyMissing=*/true);
  // Looked up after the order, because CanCraft must judge a repetition and not the order just
  // sent. After buying 3, the popup stays open if another 3 would still fit.
  const Building building = FindBuilding();
  if (isOrdered && building && CraftUtils::CanCraft(*building, buttonItemId, craftAmount)) {
    AudioSpend::Play();
    return FloatingTextManager::SpawnTextUI(
        Localizer::Substitute("ID_AMOUNT_CRAFT_STARTED", "amount", std::to_string(craftAmount)));
  }
  CraftDeficitPopup::Close();
  // A refused order closes the popup without this message, since the limit was not the reason to
  // close it.
  if (isOrdered) FloatingTextManager::SpawnTextUI("ID_CRAFT_AT_LIMIT");
}

// Waits until the window is gone. Otherwise, if the item is made in the same building, the guide to it would begin in
// the closing window.
static engine::Routine FindOnceClosed(std::string item, std::string type, bool needDelay) {
  while (ParallelCraftUI::Instance()) co_await engine::NextFrame();
  // The strings are parameters by value and live in the coroutine's frame, so they remain valid
  // after the window and its cards are gone.
  HomeMapController::RegionFindItem(item, type, needDelay);
}

void ParallelCraftUI::OnFindMissing(CostButton* card) {
  // Copied rather than referenced, since the card may not outlive the popup. A card without redeem
  // data supplies its go-to item instead.
  const std::string item = card->RedeemData() ? card->RedeemData()->data : card->m_gotoItem;
  CraftDeficitPopup::Close();  // may destroy the card
  CloseWindow();
  if (item.empty()) return engine::log::Error("Cannot find any item data for CraftButton CB");
  Hux::Coroutines::Run(FindOnceClosed(item, "Collect", /*needDelay=*/true));
}

void ParallelCraftUI::OnGoto(CostButton* card) {
  // Started before the window closes, while the card can still be read. The routine waits anyway,
  // because the instance is still set.
  Hux::Coroutines::Run(FindOnceClosed(card->m_gotoItem, card->m_gotoType, /*needDelay=*/false));
  CloseWindow();
}

void ParallelCraftUI::OnCraftUpdated(const Building&, const std::string& recipeId, int collected) {
  m_isStale = true;
  // Doobers go by the id of the item, so the recipe id is resolved first. Updates that collect
  // nothing just cause a refresh.
  const Item* good = collected > 0 ? LocalRecipeUtils::GetItem(recipeId) : nullptr;
  if (good) RegionViewUtils::SpawnDoobers(good->id, collected, Owner().Position(), 1.5f);
}

// ---- Order effects

void ParallelCraftUI::PlayCraftFeedback(std::int32_t amount) {
  const CurveManager& curves = CurveManager::Instance();
  VFXManager::CreateFX(amount > 1 ? "ui_buildMenuCTAVFX" : "ui_craftCTAVFX", CraftButton->Owner().Position(),
                       engine::kNoRotation, Vector3(1), {}, /*max=*/1000);
  for (const auto& card : m_costItems) {
    // The card holds the quantity for one craft, so it is multiplied by the amount ordered.
    const auto needed = static_cast<float>(amount * card->RedeemData()->quantity);
    // Rounds up, so a remainder gets its own icon: 4 crafts of 5 goods at 8 goods per icon give 20
    // / 8 = 2.5, hence 3 icons. The lower bound of 1 prevents a division by zero.
    const float icons = std::ceil(needed / static_cast<float>(std::max(curves.cr_costItemsPerDoober, 1)));
    // Each ingredient sends at least one icon. The inner maximum keeps the upper bound from
    // falling below 1, which std::clamp does not allow.
    for (int i = 0; i < std::clamp(static_cast<int>(icons), 1, std::max(1, curves.cr_costItemsMax)); ++i) {
      // Icons of one card leave one after another. With a burst delay of 0.1 they start at 0, 0.1
      // and 0.2, each plus a random extra.
      FlyIcon(*card,
              curves.cr_burstDelay * static_cast<float>(i) + engine::random::Range(0.f, curves.cr_burstDelayVariance));
    }
  }
  if (CraftState* slot = FindSlot(buttonItemId)) slot->Pulse();
}

// Lets an icon of an ingredient fly to the slot. Sprites are cheaper than textures, but only common goods have them.
void ParallelCraftUI::FlyIcon(const CostButton& card, float delay) {
  const CraftState* slot = FindSlot(buttonItemId);
  const std::string& item = card.RedeemData()->data;
  const bool hasSprite = DooberManager::HasSprite(item);
  // No icon is taken without a target slot, so the pool does not advance for nothing.
  CraftCostMotionController* icon = slot ? TakeIcon(hasSprite ? m_sprites : m_textures) : nullptr;
  if (!icon) return;
  if (hasSprite) {
    Hux::Util::FindComponent<toolkit::Sprite>(&icon->Owner())
        ->SetSpriteName(DooberManager::GetCollectionSpriteName(item));
  } else {
    Hux::Util::FindComponent<Hux::UITextureRef>(&icon->Owner())->SetBaseTexturePath(card.iconPath());
  }
  const CurveManager& curves = CurveManager::Instance();
  // Cards and slots have different parents, while the icons are children of the window. Both ends
  // are therefore converted to the window's space.
  const auto positionOf = [this](const engine::SceneObject& object) {
    return UIHelper::LocalToLocal(object.LocalPosition(), *object.Parent(), Owner());
  };
  const float spread = curves.cr_costMotionPositionVariance;
  // Added to the end point alone, so icons leave from the card and land scattered around the slot.
  const Vector3 offset(engine::random::Range(-spread, spread), engine::random::Range(-spread, spread), 0);
  icon->StartMotion({.start = positionOf(card.Owner()),
                     .end = positionOf(slot->Owner()) + offset,
                     .duration = curves.cr_costItemFlyDuration * engine::random::Range(0.95f, 1.1f),
                     .delay = delay,
                     .movement = curves.cr_costMotionPosition,
                     .alpha = curves.cr_costMotionAlpha,
                     .scale = curves.cr_costMotionScale,
                     .arc = curves.cr_costMotionYOffset,
                     .minScale = curves.cr_costMotionScaleMin,
                     .maxScale = curves.cr_costMotionScaleMax,
                     .height = curves.cr_costMotionYOffsetMax});
}

CraftCostMotionController* ParallelCraftUI::TakeIcon(IconPool& pool) {
  constexpr std::size_t kMaxIcons = 50;
  const std::size_t index = pool.next;
  // The pool grows by one icon per call up to 50 and then starts over. Calls 1 to 50 create icons
  // 0 to 49, and call 51 takes icon 0 again, even if it is still flying.
  pool.next = (index + 1) % kMaxIcons;
  if (index == pool.icons.size()) {
    // The pool's address selects the prefab, because FlyIcon expects a sprite component on icons
    // of one pool and a texture component on those of the other.
    const auto& source = &pool == &m_sprites ? CostSprite : CostTexture;
    pool.icons.emplace_back(Hux::Util::AddChild(&Owner(), source)->Get<CraftCostMotionController>());
  }
  return pool.icons[index].Get();
}

// ---- Arrows

void ParallelCraftUI::PointToCraftItem(std::string_view recipeId) {
  const CraftState* slot = FindSlot(recipeId);
  if (!slot) return;
  // The sides are mirrored: for a slot 100 wide the offset is 60 on the left side and -60 on the
  // right, and the arrow turns to match.
  const bool isLeft = slot->Index() < kSlotsPerSide;
  const float distance = 0.6f * static_cast<float>(slot->Owner().Get<toolkit::Widget>()->Width());
  CalloutUI::PointToUI(slot->Owner(), {isLeft ? distance : -distance, 0, 0}, isLeft ? 270 : 90, 5);
}

void ParallelCraftUI::PointToCraftButton() {
  const Vector3 corner(static_cast<float>(CraftButton->Width()), static_cast<float>(CraftButton->Height()), 0);
  // For a button of 200 by 80 the offset is (120, 48), just beyond the corner at (100, 40) if
  // positions count from its center.
  CalloutUI::PointToUI(CraftButton->Owner(), 0.6f * corner, 315, 2.3f);
}
