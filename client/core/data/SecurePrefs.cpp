/*
 * Keeps typed values in the engine's preferences as signed texts. The setters turn their value
 * into bytes and end in Set, which signs and saves them; the getters start from Get, which returns
 * nothing if the text is missing or its signature does not match. Numbers take four bytes, and
 * JSON is stored as a string.
 */
#include "client/core/data/SecurePrefs.h"

#include <array>
#include <bit>
#include <stdexcept>

#include "client/core/data/Crypto.h"
#include "client/core/data/Encoding.h"
#include "client/core/data/JSON.h"
#include "client/core/data/SignedRequest.h"
#include "engine/assets/Resources.h"
#include "engine/assets/TextAsset.h"
#include "engine/core/Text.h"
#include "engine/platform/Preferences.h"

namespace Hux {
namespace {

// Changing this key would make everything that players have stored unreadable.
Hmac& SigningKey() {
  // Created at first use, since it needs a loaded resource. If that throws, the next call tries
  // again. The object is never deleted, so it can still be used while the program shuts down.
  static Hmac& key = []() -> Hmac& {
    const auto* text = engine::resources::Load<engine::TextAsset>("preferences_key");
    if (!text) throw std::runtime_error("cannot sign preferences: the text preferences_key is missing");
    // Trimmed, so that a line break at the end of the text does not become part of the key.
    return *new Hmac(Hmac::Sha1(Crypto::CreateKey(engine::Trim(text->Text()))));
  }();
  return key;
}

// Returns four bytes, the least significant first.
engine::Bytes ToBytes(std::uint32_t bits) {
  engine::Bytes bytes(4);
  // The shifts make the result independent of the machine's byte order: -5 is FFFFFFFB and gives
  // FB FF FF FF.
  for (std::size_t i = 0; i < 4; ++i) bytes[i] = static_cast<std::uint8_t>(bits >> 8 * i);
  return bytes;
}

std::uint32_t ToBits(const engine::Bytes& bytes) {
  // Needs at least four bytes; further ones are ignored.
  if (bytes.size() < 4) throw std::invalid_argument("a preference was stored as another type");
  std::uint32_t bits = 0;
  // Widened before the shift, because a byte would otherwise become a signed int, which a shift by
  // 24 can overflow.
  for (std::size_t i = 0; i < 4; ++i) bits |= std::uint32_t{bytes[i]} << 8 * i;
  return bits;
}

}  // namespace

std::optional<engine::Bytes> SecurePrefs::Get(std::string_view key) {
  const std::string text = engine::preferences::Text(GetKey(key));
  // An empty text means that nothing is stored. A stored empty string differs from it, as its text
  // still has a signature.
  return text.empty() ? std::nullopt : SignedRequest::Parse(text, SigningKey());
}

void SecurePrefs::Set(std::string_view key, const std::optional<engine::Bytes>& data) {
  // DeleteKey saves too, so nothing is left to do here.
  if (!data) return DeleteKey({key});
  engine::preferences::SetText(GetKey(key), SignedRequest::Stringify(*data, SigningKey()));
  Save();
}

std::int32_t SecurePrefs::GetInt(std::string_view key, std::int32_t defaultValue) {
  const auto data = Get(key);
  return data ? static_cast<std::int32_t>(ToBits(*data)) : defaultValue;
}
void SecurePrefs::SetInt(std::string_view key, std::int32_t value) {
  Set(key, ToBytes(static_cast<std::uint32_t>(value)));
}

float SecurePrefs::GetFloat(std::string_view key, float defaultValue) {
  const auto data = Get(key);
  // Copies the bits, so the number comes back exactly as it was stored.
  return data ? std::bit_cast<float>(ToBits(*data)) : defaultValue;
}
void SecurePrefs::SetFloat(std::string_view key, float value) {
  Set(key, ToBytes(std::bit_cast<std::uint32_t>(value)));
}

std::string SecurePrefs::GetString(std::string_view key, std::string_view defaultValue) {
  const auto data = Get(key);
  return data ? Encoding::GetString(*data) : std::string(defaultValue);
}
void SecurePrefs::SetString(std::string_view key, std::string_view value) { Set(key, Encoding::GetBytes(value)); }

// A missing key gives an empty string, which parses to null.
engine::Json SecurePrefs::GetJSON(std::string_view key) { return JSON::Parse(GetString(key)); }
std::string SecurePrefs::SetJSON(std::string_view key, const engine::Json& json) {
  std::string text = JSON::Stringify(json);
  SetString(key, text);
  return text;
}

void SecurePrefs::DeleteKey(std::initializer_list<std::string_view> keys) {
  for (const std::string_view key : keys) engine::preferences::Delete(GetKey(key));
  // Saves once, however many keys were deleted.
  Save();
}

void SecurePrefs::Save() { engine::preferences::Save(); }

}  // namespace Hux
