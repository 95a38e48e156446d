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
  // Renders `now` in place of `old`, which may be null.
  RenderPass(ViewRoot& root, const NodePtr& now, NodePtr old, const Ref<SceneObject>& parentObject);
  // Renders a component and the dirty ones below it again.
  RenderPass(ViewRoot& root, ViewHierarchyNode& component);

  ~RenderPass();

  enum class Outcome { Progress, WaitingForAssets, Done };
  Outcome Advance();

  // Unmounts a tree, children first, and returns its objects to the pool or destroys them. Destroyed objects leave
  // their parent immediately, unless `goesWithParent` says that it is destroyed, too.
  static void UnmountAndDestroyNode(const NodePtr& node, PrefabPool* pool, bool goesWithParent = false);

 private:
  enum class CommandType { Create, Update };
  struct HierarchyCommand {
    CommandType type;
    NodePtr node;
  };

  void Measure(const std::string* phase);

  // ---- Comparing
  void Reconcile();
  bool ReconcilePart(const NodePtr& now, const NodePtr& old);
  void RenderHierarchyNodes(const NodePtr& now, const NodePtr& old);
  void ReconcileChildren(ViewHierarchyNode& now, ViewHierarchyNode* old);
  void CreateComponent(ViewHierarchyNode& node);
  bool UpdateComponent(ViewHierarchyNode& now, ViewHierarchyNode& old);
  bool MustUpdate(const ViewHierarchyNode& now, const ViewHierarchyNode& old) const;
  bool HasLostObject(const ViewHierarchyNode& now, const ViewHierarchyNode& old) const;
  void ReuseObject(ViewHierarchyNode& now, ViewHierarchyNode& old);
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
  void PutInOrder(const ViewHierarchyNode& node) const;
  static void SetReferenceIfNecessary(const ViewHierarchyNode& node, engine::Object* referenced);
  static void MarkFailed(ViewHierarchyNode& node);
  void CloseCommand();

  Ref<ViewRoot> root_;
  NodePtr now_, old_;
  Ref<SceneObject> parentObject_;
  const bool isFirst_ = false;  // nothing is shown yet
  const bool isWhole_ = false;  // renders the whole tree, not just one component

  std::string parentName_;
  const std::string* measured_ = nullptr;  // the profiler's current phase
  PooledList<HierarchyCommand> commands_;
  std::size_t next_ = 0;
  PooledList<std::size_t> open_;  // the command being carried out, and those of the nodes above it
  int pacing_ = 0;                // how many commands in `open_` may spread their work over several frames
  std::vector<engine::RoutineHandle> loads_;
};

}  // namespace ReactiveViewLayer
