#pragma once

#include <cstdint>
#include <limits>
#include <string>

#include "client/sdk/chat/MessengerMessage.h"

namespace Hux::Zentro {

// Announces a season.
class SeasonsMessage : public MessengerMessage {
 public:
  SeasonsMessage(std::int32_t index, const std::string& cdn, const Json& data);
  std::string ToString() const override;

  std::string Image;         // tag of the key art
  std::string PreviewImage;  // URL
  std::string Subtitle, Timestamp, Body;
  bool CtaButtonA = false, CtaButtonB = false;
  bool Expires = false;
  std::int64_t Expiration = std::numeric_limits<std::int64_t>::min();  // in seconds, if `Expires`
};

}  // namespace Hux::Zentro
