#include "client/sdk/login/DeviceAuthenticator.h"

#include "client/core/text/Localizer.h"
#include "client/sdk/login/Device.h"
#include "engine/platform/SystemInfo.h"

namespace Hux::Zentro {
namespace {

struct DefaultAuthData : AuthData {
  using AuthData::AuthData;
  std::string Name() const override { return Localizer::GetString("ID_ZENTRO_GUEST_ACCOUNT_NAME"); }
  std::string Email() const override { return {}; }
};

}  // namespace

// Sends the model as the name of the device, because owners often give it their own name, which is private.
void DeviceAuthenticator::Authenticate(bool /*silent*/, Action<const std::string&, const Json&> callback) {
  const std::string& model = engine::SystemInfo::Get().model;
  callback("", Json::Table({{"udid", Device::UniqueIdentifier()}, {"deviceModel", model}, {"deviceName", model}}));
}

std::shared_ptr<AuthData> DeviceAuthenticator::GetAuthData(const Json& record) {
  return std::make_shared<DefaultAuthData>(record, *this);
}

}  // namespace Hux::Zentro
