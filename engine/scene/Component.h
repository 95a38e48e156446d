#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/core/Object.h"
#include "engine/scene/MadeState.h"
#include "engine/scene/Routine.h"

namespace engine {

class SceneObject;

// The notices that come each frame. The world keeps a list for each of who hears it.
enum class FrameNotice : std::uint8_t { PhysicsStep, Update, LateUpdate };
inline constexpr std::size_t kFrameNotices = 3;

// What gives a scene object its behaviour. A class overrides the notices it needs; one that it leaves out costs
// nothing per frame. Notices come on the main thread; what one throws is logged and the frame goes on.
//
//   struct Spinner : Component {
//     float degreesPerSecond = 90;
//     void OnUpdate() override {
//       Owner().SetLocalRotation(Owner().LocalRotation() * AngleAxis(degreesPerSecond * time::FrameTime(), {0, 1, 0}));
//     }
//     static void describe(auto& type) { type.field("degreesPerSecond", &Spinner::degreesPerSecond); }
//   };
//   REGISTER_CLASS(Spinner, Component);   // in Spinner.cpp; templates and copies know registered classes only
class Component : public Object {
 public:
  Component() = default;

  SceneObject& Owner() const { return *owner_; }
  const std::string& ObjectName() const;  // the owner's

  bool IsEnabled() const { return enabled_; }
  virtual void SetEnabled(bool enabled);
  bool IsActiveAndEnabled() const;  // enabled, and its object active in the hierarchy

  // Starts `routine` and runs its first step at once. It ends with this component, or when the object is switched
  // off; switching off only the component leaves it running. On an inactive object nothing starts but a log line.
  RoutineHandle StartRoutine(Routine routine, std::string name = {});
  // The same for a lambda that is a routine: what it captured lives as long as it runs.
  template <class Lambda>
    requires std::is_same_v<std::invoke_result_t<Lambda&>, Routine>
  RoutineHandle StartRoutine(Lambda lambda, std::string name = {}) {
    return StartRoutine(KeepLambda(std::move(lambda)), std::move(name));
  }
  void StopRoutine(const RoutineHandle& handle);  // nothing when it has ended
  void StopRoutine(std::string_view name);
  void StopAllRoutines();

  // A pool lends one copy of a template to many users. Between them everything is to be as the template made it, and
  // nobody is to listen any more. A class says here what its users change, after its base has:
  //
  //   void Meter::Remember(engine::MadeState& made) {
  //     Component::Remember(made);
  //     made.Keep(onFull);
  //     made.Add([this, level = level_] { SetLevel(level); });
  //   }
  virtual void Remember(MadeState& made);

  void CarryOutDestruction() override;

  static void describe(auto& type) { type.prop("enabled", &Component::IsEnabled, &Component::SetEnabled); }

 protected:
  // In the order in which they come. OnCreate runs inside the call that makes the component when its object is
  // active, else when that first becomes active; all objects, components and fields of a copy exist by then.
  virtual void OnCreate() {}
  virtual void OnEnable() {}
  virtual void OnStart() {}  // once, before the first update
  virtual void OnDisable() {}
  virtual void OnDestroy() {}  // only when OnCreate ran

  virtual void OnPause(bool /*paused*/) {}
  virtual void OnFocus(bool /*focused*/) {}
  virtual void OnQuit() {}

  // Of components on a camera's object.
  virtual void OnPreCull() {}
  virtual void OnPreRender() {}
  virtual void OnPostRender() {}

 private:
  friend class SceneObject;
  friend class Scheduler;
  friend class TreeCopy;
  friend class World;

  // The notices of each frame. These tell the world that the class has no use for them, which is why no other class
  // may call them.
  virtual void OnPhysicsStep();
  virtual void OnUpdate();
  virtual void OnLateUpdate();  // after routines and animation

  template <class Lambda>
  static Routine KeepLambda(Lambda lambda) {
    co_await lambda();
  }

  // Their names stay out of the way of what derived classes call their own.
  void FollowActivity();         // sends the notices that its and its object's activity call for
  void TellEnd();                // the destroy notice; its routines end
  void LeaveObject();
  std::string LogPlace() const;  // "Spinner on Windmill"
  // Sends one notice. What it throws is logged.
  template <class... Args>
  void TellNotice(void (Component::*notice)(Args...), Args... args) {
    Guarded([this] { return LogPlace(); }, [&] { (this->*notice)(args...); });
  }
  void MissNotice(FrameNotice notice) { deaf_ |= NoticeBit(notice); }
  static constexpr std::uint8_t NoticeBit(FrameNotice notice) {
    return static_cast<std::uint8_t>(1 << static_cast<int>(notice));
  }

  SceneObject* owner_ = nullptr;
  bool enabled_ = true;
  bool created_ = false;   // OnCreate ran
  bool on_ = false;        // OnEnable ran, OnDisable not yet
  bool started_ = false;   // OnStart ran
  bool awaitsStart_ = false;
  bool ending_ = false;  // it hears no more but the notices of its end
  bool over_ = false;    // and those have come
  bool hasRoutines_ = false;
  std::uint8_t listed_ = 0;  // the frame notices in whose lists it stands, one bit each
  std::uint8_t deaf_ = 0;    // those that its class leaves out
};

}  // namespace engine
