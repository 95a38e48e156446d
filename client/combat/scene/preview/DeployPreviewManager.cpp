/*
 * Makes the ghosts of a deploy preview and places them during the drag. CreatePreviews builds one
 * ghost per squad member through CreatePreviewRecursive, which attaches the children named in the
 * config and has MakeGhostly swap the materials. ApplyPreviewPositions later spreads the ghosts to
 * the positions given by the entity manager. The ghosts share m_ghostMaterial, loaded at first
 * use, so a single color change there tints them all.
 */
#include "client/combat/scene/preview/DeployPreviewManager.h"

#include "client/assets/BundleManager.h"
#include "client/combat/scene/entity/Entity.h"
#include "client/combat/scene/entity/SimEntityManager.h"
#include "client/combat/scene/looks/CombatColors.h"
#include "client/combat/scene/preview/DeployPreview.h"
#include "client/core/runtime/Util.h"
#include "client/kernel/GetComponent.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/ui/kit/HideDuringPreview.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Layers.h"

namespace WylCombatSim {

using engine::SceneObject;

std::vector<engine::Ref<SceneObject>> DeployPreviewManager::CreatePreviews(const EntityConfig& config,
                                                                           const engine::Vector3& position,
                                                                           std::int32_t playerIdx) {
  // Even and odd player indices face opposite ways along the x axis, so players 0 and 1 look
  // toward each other's side.
  const engine::Quaternion facing = engine::AngleAxis(playerIdx % 2 == 0 ? 90.f : -90.f, {0, 1, 0});
  std::vector<engine::Ref<SceneObject>> ghosts;
  for (int i = 0; i < config.SquadSize; ++i) {
    // The whole squad starts on one spot; ApplyPreviewPositions spreads it out.
    SceneObject* ghost = CreatePreviewRecursive(config, position, facing);
    if (auto* extras = Hux::Util::GetObjectExactMatch(ghost, "extras_root")) extras->SetActive(false);
    for (auto* hidden : WylCommon::GetComponent::All<HideDuringPreview>(*ghost)) hidden->Owner().SetActive(false);
    ghosts.emplace_back(ghost);
  }
  return ghosts;
}

SceneObject* DeployPreviewManager::CreatePreviewRecursive(const EntityConfig& config, const engine::Vector3& position,
                                                          const engine::Quaternion& rotation) {
  const Rules& rules = *RulesFacade::Instance().rules;
  const EntitySetupConfig* setup = rules.EntitySetupConfigs.Find(config.id);
  const bool hasPrefab = setup && !setup->PrefabName.empty();
  const SceneObject* prefab = hasPrefab ? m_entityMgr->Assets().get(setup->PrefabName) : nullptr;
  if (hasPrefab && !prefab) engine::log::Error("Unable to load prefab with id={}", setup->PrefabName);
  SceneObject* root = m_entityMgr->FreeEntityRoot();
  // An empty object replaces a prefab that is not set or fails to load, so callers still get a
  // ghost to move and the children still have a parent.
  SceneObject* ghost =
      prefab ? prefab->Instantiate(position, rotation, root) : SceneObject::Create("preview_" + config.id, root);
  // Instantiate was given these values already, but the empty object was not.
  ghost->SetPosition(position);
  ghost->SetRotation(rotation);
  if (setup) ghost->SetLocalScale(engine::Vector3(setup->Scale));
  // Runs before the children are attached, because each child goes through its own call in the
  // recursion.
  MakeGhostly(*ghost);
  if (auto* entity = ghost->Get<Entity>()) entity->DisplayAsPreview(config);
  for (const std::string& child : config.ChildrenArray()) {
    // Names without a config are skipped. The recursion has no depth limit, so the rules must not
    // let a config contain itself, directly or through its children.
    if (const EntityConfig* riderConfig = rules.EntityConfigs.Find(child)) {
      CreatePreviewRecursive(*riderConfig, position, rotation)->SetParent(ghost);
    }
  }
  return ghost;
}

void DeployPreviewManager::MakeGhostly(SceneObject& object) {
  // The tint is changed during the drag, so it goes to a copy and leaves the bundle's material as
  // it was. If loading fails, the ghost keeps its normal look and the next call tries again.
  if (!m_ghostMaterial) {
    const auto* material = BundleManager::Load<engine::Material>("ui3d_deploy_01_mat");
    if (!material) return;
    m_ghostMaterial = engine::MakeAsset<engine::Material>(*material);
  }
  for (auto* renderer : WylCommon::GetComponent::All<engine::Renderer>(object)) {
    const bool isEffect = renderer->Owner().Layer() == engine::layers::kEffects;
    // Effects and renderers that only cast shadows keep their materials.
    if (isEffect || renderer->castShadows == engine::Renderer::Shadows::Only) continue;
    auto materials = renderer->SharedMaterials();
    for (auto& material : materials) {
      const engine::Shader* shader = material ? material->GetShader() : nullptr;
      // Materials with this shader become the shared ghost material. Of the rest, those without a
      // house color texture whose main texture scrolls get a copy that stands still, and the
      // others stay unchanged.
      if (shader && engine::ContainsText(shader->Name(), "Quillwave/PBR_Building")) {
        material = m_ghostMaterial;
      } else if (material && !material->Has("_HouseColorTex") && material->Has("_MainTexScroll") &&
                 material->GetVector("_MainTexScroll") != engine::Vector4(0)) {
        material = engine::MakeAsset<engine::Material>(*material);  // the original is shared with living units
        material->SetVector("_MainTexScroll", engine::Vector4(0));
      }
    }
    renderer->SetSharedMaterials(std::move(materials));
  }
}

engine::Vector3 DeployPreviewManager::ApplyPreviewPositions(const EntityConfig& config, std::int32_t playerIdx,
                                                            const engine::Vector3& position,
                                                            const DeployPreview& preview) {
  const auto& ghosts = preview.GetGhostObjects();
  const MovementConfig* movement = RulesFacade::Instance().rules->MovementConfigs.Find(config.MoveConfig);
  // Flying units are previewed at their height: a logicalHeight of 3 raises each ghost by 3.
  // Without a movement config the lift is 0.
  const engine::Vector3 lift(0, movement ? movement->logicalHeight : 0, 0);

  WylGameplay::SimEntityManager::PreviewData data;
  // The number of ghosts is passed along because the loop below reads one position per ghost. If
  // the call fails, the ghosts all stay together at the dragged position.
  const bool isKnown =
      m_entityMgr->GetDeployPreviewData(data, position, static_cast<std::int32_t>(ghosts.size()), playerIdx);
  for (std::size_t i = 0; i < ghosts.size(); ++i) {
    if (ghosts[i]) ghosts[i]->SetPosition((isKnown ? data.positions[i] : position) + lift);
  }
  if (m_ghostMaterial) {
    const auto& colors = config::CombatColors::Instance();
    // The last entry alone decides, and only when there is one. The shared material could not show
    // different colors within a squad anyway.
    const bool willCover = isKnown && !data.willCover.empty() && data.willCover.back();
    m_ghostMaterial->SetColor("_ColorTint", willCover ? colors.DeployWillCover : colors.DeployPreview);
  }
  return data.fixedPos;
}

}  // namespace WylCombatSim
