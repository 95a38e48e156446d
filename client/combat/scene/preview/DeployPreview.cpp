/*
 * Puts together the objects that preview one deploy and reacts to the drag. The constructor
 * creates the ghosts and their label, then rings for a power, or a ground marker and range rings
 * for units. UpdateObjectPositions moves the marker and range rings and refreshes the target
 * highlights, but not the ghosts, which DeployPreviewManager::ApplyPreviewPositions places through
 * GetGhostObjects. DragReleased or DragCancelled clears the highlights, which live on other
 * entities, and Dispose destroys the objects.
 */
#include "client/combat/scene/preview/DeployPreview.h"

#include "client/combat/hud/deploy/EnergyBar.h"
#include "client/combat/scene/entity/Entity.h"
#include "client/combat/scene/entity/Mounts.h"
#include "client/combat/scene/entity/SimEntityManager.h"
#include "client/combat/scene/EntityConfigManager.h"
#include "client/combat/scene/EntityLinks.h"
#include "client/combat/scene/health/HealthBarWindow.h"
#include "client/combat/scene/looks/CombatColors.h"
#include "client/combat/scene/looks/ReticleController.h"
#include "client/combat/scene/preview/DeployLabels.h"
#include "client/combat/session/PlayerManager.h"
#include "client/combat/view/CombatViewUtils.h"
#include "client/core/runtime/Util.h"
#include "client/kernel/GetComponent.h"
#include "client/rules/CombatConfigManager.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/SpecialPowerConfigManager.h"
#include "engine/core/Log.h"
#include "engine/scene/World.h"

using engine::SceneObject;
using engine::Vector3;
using WYL::Combat::Entity::EntityHelpers;
using WylGameplay::PlayerManager;
using WylGameplay::SimEntityManager;

namespace WylCombatSim {

// The config is kept by reference and must outlive the preview. The knob must already be owned by
// a shared_ptr, as shared_from_this requires; holding a share keeps it alive as long as the
// preview.
DeployPreview::DeployPreview(SimContextKnob& knob, SimEntityManager& entityManager, const EntityConfig& config,
                             std::int32_t playerIdx, const Vector3& position)
    : m_simKnob(knob.shared_from_this()),
      m_entityConfig(config),
      m_playerIndex(playerIdx),
      m_isSpecialPower(config.HasAttribute("SpecialPower")),
      m_previewRoot(SceneObject::Create("DeployPreview:" + config.id, entityManager.FreeEntityRoot())),
      m_unitGhostObjs(entityManager.DeployPreviews().CreatePreviews(config, position, playerIdx)) {
  // The ghosts are created below the entity root. Moving them under m_previewRoot lets Show and
  // Dispose handle them through that one object.
  for (const auto& ghost : m_unitGhostObjs) ghost->SetParent(m_previewRoot.Get());
  if (!m_unitGhostObjs.empty()) {
    // A squad of 5 puts the label on index 2, and so does a squad of 4.
    SceneObject& middleUnit = *m_unitGhostObjs[m_unitGhostObjs.size() / 2];
    m_labelObj = DeployLabel::Create(*m_simKnob, middleUnit, config, playerIdx, entityManager.Assets());
  }
  if (m_isSpecialPower) {
    AddPowerRings();
  } else {
    if (const SceneObject* spotPrefab = entityManager.Assets().get("obj_deploySpot_01_pre")) {
      m_squareObj = spotPrefab->Instantiate(m_previewRoot.Get());
      // The marker grows with the building: a logic radius of 3 makes it three times its prefab's
      // size.
      if (config.HasAttribute("Building")) m_squareObj->SetLocalScale(m_squareObj->LocalScale() * config.LogicRadius);
    }
    AddRangeRings(entityManager);
  }
  // Marker and range rings were created without a position, so they are placed here before the
  // first drag update. For a power this also highlights the first targets.
  UpdateObjectPositions(position);
}

DeployPreview::~DeployPreview() { Dispose(); }

// ---- Range

void DeployPreview::AddPowerRings() {
  const float radius = CombatViewUtils::GetRadiusAoE(m_entityConfig);
  const bool isLocal = m_playerIndex == PlayerManager::GetInstance()->LocalPlayerIndex();
  for (const auto& ghost : m_unitGhostObjs) {
    auto* reticle = ghost->GetInChildren<ReticleController>(engine::Inactive::Included);
    // The reticle is expected to come with the ghost's prefab. A ghost without one is logged and
    // skipped, and the others still get their rings.
    if (!reticle) {
      engine::log::Error("Missing ReticleController Component for power: {}", m_entityConfig.id);
      continue;
    }
    // Must come before SetColor, which tints only rings that exist. A power without a radius still
    // gets a ring of radius 1, though ShowOtherEntityIndicators highlights no targets for it.
    reticle->CreatePreviewReticle(radius > 0 ? radius : 1);
    reticle->Owner().SetLocalRotation(engine::kNoRotation);
    reticle->SetColor(config::CombatColors::ReticleColorFor(isLocal));
  }
}

void DeployPreview::AddRangeRings(SimEntityManager& entityManager) {
  constexpr float kMinRangeForLargeReticle = 40;
  const auto& combat = config::CombatConfigManager::Instance()->Data;
  const float range = EntityHelpers::GetRange(m_entityConfig);
  const float minRange = EntityHelpers::GetMinRange(m_entityConfig);
  // Below the configured range there are no rings whatsoever: this return also skips the minimum
  // range and the mounted weapons.
  if (!combat || range < combat->MinWeaponRangeForDeployVisual) return;
  WylGameplay::AssetCache& assets = entityManager.Assets();
  // Range 6 and a logic radius of 0.5 give a ring of radius 6.5. Its diameter of 13 is below 40,
  // so the small prefab is chosen; the large one starts at radius 20.
  const float radius = range + m_entityConfig.LogicRadius;
  AddRing(assets.get(2 * radius < kMinRangeForLargeReticle ? "obj_attackRangeReticle_small_max_01_pre"
                                                           : "obj_attackRangeReticle_large_max_01_pre"),
          radius);
  if (minRange != 0)
    AddRing(assets.get("obj_attackRangeReticle_large_min_01_pre"), minRange + m_entityConfig.LogicRadius);

  // Weapons mounted on the unit have ranges of their own.
  const auto& children = m_entityConfig.ChildrenArray();
  for (const auto& ghost : m_unitGhostObjs) {
    for (const OffsetExporter* exporter : WylCommon::GetComponent::All<OffsetExporter>(*ghost)) {
      const auto index = static_cast<std::size_t>(exporter->m_index);
      // An exporter counts only if it carries a ReticleController and its index names a child. The
      // cast to size_t turns a negative index into a huge one, so the check against size() covers
      // both ends.
      if (!exporter->Owner().Get<ReticleController>() || index >= children.size() || children[index].empty()) continue;
      const EntityConfig& child = EntityConfigManager::Instance().GetEntityConfigByName(children[index]);
      AddRing(assets.get("obj_attackRangeReticle_large_max_secondary_01_pre"), child.AttackRange + child.LogicRadius);
    }
  }
}

void DeployPreview::AddRing(SceneObject* prefab, float radius) {
  if (!prefab) return;
  m_rangeReticleObjs.emplace_back(prefab->Instantiate(m_previewRoot.Get()));
  // Scaled by the diameter, as the reticles are, so a prefab has to be one unit wide to match the
  // radius.
  m_rangeReticleObjs.back()->SetLocalScale(Vector3(2 * radius));
}

void DeployPreview::UpdateObjectPositions(const Vector3& position) {
  m_position = position;
  // The height is fixed, whatever position.y is, so that the rings and the marker lie flat just
  // above height 0.
  const Vector3 groundPosition(position.x, 0.1f, position.z);
  for (const auto& ring : m_rangeReticleObjs) {
    if (ring) ring->SetPosition(groundPosition);
  }
  if (m_squareObj) m_squareObj->SetPosition(groundPosition);
  ShowOtherEntityIndicators(/*show=*/true, position);
}

// ---- Targets of a power

void DeployPreview::ShowOtherEntityIndicators(bool show, const Vector3& position) {
  // Units have no highlights to manage. Clearing passes even when the radius is 0; only showing
  // needs one.
  if (!m_isSpecialPower || (show && CombatViewUtils::GetRadiusAoE(m_entityConfig) <= 0)) return;
  const PlayerManager& players = *PlayerManager::GetInstance();
  SimEntityManager::GetInstance()->ForEachEntity([&](Entity& entity) {
    // One pass both sets and clears: an entity that has left the radius, or any entity when show
    // is false, gets false. Only possible targets reach the intersection test.
    const bool isTarget = show && !players.AreOnSameSide(*m_simKnob, entity.PlayerIndex(), m_playerIndex) &&
                          !entity.Config()->HasAttribute("NotTarget");
    entity.SetPowerHighlight(isTarget && CombatViewUtils::Intersects(m_entityConfig, position, *entity.Config(),
                                                                     entity.GetActualPosition()));
  });
}

// ---- Dropping the card

void DeployPreview::DragReleased() {
  if (const auto* powers = SpecialPowerConfigManager::Instance()) {
    // Uses the position from the last UpdateObjectPositions call, so the drop point must have been
    // passed there first.
    powers->CreateFlyThrough({m_simKnob, m_playerIndex}, m_entityConfig, m_position);
  }
  const Vector3 aboveMarker(0, 2, 0);
  // Serves as the place for the cost and the timer. Without a ground marker the first range ring
  // stands in; a power has neither, so the block for the cost is skipped.
  engine::Ref<SceneObject> marker = m_squareObj;
  for (const auto& ring : m_rangeReticleObjs) {
    if (!ring) continue;
    if (!marker) marker = ring;
    ring->Send("Die", 0.0f);
  }
  // The rings are on their way out and must not follow later position updates.
  m_rangeReticleObjs.clear();
  if (m_isSpecialPower) {
    for (const auto& ghost : m_unitGhostObjs) {
      if (auto* reticle = ghost ? ghost->GetInChildren<ReticleController>() : nullptr) reticle->DestroyPreviewReticle();
    }
  }
  auto* window = HealthBarWindow::Instance();
  if (m_entityConfig.DeployCost != 0 && marker && window) {
    WylGameplay::AssetCache& assets = SimEntityManager::GetInstance()->Assets();
    window->EnergySpent(m_entityConfig, marker->Position() + aboveMarker, assets);
    // The cost is shown for whichever player deploys, the timer only for the local one.
    if (m_playerIndex == PlayerManager::GetInstance()->LocalPlayerIndex()) {
      window->ShowDeployTimer(m_entityConfig, marker->Position() + aboveMarker, assets);
    }
    if (energyBar) energyBar->PulseSpend(static_cast<int>(m_entityConfig.DeployCost));
  }
  ShowOtherEntityIndicators(/*show=*/false);
}

// Only the highlights are undone; the preview's own objects stay until Dispose or the destructor.
void DeployPreview::DragCancelled() { ShowOtherEntityIndicators(/*show=*/false); }

void DeployPreview::Show(bool show) {
  // The label needs its own entry because it hangs below the HealthBarWindow, not below
  // m_previewRoot.
  for (const auto& object : {m_previewRoot, m_labelObj}) {
    if (object && object->IsActive() != show) object->SetActive(show);
  }
}

// Ghosts, marker and rings go with the root as its children. Clearing the references lets the
// destructor call this again after an explicit Dispose without destroying anything twice.
void DeployPreview::Dispose() {
  for (auto* object : {&m_previewRoot, &m_labelObj}) {
    if (*object) Hux::Util::Destroy(*object);
    *object = nullptr;
  }
}

}  // namespace WylCombatSim
