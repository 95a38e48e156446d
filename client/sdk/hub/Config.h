#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/core/runtime/Symbols.h"
#include "client/sdk/hub/AutoRefreshingConfig.h"
#include "client/sdk/hub/Key.h"
#include "client/sdk/hub/ProdderManagerConfig.h"
#include "client/sdk/hub/PushManagerConfig.h"
#include "client/sdk/login/LoginConfig.h"
#include "engine/core/Class.h"

namespace Hux::Zentro {

class Manager;

// How the hub makes a manager that only the settings name: GameComponents = {ManagerOf<WorldManager>}.
using ManagerType = std::unique_ptr<Manager> (*)();
template <class T>
std::unique_ptr<Manager> ManagerOf() {
  return std::make_unique<T>();
}

// What the game says of itself when it makes the hub.
struct Config {
  std::string ApiEndpoint;          // the backend's address, before which no path needs a "/"
  Key ApiKey;                       // signs every request
  int ApiKeepAlive = 40;            // after so many quiet seconds the backend hears a ping; 0 turns that off
  std::string CertStore = "Certs";  // the folder of texts with the certificates that servers may show
  Language Locale = Language::English;
  bool BackgroundOnPause = true;  // whether a pause of the game reaches the managers
  bool UsePush = true;
  bool UseGooglePlayGames = true;
  bool UseGameCenter = true;

  // The settings of single managers, which tell what they mean.
  Zentro::ProdderManagerConfig ProdderManagerConfig;
  Zentro::PushManagerConfig PushManagerConfig;
  Zentro::LoginConfig LoginConfig;
  Zentro::AutoRefreshingConfig AutoRefreshingConfig;

  const engine::Class* HubType = nullptr;   // a class derived from Hub; null: ZentroHub
  std::vector<ManagerType> GameComponents;  // the game's own managers, made last and in this order
};

}  // namespace Hux::Zentro
