// Creation of an entity's view.

#include "client/combat/scene/entity/Entity.h"

#include "client/combat/scene/AssetCache.h"
#include "client/combat/scene/effects/DeathBehaviours.h"
#include "client/combat/scene/effects/MissileController.h"
#include "client/combat/scene/effects/PowerController.h"
#include "client/combat/scene/effects/VFXHandler.h"
#include "client/combat/scene/entity/Covers.h"
#include "client/combat/scene/entity/EntityAnimLegacyController.h"
#include "client/combat/scene/entity/Mounts.h"
#include "client/combat/scene/entity/SimEntityManager.h"
#include "client/combat/scene/EntityLinks.h"
#include "client/combat/scene/health/HealthBar.h"
#include "client/combat/scene/health/HealthBarWindow.h"
#include "client/combat/scene/looks/CombatMaterialEffects.h"
#include "client/combat/scene/looks/ReticleController.h"
#include "client/combat/session/PlayerManager.h"
#include "client/combat/view/CombatViewUtils.h"
#include "client/core/runtime/Util.h"
#include "client/kernel/GetComponent.h"
#include "client/rules/CombatConfigManager.h"
#include "client/rules/CommanderLayoutConfigManager.h"
#include "client/rules/data/CombatRows.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/scene/World.h"

using config::CombatColors;
using engine::Quaternion;
using engine::SceneObject;
using engine::Vector3;
using WylCombatSim::AimComponent;
using WylCombatSim::CombatMaterialEffects;
using WylCombatSim::VerticalRotationComponent;
using WylGameplay::AssetCache;
using WylGameplay::PlayerManager;
using WylGameplay::SimEntityManager;

REGISTER_CLASS(ConfigurableEntityComponent, engine::Component);
REGISTER_CLASS(Entity, ConfigurableEntityComponent);

void Entity::OnCreate() {
  ResetListeners();
  m_nextPos = Owner().Position();
  m_nextRot = Owner().Rotation();
}

// Rebuilds both lists from the objects that belong to this entity now. It has to run again when a
// part of a model moves to another entity, as in MountOnParent, or the lists would no longer fit
// the models.
void Entity::ResetListeners() {
  const auto findListeners = [this](auto& listeners) {
    listeners.clear();
    using Listener = std::remove_reference_t<decltype(*listeners.front())>;
    for (Listener* listener : WylCommon::GetComponent::All<Listener>(Owner())) listeners.emplace_back(listener);
  };
  findListeners(m_entityInfoListeners);
  findListeners(m_entityMotionListeners);
}

// Builds the view in an order that later steps rely on. The configs come first because nearly
// everything reads them, and the roots must exist before parts are mounted, launched or given
// effects. The listeners are told near the end, when the knob, the parts and the scale are set.
void Entity::Initialize(std::shared_ptr<Knob> simKnob, const EntityConfig& entityConfig, int frame,
                        const EntityInfo& info, bool hasTemplate, AssetCache& assets) {
  m_simKnob = std::move(simKnob);
  // Only the address is kept, so the config must outlive this entity.
  m_entityConfig = &entityConfig;
  FindConfigs();
  m_lastInfo = info;
  m_level = info.level;
  m_playerIndex = info.playerIdx;
  m_creationFrame = frame;
  m_isLocalPlayer = PlayerManager::GetInstance()->IsOnLocalSide(*m_simKnob, info.playerIdx);
  m_isCover = entityConfig.HasAttribute("Cover");
  m_isProjectile = entityConfig.HasAttribute("Projectile");

  const Entity* spawner = FindEntity(info.spawnerId);
  MakeRoots();
  MountOnParent();
  // Comes after MountOnParent, which can overwrite the height of the root, and before
  // LaunchFromSpawner, which takes the resulting position as the end of the flight.
  if (hasTemplate && m_movementConfig) {
    m_visualRoot->SetLocalPosition(m_visualRoot->LocalPosition() + Vector3(0, m_movementConfig->logicalHeight, 0));
  }
  if (spawner) LaunchFromSpawner(*spawner);
  if (info.coverId) {
    TakeCoverPosition(info.coverId);
    UpdateVisibility();
  }
  if (auto* turret = Owner().GetInChildren<VerticalRotationComponent>()) turret->SetOwner(*this);
  // Follows the mounting, because a mounted part can replace the bones that are read here.
  InitVfxSockets();
  for (auto* animation : WylCommon::GetComponent::All<FreeAnimateComponent>(Owner())) m_freeAnims.push_back(animation);
  InitPower(spawner);
  InitReticle();

  m_configScale = m_entitySetupConfig ? m_entitySetupConfig->Scale : 1;
  // The scale of the record and that of the set-up multiply: 2 and 1.5 give 3. Without a set-up
  // row the second factor is 1.
  m_nextScale = info.scale * m_configScale;
  Owner().SetLocalScale(Vector3(m_nextScale));
  // The knob is already set, so listeners can read the simulated time. Listeners on parts mounted
  // from the parent are in the list too, because mounting rebuilt it.
  for (const auto& listener : m_entityInfoListeners) listener->Initialize(entityConfig, info);

  AddIndicators(assets);
  if (auto* handler = Owner().Get<VFXHandler>()) handler->SetOwner(info.id);
  if (entityConfig.HasAttribute("Aim")) Owner().Add<AimComponent>();
  AddBib(assets);
  // The first matching attribute decides, so an entity with both "GateLevel" and "MainBuilding" is
  // a gate. AddDeathBehaviours reads the type and has to come later.
  m_type = entityConfig.HasAttribute("GateLevel")          ? Type::Gate
           : entityConfig.HasAttribute("PrimaryDefensive") ? Type::Sentry
           : entityConfig.HasAttribute("MainBuilding")     ? Type::MainTower
                                                           : Type::Unknown;
  AddDeathBehaviours();
  AddMaterialEffects();
  AddLayoutModels(assets);
}

void Entity::FindConfigs() {
  const Rules& rules = *RulesFacade::Instance().rules;
  m_entitySetupConfig = rules.EntitySetupConfigs.Find(m_entityConfig->id);
  m_attackConfig = EntityLinks::Attack(*m_entityConfig);
  m_movementConfig = rules.MovementConfigs.Find(m_entityConfig->MoveConfig);
  m_spawnConfig = rules.SpawnConfigs.Find(m_entityConfig->SpawnConfig);
  // Effects are reached through the set-up row: the id "archer" leads to a row whose FXConfig
  // "arrows" names the row with the effects. Without a set-up row there are no effects.
  m_entityFXConfig = m_entitySetupConfig ? rules.EntityFXConfigs.Find(m_entitySetupConfig->FXConfig) : nullptr;
}

// Works out the health in two steps: first the multiplier for an enemy base, which applies just to
// entities with the layout flag, and then the growth per level. It needs the knob and the config,
// so it can't be used on a view that is only a preview.
float Entity::MaxHealth() const {
  const CombatInstanceData& battle = *m_simKnob->combatInitData;
  const auto& state = WorldRulesFacade::Instance().worldRules->CombatStateConfig.At(battle.CombatStateConfigId);
  const bool isEnemyBase = CombatStateConfig::HasEnemyBase(m_playerIndex) && Has(SimBridge::kEF_Layout);
  const float health = m_entityConfig->MaxHealth * (isEnemyBase ? state.EnemyBaseHealthMult : 1);
  // Levels count from 1, so level 1 passes 0 steps of growth and level 3 passes 2.
  return static_cast<float>(CombatViewUtils::GetValueForLevel(health, m_level - 1, state.UnitHealthPerLevel));
}

// ---- Scene objects

void Entity::MakeRoots() {
  if (Owner().Get<EntityAnimLegacyController>()) {  // its clips refer to child objects by name
    m_visualRoot = &Owner();
  } else {
    // The children are collected before anything moves, because changing a parent alters the list
    // that the loop would be walking. Creating visual_root afterwards keeps it out of its own list
    // of children.
    std::vector<SceneObject*> children;
    for (const auto& child : Owner().Children()) children.push_back(child.get());
    m_visualRoot = SceneObject::Create("visual_root", &Owner());
    for (SceneObject* child : children) child->SetParent(m_visualRoot.Get());
  }

  const std::vector<OffsetExporter*> exporters = WylCommon::GetComponent::All<OffsetExporter>(Owner());
  if (exporters.empty()) return;
  // Parts meant for child entities get a root of their own, where MountOnParent of each child
  // looks for them.
  m_childrenRoot = SceneObject::Create("children_root", &Owner());
  for (OffsetExporter* exporter : exporters) {
    // Must come before SetParent, which replaces the parent to be stored.
    exporter->storeOriginalParent();
    exporter->Owner().SetParent(m_childrenRoot.Get());
  }
}

// Takes the part with this entity's index from the parent's children_root and puts it under this
// entity's visual root. The parent therefore has to be initialized first; without its
// children_root nothing is mounted.
void Entity::MountOnParent() {
  Entity* parent = Parent();
  if (!parent || !parent->m_childrenRoot) return;
  for (OffsetExporter* exporter : WylCommon::GetComponent::All<OffsetExporter>(*parent->m_childrenRoot)) {
    if (exporter->m_index != m_lastInfo.index) continue;
    // Read before the visual root moves, because the part will hang under that root and move with
    // it.
    const Vector3 position = exporter->Owner().Position();
    exporter->Owner().SetParent(m_visualRoot.Get());
    // A part that is only visual takes the whole root to its position. Otherwise just the height
    // changes, and the root keeps its x and z.
    if (exporter->m_isVisualOnly) {
      m_visualRoot->SetPosition(position);
    } else {
      const Vector3& rootPosition = m_visualRoot->LocalPosition();
      m_visualRoot->SetLocalPosition({rootPosition.x, position.y, rootPosition.z});
    }
    // The root now carries the offset, so the part itself goes to the root's origin.
    exporter->Owner().SetLocalPosition(Vector3(0));
    auto& effects = Owner().GetOrAdd<VFXHandler>();
    // A part that lists no bones leaves those of the handler in place.
    if (!exporter->m_VFXBones.empty()) effects.Bones = exporter->m_VFXBones;
    // The part has changed hands together with its components, so both entities need new lists.
    ResetListeners();
    parent->ResetListeners();
  }
}

// Lets the unit fly in from the spawner's nearest missile. The model starts at the missile and
// moves to its normal place, while the owner stays where it is unless it is itself the visual
// root.
void Entity::LaunchFromSpawner(const Entity& spawner) {
  MissileController* nearestMissile = nullptr;
  // Missiles at a distance of 1000 or more are ignored. At equal distances the first one found is
  // kept.
  float bestDistance = 1000;
  for (MissileController* missile : WylCommon::GetComponent::All<MissileController>(spawner.Owner())) {
    const float distance = glm::distance(missile->Owner().Position(), Owner().Position());
    if (distance >= bestDistance) continue;
    nearestMissile = missile;
    bestDistance = distance;
  }
  if (!nearestMissile) return;
  const std::string& id = m_entityConfig->id;
  const bool isQuick = id == "tl_unit_snarlhound" || id == "tl_unit_bug" || id == "kovant_unit_commando";
  // Saved before the next line moves the root to the missile, because the flight ends here.
  const Vector3 end = m_visualRoot->LocalPosition();
  m_visualRoot->SetPosition(nearestMissile->Owner().Position());
  auto* landing = m_visualRoot->Add<LerpVisualRoot>();
  landing->SetFinalLocalPos(end);
  // With a DeployDelay of 2 seconds, the flight takes 2 seconds, or 1 for the quick units.
  landing->SetDuration(m_entityConfig->DeployDelay * (isQuick ? 0.5f : 1));
  nearestMissile->Fire(/*duration=*/2);
}

// Sorts the bones into sockets and windows by words in their names, then adds missiles that no
// bone has named. Both lists are emptied first, so that repeated calls don't collect duplicates.
void Entity::InitVfxSockets() {
  m_vfxSockets.clear();
  m_vfxWindows.clear();
  if (const auto* handler = Owner().Get<VFXHandler>()) {
    for (const auto& bone : handler->Bones) {
      if (!bone) {
        engine::log::Error("ERROR! VFXHandler has null bones for Entity = {}", ObjectName());
        continue;
      }
      const std::string name = engine::ToLower(bone->Name());
      // The test for sockets comes first, so a bone called "Gun_Attack" becomes a socket and not a
      // window.
      if (engine::ContainsText(name, "missile") || engine::ContainsText(name, "gun")) {
        m_vfxSockets.push_back(bone);
      } else if (engine::ContainsText(name, "attack")) {
        m_vfxWindows.push_back(bone);
      }
    }
  }
  for (MissileController* missile : WylCommon::GetComponent::All<MissileController>(*m_visualRoot)) {
    // The object of a missile can already be listed as a bone. Adding it again would give that
    // socket two turns in the list.
    if (!engine::Contains(m_vfxSockets, &missile->Owner())) {
      m_vfxSockets.emplace_back(&missile->Owner());
    }
    if (missile->isGrownOnDeploy && m_attackConfig) missile->Fire(m_attackConfig->PostFire);
  }
}

// Returns the first bone whose name contains the text. An empty text gives null at once, since it
// would otherwise match any name. Unlike in InitVfxSockets, the name isn't made lowercase first.
SceneObject* Entity::FindBone(std::string_view namePart) const {
  const auto* handler = namePart.empty() ? nullptr : Owner().Get<VFXHandler>();
  if (!handler) return nullptr;
  for (const auto& bone : handler->Bones) {
    if (!bone) {
      engine::log::Error("ERROR! VFXHandler has null bones for Entity = {}", ObjectName());
      continue;
    }
    if (engine::ContainsText(bone->Name(), namePart)) return bone.Get();
  }
  return nullptr;
}

// ---- Powers and their reticles

void Entity::InitPower(const Entity* spawner) {
  auto* power = Owner().GetInChildren<PowerController>();
  if (!power) return;
  const Vector3 position = Owner().Position();
  if (spawner) {
    // With a spawner, the power travels from its own position to the spawner. A distance of 30 at
    // speed 15 takes 2 seconds, and a speed of 0 gives a duration of 0 instead of a division by
    // zero.
    const Vector3 destination = spawner->GetActualPosition();
    const float speed = m_entityConfig->Speed;
    power->SetDuration(speed != 0 ? glm::distance(destination, position) / speed : 0);
    power->SetDestinationPos(destination);
  }
  power->SetSourcePos(position);
  power->SetEffectDuration(m_entityConfig->Lifespan);
  power->SetRadius(m_entityConfig->AttackRange);
}

void Entity::InitReticle() {
  // Inactive children are searched too, since the reticle may be switched off in the model.
  auto* reticle = Owner().GetInChildren<ReticleController>(engine::Inactive::Included);
  if (!reticle) return;
  float duration = m_entityConfig->DeathDuration;
  if (const AttackConfig* attack = m_attackConfig) {
    // Covers the whole attack. With a DeathDuration of 1, a PreFire of 0.5, burst phases of 0.2
    // and 0.3 and a ClipSize of 4, the sum is 1 + 0.5 + 0.5 * 4 = 3.5 seconds.
    duration += attack->PreFire + (attack->PreBurst + attack->PostBurst) * static_cast<float>(m_entityConfig->ClipSize);
  }
  // A power that comes from a distance strikes on arrival, so the reticle counts down its flight.
  const auto offset = m_spawnConfig ? m_spawnConfig->GetOffsetArray() : std::nullopt;
  // Without an offset or with a speed of 0 there is no flight to time, and the duration from above
  // stays.
  if (offset && m_entityConfig->Speed != 0) {
    // The array holds its coordinates in reverse order, with z first and x last.
    Vector3 start((*offset)[2], (*offset)[1], (*offset)[0]);
    const SimBridge::Side side = PlayerManager::GetInstance()->GetPlayerSideByIndex(*m_simKnob, m_playerIndex);
    // Negating x and z turns the start by half a turn around the vertical axis, so that this
    // side's powers come from the opposite direction.
    if (side == SimBridge::Side_1) start = {-start.x, start.y, -start.z};
    // A world offset is a point, so the path runs from there to the entity. Any other offset is
    // already the path. A path of (0, 40, 30) is 50 long and takes 2 seconds at speed 25.
    const Vector3 path = m_spawnConfig->IsWorldOffset() ? Owner().Position() - start : start;
    duration = glm::length(path) / m_entityConfig->Speed;
  }
  reticle->m_duration = duration;
  reticle->CreateReticles(CombatViewUtils::GetRadiusAoE(*m_entityConfig), 0, nullptr);
  reticle->SetColor(CombatColors::ReticleColorFor(m_isLocalPlayer));
}

// ---- Indicators and additions

void Entity::AddIndicators(AssetCache& assets) {
  auto* window = HealthBarWindow::Instance();
  // The icons hang under the window and merely follow the entity, so they don't go away with its
  // object and OnDestroy has to remove them. The function uses the window without a check and may
  // be called only if there is one.
  const auto addIcon = [&](std::string_view name) -> SceneObject* {
    SceneObject* icon = assets.get(name);
    if (!icon) return nullptr;
    SceneObject* widget = Hux::Util::AddChild(&window->Owner(), icon);
    widget->SetActive(false);
    HealthBarWindow::Follow(*widget, Owner(), Vector3(0));
    return widget;
  };
  if (window) {
    // Entities with a MaxHealth of 1 or less aren't registered and get no health bar here.
    if (m_entityConfig->MaxHealth > 1) window->RegisterEntity(*this, m_lastInfo, assets);
    m_threatIndicator = addIcon("UI/ThreatIcon");
    m_coverIndicator = addIcon("UI/CoverIcon");
  }

  const SceneObject* circle = m_entityConfig->IntentRadius != 0 ? assets.get("ent_neu_intentCircle_01_pre") : nullptr;
  if (circle) {
    const Quaternion flat = engine::FromEuler({90, 0, 0});
    m_intentCircle = circle->Instantiate(Owner().Position() + Vector3(0, 0.1f, 0), flat);
    m_intentCircle->SetActive(false);
    // The scale is the diameter, so an IntentRadius of 3 gives 6.
    m_intentCircle->SetLocalScale(Vector3(2 * m_entityConfig->IntentRadius));
    m_intentCircle->SetParent(&Owner());
    // Only entities with an intent circle get the component for the arrow, so m_coverArrow may
    // stay unset.
    m_coverArrow = Owner().Add<WillCoverComponent>();
  }
  m_coverComponent = Owner().GetInChildren<CoverComponent>();
  if (m_coverComponent && m_entityConfig->Capacity >= 1) m_coverComponent->CreateIndicators(*this);
}

// Adds the bib of a building, which is the paved ground around it.
void Entity::AddBib(AssetCache& assets) {
  const auto& config = config::CombatConfigManager::Instance()->Data;
  if (!config || !config->BibsEnabled || !m_entityConfig->HasAttribute("Building")) return;
  const std::string& id = m_entityConfig->id;
  // Ids starting with "neu_" share the bib of those starting with "tl_". Buildings with other
  // prefixes, apart from "kovant_", get none.
  const bool isNative = id.starts_with("tl_") || id.starts_with("neu_");
  if (!isNative && !id.starts_with("kovant_")) return;
  const SceneObject* bib = assets.get(isNative ? "ent_tl_bib_01_pre" : "ent_kovant_bib_01_pre");
  // The parent is the owner, so a separate visual root that is raised or mirrored doesn't take the
  // bib along.
  if (bib) bib->Instantiate(Owner().Position(), Owner().Rotation(), &Owner());
}

void Entity::AddDeathBehaviours() {
  const bool isTower = m_type == Type::Sentry || m_type == Type::MainTower;
  const bool isScored = isTower && Has(SimBridge::kEF_StarScorer);
  if (isTower) Owner().Add<CameraShakeOnDeath>();
  // Gates get this component without stars. Sentries and main towers get it only if they score,
  // and then with stars; the others just shake the camera.
  if (isScored || m_type == Type::Gate) Owner().Add<CombatDooberOnDeath>()->AwardStars = isScored;
  if (SuppliesDeathComponent::ShouldCreate(*m_entityConfig, m_lastInfo.flags, m_playerIndex)) {
    Owner().Add<SuppliesDeathComponent>();
  }
  if (m_isCover && m_entityConfig->HasAttribute("Tree")) Owner().Add<fx::RiseOutOfGround>();
}

// ---- Appearance

bool Entity::IsMirrored() const { return m_entitySetupConfig && m_entitySetupConfig->Mirror >= 1 && !m_isLocalPlayer; }

// Asks the parent in turn, so a part mounted on an outpost counts as one too. The search ends at
// an entity without a parent.
bool Entity::IsOutpostEntity() const {
  if (m_entityConfig->HasAttribute("OutpostSpecial")) return true;
  const Entity* parent = Parent();
  return parent && parent->IsOutpostEntity();
}

void Entity::AddMaterialEffects() {
  const PlayerManager& players = *PlayerManager::GetInstance();
  const bool isNeutral = players.GetPlayerTypeByIndex(*m_simKnob, m_playerIndex) == PlayerManager::PLAYER_TYPE_NEUTRAL;
  // The parity of the index stands for the side: for a local player with index 2, the indexes 0, 2
  // and 4 are friends and 1, 3 and 5 are not. An index of 6 or more is never a friend.
  const bool isFriend = m_playerIndex < 6 && m_playerIndex % 2 == players.LocalPlayerIndex() % 2;
  const CombatColors& colors = CombatColors::Instance();
  const CombatColors::HouseColors* house = isFriend ? &colors.HouseColor_Local : &colors.HouseColor_Enemy;
  // Neutral entities keep the colors of their materials, and so does the player's side, except while the player fights
  // in a team.
  if (isNeutral || (isFriend && m_simKnob->simContextType != SimBridge::SIMCTXT_Combat_Fray)) house = nullptr;

  m_matEffect = Owner().Add<CombatMaterialEffects>();
  // Halving the index gives the place within the side: 4 and 5 both give 2.
  m_matEffect->InitForEntity(*m_visualRoot, house, m_playerIndex / 2, IsOutpostEntity());
  // Flips whatever scale the root has, so a second call would undo the mirroring.
  if (IsMirrored()) m_visualRoot->SetLocalScale(m_visualRoot->LocalScale() * Vector3(-1, 1, 1));
}

void Entity::AddLayoutModels(AssetCache& assets) {
  using config::CommanderLayoutConfigManager;
  // The way to the models goes from the player's commander to the commander's layout and from
  // there to the entry for this entity's id. If a link is missing, the entity simply gets no extra
  // models.
  const std::string commanderId = PlayerManager::GetInstance()->GetPlayerCommanderIdByIndex(*m_simKnob, m_playerIndex);
  const CommanderConfig* commander = RulesFacade::Instance().GetCommanderConfig(commanderId);
  const auto* layouts = CommanderLayoutConfigManager::Instance();
  const auto* layout = commander && layouts ? layouts->Data.Find(commander->combatLayout) : nullptr;
  if (!layout) return;
  const CommanderLayoutConfigManager::ConfigObject* layoutObject =
      engine::Find(layout->Objects, m_entityConfig->id, &CommanderLayoutConfigManager::ConfigObject::EntityID);
  if (!layoutObject) return;
  for (const std::string& name : layoutObject->Models) {
    const SceneObject* model = assets.get(name);
    if (model) model->Instantiate(m_visualRoot->Position(), m_visualRoot->Rotation(), m_visualRoot.Get());
  }
}

// ---- Preview and destruction

void Entity::DisplayAsPreview(const EntityConfig& config) {
  // A preview gets a config but no knob, and Initialize isn't run by this method. Code that reads
  // the simulation must not assume that it can do so here.
  m_entityConfig = &config;
  // The listeners are searched for on the spot, because ResetListeners keeps no list of this kind.
  // An AnimationController among them stops its animator.
  for (auto* listener : WylCommon::GetComponent::All<IEntityDisplayListener>(Owner())) listener->DisplayDeployPreview();
}

void Entity::OnDestroy() {
  // The health bar has an object of its own, which has to be destroyed along with the entity.
  if (m_healthBar) engine::Destroy(&m_healthBar->Owner());
  // Removes the mark, because a converted unit gets a new view.
  if (Has(SimBridge::kEF_Marked)) UpdateFlags(1 << SimBridge::kEF_Marked, 0);
  engine::Destroy(m_threatIndicator);
  engine::Destroy(m_coverIndicator);
}
