#pragma once

#include <array>
#include <functional>
#include <memory>
#include <mutex>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/core/Operation.h"
#include "engine/scene/NameIndex.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scheduler.h"

namespace engine {

// A loaded scene, which owns the objects at its top level.
class Scene {
 public:
  const std::string& Name() const { return name_; }
  int BuildIndex() const { return buildIndex_; }  // index in World::buildScenes, or -1
  std::span<const std::unique_ptr<SceneObject>> Roots() const { return roots_; }

 private:
  friend class SceneObject;
  friend class World;

  std::string name_;
  int buildIndex_ = -1;
  std::vector<std::unique_ptr<SceneObject>> roots_;
};

// Destroys the object at the end of the frame, or after a delay. Until then it is still a child of its parent.
// Components and assets are destroyed the same way. Null and destroyed objects are allowed.
void Destroy(const Ref<Object>& object, float delaySeconds = 0);
// Destroys the object immediately, but keeps its memory until the end of the frame.
void DestroyNow(const Ref<Object>& object);

// Everything that is loaded and running. Only one can exist at a time; tests create their own.
class World {
 public:
  World();
  ~World();  // sends OnQuit, then disables and destroys everything
  World(const World&) = delete;
  World& operator=(const World&) = delete;
  static World& Instance();

  // ---- Scenes
  // A scene is a template whose children become the scene's top level. This callback finds one by name, or returns
  // null.
  std::function<SceneObject*(std::string_view name)> findScene;
  std::vector<std::string> buildScenes;  // scenes that also have a build index: their position in this list

  enum class Mode { Single, Additive };
  struct Loading : Operation {
    bool allowActivation = true;  // while false, the progress stays at 0.9, and nothing of the scene exists yet
    bool isDone = false;
    bool IsDone() const override { return isDone; }
    float Progress() const override { return isDone ? 1.0f : 0.9f; }
  };
  // Loads a scene, whose objects exist from the next update on. Mode::Single ends all other scenes. Returns null, and
  // logs an error, if there is no such scene.
  std::shared_ptr<Loading> LoadScene(std::string_view name, Mode mode = Mode::Single);
  // Unloads a scene at the end of the frame. Returns null, and logs an error, if it is not loaded.
  std::shared_ptr<Operation> UnloadScene(std::string_view name);
  bool IsLoaded(std::string_view name) const { return LoadedScene(name) != nullptr; }
  bool CanLoad(std::string_view name) const { return findScene && findScene(name); }
  Scene* ActiveScene() const { return active_; }  // the scene that receives new objects
  // Called when the scene's objects have been created and enabled, before they start.
  Action<Scene&, Mode> onSceneLoaded;
  Action<const Scene&> onSceneUnloaded;  // called when all objects of the scene have been destroyed

  // ---- Finding
  // Returns the first active object of that name. "A/B" is a B right below an A.
  SceneObject* Find(std::string_view path) const;
  std::vector<SceneObject*> AllObjects(Inactive inactive = Inactive::Excluded) const;
  template <class T>
  T* FindComponent() const {  // returns the first one on an active object
    for (const SceneObject* object : AllObjects()) {
      if (T* found = object->Get<T>()) return found;
    }
    return nullptr;
  }
  template <class T>
  std::vector<T*> FindComponents() const {
    std::vector<T*> found;
    for (const SceneObject* object : AllObjects()) object->AppendAll(found);
    return found;
  }
  void SendToAll(std::string_view method, const Value& argument = {});  // sends a message to every active object
  // Delivers a message to the object of that name at the start of the next frame. Any thread may call this.
  void PostMessage(std::string object, std::string method, std::string argument = {});

  // ---- The steps of a frame, in the order in which the frame loop takes them
  void DeliverMessages();
  void PhysicsStep() { NotifyListeners(FrameNotice::PhysicsStep); }
  bool isPhysicsAutomatic = true;  // false: other code calls PhysicsStep instead of the frame loop
  void Update();                   // activates scenes that are ready, then sends OnStart and OnUpdate
  void ResumeRoutines() { scheduler_.Resume(); }
  void LateUpdate() { NotifyListeners(FrameNotice::LateUpdate); }
  void CarryOutDestructions();
  void EndFrame() { scheduler_.ResumeEndOfFrame(); }  // continues routines that wait for the end of the frame
  void RunFrame();                                    // runs all of these steps, for programs that draw nothing
  void RunFrames(int count) {
    for (; count > 0; --count) RunFrame();
  }

  void Pause(bool paused);
  void Focus(bool focused);

  // Takes ownership of a destroyed object, and keeps its memory until the end of the frame, because its own code may
  // still be running. Without a world, it is freed immediately.
  static void FreeAtEndOfFrame(std::unique_ptr<Object> object);

 private:
  friend class Component;
  friend class ComponentList;
  friend class SceneObject;
  friend void Destroy(const Ref<Object>& object, float delaySeconds);

  struct PendingDestruction {
    Ref<Object> object;
    float due;  // in game time
  };
  struct PendingScene {
    Ref<SceneObject> source;
    std::string name;
    Mode mode;
    std::shared_ptr<Loading> loading;
  };
  struct Message {
    std::string object, method, argument;
  };

  // Called when a component is enabled: schedules OnStart or, once that has run, the notifications of each frame.
  void ScheduleNotifications(Component& component);
  void NotifyListeners(FrameNotice notice);
  void NotifyAll(const std::function<void(Component&)>& notify);
  void FreeDestroyedObjects();

  Scene* LoadedScene(std::string_view name) const;
  Scene& AddScene(std::string name);
  void ActivateScenes();
  void Activate(const PendingScene& pending);
  void UnloadScenes();
  static void EndScene(Scene& scene);

  std::vector<std::unique_ptr<Scene>> scenes_;
  Scene* active_ = nullptr;
  Scene kept_;  // objects that survive the loading of other scenes
  Scene templates_;
  std::vector<PendingScene> pending_;
  std::vector<std::pair<std::string, std::shared_ptr<Loading>>> unloading_;
  bool isClosed_ = false;  // nothing can become active any more, because the world is ending
  NameIndex names_;

  Scheduler scheduler_;
  std::vector<Component*> starting_;
  std::array<std::vector<Component*>, kFrameNotices> listeners_;
  std::vector<Component*> scratch_;  // memory for ComponentList
  std::vector<PendingDestruction> pendingDestructions_;
  std::vector<std::unique_ptr<Object>> destroyedObjects_;  // destroyed, but their code may still be running

  std::mutex postMutex_;
  std::vector<Message> posted_;
};

}  // namespace engine
