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

// Shows one full-screen surface at a time, such as a celebration, an offer or a message of the day. Who wants to show one
// hands over a callback, which is called when the surface may appear, and says when it is over:
//
//   UISurfaceQueueManager::Instance()->Add({this, &LevelUpScreen::Show}, 0, kNoTimeout, level,
//                                             TriggerFlags::WaitForIdleView);
//   void LevelUpScreen::Show(const engine::Value& level, const engine::Action<>& done) { ... }
//
// The first one that waits holds back all behind it; only an Immediate one overtakes. Times are in seconds. Main thread.
class UISurfaceQueueManager : public WylCommon::Cog<UISurfaceQueueManager> {
 public:
  enum class TriggerFlags {  // what a surface waits for
    None = 0,
    WaitForPopupsToClose = 1,
    WaitForIdleView = 2,  // no popup, modal, guided tour, film, speaker or battle
    Immediate = 4,        // for nothing that came before it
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

  // The surface may appear `triggerDelay` after its turn has come, and has the queue for `autoTimeout` at most: it is not
  // closed then. Without a callback it only holds the queue. Returns its id, by which it can be taken back.
  int Add(SurfaceCallback maySurfaceCallback, float triggerDelay, float autoTimeout, engine::Value customData = {},
          TriggerFlags triggerFlags = TriggerFlags::None, PropertyFlags propertyFlags = PropertyFlags::None);
  // For who plays a sequence of his own: nothing appears until Finish, and the present surface has its turn again then.
  int PauseQueue(float autoTimeout);
  void Finish(int id);  // an unknown one is harmless
  // For a surface that is a window: it is over when that has closed, or could not open.
  static void FinishWith(const std::shared_ptr<Hux::WindowInfo>& window, const DoneCallback& done);

  bool HasPropertyFlag(PropertyFlags flag) const;  // of the present surface, or one that waits
  bool IsQueueEmpty() const { return m_queue.empty(); }  // whether no surface waits for its turn

  void Cog_UpdateTickMain(WylCommon::CogManager& mgrCogs, float dt) override;

  // Whether buttons of the home base do nothing now, as a celebration is on its way.
  static bool IsRegionUIBlocked();

 private:
  struct QueueItem {
    int id = 0;
    float triggerDelaySeconds = 0, autoTimeoutSeconds = 0;  // what is left of them
    SurfaceCallback maySurfaceCallback = {};                // absent once it was called
    engine::Value customData = {};
    TriggerFlags triggerFlags = TriggerFlags::None;
    PropertyFlags propertyFlags = PropertyFlags::None;
    std::int64_t uid = 0;  // for whom it was meant
  };

  static bool MustWait(TriggerFlags flags);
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
