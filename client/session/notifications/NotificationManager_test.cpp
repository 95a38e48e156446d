/*
 * Checks which notifications the player's device would hold after the game goes to the background,
 * and how often missing store data is requested. A recording service takes the place of the
 * device's own, and two of the tests read its map of names and minutes after calling
 * OnEnteredBackground. The game state must be set up before that call, because the notifications
 * are worked out as the player leaves. The fixture puts a plain service back when a test ends.
 */
#include "client/session/notifications/NotificationManager.h"

#include <gmock/gmock.h>

#include "client/core/data/JSON.h"
#include "client/core/runtime/Time.h"
#include "client/modes-extra/ave/data/AvEManager.h"
#include "client/region/data/BaseData.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/world/EntityAttributeUtils.h"
#include "client/sdk/services/LocalNotificationService.h"
#include "client/sdk/services/NotificationsManager.h"
#include "client/session/LocalBackendTest.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/AllianceUtils.h"
#include "client/world/data/ClientContinentForTest.h"
#include "client/world/data/WorldManager.h"
#include "standins/backend/routes/Alliances.h"

namespace {

// Records the minutes until each notification, by its name without the player's id.
struct PhoneForTest : Hux::LocalNotificationService {
  void CancelNotifications(const std::vector<std::string>& names) override {
    for (const std::string& name : names) shown.erase(Short(name));
  }
  std::string ScheduleLocalNotification(const Note& note, const StackingGroup*) override {
    // Rounds to the nearest minute, so that a second or two lost between setting up a time and
    // scheduling it changes nothing: 598 seconds give (598 + 30) / 60 = 10.
    shown[Short(note.UniqueName())] = (note.SecondsRemaining() + 30) / 60;
    return {};
  }
  // Cuts the name after its first colon: "1001:OpenUI:TradePost:0" becomes "OpenUI:TradePost:0". A
  // name without a colon stays whole, because npos + 1 wraps around to 0.
  static std::string Short(const std::string& name) { return name.substr(name.find(':') + 1); }
  std::map<std::string, int> shown;
};

struct NotificationManagerTest : LocalBackendTest {
  // Runs after the test's body, so the body's reference to the recording service is no longer used
  // when that service is replaced.
  ~NotificationManagerTest() override {
    Hux::LocalNotificationService::Install(std::make_unique<Hux::LocalNotificationService>());
  }
};

TEST_F(NotificationManagerTest, TellsWhatEndsWhileThePlayerIsAway) {
  LogIn();
  backend.SetState(LocalPlayerUtils::uid(), "mayAskForItem", backend.Now() + 3600);
  backend.Transact([](standins::Call& call) {
    standins::SetMembership(call, LocalPlayerUtils::uid(), standins::FindAllianceIdByTag(call, "REED"));
  });
  ASSERT_TRUE(Until([] { return AllianceUtils::IsInAlliance(); }));
  auto owned = std::make_unique<PhoneForTest>();
  // The reference is taken before the service is handed over, since `owned` is null after the
  // move.
  const PhoneForTest& phone = *owned;
  Hux::LocalNotificationService::Install(std::move(owned));
  BaseData& base = *LocalPlayerUtils::HomeBase();
  const std::int64_t now = Hux::Time::Now();
  // A building's time is in milliseconds, while availableTS below is in seconds. The 600 seconds
  // are the 10 minutes expected further down.
  base.buildingData.front()->ts = (now + 600) * 1000;
  base.tradingPostData.emplace();
  // The position in this list is the number in the notification's name. The second boat comes only
  // 10 minutes after the first and the last is just 5 minutes away, so only 0 and 2 are expected.
  for (const int minutes : {40, 50, 90, 5}) {
    base.tradingPostData->caravans.emplace_back().availableTS = now + minutes * 60;
  }
  const auto run = std::make_shared<AvE::AvEData>();
  run->aveConfigId = "raid";
  run->participants[LocalPlayerUtils::uid()].actionPointTS = Hux::Time::Now() + 1800;  // when the refill starts
  hub().GetManager<AvEManager>()->aves = {run};
  NotificationManager::Instance().Init();
  hub().NotificationsManager->OnEnteredBackground();
  // Gives 0 for a name that was not scheduled, which is how the checks below recognize a missing
  // notification.
  const auto minutesTo = [&](const std::string& name) {
    const auto found = phone.shown.find(name);
    return found == phone.shown.end() ? 0 : found->second;
  };
  EXPECT_EQ(minutesTo("BuildingEntityId:" + base.buildingData.front()->entityId), 10);
  EXPECT_EQ(minutesTo("OpenUI:TradePost:0"), 40);
  EXPECT_EQ(minutesTo("OpenUI:TradePost:1"), 0) << "a boat that comes soon after another must not be announced";
  EXPECT_EQ(minutesTo("OpenUI:TradePost:2"), 90);
  EXPECT_EQ(minutesTo("OpenUI:TradePost:3"), 0) << "a boat that is nearly there must not be announced";
  EXPECT_EQ(minutesTo("OpenUI:TradePost:0:Reminder"), 2 * 24 * 60);
  // The refill starts in 30 minutes, so the points cannot be full any earlier. Only this lower
  // bound is checked.
  EXPECT_GE(minutesTo("AvE_AP_Full:raid"), 30);
  EXPECT_GT(minutesTo("Alliance"), 0) << "the player must learn when they can ask for an item again";
  hub().NotificationsManager->OnEnteredForeground();
  EXPECT_TRUE(phone.shown.empty());
}

TEST_F(NotificationManagerTest, WarnsBeforeAnAttackShieldEnds) {
  LogIn();
  ASSERT_TRUE(Until([] { return RulesFacade::Instance().IsReady(); }));
  auto owned = std::make_unique<PhoneForTest>();
  const PhoneForTest& phone = *owned;
  Hux::LocalNotificationService::Install(std::move(owned));
  const auto continent = ClientContinentForTest();
  hub().GetManager<WorldManager>()->SetPrimaryContinentContext(continent);
  const auto base = EntityForTest(WorldShared::EntityType::Base, "home", {3, 4}, LocalPlayerUtils::uid());
  continent->caches().AddOrUpdate(base);
  const std::string lastWarning = fmt::format("global-{}ceasefire2", LocalPlayerUtils::uid());
  NotificationManager::Instance().Init();
  // The shield that must not be announced comes first. Attributes stay on the base from one round
  // to the next, so an attack shield added first would still cause the warning in the second
  // round.
  for (const auto& [shield, isAnnounced] : {std::pair("has_nue_shield", false), {"attack_shield", true}}) {
    WorldShared::EntityAttribute attribute;
    attribute.type = shield;
    attribute.expireTS = continent->clock().GetTime() + 7'200'000;
    WorldShared::EntityAttributeUtils::AddAttribute(*base, attribute);
    hub().NotificationsManager->OnEnteredBackground();
    EXPECT_EQ(phone.shown.contains(lastWarning), isAnnounced) << shield;
  }
}

TEST_F(NotificationManagerTest, MissingStoreIsRequestedOnlyOnce) {
  LogIn();
  NotificationManager::Instance().Init();
  // Set before the push, so that the request it causes already gets an empty list and the store
  // stays missing.
  backend.AddFault({.route = "/store/fetch", .times = 1000, .reply = Hux::JSON::Parse(R"({"result": []})")});
  backend.Push(Hux::JSON::Parse(R"({"component": "StoreManager", "message": "data-changed",
                                    "payload": {"result": {"storeId": "item", "ts": 1}}})"));
  const auto requestCount = [this] { return CallsOf("/store/fetch").size(); };
  // Without this wait, the next check would also pass if nothing had been requested at all.
  ASSERT_TRUE(Until([&] { return requestCount() > 0; }));
  EXPECT_FALSE(game.RunUntil([&] { return requestCount() > 1; }));
}

}  // namespace
