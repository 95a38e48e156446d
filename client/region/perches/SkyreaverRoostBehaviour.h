#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "client/ui/view/Listening.h"
#include "engine/anim/Animator.h"
#include "engine/scene/SceneObject.h"

class ClientContinentContext;
namespace WorldShared {
struct EntityData;
}

// A roost in the home base, for the flying mount of an army that is home, of the gate's defender, or of the next army
// slot to be unlocked.
class SkyreaverRoostBehaviour : public engine::Component, public Hux::Listening {
 public:
  using Context = std::shared_ptr<ClientContinentContext>;
  using Army = std::shared_ptr<WorldShared::EntityData>;

  engine::Vector3 kovantRoostOffset{0}, tehlaniRoostOffset{1, 2.61f, -1.98f};  // offsets of the mount
  engine::Vector3 tehlaniRoostRotationOffset{17.01f, 2.469f, 10.48f};

  // ---- Occupant
  // `index`: the army slot, from 0; the last two are the rented ones.
  void init(const Context& context, std::int32_t index);
  void InitDefender(const Context& context);
  void InitUnlockable(const Context& context);
  void deinit();

  Army GetArmy() const;  // or null
  bool IsHome() const;   // whether the army is home; true for an available slot without an army
  bool HasMount() const { return m_skyreaver != nullptr; }

  void updateState(bool duringInit);  // updates whether the mount is visible

  // ---- For cinematics and the tutorial
  void BlockAutoDelivery(bool bBlock) { bBlockDelivery = bBlock; }  // true: the mount ignores its army's moves
  void PlayIntroAnimation(float flyDelay);
  void PlayTakeOff();
  void HideSkyreaver(bool bHide);
  void StartStopInjuredAnimation(bool play);
  void enableTap(bool enable);

  // ---- Events from the mount's clips
  void TransitionToLandVertical();
  void LandVerticalComplete();

  static void describe(auto& type) {
    using Roost = SkyreaverRoostBehaviour;
    Fields<&Roost::kovantRoostOffset, &Roost::tehlaniRoostOffset, &Roost::tehlaniRoostRotationOffset>(type);
  }

 protected:
  void OnDestroy() override { deinit(); }

 private:
  bool SlotHasArmy() const;
  bool IsRented() const;
  std::int32_t ArmyIndex() const;
  std::string RiderId() const;  // empty if there is nobody
  bool isHome(const WorldShared::EntityData& army) const;
  void UpdateSlot(bool duringInit);
  void UpdateDefender(bool duringInit);
  void TakeOffAndRemove();
  void createSkyreaver(bool isShown);
  engine::Animator* MountAnimator() const;
  void Play(std::string_view state);
  bool IsIdle() const;
  void OnBuffsUpdated() { updateState(false); }
  void OnTakeOffComplete();
  engine::Routine FlyIn(float flyDelay);

  engine::Ref<engine::SceneObject> m_skyreaver;  // null until somebody needs it
  Context m_context;
  std::int32_t m_index = -1;        // index of the army slot; -1: none
  std::string defenderCommanderId;  // commander at the gate; at first the gate army's ID instead; empty: none
  bool bUnlockableSkyreaver = false;
  bool bBlockDelivery = false;
  bool m_playingIntroAnimation = false, m_playingTakeoffAnimation = false, wantsLandAfterTakeOff = false;
  engine::RoutineHandle m_flight;
};

// Sits next to a mount's animator and forwards the events in its clips.
class SkyreaverClipEvents : public engine::Component {
 public:
  static void describe(auto& type) {
    type.method("TransitionToLandVertical", &SkyreaverClipEvents::TransitionToLandVertical);
    type.method("LandVerticalComplete", &SkyreaverClipEvents::LandVerticalComplete);
  }

 private:
  void TransitionToLandVertical();
  void LandVerticalComplete();
};
