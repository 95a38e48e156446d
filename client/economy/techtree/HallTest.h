/*
 * Logs a player in, then adds a hall, goods and speedup items to that player's data in the test
 * backend. The login has to come first, because the player is found by the uid. Wait lets research
 * progress without real waiting.
 */
#pragma once

#include "client/core/runtime/Time.h"
#include "client/sdk/hub/EndPoint.h"
#include "client/session/LocalBackendTest.h"
#include "client/session/LocalPlayerUtils.h"

// Fixture for research tests: the skill trees that ship with the game, and a player with a research hall.
struct HallTest : LocalBackendTest {
  HallTest() {
    LogIn();
    backend.Transact([](standins::Call& call) {
      call.player = call.players.Find(LocalPlayerUtils::uid());
      engine::Json buildings = call.player["account"]["bases"][0]["buildingData"];
      buildings.Append(engine::Json::Table({{"buildingConfigId", "tl_lore_01"}, {"entityId", "hall"}, {"level", 1}}));
      engine::Json inventory = standins::FindOrAddTable(call.player, "account.inventory");
      inventory.Set("seaglass", 10);
      inventory.Set("tech_speedup_5m", 2);
    });
  }
  // Remaining research time is computed from the client's clock, so moving the backend's clock is
  // not enough: a request follows, and the method returns once the client has caught up.
  void Wait(int seconds) {
    const int now = Hux::Time::Now();
    backend.AddTime(seconds);
    hub().ApiEndPoint()->Get("/noxskilltrees/fetch", {});
    ASSERT_TRUE(Until([&] { return Hux::Time::Now() >= now + seconds; }));
  }
};
