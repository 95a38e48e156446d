#pragma once

#include <string>
#include <string_view>

#include "engine/core/Json.h"
#include "engine/core/Stream.h"

namespace Hux {

// The JSON that the backend speaks and that caches and settings keep. It is read leniently in fixed ways: commas may be
// left out or repeated, text behind the value is ignored, a broken member of a table is null. An exponent needs a
// fraction before it: 1e5 is refused, 1.0e5 is a number. Files that people write are read by engine::ReadJson.
class JSON {
 public:
  // Ready JSON text to put into a tree. It is written as it is, unexamined.
  struct Fragment {
    std::string JsonString;
    operator engine::Json() const { return engine::Json::Fragment(JsonString); }
  };

  // An object that can be written as a table.
  struct IDictionaryConvertable {
    virtual ~IDictionaryConvertable() = default;
    virtual engine::Json ToDictionary() const = 0;
  };

  // Null when the text is not accepted.
  static engine::Json Parse(std::string_view json);
  // Reads the stream to its end and closes it. Throws what the stream throws, and when more than 32 MB come.
  static engine::Json Parse(engine::Stream& stream);

  // Compact text in plain ASCII; empty when the tree cannot be written.
  static std::string Stringify(const engine::Json& value);
  static std::string Stringify(const IDictionaryConvertable& value);
  static bool Stringify(const engine::Json& value, engine::Stream& stream);  // closes the stream
};

}  // namespace Hux
