/*
 * Turns the message and each argument into text, fills the placeholders, and cuts the result if it
 * is too long.
 */
#include "client/core/runtime/Debug.h"

#include <vector>

#include "engine/core/Format.h"
#include "engine/core/Json.h"
#include "engine/core/Text.h"

namespace Hux {
namespace {

std::string TextOf(const engine::Json& value) {
  const bool isPlain = value.IsNumber() || value.IsText() || value.GetKind() == engine::Json::Kind::Bool;
  return isPlain ? engine::Printable(value).ToText() : value.ToText();
}

}  // namespace

std::string Debug::Format(const engine::Json& message, std::initializer_list<engine::Json> args) {
  std::string text = TextOf(message);
  // Without arguments, braces in the message stay as they are.
  if (args.size() > 0) {
    std::vector<std::string> texts;
    // Passed on as text, a number no longer reacts to a specifier: 255 in {1:X2} stays 255.
    for (const engine::Json& arg : args) texts.push_back(TextOf(arg));
    text = engine::FormatList(text, std::vector<engine::Printable>(texts.begin(), texts.end()));
  }
  // UTF-8 never has fewer bytes than UTF-16 has units, so short texts need no conversion. A
  // thousand "é" are 2000 bytes but 1000 units, and pass the second check.
  if (text.size() <= MaxLength) return text;
  const std::u16string units = engine::ToUtf16(text);
  if (units.size() <= MaxLength) return text;
  return engine::ToUtf8(units.substr(0, MaxLength)) + " [...TOO LONG/TRUNCATED, CHECK CONSOLE OUTPUT...]";
}

}  // namespace Hux
