#pragma once

#include "client/economy/techtree/TechTreeActions.h"
#include "client/economy/techtree/TextureTwirl.h"
#include "engine/anim/Animator.h"

// Animates the song circle of the Tehlani. The singer stands up at the first delivery, and dances when all barrels are
// full, while a light runs over the ground. Must be on the light's object.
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

// The Kovant's counterpart. Does nothing, because their building does not react to deliveries.
class TechOrderAnimKovant : public engine::Component {
 public:
  void OnTechOrderInProgress(const TechOrderInProgress&) {}
  void OnTechOrderComplete(const TechOrderComplete&) {}
};
