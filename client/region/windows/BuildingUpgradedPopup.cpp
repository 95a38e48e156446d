/*
 * Queues the popup that celebrates a building's new level, fills it and closes it. Open checks
 * that the level unlocks something, blocks the tutorial and hands ShowNow to the surface queue.
 * When its turn comes, ShowNow creates the window with the building as init data, from which
 * SetupWindow fills in the texts and cards. The tutorial block set in Open is decided anew when
 * the popup closes, and is lifted by ReportOnceAllIsClosed as soon as no window is open.
 */
#include "client/region/windows/BuildingUpgradedPopup.h"

#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/fx/CurveManager.h"
#include "client/fx/VFXManager.h"
#include "client/progression/levelups/AspirationalCard.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/region/data/BuildingData.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/FeatureKillManager.h"
#include "client/ui/kit/NoxModal.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/UISurfaceQueueManager.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/widgets/UIUtils.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/render/ShaderLODController.h"
#include "engine/core/Find.h"
#include "toolkit/motion/Tweens.h"

REGISTER_CLASS(BuildingUpgradedPopup, Hux::Window);

using Hux::WindowManager;
using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ViewContext;

// Null means that the level has no entry among the unlocks of this building type, so callers must
// test the result.
static const std::vector<AspirationalItem>* UnlocksOfLevel(const BuildingData& building) {
  const std::string type(std::string_view(building.Config()->BuildingType));
  return engine::FindByKey(RulesFacade::Instance().aspirationalsController->GetUnlocks(type, IDType::BuildingType),
                           building.level);
}

// Runs on stack changes and waits until the last window has gone. It unsubscribes before it
// dispatches, so windows that the action opens and closes cannot cause a second report.
static void ReportOnceAllIsClosed(const Hux::WindowLayer*) {
  if (UIUtils::AreWindowsOpen()) return;
  WindowManager::Instance()->StackChangeNotification -= &ReportOnceAllIsClosed;
  NUEStore::Instance().SetNUEBlocked(false);  // the action below may start a tutorial module
  Dispatcher::Dispatch(BuildingUpgradedAspirationalClosed{});
}

// Popups are closed here again because others may have opened since Open queued this one.
static void ShowNow(const engine::Value& building, const engine::Action<>& done) {
  WindowManager::Instance()->CloseAll(QueltWindowLayer::Popup());
  UISurfaceQueueManager::CallWhenClosed(NoxModal::Show<BuildingUpgradedPopup>(building), [done] {
    // Runs before the flag is read, so that the queue has heard of the end of this popup when it
    // is asked what still blocks the region.
    if (done) done();
    // Another building's new level may still be waiting to be celebrated.
    const auto* surfaces = UISurfaceQueueManager::Instance();
    NUEStore::Instance().SetNUEBlocked(surfaces &&
                                       surfaces->HasPropertyFlag(UISurfaceQueueManager::PropertyFlags::BlockRegionUI));
  });
}

void BuildingUpgradedPopup::Open(const BuildingPtr& building) {
  constexpr float kSecondsUntilLevelIsSeen = 1, kTimeoutSeconds = 90;
  auto* surfaces = UISurfaceQueueManager::Instance();
  if (!surfaces || !FeatureKillManager::IsFeatureActive(FeatureKillManager::COMMONS_ASPIRATIONALS)) return;
  if (auto* windows = WindowManager::Instance()) windows->CloseAll(QueltWindowLayer::Popup());
  // Must stay ahead of the block below: without a popup there would be no closing to lift it.
  if (!UnlocksOfLevel(*building)) return;
  NUEStore::Instance().SetNUEBlocked(true);  // no tutorial step starts before the player has seen this
  surfaces->Add(&ShowNow, kSecondsUntilLevelIsSeen, kTimeoutSeconds, building,
                UISurfaceQueueManager::TriggerFlags::Immediate, UISurfaceQueueManager::PropertyFlags::BlockRegionUI);
}

// Plays a burst once `stamp` has landed on the window.
static void AddBurst(engine::SceneObject& stamp, float scale) {
  // The position is read when the tween finishes, not now, so the burst appears where the stamp is
  // at that moment.
  stamp.Get<toolkit::ScaleTween>()->onFinished += [object = engine::Ref(&stamp), scale] {
    VFXManager::CreateFX("ui_buildMenuCTAVFX", object->Position(), engine::kNoRotation, engine::Vector3(scale), {},
                         /*max=*/1000);
  };
}

void BuildingUpgradedPopup::SetupWindow() {
  ShaderLODController::Initialize();
  Window::SetupWindow();
  const auto building = InitData<BuildingPtr>();
  Headline->SetText(
      Hux::Localizer::Substitute("ID_BUILDING_UPGRADED_POPUP_TITLE", "buildingName", building->Config()->FlavorName()));
  LevelLabel->SetText(std::to_string(building->level));
  AddBurst(*LevelLabel->Owner().Parent(), 0.65f);
  AddBurst(Headline->Owner(), 2.2f);
  Scroller->Owner().Parent()->Get<toolkit::PositionTween>()->curve =
      CurveManager::Instance().AspirationalUnlockIntroCurve;
  const auto row = ViewContext::Bind("Cards");
  // Looked up again rather than passed on from Open: the building is shared, and its level may
  // have changed while the popup was queued. Without unlocks the row stays empty.
  if (const auto* items = UnlocksOfLevel(*building)) {
    constexpr std::size_t kCardsInView = 5;
    // Five cards fit and are centred; from six on the list starts at the left, so that the first
    // card is in view.
    Scroller->contentPivot = items->size() > kCardsInView ? toolkit::Pivot::Left : toolkit::Pivot::Center;
    AspirationalCard::AddCards(*row, *items, AspirationalItem::State::NextUnlock);
  }
  ViewContext::RenderHierarchy(row, Cards->Parent());
  // A free function is subscribed, not a method, because it has to run after this window is gone.
  // It removes itself.
  WindowManager::Instance()->StackChangeNotification += &ReportOnceAllIsClosed;
}

void BuildingUpgradedPopup::TeardownWindow() {
  ShaderLODController::ProcessDisable();
  Window::TeardownWindow();
}

// Clips the models on the cards to the list again in each frame, because the list slides in.
void BuildingUpgradedPopup::OnLateUpdate() { Hux::UIUtils::SetChildrenShadersToUIMode(*Cards, true); }

void BuildingUpgradedPopup::OnTapped() {
  AudioClick::Play();
  // A tap that cut the entrance short is used up by that; the window closes on a tap that finds
  // nothing left to skip.
  if (!EndEntrance()) CloseWindow();
}

// Skips to the end of all tweens of the template that play only once.
bool BuildingUpgradedPopup::EndEntrance() {
  using toolkit::Tween;
  std::vector<Tween*> tweens;
  Owner().GetAllInChildren(tweens);
  // Looping tweens must be dropped, since they never end: with one in the list, EndEntrance would
  // return true on each tap and the popup would not close.
  std::erase_if(tweens, [](const Tween* it) { return !it->IsEnabled() || it->style != Tween::Style::Once; });
  if (tweens.empty()) return false;
  // Has to come before the loop below, which finishes the tweens. A stamp still in motion gets its
  // burst from that loop, a landed one from here, so each bursts once per skip.
  for (engine::SceneObject* stamp : {LevelLabel->Owner().Parent(), &Headline->Owner()}) {
    auto* landing = stamp->Get<toolkit::ScaleTween>();
    if (!landing->IsEnabled()) landing->onFinished();  // repeats the burst of a stamp that has already landed
  }
  for (Tween* tween : tweens) {
    tween->Sample(1);
    tween->SetFactor(1);
    tween->PlayForward();  // finishes the tween
  }
  return true;
}
