/*
 * Turns touches and requests from other modules into a single selection state for the map: a hex,
 * a marching entity, a march line or a pressed army. Each new selection replaces the whole state,
 * so remains of the previous one can't survive. Between WorldInitialized and WorldShutdown the
 * store also watches the entities and the camera mode and drops a selection that no longer holds.
 * Handlers work on `context`, while `listensTo_` remembers which context the listeners are
 * attached to. The conditions at the end let the tutorial and quests query the same state.
 */
#include "client/world/map/SelectionStore.h"

#include <limits>

#include "client/core/text/Localizer.h"
#include "client/fx/AudioManager.h"
#include "client/fx/FloatingTextManager.h"
#include "client/modes/GameModeCog.h"
#include "client/modes/world/WorldModeInitData.h"
#include "client/progression/tutorial/rules/NUEStatus.h"
#include "client/progression/tutorial/store/NUETapBlocker.h"
#include "client/region/relocation/BaseMoveStore.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldMapRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/Factions.h"
#include "client/rules/world/ContinentUtils.h"
#include "client/rules/world/MovementUtils.h"
#include "client/rules/world/WorldUtils.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/session/RemoteLogger.h"
#include "client/social/AllianceUtils.h"
#include "client/ui/view/ViewStateTracker.h"
#include "client/world/camera/CameraModeTransition.h"
#include "client/world/camera/WorldCameraStore.h"
#include "client/world/data/HexGrid.h"
#include "client/world/data/WorldManager.h"
#include "client/world/input/InputManager.h"
#include "client/world/map/objects/WorldViewUtils.h"
#include "engine/core/Enum.h"
#include "engine/core/Text.h"
#include "engine/input/Clipboard.h"

using engine::Vector2;
using engine::Vector3;
using ReactiveViewLayer::Dispatcher;
using WorldShared::EntityType;
using WorldShared::MovementUtils;
using WorldShared::WorldUtils;

static constexpr float kMaxDistanceToLine = 10;  // maximum distance of a long press from the march line that it selects

static bool IsBlocked(GameElement element) { return FeatureBlockerManager::Instance().IsElementDisabled(element); }

// Without a tracker the map counts as closed.
static bool IsAtWorld() {
  const auto* tracker = ReactiveViewLayer::ViewStateTracker::Instance();
  return tracker && tracker->AtWorld();
}

static bool AreTapsIgnored() {
  return BaseMoveStore::Instance().GetState()->IsMovingBase() || IsBlocked(GameElement::WM_TAP);
}

static WorldCameraMode CameraMode() { return WorldCameraStore::Instance().GetState()->mode; }

static void OpenWorld(const WorldModeInitData& initData) {
  if (auto* modes = WylGameplay::GameModeCog::GetInstance()) {
    modes->TransitionTo(WylGameplay::GameModeCog::MODE_WORLD, initData);
  }
}

// An entity counts as selected by its id or because it is at the selected hex, so several entities
// can be selected at once.
bool SelectionState::IsEntityVisuallySelected(const WorldShared::EntityData& entity) const {
  if (IsEntitySelected() && SelectedEntityID == entity.eid) return true;
  return IsHexSelected() && MovementUtils::IsAtPos(entity, SelectedHexPos);
}

SelectionStore::SelectionStore() {
  RegisterHandler(&SelectionStore::OnContinentContextChanged);
  RegisterHandler(&SelectionStore::OnWorldInitialized);
  RegisterHandler(&SelectionStore::OnWorldShutdown);
  RegisterHandler(&SelectionStore::OnTapped);
  RegisterHandler(&SelectionStore::OnClearSelection);
  RegisterHandler(&SelectionStore::OnSelectAndFollowEntity);
  RegisterHandler(&SelectionStore::OnSelectAndCenterOnHex);
  RegisterHandler(&SelectionStore::OnReleased);
  RegisterHandler(&SelectionStore::OnLongPress);
  RegisterHandler(&SelectionStore::OnLogSelectedEntityData);
  RegisterHandler(&SelectionStore::OnLogSelectedHexData);
  RegisterHandler(&SelectionStore::OnRecalculate);
  RegisterHandler(&SelectionStore::OnSacredSiteEnded);
}

void SelectionStore::OnContinentContextChanged(const ContinentContextChanged& action) {
  // Only the context for the handlers changes here. Listeners stay on the one in `listensTo_`
  // until the next WorldInitialized or WorldShutdown.
  context = action.context;
  // The tutorial may have prevented ClearSelection when the map closed. If the selection remained, the next tap on the
  // same hex would only deselect it.
  if (!listensTo_) SetState({});
}

// ---- While the map is open

void SelectionStore::OnWorldInitialized(const WorldInitialized&) {
  // Detaches from the former context first; otherwise a second WorldInitialized would subscribe
  // the same callbacks twice and leave the old context with its listener.
  StopListening();
  listensTo_ = context;
  if (!listensTo_) return;
  listensTo_->caches().entityLookup.onChanged += {this, &SelectionStore::OnEntityLookupChanged};
  NoxTimeManager::Instance().OnUpdate += {this, &SelectionStore::OnUpdate};
}

void SelectionStore::OnWorldShutdown(const WorldShutdown&) {
  ClearSelection();
  StopListening();
}

void SelectionStore::StopListening() {
  // Makes repeated calls harmless, such as a shutdown without a preceding initialization.
  if (!listensTo_) return;
  listensTo_->caches().entityLookup.onChanged -= {this, &SelectionStore::OnEntityLookupChanged};
  NoxTimeManager::Instance().OnUpdate -= {this, &SelectionStore::OnUpdate};
  listensTo_ = nullptr;
}

void SelectionStore::OnEntityLookupChanged() {
  const auto state = GetState();
  if (!state->IsEntitySelected()) return;
  const auto entity = listensTo_->continent().TryGetEntity(state->SelectedEntityID);
  // A selection by id holds only while the entity exists, is visible and keeps the moving state it
  // had when selected. An army picked during its march is thus deselected on arrival, when
  // IsMoving turns false but `SelectedEntityMoving` is still true.
  if (!entity || !WorldViewUtils::IsVisible(*listensTo_, *entity) ||
      MovementUtils::IsMoving(*entity) != state->SelectedEntityMoving) {
    ClearSelection();
  }
}

void SelectionStore::OnUpdate() {
  const auto state = GetState();
  // Selections belong to the Local mode, so a zoom out drops them on the next update.
  if ((state->IsHexSelected() || state->IsEntitySelected()) && CameraMode() != WorldCameraMode::Local) ClearSelection();
}

void SelectionStore::OnSacredSiteEnded(const SacredSiteEnded& action) {
  const auto site = context ? context->continent().TryGetEntity(action.eid) : nullptr;
  // Compares hexes because a site at rest is selected through its hex and not through its id.
  if (site && GetState()->IsHexSelected() && GetState()->SelectedHexPos == site->pos.next) ClearSelection();
}

// ---- Taps

void SelectionStore::OnTapped(const WorldTouchTapped& action) {
  if (AreTapsIgnored() || NUETapBlocker::IsBlockingTaps()) return;
  const WorldRaycastHit& hit = action.hitInfo;
  // In the other modes a tap only moves the camera to the Local mode at the touched point;
  // whatever was hit is not selected.
  if (CameraMode() != WorldCameraMode::Local) {
    if (auto* director = WorldCameraStore::Instance().CameraDirector()) {
      CameraModeTransition::Transition(*director, CameraMode(), WorldCameraMode::Local, hit.worldPos);
    }
    return;
  }
  if (!IsAtWorld() || !context) return;
  if (hit.type == WorldObjectType::Entity) {
    const auto entity = context->continent().TryGetEntity(hit.id);
    if (entity) SelectPreferedTarget(*entity, /*toggleSelection=*/true, /*followEntity=*/true, /*centerOnHex=*/false);
  }
  if (hit.type == WorldObjectType::Object) TapObject(hit);
  if (hit.type == WorldObjectType::Hex) TapHex(hit.hexPos);
}

// Selects the hex of an object if the player's level suffices. With a needed level of 7, a player
// at 6 only sees the floating text, which leaves the selection unchanged, while one at 7 goes on
// to the biome check.
void SelectionStore::TapObject(const WorldRaycastHit& hit) {
  const auto object = context->continent().TryGetObjectData(hit.id);
  if (!object) return;
  const std::int32_t neededLevel = WorldUtils::GetMinSHForHex(*context, hit.hexPos);
  if (LocalPlayerUtils::GetCommonsLevel() < neededLevel) {
    FloatingTextManager::SpawnTextUI(Hux::Localizer::Substitute("ID_HARVEST_LOCKED", "lvl", neededLevel));
  } else if (WorldUtils::IsPlayableBiomeAt(*context, object->pos)) {
    SelectHex(object->pos, /*toggleSelection=*/true);
  }
}

void SelectionStore::TapHex(HexPos tapped) {
  // The hex that counts may differ from the tapped one, so all checks below use `hex`.
  const HexPos hex = WorldUtils::GetGameplayRelevantHex(*context, tapped);
  const bool isSelectable =
      WorldUtils::IsPlayableBiomeAt(*context, hex) && (!IsEmptyHex(hex) || WorldUtils::IsValidTierAt(*context, hex));
  if (isSelectable) {
    SelectHex(hex, /*toggleSelection=*/true);
  } else {
    ClearSelection();
  }
}

// ---- Long presses

void SelectionStore::OnLongPress(const WorldTouchLongPress& action) {
  if (!IsAtWorld() || !context) return;
  const WorldRaycastHit& hit = action.hitInfo;
  if (hit.type == WorldObjectType::Hex) PickMarchLine(hit.worldPos);
  // A hit on a hex ends here at the latest, and so does a second press while an army is still
  // held.
  if (hit.type != WorldObjectType::Entity || GetState()->HasPressedEntity()) return;
  const auto entity = context->continent().TryGetEntity(hit.id);
  if (entity && entity->type == EntityType::Army && MovementUtils::CanMove(*context, *entity) &&
      context->IsLocalEntity(*entity)) {
    PressEntity(*entity);
  }
}

// Drops the height, so that distances to march lines are measured on the ground only.
static Vector2 ToGroundPlane(const Vector3& position) { return {position.x, position.z}; }

// Returns the distance of `pos` from the line between two points; `posOnLine` receives the nearest point on it. A line
// without length is infinitely far away.
static float DistanceToLine(Vector2 p1, Vector2 p2, Vector2 pos, Vector2& posOnLine) {
  const Vector2 line = p2 - p1;
  // The squared length is all the projection needs: the dot product divided by it is the position
  // along the line, from 0 at `p1` to 1 at `p2`.
  const float sqrLength = glm::dot(line, line);
  // Written as a negation so that NaN ends here too. It also keeps the division below from
  // dividing by zero, and `posOnLine` stays as the caller set it.
  if (!(sqrLength > 0)) return std::numeric_limits<float>::max();
  // Clamping keeps the point between the ends. For a line from (0, 0) to (10, 0) and `pos` (13,
  // 4), the fraction 130 / 100 = 1.3 becomes 1, so the nearest point is (10, 0) at a distance of
  // 5.
  posOnLine = p1 + engine::Clamp01(glm::dot(pos - p1, line) / sqrLength) * line;
  return glm::distance(posOnLine, pos);
}

// Searches all moving entities for the line nearest to the press, whoever owns them, and selects
// the point on it.
void SelectionStore::PickMarchLine(const Vector3& position) {
  if (!FeatureKillManager::IsFeatureActive(FeatureKillManager::MOVE_LINE_SELECTION)) return;
  const EntityData* nearestArmy = nullptr;
  Vector2 nearestPoint{0};
  // Starting at the limit lets one comparison both reject distant lines and find the nearest. A
  // line at exactly the limit is not selected, and of two equally near lines the first one stays.
  float nearestDistance = kMaxDistanceToLine;
  for (const auto& entity : context->continent().GetAllEntities()) {
    if (!MovementUtils::IsMoving(*entity)) continue;
    Vector2 point{0};
    const float distance =
        DistanceToLine(ToGroundPlane(HexGrid::HexToWorld(entity->pos.prev)),
                       ToGroundPlane(HexGrid::HexToWorld(entity->pos.next)), ToGroundPlane(position), point);
    if (distance >= nearestDistance) continue;
    nearestDistance = distance;
    nearestArmy = entity.get();
    nearestPoint = point;
  }
  if (!nearestArmy) return;
  // The press is taken from the input only once a line was found; a press on open ground goes on
  // as before.
  if (InputManager* input = InputManager::Instance()) input->RemoveActivePress();
  SelectionState state;
  // The second component of `nearestPoint` is the world's z, as ToGroundPlane stored it. The hex
  // is set along with the line's entity, so a tap on the same hex clears this selection as well.
  state.SelectedHexPos = HexGrid::WorldToHex({nearestPoint.x, 0, nearestPoint.y});
  state.SelectedLineEntityID = nearestArmy->eid;
  SetState(std::move(state));
}

// Selects one of the player's armies for dragging. The camera can't be dragged until the army is released.
void SelectionStore::PressEntity(const EntityData& entity) {
  SelectionState state;
  // The army is both pressed and selected, so the checks in OnEntityLookupChanged apply to it
  // during the drag. They need `SelectedEntityMoving`, set below.
  state.PressedEntityID = state.SelectedEntityID = entity.eid;
  state.LastPressedEntityTime = context->clock().GetTime();
  state.PressedIsDraggable = true;
  state.SelectedEntityMoving = MovementUtils::IsMoving(entity);
  SetState(std::move(state));
  Dispatcher::Dispatch(DisableDragCamera{true});
  Dispatcher::Dispatch(PressedEntityDraggable{entity.eid});
}

void SelectionStore::OnReleased(const WorldTouchReleased&) {
  if (!GetState()->HasPressedEntity()) return;
  ClearSelection();
  // The flag is read again after ClearSelection. If the tutorial blocks clearing, the army stays
  // pressed and the flag still set, so dragging the camera remains disabled.
  Dispatcher::Dispatch(DisableDragCamera{GetState()->PressedIsDraggable});
}

// ---- Requests from other modules

void SelectionStore::OnSelectAndFollowEntity(const SelectAndFollowEntity& action) {
  // Comes before the check for ignored taps, so those blocks don't keep the map from opening. The
  // target travels in the init data, and nothing is selected yet.
  if (!IsAtWorld()) return OpenWorld({.param1 = "entity", .param2 = action.eid});
  if (AreTapsIgnored() || !context) return;
  const auto entity = context->continent().TryGetEntity(action.eid);
  if (entity) SelectPreferedTarget(*entity, /*toggleSelection=*/false, /*followEntity=*/true, /*centerOnHex=*/true);
}

void SelectionStore::OnSelectAndCenterOnHex(const SelectAndCenterOnHex& action) {
  if (!IsAtWorld()) return OpenWorld(WorldModeInitData::At(action.pos));
  if (AreTapsIgnored() || !context || !WorldShared::ContinentUtils::IsValidPos(*context, action.pos)) return;
  // Without toggling, a repeated request for the same hex keeps it selected. If something is
  // selected and the target is empty, SelectHex clears the selection instead, but the camera is
  // centered on the hex either way.
  SelectHex(action.pos, /*toggleSelection=*/false);
  Dispatcher::Dispatch(CenterOnHex{action.pos});
}

// ---- The selection

void SelectionStore::ClearSelection() {
  // While this is blocked, neither the selection nor the followed entity changes. Callers get no
  // sign of it, so they must not rely on an empty state afterwards.
  if (IsBlocked(GameElement::WM_CLEAR_SELECTION)) return;
  Dispatcher::Dispatch(FollowEntity{});
  SetState({});
}

// Marching entities are selected by id, as they have no fixed hex; those at rest through their
// hex, which covers everything that stands there. `followEntity` therefore matters only for the
// former and `centerOnHex` only for the latter.
void SelectionStore::SelectPreferedTarget(const EntityData& entity, bool toggleSelection, bool followEntity,
                                          bool centerOnHex) {
  if (MovementUtils::IsMoving(entity)) {
    // In other camera modes the camera can still follow the entity, but it isn't selected, since
    // OnUpdate would drop the selection again.
    if (CameraMode() == WorldCameraMode::Local) SelectEntity(entity, toggleSelection);
    if (followEntity) Dispatcher::Dispatch(FollowEntity{entity.eid});
  } else {
    SelectHex(entity.pos.next, toggleSelection);
    if (centerOnHex) Dispatcher::Dispatch(CenterOnHex{entity.pos.next});
  }
}

bool SelectionStore::IsEmptyHex(HexPos hex) const {
  return !context->continent().GetOwnerAt(hex) && !context->continent().GetObjectAt(hex);
}

// While something is selected, a tap on bare ground only clears the selection.
void SelectionStore::SelectHex(HexPos hex, bool toggleSelection) {
  const auto state = GetState();
  const bool isAnythingSelected = state->IsHexSelected() || state->IsEntitySelected();
  // The second condition is the toggle: a second tap on the selected hex deselects it. Requests
  // from other modules pass false and select the hex anew.
  if ((isAnythingSelected && IsEmptyHex(hex)) || (toggleSelection && state->SelectedHexPos == hex))
    return ClearSelection();
  // Selecting a hex ends the following of an entity, which would otherwise continue beside the new
  // selection.
  Dispatcher::Dispatch(FollowEntity{});
  PlaySelectionSound(SoundOf(hex));
  SelectionState selected;
  selected.SelectedHexPos = hex;
  SetState(std::move(selected));
}

void SelectionStore::SelectEntity(const EntityData& entity, bool toggleSelection) {
  // Returns before the sound, so deselecting an entity is silent.
  if (toggleSelection && GetState()->SelectedEntityID == entity.eid) return ClearSelection();
  if (const auto* commander = WorldRulesFacade::Instance().GetCommanderConfig(entity.configId)) {
    PlaySelectionSound(commander->sound);
  }
  SelectionState selected;
  selected.SelectedEntityID = entity.eid;
  // Remembered so that OnEntityLookupChanged can tell when the march has ended.
  selected.SelectedEntityMoving = MovementUtils::IsMoving(entity);
  SetState(std::move(selected));
}

// ---- Sounds

static std::string FactionSound(std::string_view sound, WorldShared::EntityFaction faction) {
  // Sound names end in the faction's name in lower case, so the Kovant faction and the prefix for
  // bases give "ui_commander_select_base_kovant".
  return std::string(sound) + engine::ToLower(engine::EnumName(faction));
}

void SelectionStore::PlaySelectionSound(const std::string& sound) {
  const std::string& commonSound = BalanceDataFacade::Instance().Section(&BalanceData::audio).WorldSelection;
  // The specific sound plays in addition to the common one. The comparison keeps the common sound
  // from playing twice when a row names it as its own.
  if (!sound.empty() && sound != commonSound) WylGameplay::AudioManager::Play(sound);
  WylGameplay::AudioManager::Play(commonSound);
}

std::string SelectionStore::SoundOf(HexPos hex) const {
  const auto object = context->continent().GetObjectAt(hex);
  const std::string sound = object ? SoundOf(*object) : "";
  // An object without a sound of its own gives way to the entities on the hex.
  return sound.empty() ? SoundOfEntitiesAt(hex) : sound;
}

std::string SelectionStore::SoundOf(const ObjectData& object) {
  const WorldRulesFacade& rules = WorldRulesFacade::Instance();
  if (const auto* harvestable = rules.GetWorldHarvestableConfig(object.configId)) {
    // Harvestables sound according to the player's faction. If there is no entry for it the result
    // is empty, and the commander below is not tried.
    const auto* ownData = harvestable->factionData.Find(LocalPlayerUtils::Faction());
    return ownData ? ownData->sound : "";
  }
  const auto* commander = rules.GetCommanderConfig(object.commanderId);
  return commander ? commander->sound : "";
}

// Returns the sound of a base or of a single camp; for several armies, the sound of the first commander that has one.
std::string SelectionStore::SoundOfEntitiesAt(HexPos hex) const {
  std::string sound, campSound;
  for (const auto& entity : context->continent().GetEntitiesAt(hex)) {
    if (entity->type == EntityType::Base) return FactionSound("ui_commander_select_base_", entity->faction);
    const auto* commander = WorldRulesFacade::Instance().GetCommanderConfig(entity->configId);
    if (!commander) continue;
    // Set before the loop can stop, so it is filled as soon as one entity has a commander row. It
    // names the faction of the last such entity visited.
    campSound = FactionSound("ui_commander_select_camp_", entity->faction);
    sound = commander->sound;
    if (!sound.empty()) break;
  }
  // A lone entity gets the camp sound even if its commander has one. With two armies, the first of
  // them without a sound, the loop goes on to the second and its commander's sound is returned.
  return !campSound.empty() && context->continent().CountEntitiesAt(hex, 2) == 1 ? campSound : sound;
}

// ---- Debugging

static void CopyAndLog(const std::string& text, std::string_view copied) {
  // The clipboard gets only `copied`, which for an entity is the plain JSON without the label that
  // the logs carry.
  engine::clipboard::SetText(std::string(copied));
  RemoteLogger::Log(text);
  engine::log::Info("{}", text);
}

void SelectionStore::OnLogSelectedEntityData(const LogSelectedEntityData&) {
  const auto entity = context ? context->continent().TryGetEntity(GetState()->SelectedEntityID) : nullptr;
  if (!entity) return;
  const std::string json = engine::WriteRecord(*entity).ToText();
  CopyAndLog("LogSelectedEntityData " + json, json);
}

void SelectionStore::OnLogSelectedHexData(const LogSelectedHexData&) {
  const HexPos hex = GetState()->SelectedHexPos;
  if (!context || !GetState()->IsHexSelected()) return;
  const WorldShared::ContinentFacade& continent = context->continent();
  const auto object = continent.GetObjectAt(hex);
  engine::Json entities = engine::Json::List();
  // Includes entities still on their way to the hex, unlike the selection sounds, which use
  // GetEntitiesAt.
  for (const auto& entity : continent.GetEntitiesAtOrEnrouteTo(hex)) entities.Append(engine::WriteRecord(*entity));
  // The tier of an object takes precedence over the tier of the ground below it.
  const std::string text = engine::Format(
      "LogSelectedHexData pos={0} tier={1} biome={2} objAt={3} entiies={4}", hex.ToString(),
      object ? object->tier : continent.GetTierAt(hex), engine::EnumName(continent.GetBiomeAt(hex)),
      object ? engine::WriteRecord(*object).ToText() : "null", entities.Size() == 0 ? "null" : entities.ToText());
  CopyAndLog(text, text);
}

// ---- Conditions for the tutorial and quests

static std::shared_ptr<WorldShared::ObjectData> SelectedObject() {
  const HexPos hex = SelectionStore::Instance().GetState()->SelectedHexPos;
  const auto context = WorldManager::PrimaryContinentContext();
  // Null without a context, a selected hex or an object on it, so callers have to test the result.
  return context && hex != HexPos::Invalid ? context->continent().GetObjectAt(hex) : nullptr;
}

static bool IsRallyNode(const WorldShared::ObjectData* object) {
  if (!object || object->type != WorldShared::ObjectType::Harvestable) return false;
  const auto* row = WorldRulesFacade::Instance().GetWorldHarvestableConfig(object->configId);
  // Only harvestables with a refresh time of 0 that are open to rallies alone qualify; one without
  // a row doesn't.
  return row && row->refreshTime == 0 && row->activity == WorldHarvestableActivity::RallyOnly;
}

// Checks whether the selected hex holds the kind of target that the requirement's text names. One
// matching entity is enough, and an unknown kind matches nothing.
static bool IsSelected(NUEStatus::Requirement requirement) {
  using WorldShared::EntityFaction;
  const HexPos hex = SelectionStore::Instance().GetState()->SelectedHexPos;
  const auto context = WorldManager::PrimaryContinentContext();
  if (!context || hex == HexPos::Invalid) return false;
  const std::string targetType = requirement.Text();
  if (targetType == "rallyNode") return IsRallyNode(SelectedObject().get());
  // Whatever IsKovant turns down counts as Tehlani. The faction matters only for "npcBase".
  const auto faction = Factions::IsKovant(requirement.TextOrNone(2)) ? EntityFaction::Kovant : EntityFaction::Tehlani;
  return std::ranges::any_of(context->continent().GetEntitiesAt(hex), [&](const auto& entity) {
    if (targetType == "sacredSite") return entity->type == EntityType::SacredSite;
    if (entity->type != EntityType::Base) return false;
    if (targetType == "npcBase") return entity->faction == faction && !CombatInstanceData::IsPlayer(entity->uid);
    // The player's own base doesn't count as an alliance base.
    return targetType == "allianceBase" && AllianceUtils::IsInAlliance() && entity->aid == AllianceUtils::LocalAID() &&
           entity->uid != LocalPlayerUtils::uid();
  });
}

// The first condition passes its requirement to IsSelected; the second compares the tier of the
// object on the selected hex.
static const NUEStatus selectionStatus[] = {{"WMSelection", &IsSelected},
                                            {"WMSelectionMinObjTier", [](NUEStatus::Requirement requirement) {
                                               // Without an object the condition fails. A tier of 3
                                               // meets a requirement of 2 or 3, but not of 4.
                                               const auto object = SelectedObject();
                                               return object && object->tier >= requirement.Number();
                                             }}};
