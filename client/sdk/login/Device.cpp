#include "client/sdk/login/Device.h"

#include "client/core/runtime/Version.h"
#include "engine/core/Guid.h"
#include "engine/platform/Preferences.h"

namespace Hux::Zentro {
namespace {

constexpr std::string_view kKey = "udid";

std::string Keep(std::string identifier) {
  engine::preferences::SetText(kKey, identifier);
  engine::preferences::SaveNow();  // for a second game that starts now
  return identifier;
}

}  // namespace

std::string Device::UniqueIdentifier() {
  std::string identifier = engine::preferences::Text(kKey);
  if (!identifier.empty()) return identifier;
  // If the game was started twice, the other one may have chosen an identifier since this one has read the preferences.
  engine::preferences::SaveNow();
  engine::preferences::Reload();
  identifier = engine::preferences::Text(kKey);
  if (!identifier.empty()) return identifier;
  identifier = Version::GetAndroidDeviceID();
  return identifier.empty() ? NewUniqueIdentifier() : Keep(identifier);
}

std::string Device::NewUniqueIdentifier() { return Keep(engine::Guid::New().ToString()); }

}  // namespace Hux::Zentro
