#pragma once

#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/fx/rewards/UISparks.h"
#include "engine/render/ParticleSystem.h"

// Sparks over a part of a screen, such as a count that has grown or a good that was collected.
class VFXUI_SparkleBlast : public UISparks {
 public:
  // Plays once in the center of `parent`, then removes itself. `path`: UI/SharedComponents/VFXUI_SparkleBlast, or one
  // of its variants, which end in 2, 3 or 4. Throws if there is no template at `path`.
  static engine::SceneObject* Play(engine::SceneObject& parent, std::string_view path, float lifeSeconds = 6);

  engine::Ref<engine::SceneObject> Target;  // the part that flashes while the particles fly
  std::vector<engine::Ref<engine::ParticleSystem>> CollectionBursts;
  engine::Curve CollectionCurve;
  float CollectionBurstScale = 1, CollectionBurstDuration = 0.5f;
  bool DestroyAfterCollect = false;  // false: it can be played again

  void AnimateCollect();
  Hux::Action<VFXUI_SparkleBlast*> OnCollectAnimationComplete;

  static void describe(auto& type) {
    UISparks::describe(type);
    Fields<&VFXUI_SparkleBlast::Target, &VFXUI_SparkleBlast::CollectionBursts, &VFXUI_SparkleBlast::CollectionCurve,
           &VFXUI_SparkleBlast::CollectionBurstScale, &VFXUI_SparkleBlast::CollectionBurstDuration,
           &VFXUI_SparkleBlast::DestroyAfterCollect>(type);
  }

 protected:
  void OnCreate() override;

 private:
  engine::Routine Collect();
  void RotateTarget();

  engine::RoutineHandle collecting_;
};
