#pragma once

#include <functional>
#include <memory>
#include <string>
#include <type_traits>

#include "engine/core/TypeName.h"
#include "engine/scene/SceneObject.h"

namespace Vardel::Gorvane {

// How the kit's services find each other: `ServiceFactory::Resolve<GorvaneApi>()`. A service is a class of its own or an
// interface that a class was registered for, and either way may be a component, which gets an object of its own. What
// nobody has registered is made when it is first asked for.
class ServiceFactory {
 public:
  template <class T>
  using Handle = std::conditional_t<std::is_base_of_v<engine::Component, T>, engine::Ref<T>, std::shared_ptr<T>>;

  template <class T, class Implementation = T>
  static void RegisterSingleton() {
    service<T> = {.make = Make<T, Implementation>};
    isEmpty_ = false;
  }
  template <class T>
  static void RegisterSingleton(Handle<T> instance) {
    service<T>.instance = std::move(instance);
    isEmpty_ = false;
  }
  template <class T, class Implementation = T>
  static void RegisterTransient() {  // a new one for each who asks
    service<T> = {.make = Make<T, Implementation>, .isTransient = true};
    isEmpty_ = false;
  }

  static bool IsEmpty() { return isEmpty_; }  // nobody has registered any

  // `onlyExisting` makes none of the class that was registered.
  template <class T>
  static Handle<T> Resolve(bool onlyExisting = false) {
    Service<T>& own = service<T>;
    if (own.isTransient) return own.make();
    if (!own.instance && own.make && !onlyExisting) own.instance = own.make();
    if constexpr (!std::is_abstract_v<T>) {
      if (!own.instance) own.instance = Make<T, T>();
    }
    return own.instance;
  }

 private:
  template <class T>
  struct Service {
    std::function<Handle<T>()> make = {};
    bool isTransient = false;
    Handle<T> instance = {};
  };
  template <class T>
  static inline Service<T> service;
  static inline bool isEmpty_ = true;

  template <class T, class Implementation>
  static Handle<T> Make() {
    if constexpr (std::is_base_of_v<engine::Component, T>) {
      engine::SceneObject* own = engine::SceneObject::Create(engine::TypeName<T>());
      own->KeepAcrossScenes();
      return own->template Add<Implementation>();
    } else {
      return std::make_shared<Implementation>();
    }
  }
};

}  // namespace Vardel::Gorvane
