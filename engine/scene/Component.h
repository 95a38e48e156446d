#pragma once

#include <string>
#include <string_view>

#include "engine/core/Class.h"
#include "engine/core/Object.h"
#include "engine/scene/Routine.h"

namespace engine {

class SceneObject;

// What gives a scene object its behaviour. A class overrides the notices it needs; one that it leaves out costs
// nothing per frame. Notices come on the main thread; what one throws is logged and the frame goes on.
class Component : public Object {
 public:
  Component() = default;
  ~Component() override;

  SceneObject& Owner() const { return *owner_; }
  const std::string& ObjectName() const;  // the owner's

  bool IsEnabled() const { return enabled_; }
  void SetEnabled(bool enabled);
  bool IsActiveAndEnabled() const;  // enabled, and its object active in the hierarchy

  // Starts `routine` and runs its first step at once. It ends with this component, or when the object is switched
  // off; switching off only the component leaves it running. On an inactive object nothing starts but a log line.
  RoutineHandle StartRoutine(Routine routine, std::string name = {});
  void StopRoutine(const RoutineHandle& handle);  // nothing when it has ended
  void StopRoutine(std::string_view name);
  void StopAllRoutines();

  void CarryOutDestruction() override;

 protected:
  // In the order in which they come. OnCreate runs inside the call that makes the component when its object is
  // active, else when that first becomes active; all objects, components and fields of a copy exist by then.
  virtual void OnCreate();
  virtual void OnEnable();
  virtual void OnStart();        // once, before the first update
  virtual void OnPhysicsStep();
  virtual void OnUpdate();
  virtual void OnLateUpdate();   // after routines and animation
  virtual void OnDisable();
  virtual void OnDestroy();      // only when OnCreate ran

  virtual void OnPause(bool paused);
  virtual void OnFocus(bool focused);
  virtual void OnQuit();

  // Of components on a camera's object.
  virtual void OnPreCull();
  virtual void OnPreRender();
  virtual void OnPostRender();

 private:
  friend class SceneObject;
  friend class World;

  SceneObject* owner_ = nullptr;
  bool enabled_ = true;
};

}  // namespace engine
