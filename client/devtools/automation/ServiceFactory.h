#pragma once

#include <functional>
#include <memory>
#include <string>
#include <type_traits>
#include <utility>

#include "engine/core/TypeName.h"
#include "engine/scene/SceneObject.h"

namespace Vardel::Gorvane {

// Finds the services of the test tools: `ServiceFactory::Resolve<GorvaneApi>()`. A service is a concrete class, or an
// interface for which a class was registered. Services that are components get a scene object of their own. Concrete
// classes need no registration: they are created on first use.
class ServiceFactory {
 public:
  template <class T>
  using Handle = std::conditional_t<std::is_base_of_v<engine::Component, T>, engine::Ref<T>, std::shared_ptr<T>>;

  template <class T, class Implementation = T>
  static void RegisterSingleton() {
    service<T> = {.make = Make<T, Implementation, true>};
    isEmpty_ = false;
  }
  template <class T>
  static void RegisterSingleton(Handle<T> instance) {
    service<T>.instance = std::move(instance);
    isEmpty_ = false;
  }
  template <class T, class Implementation = T>
  static void RegisterTransient() {  // makes Resolve return a new instance each time
    service<T> = {.make = Make<T, Implementation, false>, .isTransient = true};
    isEmpty_ = false;
  }

  static bool IsEmpty() { return isEmpty_; }  // true if no service was registered or created

  // `onlyExisting`: does not instantiate a class that was registered as a singleton. If there is no instance yet,
  // returns a plain T, or null if T is an interface.
  template <class T>
  static Handle<T> Resolve(bool onlyExisting = false) {
    Service<T>& registration = service<T>;
    if (registration.isTransient) return registration.make();
    if (!registration.instance && registration.make && !onlyExisting) registration.instance = registration.make();
    if constexpr (!std::is_abstract_v<T>) {
      if (!registration.instance) {
        registration.instance = Make<T, T, false>();
        isEmpty_ = false;
      }
    }
    return registration.instance;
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

  template <class T, class Implementation, bool isRegistered>
  static Handle<T> Make() {
    if constexpr (std::is_base_of_v<engine::Component, T>) {
      const std::string& type = engine::TypeName<T>();
      engine::SceneObject* object =
          engine::SceneObject::Create(isRegistered ? type + " (singleton)" : type.substr(type.rfind('.') + 1));
      object->KeepAcrossScenes();
      return object->template Add<Implementation>();
    } else {
      return std::make_shared<Implementation>();
    }
  }
};

}  // namespace Vardel::Gorvane
