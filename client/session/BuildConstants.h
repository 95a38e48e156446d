#pragma once

#include <string>

// Settings that differ between builds. They ship with the game, and are empty for services that a build doesn't use.
struct BuildConstants {
  static inline std::string backend;  // address of a backend to use in place of the packaged one

  static std::string ConnectionCheckUrl();  // any answer from this address shows that the device is online
  static std::string ZentroApiKey();        // signs requests to the backend
  static std::string AppsflyerKey();
  static std::string AdjustAppToken();
  static std::string AdjustSetPropsToken();  // identifies an analytics event, like the token below
  static std::string AdjustSetUserIdToken();
  static std::string GooglePublicKey();  // checks the signatures of purchases
  static std::string GooglePlayGamesAppId();
  static std::string GooglePlayGamesWebClientId();
  static std::string NotificationSenderId();
  static std::string LeaderboardStorageHost();  // host of leaderboard files for which the backend sends no URL
  static std::string PracticeShop();  // address of a practice shop without payments, for devices without an app store
};

// The backend that this build uses.
struct ServerEnv {
  std::string Name, Url;
  static ServerEnv Packaged();  // `Url` is empty if the package names none

  static void describe(auto& type) { Fields<&ServerEnv::Name, &ServerEnv::Url>(type); }
};
