#pragma once

#include <string>
#include <string_view>

#include "engine/core/Json.h"

namespace Hux {

// A hint about an item for sale: a picture, a text, or both. Dot::List makes these from backend data.
struct ImageWithDescription {
  // `cdn` is the address of the content server. It is put before the names of images that are stored there.
  ImageWithDescription(std::string_view cdn, const engine::Json& data);
  bool IsValid() const { return !Image.empty() || !Description.empty(); }
  std::string ToString() const;

  bool S3;  // whether the image is on the content server
  std::string Image;
  std::string Description;
};

}  // namespace Hux
