#pragma once

#include <memory>
#include <set>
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

  // The component is rendered anew, with everything below it.
  void SetDirty(ViewComponent* component);
  bool IsInstantiating() const { return !passes_.empty(); }

  void Render(const ElementPtr& element, const engine::Action<>& onComplete);

 protected:
  void OnCreate() override;
  void OnDestroy() override;

 private:
  // A component with others below it that are dirty too. No group's root stands below that of another one.
  struct DirtyGroup {
    Ref<ViewComponent> root;
    PooledList<Ref<ViewComponent>> nodes;
  };

  void Update();  // in each frame, after touches
  void Complete(const engine::Action<>& onComplete);
  void AdvancePasses();
  void RenderDirtyComponents(ViewHierarchyNode& node);

  PooledList<DirtyGroup> dirty_;
  PooledList<DirtyGroup> rendering_;
  PooledList<std::shared_ptr<RenderPass>> passes_;
  engine::Action<> postponed_;  // a render that was asked for meanwhile
};

}  // namespace ReactiveViewLayer
