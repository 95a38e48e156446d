// Actions of the radial menu that start a march.

#include "client/army/march/MarchMenu.h"

#include "client/combat/reports/details/BattleActions.h"
#include "client/rules/world/CombatUtils.h"
#include "client/social/AllianceUtils.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/view/Dispatcher.h"
#include "client/world/map/MenuAction.h"

using ArmySelect::TargetType;
using ReactiveViewLayer::Dispatcher;
using WorldShared::CombatUtils;

// Only asks for a march. The builder need not open: a rally first asks for its time, and busy
// commanders lead to a modal.
void MarchMenu::BuildMarch(HexPos pos, TargetType type, std::string targetId) {
  Dispatcher::Dispatch(MarchBuilder::TryToBuildMarch(pos, HexPos::Invalid, type, std::move(targetId)));
}

// The answer is true for the left button, which continues, and false for watching. If
// tapOutsideMeansWatch is false, a tap outside closes the question without an answer.
void MarchMenu::AskAboutBattle(const char* continueText, bool tapOutsideMeansWatch, const Hux::Action<bool>& answer) {
  GenericModal::Open({.title = "ID_BATTLE_TARGET_IN_PROGRESS_TITLE",
                      .msg = "ID_BATTLE_TARGET_IN_PROGRESS_INFO",
                      .leftButtonText = continueText,
                      .rightButtonText = "ID_BATTLE_TARGET_IN_PROGRESS_WATCH",
                      .cancelCallbackOnBackgroundTap = !tapOutsideMeansWatch},
                     answer);
}

namespace {

using MarchMenu::BuildMarch;

void Attack(const MenuTap& tap) {
  const auto owner = tap.Owner();
  const auto object = tap.Object();
  // This default stands if the hex has neither owner nor object, so the builder then opens without
  // a check. An owner is tested before an object.
  auto canAttack = CombatUtils::CanAttack::Success;
  std::string combatId;
  if (owner) {
    canAttack = CombatUtils::CanInitiateAttack(*tap.context, tap.Home().get(), *owner);
    combatId = owner->combatId;
  } else if (object) {
    canAttack = CombatUtils::CanInitiateAttack(*tap.context, *object, AllianceUtils::LocalAID());
    combatId = CombatUtils::GetCombatId(*tap.context, *object);
  }
  // An owner's site opens the builder whatever the check returned, even during combat. For other
  // targets, results besides Success and InCombat do nothing.
  if (canAttack == CombatUtils::CanAttack::Success || tap.IsOwnerSite()) {
    BuildMarch(tap.pos, TargetType::Attack, "Attack");
  } else if (canAttack == CombatUtils::CanAttack::InCombat) {
    // The position and combat id are copied into the callback, because it runs after this function
    // has returned and the tap may be gone.
    MarchMenu::AskAboutBattle("ID_BATTLE_TARGET_IN_PROGRESS_BATTLE", /*tapOutsideMeansWatch=*/false,
                              [pos = tap.pos, combatId](bool wantsBattle) {
                                if (wantsBattle) return BuildMarch(pos, TargetType::Attack, "Attack");
                                Dispatcher::Dispatch(WatchCombat{combatId});
                              });
  }
}

void Harvest(const MenuTap& tap) {
  // The object's configId is the target id here, where most other actions pass a fixed word.
  if (const auto object = tap.Object()) return BuildMarch(tap.pos, TargetType::Harvest, object->configId);
  engine::log::Error("HarvestObject: No object at: {}", tap.pos.ToString());
}

void Encamp(const MenuTap& tap) { BuildMarch(tap.pos, TargetType::Encamp, "Encamp"); }
void ReinforceBase(const MenuTap& tap) { BuildMarch(tap.pos, TargetType::ReinforceBase, "Attack"); }
void Donate(const MenuTap& tap) { BuildMarch(tap.pos, TargetType::DonateToCP, {}); }

void ClaimSite(const MenuTap& tap) {
  BuildMarch(tap.pos, tap.IsOwnerSacredSite() ? TargetType::ClaimSacredSite : TargetType::ClaimControlPoint, "Attack");
}

void ReinforceSite(const MenuTap& tap) {
  const bool isSacred = tap.IsOwnerSacredSite();
  BuildMarch(tap.pos, isSacred ? TargetType::ReinforceSacredSite : TargetType::ReinforceControlPoint, "Attack");
}

// Binds menu action names to handlers. ClaimSite and ReinforceSite tell sacred sites from control
// points themselves, so one entry each covers both kinds.
const MenuAction marchActions[] = {
    {"AttackObject", Attack},         {"HarvestObject", Harvest},       {"EncampHex", Encamp},
    {"ReinforceBase", ReinforceBase}, {"ClaimControlPoint", ClaimSite}, {"ReinforceControlPoint", ReinforceSite},
    {"RallyDonate", Donate},
};

}  // namespace
