/*
 * Builds an animator controller from an entity's separate clips and picks the clip to play from
 * the simulation's records. OnCreate must come first: MakeController adds a state for each usable
 * clip and sets its bit in m_availableStatesFlag, which the other methods consult before they play
 * anything. Each record then goes through CalcNewState, and a change of state starts a cross-fade.
 * OnUpdate watches for the end of one-shot clips and puts m_currentState back to idle. The speed
 * methods act on parameters of the animator and leave the state alone.
 */
#include "client/combat/scene/entity/EntityAnimLegacyController.h"

#include <array>

#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/scene/SceneObject.h"

REGISTER_CLASS(EntityAnimLegacyController, EntityAnimBaseController);

using Legacy = EntityAnimLegacyController;
using SimBridge::HasFlag;

// Indexed by AnimStates, as is the clip array in MakeController, so a new state needs an entry at
// the same place in both.
static constexpr std::array<const char*, Legacy::kAS_NUM> kClipNames{
    "idle",  "move",   "charge",    "turnleft", "turnright", "deploy", "",
    "glide", "attack", "attackair", "aim",      "cheer",     "dead"};

struct FlagToStateMapping {
  SimBridge::eEntityFlags entityFlag;
  Legacy::AnimStates animState;
};
static constexpr std::array kFlagToStateMappingsSorted{
    // the first match counts
    FlagToStateMapping{SimBridge::kEF_Cheering, Legacy::kAS_Cheer},
    FlagToStateMapping{SimBridge::kEF_Dead, Legacy::kAS_Dead},
    FlagToStateMapping{SimBridge::kEF_Aiming, Legacy::kAS_Aim},
    FlagToStateMapping{SimBridge::kEF_Slowed, Legacy::kAS_Slowed},
    FlagToStateMapping{SimBridge::kEF_Gliding, Legacy::kAS_Glide},
    FlagToStateMapping{SimBridge::kEF_Deploying, Legacy::kAS_Deploy},
    FlagToStateMapping{SimBridge::kEF_TurningLeft, Legacy::kAS_TurnLeft},
    FlagToStateMapping{SimBridge::kEF_TurningRight, Legacy::kAS_TurnRight},
    FlagToStateMapping{SimBridge::kEF_Charging, Legacy::kAS_Charge},
    FlagToStateMapping{SimBridge::kEF_Moving, Legacy::kAS_Move}};

// The animator itself fades from these clips to idle, because UpdateFromEntityInfo plays nothing
// more once OnUpdate has set the state to idle. Keep the list in line with the one in OnUpdate.
static constexpr int kNeedIdleAfterward = 1 << Legacy::kAS_Deploy | 1 << Legacy::kAS_Attack | 1 << Legacy::kAS_Slowed;
static constexpr int kPlayOnceAndAtOnce = 1 << Legacy::kAS_Deploy;
static constexpr float kCrossFadeSeconds = 0.5f;
static const engine::AnimatorParameter kLooping = "Looping";

static std::string SpeedParameterOf(Legacy::AnimStates state) { return std::string(kClipNames[state]) + "Speed"; }

// ---- Clips

void Legacy::OnCreate() {
  m_animation = &Owner().GetOrAdd<engine::Animator>();
  m_animation->SetController(MakeController());
  if (!HasStateAnim(kAS_Idle)) return engine::log::Warning("no IDLE animation for {}", ObjectName());
  m_animation->Play(kClipNames[kAS_Idle], engine::random::Value());
}

engine::AnimatorController* Legacy::MakeController() {
  auto* controller = engine::MakeAsset<engine::AnimatorController>();
  const std::array<const Clip*, kAS_NUM> clips{
      &AnimClipIdle,   &AnimClipMove,    &AnimClipCharge, &AnimClipTurnLeft, &AnimClipTurnRight,
      &AnimClipDeploy, &AnimClipChannel, &AnimClipGlide,  &AnimClipAttack,   &AnimClipAttackAir,
      &AnimClipAim,    &AnimClipCheer,   &AnimClipDead};
  // Idle is state 0 and is added first, so AddClipConditional already knows for the later states
  // whether there is an idle clip to return to.
  for (int state = 0; state < kAS_NUM; ++state) {
    AddClipConditional(*controller, static_cast<AnimStates>(state), *clips[state]);
  }
  return controller;
}

void Legacy::AddClipConditional(engine::AnimatorController& controller, AnimStates state, const Clip& clip) {
  const std::string name = kClipNames[state];
  if (!clip || name.empty()) return;
  m_availableStatesFlag |= 1 << state;
  controller.parameters[SpeedParameterOf(state)] = 1;
  engine::AnimatorState& animatorState = controller.states[name];
  animatorState.clip = clip;
  animatorState.speed = SpeedParameterOf(state);
  animatorState.transitions.push_back({name, {{kLooping, '!', 0}}, /*atEnd=*/true, 0});
  if ((kNeedIdleAfterward >> state & 1) != 0 && HasStateAnim(kAS_Idle)) {
    animatorState.transitions.push_back({kClipNames[kAS_Idle], {}, /*atEnd=*/true, kCrossFadeSeconds});
  }
}

// ---- Current state

Legacy::AnimStates Legacy::CalcNewState(const WylCombatSim::EntityInfo& info) const {
  if (info.health <= 0 && HasStateAnim(kAS_Dead)) return kAS_Dead;
  const int playedStates = m_statesPlayedAlreadyMask & kPlayOnceAndAtOnce;
  for (const auto& [flag, state] : kFlagToStateMappingsSorted) {
    if (!HasFlag(info.flags, flag) || !HasStateAnim(state)) continue;
    // A deploy clip goes on while it is the current state, but does not start twice. Deploy is
    // state 5: once played, its bit makes playedStates 32, and 32 >> 5 & 1 is 1. After the return
    // to idle, a deploying flag that is still set is therefore passed over and the next match
    // counts.
    if (state == m_currentState || (playedStates >> state & 1) == 0) return state;
  }
  // Attack comes last, so a unit that moves or aims during PreFire shows that clip instead,
  // provided it has one.
  return info.attackState == SimBridge::kEAS_PreFire && HasStateAnim(kAS_Attack) ? kAS_Attack : kAS_Idle;
}

void Legacy::UpdateFromEntityInfo(const WylCombatSim::EntityInfo& entityInfo) {
  const AnimStates state = CalcNewState(entityInfo);
  if (state == m_currentState) return;
  m_currentState = state;
  m_statesPlayedAlreadyMask |= 1 << state;
  if (state == kAS_Attack || state == kAS_Slowed) Owner().Send("ManualWeaponFire");
  // Only idle can come here without a clip; the animator then stays with what it was playing.
  if (!HasStateAnim(state)) return;
  const bool isAtOnce = (kPlayOnceAndAtOnce >> state & 1) != 0;
  m_animation->CrossFade(kClipNames[state], isAtOnce ? 0 : kCrossFadeSeconds);
}

bool Legacy::CheckStateDone(AnimStates state) const {
  return state == m_currentState && HasStateAnim(state) &&
         (m_animation->State() != kClipNames[state] || m_animation->IsOver());
}

void Legacy::OnUpdate() {
  for (const AnimStates state : {kAS_Deploy, kAS_Attack, kAS_Slowed}) {
    if (CheckStateDone(state)) m_currentState = kAS_Idle;
  }
}

void Legacy::ResetCurrentAnimationState() {
  // Lets the deploy clip play once more. The animator is not touched here; PostResetIdle does that
  // if the state is still idle.
  m_statesPlayedAlreadyMask = 0;
  m_currentState = kAS_Idle;
}

void Legacy::PostResetIdle() {
  if (m_currentState == kAS_Idle && HasStateAnim(kAS_Idle)) m_animation->Play(kClipNames[kAS_Idle]);
}

void Legacy::SetLooping(bool bLooping) { m_animation->SetBool(kLooping, bLooping); }

void Legacy::DisplayDeployPreview() {
  if (HasStateAnim(kAS_Idle)) m_animation->Play(kClipNames[kAS_Idle]);
  m_animation->SetFloat(SpeedParameterOf(kAS_Idle), 0);
}

// ---- Playback speed

// Returns the new speed scale of a clip, which follows the unit's speed gradually. `clipSpeed`: the unit speed that the
// clip was made for.
static float EaseSpeedScale(float scale, float unitSpeed, float clipSpeed) {
  // With a clip made for speed 2 and a unit at speed 3, the fitting scale is 1.5; starting from 1,
  // successive calls return 1.2, then 1.32. A clip speed of 0 gives 1 and avoids a division by
  // zero.
  const float fittingScale = clipSpeed > 0 ? unitSpeed / clipSpeed : 1;
  return engine::Lerp(scale, fittingScale, 0.4f);
}

void Legacy::UpdateMoveSpeedScale(float currentUnitScale, float currentSpeed) {
  m_currentMoveAnimScale = EaseSpeedScale(m_currentMoveAnimScale, currentSpeed, AnimationMoveSpeed * currentUnitScale);
  m_animation->SetFloat(SpeedParameterOf(kAS_Move), m_currentMoveAnimScale);
}

void Legacy::UpdateTurnSpeedScale(float currentUnitScale, float angleDeltaAbs) {
  m_currentTurnAnimScale = EaseSpeedScale(m_currentTurnAnimScale, angleDeltaAbs, AnimationTurnSpeed * currentUnitScale);
  for (const AnimStates state : {kAS_TurnLeft, kAS_TurnRight}) {
    m_animation->SetFloat(SpeedParameterOf(state), m_currentTurnAnimScale);
  }
}
