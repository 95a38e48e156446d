/*
 * Fills a new hub with its managers: first the fixed ones, then those the game lists in its
 * config. AddManager takes ownership and initializes each manager before it returns, so a field is
 * still null while its own manager initializes. The fields are plain pointers that own nothing.
 * The game's managers get no field here and are found with GetManager.
 */
#include "client/sdk/hub/AutoRefreshingController.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/hub/ProdderManager.h"
#include "client/sdk/hub/PushManager.h"
#include "client/sdk/login/DeepLinkingManager.h"
#include "client/sdk/login/FacebookManager.h"
#include "client/sdk/login/GameCenterManager.h"
#include "client/sdk/login/GooglePlayGamesManager.h"
#include "client/sdk/login/LoginManager.h"
#include "client/sdk/login/TosManager.h"
#include "client/sdk/login/UserManager.h"
#include "client/sdk/services/BenchmarkManager.h"

namespace Hux::Zentro {

// The order counts: one that is made later may use those before it, and after a login they connect one after the other.
void Hub::InitializeComponents() {
  // GetManager searches in this order: for a class that two managers derive from, it returns the
  // one made earlier.
  AutoRefreshingController = AddManager<Zentro::AutoRefreshingController>();
  BenchmarkManager = AddManager<Zentro::BenchmarkManager>();
  UserManager = AddManager<Zentro::UserManager>();
  LoginManager = AddManager<Zentro::LoginManager>();
  TosManager = AddManager<Zentro::TosManager>();
  FacebookManager = AddManager<Zentro::FacebookManager>();
  DeepLinkingManager = AddManager<Zentro::DeepLinkingManager>();
  ProdderManager = AddManager<Zentro::ProdderManager>();
  if (_config.UseGooglePlayGames) GooglePlayGamesManager = AddManager<Zentro::GooglePlayGamesManager>();
  if (_config.UseGameCenter) GameCenterManager = AddManager<Zentro::GameCenterManager>();
  if (_config.UsePush) PushManager = AddManager<Zentro::PushManager>();
  for (const ManagerType make : _config.GameComponents) AddManager(make());
}

}  // namespace Hux::Zentro
