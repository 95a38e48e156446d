#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/core/Object.h"
#include "engine/scene/InitialState.h"
#include "engine/scene/Routine.h"

namespace engine {

class SceneObject;

// The notifications of each frame. For each of them, the world keeps a list of the components that receive it.
enum class FrameNotice : std::uint8_t { PhysicsStep, Update, LateUpdate };
inline constexpr std::size_t kFrameNotices = 3;

// Gives a scene object its behavior. A class overrides the notifications that it needs, such as OnUpdate; the others
// cost nothing per frame. All arrive on the main thread. Exceptions in them are logged, and the frame continues.
//
//   struct Spinner : Component {
//     float degreesPerSecond = 90;
//     void OnUpdate() override {
//       Owner().SetLocalRotation(Owner().LocalRotation() * AngleAxis(degreesPerSecond * time::FrameTime(), {0, 1, 0}));
//     }
//     static void describe(auto& type) { type.field("degreesPerSecond", &Spinner::degreesPerSecond); }
//   };
//   REGISTER_CLASS(Spinner, Component);   // in Spinner.cpp; without it, templates and copies lack the component
class Component : public Object {
 public:
  Component() = default;

  SceneObject& Owner() const { return *owner_; }
  const std::string& ObjectName() const;  // returns the owner's name

  bool IsEnabled() const { return enabled_; }
  virtual void SetEnabled(bool enabled);
  bool IsActiveAndEnabled() const;  // whether it is enabled, and its object active in the hierarchy

  // Starts `routine` and runs its first step immediately. It ends with this component, or when the object is
  // deactivated; disabling only the component leaves it running. On an inactive object it does not start, which is
  // logged.
  RoutineHandle StartRoutine(Routine routine, std::string name = {});
  // Starts a lambda as a routine. What it captured lives as long as the routine runs.
  template <class Lambda>
  requires std::is_same_v<std::invoke_result_t<Lambda&>, Routine> RoutineHandle StartRoutine(Lambda lambda,
                                                                                             std::string name = {}) {
    return StartRoutine(KeepLambda(std::move(lambda)), std::move(name));
  }
  void StopRoutine(const RoutineHandle& handle);  // does nothing if it has ended
  void StopRoutine(std::string_view name);
  void StopAllRoutines();

  // Records the state that the template gave this component. A pool lends each copy of a template to one user after
  // another, and restores this state in between, which also removes listeners. An override first calls its base class,
  // then records what users may change:
  //
  //   void Meter::Remember(engine::InitialState& initialState) {
  //     Component::Remember(initialState);
  //     initialState.Keep(onFull);
  //     initialState.Add([this, level = level_] { SetLevel(level); });
  //   }
  virtual void Remember(InitialState& initialState);

  void CarryOutDestruction() override;

  static void describe(auto& type) { type.prop("enabled", &Component::IsEnabled, &Component::SetEnabled); }

 protected:
  // Notifications, in the order in which they are called. OnCreate runs inside the call that creates the component if
  // its object is active, otherwise when the object first becomes active. All objects, components and fields of a copy
  // exist by then.
  virtual void OnCreate() {}
  virtual void OnEnable() {}
  virtual void OnStart() {}  // once, before the first update
  virtual void OnDisable() {}
  virtual void OnDestroy() {}  // only if OnCreate ran

  virtual void OnPause(bool /*paused*/) {}
  virtual void OnFocus(bool /*focused*/) {}
  virtual void OnQuit() {}

  // Called only for components on a camera's object.
  virtual void OnPreCull() {}
  virtual void OnPreRender() {}
  virtual void OnPostRender() {}

 private:
  friend class SceneObject;
  friend class Scheduler;
  friend class TreeCopy;
  friend class World;

  // Notifications of each frame. These implementations tell the world that the class does not override them. They are
  // private so that overrides cannot call them.
  virtual void OnPhysicsStep();
  virtual void OnUpdate();
  virtual void OnLateUpdate();  // after routines and animation

  template <class Lambda>
  static Routine KeepLambda(Lambda lambda) {
    co_await lambda();
  }

  // ---- For the engine, under names that derived classes are unlikely to choose
  void UpdateActivity();   // sends OnCreate, OnEnable or OnDisable if it is due
  void NotifyDestroyed();  // sends OnDestroy, and stops its routines
  void RemoveFromObject();
  std::string DescribeForLog() const;  // "Spinner on Windmill"
  // Sends one notification. Its exceptions are logged.
  template <class... Args>
  void SendNotice(void (Component::*notice)(Args...), Args... args) {
    Guarded([this] { return DescribeForLog(); }, [&] { (this->*notice)(args...); });
  }
  void MarkUnused(FrameNotice notice) { unusedNotices_ |= NoticeBit(notice); }
  static constexpr std::uint8_t NoticeBit(FrameNotice notice) {
    return static_cast<std::uint8_t>(1 << static_cast<int>(notice));
  }

  SceneObject* owner_ = nullptr;
  bool enabled_ = true;
  bool created_ = false;  // OnCreate ran
  bool on_ = false;       // OnEnable ran, OnDisable not yet
  bool started_ = false;  // OnStart ran
  bool awaitsStart_ = false;
  bool ending_ = false;     // being destroyed: receives only OnDisable and OnDestroy
  bool destroyed_ = false;  // OnDestroy was sent, the last notification
  bool hasRoutines_ = false;
  std::uint8_t listed_ = 0;         // one bit for each FrameNotice whose list in World contains this component
  std::uint8_t unusedNotices_ = 0;  // one bit for each FrameNotice that its class does not override
};

}  // namespace engine
