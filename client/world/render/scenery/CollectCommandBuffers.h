#pragma once

#include <string>
#include <vector>

#include "engine/render/Camera.h"
#include "engine/render/CommandList.h"
#include "engine/render/Renderer.h"

// Draws the static objects below its object from a command list that is recorded once, instead of through their
// renderers.
class CollectCommandBuffers : public engine::Component {
 public:
  engine::CommandList::When WhenToExec = engine::CommandList::When::AfterOpaque;  // when the main camera draws the list
  bool earlyExecute = false;  // the camera on the same object draws the list, before everything else
  bool forceUpdate = false;   // records the list again in the next frame

  static void describe(auto& type) { Fields<&CollectCommandBuffers::earlyExecute>(type); }

 protected:
  void OnEnable() override;
  void OnUpdate() override;
  void OnDisable() override;

 private:
  engine::Camera* FindCamera() const;
  void UpdateCommandBuffer();
  void Restore();                                    // shows the objects through their renderers again
  static engine::Routine Test(std::string message);  // logs a few lines over 11 seconds

  engine::CommandList staticCommandBuffer;
  engine::CommandList::When recordedFor_ = WhenToExec;
  engine::Ref<engine::Camera> drawnBy_;
  std::vector<engine::Ref<engine::MeshRenderer>> replaced_;  // disabled while the list replaces them
};
