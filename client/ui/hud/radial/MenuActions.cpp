#include <map>

#include "client/army/map/ArmyActions.h"
#include "client/army/map/ArmyItems.h"
#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/commanders/CommanderUtils.h"
#include "client/army/march/MarchActions.h"
#include "client/army/rallies/PendingRallyListControllerView.h"
#include "client/army/rallies/RallyActions.h"
#include "client/combat/session/CombatManager.h"
#include "client/fx/AudioManager.h"
#include "client/fx/FloatingTextManager.h"
#include "client/fx/VFXManager.h"
#include "client/modes/AvEMode.h"
#include "client/modes/GameModeCog.h"
#include "client/modes/region/RegionModeInitData.h"
#include "client/progression/unlocks/UnlockPopup.h"
#include "client/region/RegionActions.h"
#include "client/region/relocation/BaseMoveActions.h"
#include "client/region/relocation/BaseMoveStore.h"
#include "client/region/relocation/RelocateISDP.h"
#include "client/rules/data/AllianceRows.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/HarvestUtils.h"
#include "client/rules/world/EntityUtils.h"
#include "client/rules/world/MovementUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "client/session/FeatureBlockerManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/AllianceUtils.h"
#include "client/ui/hud/MenuStore.h"
#include "client/ui/hud/radial/MenuUtils.h"
#include "client/ui/items/AttackShieldISDP.h"
#include "client/ui/items/ItemSelectorPopup.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/text/Localizer.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/camera/WorldCameraActions.h"
#include "client/world/data/WorldManager.h"
#include "client/world/map/PathUtils.h"
#include "client/world/map/SelectionStore.h"
#include "client/world/map/WorldDetailsPopup.h"
#include "client/world/map/objects/WorldViewUtils.h"

using ArmySelect::TargetType;
using ReactiveViewLayer::Dispatcher;
using WorldShared::CombatUtils;
using WorldShared::EntityData;
using WorldShared::EntityType;
using WorldShared::HarvestUtils;
using WorldShared::MovementUtils;
using WorldShared::ObjectType;
using WorldShared::RallyUtils;

namespace {

using Continent = std::shared_ptr<ClientContinentContext>;

void Notice(const std::string& text) { FloatingTextManager::SpawnTextUI(text); }
void ClearSelection() { Dispatcher::Dispatch(ClearSelectionAction()); }
bool IsBlocked(GameElement element) { return FeatureBlockerManager::Instance().IsElementDisabled(element); }

// What an entry is about.
struct Tap {
  explicit Tap(MenuItemData item) : item(std::move(item)) {}

  const MenuItemData item;
  const Continent context = WorldManager::PrimaryContinentContext();
  const std::shared_ptr<const SelectionState> selection = SelectionStore::Instance().GetState();
  const HexPos pos = selection->SelectedHexPos;

  std::shared_ptr<EntityData> Home() const { return context->GetHomeBaseEntity(); }
  std::shared_ptr<EntityData> Owner() const { return context->continent().GetOwnerAt(pos); }
  std::shared_ptr<WorldShared::ObjectData> Object() const { return context->continent().GetObjectAt(pos); }
  bool IsOwnerSite() const {
    const auto owner = Owner();
    return owner && WorldShared::EntityUtils::IsSite(*owner);
  }
  bool IsOwnerSacredSite() const {
    const auto owner = Owner();
    return owner && owner->type == EntityType::SacredSite;
  }
};

// ---- Why not

void TellLevel(const char* text, int level) { Notice(Hux::Localizer::Substitute(text, "lvl", level)); }

void TellWhyNot(MenuItemData::DisableType reason) {
  using Reason = MenuItemData::DisableType;
  const GlobalValues::Info& limits = BalanceDataFacade::Instance().global_values();
  switch (reason) {
    case Reason::SoftMaintenace:
      return GenericModal::OpenSingle({}, "ID_MAINTENANCE_ATTACKS_DISABLED", "ID_OK", {},
                                      GenericModal::StyleColor::Primary);
    case Reason::AdvancedRelocate: return TellLevel("ID_RADIAL_BUTTON_LOCKED", limits.AdvancedRelocateMinCommonsLv);
    case Reason::RandomRelocate: return TellLevel("ID_RADIAL_BUTTON_LOCKED", limits.RelocateRandomMinCommonsLv);
    case Reason::Encamp: return TellLevel("ID_RADIAL_BUTTON_LOCKED", limits.EncampMinCommonsLv);
    case Reason::DefenderTooLow: return TellLevel("ID_RADIAL_BUTTON_LOCKED_DEFENDER_LOW", limits.MinLvToBeAtkd);
    case Reason::AttackerTooLow: return TellLevel("ID_RADIAL_BUTTON_LOCKED_ATTACKER_LOW", limits.MinLvToAtk);
    case Reason::Shield: return Notice("ID_RADIAL_BUTTON_LOCKED_SHIELD");
    case Reason::CanAttackFailure: return Notice("ID_RADIAL_BUTTON_LOCKED_CAN_NOT_ATTACK");
    case Reason::DefeatedBase: return Notice("ID_RADIAL_BUTTON_LOCKED_DEFEATED_BASE");
    case Reason::Safe: return Notice("ID_RADIAL_BUTTON_LOCKED_SAFE_RESOURCE");
    default: return FeatureKillManager::DisabledUI();
  }
}

// ---- Sending armies out

void BuildMarch(HexPos pos, TargetType type, std::string targetId) {
  Dispatcher::Dispatch(MarchBuilder::TryToBuildMarch(pos, HexPos::Invalid, type, std::move(targetId)));
}

// To a battle there, to fight or to watch.
void JoinCombat(const std::string& combatId, bool isObserver, std::int32_t positionHash) {
  if (auto* combats = Hux::Zentro::Hub::Find<CombatManager>()) combats->JoinCombat(combatId, isObserver, positionHash);
}

// Asks first, as there is a battle already.
void AskAboutBattle(const char* goOn, bool isBesideNo, const Hux::Action<bool>& answer) {
  GenericModal::Open({.title = "ID_BATTLE_TARGET_IN_PROGRESS_TITLE",
                      .msg = "ID_BATTLE_TARGET_IN_PROGRESS_INFO",
                      .leftButtonText = goOn,
                      .rightButtonText = "ID_BATTLE_TARGET_IN_PROGRESS_WATCH",
                      .cancelCallbackOnBackgroundTap = !isBesideNo},
                     answer);
}

void Attack(const Tap& tap) {
  const auto owner = tap.Owner();
  const auto object = tap.Object();
  auto answer = CombatUtils::CanAttack::Success;
  std::string combatId;
  if (owner) {
    answer = CombatUtils::CanInitiateAttack(*tap.context, tap.Home().get(), *owner);
    combatId = owner->combatId;
  } else if (object) {
    answer = CombatUtils::CanInitiateAttack(*tap.context, *object, AllianceUtils::LocalAID());
    combatId = CombatUtils::GetCombatId(*tap.context, *object);
  }
  if (answer == CombatUtils::CanAttack::Success || tap.IsOwnerSite()) {
    BuildMarch(tap.pos, TargetType::Attack, "Attack");
  } else if (answer == CombatUtils::CanAttack::InCombat) {
    AskAboutBattle("ID_BATTLE_TARGET_IN_PROGRESS_BATTLE", false, [pos = tap.pos, combatId](bool wantsBattle) {
      wantsBattle ? BuildMarch(pos, TargetType::Attack, "Attack")
                  : JoinCombat(combatId, true, WorldViewUtils::GetLookAtPositionHash());
    });
  }
}

void Harvest(const Tap& tap) {
  if (const auto object = tap.Object()) return BuildMarch(tap.pos, TargetType::Harvest, object->configId);
  engine::log::Error("HarvestObject: No object at: {}", tap.pos.ToString());
}

void Encamp(const Tap& tap) { BuildMarch(tap.pos, TargetType::Encamp, "Encamp"); }
void ReinforceBase(const Tap& tap) { BuildMarch(tap.pos, TargetType::ReinforceBase, "Attack"); }
void Donate(const Tap& tap) { BuildMarch(tap.pos, TargetType::DonateToCP, {}); }

void ClaimSite(const Tap& tap) {
  BuildMarch(tap.pos, tap.IsOwnerSacredSite() ? TargetType::ClaimSacredSite : TargetType::ClaimControlPoint, "Attack");
}

void ReinforceSite(const Tap& tap) {
  const bool isSacred = tap.IsOwnerSacredSite();
  BuildMarch(tap.pos, isSacred ? TargetType::ReinforceSacredSite : TargetType::ReinforceControlPoint, "Attack");
}

// ---- Rallies

void StartRally(const Tap& tap) {
  const auto owner = tap.Owner();
  const auto object = tap.Object();
  const bool isHarvest = !owner && object && object->type == ObjectType::Harvestable;
  const TargetType type = isHarvest ? TargetType::StartHarvestRally : TargetType::StartAttackRally;
  const std::string targetId = isHarvest ? object->configId : "Attack";
  const std::int64_t aid = AllianceUtils::LocalAID();
  if (aid == 0) return Notice("ID_ALLIANCE_RALLY_START_PROMPT_FAILED_NOALLIANCE");

  if (RallyUtils::GetPendingRallyWithTargetPos(*tap.context, tap.pos, aid) ||
      RallyUtils::GetEnrouteToRally(*tap.context, tap.pos, aid)) {
    return GenericModal::Open({.msg = "ID_ALLIANCE_RALLY_OTHER_PENDING_QUERY",
                               .leftButtonText = "ID_ALLIANCE_RALLY_OTHER_PENDING_QUERY_YES",
                               .rightButtonText = "ID_ALLIANCE_RALLY_OTHER_PENDING_QUERY_NO"},
                              [pos = tap.pos, type, targetId](bool wantsOwn) {
                                wantsOwn ? BuildMarch(pos, type, targetId) : PendingRallyListControllerView::Open();
                              });
  }
  if (!isHarvest && owner && !tap.IsOwnerSite() && tap.context->IsInCombat(*owner)) {
    return AskAboutBattle("ID_BATTLE_TARGET_IN_PROGRESS_RALLY", true,
                          [pos = tap.pos, type, targetId, eid = owner->eid](bool wantsRally) {
                            wantsRally ? BuildMarch(pos, type, targetId) : Dispatcher::Dispatch(CenterOnEntity{eid});
                          });
  }
  BuildMarch(tap.pos, type, targetId);
}

void TellToFindAlliance(const Tap&) { Notice("ID_ALLIANCE_RALLY_START_PROMPT_FAILED_NOALLIANCE"); }

void JoinRally(const Tap& tap) {
  const EntityData* rally = RallyUtils::GetPendingRallyAt(*tap.context, tap.pos, AllianceUtils::LocalAID());
  const HexPos target = rally ? rally->groupData->targetPos : HexPos::Invalid;
  const std::string targetId = rally ? rally->groupData->targetId : "";
  const bool isHarvest = WorldRulesFacade::Instance().worldRules->WorldHarvestables.Find(targetId);
  Dispatcher::Dispatch(MarchBuilder::TryToBuildMarch(
      tap.pos, target, isHarvest ? TargetType::JoinHarvestRally : TargetType::JoinAttackRally, targetId,
      rally ? rally->eid : ""));
}

void CallRallyOff(const Tap& tap) {
  const EntityData* rally = RallyUtils::GetPendingRallyAt(*tap.context, tap.pos, AllianceUtils::LocalAID());
  if (rally) Dispatcher::Dispatch(CancelRally{rally->eid});
}

// ---- The player's armies

void MoveArmy(const Tap& tap) {
  if (IsBlocked(GameElement::WM_MOVE_ARMY)) return;
  const auto target = tap.context->continent().TryGetEntity(tap.selection->SelectedEntityID);
  if (target) {
    Dispatcher::Dispatch(MoveArmyToHex{tap.item.targetId, target->pos.next});
  } else if (tap.selection->IsHexSelected()) {
    Dispatcher::Dispatch(MoveArmyToHex{tap.item.targetId, tap.pos});
  }
  ClearSelection();
}

void HealCommander(const Tap& tap) {
  const auto commander = CommanderUtils::GetCommanderData(tap.item.targetId);
  if (commander) ClientCommanderUtils::TryToHealCommander(*tap.context, *commander);
}

void OnArmyItemSelected(const Item* item, const std::string& eid, bool /*needsBuy*/) {
  const Continent context = WorldManager::PrimaryContinentContext();
  const auto army = context ? context->continent().TryGetEntity(eid) : nullptr;
  if (!item || !army) return;
  constexpr float kSeconds = 2;
  WylGameplay::AudioManager::Play("ui_boost");
  WorldVFXUtils::FireAndForget("UIVFX_GlowmoteCelebration", PathUtils::CalcCurrentWorldPosition(*context, *army), kSeconds);
}

// With somebody on his way to rob it, an army leaves only for an item, where there are items for that.
bool LeavingCostsItem(const Tap& tap, const EntityData& army) {
  const auto& continent = tap.context->continent();
  const auto object = continent.GetObjectAt(army.pos.next);
  if (!HarvestUtils::IsHarvesting(*tap.context, army) || !object) return false;
  const bool isThreatened =
      std::ranges::any_of(continent.GetEntitiesAtOrEnrouteTo(army.pos.next), [&army](const auto& other) {
        return other->eid != army.eid && MovementUtils::IsMoving(*other) &&
               other->moveIntent == WorldShared::EntityEnteredHexOutcome::StartPVPCombat;
      });
  return isThreatened && WorldRulesFacade::Instance().worldRules->Consumables.FindFirst(
                             [&object](const ConsumableConfigData& config) {
                               return ArmyLeaveSoloISDP::IsConsumableFor(config, object->tier);
                             });
}

void GoHome(const Tap& tap) {
  const std::string& eid = tap.item.targetId;
  const auto army = tap.context->continent().TryGetEntity(eid);
  if (!army) return;
  if (MovementUtils::IsMoving(*army)) {
    ItemSelectorPopup::Open(std::make_shared<ArmyGoHomeISDP>(eid, tap.context, &OnArmyItemSelected));
  } else if (LeavingCostsItem(tap, *army)) {
    ItemSelectorPopup::Open(std::make_shared<ArmyLeaveSoloISDP>(eid, tap.context, &OnArmyItemSelected));
  } else {
    Dispatcher::Dispatch(SendArmyHome{eid});
    ClearSelection();
  }
}

void BoostMove(const Tap& tap) {
  ItemSelectorPopup::Open(std::make_shared<ArmyMoveSpeedISDP>(tap.item.targetId, tap.context, &OnArmyItemSelected));
}

// ---- The home base

void EnterBase(const Tap& tap) {
  const auto home = tap.Home();
  if (!home) return engine::log::Error("TransitionToBaseAtHex invalid entity");
  using WylGameplay::GameModeCog;
  GameModeCog::GetInstance()->TransitionTo(GameModeCog::MODE_REGION, RegionModeInitData{home->baseId, {}, {}});
}

void ViewBase(const Tap& tap) {
  if (!tap.Home()) return;
  ClearSelection();
  EnterBase(tap);
}

void MoveBase(const Tap& tap) {
  const auto home = tap.Home();
  if (IsBlocked(GameElement::WM_MOVE_BASE) || !home) return;
  ClearSelection();
  Dispatcher::Dispatch(SetBaseMoveHex{home->eid, tap.pos});
}

void TeleportBase(const Tap&) {
  if (!MenuUtils::ValidateTeleportBase("base_move")) return;
  ItemSelectorPopup::Open(std::make_shared<RelocateISDP>(BaseMoveStore::Instance().GetState()->GetBaseMoveHex()));
}

void TeleportBaseToRandom(const Tap&) {
  if (!MenuUtils::ValidateTeleportBase("base_move_to_random")) return;
  ItemSelectorPopup::Open(std::make_shared<RelocateRandomISDP>());
}

void TeleportBaseToHome(const Tap&) {
  if (MenuUtils::ValidateTeleportBase("base_move_to_home")) engine::log::Error("TeleportBaseToHome not supported");
}

void ActivateShield(const Tap& tap) {
  if (const auto home = tap.Home()) ItemSelectorPopup::Open(std::make_shared<AttackShieldISDP>(home->eid));
}

// ---- The homes of alliances

void ClaimHome(const Tap& tap) {
  Hux::Zentro::Hub::Find<WorldManager>()->ClaimAllianceHome(LocalPlayerUtils::cid(), tap.item.targetId,
                                                            AllianceUtils::LocalAID(), [](bool) {});
  ClearSelection();
}

void AbandonHome(const Tap& tap) {
  Hux::Zentro::Hub::Find<WorldManager>()->AbandonAllianceHome(LocalPlayerUtils::cid(), tap.item.targetId,
                                                              AllianceUtils::LocalAID(), [](bool) {});
  ClearSelection();
}

void TellComing(const Tap&) { FeatureKillManager::DisabledUI(); }

template <bool isObserver>
void EnterCombat(const Tap& tap) {
  ClearSelection();
  const auto entity = tap.item.targetId.empty() ? nullptr : tap.context->continent().TryGetEntity(tap.item.targetId);
  JoinCombat(tap.item.id, isObserver, entity ? entity->pos.next.GetHashCode() : 0);
}

void OnMenuItemTapped(const MenuItemTapped& action) {
  static const std::map<std::string_view, void (*)(const Tap&)> kActions{
      {"MoveArmy", MoveArmy},
      {"MoveBase", MoveBase},
      {"TeleportBase", TeleportBase},
      {"TeleportBaseToHome", TeleportBaseToHome},
      {"TeleportBaseToRandom", TeleportBaseToRandom},
      {"EnterBaseRegion", EnterBase},
      {"ViewBase", ViewBase},
      {"ActivateAttackShield", ActivateShield},
      {"ArmyGoHome", GoHome},
      {"BoostMoveSpeed", BoostMove},
      {"AttackObject", Attack},
      {"HarvestObject", Harvest},
      {"EncampHex", Encamp},
      {"ReinforceBase", ReinforceBase},
      {"ClaimControlPoint", ClaimSite},
      {"ReinforceControlPoint", ReinforceSite},
      {"RallyDonate", Donate},
      {"StartRally", StartRally},
      {"StartRallyNoAlliance", TellToFindAlliance},
      {"RallyJoin", JoinRally},
      {"RallyCancel", CallRallyOff},
      {"HealCommander", HealCommander},
      {"ClaimHome", ClaimHome},
      {"AbandonHome", AbandonHome},
      {"BoostHarvestSpeed", TellComing},  // no items do that yet
      {"FrayBrowse", TellComing},
      {"WatchCombat", EnterCombat<true>},
      {"DefendBase", EnterCombat<false>}};
  if (IsBlocked(GameElement::RADIAL_TAP) || WylGameplay::AvEMode::Ready) return;
  if (!action.data.enabled) return TellWhyNot(action.data.disableType);
  const auto found = kActions.find(action.name);
  const Tap tap(action.data);
  if (found != kActions.end() && tap.context) found->second(tap);
}

// ---- What else is tapped

void OnShowSelectionDetails(const ShowSelectionDetails&) {
  const Tap tap{MenuItemData()};
  if (IsBlocked(GameElement::WM_NODE_DETAILS) || !tap.context) return;
  const auto object = tap.selection->IsHexSelected() ? tap.Object() : nullptr;
  if (object && object->type == ObjectType::Attackable) {
    return WorldDetailsPopup::Open(WorldDetailsPopup::Mode::NPC, object->oid);
  }
  const auto entity = tap.selection->IsHexSelected()
                          ? tap.Owner()
                          : tap.context->continent().TryGetEntity(tap.selection->SelectedEntityID);
  if (entity) WorldDetailsPopup::Open(entity->type, entity->eid);
}

void OnChallengeGiverClicked(const ChallengeGiverClicked&) {
  if (IsBlocked(GameElement::CHALLENGES)) return;
  const std::string_view unlockId = LocalPlayerUtils::IsTehlani() ? "challenges" : "challengesKovant";
  LocalPlayerUtils::IsUnlocked(unlockId) ? FeatureKillManager::DisabledUI() : UnlockPopup::Open(unlockId);
}

// Who taps the home of an alliance learns what it takes.
void OnSelectionChanged() {
  const Tap tap{MenuItemData()};
  if (!tap.context || !tap.selection->IsHexSelected() || BaseMoveStore::Instance().GetState()->IsMovingBase()) return;
  const auto owner = tap.Owner();
  if (!owner || owner->type != EntityType::AllianceHome) return;
  const auto alliance = AllianceUtils::GetLocalAlliance();
  if (!alliance) return Notice("Join an alliance to claim a home tree");
  const AllianceConfig* config = AllianceUtils::GetAllianceConfig(*alliance);
  if (config && config->numElderspires == 0) Notice("Level up your alliance to unlock claiming home trees");
}

}  // namespace

void MenuStore::ListenToMap() {
  Dispatcher::RegisterHandler<MenuItemTapped>(this, &OnMenuItemTapped);
  Dispatcher::RegisterHandler<ShowSelectionDetails>(this, &OnShowSelectionDetails);
  Dispatcher::RegisterHandler<ChallengeGiverClicked>(this, &OnChallengeGiverClicked);
  SelectionStore::Instance().onChanged += &OnSelectionChanged;
}
