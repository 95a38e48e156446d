#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>

namespace Hux {

// The components of a URL: scheme://user:password@host:port/path?query. An empty component counts as missing.
class Uri {
 public:
  enum class Component { Original, Protocol, User, Password, Host, Port, Path, Query, Count };

  Uri() = default;
  explicit Uri(std::string_view url) { Parse(url); }  // call Parse to learn whether the URL is valid
  // Returns false if there is no "scheme://" or the port is not a number. Components found before the error stay set.
  bool Parse(std::string_view url);

  std::string GetComponent(Component component, std::string_view defaultValue) const;
  void SetComponent(Component component, std::string_view value) { Piece(component) = value; }

  const std::string& Protocol() const { return Piece(Component::Protocol); }
  const std::string& Scheme() const { return Protocol(); }
  const std::string& User() const { return Piece(Component::User); }
  const std::string& Password() const { return Piece(Component::Password); }
  const std::string& Host() const { return Piece(Component::Host); }
  const std::string& Query() const { return Piece(Component::Query); }  // without its ?
  std::string Path() const;                                             // "/" if missing
  std::int32_t Port() const;                                            // the scheme's default port if missing
  std::int32_t GetDefaultPort() const;                                  // 0 if the scheme has none
  std::string HostAndPort() const;                                      // omits the scheme's default port
  std::string PathAndQuery() const;
  std::string ToString() const;
  void Print() const;

  // Escapes a text for use in a URL: every byte except letters, digits and -_.~ becomes % and its hexadecimal code.
  static std::string EscapeDataString(std::string_view text);
  // Joins the two with exactly one / between them.
  static std::string Combine(std::string_view first, std::string_view second);

 private:
  std::string& Piece(Component component) { return _components[static_cast<std::size_t>(component)]; }
  const std::string& Piece(Component component) const { return _components[static_cast<std::size_t>(component)]; }

  std::array<std::string, static_cast<std::size_t>(Component::Count)> _components;
};

}  // namespace Hux
