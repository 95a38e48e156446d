#include "client/sdk/store/PayoutSale.h"

#include <fmt/format.h>

#include "client/core/data/Dot.h"
#include "client/core/runtime/Time.h"

namespace Hux::Zentro {

using engine::Json;

static std::string PictureUrl(std::string_view key, const Json& data, bool isAtHost, const std::string& cdn) {
  const std::string name = Dot::String(key, data);
  return name.empty() || !isAtHost || cdn.empty() ? name : cdn + "/" + name;
}

PayoutSale::PayoutBanner::PayoutBanner(const Json& data, const std::string& cdn)
    : Title(Dot::String("title", data)),
      SubTitle(Dot::String("subtitle", data)),
      ChevronS3(Dot::Bool("cs3", data, /*defaultValue=*/true)),
      ImageS3(Dot::Bool("is3", data, /*defaultValue=*/true)) {
  Chevron = PictureUrl("chevron", data, ChevronS3, cdn);
  Image = PictureUrl("image", data, ImageS3, cdn);
}

std::string PayoutSale::PayoutBanner::ToString() const {
  return fmt::format("{}:{} Image:{} Chevron:{}", Title, SubTitle, Image, Chevron);
}

PayoutSale::PayoutSale(const Json& data, const std::string& cdn)
    : Title(Dot::String("title", data)),
      Description(Dot::String("desc", data)),
      ChevronS3(Dot::Bool("cs3", data, /*defaultValue=*/true)),
      ImageS3(Dot::Bool("is3", data, /*defaultValue=*/true)),
      FlashS3(Dot::Bool("fs3", data, ImageS3)),
      Colour(Dot::Colour("colour", data, engine::Color())),
      Notification(Dot::String("notification", data)),
      Banner(Dot::Object("banner", data), cdn),
      EndTime(Dot::Integer("endtime", data)) {
  Chevron = PictureUrl("chevron", data, ChevronS3, cdn);
  Image = PictureUrl("image", data, ImageS3, cdn);
  Flash = PictureUrl("flash", data, FlashS3, cdn);
}

std::int32_t PayoutSale::SecondsRemaining() const { return EndTime <= 0 ? -1 : EndTime - Time::Now(); }

std::string PayoutSale::ToString() const {
  return fmt::format("{}:{} Chevron:{} Image:{} Flash:{} Colour:({}, {}, {}, {}) Notification:{} Banner:{}", Title,
                     Description, Chevron, Image, Flash, Colour.r, Colour.g, Colour.b, Colour.a, Notification,
                     Banner.ToString());
}

}  // namespace Hux::Zentro
