#pragma once

#include "client/core/runtime/Coroutines.h"
#include "client/ui/view/ViewComponent.h"

// Covers the ground while a building is being placed. It shows the cells, and where nothing can be built.
class GroundGridView : public ReactiveViewLayer::View<> {
 public:
  ReactiveViewLayer::ElementPtr Render() override { return GetComponentRoot(); }  // its object comes from a template
  void ComponentDidMount() override;
  void ComponentWillUnmount() override { Hux::Coroutines::Stop(updateColorCor); }

 private:
  static engine::Routine UpdateColorTint(engine::Ref<engine::SceneObject> grid);

  Hux::Coroutines::RoutineHandle updateColorCor;
};
