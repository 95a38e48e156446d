#pragma once

#include <memory>

#include "client/ui/view/PrefabPool.h"
#include "client/ui/view/ViewHierarchyNode.h"
#include "engine/scene/Component.h"

namespace ReactiveViewLayer {

class RenderPass;

// Owns the tree of views that is rendered below its object. Dirty components are rendered again in the next frame, with
// a time limit per frame.
class ViewRoot : public engine::Component {
 public:
  static constexpr float kMaxInstantiationTimePerFrame = 0.005f;  // seconds

  ViewRoot();
  ~ViewRoot() override;

  ViewContext::Parameters ContextParams;
  NodePtr RootNode;
  Ref<PrefabPool> prefabPool;
  bool IsInitialized = false;  // the first render is complete

  // Runs one render at a time. Of the requests that arrive during a render, only the last one is rendered; the
  // callbacks of all are called when it is complete.
  void Render(const ElementPtr& element, const engine::Action<>& onComplete);
  bool IsInstantiating() const { return !passes_.empty() || !treePass_.expired(); }

  void SetDirty() { isDirty_ = true; }  // call this if one of its components is dirty

 protected:
  void OnCreate() override;
  void OnDestroy() override;

 private:
  void Update();  // called in each frame, after touches
  void RenderPending();
  void Complete(const engine::Action<>& onComplete);
  void AdvancePasses();
  void RenderDirtyComponents(ViewHierarchyNode& node);

  std::weak_ptr<RenderPass> treePass_;              // the running render of the whole tree, if any
  PooledList<std::shared_ptr<RenderPass>> passes_;  // running renders of dirty components
  bool isDirty_ = false;
  ElementPtr pendingElement_;  // next element to render, or null
  engine::Action<> onPendingComplete_;
};

}  // namespace ReactiveViewLayer
