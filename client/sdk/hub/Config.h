#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/core/runtime/Symbols.h"
#include "client/sdk/chat/ChatConfig.h"
#include "client/sdk/chat/MessageConfig.h"
#include "client/sdk/events/EventsConfig.h"
#include "client/sdk/events/LeaderboardS3Config.h"
#include "client/sdk/goods/GachaConfig.h"
#include "client/sdk/goods/InventoryConfig.h"
#include "client/sdk/goods/RedeemerConfig.h"
#include "client/sdk/hub/AutoRefreshingConfig.h"
#include "client/sdk/hub/Key.h"
#include "client/sdk/hub/ProdderManagerConfig.h"
#include "client/sdk/hub/PushManagerConfig.h"
#include "client/sdk/login/LoginConfig.h"
#include "client/sdk/odr/ODRConfig.h"
#include "client/sdk/rewards/SkillTreesConfig.h"
#include "client/sdk/services/AnnouncementConfig.h"
#include "client/sdk/services/MOTDConfig.h"
#include "client/sdk/services/NotificationConfig.h"
#include "client/sdk/services/OTAConfig.h"
#include "client/sdk/services/PerformanceConfig.h"
#include "client/sdk/services/RateMyAppConfig.h"
#include "client/sdk/services/SaveLoadManagerConfig.h"
#include "client/sdk/social/AlliancesConfig.h"
#include "client/sdk/social/InviteManagerConfig.h"
#include "client/sdk/store/GameStoreConfig.h"
#include "client/sdk/store/OffersConfig.h"
#include "client/sdk/store/PaymentsConfig.h"
#include "engine/core/Class.h"

namespace Hux::Zentro {

class Manager;

// A function that creates a manager, for lists such as GameComponents = {CreateManager<WorldManager>}.
using ManagerType = std::unique_ptr<Manager> (*)();
template <class T>
std::unique_ptr<Manager> CreateManager() {
  return std::make_unique<T>();
}

// The game's settings for the hub.
struct Config {
  std::string ApiEndpoint;          // the backend's address; paths are appended unchanged
  Key ApiKey;                       // signs every request
  int ApiKeepAlive = 40;            // seconds without requests until a ping is sent; 0: no pings
  std::string CertStore = "Certs";  // folder with the trusted certificates, in PEM format
  Language Locale = Language::English;
  bool BackgroundOnPause = true;  // whether managers are notified when the game is paused
  bool UsePush = true;
  bool UseGooglePlayGames = true;
  bool UseGameCenter = true;

  // Settings of single managers, explained in their headers.
  Zentro::SaveLoadManagerConfig SaveLoadConfig;
  Zentro::ProdderManagerConfig ProdderManagerConfig;
  Zentro::PushManagerConfig PushManagerConfig;
  Zentro::LoginConfig LoginConfig;
  Zentro::InventoryConfig InventoryConfig;
  Zentro::PaymentsConfig PaymentsConfig;
  Zentro::PerformanceConfig PerformanceConfig;
  Zentro::MOTDConfig MOTDConfig;
  Zentro::EventsConfig EventsConfig;
  Zentro::AlliancesConfig AlliancesConfig;
  Zentro::ChatConfig ChatConfig;
  Zentro::RedeemerConfig RedeemerConfig;
  Zentro::MessageConfig MessageConfig;
  Zentro::AutoRefreshingConfig AutoRefreshingConfig;
  Zentro::GachaConfig GachaConfig;
  Zentro::RateMyAppConfig RateMyAppConfig;
  Zentro::SkillTreesConfig SkillTreesConfig;
  Zentro::ODRConfig ODRConfig;
  Zentro::OTAConfig OTAConfig;
  Zentro::GameStoreConfig GameStoreConfig;
  Zentro::OffersConfig OffersConfig;
  Zentro::NotificationConfig NotificationConfig;
  Zentro::AnnouncementConfig AnnouncementConfig;
  Zentro::LeaderboardS3Config LeaderboardsS3Config;
  Zentro::InviteManagerConfig InvitesConfig;

  const engine::Class* HubType = nullptr;   // a class derived from Hub; null: ZentroHub
  std::vector<ManagerType> GameComponents;  // the game's own managers, created last and in this order
};

}  // namespace Hux::Zentro
