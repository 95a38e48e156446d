#pragma once

#include <map>
#include <span>
#include <string>
#include <utility>
#include <vector>

#include "client/core/runtime/Action.h"
#include "engine/scene/Component.h"

namespace Hux {

// Asks the player for system permissions, such as camera access, by the platform's keys. Main thread.
class Permissions : public engine::Component {
 public:
  using OnPermissionResult = Action<bool, int>;  // whether it was granted, and the request's code
  enum class RequestResult { Granted = 0, Ungranted = 1, UngrantedWithoutPermissionRationale = 2 };

  static Permissions& Instance();

  // The callback runs once, with the answer. While a request code is still pending, further requests with it are
  // ignored.
  static void RequestPermission(const std::string& permissionKey, OnPermissionResult fnCallback, int requestCode);
  static void RequestPermissions(std::span<const std::string> permissionKeys, OnPermissionResult fnCallback,
                                 int requestCode);

  using Disallowed = std::pair<std::string, RequestResult>;
  static std::vector<Disallowed> DisallowedPermissionWithInfo(const std::string& permissionKey);
  static std::vector<Disallowed> DisallowedPermissionsWithInfo(std::span<const std::string> permissionKeys);

  // Returns the keys of the missing permissions, without reasons.
  std::vector<std::string> DisallowedPermissionsInternal(std::span<const std::string> permissionKeys) const;

  static void LaunchAppSettings();  // where players can undo a permanent denial

  // Called by the platform with the request's code.
  void OnPermissionGranted(const std::string& code) { Answer(code, /*granted=*/true); }
  void OnPermissionDenied(const std::string& code) { Answer(code, /*granted=*/false); }
  void OnPermissionDeniedEmphatically(const std::string& code) { Answer(code, /*granted=*/false); }
  static void describe(auto& type) {
    type.method("OnPermissionGranted", &Permissions::OnPermissionGranted);
    type.method("OnPermissionDenied", &Permissions::OnPermissionDenied);
    type.method("OnPermissionDeniedEmphatically", &Permissions::OnPermissionDeniedEmphatically);
  }

 private:
  void Answer(const std::string& code, bool granted);

  std::map<int, OnPermissionResult> _requestMap;
};

}  // namespace Hux
