#pragma once

#include <string>
#include <vector>

#include "engine/anim/Animation.h"

// What keeps a crowd of equal figures from moving in step, and plays clips without a state machine.

// Its animator stands still for up to so many seconds.
class AnimStagger : public engine::Component {
 public:
  float animLength = 5;

  static void describe(auto& type) { Fields<&AnimStagger::animLength>(type); }

 protected:
  void OnCreate() override;
};

// The Animation beside it plays one of these clips.
class AnimationVariants : public engine::Component {
 public:
  struct AnimationVariant {
    engine::Held<engine::AnimationClip> Clip;
    float PlayChance = 1;  // compared with those of the others

    static void describe(auto& type) { Fields<&AnimationVariant::Clip, &AnimationVariant::PlayChance>(type); }
  };
  std::vector<AnimationVariant> VariantClips;

  static void describe(auto& type) { Fields<&AnimationVariants::VariantClips>(type); }

 protected:
  void OnCreate() override;
};

// Plays clips at the same time, while it is on.
class AnimationClipPlayer : public engine::Component {
 public:
  struct AnimClipSettings {
    engine::Held<engine::AnimationClip> Clip;
    float StartOffset = 0, PlaySpeed = 1;                  // seconds
    bool RandomizeOffset = false, RandomizeSpeed = false;  // up to that
    bool SuppressEvents = false;                           // of the clip, wherever it is played from then on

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

// All Animations on and below its object go on from anywhere, a little faster or slower.
class RandomizeAnimationStart : public engine::Component {
 protected:
  void OnStart() override;
};

// The same for the animator beside it, at its own speed.
class RandomizeAnimatorStart : public engine::Component {
 protected:
  void OnStart() override;
};
