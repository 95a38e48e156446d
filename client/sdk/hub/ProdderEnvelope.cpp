/*
 * Turns the frames of the push socket into a route with its message, and a route with a text into
 * the single frame that is sent. Read takes the first non-empty line of the header as the route
 * and the later ones as properties, then copies the other frames as data.
 */
#include "client/sdk/hub/ProdderEnvelope.h"

#include <fmt/format.h>

#include <stdexcept>

#include "engine/core/Text.h"

namespace Hux::Zentro {
namespace {

constexpr char RouteHeaderSeparator = '\n', HeaderKVSeparator = '=';

}  // namespace

// Needs at least one frame, because the first is read unchecked.
ProdderEnvelope ProdderEnvelope::Read(const Net::WebSocket::Frames& frames) {
  ProdderEnvelope envelope;
  ProdderMessage::Properties properties;
  for (std::string_view value : engine::Split(engine::AsText(frames.front().payload), RouteHeaderSeparator)) {
    if (value.empty()) continue;
    if (envelope.route.empty()) {
      envelope.route = value;
      continue;
    }
    if (value.find(HeaderKVSeparator) == std::string_view::npos)
      throw std::runtime_error("A push's header has a line without a value");
    // Splits at the first separator only: "key=a=b" has the value "a=b", and "empty=" has an empty
    // one.
    const std::string key(engine::TakeUntil(HeaderKVSeparator, value));
    if (!properties.emplace(key, value).second) throw std::runtime_error("A push's header names a key twice");
  }
  if (envelope.route.empty()) throw std::runtime_error("A push has no header");

  std::vector<engine::Bytes> data;
  for (std::size_t i = 1; i < frames.size(); ++i) data.push_back(frames[i].payload);
  envelope.message = std::make_shared<ProdderMessage>(std::move(properties), std::move(data));
  return envelope;
}

std::string ProdderEnvelope::Write(std::string_view route, std::string_view text) {
  return fmt::format("{}{}{}", route, RouteHeaderSeparator, text);
}

}  // namespace Hux::Zentro
