#include "client/core/data/Uri.h"

#include <fmt/format.h>

#include <stdexcept>

#include "client/core/runtime/Debug.h"
#include "engine/core/Enum.h"
#include "engine/core/Text.h"

namespace Hux {
namespace {

constexpr std::string_view kUriCombineTrimChars = "/";

}  // namespace

bool Uri::Parse(std::string_view url) {
  _components = {};
  SetComponent(Component::Original, url);

  const auto colon = url.find(':');
  if (colon == 0 || colon == std::string_view::npos) return false;
  SetComponent(Component::Protocol, url.substr(0, colon));
  std::string_view rest = url.substr(colon);
  if (!rest.starts_with("://")) return false;
  rest.remove_prefix(3);

  if (Scheme() == "file") {  // skips the drive: C:/folder becomes /folder
    const auto drive = rest.find(":/");
    if (drive != std::string_view::npos && drive > 0) rest.remove_prefix(drive + 1);
  }

  if (const auto at = rest.find('@'); at < rest.find('/')) {
    const std::string_view user = rest.substr(0, at);
    const auto end = std::min(user.find(':'), user.size());
    SetComponent(Component::User, user.substr(0, end));
    SetComponent(Component::Password, user.substr(std::min(end + 1, user.size())));
    rest.remove_prefix(at + 1);
  }

  // Removes and returns the start of `rest`, up to the first character that is in `ends`. Also removes that character.
  char endCharacter = 0;
  const auto takePiece = [&](std::string_view ends) {
    const auto end = std::min(rest.find_first_of(ends), rest.size());
    const std::string_view piece = rest.substr(0, end);
    endCharacter = end < rest.size() ? rest[end] : '\0';
    rest.remove_prefix(std::min(end + 1, rest.size()));
    return piece;
  };
  SetComponent(Component::Host, takePiece("/?:"));
  if (endCharacter == 0) return true;
  if (endCharacter == ':') {
    const auto port = engine::TextToInteger(takePiece("/?"));
    if (!port) return false;
    SetComponent(Component::Port, std::to_string(*port));
  }

  // takePiece has removed a ? right after the host, so the query then becomes the path. Peers rely on this.
  const auto query = std::min(rest.find('?'), rest.size());
  SetComponent(Component::Path, fmt::format("/{}", rest.substr(0, query)));
  SetComponent(Component::Query, rest.substr(std::min(query + 1, rest.size())));
  return true;
}

std::string Uri::GetComponent(Component component, std::string_view defaultValue) const {
  return Piece(component).empty() ? std::string(defaultValue) : Piece(component);
}

std::string Uri::Path() const { return GetComponent(Component::Path, "/"); }

std::int32_t Uri::Port() const {
  const std::string& text = Piece(Component::Port);
  if (text.empty()) return GetDefaultPort();
  const auto port = engine::TextToInteger(text);
  if (!port) throw std::invalid_argument("the port is not a number: " + text);
  return *port;
}

std::int32_t Uri::GetDefaultPort() const {
  const std::string& protocol = Protocol();
  if (protocol == "http" || protocol == "ws") return 80;
  if (protocol == "https" || protocol == "wss") return 443;
  if (protocol == "ssh") return 22;
  if (protocol == "ftp") return 21;
  return 0;
}

std::string Uri::HostAndPort() const {
  return Port() == GetDefaultPort() ? Host() : fmt::format("{}:{}", Host(), Port());
}

std::string Uri::PathAndQuery() const { return Query().empty() ? Path() : fmt::format("{}?{}", Path(), Query()); }

std::string Uri::ToString() const {
  std::string user = User();
  if (!user.empty() && !Password().empty()) user += ":" + Password();
  if (!user.empty()) user += "@";
  return fmt::format("{}://{}{}{}", Protocol(), user, HostAndPort(), PathAndQuery());
}

void Uri::Print() const {
  for (std::size_t i = 0; i < _components.size(); ++i) {
    Debug::Log("Component {0}:{1}", engine::EnumName(static_cast<Component>(i)), _components[i]);
  }
}

std::string Uri::EscapeDataString(std::string_view text) {
  std::string escaped;
  for (const char character : text) {
    if (engine::IsAsciiLetter(character) || engine::IsAsciiDigit(character) ||
        std::string_view("-_.~").find(character) != std::string_view::npos) {
      escaped += character;
    } else {
      escaped += fmt::format("%{:02X}", static_cast<unsigned char>(character));
    }
  }
  return escaped;
}

std::string Uri::Combine(std::string_view first, std::string_view second) {
  const auto last = first.find_last_not_of(kUriCombineTrimChars);
  first = last == std::string_view::npos ? std::string_view() : first.substr(0, last + 1);
  second.remove_prefix(std::min(second.find_first_not_of(kUriCombineTrimChars), second.size()));
  return fmt::format("{}{}{}", first, first.empty() || second.empty() ? "" : "/", second);
}

}  // namespace Hux
