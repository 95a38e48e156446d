/*
 * Keeps the visible objects of the foreground battle in line with the simulation. A context event
 * begins or ends the battle; after that, each snapshot removes destroyed entities, applies the
 * records to existing or new views, drops views without records and lets the rest interpolate. The
 * views lie in m_views, sorted by id, and their objects hang below m_freeEntityRoot. Work on a
 * single entity runs through Attempt, so that one broken entity does not stop the others.
 * Buildings that fell earlier get rubble instead of a view, with m_persistentIds preventing
 * duplicates. Player input is converted and passed on to the input relay.
 */
#include "client/combat/scene/entity/SimEntityManager.h"

#include <algorithm>
#include <iterator>
#include <set>
#include <stdexcept>

#include "client/combat/hud/CombatActions.h"
#include "client/combat/scene/effects/DeathBehaviours.h"
#include "client/combat/scene/entity/Entity.h"
#include "client/combat/scene/entity/QuaternionExtensions.h"
#include "client/combat/scene/EntityConfigManager.h"
#include "client/combat/scene/EventManager.h"
#include "client/combat/scene/preview/DeployPreview.h"
#include "client/combat/session/PlayerManager.h"
#include "client/combat/sim/InputRelay.h"
#include "client/combat/sim/SimulacrumLogic.h"
#include "client/core/runtime/Util.h"
#include "client/fx/AudioManager.h"
#include "client/kernel/CogManager.h"
#include "client/rules/CombatConfigManager.h"
#include "client/rules/CommanderLayoutConfigManager.h"
#include "client/rules/data/EntityRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/render/ContactShadow.h"
#include "client/world/render/PerformanceManager.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/render/DirectionalLight.h"
#include "engine/render/Renderer.h"
#include "engine/scene/World.h"

namespace WylGameplay {

using engine::Vector3;
using WylCombatSim::EntitiesSnapshot;
using WylCombatSim::EntityInfo;

static Vec3 ToSimulation(const Vector3& point) { return {point.x, point.y, point.z}; }
static Vector3 FromSimulation(const Vec3& point) { return {point.x, point.y, point.z}; }

// ---- Start and end of battles

void SimEntityManager::Cog_Prepare(WylCommon::CogManager& mgrCogs) {
  m_inputRelay = &mgrCogs.CogMgr_GetCog<WylCombatSim::SimulacrumLogic>()->GetMember<WylCombatSim::InputRelay>();
  m_deployPrevMgr.Init(*this);
  mgrCogs.CogMgr_GetCog<WylCombatSim::SimulacrumDepot>()->noticeKnobEvent += {this, &SimEntityManager::SimCtxt_Event};
  // Comes last, when the input relay and the preview manager are already set up. Cog_Finish
  // detaches in the reverse order before it ends the battle.
  mgrCogs.CogMgr_GetCog<WylApp::SimulacrumAdmin>()->AttachEarlobe(this);
}

void SimEntityManager::Cog_Finish(WylCommon::CogManager& mgrCogs) {
  mgrCogs.CogMgr_GetCog<WylApp::SimulacrumAdmin>()->DetachEarlobe(this);
  mgrCogs.CogMgr_GetCog<WylCombatSim::SimulacrumDepot>()->noticeKnobEvent -= {this, &SimEntityManager::SimCtxt_Event};
  EndBattle();
}

void SimEntityManager::SimCtxt_Event(Knob& knob, WylCombatSim::enSimContextEvents event) {
  if (event == WylCombatSim::SIMCTXT_ToForeBegun) BeginBattle(knob);
  // The end of any other context must not remove the battle on screen.
  if (event == WylCombatSim::SIMCTXT_Death && m_foregroundSimKnob.get() == &knob) EndBattle();
}

void SimEntityManager::BeginBattle(Knob& knob) {
  // A new battle can begin while the previous one is still shown.
  EndBattle();
  // Shares ownership, so the knob stays alive as long as its battle is shown. This requires that a
  // shared_ptr already owns it.
  m_foregroundSimKnob = knob.shared_from_this();
  m_freeEntityRoot = engine::SceneObject::Create("FreeEntityRoot");
  m_views.reserve(EntitiesSnapshot::MAX_ENTITIES);
}

// Also runs when no battle is shown, from BeginBattle and Cog_Finish. Everything kept per battle
// must be reset here, or the next one would, for example, skip entities whose ids failed in this
// one.
void SimEntityManager::EndBattle() {
  m_foregroundSimKnob = nullptr;
  engine::Destroy(m_freeEntityRoot);  // also destroys all views
  m_views.clear();
  m_persistentIds = {};
  m_failedEntities.clear();
  m_reported.clear();
  m_rules.clear();
  m_isRubblePlaced = false;
  m_assetCache.dispose();
}

// ---- Each frame

void SimEntityManager::SimLogic_ApplyForeLogicSnapshot(Knob& knob, const WylCombatSim::SimLogicFrame& frame) {
  // Players are updated for background contexts too, and before the views, because StartsDead asks
  // the PlayerManager which buildings have fallen.
  PlayerManager::GetInstance()->ApplyLogicSnapshot(knob, frame);
  if (m_foregroundSimKnob.get() != &knob || !m_freeEntityRoot) return;
  const EntitiesSnapshot& snapshot = frame.simBlob.entitiesSnapshot;
  for (int i = 0; i < snapshot.m_numEntitiesDestroyed; ++i) DestroyEntity(snapshot.m_entitiesDestroyed[i]);
  ApplyRecords(frame);
  DestroyVanished(frame.simBlob.tickInfo.tickFrame);
  // Runs after the records, because these have registered the persistent ids of the buildings that
  // they contain. Otherwise rubble could appear below a standing building.
  if (!m_isRubblePlaced) CreateEarlierRubble(frame.simBlob.playerFrameDataInfo);
  // Goes backwards because Attempt may erase the element at i. Only elements already visited move
  // then.
  for (std::size_t i = m_views.size(); i-- > 0;) {
    Entity* entity = m_views[i].entity.Get();
    if (entity) Attempt(m_views[i].id, entity->Kind(), [entity] { entity->DoUpdateFrameLerp(); });
  }
}

// Applies the records of mounted entities after those of their parents.
void SimEntityManager::ApplyRecords(const WylCombatSim::SimLogicFrame& frame) {
  // ReuseView sets the mark again for views that have a record, and DestroyVanished looks at those
  // left without it.
  for (View& view : m_views) view.isSeen = false;
  const EntitiesSnapshot& snapshot = frame.simBlob.entitiesSnapshot;
  m_childInfos.clear();
  for (int i = 0; i < snapshot.m_numEntityInfos; ++i) {
    const EntityInfo& info = snapshot.m_entityInfos[i];
    // Mounted entities wait because StartsDead treats one whose parent has no view as fallen.
    // Among themselves they keep the snapshot's order. The stored pointers lead into the frame and
    // must not be used after this call.
    if (info.parentId) {
      m_childInfos.push_back(&info);
    } else {
      ApplyRecord(info, frame);
    }
  }
  for (const EntityInfo* info : m_childInfos) ApplyRecord(*info, frame);
}

// Runs a step for one entity and contains its exceptions. After a failure the view and its object
// are gone, and ApplyRecord skips this id until the battle ends. Callers must therefore look up
// the view again afterwards instead of keeping an iterator.
template <class Step>
void SimEntityManager::Attempt(EntityId id, WylCombatSim::UniqId kind, Step&& step) {
  try {
    step();
  } catch (const std::exception& error) {
    m_failedEntities.insert(id);
    // Logs a kind's first failure only, so twenty entities of one broken kind write one line and
    // not twenty.
    if (m_reported.insert(kind).second) engine::log::Error("Cannot show an entity: {}", error.what());
    const auto view = FindViewById(id);
    if (view == m_views.end()) return;
    if (view->entity) engine::Destroy(&view->entity->Owner());
    m_views.erase(view);
  }
}

void SimEntityManager::ApplyRecord(const EntityInfo& info, const WylCombatSim::SimLogicFrame& frame) {
  if (!m_failedEntities.empty() && m_failedEntities.contains(info.id)) return;
  Attempt(info.id, info.entityIDHash, [&] {
    const std::int32_t frameNumber = frame.simBlob.tickInfo.tickFrame;
    Entity* entity = ReuseView(info);
    if (!entity) entity = MakeView(info, frameNumber);
    if (entity) entity->SetLogicState(frameNumber, frame.simBlob.entitiesSnapshot.m_deserialized != 0, info);
  });
}

// Returns the existing view if it still fits the record. If the id now stands for another
// configuration or player, or the object is already gone, the old element is removed and null
// makes ApplyRecord build a new view.
Entity* SimEntityManager::ReuseView(const EntityInfo& info) {
  const auto view = FindViewById(info.id);
  if (view == m_views.end()) return nullptr;
  Entity* entity = view->entity.Get();
  if (entity && entity->Matches(info)) {
    view->isSeen = true;
    return entity;
  }
  if (entity) {
    engine::log::Warning("entity config/player mismatch, removing original");
    engine::Destroy(&entity->Owner());
  }
  m_views.erase(view);
  return nullptr;
}

// Creates the view of an entity. Returns null for a building that had fallen before this battle.
Entity* SimEntityManager::MakeView(const EntityInfo& info, std::int32_t frame) {
  const EntityConfig* config = EntityConfigManager::Instance().GetEntityConfigByID(info.entityIDHash);
  // Attempt catches this, so the entity is left out and the battle goes on.
  if (!config) {
    throw std::runtime_error(engine::Format("entity config not found entityIDHash={0} dump=\n{1}",
                                            info.entityIDHash.ToString(), EntityConfigManager::Instance().dump()));
  }
  if (StartsDead(info)) {
    // A fallen building has no view, so its record comes here again in every frame. The list of
    // known buildings limits it to one piece of rubble, which is why the id is added after this
    // test.
    if (info.persistentId != 0 && !IsKnownBuilding(info.playerIdx, info.persistentId)) {
      CreateRubble(config->id, FromSimulation(info.position), QuaternionExtensions::FromBridgeQuat(info.rotation));
    }
    AddKnownBuilding(info.playerIdx, info.persistentId);
    return nullptr;
  }
  Entity* entity = MakeObject(*config, info, frame);
  // Inserts in id order, since the lookups use binary search. MakeObject comes first, so if it
  // throws, no empty element is left behind.
  m_views.insert(std::ranges::lower_bound(m_views, info.id, {}, &View::id), {info.id, entity});
  AddKnownBuilding(info.playerIdx, info.persistentId);
  if (auto* events = EventManager::GetInstance()) events->DispatchEvent(EventManager::COMBAT_UNIT_CREATED, info);
  if (auto* audio = AudioManager::GetInstance()) audio->Queue(*config, "create");
  return entity;
}

// Adds soft shadows below a unit if the sun casts none.
static void AddContactShadow(engine::SceneObject& model) {
  const auto* sun = engine::DirectionalLight::Sun();
  const auto quality = PerformanceManager::ContactShadowQuality;
  const bool hasShadow = sun && sun->shadows != engine::DirectionalLight::Shadows::None;
  auto* hip = Hux::Util::GetObjectExactMatch(&model, "Pose");
  // A model without an object named "Pose" gets no contact shadow either.
  if (hasShadow || !hip || quality == ContactShadow::eSHADOW_QUALITY::Off) return;
  engine::Vector3 size(0);
  std::vector<engine::Renderer*> parts;
  hip->GetAllInChildren(parts);
  // Takes the maximum of each axis separately. Parts of 0.4 x 1 x 0.3 and 0.5 x 0.2 x 0.2 give 0.5
  // x 1 x 0.3, hence a minimum size of 0.6 and a maximum of 0.9 below. The height has no
  // influence.
  for (engine::Renderer* part : parts) size = glm::max(size, part->WorldBounds().size);
  auto* shadow = model.Add<ContactShadow>();
  shadow->MinSizeHip = 1.2f * std::max(size.x, size.z);
  shadow->MaxSizeHip = 1.5f * shadow->MinSizeHip;
  shadow->Init(*hip, Hux::Util::GetObjectExactMatch(&model, "LeftFoot"),
               Hux::Util::GetObjectExactMatch(&model, "RightFoot"), quality);
}

Entity* SimEntityManager::MakeObject(const EntityConfig& config, const EntityInfo& info, std::int32_t frame) {
  const auto& rules = RulesFacade::Instance().rulesIndexer;
  // Adds an entry only when the rules have changed since the last one, so a reload during the
  // battle adds to the list. EndBattle empties it.
  if (m_rules.empty() || m_rules.back() != rules) m_rules.push_back(rules);
  const EntitySetupConfig* setup = RulesFacade::Instance().rules->EntitySetupConfigs.Find(config.id);
  // A missing setup or an empty prefab name is allowed and leads to a bare object with an added
  // Entity. A named prefab that cannot be loaded is an error.
  const bool hasTemplate = setup && !setup->PrefabName.empty();
  const engine::SceneObject* prefab = hasTemplate ? m_assetCache.get(setup->PrefabName) : nullptr;
  if (hasTemplate && !prefab) {
    throw std::runtime_error("CreateClientEntity failed to load prefab=" + setup->PrefabName);
  }
  const Vector3 position = FromSimulation(info.position);
  const engine::Quaternion rotation = QuaternionExtensions::FromBridgeQuat(info.rotation);
  engine::SceneObject* object = prefab ? prefab->Instantiate(position, rotation, m_freeEntityRoot.Get())
                                       : engine::SceneObject::Create(config.id, m_freeEntityRoot.Get());
  object->SetName(config.id + ":" + info.id.ToString());
  if (!prefab) {
    object->SetPosition(position);
    object->SetRotation(rotation);
  }
  Entity* entity = prefab ? object->Get<Entity>() : object->Add<Entity>();
  // The object already hangs below the root but is not yet in m_views, so Attempt could not find
  // it. It has to be destroyed here before the error is passed on.
  try {
    if (!entity) throw std::runtime_error("Error, prefab " + setup->PrefabName + " has no Entity component!");
    entity->Initialize(m_foregroundSimKnob, config, frame, info, hasTemplate, m_assetCache);
    AddContactShadow(*object);
  } catch (...) {
    engine::Destroy(object);
    throw;
  }
  return entity;
}

// ---- Removing entities

// Returns the entity's element of m_views; the end if it has no view.
std::vector<SimEntityManager::View>::iterator SimEntityManager::FindViewById(EntityId id) {
  // The search returns the first id that is not smaller, so looking for 5 among 3 and 7 finds 7.
  // The comparison below rejects it.
  const auto view = std::ranges::lower_bound(m_views, id, {}, &View::id);
  return view == m_views.end() || view->id != id ? m_views.end() : view;
}

// Destroys views that have no record in this frame. Keeps new ones for a while, because their records may arrive late.
void SimEntityManager::DestroyVanished(std::int32_t frame) {
  constexpr std::int32_t kMaxFramesUnseen = 120;
  // Backwards, because DestroyEntity erases elements. A view created in frame 100 that has no
  // record survives until frame 219 and is destroyed in frame 220; one whose object is gone is
  // removed at once.
  for (std::size_t i = m_views.size(); i-- > 0;) {
    const View& view = m_views[i];
    if (!view.isSeen && (!view.entity || frame - view.entity->CreationFrame() >= kMaxFramesUnseen))
      DestroyEntity(view.id);
  }
}

// Ignores ids without a view, so an entity may be reported as destroyed more than once. It leaves
// in one of three ways: sinking into the ground with rubble, replaced by its death prefab, or
// simply removed.
void SimEntityManager::DestroyEntity(EntityId id) {
  const auto view = FindViewById(id);
  if (view == m_views.end()) return;
  // A copy, because the element is erased before the entity's last use.
  const engine::Ref<Entity> entity = view->entity;
  if (!entity) {
    m_views.erase(view);
    return;
  }
  Attempt(id, entity->Kind(), [&entity] {
    fx::ArrowTarget::HandleEntityDeath(*entity);
    entity->EnsureDead();
  });
  const auto remainingView = FindViewById(id);  // gone if Attempt has caught an error
  if (remainingView == m_views.end()) return;
  m_views.erase(remainingView);

  const EntityConfig& config = *entity->Config();
  engine::SceneObject& object = entity->Owner();
  if (m_foregroundSimKnob->simContextType == SimBridge::SIMCTXT_Combat_Local) {
    ReactiveViewLayer::Dispatcher::Dispatch(CombatEntityDestroyed{&config});
  }
  const auto& combat = config::CombatConfigManager::Instance()->Data;
  // Applies to entities with one of the configured attributes, unless their id is listed as an
  // exception. They return early and so get no death prefab.
  if (combat && config.IntersectsAttribute(combat->ApplySinkOnDeath) &&
      !engine::Contains(combat->NotApplySinkOnDeath, config.id)) {
    constexpr float kSinkSeconds = 3;
    object.Add<fx::SinkThroughGround>()->init(config);
    // The object stays for the three seconds of sinking, but its view is already erased, so it
    // gets no more updates from snapshots.
    engine::Destroy(&object, kSinkSeconds);
    CreateRubble(config.id, object.Position(), object.Rotation());
    return;
  }
  const EntitySetupConfig* setup = RulesFacade::Instance().rules->EntitySetupConfigs.Find(config.id);
  if (setup && !setup->DeathPrefab.empty()) {
    if (const engine::SceneObject* deathPrefab = m_assetCache.get(setup->DeathPrefab)) {
      deathPrefab->Instantiate(object.Position(), object.Rotation(), m_freeEntityRoot.Get());
    } else {
      engine::log::Error("entitySetupConfig.DeathPrefab={} prefab does not exist for config={}", setup->DeathPrefab,
                         config.id);
    }
  }
  engine::Destroy(&object);
}

// ---- Buildings that have fallen before this battle

bool SimEntityManager::IsKnownBuilding(std::int32_t playerIdx, std::int32_t persistentId) const {
  // Throws if the player index is out of range. While records are applied, Attempt catches this.
  const auto& ids = m_persistentIds.at(playerIdx);
  return engine::Contains(ids, persistentId);
}

void SimEntityManager::AddKnownBuilding(std::int32_t playerIdx, std::int32_t persistentId) {
  // An id of 0 means that the entity is not a persistent building.
  if (persistentId != 0 && !IsKnownBuilding(playerIdx, persistentId)) {
    m_persistentIds.at(playerIdx).push_back(persistentId);
  }
}

bool SimEntityManager::StartsDead(const EntityInfo& info) const {
  std::int32_t id = info.persistentId;
  // A mounted entity shares the fate of its parent, so the parent's persistent id is looked up
  // instead of its own.
  if (info.parentId) {
    const Entity* parent = GetEntity(*m_foregroundSimKnob, info.parentId);
    if (!parent) return true;
    id = parent->PersistentId();
  }
  const CombatInstanceData::Player* player =
      id == 0 ? nullptr
              : PlayerManager::GetInstance()->GetCombatInstanceDataPlayerByIndex(*m_foregroundSimKnob, info.playerIdx);
  // Without a persistent id or data about the player, nothing says that the building has fallen.
  if (!player) return false;
  const float* health = player->BuildingHealth.Find(std::to_string(id));
  // Either sign is enough: an entry among the persistent states or a stored health of exactly 0. A
  // building without a health entry does not count as fallen on that account. The health table
  // uses the id as text, so 12 is found under "12".
  return engine::Contains(player->PersistentBuildingStates, id) || (health && *health == 0);
}

void SimEntityManager::CreateRubble(const std::string& configId, Vector3 pos, const engine::Quaternion& rot) {
  const auto& combat = config::CombatConfigManager::Instance()->Data;
  const std::string* name = combat ? combat->RubbleMapping.Find(configId) : nullptr;
  // An entity without a mapping simply leaves no rubble. A mapping that is empty or cannot be
  // loaded is logged below.
  if (!name) return;
  // Lifts rubble at height 0 slightly above the ground; other heights stay as they are.
  if (pos.y == 0) pos.y = 0.1f;
  const engine::SceneObject* rubble = name->empty() ? nullptr : m_assetCache.get(*name);
  if (rubble) {
    rubble->Instantiate(pos, rot, m_freeEntityRoot.Get());
  } else {
    engine::log::Error("ERROR: Rubble not found for for entity= {}, templateId= {}", configId, *name);
  }
}

// Places rubble for buildings that are in a player's layouts but have had no record so far. It
// runs once per battle, with the first snapshot applied; EndBattle resets the flag.
void SimEntityManager::CreateEarlierRubble(const WylCombatSim::PlayerFrameDataInfo& players) {
  m_isRubblePlaced = true;
  const auto* layouts = config::CommanderLayoutConfigManager::Instance();
  for (std::int32_t index = 0; index < std::min(players.m_numPlayers, 2); ++index) {
    const auto* player = PlayerManager::GetInstance()->GetCombatInstanceDataPlayerByIndex(*m_foregroundSimKnob, index);
    if (!player || !layouts) continue;
    const WylCombatSim::PlayerInfo& info = players.m_players[index];
    const auto placeRubble = [&](const config::CommanderLayoutConfigManager::ConfigObject& object) {
      if (object.PersistentId < 1 || IsKnownBuilding(index, object.PersistentId)) return;
      // Registered before the position is known, so a building that occurs in several layouts is
      // handled once.
      AddKnownBuilding(index, object.PersistentId);
      const auto found = std::ranges::find(info.PersistentBuildingIds, object.PersistentId);
      // The ids and the two position arrays run in parallel, so the index of the id also selects
      // its X and Z.
      const auto buildingIndex = found - std::begin(info.PersistentBuildingIds);
      if (found == std::end(info.PersistentBuildingIds)) return;
      const Vector3 position(info.PersistentBuildingPosX[buildingIndex], 0, info.PersistentBuildingPosZ[buildingIndex]);
      // A position of exactly zero is taken as not set and gets no rubble.
      if (position != Vector3(0)) CreateRubble(object.EntityID, position, engine::kNoRotation);
    };
    for (const std::string* name : {&player->BaseLayout, &player->Layout}) {
      std::set<std::string> visited;  // guards against layouts that extend themselves
      const auto* layout = layouts->Data.Find(*name);
      // Follows the chain of extended layouts. If A extends B and B extends A, both are placed
      // once and the second insertion of A ends the loop.
      while (layout && visited.insert(*name).second) {
        for (const auto& object : layout->Objects) placeRubble(object);
        // Moves the loop's own pointer to the next name; the player's data is not changed.
        name = &layout->Extends;
        layout = layouts->Data.Find(*name);
      }
    }
  }
}

// ---- Access to the views

Entity* SimEntityManager::GetEntity(const Knob& knob, EntityId id) const {
  // The ids belong to the foreground battle, so a request for another context gets null even if
  // the number matches.
  if (m_foregroundSimKnob.get() != &knob) return nullptr;
  const auto view = std::ranges::lower_bound(m_views, id, {}, &View::id);
  return view == m_views.end() || view->id != id ? nullptr : view->entity.Get();
}

engine::SceneObject* SimEntityManager::GetEntityObject(std::string_view configId) {
  // Goes through the views in id order, so among several entities of the same configuration the
  // one with the lowest id is returned. The manager must exist.
  for (const View& view : GetInstance()->m_views) {
    if (view.entity && view.entity->Config()->id == configId) return &view.entity->Owner();
  }
  return nullptr;
}

// The call must not create or destroy views, because that would change m_views during the loop.
void SimEntityManager::ForEachEntity(const std::function<void(Entity&)>& call) const {
  for (const View& view : m_views) {
    if (view.entity) call(*view.entity);
  }
}

void SimEntityManager::PauseAllAnimations(const Knob& knob, bool pause) {
  if (m_foregroundSimKnob.get() != &knob) return;
  ForEachEntity([pause](Entity& entity) { entity.Owner().Broadcast("EntityPause", pause); });
}

void SimEntityManager::HideAllThreatIndicators() {
  ForEachEntity([](Entity& entity) {
    entity.SetThreatIndicator(false);
    entity.SetCoverIndicator(false);
  });
}

// ---- Player input

void SimEntityManager::HandlePress(const Vector3& pos, bool tap) {
  // Presses outside a battle are dropped.
  if (m_foregroundSimKnob) m_inputRelay->HandlePress(ToSimulation(pos), *m_foregroundSimKnob, tap);
}

bool SimEntityManager::HandleDragDrop(const Vector3& pos, std::int32_t playerIdx,
                                      std::shared_ptr<WylCombatSim::DeployPreview> preview) {
  return m_foregroundSimKnob &&
         m_inputRelay->HandleDragDrop(ToSimulation(pos), *m_foregroundSimKnob, playerIdx, std::move(preview));
}

bool SimEntityManager::DebugDeploy(const Vector3& pos, std::int32_t playerIdx, WylCombatSim::UniqId unitId) {
  return m_foregroundSimKnob && m_inputRelay->DebugDeploy(*m_foregroundSimKnob, unitId, ToSimulation(pos), playerIdx);
}

std::int32_t SimEntityManager::GetDeployThreats(std::vector<EntityId>& ids, std::int32_t maxIds, const Vector3& pos,
                                                std::int32_t playerIdx) {
  // The list gets maxIds default ids before the relay fills it, which discards earlier contents.
  // maxIds must not be negative, as the cast would turn it into a huge size.
  ids.assign(static_cast<std::size_t>(maxIds), {});
  if (!m_foregroundSimKnob) return 0;
  return m_inputRelay->GetDeployThreats(ids, maxIds, ToSimulation(pos), playerIdx, *m_foregroundSimKnob);
}

bool SimEntityManager::GetDeployPreviewData(PreviewData& data, const Vector3& tapPos, std::int32_t squadSize,
                                            std::int32_t playerIdx) {
  // Shared by all calls, so the method must not run on two threads at once.
  static WylCombatSim::InputRelay::DeployPreviewData found;
  // If there is no result, fixedPos is zero but the positions and cover flags keep their previous
  // contents. Callers must check the return value before they use them.
  data.fixedPos = Vector3(0);
  if (!m_foregroundSimKnob ||
      !m_inputRelay->GetDeployPreview(found, ToSimulation(tapPos), squadSize, playerIdx, *m_foregroundSimKnob)) {
    return false;
  }
  data.positions.clear();
  for (const Vec3& position : found.positions) data.positions.push_back(FromSimulation(position));
  data.willCover.assign(found.willCover.begin(), found.willCover.end());
  data.fixedPos = FromSimulation(found.fixedPosition);
  return true;
}

}  // namespace WylGameplay
