/*
 * Draws an alliance home with its territory's outline and flag, and sends growing rings out from
 * it while it is claimed. Rendering picks the model and outline; after mounting and each update,
 * UpdateFromProps brings the model's click target and flag in line with the entity. A per-frame
 * callback copies the model's ring object, and each copy then animates and removes itself as an
 * AllianceRing.
 */
#include "client/social/alliance/AllianceHomeComponent.h"

#include <algorithm>

#include "client/assets/BundleManager.h"
#include "client/core/runtime/Time.h"
#include "client/rules/data/AllianceRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/EntityData.h"
#include "client/social/AllianceFlag.h"
#include "client/ui/view/Updaters.h"
#include "client/world/data/HexGrid.h"
#include "client/world/map/AreaOutline.h"
#include "client/world/map/objects/WorldObjectComponent.h"
#include "engine/render/Property.h"
#include "engine/render/Renderer.h"
#include "engine/scene/World.h"

REGISTER_CLASS(AllianceRing, engine::Component);

using ReactiveViewLayer::ElementPtr;
using ReactiveViewLayer::GenericUpdater;

bool AllianceHomeComponent::IsClaimed() const { return props->entity->aid != 0; }

int AllianceHomeComponent::Radius() const {
  constexpr int kDefaultRadius = 5;
  const WorldRulesFacade& rules = WorldRulesFacade::Instance();
  // Without any alliance rows in the world's rules there is no level to look up, so a fixed radius
  // is used.
  if (rules.worldRules->AllianceConfig.empty()) return kDefaultRadius;
  return rules.GetAllianceConfigForLevel(props->entity->allianceLevel)->elderspireRadius;
}

ElementPtr AllianceHomeComponent::Render() {
  const bool isKovant = props->entity->faction == WorldShared::EntityFaction::Kovant;
  // The faction is checked before the claim, so a Kovant home has the same model whether claimed
  // or not.
  const char* model = isKovant      ? "pce_kovant_AvAMiningPit_01_pre"
                      : IsClaimed() ? "pce_tl_AvAElderspire_Active_01_pre"
                                    : "pce_tl_AvAElderspire_01_pre";
  const HexPos hex = props->entity->pos.next;
  auto root = GetComponentRoot();
  root->Add(Prefab("Model", model, GOP().SetGlobalPosition(HexGrid::HexToWorld(hex)), Flags::UsePooledPrefab));
  if (IsClaimed()) root->Add(Element<AreaOutline>("Outline", {.centerHex = hex, .radius = Radius()}));
  return root;
}

void AllianceHomeComponent::ComponentDidMount() {
  // Subscribes on mounting only; doing this in UpdateFromProps would add another callback with
  // every update.
  refGameObject->GetOrAdd<GenericUpdater>().onUpdate += {this, &AllianceHomeComponent::OnUpdate};
  UpdateFromProps();
}

void AllianceHomeComponent::UpdateFromProps() {
  for (const auto& child : refGameObject->Children()) {
    // Rings are children of this object, not of the model, so they would otherwise run on after
    // the home is abandoned.
    if (!IsClaimed() && child->Get<AllianceRing>()) engine::Destroy(child.get());  // left over from an abandoned home
  }
  if (!mainModel) return;
  WorldObjectComponent::SetUp(*mainModel, WorldObjectType::Entity, props->entity->eid);
  // The search includes inactive objects, so a flag that is switched off can still be found and
  // shown.
  auto* flag = mainModel->GetInChildren<AllianceFlag>(engine::Inactive::Included);
  if (!flag) return;
  if (IsClaimed()) {
    flag->SetBadgeId(props->entity->allianceBadge);
  } else {
    flag->Hide();
  }
}

void AllianceHomeComponent::OnUpdate() {
  if (!IsClaimed() || Hux::Time::Now() - lastRingTime <= RING_SPAWN_TIME) return;
  const auto* ring = mainModel ? mainModel->Find("vfx_AllianceRing") : nullptr;
  if (!ring) return;
  lastRingTime = Hux::Time::Now();
  // A radius of 5 gives a width of 10 and a duration of 9 seconds, so the scale grows from 1 to 10
  // at one unit per second. Such a ring outlives RING_SPAWN_TIME, so several can be visible at
  // once.
  const float width = 2 * static_cast<float>(Radius());  // at scale 1 a ring is as wide as a hex
  engine::SceneObject* copy = ring->Instantiate(ring->Position(), ring->Rotation(), refGameObject.Get());
  copy->Add<AllianceRing>()->Init(width, width - 1);
  copy->SetActive(true);
}

void AllianceHomeComponent::CreateRing() {
  // The old copy goes at once, so that two outlines never exist side by side.
  if (wiggleRing) engine::DestroyNow(wiggleRing.Get());
  wiggleRing = engine::SceneObject::Create("wiggleRing", refGameObject.Get());
  for (const AreaOutlineHexProperties& piece : AreaOutline::Pieces({0, 0}, Radius())) {
    engine::SceneObject* copy = BundleManager::Load(piece.Model())->Instantiate(wiggleRing.Get());
    copy->SetPosition(HexGrid::HexToWorld(piece.hexPos));
    copy->SetLocalRotation(piece.Rotation());
  }
}

// ---- The ring

void AllianceRing::Init(float endScale, float seconds) {
  endScale_ = endScale;
  // At least one second, which keeps the division in OnUpdate valid: a radius of 0 would give -1.
  duration_ = std::max(seconds, 1.0f);
  engine::Destroy(&Owner(), duration_);
}

void AllianceRing::OnUpdate() {
  static const int kTint = engine::Property("_ColorTint").Id();
  age_ += Hux::Time::deltaTime();
  const float fraction = std::min(age_ / duration_, 1.0f);
  const float scale = std::lerp(1.0f, endScale_, fraction);
  Owner().SetLocalScale({scale, 1, scale});
  auto* renderer = Owner().Get<engine::Renderer>();
  if (!renderer || !renderer->SharedMaterial()) return;
  constexpr float kFadeSeconds = 0.7f;
  // The color is read from the shared material once, and the faded one goes into a property block,
  // so other users of the material keep their color.
  if (!tint_) tint_ = renderer->SharedMaterial()->GetColor(kTint);
  // Multiplies the color that the previous frame has left, so the ring fades faster and faster.
  const float fractionLeft = engine::Clamp01((duration_ - age_) / kFadeSeconds);
  // The factor is 1 until the last 0.7 seconds. In a ring of 9 seconds it is still 1 at 8.3
  // seconds and 0.5 at 8.65.
  for (float* channel : {&tint_->r, &tint_->g, &tint_->b, &tint_->a}) *channel *= fractionLeft;
  engine::PropertyBlock block;
  block.SetColor(kTint, *tint_);
  renderer->SetPropertyBlock(&block);
}
