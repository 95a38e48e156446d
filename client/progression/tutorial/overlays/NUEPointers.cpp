#include "client/progression/tutorial/overlays/NUEPointers.h"

#include "client/modes/GameModeCog.h"
#include "client/progression/tours/CalloutUI.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/session/NoxCriticalError.h"
#include "client/ui/hud/radial/RadialUIController.h"
#include "client/ui/kit/ScreenRatioManager.h"
#include "client/ui/kit/UIUtils.h"
#include "toolkit/motion/Tweens.h"
#include "toolkit/sprites/Sprite.h"

using engine::SceneObject;
using engine::Vector3;
using toolkit::Tween;
using toolkit::Widget;

static const std::vector<std::int32_t> kNoOffset;

static void Replay(Tween* tween) {
  if (!tween) return;
  tween->ResetToBeginning();
  tween->SetEnabled(true);
}

std::string NUEPointer::GetAnchorGO() const { return NUEUtils::GetObjectName(Step(), Step().arrowGO); }

void NUEPointer::UpdateFromProps() {
  NUEBaseViewComponent::UpdateFromProps();
  UpdatePlace();
}

// Pointers in the scene are hidden behind windows, and while a tour that the player has asked for points elsewhere. All
// pointers are hidden during transitions to another mode, and while a critical message is open.
void NUEPointer::OnUpdatePosition() {
  NUEBaseViewComponent::OnUpdatePosition();
  const bool isInScene = !Step().anchorObjType.empty();
  const bool isBehindWindow = isInScene && (UIUtils::ArePopupsOpen() || UIUtils::AreModalsOpen());
  const SceneObject* asked = CalloutUI::FirstPointer();
  const bool isLedElsewhere = isInScene && asked && asked->IsActiveInHierarchy();
  const bool isLeaving = WylGameplay::GameModeCog::IsTransitioning();
  const bool isAsked = WylApp::NoxCriticalError::Instance() != nullptr;
  if (gameObject) gameObject->SetActive(!isBehindWindow && !isLedElsewhere && !isLeaving && !isAsked);
}

// ---- The arrow

static engine::Ref<SceneObject> arrowTip;

const SceneObject* NUEArrow::Tip() { return arrowTip && arrowTip->IsActiveInHierarchy() ? arrowTip.Get() : nullptr; }

// Near the upper edge of the screen, the arrow moves down onto its target, so that the HUD's line with the next goal
// stays visible.
void NUEArrow::OnUpdatePosition() {
  constexpr float kLine = 74, kLength = 104;
  NUEPointer::OnUpdatePosition();
  if (!gameObject || Step().anchorObjType.empty() || Step().arrowRotation != 0) return;
  const float line = ScreenRatioManager::Instance().Top() - kLine;
  Vector3 position = gameObject->LocalPosition();
  if (position.y > line || position.y + kLength < line) return;
  position.y = line - kLength;
  gameObject->SetLocalPosition(position);
}

void NUEArrow::OnStepIDChanged() {
  NUEBaseViewComponent::OnStepIDChanged();
  for (Tween* tween : Hux::Util::FindAllComponents<Tween>(Hux::Util::GetObjectExactMatch(gameObject, "Pointer"))) {
    Replay(tween);
  }
  if (auto* flyIn = Find<toolkit::Sprite>("FlyIn")) flyIn->SetAlpha(1);
}

void NUEArrow::UpdatePlace() {
  auto* pointer = Find<Widget>("Pointer");
  if (!pointer) pointer = Find<Widget>("ring");
  if (!pointer) return engine::log::Error("Couldnt find pointer for NUEArrow");
  SceneObject& object = pointer->Owner();
  arrowTip = &object;
  if (GetAnchorGO().empty()) {
    object.SetActive(true);  // it may be hidden, if its previous target is gone
    object.SetLocalPosition(Vector3(0));
  } else {
    UpdateObjectPosition(*pointer, true);
  }
  if (!Find<toolkit::Sprite>("Pointer")) return;
  object.SetLocalRotation(engine::FromEuler({0, 0, static_cast<float>(Step().arrowRotation)}));
}

// ---- The rings

const NUERadial::Offset& NUERadial::GetAnchorOffset() const { return kNoOffset; }

void NUERadial::OnStepIDChanged() {
  constexpr float kBesideArrow = 4.75f;  // seconds in which the player may find the target without the rings
  NUEBaseViewComponent::OnStepIDChanged();
  if (auto* rings = Find<RadialUIController>("Radial")) rings->SetStartDelay(WantsClickAndBlock() ? 0 : kBesideArrow);
}

// The template's rings lie flat, like those on the ground, and must be turned towards the screen.
void NUERadial::UpdatePlace() {
  auto* rings = Find<RadialUIController>("Radial");
  if (!rings) return;
  rings->Owner().SetLocalRotation(engine::FromEuler({90, 0, 0}));
  if (GetAnchorGO().empty()) {
    rings->Owner().SetLocalPosition(Vector3(0));
  } else if (AnchorObj()) {
    rings->Owner().SetPosition(AnchorObj()->Position());
  }
}

// ---- The ping

const NUEPing::Offset& NUEPing::GetAnchorOffset() const { return kNoOffset; }

void NUEPing::OnStepIDChanged() {
  NUEBaseViewComponent::OnStepIDChanged();
  Replay(Hux::Util::FindComponent<toolkit::ScaleTween>(gameObject));
  Replay(Hux::Util::FindComponent<toolkit::AlphaTween>(gameObject));
}

void NUEPing::UpdatePlace() {
  auto* ring = Hux::Util::FindComponent<Widget>(gameObject);
  if (ring && !Step().arrowGO.empty()) UpdateObjectPosition(*ring, true);
}
