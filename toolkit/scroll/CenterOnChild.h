#pragma once

#include <vector>

#include "toolkit/scroll/ScrollView.h"

namespace toolkit {

// Makes the scroll view on or above its object always stop with one of the object's children in the center. Chooses the
// nearest child when it is enabled, and the child nearest to the destination after a drag or fling.
class CenterOnChild : public Component, public LongContent {
 public:
  float springStrength = 8;
  Action<SceneObject*> onCenter;  // called when another child starts to move to the center
  Action<> onFinished;            // called when the child has reached the center

  void Recenter();
  void CenterOn(SceneObject* target);  // works for any object, not only for the children
  SceneObject* CenteredObject() const { return centered_.Get(); }

  // Extends the content, so that the first and the last child can be centered, too.
  void Extend(Vector4& sides) const override;

  void Remember(engine::InitialState& initialState) override;

  static void describe(auto& type) { Fields<&CenterOnChild::springStrength>(type); }

 protected:
  void OnEnable() override;
  void OnStart() override;
  void OnDisable() override;
  void FollowScrollView();
  virtual std::vector<SceneObject*> GetCenterOnItems() const;  // the active children, which can be centered

 private:
  void OnArrival();

  Ref<ScrollView> scrollView_;
  Ref<SceneObject> centered_;
};

}  // namespace toolkit
