/*
 * Drives the visuals of a sacred site as a state machine with a Tehlani tree and a Kovant shaft.
 * SetState records the wanted state, while m_currentState moves on through the StateUpdate
 * methods, which mostly receive the following state as a parameter. Timed states share m_timer
 * through Advance, so it must be zero when such a state begins. Models and effects are prefabs
 * looked up by name; Enable and GetObject create them on first use and keep them in m_objects. The
 * fade lists point at components of these objects and must be collected before syncing them can
 * change anything.
 */
#include "client/world/sacred-sites/SacredSiteControllerBase.h"

#include "client/assets/BundleManager.h"
#include "client/core/runtime/Util.h"
#include "client/fx/MissileManager.h"
#include "engine/anim/Animator.h"
#include "engine/core/Time.h"

REGISTER_CLASS(SacredSiteControllerBase, engine::Component);

using engine::SceneObject;
using engine::Vector3;
using VFXSync::VFXSyncFadeMaterial;
using VFXSync::VFXSyncUtils;
using State = SacredSiteControllerBase::VisualState;

namespace {

constexpr const char* kTreeAnchor = "SS_Tree_New";
constexpr const char* kScorchedEarth = "vfx_nue_BaseScorch_02_pre";
constexpr const char* kTehlaniTransition = "Quillwave/World/WorldMapTehlani";
constexpr const char* kKovantTransition = "Quillwave/World/WorldMapKovant";

// The local values are reset after the change of parent, so they refer to the new parent and the
// object sits exactly at its origin.
void AttachTo(SceneObject& object, SceneObject* parent) {
  object.SetParent(parent);
  object.SetLocalPosition(Vector3(0));
  object.SetLocalRotation(engine::kNoRotation);
  object.SetLocalScale(Vector3(1));
}

// Skips inactive objects, so an object must be enabled before it is searched. A null object gives
// an empty list.
template <class T>
std::vector<T*> FindActiveInChildren(const SceneObject* object) {
  std::vector<T*> found;
  if (object) object->GetAllInChildren(found);
  return found;
}

void SetShader(const char* name, const VFXSyncUtils::List<VFXSyncFadeMaterial>& fades) {
  if (engine::Shader* shader = engine::Shader::Find(name)) VFXSyncUtils::UpdateShaders(*shader, fades);
}

}  // namespace

// The jump and inactive states take effect at once and end running fades. For a state such as
// Tehlani_Harvest only the wish is stored, and the StateUpdate methods lead to it through their
// transitions.
void SacredSiteControllerBase::SetState(VisualState state) {
  m_preferredState = state;
  switch (state) {
    case State::Tehlani_JumpHarvest:
    case State::Tehlani_Inactive:
    case State::Tehlani_JumpFight:
    case State::Kovant_JumpHarvest:
    case State::Kovant_Inactive:
    case State::Kovant_JumpFight: m_currentState = state; return CompleteFades();
    default: break;
  }
}

// Brings an interrupted transition to its end: the timer is ready for the next timed state, the
// passing effects are hidden, and the fades go to 1, the value at which construction ends and
// destruction starts.
void SacredSiteControllerBase::CompleteFades() {
  m_timer = 0;
  for (const std::string* effect : {&TehlaniPreConstructionVFX, &TehlaniConstructionVFX, &TehlaniPreDestructionAssault,
                                    &TehlaniDestructionModel, &KovantPreConstructionVFX, &KovantConstructionVFX}) {
    Enable(*effect, /*enabled=*/false);
  }
  for (const Fades* fades :
       {&m_tehlaniMaterialSync, &m_tehlaniFeatherSyncMaterials, &m_tehlaniBranchSyncMaterials, &m_kovantMaterialSync}) {
    VFXSyncUtils::Sync(*fades, 1);
  }
}

// ---- Objects

SceneObject* SacredSiteControllerBase::CreateObject(const std::string& name) {
  // If loading fails, nothing is recorded, so the next request for the name tries again.
  const auto* prefab = BundleManager::Load(name);
  if (!prefab) return nullptr;
  SceneObject* object = prefab->Instantiate(&Owner());
  AttachTo(*object, &Owner());
  return m_objects.insert_or_assign(name, object).first->second.Get();
}

// An object first created here is inactive and has not been through SetUp; a later Enable finds it
// in the map and merely activates it. Code that needs its fades then has to collect them itself.
SceneObject* SacredSiteControllerBase::GetObject(const std::string& name) {
  if (name.empty()) return nullptr;
  if (const auto found = m_objects.find(name); found != m_objects.end()) return found->second.Get();
  SceneObject* object = CreateObject(name);
  if (object) object->SetActive(false);
  return object;
}

// Hiding an object that was never created does nothing, which avoids loading a prefab just to
// switch it off.
void SacredSiteControllerBase::Enable(const std::string& name, bool enabled) {
  if (name.empty()) return;
  if (const auto found = m_objects.find(name); found != m_objects.end()) {
    if (found->second) found->second->SetActive(enabled);
  } else if (enabled) {
    // SetUp relies on CreateObject having recorded the object: the sync methods look it up by name
    // through GetObject, which would otherwise create a second one.
    if (SceneObject* object = CreateObject(name)) SetUp(name, *object);
  }
}

void SacredSiteControllerBase::SetUp(const std::string& name, SceneObject& object) {
  if (name == TehlaniNode) {
    SyncTehlaniNodeMaterial();
  } else if (name == TehlaniPristineModel) {
    PlantTree(object);
  } else if (name == TehlaniHarvestModel) {
    // Fetching the node may create it inactive, and the harvest model then stays hidden until the
    // node is enabled.
    AttachTo(object, GetObject(TehlaniNode));
  } else if (name == TehlaniDestructionModel) {
    SetBurningTree(object);
  } else if (name == KovantNode) {
    SyncKovantNodeMaterial();
  }
}

// Also applies the transition shader on each collection, whereas the Kovant shader is set
// separately in KovantPreConstructionStateUpdate. Clearing first means that a missing node leaves
// an empty list and not stale fades.
void SacredSiteControllerBase::SyncTehlaniNodeMaterial() {
  m_tehlaniMaterialSync.clear();
  std::vector<VFXSyncFadeMaterial*> fades;
  if (const SceneObject* node = GetObject(TehlaniNode)) node->AppendAll(fades);
  m_tehlaniMaterialSync.assign(fades.begin(), fades.end());
  SetShader(kTehlaniTransition, m_tehlaniMaterialSync);
}

void SacredSiteControllerBase::SyncKovantNodeMaterial() {
  const auto fades = FindActiveInChildren<VFXSyncFadeMaterial>(GetObject(KovantNode));
  m_kovantMaterialSync.assign(fades.begin(), fades.end());
}

// Without a node or an anchor in it, the tree keeps its present parent.
void SacredSiteControllerBase::PlantTree(SceneObject& tree) {
  SceneObject* node = GetObject(TehlaniNode);
  if (SceneObject* anchor = node ? Hux::Util::GetObjectExactMatch(node, kTreeAnchor) : nullptr) AttachTo(tree, anchor);
}

// Points the feather and branch lists at the given tree, dropping those of the tree used before.
// Each list holds at most one fade; if several share a tag, the last one found is kept.
void SacredSiteControllerBase::SetBurningTree(SceneObject& tree) {
  m_tehlaniFeatherSyncMaterials.clear();
  m_tehlaniBranchSyncMaterials.clear();
  for (VFXSyncFadeMaterial* fade : FindActiveInChildren<VFXSyncFadeMaterial>(&tree)) {
    if (fade->Tag == "Feathers") m_tehlaniFeatherSyncMaterials = {fade};
    if (fade->Tag == "Branches") m_tehlaniBranchSyncMaterials = {fade};
  }
  PlantTree(tree);
}

// ---- Transitions

float SacredSiteControllerBase::Advance(float seconds, VisualState next) {
  // Returns the elapsed share of the time, below 1 until the time is up. The call that finishes
  // resets the timer, switches to the next state and returns exactly 1, so callers can run their
  // closing step once. With 2 seconds and frames of 0.5 the results are 0.25, 0.5, 0.75 and 1. A
  // duration of zero finishes on the first call without a division.
  m_timer += engine::time::FrameTime();
  if (m_timer < seconds) return m_timer / seconds;
  m_timer = 0;
  m_currentState = next;
  return 1;
}

// Stays in the state as long as it is the preferred one and leaves for next as soon as anything
// else is wanted.
void SacredSiteControllerBase::Hold(VisualState state, VisualState next) {
  if (m_preferredState != state) m_currentState = next;
}

// Reaches only effects on active objects, so progress for a hidden prefab changes nothing.
void SacredSiteControllerBase::SyncEffects(const std::string& name, float progress) {
  for (VFXSync::IVFXSync* effect : FindActiveInChildren<VFXSync::IVFXSync>(GetObject(name))) effect->Sync(progress);
}

// Uses the same search as SyncEffects, so the object has to be enabled before its effects can be
// reset.
void SacredSiteControllerBase::ResetEffects(const std::string& name) {
  for (VFXSync::IVFXSync* effect : FindActiveInChildren<VFXSync::IVFXSync>(GetObject(name))) effect->Reset();
}

// Puts a site directly into the finished look of harvest or fight, without a construction phase.
// For other states only m_currentState changes.
void SacredSiteControllerBase::InitStateUpdate(VisualState next) {
  if (next == State::Kovant_Harvest || next == State::Kovant_Fight) {
    // Collected before the node is hidden, because the search finds only active objects.
    SyncKovantNodeMaterial();
    Enable(KovantNode, /*enabled=*/false);
    EnableKovantHarvestVFX(true);
  } else if (next == State::Tehlani_Harvest || next == State::Tehlani_Fight) {
    // The node must come before the tree. On first use this runs SetUp and fills
    // m_tehlaniMaterialSync, which the calls below need. If the tree came first, PlantTree would
    // create the node through GetObject, without SetUp, and the list would not be filled.
    Enable(TehlaniNode, /*enabled=*/true);
    Enable(TehlaniPristineModel, /*enabled=*/true);
    Enable(TehlaniDestructionModel, /*enabled=*/false);
    // Replaces the fire look that SetTreeOnFire may have left from a destruction.
    VFXSyncUtils::UpdateMaterials(TehlaniConstructionColor, "_FireColor", m_tehlaniMaterialSync);
    VFXSyncUtils::UpdateMaterials(TehlaniConstructionLUT, "_FireGradientTex", m_tehlaniMaterialSync);
    VFXSyncUtils::UpdateMaterials(TehlaniVFXNoise, "_FireTex", m_tehlaniMaterialSync);
    VFXSyncUtils::Sync(m_tehlaniMaterialSync, 1);
  }
  m_currentState = next;
}

// InitStateUpdate has to run first, because for Kovant_Harvest and Kovant_Fight it hides the
// Kovant node, which the last line shows again. Setting the preferred state as well keeps a Hold
// on this state from leaving it at once.
void SacredSiteControllerBase::JumpTo(VisualState state, bool isTehlani) {
  InitStateUpdate(state);
  m_preferredState = state;
  Enable(TehlaniNode, isTehlani);
  Enable(KovantNode, !isTehlani);
}

// Leaves the empty site by way of construction for harvest and fight, or directly for the jumps
// listed here. With any other wish the site stays empty.
void SacredSiteControllerBase::EmptyStateUpdate() {
  switch (m_preferredState) {
    case State::Tehlani_Harvest:
    case State::Tehlani_Fight: m_currentState = State::Tehlani_InitializeConstruction; break;
    case State::Kovant_Harvest:
    case State::Kovant_Fight: m_currentState = State::Kovant_InitializeConstruction; break;
    case State::Tehlani_JumpFight:
    case State::Kovant_JumpFight: m_currentState = m_preferredState; break;
    default: break;
  }
}

// ---- Tehlani tree

void SacredSiteControllerBase::TehlaniPreHarvestStateUpdate(VisualState next) {
  const float progress = Advance(TehlaniHarvestTransitionTime, next);
  if (progress < 1) {
    SyncEffects(TehlaniHarvestVFX, progress);
  } else {
    Enable(TehlaniHarvestModel, /*enabled=*/true);
  }
}

// Plays the harvest effect backwards: after a quarter of the time it is synced to 0.75. The
// harvest model stays until the end.
void SacredSiteControllerBase::TehlaniPostHarvestStateUpdate(VisualState next) {
  const float progress = Advance(TehlaniHarvestTransitionTime, next);
  if (progress < 1) {
    SyncEffects(TehlaniHarvestVFX, 1 - progress);
  } else {
    Enable(TehlaniHarvestModel, /*enabled=*/false);
  }
}

void SacredSiteControllerBase::FireAssault() {
  const SceneObject* ships = GetObject(TehlaniPreDestructionAssault);
  for (engine::Animator* ship : FindActiveInChildren<engine::Animator>(ships)) ship->SetTrigger("FlyOut");
  for (MissileManager* launcher : FindActiveInChildren<MissileManager>(ships)) launcher->AnimEvent();
}

void SacredSiteControllerBase::TehlaniPreAssaultStateUpdate(VisualState next) {
  // Repeated each frame, but after the first call it only sets the active flag. It must precede
  // FireAssault, which finds only active ships and launchers.
  Enable(TehlaniPreDestructionAssault, /*enabled=*/true);
  if (Advance(TehlaniPreAssaultTime, next) == 1) FireAssault();
}

void SacredSiteControllerBase::TehlaniAssaultFireStateUpdate(VisualState next) {
  if (Advance(TehlaniAssaultFireTime, next) < 1) return;
  // On first use SetUp collects the feathers and branches of the burning tree here, in the same
  // frame in which the pristine one disappears.
  Enable(TehlaniDestructionModel, /*enabled=*/true);
  Enable(TehlaniPristineModel, /*enabled=*/false);
}

// An amount of 1 is the whole tree and 0 the vanished one, so destruction starts with 1 and
// construction with 0. The lists must already belong to the tree on show. The noise texture goes
// only to the materials of the node.
void SacredSiteControllerBase::SetTreeOnFire(float amount, bool regrows, const engine::Color& color,
                                             const engine::Ref<engine::Texture>& lut) {
  for (const Fades* fades : {&m_tehlaniBranchSyncMaterials, &m_tehlaniFeatherSyncMaterials, &m_tehlaniMaterialSync}) {
    VFXSyncUtils::Sync(*fades, amount);
    VFXSyncUtils::UpdateKeyword("REGROWTH", regrows, *fades);
    VFXSyncUtils::UpdateMaterials(color, "_FireColor", *fades);
    VFXSyncUtils::UpdateMaterials(lut, "_FireGradientTex", *fades);
  }
  VFXSyncUtils::UpdateMaterials(TehlaniVFXNoise, "_FireTex", m_tehlaniMaterialSync);
}

void SacredSiteControllerBase::TehlaniInitializeDestructionStateUpdate(VisualState next) {
  m_timer = 0;
  Enable(TehlaniPristineModel, /*enabled=*/false);
  Enable(TehlaniDestructionModel, /*enabled=*/true);
  // Needed although SetUp does the same, because Enable skips SetUp for an existing object and the
  // lists may still refer to the pristine tree that was built last. SetTreeOnFire below works on
  // these lists.
  if (SceneObject* tree = GetObject(TehlaniDestructionModel)) SetBurningTree(*tree);
  SetTreeOnFire(/*amount=*/1, /*regrows=*/false, TehlaniDestructionColor, TehlaniDestructionLUT);
  SyncTehlaniNodeMaterial();
  m_currentState = next;
}

void SacredSiteControllerBase::TehlaniPreDestructionStateUpdate(VisualState next) {
  const float progress = Advance(TehlaniPreDestructionTime, next);
  // The feathers burn first, from 1 down to 0, while the branches wait for the next state. The
  // animator is triggered only when the feathers are done.
  if (progress < 1) return VFXSyncUtils::Sync(m_tehlaniFeatherSyncMaterials, 1 - progress);
  const SceneObject* tree = GetObject(TehlaniDestructionModel);
  if (auto* animator = tree ? tree->GetInChildren<engine::Animator>() : nullptr)
    animator->SetBool("Destruction", /*value=*/true);
}

void SacredSiteControllerBase::TehlaniDestructionStateUpdate(VisualState next, bool restoresSite) {
  const float progress = Advance(TehlaniDestructionTime, next);
  if (progress < 1) {
    VFXSyncUtils::Sync(m_tehlaniBranchSyncMaterials, 1 - progress);
    return VFXSyncUtils::Sync(m_tehlaniMaterialSync, 1 - progress);
  }
  // Hiding the node does not change its fades, which the last frame left near 0. Restoring them
  // lets the node appear whole when it is enabled again.
  if (restoresSite) VFXSyncUtils::Sync(m_tehlaniMaterialSync, 1);
  Enable(TehlaniNode, /*enabled=*/false);
  Enable(TehlaniPreDestructionAssault, /*enabled=*/false);
}

void SacredSiteControllerBase::TehlaniInitializeConstructionStateUpdate(VisualState next) {
  SyncTehlaniNodeMaterial();
  m_timer = 0;
  Enable(TehlaniPreConstructionVFX, /*enabled=*/true);
  Enable(TehlaniNode, /*enabled=*/true);
  Enable(TehlaniPristineModel, /*enabled=*/true);
  Enable(TehlaniDestructionModel, /*enabled=*/false);
  // The pristine tree goes through the same lists as the burning one, so that its feathers and
  // branches can regrow. This must come before SetTreeOnFire, which sets them to 0.
  if (SceneObject* tree = GetObject(TehlaniPristineModel)) SetBurningTree(*tree);
  ResetEffects(TehlaniPreConstructionVFX);
  SetTreeOnFire(/*amount=*/0, /*regrows=*/true, TehlaniConstructionColor, TehlaniConstructionLUT);
  // The fade center is the owner's position shifted vertically by the configured offset. Only the
  // materials of the node receive it.
  const Vector3 start = Owner().Position() + Vector3(0, TehlaniConstructionOffsetY, 0);
  VFXSyncUtils::UpdateMaterials(start, "_FadeCenter", m_tehlaniMaterialSync);
  VFXSyncUtils::UpdateMaterials(FadeDistance, "_FadeDistance", m_tehlaniMaterialSync);
  VFXSyncUtils::UpdateMaterials(TehlaniConstructionLUT, "_FadeLutTex", m_tehlaniMaterialSync);
  m_currentState = next;
}

void SacredSiteControllerBase::TehlaniPreConstructionStateUpdate(VisualState next) {
  const float progress = Advance(TehlaniPreConstructionTime, next);
  // Runs in the finishing frame too, so the effect reaches 1. It stays enabled until the
  // construction is over.
  SyncEffects(TehlaniPreConstructionVFX, progress);
  if (progress < 1) return;
  Enable(TehlaniConstructionVFX, /*enabled=*/true);
  ResetEffects(TehlaniConstructionVFX);
}

void SacredSiteControllerBase::TehlaniConstructionStateUpdate(VisualState next) {
  // Read anew in each frame, so the wish in the finishing frame decides: harvest leads to
  // Tehlani_PreHarvest, anything else to next.
  const bool willHarvest = m_preferredState == State::Tehlani_Harvest;
  const float progress = Advance(TehlaniConstructionTime, willHarvest ? State::Tehlani_PreHarvest : next);
  for (const Fades* fades : {&m_tehlaniMaterialSync, &m_tehlaniFeatherSyncMaterials, &m_tehlaniBranchSyncMaterials}) {
    VFXSyncUtils::Sync(*fades, progress);
  }
  SyncEffects(TehlaniConstructionVFX, progress);
  if (progress < 1) return;
  Enable(TehlaniConstructionVFX, /*enabled=*/false);
  Enable(TehlaniPreConstructionVFX, /*enabled=*/false);
  // Enabled here because SyncEffects in the harvest transition would not find a hidden effect.
  Enable(TehlaniHarvestVFX, /*enabled=*/true);
}

// ---- Kovant shaft

void SacredSiteControllerBase::KovantInitStateUpdate(VisualState next) {
  // If this creates the node, SetUp fills m_kovantMaterialSync; otherwise the calls below use the
  // fades collected earlier.
  Enable(KovantNode, /*enabled=*/true);
  EnableKovantHarvestVFX(true);
  VFXSyncUtils::Sync(m_kovantMaterialSync, 1);
  VFXSyncUtils::UpdateMaterials(Owner().Position(), "_FadeCenter", m_kovantMaterialSync);
  VFXSyncUtils::UpdateMaterials(FadeDistance, "_FadeDistance", m_kovantMaterialSync);
  m_timer = 0;
  m_currentState = next;
}

void SacredSiteControllerBase::KovantPreHarvestStateUpdate(VisualState next) {
  if (Advance(KovantHarvestTransitionTime, next) < 1) return;
  EnableKovantGrinders(true);
  m_preferredState = next;
}

void SacredSiteControllerBase::KovantPreDestructionStateUpdate(VisualState next) {
  if (Advance(KovantPreDestructionTime, next) < 1) return;
  // The harvest effects are children of the owner and not of the node, so hiding the node later
  // would not hide them.
  EnableKovantHarvestVFX(false);
  const SceneObject* node = GetObject(KovantNode);
  if (auto* animator = node ? node->Get<engine::Animator>() : nullptr) animator->SetBool("Destruction", /*value=*/true);
}

void SacredSiteControllerBase::KovantDestructionStateUpdate(VisualState next) {
  // The node stays active for the whole duration, so the animation started in the previous state
  // can play.
  if (Advance(KovantDestructionTime, next) == 1) Enable(KovantNode, /*enabled=*/false);
}

void SacredSiteControllerBase::KovantInitializeConstructionStateUpdate(VisualState next) {
  m_timer = 0;
  Enable(KovantPreConstructionVFX, /*enabled=*/true);
  ResetEffects(KovantPreConstructionVFX);
  ResetEffects(KovantConstructionVFX);
  // Acts on the fades collected so far. KovantPreConstructionStateUpdate collects them again and
  // repeats this call.
  VFXSyncUtils::Sync(m_kovantMaterialSync, 0);
  m_currentState = next;
}

// Prepares the shaft to appear from the bottom up.
void SacredSiteControllerBase::KovantPreConstructionStateUpdate(VisualState next) {
  const float progress = Advance(KovantPreConstructionTime, next);
  SyncEffects(KovantPreConstructionVFX, progress);
  if (progress < 1) return;
  Enable(KovantConstructionVFX, /*enabled=*/true);
  Enable(KovantNode, /*enabled=*/true);
  SyncKovantNodeMaterial();  // must come after Enable, because it finds only active objects
  // The arms are shown during construction only if the site is going to harvest.
  EnableKovantGrinders(m_preferredState == State::Kovant_Harvest);
  SetShader(kKovantTransition, m_kovantMaterialSync);
  const auto set = [&](engine::Property property, const auto& value) {
    VFXSyncUtils::UpdateMaterials(value, property, m_kovantMaterialSync);
  };
  set("_FadeEdgeColor", KovantConstructionEdgeColor);
  set("_LightColor", KovantConstructionLightColor);
  // Hides the shaft in the same frame in which its node was enabled; otherwise it could appear
  // complete before the construction starts.
  VFXSyncUtils::Sync(m_kovantMaterialSync, 0);
  set("_FadeDistance", 400.0f);
  set("_FadeCenter", Owner().Position() - Vector3(0, 200, 0));
  set("_FadeLightShaftDisplace", 500.0f);
  set("_FadeLightShaftOffset", 5.0f);
  set("_FadeDisplacement", 5.0f);
  set("_FadeVector", Vector3(0, 1, 0));
  set("_FadeRange", 200.0f);
}

void SacredSiteControllerBase::KovantConstructionStateUpdate(VisualState next) {
  const float progress = Advance(KovantConstructionTime, next);
  // Includes the finishing frame, so the shaft is at 1 when the effects are switched off.
  VFXSyncUtils::Sync(m_kovantMaterialSync, progress);
  SyncEffects(KovantConstructionVFX, progress);
  if (progress < 1) return;
  Enable(KovantPreConstructionVFX, /*enabled=*/false);
  Enable(KovantConstructionVFX, /*enabled=*/false);
}

void SacredSiteControllerBase::EnableKovantGrinders(bool enabled) {
  SceneObject* node = GetObject(KovantNode);
  for (const std::string& name : KovantArmTransforms) {
    if (SceneObject* arm = node ? Hux::Util::GetObjectExactMatch(node, name) : nullptr) arm->SetActive(enabled);
  }
}

// Shows or hides the effects at the arms. Creates them on first use, at the arms' current positions.
void SacredSiteControllerBase::EnableKovantHarvestVFX(bool enabled) {
  for (const auto& effect : m_kovantHarvestVFX) {
    if (effect) effect->SetActive(enabled);
  }
  // Creation happens only when showing, and only while the list is empty. If no arm or prefab was
  // found, the list stays empty and the next call with true tries again.
  if (!enabled || !m_kovantHarvestVFX.empty() || KovantHarvestVFXTemplate.empty()) return;
  SceneObject* node = GetObject(KovantNode);
  const auto* prefab = BundleManager::Load(KovantHarvestVFXTemplate);
  for (const std::string& name : KovantArmTransforms) {
    const SceneObject* arm = node ? Hux::Util::GetObjectExactMatch(node, name) : nullptr;
    if (!arm || !prefab) continue;
    SceneObject* effect = prefab->Instantiate(&Owner());
    // World values are copied once and the parent is the owner, so the effect does not follow
    // later movements of the arm.
    effect->SetPosition(arm->Position());
    effect->SetRotation(arm->Rotation());
    m_kovantHarvestVFX.emplace_back(effect);
  }
}

void SacredSiteControllerBase::EnableScorchedEarth(bool enable) {
  constexpr Vector3 kPosition{0, 0, -100};
  // Must be read before Enable, which adds the entry. The offset is applied only after creation,
  // because CreateObject has just reset the local position to zero; later calls leave the position
  // alone.
  const bool isNew = !m_objects.contains(kScorchedEarth);
  Enable(kScorchedEarth, enable);
  if (SceneObject* earth = isNew && enable ? GetObject(kScorchedEarth) : nullptr) earth->SetLocalPosition(kPosition);
}
