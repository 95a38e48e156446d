#pragma once

#include <string>

// What differs from one build to another. The texts ship with the game; that of a service which the build goes without
// is empty.
struct BuildConstants {
  static inline std::string backend;  // the address of another one to play on, if somebody says so

  static std::string ConnectionCheckUrl();  // any answer from there shows that the device is online
  static std::string ZentroApiKey();        // signs what goes to the backend
  static std::string AppsflyerKey();
  static std::string AdjustAppToken();
  static std::string GooglePublicKey();  // checks the signatures of purchases
  static std::string GooglePlayGamesAppId();
  static std::string GooglePlayGamesWebClientId();
  static std::string NotificationSenderId();
  static std::string LeaderboardStorageHost();  // where the buckets of rankings lie that the backend names without an address
  static std::string PracticeShop();  // the address of one in which nobody pays, for devices without a shop
};

// The backend that this build plays on.
struct ServerEnv {
  std::string Name, Url;
  static ServerEnv Packaged();  // with an empty Url when the package says none

  static void describe(auto& type) { Fields<&ServerEnv::Name, &ServerEnv::Url>(type); }
};
