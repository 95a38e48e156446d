#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

#include "client/ui/view/Listening.h"
#include "client/ui/view/ViewContext.h"
#include "engine/core/Log.h"
#include "engine/core/NotifyAll.h"
#include "engine/scene/Component.h"

namespace ReactiveViewLayer {

class ViewComponent;
class ViewRoot;

// Creates components of one class.
class ViewClass {
 public:
  virtual ~ViewClass() = default;
  virtual std::unique_ptr<ViewComponent> Create(const ViewElement& element) const = 0;
  virtual const std::string& Name() const = 0;
};

// A member of a component that the renderer fills.
class ViewField {
 public:
  ViewField(ViewComponent* owner, std::string_view id);
  ViewField(const ViewField&) = delete;
  ViewField& operator=(const ViewField&) = delete;
  virtual ~ViewField() = default;

 protected:
  friend class ViewComponent;
  // Receives the object or component of the element whose id is `id_`; null once the element is gone.
  virtual void ReceiveChild(engine::Object* /*child*/) {}
  virtual void ReceiveParameter(const engine::Value& /*value*/) {}  // receives the parameter whose name is `id_`

  const std::string_view id_;

 private:
  ViewField* const next_;  // next field of the same component
};

// A part of a screen, as the renderer sees it. Derive views from View below.
class ViewComponent : public engine::Object, public ViewContext, public Hux::Listening {
 public:
  // Describes what to show now; null for nothing. Called again whenever something it depends on may have changed.
  virtual ElementPtr Render() = 0;

  // Called when all of its objects exist.
  virtual void ComponentDidMount() {}
  // Called before it is removed: its children are gone, its own object still exists.
  virtual void ComponentWillUnmount() {}
  // Called when an update has reached all objects below.
  virtual void ComponentDidUpdate() {}

  // Requests a new render in one of the next frames.
  void MarkDirty();

  Ref<SceneObject> refGameObject;  // the component's own object; null until it exists

  // The objects or components of elements with the flag RequiresReference, by id. Prefer a Child member.
  class References {
   public:
    // Returns null if there is no such element. Logs an error if the component has never rendered an element with
    // RequiresReference.
    engine::Object* Get(std::string_view id) const;
    engine::Object* TryGetRef(std::string_view id) const;  // null if there is none
    bool HasRef(std::string_view id) const { return TryGetRef(id) != nullptr; }
    bool HasRefs() const { return hasRefs_; }  // whether a reference was ever set
    void Set(const std::string& id, const Ref<engine::Object>& object);
    void Remove(std::string_view id);

   private:
    std::map<std::string, Ref<engine::Object>, std::less<>> objects_;
    bool hasRefs_ = false;
  } refs;

 protected:
  PooledList<ElementPtr> children;  // elements that the parent has added to this component

 private:
  friend class RenderPass;
  friend class ViewField;
  friend class ViewRoot;

  // Implemented by View, which knows the types of the properties and the state.
  virtual void ReceiveProps(std::shared_ptr<const void> props) = 0;
  virtual void ApplyPendingState() = 0;
  virtual void DropPendingState() = 0;
  virtual bool ShouldUpdateTo(const void* props) = 0;
  virtual void NotifyWillUpdate(const void* props) = 0;

  void ReceiveChild(std::string_view id, engine::Object* child);
  void ReceiveParameters(const Parameters& parameters);

  ViewField* fields_ = nullptr;
  Ref<ViewRoot> root_;  // root of the tree that contains it
  bool isDirty_ = false;
  bool isMounted_ = false;  // ComponentDidMount was called, so ComponentWillUnmount must be, too
};

struct NoState {};

// A part of a screen that has properties, which its parent gives it, and a state of its own:
//
//   struct CounterProps : GameObjectProperties { int step = 1; };
//   struct CounterState { int count = 0; };
//   struct Counter : View<CounterProps, CounterState> {
//     ElementPtr Render() override {
//       auto root = GetComponentRoot();
//       root->Add(Bind("Count", GOP().SetLabelText(std::to_string(state->count))));
//       root->Add(Bind("More", GOP().SetOnClick(this, &Counter::OnMore)));
//       return root;
//     }
//     void OnMore() { SetState({state->count + props->step}); }
//   };
template <class PropsType = GameObjectProperties, class StateType = NoState>
class View : public ViewComponent {
 public:
  using Properties = PropsType;
  using State = StateType;

  std::shared_ptr<const Properties> props;
  std::shared_ptr<const State> state = std::make_shared<const State>();

  // The new state applies from the next render on.
  void SetState(State newState) {
    pending_ = std::make_shared<const State>(std::move(newState));
    MarkDirty();
  }

 protected:
  virtual void ComponentWillUpdate(const Properties& /*newProps*/) {}
  // Return false if the view would look the same.
  virtual bool ShouldComponentUpdate(const Properties& /*newProps*/, const State& /*newState*/) { return true; }

 private:
  friend class ViewContext;

  void ReceiveProps(std::shared_ptr<const void> newProps) final {
    props = std::static_pointer_cast<const Properties>(std::move(newProps));
  }
  void ApplyPendingState() final {
    if (pending_) state = std::exchange(pending_, nullptr);
  }
  void DropPendingState() final { pending_.reset(); }
  bool ShouldUpdateTo(const void* newProps) final {
    return ShouldComponentUpdate(*static_cast<const Properties*>(newProps), pending_ ? *pending_ : *state);
  }
  void NotifyWillUpdate(const void* newProps) final { ComponentWillUpdate(*static_cast<const Properties*>(newProps)); }

  // Returns the class that creates T. It passes the properties to T's constructor if that takes them; otherwise they
  // are set before the first render.
  template <class T>
  static const ViewClass& ClassOf() {
    struct Own final : ViewClass {
      std::unique_ptr<ViewComponent> Create(const ViewElement& element) const override {
        if constexpr (std::is_constructible_v<T, const Properties&>) {
          return std::make_unique<T>(*static_cast<const Properties*>(element.Props.get()));
        } else {
          return std::make_unique<T>();
        }
      }
      const std::string& Name() const override { return engine::TypeName<T>(); }
    };
    static const Own own;
    return own;
  }

  std::shared_ptr<const State> pending_;
};

// Shows its children, and nothing of its own.
struct PureViewComponent : View<> {
  ElementPtr Render() override;
};

// Refers to something that the component renders, by the id of its element: the scene object, a component on it, or the
// view component of that element. It is set from ComponentDidMount on, and null once the element is gone. A method
// given after the id is called on each change. If several elements have that id, such as a heading and the rows of a
// list, it refers to the last one, so give your element a unique id.
//
//   Child<toolkit::TextInput> filter{this, "Filter"};
//   void ComponentDidMount() override { filter->onChange += {this, &LetterList::OnFilter}; }
template <class T>
class Child : public ViewField, public Ref<T> {
 public:
  Child(ViewComponent* owner, std::string_view id) : ViewField(owner, id) {}
  template <class Owner>
  Child(Owner* owner, std::string_view id, void (Owner::*onChange)(T*))
      : ViewField(owner, id), onChange_(owner, onChange) {}

 private:
  void ReceiveChild(engine::Object* child) override {
    T* found = Find(child);
    if (found == this->Get() && (found || !hasOne_)) return;
    hasOne_ = found != nullptr;
    static_cast<Ref<T>&>(*this) = found;
    engine::NotifyAll(id_, onChange_, found);
  }
  T* Find(engine::Object* child) const {
    if constexpr (std::is_base_of_v<ViewComponent, T>) {
      auto* found = dynamic_cast<T*>(child);
      if (child && !found) {
        engine::log::Error(
            "ReferenceID={} Attempting to set a reference field/parameter that expects a ViewComponent, but actual "
            "type is: {}",
            id_, engine::TypeName(typeid(*child)));
      }
      return found;
    } else {
      auto* object = dynamic_cast<SceneObject*>(child);
      if (child && !object) engine::log::Error("{} is not a GameObject", engine::TypeName(typeid(*child)));
      if constexpr (std::is_same_v<T, SceneObject>) {
        return object;
      } else {
        return object ? object->template Get<T>() : nullptr;
      }
    }
  }

  engine::Action<T*> onChange_;
  bool hasOne_ = false;
};

// The record of a store. The component is rendered again whenever it changes.
//
//   FromStore<CounterStore> counter{this};    counter->count
template <class StoreType>
class FromStore {
 public:
  explicit FromStore(ViewComponent* owner) : markDirty_(owner, &ViewComponent::MarkDirty) {
    StoreType::Instance().onChanged += markDirty_;
  }
  ~FromStore() { StoreType::Instance().onChanged -= markDirty_; }
  FromStore(const FromStore&) = delete;
  FromStore& operator=(const FromStore&) = delete;
  const typename StoreType::State* operator->() const { return StoreType::Instance().GetState().get(); }

 private:
  const engine::Action<> markDirty_;
};

// A parameter of the whole tree, as passed to RenderHierarchy.
//
//   Context<Ref<Window>> window{this, "window"};
template <class T>
class Context : public ViewField {
 public:
  using ViewField::ViewField;
  const T& operator*() const { return value_; }
  const T* operator->() const { return &value_; }

 private:
  void ReceiveParameter(const engine::Value& value) override { value_ = value.As<T>(); }
  T value_{};
};

}  // namespace ReactiveViewLayer
