#pragma once

#include <vector>

#include "toolkit/scroll/ScrollView.h"

namespace toolkit {

// Has the scroll view on or above its object come to rest with one of the children in the middle: the nearest one when
// it is switched on, and the one that a drag or fling leads to.
class CenterOnChild : public Component, public LongContent {
 public:
  float springStrength = 8;
  Action<SceneObject*> onCenter;  // another one is going to the middle
  Action<> onFinished;            // it is there

  void Recenter();
  void CenterOn(SceneObject* target);  // any object
  SceneObject* CenteredObject() const { return centered_.Get(); }

  // The first and the last one can come to the middle too.
  void Extend(Vector4& sides) const override;

  void Remember(engine::MadeState& made) override;

  static void describe(auto& type) { Fields<&CenterOnChild::springStrength>(type); }

 protected:
  void OnEnable() override;
  void OnStart() override;
  void OnDisable() override;
  void FollowScrollView();
  virtual std::vector<SceneObject*> GetCenterOnItems() const;  // those that can be in the middle: the active children

 private:
  void OnArrival();

  Ref<ScrollView> scrollView_;
  Ref<SceneObject> centered_;
};

}  // namespace toolkit
