/*
 * Builds the elements that views return from Render, and starts the rendering of a tree. The
 * functions are layered: Make checks the id and sets the flags, Group adds properties, and Prefab
 * and Bind add a template path or a flag to that. RenderHierarchy creates a ViewRoot on the parent
 * object once and finds it again in later calls.
 */
#include "client/ui/view/ViewContext.h"

#include <stdexcept>

#include "client/ui/view/ViewRoot.h"

namespace ReactiveViewLayer {

ElementPtr ViewContext::Make(std::string id, Flags flags) {
  if (id.empty()) throw std::invalid_argument("ViewElement id can not be null or empty");
  auto element = MakePooled<ViewElement>();
  element->ID = std::move(id);
  element->Flags = flags;
  return element;
}

ElementPtr ViewContext::Prefab(std::string id, std::string prefabPath, GameObjectProperties props, Flags flags) {
  ElementPtr element = Group(std::move(id), std::move(props), flags);
  element->Prefab = std::move(prefabPath);
  return element;
}

ElementPtr ViewContext::Group(std::string id, GameObjectProperties props, Flags flags) {
  ElementPtr element = Make(std::move(id), flags);
  // The properties move into a record that the element owns, and Placement points to that same
  // record.
  SetProps(*element, std::move(props));
  return element;
}

ElementPtr ViewContext::Bind(std::string id, GameObjectProperties props, Flags flags) {
  // Binding is added to the given flags, so BindOptional ends up with both Binding and
  // BindingOptional.
  return Group(std::move(id), std::move(props), flags | Flags::Binding);
}

ElementPtr ViewContext::BindOptional(std::string id, GameObjectProperties props) {
  return Bind(std::move(id), std::move(props), Flags::BindingOptional);
}

ElementPtr ViewContext::GetComponentRoot() { return Group(kComponentRoot, {}, Flags::BorrowComponentGameObject); }

void ViewContext::RenderHierarchy(const ElementPtr& viewElement, const Ref<SceneObject>& parentObj,
                                  const Parameters& contextParams, const engine::Action<>& onComplete) {
  auto* root = parentObj->Get<ViewRoot>();
  if (!root) {
    root = parentObj->Add<ViewRoot>();
    // Parameters and pool are set up once, before the new root renders for the first time.
    root->ContextParams = contextParams;
    root->prefabPool = SceneObject::Create("PrefabPool", parentObj.Get())->Add<PrefabPool>();
  }
  root->Render(viewElement, onComplete);
}

}  // namespace ReactiveViewLayer
