/*
 * Renders element trees into one root node, and renders single dirty components again later. A
 * request goes from Render through RenderPending into one pass for the whole tree; if that pass is
 * not done at once, a coroutine advances it frame by frame and then calls Complete. Update
 * advances the passes of dirty components and starts new ones. The two kinds exclude each other:
 * IsInstantiating covers both, and a request that arrives meanwhile waits in pendingElement_.
 */
#include "client/ui/view/ViewRoot.h"

#include <chrono>

#include "client/core/runtime/Coroutines.h"
#include "client/ui/view/RenderPass.h"
#include "engine/core/NotifyAll.h"
#include "toolkit/input/Touch.h"

namespace ReactiveViewLayer {
namespace {

// Continues an unfinished render frame by frame.
engine::Routine Continue(std::shared_ptr<RenderPass> pass, engine::Action<> onDone) {
  do {
    co_await engine::NextFrame();
  } while (pass->Advance() != RenderPass::Outcome::Done);
  onDone();
}

}  // namespace

ViewRoot::ViewRoot() = default;
ViewRoot::~ViewRoot() = default;

void ViewRoot::OnCreate() { toolkit::CustomInput() += {this, &ViewRoot::Update}; }

void ViewRoot::OnDestroy() {
  toolkit::CustomInput() -= {this, &ViewRoot::Update};
  pendingElement_ = nullptr;
  if (RootNode) {
    RenderPass::UnmountAndDestroyNode(std::exchange(RootNode, nullptr), prefabPool.Get(), /*isParentDestroyed=*/true);
  }
}

// ---- The whole tree

void ViewRoot::Render(const ElementPtr& element, const engine::Action<>& onComplete) {
  pendingElement_ = element;
  onPendingComplete_ += onComplete;
  if (!IsInstantiating()) return RenderPending();
  engine::log::Warning("RenderHierarchy called on existing ViewRoot that is currently instantiating");
}

void ViewRoot::RenderPending() {
  const auto newRoot = MakePooled<ViewHierarchyNode>(std::exchange(pendingElement_, nullptr));
  const engine::Action<> onComplete = std::exchange(onPendingComplete_, {});
  const auto pass = MakePooled<RenderPass>(*this, newRoot, RootNode, &Owner());
  // Set before Advance, so that a Render call from within the pass waits instead of starting a
  // second one. The pointer is weak: the coroutine owns a pass that takes several frames.
  treePass_ = pass;
  if (pass->Advance() == RenderPass::Outcome::Done) return Complete(onComplete);
  Hux::Coroutines::Run(Continue(pass, [root = Ref<ViewRoot>(this), onComplete] {
    if (root) root->Complete(onComplete);
  }));
}

void ViewRoot::Complete(const engine::Action<>& onComplete) {
  treePass_.reset();
  IsInitialized = true;
  engine::NotifyAll([this] { return "ViewRoot.onComplete of " + ObjectName(); }, onComplete);
  if (pendingElement_ && !IsInstantiating()) RenderPending();
}

// ---- Dirty components

void ViewRoot::Update() {
  if (!Owner().IsActiveInHierarchy() || !IsInitialized) return;
  AdvancePasses();
  // Picks up requests that waited for passes of dirty components, since those do not end in
  // Complete.
  if (pendingElement_ && !IsInstantiating()) RenderPending();
  if (!isDirty_ || IsInstantiating() || !RootNode) return;
  isDirty_ = false;
  RenderDirtyComponents(*RootNode);
}

void ViewRoot::AdvancePasses() {
  using Clock = std::chrono::steady_clock;
  // The limit of 5 ms is checked between sweeps over all passes, so a sweep that has begun is
  // finished even if it takes longer. A sweep in which no pass reports Progress ends the loop
  // early.
  const auto end = Clock::now() + std::chrono::duration<float>(kMaxInstantiationTimePerFrame);
  bool hasProgress = true;
  while (hasProgress && Clock::now() < end) {
    hasProgress = false;
    for (std::size_t i = 0; i < passes_.size();) {
      const RenderPass::Outcome outcome = passes_[i]->Advance();
      hasProgress |= outcome == RenderPass::Outcome::Progress;
      if (outcome == RenderPass::Outcome::Done) {
        passes_.erase(passes_.begin() + static_cast<std::ptrdiff_t>(i));
      } else {
        ++i;
      }
    }
  }
}

// Starts one pass for each dirty component, which also renders the dirty ones below it.
void ViewRoot::RenderDirtyComponents(ViewHierarchyNode& node) {
  const ViewComponent* component = node.BackingViewComponent.get();
  if (component && component->isDirty_ && node.BackingGameObject) {
    passes_.push_back(MakePooled<RenderPass>(*this, node));
  } else {
    for (const NodePtr& child : node.Children) RenderDirtyComponents(*child);
  }
}

}  // namespace ReactiveViewLayer
