#pragma once

#include <string>
#include <string_view>

#include "engine/core/Json.h"

namespace Hux {

// A hint that comes with an item for sale. Dot::List makes these from backend data.
struct ImageWithDescription {
  // An image that lies on the content server gets its whole address, `cdn` being where that server starts.
  ImageWithDescription(std::string_view cdn, const engine::Json& data);
  bool IsValid() const { return !Image.empty() || !Description.empty(); }
  std::string ToString() const;

  bool S3;  // whether the image lies on the content server
  std::string Image;
  std::string Description;
};

}  // namespace Hux
