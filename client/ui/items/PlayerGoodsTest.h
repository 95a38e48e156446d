/*
 * Builds a hub with just the managers for goods, commanders and the world, and lets tests change
 * amounts and read labels. The constructor has to run before the setters, since they reach the
 * managers through Hub::Instance.
 */
#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "client/army/CommanderManager.h"
#include "client/sdk/goods/InventoryManager.h"
#include "client/sdk/goods/ResourcesManager.h"
#include "client/sdk/hub/Config.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/NoxInventoryListener.h"
#include "client/ui/kit/KitTest.h"
#include "client/world/data/ClientContinentForTest.h"
#include "client/world/data/WorldManager.h"
#include "engine/core/NotifyAll.h"
#include "toolkit/text/Label.h"

// Fixture for screens about goods: a player with an inventory and a continent, but without a login. Each test provides
// its own rules.
struct PlayerGoodsTest : KitTest {
  PlayerGoodsTest() {
    // Static, so the hub class is registered once per process although the constructor runs for
    // each fixture. It comes before HubType names the class and Create uses it.
    static const engine::Registration<PlayerGoodsHub, Hux::Zentro::Hub> registration;
    Hux::Zentro::Config config;
    config.ApiEndpoint = "http://localhost";  // never called
    config.HubType = engine::Class::Of<PlayerGoodsHub>();
    config.InventoryConfig.Listener = std::make_shared<WYL::NoxInventoryListener>();
    Hux::Zentro::Hub::Create(config);
  }

  static void SetItemCount(const char* item, int count) {
    Hux::Zentro::Hub::Instance()->InventoryManager->Async("update",
                                                          engine::Json::Table({{"item", item}, {"quantity", count}}));
  }
  static void SetPearls(int count) {
    auto& resources = *Hux::Zentro::Hub::Instance()->ResourcesManager;
    // Pearls are stored as the resource hc, with the amount under v: a count of 50 becomes {"hc":
    // {"v": 50}}.
    const auto status = engine::Json::Table({{"hc", engine::Json::Table({{"v", count}})}});
    // Sets the status as a login would.
    const_cast<Hux::Zentro::ResourcesStatus&>(resources.Status()) = Hux::Zentro::ResourcesStatus(status);
    // Overwriting the status informs nobody, so the listeners of OnResourceChange are called by
    // hand with the new status.
    engine::NotifyAll("ResourcesManager.OnResourceChange", resources.OnResourceChange, resources.Status());
  }
  static std::string TextOf(engine::SceneObject& object, std::string_view label) {
    return Hux::Util::FindComponent<toolkit::Label>(&object, label)->Text();
  }

 private:
  struct PlayerGoodsHub : Hux::Zentro::Hub {
    void InitializeComponents() override {
      // The first two managers are also kept in the hub's members, because SetItemCount and
      // SetPearls dereference those.
      InventoryManager = AddManager<Hux::Zentro::InventoryManager>();
      ResourcesManager = AddManager<Hux::Zentro::ResourcesManager>();
      AddManager<CommanderManager>();
      AddManager<WorldManager>()->SetPrimaryContinentContext(ClientContinentForTest());
    }
  };
};
