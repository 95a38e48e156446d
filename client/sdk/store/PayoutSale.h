#pragma once

#include <cstdint>
#include <string>

#include "engine/core/Json.h"
#include "engine/core/Math.h"

namespace Hux::Zentro {

// The announcement of a sale in the real-money store. Images hosted by the backend have URLs below `cdn`.
struct PayoutSale {
  struct PayoutBanner {
    std::string Title, SubTitle, Chevron, Image;
    bool ChevronS3 = true, ImageS3 = true;  // whether the backend hosts the chevron and the image

    PayoutBanner() = default;
    PayoutBanner(const engine::Json& data, const std::string& cdn);
    std::string ToString() const;
  };

  std::string Title, Description, Chevron, Image, Flash;
  bool ChevronS3 = true, ImageS3 = true, FlashS3 = true;
  engine::Color Colour;
  std::string Notification;
  PayoutBanner Banner;
  std::int32_t EndTime = 0;  // 0: no end

  PayoutSale(const engine::Json& data, const std::string& cdn);
  std::int32_t SecondsRemaining() const;  // -1 if there is no end; also negative once the sale is over
  std::string ToString() const;
};

}  // namespace Hux::Zentro
