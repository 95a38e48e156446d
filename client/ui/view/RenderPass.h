#pragma once

#include <optional>
#include <vector>

#include "client/ui/view/ViewRoot.h"
#include "engine/assets/Resources.h"

namespace ReactiveViewLayer {

// One render: of a whole tree, or of one component in it. The new description is first compared with what is there: what
// is similar is updated at once, what is missing goes. What is new is then made step by step, which may take frames.
class RenderPass {
 public:
  // The element takes the place of `old`, which may be null.
  RenderPass(ViewRoot& root, const NodePtr& now, NodePtr old, const Ref<SceneObject>& parentObject);
  // Renders a component again, and those in `dirty` below it.
  RenderPass(ViewRoot& root, ViewHierarchyNode& component, PooledList<Ref<ViewComponent>> dirty);

  ~RenderPass();

  enum class Outcome { Progress, WaitingForAssets, Done };
  Outcome Advance();

  // Ends a tree, children first. Objects go back to the pool that they came from, or are destroyed.
  static void UnmountAndDestroyNode(const NodePtr& node, PrefabPool* pool);

 private:
  enum class CommandType { Create, Update };
  struct HierarchyCommand {
    CommandType type;
    NodePtr node;
    Ref<ViewComponent> parentComponent;
  };

  void Measure(const std::string* phase);

  // ---- Comparing
  void Reconcile();
  void RenderHierarchyNodes(const NodePtr& now, const NodePtr& old, ViewComponent* parentComponent);
  void ReconcileChildren(ViewHierarchyNode& now, ViewHierarchyNode* old, ViewComponent* parentComponent);
  void CreateComponent(ViewHierarchyNode& node, ViewComponent* parentComponent);
  bool UpdateComponent(ViewHierarchyNode& now, ViewHierarchyNode& old, ViewComponent* parentComponent);
  void ReuseObject(ViewHierarchyNode& now, const ViewHierarchyNode& old, ViewComponent* parentComponent);
  static void RenderComponent(ViewHierarchyNode& node);
  bool TakeFromDirty(const ViewComponent& component);
  void PutInPlace();

  // ---- Making
  void LoadPrefabsAsync();
  bool IsLoading() const;
  void MakeObject(ViewHierarchyNode& node, ViewComponent* parentComponent, SceneObject* parent);
  SceneObject* InstantiatePrefab(const ViewHierarchyNode& node, SceneObject& parent);
  static SceneObject* BindGameObject(const ViewHierarchyNode& node, SceneObject* parent);
  static SceneObject* BorrowGameObject(const ViewHierarchyNode& node, const ViewComponent* parentComponent,
                                       SceneObject* parent);
  static void SetGameObjectProperties(const ViewHierarchyNode& node);
  static void SetReferenceIfNecessary(ViewComponent* parentComponent, const ViewElement& element,
                                      engine::Object* referenced);
  static void MarkFailed(ViewHierarchyNode& node, const ViewComponent* parentComponent);
  void CloseCommand();

  Ref<ViewRoot> root_;
  NodePtr now_, old_;
  Ref<SceneObject> parentObject_;
  Ref<ViewComponent> parentComponent_;
  std::optional<PooledList<Ref<ViewComponent>>> dirty_;  // of a component's render

  std::string parentName_;
  const std::string* measured_ = nullptr;  // the phase that it is in
  PooledList<HierarchyCommand> commands_;
  std::size_t next_ = 0;
  PooledList<std::size_t> open_;  // the command being carried out, and those of the nodes above it
  int pacing_ = 0;                // how many of these allow the work to be spread over frames
  std::vector<std::shared_ptr<engine::Loading<SceneObject>>> loads_;
};

}  // namespace ReactiveViewLayer
