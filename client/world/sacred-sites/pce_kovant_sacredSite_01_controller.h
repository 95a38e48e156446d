/*
 * Connects named events of an animation to short-lived effects. Each trigger pairs one template
 * with one position and picks one of two helpers: one leaves the effect where it was created, the
 * other attaches it to the part. The object references are described as fields, and the triggers
 * are registered as methods under their names.
 */
#pragma once

#include "engine/scene/SceneObject.h"

// Creates the effects of parts that break off the Kovant shaft while it falls. Events of the animation clip call these
// methods.
class pce_kovant_sacredSite_01_controller : public engine::Component {
 public:
  using Object = engine::Ref<engine::SceneObject>;
  Object ChasmDust, Grinder01, Grinder02, Grinder03, CraneArm, CraneTower, RockHit01, RockHit02;  // positions
  Object ChasmDustVFX, GrinderVFX, CraneArmBreakVFX, CraneTowerBreakVFX, RockHitVFX;              // templates

  // The dust stays in place for 15 seconds, while the two crane effects below, also fixed in the
  // world, last 4.
  void ChasmDustTrigger() { CreateInWorldSpace(ChasmDustVFX, ChasmDust, 15); }
  // The three grinders share one template and differ only in the part that carries the effect.
  // Attached effects last 10 seconds, a time set in the helper.
  void Grinder01Break() { CreateInHeirarchy(GrinderVFX, Grinder01); }
  void Grinder02Break() { CreateInHeirarchy(GrinderVFX, Grinder02); }
  void Grinder03Break() { CreateInHeirarchy(GrinderVFX, Grinder03); }
  void CraneArmBreak() { CreateInWorldSpace(CraneArmBreakVFX, CraneArm, 4); }
  void CraneTowerBreak() { CreateInWorldSpace(CraneTowerBreakVFX, CraneTower, 4); }
  // Both rock hits use the same template at different positions.
  void RockHitA() { CreateInHeirarchy(RockHitVFX, RockHit01); }
  void RockHitB() { CreateInHeirarchy(RockHitVFX, RockHit02); }

  static void describe(auto& type) {
    using Self = pce_kovant_sacredSite_01_controller;
    // Kept in step with the declarations above by hand: a new position or template must be added
    // here too.
    Fields<&Self::ChasmDust, &Self::Grinder01, &Self::Grinder02, &Self::Grinder03, &Self::CraneArm, &Self::CraneTower,
           &Self::RockHit01, &Self::RockHit02, &Self::ChasmDustVFX, &Self::GrinderVFX, &Self::CraneArmBreakVFX,
           &Self::CraneTowerBreakVFX, &Self::RockHitVFX>(type);
    // The names are plain strings, so renaming a method in C++ doesn't change the name it is
    // registered under.
    type.method("ChasmDustTrigger", &Self::ChasmDustTrigger);
    type.method("Grinder01Break", &Self::Grinder01Break);
    type.method("Grinder02Break", &Self::Grinder02Break);
    type.method("Grinder03Break", &Self::Grinder03Break);
    type.method("CraneArmBreak", &Self::CraneArmBreak);
    type.method("CraneTowerBreak", &Self::CraneTowerBreak);
    type.method("RockHitA", &Self::RockHitA);
    type.method("RockHitB", &Self::RockHitB);
  }

 private:
  static void CreateInWorldSpace(const Object& effect, const Object& at, float seconds);  // does not follow `at`
  static void CreateInHeirarchy(const Object& effect, const Object& at);  // the effect moves along with `at`
};
