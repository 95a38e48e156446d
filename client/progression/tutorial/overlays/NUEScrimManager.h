#pragma once

#include <string>
#include <vector>

#include "engine/core/NeverDestroyed.h"
#include "engine/core/Object.h"
#include "toolkit/core/Widget.h"

struct NUEStepsConfig;

// Darkens the screen except for a few objects. Draws each of these objects above its own scrim until the step ends.
class NUEScrimManager {
 public:
  static NUEScrimManager& Instance();

  // `objects` names what stays bright. Objects that do not exist yet are added if they appear soon.
  void ShowScrim(const NUEStepsConfig& step, const std::vector<std::string>& objects);
  void RemoveScrim();

 private:
  friend class engine::NeverDestroyed<NUEScrimManager>;

  struct HighlightedObject {
    engine::Ref<toolkit::Widget> scrim;
    int depth = 0;  // added to the depth of the widgets
    std::vector<engine::Ref<toolkit::Widget>> widgets;
  };

  NUEScrimManager() = default;
  void Init();
  void OnUpdate();
  void SetupScrim(engine::SceneObject& object);

  engine::Held<engine::SceneObject> scrimPrefab;
  std::vector<HighlightedObject> highlighted_;
  std::string stepId_;
  std::vector<std::string> objToFind;
  float findDelay = 0;
  int findTries = 0;  // in this step
};
