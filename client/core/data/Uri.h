#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

namespace Hux {

// A URL in its pieces: scheme://user:password@host:port/path?query. A piece that is empty counts as absent.
class Uri {
 public:
  enum class Component { Original, Protocol, User, Password, Host, Port, Path, Query, Count };

  Uri() = default;
  explicit Uri(std::string_view url) { Parse(url); }  // call Parse to learn whether the URL is valid
  // False when there is no "scheme://" or the port is no number; what was found before that stays set.
  bool Parse(std::string_view url);

  std::string GetComponent(Component component, std::string_view otherwise) const;
  void SetComponent(Component component, std::string_view value) { Piece(component) = value; }

  const std::string& Protocol() const { return Piece(Component::Protocol); }
  const std::string& Scheme() const { return Protocol(); }
  const std::string& User() const { return Piece(Component::User); }
  const std::string& Password() const { return Piece(Component::Password); }
  const std::string& Host() const { return Piece(Component::Host); }
  const std::string& Query() const { return Piece(Component::Query); }  // without its ?
  std::string Path() const;                                             // "/" when there is none
  std::int32_t Port() const;                                            // the scheme's when none is given
  std::int32_t GetDefaultPort() const;                                  // 0 when the scheme has none
  std::string HostAndPort() const;                                      // without the scheme's own port
  std::string PathAndQuery() const;
  std::string ToString() const;
  void Print() const;

  // Escapes a text for use in a URL: every byte but letters, digits and -_.~ becomes % and its number.
  static std::string EscapeDataString(std::string_view text);
  // The two with exactly one / between them.
  static std::string Combine(std::string_view first, std::string_view second);

 private:
  std::string& Piece(Component component) { return _components[static_cast<std::size_t>(component)]; }
  const std::string& Piece(Component component) const { return _components[static_cast<std::size_t>(component)]; }

  std::array<std::string, static_cast<std::size_t>(Component::Count)> _components;
};

}  // namespace Hux
