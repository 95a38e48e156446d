#pragma once

#include <cstddef>
#include <unordered_map>

#include "client/ui/window/transitions/HuxUI_Transition.h"
#include "engine/scene/SceneObject.h"

namespace Hux {

// Animates all parts of a window onto or off the screen together, each as its HuxUI_TransitionInfo says.
class HuxUI_TransitionManager : public engine::Component {
 public:
  static HuxUI_TransitionManager* Instance();  // null if there is none

  // Calls back once, when the last part has finished; immediately if there are no parts. Inactive parts are left alone.
  void RunIntroTransitions(engine::SceneObject& scr, const Action<>& callback);
  void RunOutroTransitions(engine::SceneObject& scr, const Action<>& callback);
  bool IsAnimating() const;
  void Clear() {  // forgets all transitions, without calling back
    running_.clear();
    isAnimating_ = false;
  }
  void HackClear() { isAnimating_ = false; }  // makes IsAnimating return false until the next transitions start

  struct HuxUI_TransitionManagerConfig {
    Action<const HuxUI_Transition::TransitionPropertyInfo&> TransitionStartCallback;  // called when a part starts
  };
  static inline HuxUI_TransitionManagerConfig Config;

 protected:
  void OnCreate() override;

 private:
  using Window = engine::Ref<engine::SceneObject>;
  using Info = HuxUI_Transition::TransitionPropertyInfo;
  struct TransitionRecord {
    Action<> callback;
    std::size_t counter;  // parts that haven't finished
  };

  void Run(engine::SceneObject& window, Info HuxUI_TransitionInfo::*info, const Action<>& callback);
  void OnPartComplete(const Window& window);

  std::unordered_map<Window, TransitionRecord> running_;
  bool isAnimating_ = false;
};

}  // namespace Hux
