/*
 * Sends permission requests to the device and routes the answers back to their callbacks. A
 * request stores its callback under its code, then gives the device the joined keys, the name of
 * the scene object and the code. The platform answers by calling a method on that object, which
 * ends in Answer. The queries for missing permissions skip this path: they ask the device directly
 * and parse the text it returns.
 */
#include "client/core/runtime/Permissions.h"

#include <fmt/ranges.h>

#include <stdexcept>

#include "client/core/runtime/Debug.h"
#include "client/core/runtime/DeviceBridge.h"
#include "engine/core/Text.h"
#include "engine/scene/SceneObject.h"

namespace Hux {

REGISTER_CLASS(Permissions, engine::Component);

namespace {

Permissions::RequestResult ReadResult(std::string_view name) {
  if (name == "Granted") return Permissions::RequestResult::Granted;
  if (name == "Ungranted") return Permissions::RequestResult::Ungranted;
  if (name == "UngrantedWithoutPermissionRationale")
    return Permissions::RequestResult::UngrantedWithoutPermissionRationale;
  // The exception also leaves DisallowedPermissionsWithInfo, so one unknown state discards the
  // whole list.
  throw std::invalid_argument("the device reports an unknown state of a permission: " + std::string(name));
}

std::string CheckPermissions(std::span<const std::string> keys, bool withReasons) {
  // Without keys, the device is not asked at all.
  if (keys.empty()) return {};
  return DeviceBridge::Instance().CheckPermissionsArray(fmt::format("{}", fmt::join(keys, ",")), withReasons);
}

}  // namespace

Permissions& Permissions::Instance() {
  static engine::Ref<Permissions> _instance;
  // The reference becomes null when the object is destroyed, so the next call builds a new one.
  if (!_instance) {
    engine::SceneObject* object = engine::SceneObject::Create("Permissions");
    object->KeepAcrossScenes();
    _instance = object->Add<Permissions>();
  }
  return *_instance;
}

void Permissions::RequestPermission(const std::string& permissionKey, OnPermissionResult fnCallback, int requestCode) {
  RequestPermissions({&permissionKey, 1}, std::move(fnCallback), requestCode);
}

void Permissions::RequestPermissions(std::span<const std::string> permissionKeys, OnPermissionResult fnCallback,
                                     int requestCode) {
  Permissions& self = Instance();
  // Checked before storing, since a second request with the same code would replace the callback
  // that still waits. The callback of an ignored request is dropped without being called.
  if (permissionKeys.empty() || self._requestMap.contains(requestCode)) {
    Debug::LogWarning("Permission request ignored for code {0}", requestCode);
    return;
  }
  // Stored before the device is asked, so that even an immediate answer finds its callback.
  self._requestMap[requestCode] = std::move(fnCallback);
  DeviceBridge::Instance().RequestAppPermissionsArray(fmt::format("{}", fmt::join(permissionKeys, ",")),
                                                      self.ObjectName(), requestCode);
}

void Permissions::Answer(const std::string& code, bool granted) {
  // Taking the entry out before the call lets the callback reuse the code for a new request, and
  // makes a repeated answer find nothing. Text that does not start with a number makes std::stoi
  // throw.
  const auto request = _requestMap.extract(std::stoi(code));
  if (request) request.mapped()(granted, request.key());
}

std::vector<Permissions::Disallowed> Permissions::DisallowedPermissionWithInfo(const std::string& permissionKey) {
  return DisallowedPermissionsWithInfo({&permissionKey, 1});
}

std::vector<Permissions::Disallowed> Permissions::DisallowedPermissionsWithInfo(
    std::span<const std::string> permissionKeys) {
  std::vector<Disallowed> disallowed;
  const std::string answer = CheckPermissions(permissionKeys, /*withReasons=*/true);
  for (const std::string_view entry : engine::Split(answer, ' ')) {
    const std::size_t comma = entry.find(',');
    // An entry needs exactly one comma: "camera,Ungranted" splits into key and state, while
    // "broken" and "a,b,c" are skipped.
    if (comma == entry.npos || entry.find(',', comma + 1) != entry.npos) continue;
    disallowed.emplace_back(entry.substr(0, comma), ReadResult(entry.substr(comma + 1)));
  }
  return disallowed;
}

std::vector<std::string> Permissions::DisallowedPermissionsInternal(std::span<const std::string> permissionKeys) const {
  std::vector<std::string> disallowed;
  const std::string answer = CheckPermissions(permissionKeys, /*withReasons=*/false);
  // Without reasons, the answer is a plain list of keys, so commas separate the entries here, not
  // spaces.
  for (const std::string_view key : engine::Split(answer, ',')) disallowed.emplace_back(key);
  return disallowed;
}

void Permissions::LaunchAppSettings() { DeviceBridge::Instance().LaunchAppSettings(); }

}  // namespace Hux
