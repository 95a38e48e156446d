/*
 * Supplies what the game shows for Apple identities and switches off the marketing mail tied to
 * them.
 */
#include "client/sdk/login/AppleAuthenticator.h"

#include "client/core/data/Dot.h"
#include "client/core/text/Localizer.h"

namespace Hux::Zentro {
namespace {

struct AppleAuthData : AuthData {
  using AuthData::AuthData;
  // A record without a name falls back to the localized guest name.
  std::string Name() const override {
    return Dot::String("name", Data(), std::nullopt).value_or(Localizer::GetString("ID_ZENTRO_GUEST_ACCOUNT_NAME"));
  }
  std::string Email() const override { return Dot::String("email", Data()); }
};

}  // namespace

std::shared_ptr<AuthData> AppleAuthenticator::GetAuthData(const Json& record) {
  return std::make_shared<AppleAuthData>(record, *this);
}

void AppleAuthenticator::MaybeClearAppboy() {
  // The flag is cleared below, so repeated calls do nothing until it is set again.
  if (!BrazeLinked()) return;
  MarketingProfile::Instance().SetEmailSubscription(false);
  BrazeLinked.Set(false);
}

}  // namespace Hux::Zentro
