/*
 * Runs NotificationsManager in a hub with a fixed login reply and checks what reaches the device,
 * the URL handler and the backend. The fixture supplies the categories, stacking groups and launch
 * notification that the tests rely on. Tests that call UseDevice swap the device service for a
 * recorder; the desktop test reads the platform's notices instead. Scheduling takes effect in
 * Update, so tests run frames before they look at the result.
 */
#include "client/core/runtime/Telemetry.h"
#include "client/sdk/hub/FixedRepliesTest.h"
#include "client/sdk/services/LocalNotificationService.h"
#include "client/sdk/services/NotificationsManager.h"
#include "client/sdk/services/URLManager.h"
#include "engine/platform/Platform.h"

namespace Hux::Zentro {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// A device that records what it should show, as "message" or "message in group".
struct DeviceForTest : LocalNotificationService {
  void CancelNotifications(const std::vector<std::string>& names) override {
    for (const std::string& name : names) shown.erase(name);
  }
  std::string ScheduleLocalNotification(const Note& note, const StackingGroup* group) override {
    shown[note.UniqueName()] = note.Message + (group ? " in " + group->Name : "");
    return {};
  }
  // Sorted by unique name, which fixes the order that ElementsAre expects, and a note scheduled
  // twice fills one entry.
  std::map<std::string, std::string> shown;
};

struct NotificationsTest : FixedRepliesTest {
  NotificationsTest() {
    config.GameComponents = {CreateManager<URLManager>, CreateManager<NotificationsManager>};
    // "chat" has no "e" flag and so counts as disabled, and the entry without a name is dropped.
    // The group "none" lists no categories, so no note falls into it; "battle" notes go into
    // "fights".
    loginData = JSON::Parse(R"({"notify": {
      "categories": [{"n": "global", "e": true}, {"n": "battle", "e": true}, {"n": "chat"}, {"e": true}],
      "stackingGroups": [{"name": "none"}, {"name": "fights", "summaryText": "Fights", "categories": ["battle"]}],
      "launch": {"nid": "7", "cat": "global", "cta": "nox://game/harbour"}}})");
    Hub& hub = Hub::Create(config);
    // Set by hand, because the manager and the tests reach the URL handler through this member.
    hub.URLManager = hub.GetManager<URLManager>();
    notes = hub.GetManager<NotificationsManager>();
  }
  // The device service is shared by the whole process, so a plain one is put back for the next
  // test.
  ~NotificationsTest() override { LocalNotificationService::Install(std::make_unique<LocalNotificationService>()); }

  DeviceForTest& UseDevice() {
    auto device = std::make_unique<DeviceForTest>();
    // The reference is taken before ownership moves to the service, and holds until another
    // service is installed.
    DeviceForTest& used = *device;
    LocalNotificationService::Install(std::move(device));
    return used;
  }
  bool Schedule(const std::string& category, const std::string& name, int seconds) {
    // The name doubles as the message, so "won" in the "battle" category is recorded as
    // "battle-won" with the text "won".
    return notes->ScheduleClientLocalNotification(category, name, name, Time::Now() + seconds, "", "", 1).has_value();
  }
  void Push(const std::string& message, const std::string& payload, int seconds = 100) {
    Json note = JSON::Parse(payload);
    // The time is set relative to now, so a negative `seconds` makes a note that has already
    // expired.
    if (note.IsTable()) note.Set("w", Time::Now() + seconds);
    notes->Async(message, note);
  }

  NotificationsManager* notes = nullptr;
};

TEST_F(NotificationsTest, DeviceGetsValidNotificationsOnly) {
  DeviceForTest& device = UseDevice();
  Login();
  EXPECT_TRUE(Schedule("battle", "won", 100));
  // Falls back to "global" and is stored as "global-ship", so the next line replaces it rather
  // than adding a second entry.
  EXPECT_TRUE(Schedule("unheard-of", "ship", 50));
  EXPECT_TRUE(Schedule("global", "ship", 100)) << "a notification must replace one with the same name";
  EXPECT_FALSE(Schedule("chat", "hello", 100)) << "notifications of a disabled category must not be scheduled";
  // A note due right now is already too late.
  EXPECT_FALSE(Schedule("global", "late", 0));
  Push("Update", R"({"id": "1", "c": "battle", "n": "siege", "t": "To arms"})");
  Push("update", R"({"id": "1", "c": "battle", "t": "without a name"})");
  // Neither entry may reach the device: the first has a time long past, and the 3 is no note and
  // has no name.
  notes->Async("update-multi", JSON::Parse(R"([{"id": "2", "c": "global", "n": "old", "t": "Gone", "w": 1}, 3])"));
  world.RunFrames(2);
  EXPECT_THAT(device.shown, ElementsAre(std::pair("battle-siege", "To arms in fights"),
                                        std::pair("battle-won", "won in fights"), std::pair("global-ship", "ship")));
  notes->RemoveAllClientLocalNotifications();
  // No frame has run since the removal, so this also checks that the device is told at once.
  // "siege" stays because it came from the backend and has not expired.
  EXPECT_THAT(device.shown, ElementsAre(std::pair("battle-siege", "To arms in fights")));
  // The expired note has the same category and name as the one on the device, and so cancels it.
  Push("update", R"({"id": "1", "c": "battle", "n": "siege", "t": "Too late"})", -1);
  EXPECT_THAT(device.shown, IsEmpty());
}

TEST_F(NotificationsTest, NotificationsBelongToTheirPlayer) {
  DeviceForTest& device = UseDevice();
  Login();
  Schedule("global", "ship", 100);
  Hub::Instance()->Logout();
  world.RunFrames(1);
  // Plays a device that has lost its notifications; from here only a new schedule can bring "ship"
  // back.
  device.shown.clear();
  Login();
  // One Update asks for the reschedule and the next one carries it out.
  world.RunFrames(3);
  EXPECT_EQ(device.shown.size(), 1u) << "a new login must schedule the notifications again";
  Hub::Instance()->Logout();
  world.RunFrames(1);
  // A different player makes Connect cancel and drop what the previous one had scheduled.
  uid = 8;
  Login();
  world.RunFrames(3);
  EXPECT_THAT(device.shown, IsEmpty());
}

TEST_F(NotificationsTest, LinkIsFollowedOnce) {
  int visits = 0;
  Hub::Instance()->URLManager->Register("/harbour", [&](const URLRequest&) { ++visits; });
  Login();
  EXPECT_FALSE(notes->HandleNotificationCallToAction(false));
  EXPECT_TRUE(notes->HandleNotificationCallToAction(true));
  // Drops the launch notification, so the next call finds no link and the count stays at one.
  notes->ProcessLocalNotifications(true);
  EXPECT_FALSE(notes->HandleNotificationCallToAction(true));
  EXPECT_EQ(visits, 1);
}

TEST_F(NotificationsTest, ReportsThePlayersCategories) {
  Login();
  // A starting text that isn't empty tells "no answer yet" from success, which sets an empty
  // error.
  std::string answer = "none";
  notes->AdjustNotificationFilters([&](const std::string& error, bool) { answer = error; });
  EXPECT_TRUE(Until(world, [&] { return answer.empty(); }));
  const Json request = TakeCalls().back().body;
  EXPECT_EQ(request["categories"].ToText(),
            R"([{"category":"global","filtered":false},{"category":"battle","filtered":false},)"
            R"({"category":"chat","filtered":true}])");
}

TEST_F(NotificationsTest, DesktopShowsNotificationsWhileThePlayerIsAway) {
  Login();
  Schedule("global", "here", 50);
  Schedule("global", "away", 1000);
  Schedule("global", "later", 5000);
  world.RunFrames(2);
  // Of the notes due after 50, 1000 and 5000 seconds, the first falls due before the pause at 100.
  // The pause lasts until 1100, so "away" falls due during it and "later" does not.
  Time::SetNow(Time::Now() + 100);
  world.Pause(true);
  Time::SetNow(Time::Now() + 1000);
  EXPECT_TRUE(Until(world, [] { return !engine::platform::Notices().empty(); }));
  world.Pause(false);
  EXPECT_THAT(engine::platform::Notices(), ElementsAre("away"));
}

TEST_F(NotificationsTest, AnotherWindowCountsAsTheBackground) {
  Login();
  std::string events;
  notes->onEnteredBackground += [&] { events += "away "; };
  notes->onEnteredForeground += [&] { events += "back "; };
  world.Focus(false);
  EXPECT_EQ(events, "away ");
  world.Focus(true);
  EXPECT_EQ(events, "away back ");
  world.Focus(false);
  world.Pause(true);
  world.Pause(false);
  // Only the end is compared, which leaves open what pausing itself adds.
  EXPECT_THAT(events, testing::EndsWith("back away ")) << "the game is visible again, but behind another window";
  world.Focus(true);  // stops the thread that shows notifications
}

}  // namespace
}  // namespace Hux::Zentro
