/*
 * Keeps a flying mount on a roost in step with its occupant. The three init methods decide the
 * kind of roost, and updateState then creates, shows, swaps or removes the mount accordingly. A
 * slot's mount shows while its army is home, and a defender's mount changes riders in mid-air,
 * driven by events in its animation clips. Flags for running flights and cinematics keep
 * updateState from interfering, so whatever sets such a flag must also clear it.
 */
#include "client/region/perches/SkyreaverRoostBehaviour.h"

#include <ranges>
#include <stdexcept>
#include <string_view>

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/map/CommanderRider.h"
#include "client/assets/BundleManager.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/rules/world/MovementUtils.h"
#include "client/sdk/rewards/BuffsManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/world/data/ClientContinentContext.h"
#include "engine/physics/Collider.h"

REGISTER_CLASS(SkyreaverRoostBehaviour, engine::Component);
REGISTER_CLASS(SkyreaverClipEvents, engine::Component);

using engine::SceneObject;
using Hux::Zentro::BuffsManager;

// Rented slots have fixed roosts, 3 and 4, however many slots the player owns, so a roost's index
// can differ from the index of its army.
static constexpr std::int32_t kNoSlot = -1, kFirstRentedRoost = 3, kSecondRentedRoost = 4;

// ---- Occupant

void SkyreaverRoostBehaviour::init(const Context& context, std::int32_t index) {
  m_context = context;
  m_index = index;
  defenderCommanderId.clear();
  Listen<BuffsManager>(&BuffsManager::OnBuffsUpdated, &SkyreaverRoostBehaviour::OnBuffsUpdated);
  updateState(true);
}

void SkyreaverRoostBehaviour::InitDefender(const Context& context) {
  m_context = context;
  m_index = kNoSlot;
  // A non-empty ID is what makes updateState treat this roost as the defender's.
  defenderCommanderId = LocalPlayerUtils::GateArmyId();
  updateState(true);
  // Must come after updateState, which creates the mount and with it the collider to switch off.
  enableTap(false);
}

void SkyreaverRoostBehaviour::InitUnlockable(const Context& context) {
  m_context = context;
  m_index = kNoSlot;
  defenderCommanderId.clear();
  bUnlockableSkyreaver = true;
  updateState(true);
}

void SkyreaverRoostBehaviour::deinit() {
  StopListening();
  m_context = nullptr;
  engine::Destroy(m_skyreaver);
  m_skyreaver = nullptr;
}

bool SkyreaverRoostBehaviour::IsRented() const {
  return (m_index == kFirstRentedRoost && ClientCommanderUtils::HasActiveRentalSlot1()) ||
         (m_index == kSecondRentedRoost && ClientCommanderUtils::HasActiveRentalSlot2());
}

bool SkyreaverRoostBehaviour::SlotHasArmy() const {
  // With 3 marches of which 1 is rented, ownSlots is 2: roosts 0 and 1 are available, and of
  // roosts 3 and 4 only the one whose rental is active.
  const std::int32_t ownSlots = ClientCommanderUtils::GetMaxMarches() - ClientCommanderUtils::GetNumRentedSlots();
  return m_index != kNoSlot && (m_index < ownSlots || IsRented());
}

// Returns the index of this slot's army in the list of armies. Armies in rented slots come last.
std::int32_t SkyreaverRoostBehaviour::ArmyIndex() const {
  const std::int32_t allSlots = ClientCommanderUtils::GetMaxMarches();
  const std::int32_t ownSlots = allSlots - ClientCommanderUtils::GetNumRentedSlots();
  // Meaningful only if SlotHasArmy() holds. With 4 marches, 2 of them rented, roost 3 maps to army
  // 2 and roost 4 to army 3. If only the second rental is active, there are 3 marches and roost 4
  // maps to army 2.
  if (m_index < ownSlots) return m_index;
  return m_index == kFirstRentedRoost ? ownSlots : allSlots - 1;
}

SkyreaverRoostBehaviour::Army SkyreaverRoostBehaviour::GetArmy() const {
  if (!m_context || !SlotHasArmy()) return nullptr;
  std::int32_t armiesToSkip = ArmyIndex();
  for (const Army& army : m_context->GetEntitiesOfType(WorldShared::EntityType::Army)) {
    if (armiesToSkip-- == 0) return army;
  }
  // The slot is available, but fewer armies exist than its index requires.
  return nullptr;
}

// Returns the commander of the slot's army or, if there is none, one who could march next.
std::string SkyreaverRoostBehaviour::RiderId() const {
  if (const Army army = GetArmy()) return army->configId;
  // Spreads the free commanders over the empty roosts so that no two show the same one. With 1
  // army, the roost with army index 1 skips nobody and the one with index 2 skips one free
  // commander.
  auto commandersToSkip =
      ArmyIndex() - std::ranges::distance(m_context->GetEntitiesOfType(WorldShared::EntityType::Army));
  for (const auto& commander : LocalPlayerUtils::GetCommanders()) {
    const bool isElsewhere = ClientCommanderUtils::GetEntityWithCommander(*m_context, *commander) ||
                             ClientCommanderUtils::IsBusy(*m_context, *commander, /*countGateArmiesAsBusy=*/true);
    // The count goes down only for free commanders, because the check for busy ones comes first.
    if (!isElsewhere && commandersToSkip-- <= 0) return commander->commanderId;
  }
  return "";
}

bool SkyreaverRoostBehaviour::isHome(const WorldShared::EntityData& army) const {
  const auto homeBase = m_context->GetHomeBaseEntity();
  return homeBase && WorldShared::MovementUtils::IsAtPos(army, homeBase->pos.next);
}

bool SkyreaverRoostBehaviour::IsHome() const {
  const Army army = GetArmy();
  return army ? isHome(*army) : SlotHasArmy();
}

// ---- Appearance

void SkyreaverRoostBehaviour::updateState(bool duringInit) {
  // The order matters: a slot with an army comes first, then the defender, then the unlockable
  // mount. A roost that is none of these, such as one whose rental has run out, loses its mount.
  if (SlotHasArmy()) {
    UpdateSlot(duringInit);
  } else if (!defenderCommanderId.empty()) {
    UpdateDefender(duringInit);
  } else if (!bUnlockableSkyreaver) {
    TakeOffAndRemove();
  } else if (!m_skyreaver) {
    constexpr float kSize = 1.5f;
    Owner().SetLocalScale(engine::Vector3(kSize));
    // Created hidden. It appears only once HideSkyreaver(false) or an intro flight shows it.
    createSkyreaver(false);
  }
}

void SkyreaverRoostBehaviour::UpdateSlot(bool duringInit) {
  if (!m_skyreaver) createSkyreaver(false);
  // The rider is set before the early return below, so it stays current even while the mount is
  // hidden or in flight.
  CommanderRider::SetRider(*m_skyreaver, RiderId());
  const bool isHome = IsHome();
  // Nothing to do if the mount's visibility already matches, and a running flight or cinematic
  // must not be cut short.
  if (isHome == m_skyreaver->IsActive() || m_playingIntroAnimation || m_playingTakeoffAnimation || bBlockDelivery) {
    return;
  }
  m_skyreaver->SetActive(isHome);
  // Only an arrival during play is animated. A mount that is home from the start simply stands
  // there, and one that leaves vanishes at once.
  if (isHome && !duringInit && !NUEUtils::IsNUEOnRails()) Play("Land");
}

// Replaces the defender while the mount is in the air, where the player does not see it.
void SkyreaverRoostBehaviour::UpdateDefender(bool duringInit) {
  const std::string defender = LocalPlayerUtils::GateCommanderId();
  if (!m_skyreaver) {
    createSkyreaver(true);
    CommanderRider::SetRider(*m_skyreaver, defender);
  }
  // A mount that is not idle is left alone. The change is not lost, because defenderCommanderId
  // still differs and the next update tries again.
  if (duringInit || defenderCommanderId == defender || !IsIdle()) return;
  // Set before the take-off, since the clip's event checks it to decide whether to land again with
  // the new rider.
  wantsLandAfterTakeOff = true;
  defenderCommanderId = defender;
  Play("TakeOffVertical");
}

void SkyreaverRoostBehaviour::TakeOffAndRemove() {
  constexpr int kTakeOffMS = 2000;
  // The flag keeps repeated updates from starting the take-off and its timer again. A hidden mount
  // is kept, so the slot can reuse it if it becomes available once more.
  if (!m_skyreaver || !m_skyreaver->IsActive() || m_playingTakeoffAnimation) return;
  m_playingTakeoffAnimation = true;
  Play("TakeOffVertical");
  Hux::Coroutines::SetTimeout({this, &SkyreaverRoostBehaviour::OnTakeOffComplete}, kTakeOffMS);
}

void SkyreaverRoostBehaviour::OnTakeOffComplete() {
  // Must be cleared before updateState below, or UpdateSlot would refuse to show a mount for a
  // slot that has become available in the meantime.
  m_playingTakeoffAnimation = false;
  engine::Destroy(m_skyreaver);
  m_skyreaver = nullptr;  // the next occupant gets a new one
  updateState(false);
}

// ---- The mount

void SkyreaverRoostBehaviour::createSkyreaver(bool isShown) {
  auto* source = BundleManager::Load(BySide("chr_tl_questSkyreaver_02_pre", "chr_kovant_thrumbird_01_pre"));
  if (!source) throw std::runtime_error("The template of a commander's skyreaver failed to load");
  // Overwrites m_skyreaver, so callers first check that there is no mount yet.
  m_skyreaver = source->Instantiate(&Owner());
  m_skyreaver->SetLocalPosition(BySide(tehlaniRoostOffset, kovantRoostOffset));
  m_skyreaver->SetLocalRotation(BySide(engine::FromEuler(tehlaniRoostRotationOffset), engine::kNoRotation));
  m_skyreaver->SetActive(isShown);
}

engine::Animator* SkyreaverRoostBehaviour::MountAnimator() const {
  return m_skyreaver ? m_skyreaver->GetInChildren<engine::Animator>(engine::Inactive::Included) : nullptr;
}

void SkyreaverRoostBehaviour::Play(std::string_view state) {
  if (auto* animator = MountAnimator()) animator->Play(state);
}

bool SkyreaverRoostBehaviour::IsIdle() const {
  const auto* animator = MountAnimator();
  return animator && animator->State() == "Idle";
}

void SkyreaverRoostBehaviour::enableTap(bool enable) {
  auto* collider = m_skyreaver ? m_skyreaver->GetInChildren<engine::Collider>(engine::Inactive::Included) : nullptr;
  if (collider) collider->SetEnabled(enable);
}

void SkyreaverRoostBehaviour::HideSkyreaver(bool bHide) {
  // On an army's roost the next updateState can undo this, unless BlockAutoDelivery(true) was
  // called.
  if (m_skyreaver) m_skyreaver->SetActive(!bHide);
}

void SkyreaverRoostBehaviour::StartStopInjuredAnimation(bool play) {
  if (auto* animator = MountAnimator()) animator->SetBool("InjuredCommander", play);
}

// ---- Flights

void SkyreaverRoostBehaviour::PlayIntroAnimation(float flyDelay) {
  // Stops an earlier flight that may still be waiting, so that two routines never control the same
  // mount.
  Hux::Coroutines::Stop(m_flight);
  m_flight = Hux::Coroutines::Run(this, FlyIn(flyDelay));
}

engine::Routine SkyreaverRoostBehaviour::FlyIn(float flyDelay) {
  // Holds off UpdateSlot during the delay, which would otherwise show the mount of an army at home
  // too early.
  m_playingIntroAnimation = true;
  if (!m_skyreaver) createSkyreaver(false);
  m_skyreaver->SetActive(false);
  co_await engine::Seconds(flyDelay);
  HideSkyreaver(false);
  Play("Land");
  m_playingIntroAnimation = false;
}

void SkyreaverRoostBehaviour::PlayTakeOff() {
  // Without this, a flag left from an earlier change of defender would make the mount land again
  // right after taking off.
  wantsLandAfterTakeOff = false;
  // IsIdle() is true only if there is an animator, so the pointer is not null here.
  if (IsIdle()) MountAnimator()->SetBool("TakeOff", /*value=*/true);
}

void SkyreaverRoostBehaviour::TransitionToLandVertical() {
  if (!wantsLandAfterTakeOff) return;
  // The mount is in the air now, and UpdateDefender has already stored the new commander's ID.
  CommanderRider::SetRider(*m_skyreaver, defenderCommanderId);
  Play("LandVertical");
}

// Updates the mount again once it is idle, because the defender may have changed during the landing.
void SkyreaverRoostBehaviour::LandVerticalComplete() {
  constexpr int kDelayMS = 250;
  Hux::Coroutines::SetTimeout({this, &SkyreaverRoostBehaviour::OnBuffsUpdated}, kDelayMS);
}

// The mount is instantiated below its roost, so the search through the parents finds the roost
// that owns it.
void SkyreaverClipEvents::TransitionToLandVertical() {
  if (auto* roost = Owner().GetInParents<SkyreaverRoostBehaviour>()) roost->TransitionToLandVertical();
}
void SkyreaverClipEvents::LandVerticalComplete() {
  if (auto* roost = Owner().GetInParents<SkyreaverRoostBehaviour>()) roost->LandVerticalComplete();
}
