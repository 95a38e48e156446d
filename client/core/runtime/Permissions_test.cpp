/*
 * Tests Permissions against a fake device that records requests and leaves the answers to the
 * test. Answers are posted as messages to the scene object named "Permissions" and take effect in
 * DeliverMessages, the same way as the platform's own. The last test uses the plain DeviceBridge
 * instead.
 */
#include "client/core/runtime/Permissions.h"

#include <gtest/gtest.h>

#include "client/core/runtime/DeviceBridge.h"
#include "engine/scene/World.h"

namespace Hux {
namespace {

// Writes each request as keys/receiver/code, so that one string shows both what reached the device
// and in which order. Its fixed answer to checks mixes two valid entries with two malformed ones.
struct AskingDevice : DeviceBridge {
  std::string asked;
  void RequestAppPermissionsArray(const std::string& keys, const std::string& receiver, int code) override {
    asked += keys + "/" + receiver + "/" + std::to_string(code) + " ";
  }
  std::string CheckPermissionsArray(const std::string&, bool) override {
    return "camera,Ungranted broken a,b,c storage,UngrantedWithoutPermissionRationale";
  }
};

struct PermissionsTest : testing::Test {
  engine::World world;
  // The installed device outlives a test, so the plain one is put back for the next.
  ~PermissionsTest() override { DeviceBridge::Install(std::make_unique<DeviceBridge>()); }
};

TEST_F(PermissionsTest, AnswersEachRequestCodeOnce) {
  auto owned = std::make_unique<AskingDevice>();
  // Taken before the move, which hands over ownership but leaves the device at the same address.
  AskingDevice& device = *owned;
  DeviceBridge::Install(std::move(owned));
  std::string received;
  const auto onAnswer = [&](const char* who) {
    // `who` is captured by value because it is gone once onAnswer returns, while `received` must
    // be the shared string.
    return [&received, who](bool granted, int code) {
      received += fmt::format("{}{}{} ", who, granted ? "+" : "-", code);
    };
  };
  const std::string both[] = {"camera", "storage"};
  Permissions::RequestPermissions(both, onAnswer("a"), 7);
  Permissions::RequestPermission("camera", onAnswer("b"), 7);  // ignored: the code is still pending
  Permissions::RequestPermissions({}, onAnswer("c"), 8);
  world.PostMessage("Permissions", "OnPermissionDenied", "7");
  // The denial has already used up the callback, so this second answer reaches nobody.
  world.PostMessage("Permissions", "OnPermissionGranted", "7");
  world.DeliverMessages();
  // Code 7 is free again after its answer, so this request goes through.
  Permissions::RequestPermission("camera", onAnswer("d"), 7);
  world.PostMessage("Permissions", "OnPermissionGranted", "7");
  world.DeliverMessages();
  // Requests b and c are missing here because neither reached the device.
  EXPECT_EQ(device.asked, "camera,storage/Permissions/7 camera/Permissions/7 ");
  EXPECT_EQ(received, "a-7 d+7 ");
}

TEST_F(PermissionsTest, ListsMissingPermissions) {
  DeviceBridge::Install(std::make_unique<AskingDevice>());
  const std::string both[] = {"camera", "storage"};
  const auto missing = Permissions::DisallowedPermissionsWithInfo(both);
  // "broken" and "a,b,c" from the device's answer are left out.
  EXPECT_EQ(missing, (std::vector<Permissions::Disallowed>{
                         {"camera", Permissions::RequestResult::Ungranted},
                         {"storage", Permissions::RequestResult::UngrantedWithoutPermissionRationale}}));
}

TEST_F(PermissionsTest, ADeviceWithoutPermissionsGrantsAll) {
  // Starts as false, so only a callback that reports a grant can pass the test.
  bool granted = false;
  Permissions::RequestPermission(
      "camera", [&](bool answer, int) { granted = answer; }, 1);
  world.DeliverMessages();
  EXPECT_TRUE(granted);
}

}  // namespace
}  // namespace Hux
