#pragma once

#include <cstdint>
#include <deque>
#include <limits>
#include <memory>
#include <optional>

#include "client/core/runtime/Flag.h"
#include "client/kernel/Cog.h"
#include "engine/core/Callback.h"
#include "engine/core/Value.h"

namespace Hux {
class WindowInfo;
}

// Shows one full-screen surface at a time, such as a celebration, an offer or a message of the day. To show one, add a
// callback. It is called when the surface may appear, and calls `done` when the surface is over:
//
//   UISurfaceQueueManager::Instance()->Add({this, &LevelUpScreen::Show}, 0, kNoTimeout, level,
//                                             TriggerFlags::WaitForIdleView);
//   void LevelUpScreen::Show(const engine::Value& level, const engine::Action<>& done) { ... }
//
// The first waiting surface holds back all those behind it; only Immediate ones overtake it. Times are in seconds. Main
// thread.
class UISurfaceQueueManager : public WylCommon::Cog<UISurfaceQueueManager> {
 public:
  enum class TriggerFlags {  // what a surface waits for
    None = 0,
    WaitForPopupsToClose = 1,
    WaitForIdleView = 2,  // no popup, modal, guided tour, cinematic or tutorial speaker
    Immediate = 4,        // overtakes all surfaces that were added before it
    WaitTillOutOfCombatMode = 8,
  };
  enum class PropertyFlags { None = 0, BlockRegionUI = 1 };

  using DoneCallback = engine::Action<>;
  using SurfaceCallback = engine::Action<const engine::Value&, const DoneCallback&>;

  static constexpr float kNoTimeout = std::numeric_limits<float>::max();

  UISurfaceQueueManager() { m_instance = this; }
  ~UISurfaceQueueManager() override {
    if (m_instance == this) m_instance = nullptr;
  }
  static UISurfaceQueueManager* Instance() { return m_instance; }  // null while no client runs

  // Adds a surface, which appears `triggerDelay` after its turn has come. After `autoTimeout` the next surface may
  // appear, but this one is not closed. Without a callback, only holds the queue. Returns an id for Finish, which can
  // also cancel a waiting surface.
  int Add(SurfaceCallback maySurfaceCallback, float triggerDelay, float autoTimeout, engine::Value customData = {},
          TriggerFlags triggerFlags = TriggerFlags::None, PropertyFlags propertyFlags = PropertyFlags::None);
  // Keeps surfaces from appearing until Finish or the timeout, such as while the caller plays its own sequence.
  // Afterwards, the current surface gets its turn again.
  int PauseQueue(float autoTimeout);
  void Finish(int id);  // ignores unknown ids
  // Calls `done` when a surface's window has closed or could not open.
  static void CallWhenClosed(const std::shared_ptr<Hux::WindowInfo>& window, const DoneCallback& done);

  bool HasPropertyFlag(PropertyFlags flag) const;        // whether the current or a waiting surface has it
  bool IsQueueEmpty() const { return m_queue.empty(); }  // ignores the current surface

  void Cog_UpdateTickMain(WylCommon::CogManager& mgrCogs, float dt) override;

  // Whether the buttons of the home base do nothing, because a celebration is about to appear or is visible.
  static bool IsRegionUIBlocked();

 private:
  struct QueueItem {
    int id = 0;
    float triggerDelaySeconds = 0, autoTimeoutSeconds = 0;  // remaining time
    SurfaceCallback maySurfaceCallback = {};                // empty once it was called
    engine::Value customData = {};
    TriggerFlags triggerFlags = TriggerFlags::None;
    PropertyFlags propertyFlags = PropertyFlags::None;
    std::int64_t uid = 0;  // the player it was added for
  };

  static bool MustWait(TriggerFlags flags);       // whether a surface with these flags can't have its turn yet
  static bool WouldBeMissed(TriggerFlags flags);  // also checked during the delay of the current surface
  void SelectNext();
  void StartCurrent();

  static inline int NEXT_ID = 1;
  static inline UISurfaceQueueManager* m_instance = nullptr;
  std::deque<QueueItem> m_queue;
  std::optional<QueueItem> m_currentActive;
};

constexpr UISurfaceQueueManager::TriggerFlags operator|(UISurfaceQueueManager::TriggerFlags a,
                                                        UISurfaceQueueManager::TriggerFlags b) {
  return Hux::Flag::Set(a, b);
}
