#pragma once

#include "client/economy/techtree/TechTreeActions.h"
#include "client/economy/techtree/TextureTwirl.h"
#include "engine/anim/Animator.h"

// At the song circle of the Tehlani: their singer rises when the player brings something, and dances when he has filled
// all barrels, while a light runs over the ground. It sits on that light, and the Kovant have nothing like it.
class TechOrderAnimTehlani : public TextureTwirl {
 public:
  engine::Ref<engine::Animator> shamanAnimator;

  static void describe(auto& type) { type.field("shamanAnimator", &TechOrderAnimTehlani::shamanAnimator).main(); }

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnDestroy() override;

 private:
  void OnTechOrderInProgress(const TechOrderInProgress&);
  void OnTechOrderComplete(const TechOrderComplete&);
};
