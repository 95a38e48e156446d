/*
 * Tests the signed text format by itself and then the preferences built on it. Values must come
 * back unchanged after a reload, and a text that was altered must read as if nothing were stored.
 * The forged texts are written through the engine's preferences, which bypasses signing.
 */
#include "client/core/data/SecurePrefs.h"

#include <gtest/gtest.h>

#include "client/core/data/SignedRequest.h"
#include "engine/platform/Preferences.h"

namespace Hux {
namespace {

using engine::Json;
namespace preferences = engine::preferences;

TEST(SignedRequest, KeepsItsTextFormatAndNeedsItsKey) {
  Hmac key = Hmac::Sha1(engine::AsBytes("key"));
  const std::string text = SignedRequest::Stringify(engine::Bytes{1, 0, 0, 0}, key);
  // The signature, a dot and the data, both in the URL form of Base64 without padding: AQAAAA is
  // 1, 0, 0, 0. Values that players have stored depend on this format.
  EXPECT_EQ(text, "HvGjaZtUM9cj0rE6NauZrdu-hGI.AQAAAA");
  EXPECT_EQ(SignedRequest::Parse(text, key), (engine::Bytes{1, 0, 0, 0}));
  Hmac other = Hmac::Sha1(engine::AsBytes("other"));
  EXPECT_FALSE(SignedRequest::Parse(text, other));
}

TEST(SecurePrefs, SurviveARestart) {
  const Json tree =
      Json::Table({{"id", "1"}, {"numbers", Json::List({1e16, 0.00005, -3.5, true, nullptr})}, {"é", "ü"}});
  SecurePrefs::SetInt("int", -5);
  SecurePrefs::SetFloat("float", 0.1f);
  SecurePrefs::SetString("text", "");
  SecurePrefs::SetJSON("tree", tree);
  preferences::Reload();
  EXPECT_EQ(SecurePrefs::GetInt("int", 7), -5);
  EXPECT_EQ(SecurePrefs::GetFloat("float"), 0.1f);
  // An empty string counts as stored, so the default is not used.
  EXPECT_EQ(SecurePrefs::GetString("text", "default"), "");
  EXPECT_EQ(SecurePrefs::GetJSON("tree"), tree);
  EXPECT_TRUE(SecurePrefs::GetJSON("text").IsNull());
  SecurePrefs::Set("int", std::nullopt);
  EXPECT_FALSE(preferences::Has("int"));
}

TEST(SecurePrefs, RejectForgedValues) {
  SecurePrefs::SetInt("coins", 1);
  const std::string stored = preferences::Text("coins");
  // Changes the signature first, then the data. The second to last character is used because four
  // bytes fill 32 of the 36 bits in six Base64 characters: changing A to B at the very end would
  // alter unused bits alone.
  for (const std::size_t index : {std::size_t{0}, stored.size() - 2}) {
    std::string forged = stored;
    forged[index] = forged[index] == 'A' ? 'B' : 'A';
    preferences::SetText("coins", forged);
    EXPECT_EQ(SecurePrefs::GetInt("coins", 7), 7) << forged;
  }
  // Texts of the wrong shape: no dot, one too many at either end, a shortened signature, and
  // nothing but a dot.
  for (const std::string& text : {std::string("1"), "." + stored, stored + ".", stored.substr(1), std::string(".")}) {
    preferences::SetText("coins", text);
    EXPECT_EQ(SecurePrefs::GetInt("coins", 7), 7) << text;
  }
  preferences::SetText("coins", stored);
  // The original text still works, so it was the changes that were rejected.
  EXPECT_EQ(SecurePrefs::GetInt("coins", 7), 1);
}

}  // namespace
}  // namespace Hux
