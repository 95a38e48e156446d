#pragma once

#include <string>

#include "engine/assets/Asset.h"
#include "engine/scene/LayerMask.h"

namespace Vardel::Gorvane {

// The address of the automation service and the credentials of the tests: "Gorvane Project Settings" in the developers'
// bundle. Signing in is impossible until they are filled in.
struct GorvaneSettings : engine::Asset {
  std::string _defaultApiRoot;                // the public service
  std::string _customGorvaneServicesApiRoot;  // another service; overrides the environment variable
  std::string _customAuthToken;               // makes signing in unnecessary
  std::string FacebookClientId, GoogleClientId;
  float _minSecondsBetweenActions = 0.85f;  // used when a test is played from the recorder

  std::string _overrideProductName;  // see ProductName

  // ---- Stored, but not used
  std::string _halvaneProjectId = "Enter the project id from the performance service's website";
  engine::LayerMask _interactable3dLayers = 0u;
  bool _autoNotifyInteractions = false;
  std::string _interactionsCameraName;

  static GorvaneSettings& Instance();  // if there are none, logs an error and returns empty settings
  static std::string CustomAuthToken();
  static std::string ProductName();  // the window's title, unless the settings have another name
  static std::string HalvaneUrl();   // address of the service to use
  static std::string WithTrailingSlash(const std::string& url);  // empty if the URL is

  static void describe(auto& type) {
    using Settings = GorvaneSettings;
    Fields<&Settings::_defaultApiRoot, &Settings::_customGorvaneServicesApiRoot, &Settings::_customAuthToken,
           &Settings::FacebookClientId, &Settings::GoogleClientId, &Settings::_minSecondsBetweenActions,
           &Settings::_halvaneProjectId, &Settings::_overrideProductName, &Settings::_interactable3dLayers,
           &Settings::_autoNotifyInteractions, &Settings::_interactionsCameraName>(type);
  }
};

}  // namespace Vardel::Gorvane
