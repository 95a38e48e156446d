/*
 * Copies the backend's records into a FacebookUser and builds the URLs of profile pictures. The
 * URLs are only formatted here, not requested, and they follow the current value of
 * FacebookAPI::Address.
 */
#include "client/sdk/login/FacebookUser.h"

#include <fmt/format.h>

#include "client/core/data/Dot.h"
#include "client/sdk/login/FacebookAPI.h"

namespace Hux::Zentro {
namespace {

std::string PictureUrl(const std::string& facebookId, const std::string& size) {
  return fmt::format("{}/{}/picture?return_ssl_resources=1&{}", FacebookAPI::Address, facebookId, size);
}

}  // namespace

void FacebookUser::Update(const engine::Json& table) {
  UserId = Dot::ZentroId("uid", table);
  // The current value is the default for the names and IsAppUser, so a partial record keeps them.
  // Email and Locale have no such default and are replaced by each record.
  FirstName = Dot::String("first_name", table, FirstName);
  LastName = Dot::String("last_name", table, LastName);
  Email = Dot::String("email", table);
  Locale = Dot::String("locale", table);
  IsAppUser = Dot::Bool("is_app_user", table, IsAppUser);
}

std::string FacebookUser::GetImageUrlForUser(const std::string& facebookId, ImageType type) {
  // The enumerator's name goes into the URL, as in "type=large", so renaming one changes the
  // request.
  return PictureUrl(facebookId, fmt::format("type={}", engine::EnumName(type)));
}

std::string FacebookUser::GetImageUrlForUser(const std::string& facebookId, int width, int height) {
  return PictureUrl(facebookId, fmt::format("width={}&height={}", width, height));
}

}  // namespace Hux::Zentro
