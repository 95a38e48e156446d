#pragma once

#include <array>
#include <cstddef>
#include <string_view>

#include "client/rules/world/ContinentContext.h"
#include "client/rules/world/EntityData.h"
#include "engine/anim/Animation.h"
#include "engine/scene/SceneObject.h"

// Animates the march of an army whose model has one form on the ground and one in the air: it packs up, is picked up,
// flies, is dropped off and unpacks.
class ArmyEntityAnimationController : public engine::Component {
 public:
  enum class AnimationState { Tower_Idle, Packup, Pickup, Flying_Idle, Dropoff, Unpack };
  using Context = WorldShared::ContinentContext;
  using EntityData = WorldShared::EntityData;

  struct Moment {
    AnimationState state = AnimationState::Tower_Idle;
    float time = 0;  // seconds since the state began
  };

  void Init(engine::SceneObject* flying, engine::SceneObject& ground);  // `flying` may be null
  void UpdateState(const Context& context, const EntityData& army);
  void SetState(AnimationState state, float time);
  Moment GetAnimationState(const Context& context, const EntityData& army) const;
  float GetStateDuration(AnimationState state) const { return Data(state).duration; }
  AnimationState State() const { return animationState; }

 private:
  struct AnimationStateData {
    std::string_view clipName;
    float duration;  // in seconds; negative: endless
    bool isFlying;
  };

  void OnUpdate() override;
  AnimationStateData& Data(AnimationState state) { return animationStateData[static_cast<std::size_t>(state)]; }
  const AnimationStateData& Data(AnimationState state) const {
    return animationStateData[static_cast<std::size_t>(state)];
  }
  float GetFlightDuration(const EntityData& army) const;
  void SetFlying(bool isFlying);
  void PlayAnimation(std::string_view clipName, float duration, float startTime);

  std::array<AnimationStateData, 6> animationStateData{{{"Idle", -1, false},
                                                        {"Packup", 1.97f, false},
                                                        {"Pickup", 1.83f, true},
                                                        {"Idle", 0, true},  // the duration is set for each march
                                                        {"Dropoff", 1.97f, true},
                                                        {"Unpack", 1.3f, false}}};
  AnimationState animationState = AnimationState::Tower_Idle;
  float endTime = -1;  // game time at which the current state ends
  engine::Ref<engine::SceneObject> flyingRef, groundRef;
  engine::Ref<engine::Animation> animComponent;  // animation of the visible form
};
