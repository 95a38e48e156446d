#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <utility>

// Scene objects, components and assets are engine objects: they can be destroyed while others still refer to them.
// Others therefore hold a Ref, which is null from the moment the object is destroyed. Everything here belongs to the
// main thread.
namespace engine {

// Tells a Ref whether its object is alive. These cells are reused but never freed, so reading one is always safe.
struct Life {
  std::uint32_t generation;
  std::uint32_t holders;  // number of Helds; while there are any, the asset counts as used
};
extern Life kNobody;  // the cell of no object, for a Ref that was never set

struct MissingObject : std::runtime_error {
  using std::runtime_error::runtime_error;
};

class Object {
 public:
  Object();
  virtual ~Object();
  Object(const Object&) = delete;
  Object& operator=(const Object&) = delete;

  int InstanceId() const { return instanceId_; }  // unique within a run
  const std::string& Name() const { return name_; }
  virtual void SetName(std::string name) { name_ = std::move(name); }

  bool IsAlive() const { return life_ != nullptr; }
  std::uint32_t Holders() const { return life_ ? life_->holders : 0; }

  // Ends the object and removes it from its owner. To destroy an object, call Destroy or DestroyNow of
  // engine/scene/World.h instead.
  virtual void CarryOutDestruction() { EndLife(); }

 protected:
  // Makes every Ref to this object null. The memory stays until its owner frees it, so that functions of the object
  // that are still running end safely.
  void EndLife();

 private:
  template <class>
  friend class Ref;
  template <class>
  friend class Held;

  Life* life_;
  int instanceId_;
  std::string name_;
};

// Whether the object is a T, which may be an interface.
template <class T>
bool IsKindOf(const Object& object) {
  if constexpr (std::is_same_v<T, Object>) {
    return true;
  } else {
    return dynamic_cast<const T*>(&object) != nullptr;
  }
}

template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* object) {  // T may also be an interface that only some engine objects have
    if (!object) return;
    const Object* base;
    if constexpr (std::is_base_of_v<Object, T>) {
      base = object;
    } else {
      base = dynamic_cast<const Object*>(object);
    }
    if (!base || !base->life_) return;
    object_ = object;
    life_ = base->life_;
    generation_ = life_->generation;
  }
  template <class U>
  requires std::is_convertible_v<U*, T*> Ref(const Ref<U>& other)
      : object_(other.object_), life_(other.life_), generation_(other.generation_) {}

  explicit operator bool() const { return life_->generation == generation_; }
  T* Get() const { return *this ? object_ : nullptr; }
  T* operator->() const { return &**this; }
  T& operator*() const {
    if (!*this) throw MissingObject("the object was destroyed or never set");
    return *object_;
  }

  // A Ref is equal to null if its object was destroyed or never set. Two Refs are equal if they refer to the same
  // object.
  friend bool operator==(const Ref& a, std::nullptr_t) { return !a; }
  template <class U>
  bool operator==(const Ref<U>& other) const {
    return life_ == other.life_ && generation_ == other.generation_;
  }
  friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }

  std::size_t Hash() const { return std::hash<const void*>()(life_) * 31 + generation_; }

 private:
  template <class>
  friend class Ref;
  template <class>
  friend class Held;

  T* object_ = nullptr;
  Life* life_ = &kNobody;
  std::uint32_t generation_ = 1;  // kNobody always has generation 0
};

// A Ref that also counts as a use: while one exists, the sweep of unused assets leaves the asset alone.
template <class T>
class Held : public Ref<T> {
 public:
  Held() = default;
  Held(std::nullptr_t) {}
  Held(T* object) : Ref<T>(object) { Count(1); }
  Held(const Ref<T>& other) : Ref<T>(other) { Count(1); }
  Held(const Held& other) : Ref<T>(other) { Count(1); }
  Held(Held&& other) noexcept : Ref<T>(other) { static_cast<Ref<T>&>(other) = {}; }
  Held& operator=(Held other) noexcept {
    std::swap(static_cast<Ref<T>&>(*this), static_cast<Ref<T>&>(other));
    return *this;
  }
  ~Held() { Count(-1); }

 private:
  void Count(int by) {
    if (*this) this->life_->holders += static_cast<std::uint32_t>(by);
  }
};

}  // namespace engine

template <class T>
struct std::hash<engine::Ref<T>> {
  std::size_t operator()(const engine::Ref<T>& ref) const { return ref.Hash(); }
};
