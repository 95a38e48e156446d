/*
 * Starts the transitions of a window's parts together and counts them down to a single callback.
 * The intro and outro entry points differ in the member pointer they hand to Run, which files a
 * record under the window and gives each part a temporary HuxUI_Transition. These report to
 * OnPartComplete, which removes the record when its count reaches zero.
 */
#include "client/ui/window/transitions/HuxUI_TransitionManager.h"

#include <algorithm>

#include "client/core/runtime/SafeAction.h"
#include "engine/core/NotifyAll.h"

namespace Hux {

REGISTER_CLASS(HuxUI_TransitionManager, engine::Component);

static engine::Ref<HuxUI_TransitionManager> instance;

HuxUI_TransitionManager* HuxUI_TransitionManager::Instance() { return instance.Get(); }
void HuxUI_TransitionManager::OnCreate() { instance = this; }

// The flag stays set after the last record is gone, so the records decide; a record whose window
// was destroyed doesn't count.
bool HuxUI_TransitionManager::IsAnimating() const {
  return isAnimating_ &&
         std::ranges::any_of(running_, [](const auto& record) { return static_cast<bool>(record.first); });
}

void HuxUI_TransitionManager::RunIntroTransitions(engine::SceneObject& scr, const Action<>& callback) {
  Run(scr, &HuxUI_TransitionInfo::transition_intro, callback);
}

void HuxUI_TransitionManager::RunOutroTransitions(engine::SceneObject& scr, const Action<>& callback) {
  Run(scr, &HuxUI_TransitionInfo::transition_outro, callback);
}

void HuxUI_TransitionManager::Run(engine::SceneObject& window, Info HuxUI_TransitionInfo::*info,
                                  const Action<>& callback) {
  // Forgets windows that were destroyed during their transitions.
  std::erase_if(running_, [](const auto& record) { return !record.first; });
  isAnimating_ = true;
  std::vector<HuxUI_TransitionInfo*> parts;
  window.GetAllInChildren(parts);
  // Counts one more than there are parts, so that the callback cannot come before all parts have started.
  running_[&window] = {callback, parts.size() + 1};
  const Action<> onPartComplete = SafeAction::Wrap(this, [this, window = Window(&window)] { OnPartComplete(window); });
  for (HuxUI_TransitionInfo* part : parts) {
    part->Owner().Add<HuxUI_Transition>()->Run(part->*info, onPartComplete);
    engine::NotifyAll("HuxUI_TransitionManager.TransitionStartCallback", Config.TransitionStartCallback, part->*info);
  }
  // Takes away the extra count. Without parts it goes from 1 to 0 here, and the callback comes
  // before Run returns.
  onPartComplete();
}

void HuxUI_TransitionManager::OnPartComplete(const Window& window) {
  const auto found = running_.find(window);
  // After Clear the record is missing, and late reports are ignored.
  if (found == running_.end() || --found->second.counter > 0) return;
  const Action<> callback = found->second.callback;
  running_.erase(found);  // before the callback, which may start the window's next transitions
  if (callback) callback();
}

}  // namespace Hux
