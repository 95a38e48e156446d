#include "client/progression/tutorial/overlays/NUEBaseViewComponent.h"

#include <algorithm>
#include <array>
#include <utility>

#include "client/combat/scene/entity/SimEntityManager.h"
#include "client/modes/GameModeCog.h"
#include "client/progression/tutorial/reactions/NUEActions.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/progression/tutorial/store/NUETapBlocker.h"
#include "client/region/data/BaseData.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/scene/RegionGameObjectStore.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxCriticalError.h"
#include "client/session/NoxTimeManager.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/view/ViewRoot.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Find.h"
#include "engine/core/SetIfChanged.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/scene/World.h"
#include "toolkit/core/Panel.h"
#include "toolkit/input/Listener.h"

using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;
using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ElementPtr;
using toolkit::Listener;
using toolkit::Widget;
using WylGameplay::SimEntityManager;

// ---- Lifecycle

ElementPtr NUEBaseViewComponent::Render() {
  auto root = GetComponentRoot();
  root->Add(Group("VisibilityRoot"))->Add(Prefab("MainFrame", GetUIPrefabRoot() + GetUIPrefab()));
  return root;
}

void NUEBaseViewComponent::ComponentDidMount() {
  const auto anchorPosition = [self = engine::Ref<NUEBaseViewComponent>(this)] {
    return self && self->anchorWorldPos_ ? *self->anchorWorldPos_ : Vector3(0);
  };
  uiHelper_.emplace(*worldCamera, *uiCamera, anchorPosition, refGameObject);
  NoxTimeManager::Instance().OnUpdate += {this, &NUEBaseViewComponent::OnUpdate};
  NoxTimeManager::Instance().OnLateUpdate += {this, &NUEBaseViewComponent::OnLateUpdate};
  UpdateFromProps();
}

void NUEBaseViewComponent::ComponentDidUpdate() { UpdateFromProps(); }

void NUEBaseViewComponent::ComponentWillUnmount() {
  ListenToButton(false);
  NoxTimeManager::Instance().OnUpdate -= {this, &NUEBaseViewComponent::OnUpdate};
  NoxTimeManager::Instance().OnLateUpdate -= {this, &NUEBaseViewComponent::OnLateUpdate};
}

const NUEStepsConfig& NUEBaseViewComponent::Step() const {
  static const NUEStepsConfig none;
  const NUEStepsConfig* step = RulesFacade::Instance().GetNUEStepsConfig(props->nueStepId);
  return step ? *step : none;
}

void NUEBaseViewComponent::UpdateFromProps() {
  if (stepId_ != props->nueStepId) {
    stepId_ = props->nueStepId;
    OnStepIDChanged();
  }
  ListenToButton(Step().clickGO.empty());  // if there is a `clickGO`, HandleClick reports the tap instead
  // Listens again, because the template changes when a window opens or closes.
  if (WantsClickAndBlock()) ListenToClickRegion();
  UpdateClickRegion();
  UpdateFollowAnchor();
}

void NUEBaseViewComponent::OnStepIDChanged() {
  ListenToButton(false);
  const NUEStepsConfig& step = Step();
  const bool takesTaps = WantsClickAndBlock();
  button_ =
      Target{.isWanted = takesTaps && engine::ContainsText(step.continueType, "TapGO") && !step.continueValue.empty()};
  click_ = Target{.isWanted = takesTaps && !step.clickGO.empty()};
  anchor_ = Target{.isWanted = !GetAnchorGO().empty()};
  findDelay_ = s_FindDelay;
  findTries_ = 0;
  FindMissing();
}

// ---- Finding the step's objects

std::string NUEBaseViewComponent::NameOf(const Target& target) const {
  if (&target == &anchor_) return GetAnchorGO();
  return &target == &button_ ? Step().continueValue : NUEUtils::GetObjectName(Step(), Step().clickGO);
}

// Searches for the missing objects. Returns whether it found any.
bool NUEBaseViewComponent::FindMissing() {
  bool hasFound = false;
  for (Target* target : {&button_, &click_, &anchor_}) {
    if (!target->IsMissing()) continue;
    target->object = engine::World::Instance().Find(NameOf(*target));
    if (!target->object) continue;
    target->wasFound = hasFound = true;
    if (target != &anchor_) SetUIReady();
  }
  return hasFound;
}

// Whether something is loading. On a slow device, that may take longer than the time after which a missing object is an
// error.
static bool IsSomethingLoading() {
  const auto* windows = Hux::WindowManager::Instance();
  const auto* blocker = windows ? windows->InputBlocker() : nullptr;
  if (WylGameplay::GameModeCog::IsTransitioning() || (blocker && blocker->IsBusy())) return true;
  const auto popup = windows ? windows->Peek(QueltWindowLayer::Popup()) : nullptr;
  const SceneObject* screen = popup ? popup->screenObject.Get() : nullptr;
  const auto* views = screen ? screen->GetInChildren<ReactiveViewLayer::ViewRoot>() : nullptr;
  return views && views->IsInstantiating();
}

// Whether the button that the step needs is hidden by a window that the player has opened.
bool NUEBaseViewComponent::IsBehindWindow() const {
  if (IsSomethingLoading() || !UIUtils::ArePopupsOpen()) return false;
  const bool isAboveAnother = Hux::WindowManager::Instance()->GetStack(QueltWindowLayer::Popup()).size() > 1;
  return std::ranges::any_of(std::array{&button_, &click_}, [&](const Target* target) {
    return target->IsMissing() && (target->wasFound || isAboveAnother);
  });
}

// Searches for missing objects. Found objects may disappear for a while, for example behind a window; only an object
// that never appears is an error.
void NUEBaseViewComponent::OnUpdate() {
  if (!button_.IsMissing() && !click_.IsMissing() && !anchor_.IsMissing()) return;
  findDelay_ -= engine::time::FrameTime();
  if (findDelay_ > 0) return;
  findDelay_ = s_FindDelay;
  if (FindMissing()) {
    findTries_ = 0;
    UpdateFromProps();
  }
  if (IsSomethingLoading()) return;
  ++findTries_;
  if (findTries_ < s_MaxFindTries) return;
  findTries_ = 0;
  GiveUp();
}

void NUEBaseViewComponent::GiveUp() {
  // Keeps waiting if a window hides the object, because the player can close the window. In steps that let the player
  // move freely, any open window may hide it. The arrows of NoWindows steps are made again after each window, perhaps
  // before the HUD is back.
  const bool mayBeHidden =
      !Step().wantsClickBlocker && (UIUtils::AreWindowsOpen() || engine::ContainsText(Step().type, "NoWindows"));
  if (mayBeHidden || IsBehindWindow()) return;
  const bool canGoOnWithout = engine::ContainsText(Step().continueType, "Anywhere");
  bool isFatal = false, isButtonGone = false;
  for (Target* target : {&button_, &click_, &anchor_}) {
    if (!target->IsMissing()) continue;
    if (target->wasFound) {
      isButtonGone |= target != &anchor_;
      continue;
    }
    if (!std::exchange(target->wasReported, true)) {
      engine::log::Error("Error: NUEBaseViewComponent failed to Find {} on step {}",
                         target == &click_ ? Step().clickGO : NameOf(*target), stepId_);
    }
    if (canGoOnWithout) continue;
    target->isWanted = false;
    isFatal = true;
  }
  if (isFatal) return WylApp::NoxCriticalError::ShowError();
  if (isButtonGone && !canGoOnWithout && !UIUtils::AreWindowsOpen()) NUETapBlocker::RecoverLostButton();
}

void NUEBaseViewComponent::SetUIReady() {
  if (const auto& progress = NUEStore::Instance().GetState()->nueData) progress->uiReady = true;
}

// ---- Tap areas

// A target that is not a widget has the size of its panel.
static Vector2 SizeOf(const SceneObject& target) {
  if (const auto* widget = target.Get<Widget>()) return {widget->Width(), widget->Height()};
  if (const auto* panel = target.Get<toolkit::Panel>()) {
    const auto corners = panel->LocalCorners();
    return Vector2(corners[2] - corners[0]);
  }
  engine::log::Error("NUE ClickObj is neither a widget or a panel");
  return Vector2(0);
}

void NUEBaseViewComponent::UpdateClickRegion() {
  auto* blocker = Find<Widget>("Blocker");
  auto* region = Find<Widget>("ClickRegion");
  if (!blocker || !region) return;
  Listener::Get(blocker->Owner()).onClick -= {this, &NUEBaseViewComponent::HandleBlockerClick};
  const NUEStepsConfig& step = Step();
  const std::string_view continueType = step.continueType;
  const auto placeRegion = [&](toolkit::Pivot pivot, Vector2 size, const Vector3& position) {
    region->SetPivot(pivot);
    region->SetDimensions(static_cast<int>(size.x), static_cast<int>(size.y));
    region->Owner().SetPosition(position);
  };
  const bool takesTaps = WantsClickAndBlock();  // if false, taps go to what is below, such as the box beside an arrow
  if (takesTaps && (continueType == "TapAnywhere" || continueType == "TapAndCineFinished")) {
    blocker->Owner().SetActive(true);
    region->Owner().SetActive(true);
    blocker->UpdateAnchors();
    return placeRegion(blocker->GetPivot(), {blocker->Width(), blocker->Height()}, blocker->Owner().Position());
  }
  const bool hasTarget = takesTaps && !step.clickGO.empty();
  blocker->Owner().SetActive(hasTarget && step.wantsClickBlocker);
  region->Owner().SetActive(hasTarget);
  if (!hasTarget) return;
  if (const SceneObject* target = click_.object.Get()) {
    const auto* widget = target->Get<Widget>();
    placeRegion(widget ? widget->GetPivot() : toolkit::Pivot::Center, SizeOf(*target), target->Position());
  }
  Listener::Get(blocker->Owner()).onClick += {this, &NUEBaseViewComponent::HandleBlockerClick};
}

void NUEBaseViewComponent::ListenToClickRegion() {
  auto* region = Find<Widget>("ClickRegion");
  if (!region) return;
  Listener& touches = Listener::Get(region->Owner());
  touches.onClick -= {this, &NUEBaseViewComponent::HandleClick};
  touches.onClick += {this, &NUEBaseViewComponent::HandleClick};
  touches.onPress -= {this, &NUEBaseViewComponent::HandlePress};
  touches.onPress += {this, &NUEBaseViewComponent::HandlePress};
}

// ---- Taps

// Returns the part of a button that a finger would touch: the first object at or below it that takes touches. In every
// kind of button, this part is the one that handles the messages of a touch.
static SceneObject& TouchedPartOf(SceneObject& button) {
  const auto* touched = button.GetInChildren<engine::Collider>();
  return touched ? touched->Owner() : button;
}

static void NotifyTap(std::string clickId) { Dispatcher::Dispatch(NUEContinueClick{std::move(clickId)}); }

void NUEBaseViewComponent::ListenToButton(bool isListening) {
  if (!button_.object) return;
  auto& onClick = Listener::Get(TouchedPartOf(*button_.object)).onClick;
  onClick -= {this, &NUEBaseViewComponent::HandleButtonClick};
  if (isListening) onClick += {this, &NUEBaseViewComponent::HandleButtonClick};
}

void NUEBaseViewComponent::HandleButtonClick(SceneObject*) { NotifyTap(button_.object ? button_.object->Name() : ""); }

// Taps beside the button do nothing, unless a window hides the button: then they close the window.
void NUEBaseViewComponent::HandleBlockerClick(SceneObject*) {
  if (engine::ContainsText(Step().continueType, "Anywhere")) return NotifyTap("");
  if (IsBehindWindow()) Hux::WindowManager::Instance()->CloseTop(QueltWindowLayer::Popup());
}

void NUEBaseViewComponent::HandleClick(SceneObject*) {
  std::string tappedName;
  const Target& tapped = button_.object ? button_ : click_;
  if (!WantsTapAnywhere()) tappedName = tapped.object->Name();
  if (button_.object) TouchedPartOf(*button_.object).Send("OnClick");  // this may end the step
  NotifyTap(std::move(tappedName));
}

void NUEBaseViewComponent::HandlePress(SceneObject*, bool isDown) {
  const Target& pressed = button_.object ? button_ : click_;
  if (!WantsTapAnywhere()) TouchedPartOf(*pressed.object).Send("OnPress", isDown);
}

// ---- Following an object in the scene

// Returns the anchor's position in the world, or nothing if it does not exist yet.
std::optional<Vector3> NUEBaseViewComponent::FindWorldAnchor() {
  const NUEStepsConfig& step = Step();
  if (step.anchorObjType == "useRegionLocator") return LocalBuildingUtils::GetLocatorPosition(step.anchorObj);
  if (step.anchorObjType == "building") {
    const auto base = LocalPlayerUtils::HomeBase();
    const auto building = base ? base->GetBuildingDataByType(step.anchorObj) : nullptr;
    if (building) anchor_.object = RegionGameObjectStore::Instance().Get(building->entityId);
  } else if (step.anchorObjType == "giver") {
    anchor_.object = RegionGameObjectStore::Instance().Get(step.anchorObj);
  } else if (step.anchorObjType == "combatEntity") {
    anchor_.object = SimEntityManager::GetEntityObject(step.anchorObj);
  }
  if (!anchor_.object) return std::nullopt;
  return anchor_.object->Position();
}

void NUEBaseViewComponent::UpdateFollowAnchor() {
  anchorWorldPos_.reset();
  if (WantsFollowAnchor() && !Step().anchorObjType.empty()) {
    anchorWorldPos_ = FindWorldAnchor();
    return OnUpdatePosition();
  }
  if (!anchor_.isWanted) anchor_.object = nullptr;
  if (gameObject) gameObject->SetLocalPosition(Vector3(0));
}

void NUEBaseViewComponent::OnUpdatePosition() {
  if (!gameObject || !anchorWorldPos_) return;
  // After a change of the scene, the previous camera no longer exists.
  if (!uiHelper_->worldCamera) uiHelper_->worldCamera = engine::Camera::Main();
  const Offset& offset = GetAnchorOffset();
  uiHelper_->SetPosition(*gameObject, Vector3(0), offset.size() < 2 ? Vector2(0) : Vector2(offset[0], offset[1]));
}

void NUEBaseViewComponent::OnLateUpdate() {
  OnUpdatePosition();
  if (!gameObject) return;  // another template is being loaded
  std::uint32_t placementVersion = 0;
  for (const Target* target : {&click_, &anchor_}) {
    if (target->isWanted && !target->IsMissing()) placementVersion += target->object->PlacementVersion();
  }
  if (!engine::SetIfChanged(lastPlacementVersion_, placementVersion)) return;
  UpdateClickRegion();
  UpdatePlacement();
}

// ---- Placement beside a part of a screen

Vector2 NUEBaseViewComponent::GetDirectionVector(std::string_view direction) {
  struct Side {
    std::string_view name;
    Vector2 vector;
  };
  static constexpr std::array<Side, 8> kSides{{{"left", {-1, 0}},
                                               {"right", {1, 0}},
                                               {"top", {0, 1}},
                                               {"bottom", {0, -1}},
                                               {"topright", {1, 1}},
                                               {"topleft", {-1, 1}},
                                               {"bottomleft", {-1, -1}},
                                               {"bottomright", {1, -1}}}};
  const Side* side = engine::Find(kSides, engine::ToLower(direction), &Side::name);
  return side ? side->vector : Vector2(0);
}

void NUEBaseViewComponent::UpdateObjectPosition(Widget& obj, bool ignoreObjDimensions) const {
  SceneObject& object = obj.Owner();
  const Offset& anchorOffset = GetAnchorOffset();
  if (!anchor_.isWanted && anchorOffset.empty()) return;
  const Vector2 direction = GetDirectionVector(GetAnchorDirection());
  Vector2 offset = anchorOffset.size() < 2 ? Vector2(0) : Vector2(anchorOffset[0], anchorOffset[1]);
  if (!ignoreObjDimensions) offset += direction * Vector2(obj.Width(), obj.Height()) * 0.5f;
  if (anchor_.isWanted) {
    object.SetActive(!anchor_.IsMissing());
    if (anchor_.IsMissing()) return;
    Vector2 center(0);
    if (const auto* anchorWidget = anchor_.object->Get<Widget>()) {
      center = anchorWidget->Center();
      offset += direction * anchorWidget->Size() * 0.5f;
    }
    object.SetPosition(anchor_.object->ToWorld({center, 0}));
  }
  object.SetLocalPosition(object.LocalPosition() + Vector3(offset, 0));
}
