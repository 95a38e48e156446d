#pragma once

// Views initialize only the properties that they need.
#pragma GCC diagnostic ignored "-Wmissing-field-initializers"

#include <concepts>
#include <functional>
#include <map>
#include <string>
#include <utility>

#include "client/ui/view/ViewElement.h"
#include "engine/core/Value.h"

namespace ReactiveViewLayer {

// The functions by which views describe what they show, and put it on the screen:
//
//   auto root = GetComponentRoot();
//   root->Add(Bind("Title", GOP().SetLabelText("ID_STORE")));
//   for (const Offer& offer : offers) root->Add(Element<OfferCard>(offer.id, {.offer = offer}));
//   return root;
//
// Objects are in the order of their elements, so lists can be filtered and sorted. Rows and columns of a template
// position them automatically; elsewhere, use a GridViewComponent.
class ViewContext {
 public:
  using Flags = ViewElementFlags;
  using Parameters = std::map<std::string, engine::Value, std::less<>>;
  static constexpr const char* kComponentRoot = "COMPONENT_ROOT";  // name of every component's root

  // A component. Its object is empty, or a copy of a template.
  template <class T>
  static ElementPtr Element(std::string id, typename T::Properties props = {}, Flags flags = Flags::None) {
    return Element<T>(std::move(id), std::string(), std::move(props), flags);
  }
  template <class T, std::convertible_to<std::string> Path>
  static ElementPtr Element(std::string id, Path prefabPath, typename T::Properties props = {},
                            Flags flags = Flags::None) {
    ElementPtr element = Make(std::move(id), flags);
    element->Prefab = std::move(prefabPath);
    element->ComponentType = &T::template ClassOf<T>();
    SetProps(*element, std::move(props));
    return element;
  }
  // A component, with properties for its object: Element<ShipCard>("Card", {.id = 1}, GOP().SetYOffset(20)).
  template <class T>
  static ElementPtr Element(std::string id, typename T::Properties props, GameObjectProperties placement,
                            Flags flags = Flags::None) {
    static_cast<GameObjectProperties&>(props) = std::move(placement);
    return Element<T>(std::move(id), std::move(props), flags);
  }
  // A copy of a template.
  static ElementPtr Prefab(std::string id, std::string prefabPath, GameObjectProperties props = {},
                           Flags flags = Flags::None);
  // An empty object that holds others.
  static ElementPtr Group(std::string id, GameObjectProperties props = {}, Flags flags = Flags::None);
  // An existing object below the surrounding element's object. The id may be a path, "Frame/Title".
  static ElementPtr Bind(std::string id, GameObjectProperties props = {}, Flags flags = Flags::None);
  static ElementPtr BindOptional(std::string id, GameObjectProperties props = {});
  // A component on an existing object.
  template <class T>
  static ElementPtr Bind(std::string id, typename T::Properties props = {}) {
    return Element<T>(std::move(id), std::move(props), Flags::Binding);
  }
  // The component's own object, which holds what it renders.
  static ElementPtr GetComponentRoot();
  static GameObjectProperties GOP() { return {}; }

  // ---- Long names of the functions above
  template <class T>
  static ElementPtr CreateElement(std::string id, typename T::Properties props = {}, Flags flags = Flags::None) {
    return Element<T>(std::move(id), std::move(props), flags);
  }
  template <class T, std::convertible_to<std::string> Path>
  static ElementPtr CreateElement(std::string id, Path prefabPath, typename T::Properties props = {},
                                  Flags flags = Flags::None) {
    return Element<T>(std::move(id), std::move(prefabPath), std::move(props), flags);
  }
  template <class T>
  static ElementPtr CreateElement(std::string id, typename T::Properties props, GameObjectProperties placement,
                                  Flags flags = Flags::None) {
    return Element<T>(std::move(id), std::move(props), std::move(placement), flags);
  }
  static ElementPtr CreatePrefab(std::string id, std::string prefabPath, GameObjectProperties props = {},
                                 Flags flags = Flags::None) {
    return Prefab(std::move(id), std::move(prefabPath), std::move(props), flags);
  }
  static ElementPtr CreateGroup(std::string id, GameObjectProperties props = {}, Flags flags = Flags::None) {
    return Group(std::move(id), std::move(props), flags);
  }
  static ElementPtr BindElement(std::string id, GameObjectProperties props = {}) {
    return Bind(std::move(id), std::move(props));
  }

  // Renders `viewElement` below `parentObj`, replacing what was rendered there before; similar parts are kept. The
  // Context members of components receive the parameters in `contextParams` by name. Later renders below `parentObj`
  // ignore `contextParams`.
  static void RenderHierarchy(const ElementPtr& viewElement, const Ref<SceneObject>& parentObj,
                              const Parameters& contextParams = {}, const engine::Action<>& onComplete = {});

 private:
  static ElementPtr Make(std::string id, Flags flags);
  template <class P>
  static void SetProps(ViewElement& element, P props) {
    auto record = MakePooled<P>(std::move(props));
    element.Placement = record.get();
    element.Props = std::move(record);
  }
};

}  // namespace ReactiveViewLayer
