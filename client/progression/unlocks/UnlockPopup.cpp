/*
 * Shows the requirements of one unlock and carries the unlock out when the player taps the button.
 * Open checks the id against the rules, SetupWindow copies the init data and takes the config, and
 * Refresh rebuilds the requirements there and again whenever the inventory changes. A tap runs
 * through UnlockSlot, which either confirms at once or opens a popup for what is lacking, and
 * ConfirmAndClose then unlocks, calls back and closes. focusKey and hidesHud record what the
 * window holds of the camera and the HUD. Unlock gives them up when a celebration takes over, and
 * TeardownWindow releases what is left.
 */
#include "client/progression/unlocks/UnlockPopup.h"

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/core/runtime/Util.h"
#include "client/fx/AudioClick.h"
#include "client/fx/AudioManager.h"
#include "client/fx/FloatingTextManager.h"
#include "client/kernel/WylLogger.h"
#include "client/progression/quests/region/QuestCameraController.h"
#include "client/progression/quests/screens/QuestScreens.h"
#include "client/progression/tours/CalloutUI.h"
#include "client/progression/tutorial/rules/NUEStatus.h"
#include "client/region/celebrations/SkyreaverUnlockCelebrationController.h"
#include "client/region/celebrations/StrongholdUnlockCelebrationController.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/RegionManager.h"
#include "client/region/scene/HomeMapController.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/UnlocksConfig.h"
#include "client/rules/progression/UnlockRules.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerFacts.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxInventoryListener.h"
#include "client/ui/items/CostItemFactory.h"
#include "client/ui/items/CraftDeficitPopup.h"
#include "client/ui/kit/NoxPopup.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/RequirementUtils.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/kit/UIHelper.h"
#include "client/ui/window/MakeClosingData.h"
#include "engine/core/SetIfChanged.h"
#include "engine/core/Text.h"

REGISTER_CLASS(UnlockPopup, Hux::Window);

// Lets conditions of the tutorial ask for the popup of a certain unlock.
static const WindowSubject shownUnlock("UnlockPopup", [](const Hux::WindowInfo&, const std::string& unlockId) {
  return UnlockPopup::Instance() && UnlockPopup::Instance()->unlockId() == unlockId;
});

// If the rules have no such unlock, only tells the player that the feature is disabled.
Hux::WindowInfoPtr UnlockPopup::Open(std::string_view unlockId, const Hux::Action<bool>& confirmCallback,
                                     engine::SceneObject* giver, std::string_view entityId) {
  if (FeatureBlockerManager::Instance().IsElementDisabled(GameElement::UNLOCK_UI)) return nullptr;
  // SetupWindow reads the config again by the same id and dereferences it without a check, so an
  // unknown id must be turned away here.
  if (!WorldRulesFacade::Instance().GetUnlocksConfig(unlockId)) {
    WylCommon::WylLogger::GetLogger<UnlockPopup>().Error("Couldn't load config for id: {0}", unlockId);
    FeatureKillManager::DisabledUI();
    return nullptr;
  }
  return Window::Show(QueltWindowLayer::Popup(), "UnlockPopup",
                      InitInfo{std::string(unlockId), std::string(entityId), confirmCallback, giver});
}

// Only the id is converted to lower case, so `word` must be given in lower case.
static bool IdContains(std::string_view unlockId, std::string_view word) {
  return engine::ContainsText(engine::ToLower(unlockId), word);
}

void UnlockPopup::SetupWindow() {
  constexpr float kBodyOffset = 444;
  Window::SetupWindow();
  instance = this;
  // Without init data the window stays bare: config and unlockButton remain null, and no listener
  // is added that would use them.
  const auto* data = FindInitData<InitInfo>();
  if (!data) return;
  initInfo = *data;
  config = WorldRulesFacade::Instance().GetUnlocksConfig(initInfo.unlockId);
  Title->SetText(config->title);
  Description->SetText(config->description);
  Emblem->SetBaseTexturePath(config->GetFullTexturePath());
  unlockButton = StyleGuide::AddCtaButton(*UnlockButtonGuide);
  unlockButton->SetMode(CTAButton::Mode::OneLine);
  unlockButton->SetOnClickCallback({this, &UnlockPopup::UnlockSlot});
  // Refresh dereferences config and unlockButton, so both must be set before the inventory can
  // trigger it.
  Listen(WYL::NoxInventoryListener::OnInventoryChange, &UnlockPopup::OnInventoryChange);
  Refresh();
  // Ids with "slot" put the body at x = -444, others at x = 444.
  Body->SetLocalPosition({engine::ContainsText(initInfo.unlockId, "slot") ? -kBodyOffset : kBodyOffset, 0, 0});
  RegionManager* region = RegionManager::Instance();
  // The window either focuses the camera on the giver or fades out the HUD, not both. Only the
  // second case sets hidesHud, so that TeardownWindow brings back only what was hidden here.
  if (initInfo.giver) {
    focusKey = QuestCameraController::Focus(initInfo.unlockId, initInfo.giver.Get());
  } else if (region) {
    region->FadeOutHudElements();
    hidesHud = true;
  }
  StartRoutine(QuestScreens::DelayShow(&Owner(), {}));
}

// Points an arrow at the button for five seconds. The offset is minus half the button's size: a
// button of 200 by 80 gives (-100, -40, 0). Returns an empty key as long as SetupWindow has
// created no button.
std::string UnlockPopup::ShowArrowOnUnlockButton() {
  constexpr float kSeconds = 5;
  if (!unlockButton) return {};
  engine::SceneObject& button = unlockButton->Owner();
  const auto* widget = button.Get<toolkit::Widget>();
  const engine::Vector3 corner(-static_cast<float>(widget->Width()) / 2, -static_cast<float>(widget->Height()) / 2, 0);
  return CalloutUI::PointToUI(button, corner, CalloutUI::POINT_UP_RIGHT, kSeconds);
}

// Releases the camera and the HUD, unless a celebration has taken them over.
void UnlockPopup::TeardownWindow() {
  Window::TeardownWindow();
  QuestCameraController::Release(std::exchange(focusKey, {}), /*returnToPreviousLookAt=*/false);
  RegionManager* region = RegionManager::Instance();
  // SetIfChanged resets the flag and is true only if it was set, so the HUD is faded in once at
  // most.
  if (engine::SetIfChanged(hidesHud, /*value=*/false) && region) region->FadeInHudElements(0);
}

// Rebuilds the grid from nothing, which makes it fit to run after each inventory change. If the
// feature is switched off, a label says so in place of the description and the costs.
void UnlockPopup::Refresh() {
  const bool isActive = FeatureKillManager::IsFeatureActive(config->id);
  unlockButton->SetState(
      "ID_UNLOCK_BUTTON", {}, {}, isActive ? CTAButton::Style::Active : CTAButton::Style::Disabled,
      LocalPlayerUtils::CanUnlock(config->id) ? CTAButton::StyleColor::Primary : CTAButton::StyleColor::Secondary);
  FeatureLockLabel->Owner().SetActive(!isActive);
  Description->Owner().SetActive(isActive);
  CostsGrid->SetActive(isActive);
  UIHelper::DestroyChildren(CostsGrid);
  engine::SceneObject& costs = *CostsGrid;
  AddBuildings();
  for (const RedeemerObject& spend : config->spends) CostItemFactory::AddRequirement(costs, spend);
  if (config->RequiredPlayerLevel > 0) {
    CostItemFactory::AddCostItem(costs, {})->InitializePlayerLevelRequirement(config->RequiredPlayerLevel);
  }
  // Must come after the rows are added, as it counts them: an unlock without buildings, goods or a
  // level gets no heading.
  RequirementsLabel->Owner().SetActive(isActive && costs.ChildCount() > 0);
}

// Adds a row for each required building, with the level of the player's best matching building to
// compare. Requirements name either types or classes, and classes count only if there are no
// types.
void UnlockPopup::AddBuildings() {
  const RulesFacade& rules = RulesFacade::Instance();
  const auto addRequirement = [this](const BuildingConfig* required, const auto& ownBuilding) {
    // A building that the rules don't have gets no row. If the player owns none, the row shows
    // level 0.
    if (required) CostItemFactory::AddRequirement(*CostsGrid, *required, ownBuilding ? ownBuilding->level : 0);
  };
  const auto& [types, classes, levels] = CraftDeficitPopup::DeficitBuildingRequirements(*config);
  // Types and levels belong together by index. The shorter list sets the end: three types with two
  // levels give two rows.
  for (std::size_t i = 0; i < std::min(types.size(), levels.size()); ++i) {
    addRequirement(rules.GetBuildingConfigForType(types[i], levels[i], /*allowFail=*/true),
                   LocalBuildingUtils::GetHighestLevelBuildingOfType(types[i]));
  }
  for (std::size_t i = 0; types.empty() && i < std::min(classes.size(), levels.size()); ++i) {
    addRequirement(rules.GetBuildingConfigForClass(classes[i], LocalPlayerUtils::Faction(), levels[i]),
                   LocalBuildingUtils::GetHighestLevelBuildingOfClass(classes[i]));
  }
}

static void OnDeficitPopupFindButton(CostButton* button) {
  const std::string item = button->m_gotoItem, type = button->m_gotoType;  // closing the popup destroys the button
  const std::int32_t count = button->RedeemData() ? 1 : button->m_gotoCount;
  NoxPopup::CloseAllPopups();
  HomeMapController::RegionFindItem(item, type, /*needDelay=*/false, count);
}

// Tries three cases in order. If everything is there, it unlocks. If a requirement other than
// goods is lacking, buying can't help, so that popup gets no purchase callback. If only goods are
// lacking, the player may buy them and go on.
void UnlockPopup::UnlockSlot() {
  if (!FeatureKillManager::IsFeatureActive(config->id)) return;
  AudioSelect::Play();
  if (RequirementUtils::FulfillsRequirementsAndCosts(*config)) return ConfirmAndClose(/*buyMissing=*/false);
  if (!RequirementUtils::FulfillsRequirements(*config)) {
    CraftDeficitPopup::OpenWithBuildingReqs(config->spends, &OnDeficitPopupFindButton, *config);
    return;
  }
  // This window may be gone by the time the player buys, so the callback holds a Ref and checks
  // it.
  CraftDeficitPopup::Open(config->spends, &OnDeficitPopupFindButton, [self = engine::Ref(this)] {
    CraftDeficitPopup::Close();
    if (self) self->ConfirmAndClose(/*buyMissing=*/true);
  });
}

void UnlockPopup::ConfirmAndClose(bool buyMissing) {
  if (!UnlockRules::CanUnlock(*config, LocalPlayer())) {  // something else must be unlocked first
    return FloatingTextManager::SpawnTextUI("ID_MISSING_REQUIREMENTS");
  }
  Unlock(buyMissing);
  if (initInfo.confirmationCallback) initInfo.confirmationCallback(buyMissing);
  // Closing comes last, because TeardownWindow acts on the focusKey and hidesHud that Unlock
  // leaves behind.
  CloseWindow(Hux::MakeClosingData(true));
}

// Unlocks what the window shows. In the home base, a celebration shows the opening of the commons or the new army.
void UnlockPopup::Unlock(bool buyMissing) {
  const bool isArmy = IdContains(initInfo.unlockId, "slot");
  // Must be read before the unlock, which raises the count. Indices start at 0: with two armies
  // unlocked, the new one has index 2.
  const std::int32_t armyIndex = ClientCommanderUtils::GetNumUnlockedMarches();  // index of the new army
  // Captures a copy of initInfo rather than the window, since a celebration may run it after the
  // window has closed.
  const auto unlock = [info = initInfo, buyMissing] {
    LocalPlayerUtils::DoUnlock(info.unlockId, info.entityId, buyMissing);
  };
  const RegionManager* region = RegionManager::Instance();
  auto* celebration = region ? region->StrongholdUnlockCelebrationController() : nullptr;
  // Here the celebration receives both the camera focus and the unlock itself. Clearing hidesHud
  // and focusKey keeps TeardownWindow from taking the scene back while the window closes.
  if (celebration && !isArmy && IdContains(initInfo.unlockId, "commons")) {
    hidesHud = false;
    return celebration->StartCelebration(std::exchange(focusKey, {}), unlock);
  }
  unlock();
  // The army is unlocked first and celebrated afterwards. If no celebration starts, focusKey and
  // hidesHud stay as they are, and TeardownWindow releases them as usual.
  if (isArmy && SkyreaverUnlockCelebrationController::Celebrate(armyIndex, focusKey)) {
    focusKey.clear();
    hidesHud = false;
    WylGameplay::AudioManager::Play("ui_commander_slotunlock");
  }
}
