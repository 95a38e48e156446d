#pragma once

#include <string>
#include <utility>

#include "client/core/data/Id.h"

namespace Hux::Zentro {

// A Facebook user, for lists of friends.
struct FacebookUser {
  enum class ImageType { square, small, normal, large };

  explicit FacebookUser(std::string facebookId) : FacebookId(std::move(facebookId)) {}
  void Update(const engine::Json& table);  // copies the fields of the backend's record

  std::string GetImageUrl(ImageType type) const { return GetImageUrlForUser(FacebookId, type); }
  static std::string GetImageUrlForUser(const std::string& facebookId, ImageType type);
  static std::string GetImageUrlForUser(const std::string& facebookId, int width, int height);

  Id UserId;
  std::string FacebookId, FirstName, LastName, Email, Locale, GameCenterId;
  bool IsAppUser = false;  // whether the user also plays the game
};

}  // namespace Hux::Zentro
