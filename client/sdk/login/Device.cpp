#include "client/sdk/login/Device.h"

#include "client/core/runtime/Version.h"
#include "engine/core/Guid.h"
#include "engine/platform/Preferences.h"

namespace Hux::Zentro {
namespace {

constexpr std::string_view kKey = "udid";

std::string Keep(std::string identifier) {
  engine::preferences::SetText(kKey, identifier);
  engine::preferences::Save();
  return identifier;
}

}  // namespace

std::string Device::UniqueIdentifier() {
  std::string identifier = engine::preferences::Text(kKey);
  if (!identifier.empty()) return identifier;
  identifier = Version::GetAndroidDeviceID();
  return identifier.empty() ? NewUniqueIdentifier() : Keep(identifier);
}

std::string Device::NewUniqueIdentifier() { return Keep(engine::Guid::New().ToString()); }

}  // namespace Hux::Zentro
