/*
 * Builds the scene elements for one control point and keeps the spawned camp in step with the
 * entity data. Render decides which prefabs exist; when the camp object changes, OnWarcampChanged
 * collects its renderers and effect components. UpdateFromProps, which runs after mounting, after
 * updates and on sector changes, switches these parts by the role that GetRole derives from camp
 * and site. SpawnFX keeps the name of its effect in vfxPrefab so that DespawnVFX can dispose of it
 * later.
 */
#include "client/world/sacred-sites/ControlPointEntityView.h"

#include <cmath>

#include "client/fx/VFXManager.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/world/data/HexGrid.h"
#include "client/world/data/SectorStore.h"
#include "client/world/map/objects/CombatAnimationView.h"
#include "client/world/map/objects/GarrisonTowersView.h"
#include "client/world/map/objects/WorldObjectComponent.h"
#include "client/world/map/objects/WorldViewUtils.h"

using ReactiveViewLayer::ElementPtr;
using WorldShared::EntityData;
using WorldShared::EntityFaction;
using WorldShared::EntityType;

namespace {

constexpr engine::Vector3 kLevelOffset{21, 0.1f, -10};
constexpr engine::Vector3 kLevelScale{1.5f};
constexpr float kEffectHeight = 1.5f;
constexpr float kEffectSeconds = 3;

// Inactive children are included, so parts that are switched off when the camp appears can still
// be shown later. A null object gives an empty list.
std::vector<engine::Ref<engine::Renderer>> RenderersBelow(engine::SceneObject* object) {
  std::vector<engine::Renderer*> found;
  if (object) object->GetAllInChildren(found, engine::Inactive::Included);
  return {found.begin(), found.end()};
}

void Show(const std::vector<engine::Ref<engine::Renderer>>& renderers, bool isShown) {
  for (const auto& renderer : renderers) {
    if (renderer) renderer->SetEnabled(isShown);
  }
}

}  // namespace

engine::Vector3 ControlPointEntityView::WorldPosition() const { return HexGrid::HexToWorld(props->entity->pos.next); }

// With both hexes equal the direction is zero and gives no heading, so no rotation is returned.
engine::Quaternion ControlPointEntityView::GetWeaponRotation() const {
  const engine::Vector3 direction = HexGrid::HexToWorld(props->entity->ssPos.next) - WorldPosition();
  return props->entity->ssPos.next == props->entity->pos.next ? engine::kNoRotation : engine::LookRotation(direction);
}

// The control point's configId serves as the entity id of its site. The type check turns any other
// entity found under that id into null.
std::shared_ptr<EntityData> ControlPointEntityView::GetSacredSite() const {
  const auto site = (*continentContext)->continent().TryGetEntity(props->entity->configId);
  return site && site->type == EntityType::SacredSite ? site : nullptr;
}

ElementPtr ControlPointEntityView::Render() {
  auto root = GetComponentRoot();
  if (NUEUtils::WantsSSWorshipState()) return root;
  const EntityData& controlPoint = *props->entity;
  const engine::Vector3 position = WorldPosition();
  // Tested before the owner, so an inactive site shows fog even over a point that has one.
  if (controlPoint.ssState == WorldShared::SacredSiteState::Inactive) {
    root->Add(Prefab("Fog", "pce_ss_fog_node", GOP().SetGlobalPosition(position)));
    return root;
  }
  if (controlPoint.aid == 0) return root;
  const engine::Quaternion rotation = GetWeaponRotation();
  const bool isTehlani = controlPoint.faction == EntityFaction::Tehlani;
  root->Add(Prefab("WarCamp", isTehlani ? "pce_tl_warCamp_01_pre" : "pce_kovant_warCamp_01_pre",
                   GOP().SetGlobalPosition(position).SetGlobalRotation(rotation)));
  root->Add(Prefab("LevelIndicator", "pce_hexNewBaseLevel_pre",
                   GOP().SetGlobalPosition(position + kLevelOffset).SetLocalScale(kLevelScale), Flags::UsePooledPrefab))
      ->Add(BindOptional("Shield", GOP().SetActive(false)));
  constexpr float kSideAngle = 60;  // degrees; aligns the garrison with the sides of the hex
  GarrisonProperties garrison{.entity = props->entity};
  // The garrison needs the camp's yaw only modulo 60 degrees. Adding 360 first keeps fmod from
  // returning a negative result: -30 becomes 330 and then 30.
  const float yaw = std::fmod(engine::ToEuler(rotation).y + 360, kSideAngle);
  garrison.SetGlobalPosition(position).SetGlobalRotation(engine::FromEuler({0, yaw, 0}));
  root->Add(Element<GarrisonView>("Garrisons", std::move(garrison)));
  if (const auto opponent = WorldViewUtils::GetOpponentForDisplay(**continentContext, *props->entity)) {
    root->Add(CombatAnimationView::Element(opponent));
  }
  return root;
}

// Finds the parts of the camp's two stages: "S0" while it is being built or nobody is at the site, and "S1" with its
// effects on the site.
void ControlPointEntityView::OnWarcampChanged(engine::SceneObject* camp) {
  // A null camp makes every lookup null, which empties the lists and clears the component
  // references, so nothing of an earlier camp is kept.
  const auto find = [&](std::string_view path) { return camp ? camp->Find(path) : nullptr; };
  baseRenderers = RenderersBelow(find("S0"));
  scaffoldRenderers = RenderersBelow(find("S0/Scaffold"));
  engine::SceneObject* buff = find("S1/buff");
  engine::SceneObject* debuff = find("S1/debuff");
  buffRenderers = RenderersBelow(buff);
  debuffRenderers = RenderersBelow(debuff);
  buffController = buff ? buff->Get<vfx_ss_buffController>() : nullptr;
  projectileManager = debuff ? debuff->GetInChildren<SacredSiteProjectileManager>(engine::Inactive::Included) : nullptr;
}

// Listens to all sectors, because the camp's role depends on its site, which may be in another sector.
void ControlPointEntityView::ComponentDidMount() {
  Listen(SectorStore::Instance().onChanged, &ControlPointEntityView::UpdateFromProps);
  UpdateFromProps();
}

void ControlPointEntityView::ComponentWillUpdate(const SiteViewProperties& newProps) {
  const EntityData &before = *props->entity, &now = *newProps.entity;
  const auto show = [](const char* effect, const EntityData& at) {
    WorldVFXUtils::FireAndForget(effect, at.pos.next, kEffectSeconds);
  };
  // A change of owner without a level gain destroys the old camp. If aid goes from 5 to 9 and the
  // level from 3 to 0, the build effect below follows as well.
  if (before.aid != 0 && before.aid != now.aid && now.level <= before.level) show("vfx_wm_destroy_7hex", before);
  // If an unowned point gets an owner and its first level together, aid 0 to 5 and level 0 to 1,
  // this condition fails and the build effect is shown instead of the one for a level gain.
  if ((before.aid != 0 || now.aid == 0) && now.level > before.level) {
    show("vfx_ui_buildingPlacementWorld", now);
  } else if (now.aid != 0 && now.aid != before.aid) {
    show("vfx_wm_build_7hex", now);
  }
}

void ControlPointEntityView::UpdateFromProps() {
  if (levelGO) {
    levelGO->SetActive(props->entity->level > 0);
    WorldViewUtils::SetNumber(levelGO.Get(), props->entity->level);
  }
  if (!warcampGO) return DespawnVFX();
  WorldObjectComponent::SetUp(*warcampGO, WorldObjectType::Entity, props->entity->eid);
  UpdateTotem();
}

ControlPointEntityView::Role ControlPointEntityView::GetRole() const {
  const auto site = GetSacredSite();
  // Past this check the camp is built and its site has group data, so it either helps or fires; a
  // camp of aid 9 at a site of aid 7 fires.
  if (!site || props->entity->level == 0 || !site->groupData) return Role::None;
  const bool isOwn = !site->groupData->participants.empty() && site->aid == props->entity->aid;
  return isOwn ? Role::Helps : Role::Fires;
}

void ControlPointEntityView::UpdateTotem() {
  const Role role = GetRole();
  Show(baseRenderers, role == Role::None);
  // Must follow the line for baseRenderers, which contain the scaffold too because it lies below
  // S0. At level 2 with no role, the base stays visible and only its scaffold is hidden.
  if (props->entity->level > 0) Show(scaffoldRenderers, /*isShown=*/false);
  Show(buffRenderers, role == Role::Helps);
  Show(debuffRenderers, role == Role::Fires);
  if (buffController) buffController->SetGarrisonState(role == Role::Helps, /*isInstant=*/false);
  if (projectileManager) projectileManager->SetEnabled(role == Role::Fires);
}

void ControlPointEntityView::SpawnFX(bool isAttacking) {
  // The old effect goes first, because vfxPrefab holds one name and overwriting it would lose the
  // name that DespawnVFX needs.
  DespawnVFX();
  const bool isTehlani = props->entity->faction == EntityFaction::Tehlani;
  vfxPrefab =
      std::string(isTehlani ? "pce_tehlani_warCamp_" : "pce_kovant_warCamp_") + (isAttacking ? "attackFX" : "addFX");
  VFXManager::CreateFX(vfxPrefab, WorldPosition() + engine::Vector3(0, kEffectHeight, 0), GetWeaponRotation(),
                       engine::Vector3(1), props->entity->eid, VFXManager::Caps::WAR_CAMPS);
}

void ControlPointEntityView::DespawnVFX() {
  if (!vfxPrefab.empty()) VFXManager::Dispose(vfxPrefab, props->entity->eid);
  vfxPrefab.clear();
}
