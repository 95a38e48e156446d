// Tutorial actions for the roosts of the home base, screen transitions and changes of the game mode.

#include "client/modes/GameModeCog.h"
#include "client/modes/region/RegionMode.h"
#include "client/modes/VisualTransitionCog.h"
#include "client/modes/world/WorldModeInitData.h"
#include "client/progression/tutorial/actions/StepPositions.h"
#include "client/progression/tutorial/actions/StepTable.h"
#include "client/region/celebrations/SkyreaverUnlockCelebrationController.h"
#include "client/region/data/BaseData.h"
#include "client/region/perches/SkyreaverRoostController.h"
#include "client/region/RegionManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/startup/AccountSelectCameraDirector.h"
#include "client/startup/faction/FactionSelectManager.h"
#include "client/ui/kit/TransitionOverlay.h"

using WylGameplay::GameModeCog;
using WylGameplay::TransitionType;

// ---- Roosts in the home base

static void ShowUnlockSkyreaver(const StepCall&) {
  const auto* region = RegionManager::Instance();
  const auto* roosts = region ? region->SkyreaverRoostController() : nullptr;
  // The region, its controller or the unlockable roost may be missing, and then nothing happens.
  // Passing false to HideSkyreaver is what makes the skyreaver appear.
  if (roosts && roosts->Unlockable) roosts->Unlockable->HideSkyreaver(false);
}

static void UnlockMarchSlot(const StepCall& call) {
  const auto* region = RegionManager::Instance();
  auto* celebration = region ? region->SkyreaverUnlockCelebrationController() : nullptr;
  const auto* camera = RegionManager::ActiveCameraDirector();
  // The call below dereferences both the camera's transform and the controller's point, so it
  // needs the two objects. The slot's number is read only after this check.
  if (!celebration || !camera) return;
  celebration->StartCelebration(*camera->GuideCurrentTransform, *celebration->LookatPoint, {}, call.Integer(),
                                /*wantsPopup=*/false);
}

static void HideSkyreaverRoost(const StepCall& call) {
  // The value is the roost's index. It is read before the search, so text that isn't a number is
  // reported even if there is no such roost.
  if (auto* roost = StepPositions::FindRoost(call.Integer())) roost->HideSkyreaver(true);
}

static void ShowSkyreaverRoost(const StepCall& call) {
  auto* roost = StepPositions::FindRoost(call.Integer());
  if (!roost) return;
  roost->HideSkyreaver(false);
  roost->StartStopInjuredAnimation(true);
}

static void SkyreaverLand(const StepCall&) {
  // Takes no parameter and uses roost 0, as BlockSkyreaverDelivery does. The skyreaver is made
  // visible before its intro animation plays, since an earlier step may have hidden it.
  auto* roost = StepPositions::FindRoost(0);
  if (!roost) return;
  roost->HideSkyreaver(false);
  roost->PlayIntroAnimation(0);
}

static void SkyreaverTakeOff(const StepCall& call) {
  if (auto* roost = StepPositions::FindRoost(call.Integer())) roost->PlayTakeOff();
}

static void BlockSkyreaverDelivery(const StepCall& call) {
  // Anything but "0" blocks, also an empty value: a row without a value blocks the delivery, and a
  // later row with "0" allows it again. That is why the table asks for no parts.
  if (auto* roost = StepPositions::FindRoost(0)) roost->BlockAutoDelivery(call.value != "0");
}

// ---- Screen transitions

template <class Transition>
static void UseOverlay(const Transition& transition) {
  // Checks for the overlay in one place, so that the lambdas in the table can use it directly.
  // Without an overlay, the transition is skipped.
  if (auto* overlay = TransitionOverlay::Instance()) transition(*overlay);
}
static const engine::Color kBlack(0, 0, 0, 1);

// Covers the screen with clouds. Later steps change the game mode behind them, and remove them.
static void CloudTransitionStart(const StepCall&) {
  const auto* modes = GameModeCog::GetInstance();
  auto* visualTransition = WylGameplay::VisualTransitionCog::GetInstance();
  if (!modes || !visualTransition) return;
  // Only two modes start a transition here: the region pulls out while its camera plays its outro,
  // and the choice of a faction pushes in. In any other mode the action has no effect.
  if (modes->GetCurrentStateName() == modes->MODE_REGION) {
    visualTransition->StartTransition(TransitionType::PullOut);
    WylGameplay::RegionMode::CameraOutro();
  } else if (modes->GetCurrentStateName() == modes->MODE_NUE_CHOOSE_FACTION) {
    visualTransition->StartTransition(TransitionType::PushIn);
    const auto* scene = WylApp::FactionSelectManager::Instance();
    // The director sits on the object that owns the scene's camera. If it is missing, the
    // transition started above still runs, just without the zoom.
    auto* camera = scene && scene->Camera ? scene->Camera->Owner().Get<WylApp::AccountSelectCameraDirector>() : nullptr;
    if (camera) camera->ZoomToCloudTransition();
  }
}

// ---- Modes

// Returns None if the row says "DisableCloudTransition", because clouds already cover the screen. Otherwise returns
// nothing, so that the mode uses its own transition.
static std::optional<TransitionType> TransitionOf(const StepCall& call) {
  // An empty value or any other text also leaves the choice to the mode. `None` is not the same as
  // nothing: it explicitly asks for no transition.
  if (call.value != "DisableCloudTransition") return std::nullopt;
  return TransitionType::None;
}

static void EnterRegion(const StepCall& call) {
  auto* modes = GameModeCog::GetInstance();
  if (!modes) return;
  modes->TransitionTo(modes->MODE_REGION, RegionModeInitData{LocalPlayerUtils::HomeBase()->baseId, {}, {}},
                      TransitionOf(call));
}

static void EnterWorld(const StepCall& call) {
  auto* modes = GameModeCog::GetInstance();
  if (modes) modes->TransitionTo(modes->MODE_WORLD, WorldModeInitData{}, TransitionOf(call));
}

// FadeOut and FadeIn are separate entries, so that other actions can run between them, while
// FadeOutFadeIn does both in one call. A new entry needs a keyword that no other table uses,
// because only the first one collected is kept.
StepTable StageActions() {
  static const StepAction actions[] = {
      {"ShowUnlockSkyreaver", 0, 0, ShowUnlockSkyreaver},
      {"UnlockMarchSlot", 1, 1, UnlockMarchSlot},
      {"HideSkyreaverRoost", 1, 1, HideSkyreaverRoost},
      {"ShowSkyreaverRoost", 1, 1, ShowSkyreaverRoost},
      {"SkyreaverLand", 0, 0, SkyreaverLand},
      {"SkyreaverTakeOff", 1, 1, SkyreaverTakeOff},
      {"BlockSkyreaverDelivery", 0, 1, BlockSkyreaverDelivery},

      {"FadeOut", 0, 0,
       [](const StepCall&) {
         UseOverlay([](auto& overlay) { overlay.TransitionFadeOut(1, kBlack, /*disableInput=*/true); });
       }},
      {"FadeIn", 0, 0, [](const StepCall&) { UseOverlay([](auto& overlay) { overlay.TransitionFadeIn(1); }); }},
      {"SquintThenFadeIn", 0, 0,
       [](const StepCall&) {
         UseOverlay([](auto& overlay) { overlay.TransitionSquintThenFadeIn(1, /*disableInput=*/false); });
       }},
      {"FadeOutFadeIn", 0, 0,
       [](const StepCall&) {
         UseOverlay([](auto& overlay) { overlay.TransitionInOut(0, 1, 1.2f, kBlack, /*disableInput=*/true); });
       }},
      {"CloudTransitionStart", 0, 0, CloudTransitionStart},
      {"CloudTransitionEnd", 0, 0,
       [](const StepCall&) { UseOverlay([](auto& overlay) { overlay.TransitionCloudFadeThenSquint(); }); }},
      {"EnterRegion", 0, 1, EnterRegion},
      {"EnterWorld", 0, 1, EnterWorld},
  };
  return actions;
}
