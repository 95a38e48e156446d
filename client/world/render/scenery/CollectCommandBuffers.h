#pragma once

#include <vector>

#include "engine/render/Camera.h"
#include "engine/render/CommandList.h"
#include "engine/render/Renderer.h"

// Draws what stands still below it from a list that is made once, in place of its renderers.
class CollectCommandBuffers : public engine::Component {
 public:
  engine::CommandList::When WhenToExec = engine::CommandList::When::AfterOpaque;  // of the main camera's frame
  bool earlyExecute = false;  // by the camera on its own object, before all else that this one draws
  bool forceUpdate = false;   // the list is made anew in the next frame

  static void describe(auto& type) { Fields<&CollectCommandBuffers::earlyExecute>(type); }

 protected:
  void OnEnable() override { forceUpdate = true; }
  void OnUpdate() override;
  void OnDisable() override;

 private:
  engine::Camera* FindCamera() const;
  void UpdateCommandBuffer();

  engine::CommandList staticCommandBuffer;
  engine::CommandList::When recordedFor_ = WhenToExec;
  engine::Ref<engine::Camera> drawnBy_;
  std::vector<engine::Ref<engine::MeshRenderer>> replaced_;  // it has switched them off
};
