#pragma once

#include <cstddef>
#include <string>
#include <vector>

#include "client/ui/view/ViewRoot.h"
#include "engine/scene/Routine.h"

namespace ReactiveViewLayer {

// One render of a whole tree, or of one component in it. The new description is first compared with what exists:
// similar nodes are updated immediately, missing ones are removed. Then new objects are created, which may take several
// frames.
//
// Exceptions from a component are logged and don't affect others: an existing component keeps what it shows, a new one
// is left out until it is described again. The first render of a tree throws them to its caller instead, which may
// do without the screen.
class RenderPass {
 public:
  // Renders `newNode` in place of `oldNode`, which may be null.
  RenderPass(ViewRoot& root, const NodePtr& newNode, NodePtr oldNode, const Ref<SceneObject>& parentObject);
  // Renders a component and the dirty ones below it again.
  RenderPass(ViewRoot& root, ViewHierarchyNode& component);

  ~RenderPass();

  enum class Outcome { Progress, WaitingForAssets, Done };
  Outcome Advance();

  // Unmounts a tree, children first, and returns its objects to the pool or destroys them. Destroyed objects leave
  // their parent immediately, unless the parent is destroyed, too (`isParentDestroyed`).
  static void UnmountAndDestroyNode(const NodePtr& node, PrefabPool* pool, bool isParentDestroyed = false);

 private:
  enum class CommandType { Create, Update };
  struct HierarchyCommand {
    CommandType type;
    NodePtr node;
  };

  void Measure(const std::string* phase);

  // ---- Comparing
  void Reconcile();
  bool ReconcilePart(const NodePtr& newNode, const NodePtr& oldNode);
  void RenderHierarchyNodes(const NodePtr& newNode, const NodePtr& oldNode);
  void ReconcileChildren(ViewHierarchyNode& newNode, ViewHierarchyNode* oldNode);
  void CreateComponent(ViewHierarchyNode& node);
  bool UpdateComponent(ViewHierarchyNode& newNode, ViewHierarchyNode& oldNode);
  bool MustUpdate(const ViewHierarchyNode& newNode, const ViewHierarchyNode& oldNode) const;
  bool HasLostObject(const ViewHierarchyNode& newNode, const ViewHierarchyNode& oldNode) const;
  void ReuseObject(ViewHierarchyNode& newNode, ViewHierarchyNode& oldNode);
  static void RenderComponent(ViewHierarchyNode& node);
  static int CountDirty(const ViewHierarchyNode& node);
  PrefabPool* Pool() const { return root_ ? root_->prefabPool.Get() : nullptr; }

  // ---- Creating objects
  void LoadPrefabsAsync();
  bool IsLoading() const;
  void MakeObject(ViewHierarchyNode& node, SceneObject& parent);
  SceneObject* InstantiatePrefab(const ViewHierarchyNode& node, SceneObject& parent);
  static SceneObject* BindGameObject(const ViewHierarchyNode& node, SceneObject& parent);
  static SceneObject* BorrowGameObject(const ViewHierarchyNode& node, SceneObject& parent);
  static void SetGameObjectProperties(ViewHierarchyNode& node);
  void SortChildObjects(const ViewHierarchyNode& node) const;
  static void SetReferenceIfNecessary(const ViewHierarchyNode& node, engine::Object* referenced);
  static void MarkFailed(ViewHierarchyNode& node);
  void CloseCommand();

  Ref<ViewRoot> root_;
  NodePtr newNode_, oldNode_;
  Ref<SceneObject> parentObject_;
  const bool isFirstRender_ = false;  // nothing is shown yet
  const bool isWholeTree_ = false;    // renders the whole tree, not just one component

  std::string parentName_;
  const std::string* measuredPhase_ = nullptr;  // the profiler's current phase
  PooledList<HierarchyCommand> commands_;
  std::size_t nextCommand_ = 0;
  PooledList<std::size_t> openCommands_;  // indices of the commands for the current node and the nodes above it
  int multiFrameCount_ = 0;  // how many commands in `openCommands_` may spread their work over several frames
  std::vector<engine::RoutineHandle> loads_;
};

}  // namespace ReactiveViewLayer
