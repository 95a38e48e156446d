#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Operation.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// A loaded scene: what owns the objects at its top level.
class Scene {
 public:
  const std::string& Name() const;
  int BuildIndex() const;
  std::span<const std::unique_ptr<SceneObject>> Roots() const;
};

// Destroys at the end of the frame, or later: until then the object is still a child of its parent. Components and
// assets are destroyed the same way. Null and destroyed objects are allowed.
void Destroy(const Ref<Object>& object, float delaySeconds = 0);
// Destroys inside the call. The memory still lives to the end of the frame.
void DestroyNow(const Ref<Object>& object);

// All that is loaded and running. There is one at a time; a test makes its own.
class World {
 public:
  World();
  ~World();  // quits: the quit notice first, then everything is disabled and destroyed
  static World& Instance();

  // ---- Scenes
  enum class Mode { Single, Additive };
  class Loading;  // an Operation: 0.9 = loaded but not yet activated, which `allowActivation` holds back
  // A scene is a template under "Scenes/": its children become the scene's top level. An unknown name logs and
  // gives null.
  std::shared_ptr<Loading> LoadScene(std::string_view name, Mode mode = Mode::Single);
  std::shared_ptr<Operation> UnloadScene(std::string_view name);
  bool IsLoaded(std::string_view name) const;
  bool CanLoad(std::string_view name) const;
  Scene* ActiveScene() const;  // receives new objects

  // ---- Finding
  SceneObject* Find(std::string_view name) const;         // the first active object of that name, by index
  std::vector<SceneObject*> AllObjects(bool inactiveToo = false) const;
  template <class T>
  T* FindComponent() const;                               // the first active one
  template <class T>
  std::vector<T*> FindComponents() const;
  void SendToAll(std::string_view method, const Value& argument = {});  // to every active object
  // From any thread or outside service: delivered to the object of that name at the start of a frame.
  void PostMessage(std::string object, std::string method, std::string argument = {});

  // ---- The steps of a frame, in the order in which the frame loop takes them
  void DeliverMessages();
  void PhysicsStep();
  void Update();         // start notices, then updates
  void ResumeRoutines();
  void LateUpdate();
  void CarryOutDestructions();
  void EndFrame();       // end-of-frame waits
  void Pause(bool paused);
  void Focus(bool focused);
};

}  // namespace engine
