/*
 * Places three kinds of marker on the target of a tutorial step. The shared base places them again
 * after the properties are updated: the arrow and the ping go through UpdateObjectPosition, while
 * the rings copy the position of the anchor object. Animations and delays are handled apart from
 * this, in OnStepIDChanged.
 */
#include "client/progression/tutorial/overlays/NUEPointers.h"

#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/ui/hud/radial/RadialUIController.h"
#include "toolkit/motion/Tweens.h"
#include "toolkit/sprites/Sprite.h"

using engine::SceneObject;
using engine::Vector3;
using toolkit::Tween;
using toolkit::Widget;

// GetAnchorOffset returns a reference, so the empty offset must outlive the call.
static const std::vector<std::int32_t> kNoOffset;

static void Replay(Tween* tween) {
  if (!tween) return;
  tween->ResetToBeginning();
  tween->SetEnabled(true);
}

std::string NUEPointer::GetAnchorGO() const { return NUEUtils::GetObjectName(Step(), Step().arrowGO); }

void NUEPointer::UpdateFromProps() {
  NUEBaseViewComponent::UpdateFromProps();
  UpdatePlacement();
}

// ---- The arrow

void NUEArrow::OnStepIDChanged() {
  NUEBaseViewComponent::OnStepIDChanged();
  for (Tween* tween : Hux::Util::FindAllComponents<Tween>(Hux::Util::GetObjectExactMatch(gameObject, "Pointer"))) {
    Replay(tween);
  }
  if (auto* flyIn = Find<toolkit::Sprite>("FlyIn")) flyIn->SetAlpha(1);
}

void NUEArrow::UpdatePlacement() {
  auto* pointer = Find<Widget>("Pointer");
  // A prefab without a "Pointer" widget may have a "ring" instead, which is placed in the same
  // way.
  if (!pointer) pointer = Find<Widget>("ring");
  if (!pointer) return engine::log::Error("Couldnt find pointer for NUEArrow");
  SceneObject& object = pointer->Owner();
  if (GetAnchorGO().empty()) {
    object.SetActive(true);  // it may be hidden, if its previous target is gone
    object.SetLocalPosition(Vector3(0));
  } else {
    UpdateObjectPosition(*pointer, /*ignoreObjDimensions=*/true);
  }
  // Only a "Pointer" sprite is turned about the z axis by the step's arrowRotation. A "ring"
  // leaves here unturned.
  if (!Find<toolkit::Sprite>("Pointer")) return;
  object.SetLocalRotation(engine::FromEuler({0, 0, static_cast<float>(Step().arrowRotation)}));
}

// ---- The rings

const NUERadial::Offset& NUERadial::GetAnchorOffset() const { return kNoOffset; }

void NUERadial::OnStepIDChanged() {
  // Used when arrowPrefab does not contain "vfx"; otherwise the rings start at once.
  constexpr float kDelayBesideArrowSeconds = 4.75f;  // the arrow alone may be enough
  NUEBaseViewComponent::OnStepIDChanged();
  if (auto* rings = Find<RadialUIController>("Radial"))
    rings->SetStartDelay(WantsClickAndBlock() ? 0 : kDelayBesideArrowSeconds);
}

// The template's rings lie flat, like those on the ground, and must be turned towards the screen.
void NUERadial::UpdatePlacement() {
  auto* rings = Find<RadialUIController>("Radial");
  if (!rings) return;
  rings->Owner().SetLocalRotation(engine::FromEuler({90, 0, 0}));
  // If an anchor is named but its object is not there, the rings keep their last position.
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

void NUEPing::UpdatePlacement() {
  auto* ring = Hux::Util::FindComponent<Widget>(gameObject);
  // Without an arrowGO the ring stays where it is, unlike the arrow, which returns to the local
  // origin.
  if (ring && !Step().arrowGO.empty()) UpdateObjectPosition(*ring, /*ignoreObjDimensions=*/true);
}
