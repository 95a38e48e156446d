/*
 * Builds the stage of a battle before its simulation starts. StartPreKnobInitTasks queues the
 * entities of the players and stores a routine that loads the stage, waits for the windows and the
 * camera toggle, and then processes the queue. The stage is the CombatRoot prefab plus a ground,
 * which comes from a prefab or from an additive scene. A ground scene leaves its objects in
 * m_combatModeInit and the viewing direction in m_rotatedView, and the later steps for the boss
 * and the bases read them, so they must run after it.
 */
#include "client/assets/Assets.h"
#include "client/combat/hud/CombatStateWindow.h"
#include "client/combat/scene/CombatUIManager.h"
#include "client/combat/scene/field/CombatCameraIntroOutroManager.h"
#include "client/combat/scene/field/CombatCameraManager.h"
#include "client/combat/scene/field/CombatGround.h"
#include "client/combat/scene/health/HealthBarWindow.h"
#include "client/combat/scene/PrefabPreloader.h"
#include "client/combat/session/CombatLordContext.h"
#include "client/combat/session/CombatManager.h"
#include "client/combat/session/PlayerManager.h"
#include "client/combat/session/TemplatePreloaderCog.h"
#include "client/combat/sim/SimulacrumDepot.h"
#include "client/core/runtime/Util.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/Factions.h"
#include "client/rules/MapConfigManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/RemoteLogger.h"
#include "client/world/camera/CameraToggle.h"
#include "engine/core/Enum.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"

namespace WylGameplay {

using engine::SceneObject;
using engine::World;

// The components are in the order w, x, y, z, as in the identity (1, 0, 0, 0) used further down.
// Half of 180 degrees is 90, so w = cos 90 = 0 and y = sin 90 = 1.
static const engine::Quaternion kHalfTurn = engine::Quaternion(0, 0, 1, 0);  // about the vertical axis

void CombatLordContext::StartPreKnobInitTasks() {
  GetPhases();  // throws now if they are missing, because the windows need them
  PrefabPreloader& preloader = *TemplatePreloaderCog::GetInstance()->GetKnobPreloader(*simKnob);
  // The loadouts must be in the preloader before the routine reaches its last step, which
  // processes them.
  for (const Player& player : m_combatModeInit->combatData->Players) preloader.AddEntityList(player.Loadout);
  m_preKnobInitEnumerator = GetMainThreadInitEnumerator();
  WylCombatSim::SimulacrumDepot::GetInstance()->TransitionContextToForeground(*simKnob);
  simKnob->epochInfo.PrepareForBattle(simKnob->IsNetworkedCombat());
}

// ---- Waiting for the stage, windows and templates

engine::Routine CombatLordContext::WaitFor(const char* what, bool (*isReady)()) {
  // Each call has its own timeout, so a slow window doesn't use up the time of the next one. The
  // condition is tested before the timeout, so something that becomes ready in the last frame
  // still counts.
  Timeout timeout;
  while (!isReady()) {
    if (timeout.IsOver()) throw std::runtime_error(std::string(what) + " did not load in time");
    co_await engine::NextFrame();
  }
}

engine::Routine CombatLordContext::GetMainThreadInitEnumerator() {
  co_await GetLoadStageEnumerator();
  co_await WaitFor(
      "HealthBarWindow", +[] { return HealthBarWindow::Instance() != nullptr; });
  co_await WaitFor(
      "CombatStateWindow", +[] { return CombatStateWindow::Instance() != nullptr; });
  co_await WaitFor(
      "CameraToggle", +[] { return CameraToggle::Instance() != nullptr; });
  // Asks for the preloader of the same knob to which StartPreKnobInitTasks added the loadouts.
  const auto preloader = TemplatePreloaderCog::GetInstance()->GetKnobPreloader(*simKnob);
  co_await preloader->Process();
}

// ---- The stage

engine::Routine CombatLordContext::GetLoadStageEnumerator() {
  const auto* maps = WylCombatSim::MapConfigManager::Instance();
  const WylCombatSim::MapConfig* map = maps ? maps->GetMap(m_mapName) : nullptr;
  // An unknown map or a missing CombatRoot ends the loading with an exception. A missing Ground
  // object is only logged, and the battle goes on without a ground or an intro and outro manager.
  if (!map) throw std::invalid_argument("Couldn't find map: " + m_mapName);
  const SceneObject* root = Hux::Assets::Load<SceneObject>("CombatRoot");
  if (!root) throw std::runtime_error("CombatRoot load failed for mapName=" + m_mapName);
  CombatRootObj = root->Instantiate();
  CombatRootObj->SetName("CombatRoot");
  if (Hux::Util::GetObjectExactMatch(CombatRootObj, "Ground")) {
    // The root's own light is for prefab grounds only. With a ground scene it is off, because such
    // a scene has its own sun. If a map names both a prefab and a scene, the prefab wins.
    if (SceneObject* light = CombatRootObj->Find("DirectionalLight")) light->SetActive(!map->Map.PrefabName.empty());
    if (!map->Map.PrefabName.empty()) {
      co_await GetLoadPrefabEnumerator(map->Map.PrefabName);
    } else if (!map->Map.SceneName.empty()) {
      co_await GetLoadSceneEnumerator(map->Map.SceneName);
    }
    CombatRootObj->Add<CombatCameraIntroOutroManager>()->CameraDirector =
        CombatCameraManager::Instance()->CameraDirector();
  } else {
    engine::log::Error("Failed to find Ground object in CombatRoot");
  }
  if (auto* windows = CombatRootObj->GetInChildren<CombatUIManager>()) windows->Initialize(simKnob);
  PlaceVisualObjects(map->VisualObjects);
  // Needs GO_CustomParent, which GetLoadSceneEnumerator fills in, so it can't move above the
  // loading of the ground.
  if (m_combatModeInit->combatData->CombatType == ::CombatType::AvE) LoadForAvE();
  SetUpGround();
}

engine::Routine CombatLordContext::GetLoadPrefabEnumerator(std::string name) {
  struct LoadResult {
    bool hasArrived = false;
    engine::Ref<SceneObject> ground = {};
  };
  // The callback shares ownership of the result, so it can still write to it if this routine is
  // destroyed before the asset arrives.
  const auto result = std::make_shared<LoadResult>();
  // The flag tells a failed load from one that is still running. A null ground arrives as {true,
  // null}, which ends the wait and logs the error.
  Hux::Assets::LoadAsync<SceneObject>(name, [result](SceneObject* ground) { *result = {/*hasArrived=*/true, ground}; });
  while (!result->hasArrived) co_await engine::NextFrame();
  if (result->ground) {
    result->ground->Instantiate(CombatRootObj.Get());
  } else {
    engine::log::Error("Unable to load ground prefab: {}", name);
  }
}

// ---- Loading a ground scene

namespace {

constexpr const char* kPersistentGeo = "GO_PersistentGeo";
constexpr const char* kGroundGeo = "obj_neu_ground_01_pre";
constexpr const char* kSceneCamera = "GO_Camera";
constexpr const char* kCustomParent = "GO_CustomParent";

// The objects that existed before a scene was loaded. GetLoadSceneEnumerator uses them either as
// the objects of a reused scene or as the ones to skip when it searches a new scene.
struct SceneObjects {
  using Object = engine::Ref<SceneObject>;
  Object persistentGeo, groundGeo, camera, customParent, gameManager;
};

// The manager has one of two names, and GM_Manager takes precedence. The search in a newly loaded
// scene follows the same order.
SceneObject* FindGameManager() {
  SceneObject* manager = World::Instance().Find("GM_Manager");
  return manager ? manager : World::Instance().Find("GameManager");
}

SceneObjects FindSceneObjects() {
  const World& world = World::Instance();
  return {world.Find(kPersistentGeo), world.Find(kGroundGeo), world.Find(kSceneCamera), world.Find(kCustomParent),
          FindGameManager()};
}

using ObjectList = std::vector<SceneObject*>;
// An additive load can leave two objects with the same name in the world. Passing the old one as
// the exception finds the new one; with a null exception, the first match is returned.
SceneObject* GetObject(std::string_view name, const ObjectList& objects, const engine::Ref<SceneObject>& except) {
  return engine::FindIf(objects,
                        [&](const SceneObject* object) { return object->Name() == name && object != except.Get(); });
}

engine::Routine LoadBattleScene(std::string name) {
  constexpr float kWarnAfterSeconds = 5;
  const auto loading = World::Instance().LoadScene(name, World::Mode::Additive);
  const float begin = engine::time::Real();
  bool isLate = false;
  // Waits without a limit: after 5 seconds it sends one warning, then goes on waiting. If
  // LoadScene returns null, the loop ends at once.
  while (loading && !loading->IsDone()) {
    if (!isLate && engine::time::Real() - begin > kWarnAfterSeconds) {
      isLate = true;
      RemoteLogger::LogFormat("CombatLordContext.LoadScene Warning, Load took longer than 5s scene={0}", name);
    }
    co_await engine::NextFrame();
  }
  RemoteLogger::LogFormat("CombatLordContext.LoadScene Load duration: scene={0} duration={1}", name,
                          engine::time::Real() - begin);
}

}  // namespace

// The scene's objects stay hidden until CombatModeInit::Activate shows them.
engine::Routine CombatLordContext::GetLoadSceneEnumerator(std::string name) {
  CombatModeInit& init = *m_combatModeInit;
  // Must come before any loading, or the old objects couldn't be told from those of the new scene.
  const SceneObjects before = FindSceneObjects();
  CombatManager& battles = *Hux::Zentro::Hub::Find<CombatManager>();
  // Kept so that a later battle, which finds this context in CachedCombatContext, knows which
  // scene is loaded.
  m_scene = name;
  std::string loadedScene;
  if (battles.CachedCombatContext) {
    loadedScene = battles.CachedCombatContext->m_scene;
  } else if (battles.UseExistingScene) {
    loadedScene = name;
  }
  // If the cached context used scene A and this battle needs A, the scene is reused. If it used B,
  // B is unloaded and A is loaded. Without a cached context or UseExistingScene, loadedScene is
  // empty and A is simply loaded.
  const bool isReused = loadedScene == name;
  if (!isReused) {
    if (!loadedScene.empty()) World::Instance().UnloadScene(loadedScene);
    co_await LoadBattleScene(name);
  }
  // SetUpGround and the results window use this flag too, so that everything faces the same way. A
  // player on side 1 sees the battle turned by 180 degrees.
  m_rotatedView = init.combatData->Players.at(getPlayerIndex()).Side == SimBridge::Side_1;
  const engine::Quaternion rotation = m_rotatedView ? kHalfTurn : engine::Quaternion(1, 0, 0, 0);
  // Listed after the load, with inactive objects, because a scene may contain objects that are
  // switched off.
  const ObjectList objects = World::Instance().AllObjects(engine::Inactive::Included);
  const auto find = [&](const char* object, const engine::Ref<SceneObject>& old) {
    return isReused ? old : engine::Ref<SceneObject>(GetObject(object, objects, old));
  };
  init.GO_PersistentGeo = find(kPersistentGeo, before.persistentGeo);
  init.GO_GroundGeo = find(kGroundGeo, before.groundGeo);
  init.GO_Camera = find(kSceneCamera, before.camera);
  init.GO_CustomParent = find(kCustomParent, before.customParent);
  if (init.GO_PersistentGeo) {
    init.GO_PersistentGeo->SetRotation(rotation);
  } else {
    engine::log::Error("unable to find GO_PersistentGeo in scene {}, rotate for player failed", name);
  }
  // Turns the parent of the sun, because the time of day sets the sun's own rotation.
  if (init.GO_Camera) init.GO_Camera->SetRotation(rotation);

  if (isReused) {
    // The rotation above has to come first, because it goes through this reference. A reused scene
    // is not hidden, so the camera is updated immediately.
    init.GO_Camera = nullptr;
    CameraToggle::updateNow(m_rotatedView);
  } else {
    SceneObject* manager = GetObject("GM_Manager", objects, before.gameManager);
    init.GM_Manager = manager ? manager : GetObject("GameManager", objects, before.gameManager);
    for (const auto& hidden : {init.GO_Camera, init.GM_Manager, init.GO_PersistentGeo}) {
      if (hidden) hidden->SetActive(false);
    }
    if (before.gameManager) {  // makes it the current manager again
      before.gameManager->SetActive(false);
      before.gameManager->SetActive(true);
    }
  }
  // Cleared last, because its scene name is read above. The next battle must not take this context
  // for its predecessor.
  battles.CachedCombatContext = nullptr;
}

// Returns the index of the player from whose side this device shows the battle. Among several friends, chooses the last
// one, like PlayerManager. Otherwise the ground would face the opposite way to the towers and the HUD.
std::int32_t CombatLordContext::getPlayerIndex() const {
  const auto& players = m_combatModeInit->combatData->Players;
  // Counts down without going below zero: with 3 players it visits 2, 1 and 0, and with none it
  // doesn't start. If friends are at 0 and 2, the result is 2.
  for (std::size_t index = players.size(); index-- > 0;) {
    if (PlayerManager::IsLocalOrFriendlyPlayer(*simKnob, players[index].Uid)) return static_cast<std::int32_t>(index);
  }
  // Reached when neither the local player nor a friend takes part. Sandboxes, replays and
  // observers watch from the first player's side, and a loader battle from the computer player's.
  // Other types throw.
  switch (m_combatModeInit->CombatType) {
    case SimBridge::SIMCTXT_Combat_Sandbox:
    case SimBridge::SIMCTXT_Combat_Replay:
    case SimBridge::SIMCTXT_Combat_SimObserver: return 0;
    case SimBridge::SIMCTXT_Combat_SimCombatLoader: {
      const std::int32_t computerIndex = engine::IndexOf(players, PlayerManager::AI_1_UserId, &Player::Uid);
      if (computerIndex >= 0) return computerIndex;
      break;
    }
    default: break;
  }
  throw std::invalid_argument(
      fmt::format("getPlayerIndex failed CombatType={}", engine::EnumName(m_combatModeInit->CombatType)));
}

// ---- Ground and bases

void CombatLordContext::SetUpGround() {
  // Takes the reference out of the init data, so a second call finds nothing and returns.
  const engine::Ref<SceneObject> object = std::exchange(m_combatModeInit->GO_GroundGeo, nullptr);
  auto* ground = object ? object->GetInChildren<CombatGround>(engine::Inactive::Included) : nullptr;
  if (!ground) return;
  const auto& players = m_combatModeInit->combatData->Players;
  // Only the first two players can own a base. A player without a commander row is set up as not
  // Tehlani.
  for (std::size_t i = 0; i < std::min<std::size_t>(players.size(), 2); ++i) {
    if (!IsBase(players[i])) continue;
    const auto* commander = WorldRulesFacade::Instance().GetCommanderConfig(players[i].CommanderId);
    const bool isTehlani = commander && engine::ContainsText(commander->faction, Factions::Tehlani);
    ground->Init(i == 0, isTehlani, m_rotatedView);
  }
  // Excludes the loop above: a plains battle has no player with a base, so Init was not called.
  if (IsPlainsBattle()) ground->InitForPlainsBattle();
}

// A base layout is enough for anyone, but a real player without one has no base. A computer player
// with gate level 0 and an army ID has a base if the battle was entered from the campaign;
// elsewhere it is just an army, which makes IsPlainsBattle true if nobody has a base.
bool CombatLordContext::IsBase(const Player& player) const {
  if (!player.BaseLayout.empty()) return true;
  if (CombatInstanceData::IsPlayer(player.Uid)) return false;
  return player.GateLevel != 0 || (m_combatModeInit->EnteredFrom == eEnteredFrom::Campaign && !player.ArmyId.empty());
}

bool CombatLordContext::IsPlainsBattle() const {
  const CombatInstanceData& data = *m_combatModeInit->combatData;
  if (std::ranges::any_of(data.Players, [this](const Player& player) { return IsBase(player); })) return false;
  const auto isArmy = [](const Player& player) {
    return player.Uid == CombatInstanceData::UID_NPC && !player.ArmyId.empty();
  };
  return std::ranges::any_of(data.Players, isArmy) || (IsCombatFromLoader() && data.MapName.starts_with("GroundBase_"));
}

// ---- Scenery

void CombatLordContext::PlaceVisualObjects(const std::vector<WylCombatSim::VisualObjectInfo>& objects) {
  if (objects.empty()) return;
  SceneObject* parent = SceneObject::Create("VisualObjects", CombatRootObj.Get());
  for (const auto& object : objects) {
    const SceneObject* source = Hux::Assets::Load<SceneObject>(object.Name);
    // An object whose asset can't be loaded is left out, and the remaining ones are still placed.
    if (!source) continue;
    const engine::Vector3 angles(object.RotX, object.RotY, object.RotZ);
    SceneObject* visualObject = source->Instantiate({object.PosX, object.PosY, object.PosZ}, engine::FromEuler(angles));
    visualObject->SetParent(parent);
  }
}

// Shows the boss in battles for a boss's island.
void CombatLordContext::LoadForAvE() {
  const auto instance = AvEStore::Instance().GetState()->InstanceData;
  const engine::Json& hostedData = m_combatModeInit->combatData->HostedCombatData;
  // The custom parent comes from a ground scene. Without it, or without data for the event, the
  // battle goes on with no boss.
  if (!instance || hostedData.IsNull() || !m_combatModeInit->GO_CustomParent) return;
  const auto hostedCombat = engine::ReadRecord<AvE::HostedCombatData>(hostedData, "HostedCombatData");
  const AvE::NodeData* node = instance->FindNode(hostedCombat.nodeId);
  if (!node || node->type != AvE::NodeType::Boss || node->npcData.empty()) return;
  const AvENPCConfig* npc = AvEUtils::GetNPCConfig(node->npcData.front().npcId);
  const std::int32_t index = npc ? AvEUtils::GetBossIndex(instance->aveConfigId, npc->commanderId) : -1;
  const auto* aveConfig = AvEUtils::GetConfig(instance->aveConfigId);
  const auto* models = aveConfig ? aveConfig->eliteCombatPrefabs.Find(LocalPlayerUtils::Faction()) : nullptr;
  // The boss's position in the event's list also selects its model in the list for the local
  // player's faction. With 3 models, 0 to 2 are valid; -1 means that the boss wasn't found.
  if (!models || index < 0 || std::cmp_greater_equal(index, models->size())) return;
  const SceneObject* source = Hux::Assets::Load<SceneObject>((*models)[index]);
  if (!source) return;
  SceneObject* boss = source->Instantiate(m_combatModeInit->GO_CustomParent.Get());
  boss->SetLocalPosition({0, 0, 0});
  boss->SetLocalRotation(engine::kNoRotation);
}

}  // namespace WylGameplay
