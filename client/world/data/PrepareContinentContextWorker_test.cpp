/*
 * Runs the worker against a local test backend through three cases: a full load, a reply without a
 * size, and a map request that fails. Each test logs in first and then calls Prepare(), which
 * polls the worker until it either reports the continent or an error is shown to the player.
 */
#include "client/world/data/PrepareContinentContextWorker.h"

#include "client/session/LocalBackendTest.h"
#include "client/session/NoxCriticalError.h"
#include "client/world/data/WorldManager.h"
#include "engine/core/LogForTest.h"

namespace {

using engine::Json;
using WylApp::NoxCriticalError;

struct PrepareContinentTest : LocalBackendTest {
  // Returns true if the continent was loaded, false if the player was shown an error.
  bool Prepare() {
    bool isKnown = false;
    worker.Enter();
    EXPECT_TRUE(Until([&] {
      // The worker reports success only once, so the result is kept across polls.
      isKnown = isKnown || worker.UpdateUntilDone();
      return isKnown || NoxCriticalError::Instance();
    }));
    EXPECT_FALSE(worker.UpdateUntilDone()) << "the worker must report its end only once";
    // The context must exist exactly when the worker reported success; a failed attempt may not
    // leave one behind.
    EXPECT_EQ(isKnown, WorldManager::PrimaryContinentContext() != nullptr);
    return isKnown;
  }

  PrepareContinentContextWorker worker;
};

TEST_F(PrepareContinentTest, LoadsTheContinentWithItsMaps) {
  LogIn();
  worker.Enter();
  worker.UpdateUntilDone();
  worker.UpdateUntilDone();  // an abandoned attempt, whose response arrives during the next one
  ASSERT_TRUE(Prepare());
  const auto context = WorldManager::PrimaryContinentContext();
  EXPECT_EQ(context->continent().CID(), "c1");
  EXPECT_GT(context->continent().SectorWidth(), 0);
  EXPECT_EQ(context->continent().GetHexTypeMap().Width(), context->continent().Width());
}

TEST_F(PrepareContinentTest, InvalidContinentShowsAnError) {
  const engine::LogForTest log;
  LogIn();
  backend.AddFault({.route = "/world/continent/m1", .reply = Json::Table({{"result", Json::Table({{"cid", "c1"}})}})});
  EXPECT_FALSE(Prepare()) << "a continent without a size must be refused";
}

TEST_F(PrepareContinentTest, MissingMapShowsAnError) {
  const engine::LogForTest log;
  LogIn();
  // The fault is set for 100 requests, so that repeating the request would fail as well.
  backend.AddFault({.route = "/world/continent/hexTiers/m1", .times = 100, .status = 404});
  EXPECT_FALSE(Prepare());
}

}  // namespace
