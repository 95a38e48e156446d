#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "client/ui/view/Listening.h"
#include "engine/anim/Animator.h"
#include "engine/scene/SceneObject.h"

class ClientContinentContext;
namespace WorldShared {
struct EntityData;
}

// Where a flying mount of the player rests in the home base: that of an army while it is there, that of the gate's
// defender, or that of the next place for an army.
class SkyreaverRoostBehaviour : public engine::Component, public Hux::Listening {
 public:
  using Context = std::shared_ptr<ClientContinentContext>;
  using Army = std::shared_ptr<WorldShared::EntityData>;

  engine::Vector3 kovantRoostOffset{0}, tehlaniRoostOffset{1, 2.61f, -1.98f};  // of the mount, as are the angles
  engine::Vector3 tehlaniRoostRotationOffset{17.01f, 2.469f, 10.48f};

  // ---- Whose it is. Places for armies count from 0; the last two are for rented ones.
  void init(const Context& context, std::int32_t index);
  void InitDefender(const Context& context);
  void InitUnlockable(const Context& context);
  void deinit();

  Army GetArmy() const;  // or null
  bool IsHome() const;   // the army is there, or there is room for one
  bool HasMount() const { return m_skyreaver != nullptr; }

  void updateState(bool duringInit);  // looks whether the mount is to be seen

  // ---- For those who tell a story
  void BlockAutoDelivery(bool bBlock) { bBlockDelivery = bBlock; }  // armies come and go unseen
  void PlayIntroAnimation(float flyDelay);
  void PlayTakeOff();
  void HideSkyreaver(bool bHide);
  void StartStopInjuredAnimation(bool play);
  void enableTap(bool enable);

  // ---- Clips of the mount tell of these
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
  std::int32_t ArmyNumber() const;
  std::string RiderId() const;  // empty: nobody
  bool isHome(const WorldShared::EntityData& army) const;
  void UpdateSlot(bool duringInit);
  void UpdateDefender(bool duringInit);
  void LeaveForGood();
  void createSkyreaver(bool isShown);
  engine::Animator* MountAnimator() const;
  void Play(std::string_view state);
  bool IsIdle() const;
  void OnBuffsUpdated() { updateState(false); }
  void OnTakeOffComplete();
  engine::Routine FlyIn(float flyDelay);

  engine::Ref<engine::SceneObject> m_skyreaver;  // null until somebody needs it
  Context m_context;
  std::int32_t m_index = -1;        // none
  std::string defenderCommanderId;  // who was seen there
  bool bUnlockableSkyreaver = false;
  bool bBlockDelivery = false;
  bool m_playingIntroAnimation = false, m_playingTakeoffAnimation = false, wantsLandAfterTakeOff = false;
  engine::RoutineHandle m_flight;
};

// Beside the animator of a mount: passes on what its clips tell.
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
