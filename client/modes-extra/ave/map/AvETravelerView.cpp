/*
 * Moves a commander's vehicle between its camp and a target island. The position is worked out
 * anew on each update from the traveler's start and end times, not added up, so a view created in
 * mid-flight starts at the right place. The props supply the state, which selects both the path
 * and the animation.
 */
#include "client/modes-extra/ave/map/AvETravelerView.h"

#include "client/army/map/CommanderColorComponent.h"
#include "client/modes-extra/ave/map/AvEParticipantView.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/ui/kit/PlayerFaction.h"
#include "engine/core/Time.h"
#include "engine/scene/Layers.h"

using engine::Vector3;

ReactiveViewLayer::ElementPtr AvETravelerView::Render() {
  static constexpr const char* kKovantPrefab = "pce_kovant_baseCommanderVehicle_01_pre";
  static constexpr const char* kTehlaniPrefab = "pce_tl_baseCommanderVehicle_01_pre";
  static const int world = engine::layers::Find("World");
  auto root = GetComponentRoot();
  root->Add(Prefab("Model", BySide(kTehlaniPrefab, kKovantPrefab),
                   GOP().SetLayer(props->isVisible ? world : engine::layers::kDefault)));
  return root;
}

void AvETravelerView::OnModel(engine::SceneObject* object) {
  auto* colors = object ? object->GetInChildren<CommanderColorComponent>(engine::Inactive::Included) : nullptr;
  // The vehicle is shown without its payload.
  if (colors && colors->payload) colors->payload->SetActive(false);
}

void AvETravelerView::ComponentDidMount() {
  Listen(NoxTimeManager::Instance().OnUpdate, &AvETravelerView::OnUpdate);
  // Scale, commander and animator are set only on mounting; later updates change just the
  // animation and the position.
  if (modelGO) {
    modelGO->SetLocalScale(Vector3(2));
    AvEParticipantView::SeatCommander(*modelGO, props->travelerData.uid);
    animator = modelGO->GetInChildren<engine::Animator>(engine::Inactive::Included);
  }
  UpdateFromProps();
}

void AvETravelerView::UpdateFromProps() {
  static const engine::AnimatorParameter kFlying = "Flying", kFighting = "PvPCombat";
  const bool isFighting = props->travelerData.state == AvEStore::TravelerState::Combat;
  if (animator) {
    animator->SetBool(kFlying, !isFighting);
    animator->SetBool(kFighting, isFighting);
  }
  OnUpdate();
}

void AvETravelerView::OnUpdate() {
  const AvEStore::TravelerData& traveler = props->travelerData;
  const Vector3 camp = AvEUtils::HexToWorld(traveler.canpPos);
  const Vector3 target = AvEUtils::HexToWorld(traveler.targetPos);
  const auto fly = [this](const Vector3& from, const Vector3& to, float start, float end) {
    // From 10 to 20, time 15 gives 0.5, which is halfway. If the end isn't after the start, the
    // flight counts as finished, which also avoids a division by zero.
    const float fraction = end > start ? engine::Clamp01((engine::time::Scene() - start) / (end - start)) : 1;
    refGameObject->SetPosition(from + (to - from) * fraction);
    // Equal points give no direction to look in, so the old rotation stays.
    if (from != to) refGameObject->SetRotation(engine::LookRotation(to - from));
  };
  switch (traveler.state) {
    case AvEStore::TravelerState::Enroute: return fly(camp, target, traveler.travelStartTime, traveler.travelEndTime);
    // Only the position is set, so the vehicle keeps facing the way it flew in.
    case AvEStore::TravelerState::Combat: return refGameObject->SetPosition(target);
    case AvEStore::TravelerState::Returning: return fly(target, camp, traveler.returnStartTime, traveler.returnEndTime);
  }
}
