#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

// A badge that tells how many things wait behind a button or a tab.
class NotificationJewel : public engine::Component {
 public:
  enum class DisplayValue {
    InboxUnreadMessages,
    TimerHelpsRequested,
    TimerHelpsSent,
    ChallengeNotifs,
    EventNotifs,
    BuildOptions,
    AnyStoreItemReady,
    GachaReady,
    UnseenStoreOffers,
    CommanderUnlocksOrUpgrade,
    Claimable,
    DailyClaimable,
    Rallies,
    QuestClaimable,
    AvE,
    WatchableRallies,
  };
  // Null: nothing is counted yet.
  static NotificationJewel* CreateAndAttachTo(engine::SceneObject& /*parent*/, DisplayValue /*dv*/, int /*depthOffset*/,
                                              int /*x*/, int /*y*/, int /*size*/) {
    return nullptr;
  }
};
