/*
 * Turns dispatched actions into a new MenuState. What a screen requests and what the tutorial
 * allows are stored apart and meet only in IsFlagSet, so either side can change without losing the
 * other. The handlers that change the state copy it, edit the copy and pass it to SetState; those
 * for flags and for the header's mode skip this if nothing differs. A tap on a currency leaves the
 * state alone and opens the store or a window about the resource.
 */
#include "client/ui/hud/MenuStore.h"

#include "client/region/scene/HomeMapController.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/store/StoreWindow.h"
#include "client/ui/items/ItemModal.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/UISurfaceQueueManager.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/finder/FinderControllerView.h"
#include "engine/core/Find.h"

bool MenuState::IsFlagSet(::HUDVisibilityFlags flag) const {
  // On the tutorial's side, Default means no limit, although the preset itself lacks bits such as
  // those of WindowHeader. Without this case, a window's header would stay hidden even with no
  // restriction. Other values act as a mask.
  const bool isAllowed =
      NUEVisibilityFlags == ::HUDVisibilityFlags::Default || Hux::Flag::IsSet(NUEVisibilityFlags, flag);
  return isAllowed && Hux::Flag::IsSet(HUDVisibilityFlags, flag);
}

bool MenuState::IsFlagSet(::HUDCurrencyFlags flag) const {
  // Unlike for the parts of the HUD, Default is an ordinary mask here. It lacks Shield, so a
  // request for Region shows no shield until the tutorial allows more.
  return Hux::Flag::IsSet(NUECurrencyFlags, flag) && Hux::Flag::IsSet(HUDCurrencyFlags, flag);
}

MenuStore::MenuStore() {
  RegisterHandler(&MenuStore::OnAllowedVisibilityFlags);
  RegisterHandler(&MenuStore::OnAllowedCurrencyFlags);
  RegisterHandler(&MenuStore::OnVisibilityFlags);
  RegisterHandler(&MenuStore::OnCurrencyFlags);
  RegisterHandler(&MenuStore::OnHeaderState);
  RegisterHandler(&MenuStore::OnHeaderMode);
  RegisterHandler(&MenuStore::OnToggleHud);
  RegisterHandler(&MenuStore::OnCurrencyTapped);
  ListenToMap();
}

// Ignores values that have not changed, because the HUD renders after each change of the store.
template <auto field>
void MenuStore::Change(auto value) {
  if ((*GetState()).*field == value) return;
  State newState = *GetState();
  newState.*field = value;
  SetState(std::move(newState));
}

void MenuStore::OnVisibilityFlags(const SetHUDVisibilityFlags& action) {
  Change<&State::HUDVisibilityFlags>(action.flags);
}

void MenuStore::OnCurrencyFlags(const SetHUDCurrencyFlags& action) { Change<&State::HUDCurrencyFlags>(action.flags); }

void MenuStore::OnAllowedVisibilityFlags(const SetNUEVisibilityFlags& action) {
  Change<&State::NUEVisibilityFlags>(action.flags);
}

void MenuStore::OnAllowedCurrencyFlags(const SetNUECurrencyFlags& action) {
  Change<&State::NUECurrencyFlags>(action.flags);
}

void MenuStore::OnHeaderMode(const SetWindowHeaderMode& action) {
  // Mode and title are compared and set together, so that a change of both notifies the HUD once.
  if (GetState()->HeaderMode == action.mode && GetState()->HeaderTitle == action.title) return;
  State newState = *GetState();
  newState.HeaderMode = action.mode;
  newState.HeaderTitle = action.title;
  SetState(std::move(newState));
}

void MenuStore::OnHeaderState(const SetHUDHeaderState& action) {
  // Replaces the whole header, including fields that the sender left at their defaults, and sets
  // the state even if nothing differs. The flags stay as they are.
  State newState = *GetState();
  newState.HeaderMode = action.mode;
  newState.HeaderTitle = action.title;
  newState.HeaderSubtitle = action.subtitle;
  newState.HeaderLevel = action.level;
  newState.HeaderAlpha = action.alpha;
  newState.UpgradeObject = action.upgradeObject;
  newState.LeftButtonProps = action.leftButtonProps;
  newState.RightButtonMode = action.rightButtonMode;
  SetState(std::move(newState));
}

void MenuStore::OnToggleHud(const ToggleHudAction& action) {
  State newState = *GetState();
  // Showing the HUD again requests Default, not the flags from before it was hidden. The
  // tutorial's limits still apply.
  newState.HUDVisibilityFlags = action.bVisible ? ::HUDVisibilityFlags::Default : ::HUDVisibilityFlags::None;
  SetState(std::move(newState));
}

static void OpenCurrencyStore() {
  if (!FeatureBlockerManager::Instance().IsElementEnabled(GameElement::HUD_HC_STORE)) return;
  StoreWindow::Open(/*debugMode=*/false, StoreTab::Currency);
  Hux::WindowManager::Instance()->CloseTop(QueltWindowLayer::Modal());
}

// Returns an action that leads the player to more of the resource; null if there is none.
static Hux::Action<const engine::Value&> FindActionFor(std::string_view resourceId) {
  if (resourceId == "sc") return [](const engine::Value&) { Finder::FinderControllerView::Open("sc"); };
  // For cpvp, the map must have a valid target at the time of the tap; the check is not repeated
  // when the action runs.
  if (resourceId != "cpvp" || !HomeMapController::HasValidGoTo("pvp", 1, 1, "Tags")) return {};
  return [](const engine::Value&) { HomeMapController::RegionFindItem("pvp", "Tags"); };
}

void MenuStore::OnCurrencyTapped(const HUDCurrencyTapped& action) {
  if (UISurfaceQueueManager::IsRegionUIBlocked()) return;
  // HC leads to the store, so it needs no entry among the goods. For other currencies, a tap
  // without such an entry does nothing.
  if (action.currencyType == HUDCurrencyType::HC) return OpenCurrencyStore();
  const auto& goods = RulesFacade::Instance().rulesIndexer->displayableGoods;
  const auto good = engine::FindByKey(goods, action.resourceId);
  if (!good) return;
  ItemModal::Open({.data = good,
                   .cb = FindActionFor(action.resourceId),
                   .canPurchase = true,
                   .requiredAmount = 0,
                   .handleFind = true});
}
