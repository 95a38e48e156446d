#pragma once

#include "engine/core/Entry.h"
#include "engine/core/Enum.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "toolkit/text/Label.h"

// A badge that tells how many things wait behind a button or a tab. The family that has them enters how they are counted:
//
//   const JewelCount rallies(NotificationJewel::DisplayValue::Rallies, [] { return CountJoinable(); });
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
  using Count = int (*)();

  // Null, and there is none, for what nobody counts yet.
  static NotificationJewel* CreateAndAttachTo(engine::SceneObject& parent, DisplayValue dv, int depthOffset, int x, int y,
                                              int size);

  static void describe(auto& type) { Fields<&NotificationJewel::Background, &NotificationJewel::CountLabel>(type); }

 protected:
  void OnDestroy() override;

 private:
  void Initialize(int depth, int size, Count count);
  void OncePerSecond();

  engine::Ref<toolkit::Widget> Background;
  engine::Ref<toolkit::Label> CountLabel;
  Count count_ = nullptr;
};

struct JewelCount : engine::Entry<JewelCount> {
  JewelCount(NotificationJewel::DisplayValue value, NotificationJewel::Count count)
      : Entry(engine::EnumName(value)), count(count) {}

  const NotificationJewel::Count count;
};
