#include "client/ui/view/ViewRoot.h"

#include <algorithm>
#include <chrono>

#include "client/core/runtime/Coroutines.h"
#include "client/ui/view/RenderPass.h"
#include "toolkit/input/Touch.h"

namespace ReactiveViewLayer {
namespace {

// What does not come to its end at once goes on frame by frame.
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
  if (RootNode) RenderPass::UnmountAndDestroyNode(std::exchange(RootNode, nullptr), prefabPool.Get());
}

void ViewRoot::Render(const ElementPtr& element, const engine::Action<>& onComplete) {
  if (IsInstantiating()) {
    engine::log::Warning("RenderHierarchy called on existing ViewRoot that is currently instantiating");
    postponed_ = [this, element, onComplete] { Render(element, onComplete); };  // kept by this root alone
    return;
  }
  const auto now = MakePooled<ViewHierarchyNode>(element);
  const NodePtr old = std::exchange(RootNode, now);
  const auto pass = MakePooled<RenderPass>(*this, now, old, &Owner());
  if (pass->Advance() == RenderPass::Outcome::Done) return Complete(onComplete);
  Hux::Coroutines::Run(Continue(pass, [root = Ref<ViewRoot>(this), onComplete] {
    if (root) root->Complete(onComplete);
  }));
}

void ViewRoot::Complete(const engine::Action<>& onComplete) {
  IsInitialized = true;
  if (onComplete) onComplete();
}

// ---- Dirty components

void ViewRoot::SetDirty(ViewComponent* component) {
  if (!component) return engine::log::Error("ViewRoot SetDirty component == null");
  const SceneObject* object = component->refGameObject.Get();
  if (!object) return engine::log::Error("ViewRoot SetDirty component.refGameObject == null");

  DirtyGroup group{.root = component, .nodes = {}};
  for (DirtyGroup& other : dirty_) {
    const SceneObject* root = other.root ? other.root->refGameObject.Get() : nullptr;
    if (!root) continue;
    if (object->IsBelow(*root)) {
      other.nodes.emplace_back(component);
      return;
    }
    if (!root->IsBelow(*object)) continue;
    group.nodes.push_back(other.root);
    group.nodes.insert(group.nodes.end(), other.nodes.begin(), other.nodes.end());
    other.root = nullptr;
  }
  std::erase_if(dirty_, [](const DirtyGroup& other) { return !other.root; });
  dirty_.push_back(std::move(group));
}

void ViewRoot::Update() {
  if (!Owner().IsActiveInHierarchy() || !IsInitialized) return;
  AdvancePasses();
  if (IsInstantiating()) return;
  if (postponed_) std::exchange(postponed_, nullptr)();
  if (dirty_.empty() || !RootNode) return;
  rendering_.clear();
  std::swap(rendering_, dirty_);
  RenderDirtyComponents(*RootNode);
}

void ViewRoot::AdvancePasses() {
  using Clock = std::chrono::steady_clock;
  const auto end = Clock::now() + std::chrono::duration<float>(kMaxInstantiationTimePerFrame);
  for (bool hasProgress = true; hasProgress && Clock::now() < end;) {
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

void ViewRoot::RenderDirtyComponents(ViewHierarchyNode& node) {
  if (const ViewComponent* component = node.BackingViewComponent.get()) {
    const auto group = std::ranges::find_if(rendering_, [&](const DirtyGroup& it) { return it.root == component; });
    if (group != rendering_.end()) passes_.push_back(MakePooled<RenderPass>(*this, node, std::move(group->nodes)));
  }
  for (const NodePtr& child : node.Children) RenderDirtyComponents(*child);
}

}  // namespace ReactiveViewLayer
