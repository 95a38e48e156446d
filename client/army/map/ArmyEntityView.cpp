/*
 * Draws an army on the world map as a moving commander with its route, as a tent or fight where it
 * rests, or as the escorts that fly with a rally leader. In the two army views, Render decides
 * which objects exist, and UpdateFromProps, run after mounting and after each update, then gives
 * them colours, rider and entity id. The references it uses are empty when Render added no
 * matching object, so it tests them first. The rally members are nested under the leader's
 * commander, and their riders are set once, on mounting.
 */
#include "client/army/map/ArmyEntityView.h"

#include <algorithm>
#include <array>
#include <string>

#include "client/army/map/CommanderRider.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/CombatUtils.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "client/world/data/HexGrid.h"
#include "client/world/map/DynamicPathPreview.h"
#include "client/world/map/objects/CombatAnimationView.h"
#include "client/world/map/objects/WorldObjectComponent.h"
#include "client/world/map/objects/WorldViewUtils.h"
#include "engine/core/Random.h"

using ReactiveViewLayer::ElementPtr;
using WorldShared::EntityAttribute;
using WorldShared::EntityFaction;

// ---- Moving armies

static std::vector<std::string> Escorts(const ClientContinentContext& context, const WorldShared::EntityData& leader) {
  // Keeps the order of the participants, since the list is later matched to the escorts by index.
  // An army that the continent does not know adds an empty id instead of being skipped, so that
  // the riders after it do not shift to the wrong escort.
  std::vector<std::string> commanders;
  for (const auto& participant : leader.groupData->participants) {
    if (participant.eid == leader.eid) continue;
    const auto army = context.continent().TryGetEntity(participant.eid);
    commanders.push_back(army ? army->configId : "");
  }
  return commanders;
}

ElementPtr ArmyEntityView::Render() {
  auto root = GetComponentRoot();
  const auto& army = *props->entityData;
  const std::string path = CombatAnimationView::GetPrefabName(army);
  // Without a prefab there is nothing to attach escorts to, and the route is left out too.
  if (path.empty()) return root;
  const ElementPtr commander = root->Add(Prefab("PlayerCommander", path));
  // The participants include the leader, so a count of 1 means that nobody travels along.
  if (army.groupData && army.groupData->participants.size() > 1) {
    commander->Add(Element<TravelingRallyMembersView>(
        "RallyMembers", {.memberCount = static_cast<std::int32_t>(army.groupData->participants.size()),
                         .commanders = Escorts(**continentContext, army),
                         .prefab = path,
                         .faction = army.faction,
                         .moveIntent = army.moveIntent}));
  }
  if (ShowMoveLine()) root->Add(Element<DynamicPathPreview>("PathPreview", {.entity = props->entityData}));
  return root;
}

// The order of the checks matters: the player's own armies show their route in every camera mode,
// even a caravan, while the caravans of others show none. For the rest, an enemy's route appears
// only in Local mode, an ally's in the other modes too.
bool ArmyEntityView::ShowMoveLine() const {
  const auto& army = *props->entityData;
  if ((*continentContext)->IsLocalEntity(army)) return true;
  if (WorldShared::RallyUtils::IsCaravan(army.configId)) return false;
  return props->cameraMode == WorldCameraMode::Local || WorldViewUtils::IsAlly(army.aid);
}

// Sets both references from the same object, or clears both if it is null. UpdateFromProps relies
// on this when it dereferences commanderGO after testing only pathFollower.
void ArmyEntityView::OnPlayerCommander(engine::SceneObject* commander) {
  flagComponent = commander ? commander->GetInChildren<CommanderColorComponent>(engine::Inactive::Included) : nullptr;
  pathFollower = commander ? commander->Add<CommanderPathFollower>() : nullptr;
}

void ArmyEntityView::UpdateFromProps() {
  auto& army = *props->entityData;
  if (pathFollower) {
    pathFollower->SetParams(*continentContext, props->entityData);
    pathFollower->SetState(CommanderAnimUtils::GetAnimationState(**continentContext, &army));
    WorldObjectComponent::SetUp(*commanderGO, WorldObjectType::Entity, army.eid);
    CommanderRider::SetRider(*commanderGO, army.configId);
  }
  if (!flagComponent) return;
  flagComponent->SetState(army.uid, army.aid);
  if (army.attributes.empty() || !flagComponent->payload) return;
  double quality = 0;
  WorldShared::EntityAttributeUtils::GetModifiedValue(**continentContext, army, EntityAttribute::LOOT_QUALITY, quality);
  // Only an army whose modified loot quality is above 0 shows its payload.
  flagComponent->payload->SetActive(quality > 0);
}

// ---- Resting armies

ElementPtr StaticArmyEntityView::Render() {
  auto root = GetComponentRoot();
  const auto& army = props->entityData;
  const auto& context = **continentContext;
  // On a hex with an object no tent is added, so tentColor stays empty and UpdateFromProps has
  // nothing to do.
  if (const auto object = context.continent().GetObjectAt(army->pos.next)) {
    if (object->type == WorldShared::ObjectType::Attackable) root->Add(CombatAnimationView::Element(army));
    return root;  // harvestables show the tents of their armies themselves
  }
  root->Add(Prefab("CommanderHarvestBldg", WorldViewUtils::GetHarvestBuildingPrefab(army->faction),
                   GOP().SetGlobalPosition(HexGrid::HexToWorld(army->pos.next)), Flags::UsePooledPrefab));
  // With no object on the hex, an opponent means a fight in the open: its combat animation is
  // added beside the tent.
  if (const auto opponent = WorldShared::CombatUtils::FindOpponent(context, *army)) {
    root->Add(CombatAnimationView::Element(opponent));
  }
  return root;
}

void StaticArmyEntityView::UpdateFromProps() {
  const auto& army = *props->entityData;
  if (!tentColor) return;
  tentColor->UpdateColor(WMColorComponent::GetColorState(army.uid, army.aid));
  WorldObjectComponent::SetUp(tentColor->Owner(), WorldObjectType::Entity, army.eid);
  CommanderRider::SetRider(tentColor->Owner(), army.configId);
}

// ---- Rally members

namespace {

using Formation = std::array<engine::Vector3, 5>;
// Offsets from the commander, filled from the front of the array: a rally of three uses just the
// first two, here the mirrored pair at x -12 and 12. A new formation should therefore look right
// when cut off after any entry.
constexpr Formation wedgeFormation{{{-12, 0, -9}, {12, 0, -9}, {-24, 0, -18}, {24, 0, -18}, {0, 0, -18}}};
constexpr Formation vulcanFormation{{{0, 0, -14}, {-9, 0, -23}, {9, 0, -23}, {-18, 0, -31}, {18, 0, -31}}};
constexpr Formation eagleFormation{{{-12, 0, -11}, {12, 0, -11}, {-27, 0, -11}, {27, 0, -11}, {0, 0, -20}}};
constexpr Formation oneTwoTwoOneFormation{{{-12, 0, -12}, {12, 0, -12}, {-12, 0, -30}, {12, 0, -30}, {0, 0, -43}}};

const Formation& GetFlightFormation(const TravelingRallyMembersProperties& rally) {
  const bool isTehlani = rally.faction == EntityFaction::Tehlani;
  if (rally.moveIntent == WorldShared::EntityEnteredHexOutcome::StartGroupHarvest) {
    return isTehlani ? wedgeFormation : oneTwoTwoOneFormation;
  }
  return isTehlani ? vulcanFormation : eagleFormation;
}

}  // namespace

ElementPtr TravelingRallyMembersView::Render() {
  auto root = GetComponentRoot();
  const Formation& formation = GetFlightFormation(*props);
  // The leader is not an escort, and there are only five places: 4 members give 3 escorts, 8 give
  // 5. A count of 0 gives -1, and the loop does not run.
  const std::int32_t escorts = std::min(props->memberCount - 1, static_cast<std::int32_t>(formation.size()));
  for (std::int32_t i = 0; i < escorts; ++i) {
    root->Add(Prefab("FlyingBuddy_" + std::to_string(i + 1), props->prefab, GOP().SetLocalPosition(formation[i])));
  }
  return root;
}

void TravelingRallyMembersView::ComponentDidMount() {
  for (std::size_t i = 0; const auto& escort : refGameObject->Children()) {
    if (i < props->commanders.size()) CommanderRider::SetRider(*escort, props->commanders[i]);
    // Counted before the animator check, so that an escort without an animator still uses up its
    // place in the list of commanders.
    ++i;
    auto* animator = escort->GetInChildren<engine::Animator>(engine::Inactive::Included);
    if (!animator) continue;
    animator->SetBool("Flying", /*value=*/true);
    // A random start in the cycle keeps the escorts from moving in step with each other.
    animator->SetFloat("CycleOffset", engine::random::Value());
  }
}
