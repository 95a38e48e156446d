/*
 * Logs a player in and dispatches the continent's context, mode and faction channel in that order,
 * so that tests start with a filled store.
 */
#pragma once

#include <gtest/gtest.h>

#include <memory>

#include "client/sdk/chat/ChatManager.h"
#include "client/session/LocalBackendTest.h"
#include "client/social/chat/ChatStore.h"
#include "client/world/data/ClientContinentForTest.h"
#include "engine/core/Time.h"

namespace SocialActivity {

// For tests: a player on the continent, with their faction's channel open.
struct ChatTest : LocalBackendTest {
  using Dispatcher = ReactiveViewLayer::Dispatcher;

  // The store is shared and outlives the test, so an empty context replaces this one.
  ~ChatTest() override { Dispatcher::Dispatch(ContinentContextChanged{}); }

  void SetUp() override {
    LogIn();
    // If the rooms don't get ready, the assertion leaves SetUp before anything is dispatched.
    ASSERT_TRUE(Until([] { return hub().ChatManager->AllRoomsReady(); }));
    Dispatcher::Dispatch(ContinentContextChanged{context});
    Dispatcher::Dispatch(SelectModeAction{ModeType::CONTINENT});
    Dispatcher::Dispatch(SelectChannelAction{"CONTINENT_FACTION"});
  }
  static std::shared_ptr<Channel> Current() { return Store::Instance().GetState()->CurrentChannel(); }

  const std::shared_ptr<ClientContinentContext> context = ClientContinentForTest();
  const engine::time::FixedStep step{0.1f};
};

}  // namespace SocialActivity
