#pragma once

#include <memory>
#include <vector>

#include "client/ui/view/PrefabPool.h"
#include "client/ui/view/ViewHierarchyNode.h"
#include "engine/scene/Component.h"

namespace ReactiveViewLayer {

class RenderPass;

// Stands on the object below which a tree of views is rendered, and owns that tree. Components that were marked dirty are
// rendered anew in the next frame, within a part of the frame's time.
class ViewRoot : public engine::Component {
 public:
  static constexpr float kMaxInstantiationTimePerFrame = 0.005f;  // seconds

  ViewRoot();
  ~ViewRoot() override;

  ViewContext::Parameters ContextParams;
  NodePtr RootNode;
  Ref<PrefabPool> prefabPool;
  bool IsInitialized = false;  // the first render has come to its end

  // One render at a time: while another one is going on, the newest that is asked for waits in place of all others, and
  // whoever asked hears when that is complete.
  void Render(const ElementPtr& element, const engine::Action<>& onComplete);
  bool IsInstantiating() const { return !passes_.empty() || !wholeTree_.expired(); }

  void SetDirty() { isDirty_ = true; }  // some of its components are

 protected:
  void OnCreate() override;
  void OnDestroy() override;

 private:
  void Update();  // in each frame, after touches
  void RenderAwaited();
  void Complete(const engine::Action<>& onComplete);
  void AdvancePasses();
  void RenderDirtyComponents(ViewHierarchyNode& node);

  std::weak_ptr<RenderPass> wholeTree_;             // a render of all, while it goes on
  PooledList<std::shared_ptr<RenderPass>> passes_;  // those of dirty components
  bool isDirty_ = false;
  ElementPtr awaited_;  // what is rendered next
  engine::Action<> onAwaited_;
};

}  // namespace ReactiveViewLayer
