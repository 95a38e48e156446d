/*
 * Brings the scene objects below a parent in line with a new tree of view elements. Reconcile
 * compares new nodes with old ones, takes down what is no longer needed, and queues a command for
 * each node that is new or rendered again. Advance is called until it returns Done: the first call
 * compares and requests templates; once these are loaded, the objects are made, and each component
 * is notified when everything below it is complete. Components, objects and applied properties
 * move from the old node to the new one. The root may vanish while components run, so it is
 * checked again after that.
 */
#include "client/ui/view/RenderPass.h"

#include <algorithm>
#include <set>
#include <stdexcept>

#include "client/assets/Assets.h"
#include "client/core/runtime/LoadTimeProfiler.h"
#include "client/core/runtime/Util.h"
#include "engine/core/Json.h"
#include "engine/core/NeverDestroyed.h"
#include "engine/scene/Layers.h"
#include "engine/scene/World.h"
#include "toolkit/core/Panel.h"

namespace ReactiveViewLayer {

using Flags = ViewElementFlags;

// Returns false if the step throws; the exception is logged with the path of the node.
template <class Step>
static bool Try(const ViewHierarchyNode& node, const Step& step) {
  return engine::Guarded([&] { return node.FullPath(); }, step);
}

// Renders a whole tree below `parentObject`, which must not be null. `parentName_` is a copy,
// because the profiler needs the same name at the end of a phase, even if the object is gone or
// renamed by then.
RenderPass::RenderPass(ViewRoot& root, const NodePtr& newNode, NodePtr oldNode, const Ref<SceneObject>& parentObject)
    : root_(&root),
      newNode_(newNode),
      oldNode_(std::move(oldNode)),
      parentObject_(parentObject),
      isFirstRender_(!root.IsInitialized),
      isWholeTree_(true),
      parentName_(parentObject->Name()) {}

// Renders one component of an existing tree again. `component` must be the root node or one of its
// parent's children. The new node gets its links to the parent here, but is not among the parent's
// children until Reconcile puts it into the slot of the old node.
RenderPass::RenderPass(ViewRoot& root, ViewHierarchyNode& component) : root_(&root) {
  // Renders the same element again, so that the new node matches the old one.
  newNode_ = MakePooled<ViewHierarchyNode>(component.Element);
  newNode_->Parent = component.Parent;
  newNode_->ParentViewComponent = component.ParentViewComponent;
  const auto isOfComponent = [&](const NodePtr& node) { return node.get() == &component; };
  oldNode_ = component.Parent ? *std::ranges::find_if(component.Parent->Children, isOfComponent) : root.RootNode;
  if (component.BackingGameObject) parentObject_ = component.BackingGameObject->Parent();
  if (parentObject_) parentName_ = parentObject_->Name();
}

// Ends the profiler's current phase, and begins `phase` unless it is null. Several passes can be in the same phase
// below one object, or below objects of the same name; only the first one is measured.
void RenderPass::Measure(const std::string* phase) {
  static engine::NeverDestroyed<std::vector<const RenderPass*>> measuredPasses;
  // Needs the old phase, so it must run before `measuredPhase_` changes. A pass that wasn't
  // measured is not in the list and ends nothing.
  if (std::erase(*measuredPasses, this) > 0) LoadTimeProfiler::SegEnd(*measuredPhase_, parentName_);
  // Set even if the phase is not measured, because Advance reads from it how far the pass has
  // come.
  measuredPhase_ = phase;
  const auto isSame = [this](const RenderPass* other) {
    return other->measuredPhase_ == measuredPhase_ && other->parentName_ == parentName_;
  };
  if (!phase || std::ranges::any_of(*measuredPasses, isSame)) return;
  measuredPasses->push_back(this);
  LoadTimeProfiler::SegBegin(*phase, parentName_);
}

// Also takes the pass off the static list, which would otherwise keep a dangling pointer.
RenderPass::~RenderPass() { Measure(nullptr); }

RenderPass::Outcome RenderPass::Advance() {
  // Static, because phases are told apart by their address, both in later calls and between
  // passes.
  static const std::string reconciling = "ViewContext.RenderHierarchyNodes", loading = "ViewContext.LoadPrefabsAsync",
                           making = "ViewContext.DoCommands";
  // No phase yet means that this is the first call.
  if (!measuredPhase_) {
    Measure(&reconciling);
    Reconcile();
    Measure(&loading);
    LoadPrefabsAsync();
  }
  if (!root_) return Outcome::Done;  // the whole tree has gone
  if (IsLoading()) return Outcome::WaitingForAssets;
  if (measuredPhase_ == &loading) Measure(&making);
  // Commands are in depth-first order, so the open ones form the path down to the current node.
  // With the commands A, B (in A), C (in B) and D (in A), starting D first closes C and then B,
  // while A stays open until the end.
  while (root_ && nextCommand_ < commands_.size()) {  // a component may have destroyed the whole tree
    const HierarchyCommand& command = commands_[nextCommand_];
    ViewHierarchyNode& node = *command.node;
    while (!openCommands_.empty() && commands_[openCommands_.back()].node.get() != node.Parent) CloseCommand();
    // Opened before the parent object is looked up, so that CloseCommand runs for nodes without
    // one, too, and `multiFrameCount_` stays balanced.
    openCommands_.push_back(nextCommand_++);
    if (node.Element->HasFlags(Flags::AllowMultiFrameInstantiate)) ++multiFrameCount_;
    SceneObject* parent = (node.Parent ? node.Parent->BackingGameObject : parentObject_).Get();
    if (!parent) {
      // The node's own flag counts, not that of its parent. Elements below an optional binding
      // need the flag as well, or they log an error when the binding isn't found.
      if (!node.Element->HasFlags(Flags::BindingOptional)) {
        engine::log::Error("Failed to find parentGO for node: {}", node.FullPath());
      }
      continue;
    }
    // Update commands make nothing here. They are queued so that CloseCommand sorts the objects
    // and notifies the component.
    if (command.type == CommandType::Create) Try(node, [&] { MakeObject(node, *parent); });
    // While a node with AllowMultiFrameInstantiate is open, a call returns after the next command
    // whose parent object exists. For such a list with three childless rows and loaded templates,
    // four calls return Progress, and the fifth closes everything and returns Done.
    if (multiFrameCount_ > 0) return Outcome::Progress;
  }
  while (root_ && !openCommands_.empty()) CloseCommand();
  return Outcome::Done;
}

// Called when everything below the node of the last open command is complete. Sorts the objects of that node, and
// notifies its component.
void RenderPass::CloseCommand() {
  const HierarchyCommand& command = commands_[openCommands_.back()];
  openCommands_.pop_back();
  const ViewHierarchyNode& node = *command.node;
  if (node.Element->HasFlags(Flags::AllowMultiFrameInstantiate)) --multiFrameCount_;
  SortChildObjects(node);
  // A component whose object is missing or whose template failed isn't told that it was mounted or
  // updated.
  if (!node.BackingViewComponent || !node.BackingGameObject || node.FailedToLoadPrefab) return;
  ViewComponent& component = *node.BackingViewComponent;
  const bool isNew = command.type == CommandType::Create;
  // An update leaves the flag as it is, so it doesn't turn an unmounted component into a mounted
  // one.
  component.isMounted_ |= isNew;
  Try(node, [&] {
    if (isNew) {
      component.ComponentDidMount();
    } else {
      component.ComponentDidUpdate();
    }
  });
}

// ---- Comparing

void RenderPass::Reconcile() {
  const bool isShown = ReconcilePart(newNode_, oldNode_);
  // Rendering runs code of the components, which may have destroyed the whole tree.
  if (!root_) return;
  if (!newNode_->Parent) {
    root_->RootNode = isShown ? newNode_ : nullptr;
  } else {
    auto& siblings = newNode_->Parent->Children;
    // The new node takes over the slot of the old one, which keeps the order of the siblings. If
    // the part has failed, the slot is removed instead.
    const auto slot = std::ranges::find(siblings, oldNode_);
    *slot = newNode_;
    if (!isShown) siblings.erase(slot);
  }
  oldNode_.reset();
}

// Returns false if this part was removed because of an exception.
bool RenderPass::ReconcilePart(const NodePtr& newNode, const NodePtr& oldNode) {
  const auto reconcile = [&] { RenderHierarchyNodes(newNode, oldNode); };
  if (isFirstRender_) {
    // In the first render, an exception is not caught here but reaches the caller of Advance.
    reconcile();
    return true;
  }
  const auto commandCount = static_cast<std::ptrdiff_t>(commands_.size());
  if (Try(*newNode, reconcile)) return true;
  // Drops the commands that were queued inside the failed part, because their nodes are taken down
  // next. With 5 commands before and 8 now, the last 3 go.
  commands_.erase(commands_.begin() + commandCount, commands_.end());
  // Some components and objects may have moved to the new node already while others are still with
  // the old one, so both are taken down.
  UnmountAndDestroyNode(newNode, Pool());
  if (oldNode) UnmountAndDestroyNode(oldNode, Pool());
  return false;
}

void RenderPass::RenderHierarchyNodes(const NodePtr& newNode, const NodePtr& oldNode) {
  // AreSimilar must return false for a null old node, because HasLostObject dereferences it.
  const bool isSimilar = ViewHierarchyNode::AreSimilar(oldNode.get(), *newNode) && !HasLostObject(*newNode, *oldNode);
  // Must happen before the new component or object is registered: it removes the parent's
  // reference for this ID, and would remove the new one if it ran later.
  if (oldNode && !isSimilar) UnmountAndDestroyNode(oldNode, Pool());
  ViewHierarchyNode* keptNode = isSimilar ? oldNode.get() : nullptr;

  if (newNode->Element->ComponentType) {
    if (!keptNode) {
      CreateComponent(*newNode);
    } else if (!UpdateComponent(*newNode, *keptNode)) {
      // Without a command the component isn't notified, and the nodes below it, which were carried
      // over, aren't compared.
      return;
    }
  } else {
    if (keptNode) ReuseObject(*newNode, *keptNode);
    for (const ElementPtr& child : newNode->Element->Children) newNode->AddChild(MakePooled<ViewHierarchyNode>(child));
  }
  // Queued before the children, because Advance makes a child below the object of its parent,
  // which must exist by then.
  commands_.push_back({keptNode ? CommandType::Update : CommandType::Create, newNode});
  ReconcileChildren(*newNode, keptNode);
}

static std::string Describe(const ViewElement& element) {
  const std::string* component = element.ComponentType ? &element.ComponentType->Name() : nullptr;
  return engine::Json::Table({{"ID", element.ID},
                              {"Prefab", element.Prefab},
                              {"ComponentType", component ? engine::Json(*component) : nullptr},
                              {"Flags", element.Flags}})
      .ToText();
}

// Returns the error for two children of `parent` with the same ID. `oldNode` had this ID before; it may be null.
static std::string DescribeDuplicate(const ViewHierarchyNode& first, const ViewHierarchyNode& second,
                                     const ViewElement& parent, const ViewHierarchyNode* oldNode) {
  std::string text = "Found multiple sibling nodes with same ID, path=" + first.FullPath() +
                     " \notherPath=" + second.FullPath() + "\n debugInfo=";
  for (const ElementPtr& child : parent.Children) text += " Element: " + Describe(*child) + "\n";
  text += "\noldObjInfo: ";
  if (oldNode) text += "oldPath: " + oldNode->FullPath() + "\n OldElement: " + Describe(*oldNode->Element) + "\n";
  return text;
}

// Matches children by ID. Existing ones are reconciled first, in their old order.
void RenderPass::ReconcileChildren(ViewHierarchyNode& newNode, ViewHierarchyNode* oldNode) {
  struct OldAndNew {
    NodePtr oldChild, newChild;
  };
  // The old children a, b and the new children b, c, a give the pairs a, b, c. New objects are
  // thus made after the existing ones are handled, and SortChildObjects later brings them into the
  // order of `newNode.Children`.
  PooledList<OldAndNew> pairs;
  // The keys point into the IDs of the elements, so the nodes in `pairs` must stay alive as long
  // as the map is used.
  std::pmr::unordered_map<std::string_view, std::size_t> pairIndices(ViewMemory());
  const auto findOrAddPair = [&](const NodePtr& node) -> OldAndNew& {
    const auto [entry, isNew] = pairIndices.try_emplace(node->Element->ID, pairs.size());
    if (isNew) pairs.emplace_back();
    return pairs[entry->second];
  };
  if (oldNode) {
    for (const NodePtr& child : oldNode->Children) findOrAddPair(child).oldChild = child;
  }
  std::erase_if(newNode.Children, [&](const NodePtr& child) {
    OldAndNew& pair = findOrAddPair(child);
    // The first child with an ID wins. Later ones are dropped with an error, except in the first
    // render, which is given up.
    if (!pair.newChild) {
      pair.newChild = child;
      return false;
    }
    const std::string error = DescribeDuplicate(*pair.newChild, *child, *newNode.Element, pair.oldChild.get());
    if (isFirstRender_) throw std::runtime_error(error);
    engine::log::Error("{}", error);
    return true;
  });
  for (const auto& [oldChild, newChild] : pairs) {
    if (!newChild) {
      UnmountAndDestroyNode(oldChild, Pool());
    } else if (!ReconcilePart(newChild, oldChild)) {
      // The nodes of the failed part are already taken down, so it must leave the tree as well.
      std::erase(newNode.Children, newChild);
    }
  }
}

// Runs while comparing, when the component has no object yet. MakeObject sets `refGameObject`
// later, so the first Render can't rely on it.
void RenderPass::CreateComponent(ViewHierarchyNode& node) {
  const ViewElement& element = *node.Element;
  node.BackingViewComponent = element.ComponentType->Create(element);
  ViewComponent& component = *node.BackingViewComponent;
  SetReferenceIfNecessary(node, &component);
  component.root_ = root_;
  if (component.isDirty_) root_->SetDirty();  // its constructor has called SetState
  // Props, children and parameters must all be in place before RenderComponent, because Render
  // reads them.
  component.ReceiveProps(element.Props);
  component.children = element.Children;
  component.ReceiveParameters(root_->ContextParams);
  RenderComponent(node);
}

void RenderPass::RenderComponent(ViewHierarchyNode& node) {
  // Render may return null; the component then has no node below it.
  if (ElementPtr rendered = node.BackingViewComponent->Render()) {
    node.AddChild(MakePooled<ViewHierarchyNode>(std::move(rendered)));
  }
}

// Returns false if the component needs no update or fails; everything below it then stays as it is.
bool RenderPass::UpdateComponent(ViewHierarchyNode& newNode, ViewHierarchyNode& oldNode) {
  // Moved before any step that can throw, so that the component and its object belong to the new
  // node whether or not the update succeeds.
  newNode.BackingViewComponent = std::move(oldNode.BackingViewComponent);
  newNode.BackingGameObject = std::exchange(oldNode.BackingGameObject, nullptr);
  newNode.Applied = std::move(oldNode.Applied);
  newNode.FailedToLoadPrefab = oldNode.FailedToLoadPrefab;
  const ViewElement& element = *newNode.Element;
  ViewComponent& component = *newNode.BackingViewComponent;
  // Cleared first, so that a state change during the update can mark the component again.
  component.isDirty_ = false;

  bool isUpdated = false;
  Try(newNode, [&] {
    if (!MustUpdate(newNode, oldNode)) return;
    // Called while the component still has its old props, so that it can compare them with the new
    // ones.
    component.NotifyWillUpdate(element.Props.get());
    component.ReceiveProps(element.Props);
    component.ApplyPendingState();
    component.children = element.Children;
    SetGameObjectProperties(newNode);
    RenderComponent(newNode);
    isUpdated = true;
  });
  if (isUpdated) return true;
  // Reached if no update is needed or if a step has thrown. The old children move over with their
  // components and objects, and the old list is cleared because it holds only moved-from pointers
  // then.
  component.DropPendingState();
  for (NodePtr& child : oldNode.Children) newNode.AddChild(std::move(child));
  oldNode.Children.clear();
  return false;
}

// When a single component is rendered again, the dirty ones below it must be reached, even if the component itself
// needs no update.
bool RenderPass::MustUpdate(const ViewHierarchyNode& newNode, const ViewHierarchyNode& oldNode) const {
  if (newNode.BackingViewComponent->ShouldUpdateTo(newNode.Element->Props.get())) return true;
  // The component itself isn't counted, because UpdateComponent has moved it out of `oldNode` and
  // cleared its flag. A render of the whole tree accepts the component's answer as it is.
  const int dirtyBelow = isWholeTree_ ? 0 : CountDirty(oldNode);
  if (dirtyBelow == 0) return false;
  engine::log::Warning("Ignoring shouldUpdate=false for: {} dirtySetCount={}", newNode.Element->ID, dirtyBelow);
  return true;
}

int RenderPass::CountDirty(const ViewHierarchyNode& node) {
  int count = node.BackingViewComponent && node.BackingViewComponent->isDirty_;
  for (const NodePtr& child : node.Children) count += CountDirty(*child);
  return count;
}

// Returns whether the object that an element is bound to is gone. It may have been destroyed together with another
// element's object, and a new object may have the same name now.
bool RenderPass::HasLostObject(const ViewHierarchyNode& newNode, const ViewHierarchyNode& oldNode) const {
  if (!newNode.Element->HasFlags(Flags::Binding)) return false;
  const SceneObject* parent = (newNode.Parent ? newNode.Parent->BackingGameObject : parentObject_).Get();
  // An object that still exists but has left the parent counts as lost, too. Without a parent
  // object, only the existence of the bound object is checked.
  return !oldNode.BackingGameObject || (parent && !oldNode.BackingGameObject->IsBelow(*parent));
}

void RenderPass::ReuseObject(ViewHierarchyNode& newNode, ViewHierarchyNode& oldNode) {
  // The command for this node is an update, so a template that has failed is not loaded again
  // while the element stays similar. The mark is passed on to the new node.
  if (!newNode.Element->Prefab.empty() && oldNode.FailedToLoadPrefab) return MarkFailed(newNode);
  newNode.BackingGameObject = std::exchange(oldNode.BackingGameObject, nullptr);
  newNode.Applied = std::move(oldNode.Applied);
  SetReferenceIfNecessary(newNode, newNode.BackingGameObject.Get());
  SetGameObjectProperties(newNode);
}

// Takes down a node after everything below it, so that components are unmounted while the objects
// above them still exist. If `pool` is null, pooled copies are destroyed like other objects.
void RenderPass::UnmountAndDestroyNode(const NodePtr& node, PrefabPool* pool, bool isParentDestroyed) {
  const ViewElement& element = *node->Element;
  const bool isOwn = !element.HasFlags(Flags::BorrowComponentGameObject) && !element.HasFlags(Flags::Binding);
  const bool isPooled = element.HasFlags(Flags::UsePooledPrefab) && pool;
  // A pooled copy lives on, so the objects below it must be removed one by one. Below a bound or
  // borrowed object it depends on what happens to the object above. If a window with a group and a
  // label is removed, only the window is deactivated first; the other two go with it.
  const bool destroysChildren = node->BackingGameObject && (isOwn ? !isPooled : isParentDestroyed);
  for (const NodePtr& child : node->Children) UnmountAndDestroyNode(child, pool, destroysChildren);
  Ref<SceneObject> object = std::exchange(node->BackingGameObject, nullptr);
  ViewComponent* component = node->BackingViewComponent.get();
  // If a template has failed, only a component that was mounted before is told about the end.
  if (component && object && (component->isMounted_ || !node->FailedToLoadPrefab)) {
    Try(*node, [&] { component->ComponentWillUnmount(); });
    component->StopListening();
  }
  const bool isGone = component || !element.HasFlags(Flags::Binding);  // a bound object stays
  if (ViewComponent* parent = node->ParentViewComponent.Get(); parent && isGone) {
    parent->refs.Remove(element.ID);
    parent->ReceiveChild(element.ID, nullptr);
  }
  if (!object) return;
  // Bound and borrowed objects stay in the scene, so the click handler must be removed before the
  // return below.
  if (node->Applied) node->Applied->RemoveOnClick(*object);
  if (!isOwn) return;
  if (isPooled) {
    pool->Release(object);
  } else if (isParentDestroyed) {
    engine::Destroy(object);
  } else {
    object->SetActive(false);  // objects removed from a hidden window must not become active outside of it
    Hux::Util::Destroy(object);
  }
}

// ---- Creating objects

void RenderPass::LoadPrefabsAsync() {
  // The flag on the root node turns off loading in advance for the whole tree. InstantiatePrefab
  // then loads each template when it needs it.
  if (!root_ || !root_->RootNode || root_->RootNode->Element->HasFlags(Flags::LoadPrefabSync)) return;
  std::set<std::string_view> requestedPrefabs;
  for (const HierarchyCommand& command : commands_) {
    const ViewElement& element = *command.node->Element;
    if (command.type != CommandType::Create || element.Prefab.empty() || element.HasFlags(Flags::LoadPrefabSync))
      continue;
    // A template that several commands need is requested only once in a pass.
    if (Hux::Assets::IsLoaded(element.Prefab) || !requestedPrefabs.insert(element.Prefab).second) continue;
    loads_.push_back(Hux::Assets::LoadAsync<SceneObject>(element.Prefab, nullptr));
  }
}

// Tells only whether to wait. The templates are not taken from `loads_`; InstantiatePrefab asks
// for them by path.
bool RenderPass::IsLoading() const {
  return std::ranges::any_of(loads_, [](const auto& load) { return load.IsRunning(); });
}

// Puts a new object on the layer of its parent, so that it is shown and hidden with its window; models stay on the
// layer of their own camera. Templates count panel depths from 0, so the depth of the surrounding panel is added.
static void AdoptLayerAndDepth(const SceneObject& parent, SceneObject& instance) {
  static const int modelLayer = engine::layers::Find("GUI3D");
  if (parent.Layer() != engine::layers::kDefault) {
    Hux::Util::RecursiveOp(&instance, [&](SceneObject& object) {
      if (object.Layer() != modelLayer) object.SetLayer(parent.Layer());
      return true;
    });
  }
  const auto panels = Hux::Util::FindAllComponents<toolkit::Panel>(&instance);
  const auto* parentPanel = panels.empty() ? nullptr : parent.GetInParents<toolkit::Panel>();
  if (!parentPanel) return;
  // Adds to the depth, so this must run only once for a new object. Below a panel of depth 10,
  // template panels with the depths 0 and 1 get 10 and 11.
  for (toolkit::Panel* panel : panels) panel->depth += parentPanel->depth;
}

// Moves the object before the sibling that is now at index `index`, and returns its new index.
static int MoveTo(SceneObject& object, int index) {
  const int oldIndex = object.SiblingIndex();
  // Taking the object out shifts the later siblings down by one. Moving from 1 to before 3 gives
  // index 2, and moving from 3 to before 1 gives index 1.
  const int newIndex = oldIndex < index ? index - 1 : index;
  if (newIndex != oldIndex) object.SetSiblingIndex(newIndex);
  return newIndex;
}

// Visits the child objects that belong to a view, in the order of their elements, and tells `visit` which ones are
// bound: those must keep their position. Groups that borrow the parent's object are replaced by their contents.
template <class Visit>
static void VisitChildObjects(const SceneObject& parent, const ViewHierarchyNode& node, const Visit& visit) {
  for (const NodePtr& child : node.Children) {
    SceneObject* object = child->BackingGameObject.Get();
    if (object == &parent) {
      VisitChildObjects(parent, *child, visit);
    } else if (object && object->Parent() == &parent) {
      // Only direct children of the parent take part. A bound object may lie deeper, where its
      // index says nothing about this order.
      visit(*object, child->Element->HasFlags(Flags::Binding));
    }
  }
}

// Keeps the rows of a list in the order of their elements and next to each other, because other views may have rows in
// the same object. Their exact position between two bound objects doesn't matter.
void RenderPass::SortChildObjects(const ViewHierarchyNode& node) const {
  const SceneObject* parent = node.Children.empty() ? nullptr : node.BackingGameObject.Get();
  // Nodes that borrow an object share it with a node above. `top` is the highest of them, and its
  // contents are sorted together. If this pass renders only a part below `top`, the first node of
  // the pass has to start the sorting.
  const ViewHierarchyNode* top = &node;
  while (parent && top->Parent && top->Parent->BackingGameObject == parent) top = top->Parent;
  if (!parent || (&node != top && &node != newNode_.get())) return;  // will be sorted together with the top node
  const auto siblings = parent->Children();
  auto sibling = siblings.begin();
  // Checks in one walk whether anything has to move. With the rows a, b and the objects a, x, b,
  // the walk finds a, then meets x where b must follow directly, and reports a wrong order.
  bool isInOrder = true, followsRow = false;
  VisitChildObjects(*parent, *top, [&](const SceneObject& object, bool isBound) {
    if (!isInOrder) return;
    const bool mustBeNext = followsRow && !isBound;
    followsRow = !isBound;
    while (!mustBeNext && sibling != siblings.end() && sibling->get() != &object) ++sibling;
    isInOrder = sibling != siblings.end() && sibling->get() == &object;
    if (isInOrder) ++sibling;
  });
  if (isInOrder) return;

  struct ChildObject {
    SceneObject* object;
    bool isBound;
  };
  std::vector<ChildObject> objects;
  VisitChildObjects(*parent, *top, [&](SceneObject& object, bool isBound) { objects.push_back({&object, isBound}); });
  for (auto row = objects.begin(); row != objects.end();) {
    if (row->isBound) {
      ++row;
      continue;
    }
    const auto end = std::find_if(row, objects.end(), [](const ChildObject& each) { return each.isBound; });
    // A run of rows starts at the smallest index that one of them has now. In the example above, a
    // stays at 0 and b moves from 2 to 1, which gives a, b, x.
    int index = static_cast<int>(siblings.size());
    for (auto each = row; each != end; ++each) index = std::min(index, each->object->SiblingIndex());
    // Keeps the run behind the bound object before it and in front of the one after it. If these
    // two are in the opposite order in the scene, the second limit wins.
    if (row != objects.begin()) index = std::max(index, std::prev(row)->object->SiblingIndex() + 1);
    if (end != objects.end()) index = std::min(index, end->object->SiblingIndex());
    for (; row != end; ++row) index = MoveTo(*row->object, index) + 1;
  }
}

void RenderPass::MakeObject(ViewHierarchyNode& node, SceneObject& parent) {
  const ViewElement& element = *node.Element;
  if (element.HasFlags(Flags::BorrowComponentGameObject)) {
    // Returns before any properties are applied, because they would change the object of the node
    // above.
    node.BackingGameObject = BorrowGameObject(node, parent);
    return;
  }
  SceneObject* instance = nullptr;
  if (element.HasFlags(Flags::Binding)) {
    instance = BindGameObject(node, parent);
    // A missing bound object is not a failed template, so the node isn't marked.
    if (!instance) return;
  } else {
    instance = element.Prefab.empty() ? SceneObject::Create(element.ID, &parent) : InstantiatePrefab(node, parent);
    if (!instance) return MarkFailed(node);
    // Must come before the properties, so that a SetLayer among them overrides the layer of the
    // parent.
    AdoptLayerAndDepth(parent, *instance);
  }
  node.BackingGameObject = instance;
  if (node.BackingViewComponent) {
    // CreateComponent has already passed the component to its parent. A plain element is passed on
    // here, because its object didn't exist earlier.
    node.BackingViewComponent->refGameObject = instance;
  } else {
    SetReferenceIfNecessary(node, instance);
  }
  SetGameObjectProperties(node);
}

SceneObject* RenderPass::InstantiatePrefab(const ViewHierarchyNode& node, SceneObject& parent) {
  const ViewElement& element = *node.Element;
  const bool isPooled = element.HasFlags(Flags::UsePooledPrefab);
  SceneObject* instance = nullptr;
  if (isPooled) {
    instance = root_->prefabPool->Acquire(element.Prefab, Vector3(0), &parent, element.HasFlags(Flags::UI));
  } else if (const SceneObject* source = Hux::Assets::Load<SceneObject>(element.Prefab)) {
    instance = source->Instantiate(&parent);
  }
  if (!instance) {
    engine::log::Error("Couldn't load prefab: {} for node: {}", element.Prefab, node.FullPath());
    return nullptr;
  }
  instance->SetName(element.ID);
  // Replaces the position and rotation of the template. Those of the element are applied
  // afterwards by MakeObject.
  instance->SetLocalPosition(Vector3(0));
  instance->SetLocalRotation(engine::kNoRotation);
  // The pool doesn't reset the scale of a reused copy, which would otherwise keep the scale from
  // its last use.
  if (isPooled) instance->SetLocalScale(Vector3(1));
  auto* widget = instance->Get<toolkit::Widget>();
  // Anchoring needs a widget on both sides; without one on the parent, the template keeps its own
  // size.
  if (widget && element.HasFlags(Flags::ResizeAndAnchor) && parent.Get<toolkit::Widget>()) {
    widget->AnchorTo(&parent);
    widget->UpdateAnchors();
  }
  return instance;
}

SceneObject* RenderPass::BindGameObject(const ViewHierarchyNode& node, SceneObject& parent) {
  SceneObject* found = Hux::Util::GetObjectExactMatch(&parent, node.Element->ID);
  if (!found && !node.Element->HasFlags(Flags::BindingOptional)) {
    engine::log::Error("Failed to find element to bind ID: {} under gameObject: {}, full path= {}", node.Element->ID,
                       parent.Name(), node.FullPath());
  }
  return found;
}

SceneObject* RenderPass::BorrowGameObject(const ViewHierarchyNode& node, SceneObject& parent) {
  const char* error = nullptr;
  if (!node.ParentViewComponent) {
    error = "Trying to borrow a component's gameobject, but this node is not root level in the component";
  } else if (node.Element->HasFlags(Flags::RequiresReference)) {
    error = "Can't get a direct reference to a gameobject borrowed from a viewcomponent";
  } else if (node.Element->HasFlags(Flags::UsePooledPrefab)) {
    error = "Can't borrow a pooled prefab";
  }
  // After an error the node has no object, so Advance finds no parent object for its children and
  // skips them.
  if (error) engine::log::Error("{}", error);
  return error ? nullptr : &parent;
}

void RenderPass::SetGameObjectProperties(ViewHierarchyNode& node) {
  if (SceneObject* object = node.BackingGameObject.Get()) {
    // Apply leaves alone whatever isn't set, so an old click handler would survive if the new
    // properties have none. Must run before `Applied` is replaced, because the old properties are
    // needed to remove it.
    if (node.Applied) node.Applied->RemoveOnClick(*object);
    node.Applied = {node.Element->Props, node.Element->Placement};
    node.Applied->Apply(*object);
  } else if (!node.Element->HasFlags(Flags::BindingOptional)) {
    engine::log::Error("Couldn't apply GameObjectProperties to ViewElement={}", node.FullPath());
  }
}

void RenderPass::SetReferenceIfNecessary(const ViewHierarchyNode& node, engine::Object* referenced) {
  ViewComponent* parent = node.ParentViewComponent.Get();
  if (!parent) return;
  const ViewElement& element = *node.Element;
  // The parent component is told about the element in any case, while `refs` holds only elements
  // with the flag.
  parent->ReceiveChild(element.ID, referenced);
  if (element.HasFlags(Flags::RequiresReference)) parent->refs.Set(element.ID, referenced);
}

// Marks the node and, for a plain element, also the component that rendered it, so that
// CloseCommand doesn't report that component as mounted or updated. A component that can't get its
// own object marks only itself.
void RenderPass::MarkFailed(ViewHierarchyNode& node) {
  node.FailedToLoadPrefab = true;
  const ViewComponent* parent = node.ParentViewComponent.Get();
  if (node.BackingViewComponent || !parent) return;
  ViewHierarchyNode* ancestor = node.Parent;  // find the component that asked for the template
  while (ancestor && ancestor->BackingViewComponent.get() != parent) ancestor = ancestor->Parent;
  if (ancestor) ancestor->FailedToLoadPrefab = true;
}

}  // namespace ReactiveViewLayer
