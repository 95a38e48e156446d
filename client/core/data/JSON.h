#pragma once

#include <iosfwd>
#include <string>
#include <string_view>

#include "engine/core/Json.h"
#include "engine/core/Stream.h"

namespace Hux {

// Reads and writes the JSON of the backend, caches and settings. Reading is lenient in fixed ways: commas may be
// missing or repeated, text after the value is ignored, and a broken member of a table becomes null. An exponent needs
// a fraction before it: 1e5 is rejected, 1.0e5 is a number. For files that people write, use engine::ReadJson.
class JSON {
 public:
  // JSON text to insert into a tree. It is written unchanged and unchecked.
  struct Fragment {
    std::string JsonString;
    operator engine::Json() const { return engine::Json::Fragment(JsonString); }
  };

  // An object that can be written as a table.
  struct IDictionaryConvertable {
    virtual ~IDictionaryConvertable() = default;
    virtual engine::Json ToDictionary() const = 0;
  };

  // Returns null if the text is rejected.
  static engine::Json Parse(std::string_view json);
  // Reads the stream to its end and closes it. Throws if reading fails or the stream has more than 32 MB.
  static engine::Json Parse(engine::Stream& stream);

  // Returns compact ASCII text; empty if the tree cannot be written.
  static std::string Stringify(const engine::Json& value);
  static std::string Stringify(const IDictionaryConvertable& value);
  // These two return whether everything was written.
  static bool Stringify(const engine::Json& value, engine::Stream& stream);  // closes the stream
  static bool Stringify(const engine::Json& value, std::ostream& writer);    // leaves it open
};

}  // namespace Hux
