/*
 * Reads a hint from a table and completes the address of its image.
 */
#include "client/core/data/ImageWithDescription.h"

#include "client/core/data/Dot.h"

namespace Hux {

ImageWithDescription::ImageWithDescription(std::string_view cdn, const engine::Json& data)
    : S3(Dot::Bool("s3", data)), Image(Dot::String("img", data)), Description(Dot::String("desc", data)) {
  // An empty name stays empty; otherwise "cdn/" would make a hint without a picture valid.
  if (S3 && !Image.empty() && !cdn.empty()) Image = std::string(cdn) + "/" + Image;
}

std::string ImageWithDescription::ToString() const {
  return engine::Format("Image:{0} Description:{1} ", Image, Description);
}

}  // namespace Hux
