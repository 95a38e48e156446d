#pragma once

#include "client/ui/view/Listening.h"
#include "engine/core/Entry.h"
#include "engine/core/Enum.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "toolkit/text/Label.h"

struct JewelCount;

// A badge that tells how many things wait behind a button or a tab. The family that has them enters how they are
// counted, and after what they are counted anew at once; else that takes up to three seconds:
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

  // Null, and there is none, for what nobody counts yet.
  static NotificationJewel* CreateAndAttachTo(engine::SceneObject& parent, DisplayValue dv, int depthOffset, int x, int y,
                                              int size);

  // For `Changes`: an event of a manager of the hub, or one that outlives the badge.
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
  float nextUpdate_ = 0;  // when it counts again, by the game's clock
};

struct JewelCount : engine::Entry<JewelCount> {
  JewelCount(NotificationJewel::DisplayValue value, NotificationJewel::Count count,
             NotificationJewel::Changes changes = nullptr)
      : Entry(engine::EnumName(value)), count(count), changes(changes) {}

  const NotificationJewel::Count count;
  const NotificationJewel::Changes changes;
};
