#pragma once

#include <string>

// What differs from one build to another. The texts ship with the game.
struct BuildConstants {
  static std::string ZentroApiKey();  // signs what goes to the backend
};

// The backend that this build plays on.
struct ServerEnv {
  std::string Name, Url;
  static ServerEnv Packaged();  // with an empty Url when the package says none

  static void describe(auto& type) {
    type.field("Name", &ServerEnv::Name);
    type.field("Url", &ServerEnv::Url);
  }
};
