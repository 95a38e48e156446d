#pragma once

#include <string>
#include <vector>

#include "engine/anim/Animation.h"

// Components that keep a crowd of identical figures from moving in step, and that play clips without a state machine.

// Delays the object's Animator by a random time of up to `animLength` seconds.
class AnimStagger : public engine::Component {
 public:
  float animLength = 5;

  static void describe(auto& type) { Fields<&AnimStagger::animLength>(type); }

 protected:
  void OnCreate() override;
};

// Adds these clips to the Animation of the same object, which starts with a random one.
class AnimationVariants : public engine::Component {
 public:
  struct AnimationVariant {
    engine::Held<engine::AnimationClip> Clip;
    float PlayChance = 1;  // relative to the other clips

    static void describe(auto& type) { Fields<&AnimationVariant::Clip, &AnimationVariant::PlayChance>(type); }
  };
  std::vector<AnimationVariant> VariantClips;

  static void describe(auto& type) { Fields<&AnimationVariants::VariantClips>(type); }

 protected:
  void OnCreate() override;
};

// Plays all its clips at the same time while it is enabled.
class AnimationClipPlayer : public engine::Component {
 public:
  struct AnimClipSettings {
    engine::Held<engine::AnimationClip> Clip;
    float StartOffset = 0;  // in seconds
    float PlaySpeed = 1;
    bool RandomizeOffset = false, RandomizeSpeed = false;  // pick a value from 0 to StartOffset or PlaySpeed
    bool SuppressEvents = false;                           // removes the clip's events, for all objects that play it

    static void describe(auto& type) {
      Fields<&AnimClipSettings::Clip, &AnimClipSettings::StartOffset, &AnimClipSettings::PlaySpeed,
             &AnimClipSettings::RandomizeOffset, &AnimClipSettings::RandomizeSpeed, &AnimClipSettings::SuppressEvents>(
          type);
    }
  };
  std::vector<AnimClipSettings> AnimationClips;

  void Play();
  void Stop();
  bool isPlaying() const;

  static void describe(auto& type) { Fields<&AnimationClipPlayer::AnimationClips>(type); }

 protected:
  void OnEnable() override { Play(); }
  void OnDisable() override { Stop(); }

 private:
  std::vector<engine::Ref<engine::Animation>> players_;
};

// Makes all Animations on and below the object continue from a random time, at slightly different speeds.
class RandomizeAnimationStart : public engine::Component {
 protected:
  void OnStart() override;
};

// Makes the object's Animator continue from a random time, at its usual speed.
class RandomizeAnimatorStart : public engine::Component {
 protected:
  void OnStart() override;
};
