#pragma once

#include "client/ui/view/Listening.h"
#include "engine/core/Entry.h"
#include "engine/core/Enum.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "toolkit/text/Label.h"

struct JewelCount;

// A badge with the number of things that wait behind a button or a tab. To add one, define how to count them and, if
// useful, which events cause an immediate recount. Otherwise changes can take up to three seconds to appear.
//
//   const JewelCount unread(NotificationJewel::DisplayValue::InboxUnreadMessages, [] { return CountUnread(); },
//                           [](NotificationJewel& jewel) { jewel.Watch(&MessageManager::ReadsChanged); });
class NotificationJewel : public engine::Component, public Hux::Listening {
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
  using Count = int (*)();
  using Changes = void (*)(NotificationJewel&);

  // Returns null and creates nothing if there is no JewelCount for this value.
  static NotificationJewel* CreateAndAttachTo(engine::SceneObject& parent, DisplayValue dv, int depthOffset, int x,
                                              int y, int size);

  // For use in `Changes`: recounts after this event. The event must belong to a manager of the hub, or outlive the
  // badge.
  template <class M, class... Args>
  void Watch(Hux::Action<Args...> M::*event) {
    Listen<M>(event, &NotificationJewel::MarkDirty<Args...>);
  }
  template <class... Args>
  void Watch(Hux::Action<Args...>& event) {
    Listen(event, &NotificationJewel::MarkDirty<Args...>);
  }

  static void describe(auto& type) { Fields<&NotificationJewel::Background, &NotificationJewel::CountLabel>(type); }

 protected:
  void OnUpdate() override;

 private:
  template <class... Args>
  void MarkDirty(Args...) {
    nextUpdate_ = 0;
  }
  void Initialize(int depth, int size, const JewelCount& entry);
  void Refresh();

  engine::Ref<toolkit::Widget> Background;
  engine::Ref<toolkit::Label> CountLabel;
  Count count_ = nullptr;
  int shown_ = -1;
  float nextUpdate_ = 0;  // game time of the next count
};

struct JewelCount : engine::Entry<JewelCount> {
  JewelCount(NotificationJewel::DisplayValue value, NotificationJewel::Count count,
             NotificationJewel::Changes changes = nullptr)
      : Entry(engine::EnumName(value)), count(count), changes(changes) {}

  const NotificationJewel::Count count;
  const NotificationJewel::Changes changes;
};
