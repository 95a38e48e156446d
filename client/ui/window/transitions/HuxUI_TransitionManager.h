#pragma once

#include <unordered_map>

#include "client/ui/window/transitions/HuxUI_Transition.h"
#include "engine/scene/SceneObject.h"

namespace Hux {

// Brings the parts of a window onto the screen together, each as its HuxUI_TransitionInfo says, and takes them away.
class HuxUI_TransitionManager : public engine::Component {
 public:
  static HuxUI_TransitionManager* Instance();  // null while there is none

  // Calls back once, when the last part has come or gone; at once when there is none. Inactive parts stay as they are.
  void RunIntroTransitions(engine::SceneObject& scr, const Action<>& callback);
  void RunOutroTransitions(engine::SceneObject& scr, const Action<>& callback);
  bool IsAnimating() const;
  void HackClear() { isAnimating_ = false; }  // IsAnimating is false until the next parts set out

  struct HuxUI_TransitionManagerConfig {
    Action<const HuxUI_Transition::TransitionPropertyInfo&> TransitionStartCallback;  // after each part has set out
  };
  static inline HuxUI_TransitionManagerConfig Config;

 protected:
  void OnCreate() override;

 private:
  using Window = engine::Ref<engine::SceneObject>;
  using Info = HuxUI_Transition::TransitionPropertyInfo;
  struct TransitionRecord {
    Action<> callback;
    std::size_t counter;  // parts that are still on their way
  };

  void Run(engine::SceneObject& window, Info HuxUI_TransitionInfo::*info, const Action<>& callback);
  void OnPartComplete(const Window& window);

  std::unordered_map<Window, TransitionRecord> running_;
  bool isAnimating_ = false;
};

}  // namespace Hux
