#pragma once

#include <string>

#include "engine/assets/Asset.h"

namespace Vardel::Gorvane {

// Where the automation service is, and as whom tests speak to it: "Gorvane Project Settings" of the developers' bundle.
// Nobody can sign in until they are filled in.
struct GorvaneSettings : engine::Asset {
  std::string _defaultApiRoot;                // the public service
  std::string _customGorvaneServicesApiRoot;  // another one, which goes before what the environment says
  std::string _customAuthToken;               // makes a sign-in needless
  std::string FacebookClientId, GoogleClientId;
  float _minSecondsBetweenActions = 0.85f;  // where a recorded test is played at once

  static GorvaneSettings& Instance();  // empty ones, and a log line, where there are none
  static std::string CustomAuthToken();
  static std::string HalvaneUrl();
  static std::string AsRoot(const std::string& url);  // with a / at its end, unless it is empty

  static void describe(auto& type) {
    using Settings = GorvaneSettings;
    Fields<&Settings::_defaultApiRoot, &Settings::_customGorvaneServicesApiRoot, &Settings::_customAuthToken,
           &Settings::FacebookClientId, &Settings::GoogleClientId, &Settings::_minSecondsBetweenActions>(type);
  }
};

}  // namespace Vardel::Gorvane
