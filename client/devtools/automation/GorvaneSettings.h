#pragma once

#include <string>

#include "engine/assets/Asset.h"
#include "engine/scene/LayerMask.h"

namespace Vardel::Gorvane {

// The address of the automation service, and credentials for signing in to it. Loaded from the asset "Gorvane Project
// Settings" in the developers' bundle. Signing in is impossible until the asset is filled in.
struct GorvaneSettings : engine::Asset {
  std::string _defaultApiRoot;                // URL of the public service
  std::string _customGorvaneServicesApiRoot;  // URL of another service; overrides the environment variable
  std::string _customAuthToken;               // token to use instead of signing in
  std::string FacebookClientId, GoogleClientId;
  float _minSecondsBetweenActions = 0.85f;  // only for tests that are played from the recorder

  std::string _overrideProductName;  // see ProductName

  // ---- Stored, but not used
  std::string _halvaneProjectId = "Enter the project id from the performance service's website";
  engine::LayerMask _interactable3dLayers = 0u;
  bool _autoNotifyInteractions = false;
  std::string _interactionsCameraName;

  static GorvaneSettings& Instance();  // logs an error and returns empty settings if the asset is missing
  static std::string CustomAuthToken();
  static std::string ProductName();                              // _overrideProductName; if empty, the window's title
  static std::string HalvaneUrl();                               // address of the service to use
  static std::string WithTrailingSlash(const std::string& url);  // leaves an empty URL empty

  static void describe(auto& type) {
    using Settings = GorvaneSettings;
    Fields<&Settings::_defaultApiRoot, &Settings::_customGorvaneServicesApiRoot, &Settings::_customAuthToken,
           &Settings::FacebookClientId, &Settings::GoogleClientId, &Settings::_minSecondsBetweenActions,
           &Settings::_halvaneProjectId, &Settings::_overrideProductName, &Settings::_interactable3dLayers,
           &Settings::_autoNotifyInteractions, &Settings::_interactionsCameraName>(type);
  }
};

}  // namespace Vardel::Gorvane
