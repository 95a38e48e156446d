#pragma once

#include <map>
#include <set>
#include <string>
#include <utility>

#include "client/core/runtime/SafeAction.h"
#include "client/ui/window/blockers/BusyBlockerFlagManager.h"
#include "engine/scene/Component.h"

namespace Hux {

namespace UI {
class BusyBlocker;
}

struct BusyBlockerManagerConfig {
  // Seconds until the player sees the blocker; 0 for flags that are not in the map.
  std::map<const BlockerFlag*, float> DisplayDelayPerBlockerFlag;
  std::string BlockerUiName = "BusyBlocker";
};

// Shows the player that the game is busy, and blocks touches to the screens, while a flag is raised:
//
//   const auto* flag = UI::BusyBlockerFlagManager::Instance()->GetByName("ServerTransaction");
//   BusyBlockerManager::Instance().AddBlocker(flag);
//
// Flags are not counted: they are removed by a single call, however often they were raised. They must not be null, and
// the list of flags must be loaded before.
class BusyBlockerManager : public engine::Component {
 public:
  static inline BusyBlockerManagerConfig Config;
  static BusyBlockerManager& Instance();  // created on first use; survives scene changes

  // Raises the flag. Calls back when the blocker is active for this flag, or for a flag that takes precedence.
  void AddBlocker(const BlockerFlag* flag, const Action<>& callback = {});
  // Drops the flag. Calls back when a mode of the blocker has been hidden, or immediately if the flag was not raised.
  void RemoveBlocker(const BlockerFlag* flag, const Action<>& callback = {});
  void RemoveAllBlockers();  // drops all flags and calls all pending callbacks

  bool HasFlag(const BlockerFlag* flag) const { return activeFlags_.contains(flag); }
  bool CheckBlocker(const BlockerFlag* flag) const { return HasFlag(flag); }
  bool HasAnyFlags() const { return !activeFlags_.empty(); }
  bool IsBlocking() const;                       // whether a raised flag blocks touches to the screens
  const BlockerFlag* GetBlockingReason() const;  // the first raised flag in the order of the list, or null
  float GetDisplayDelay(const BlockerFlag* flag) const;

  // ---- For the BusyBlocker window
  UI::BusyBlocker* BusyBlockerInstance() const { return window_.Get(); }
  void SetBusyBlockerInstance(UI::BusyBlocker* window);
  void OnBlockerOpened();
  void OnBlockerClosed();

 private:
  using Callbacks = std::map<const BlockerFlag*, Action<>>;
  static void Call(Callbacks& waiting, const BlockerFlag* flag);
  void Update();

  std::set<const BlockerFlag*> activeFlags_;
  Callbacks onOpened_, onClosed_;  // pending callbacks for when the blocker has been shown or hidden
  engine::Ref<UI::BusyBlocker> window_;
};

// Keeps a flag raised until a callback is called:
//
//   server.Buy(item, BlockingUiAction::Wrap(this, flag, Action<Reply>(this, &Shop::OnBought)));
struct BlockingUiAction {
  // The returned callback drops the flag, and calls `callback` if the owner still exists.
  template <class... Args>
  static Action<Args...> Wrap(const SafeAction::Owner& owner, const BlockerFlag* flag,
                              const Action<Args...>& callback) {
    BusyBlockerManager::Instance().AddBlocker(flag);
    return [flag, callback = SafeAction::Wrap(owner, callback)](Args... args) {
      BusyBlockerManager::Instance().RemoveBlocker(flag);
      callback(std::forward<Args>(args)...);
    };
  }
};

}  // namespace Hux
