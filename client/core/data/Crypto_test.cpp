#include "client/core/data/Crypto.h"

#include <gtest/gtest.h>

#include "client/core/data/Digest.h"
#include "client/core/data/Encoding.h"
#include "client/core/data/HmacStream.h"

namespace Hux {
namespace {

using engine::AsBytes;
using engine::Bytes;
using engine::MemoryStream;

std::string Hex(const Bytes& bytes) { return Encoding::ToHexString(bytes, 0); }

TEST(Digest, MatchesPublishedValues) {
  EXPECT_EQ(Hash::FNV32(""), -2128831035);
  EXPECT_EQ(Hash::StringHash("foobar"), 0x31f0b262);
  EXPECT_EQ(Hash::FNV32(AsBytes("bar"), Hash::FNV32("foo")), 0x31f0b262);
  EXPECT_EQ(Hash::FNV64(AsBytes("foobar"), Hash::HASH_INIT_64), 0x340d8765a4dda9c2);
  EXPECT_EQ(Hex(Digest::FNV64().Hash(AsBytes("foobar"))), "C2A9DDA465870D34");

  Digest fnv = Digest::FNV32();
  EXPECT_EQ(Hex(fnv.Hash(AsBytes("a"))), "7E5D0C05");
  EXPECT_EQ(Hex(fnv.Final()), "7E5D0C05");
  EXPECT_EQ(Hex(fnv.Reset().Final()), "C59D1C81");

  Digest sha1 = Digest::Sha1();
  for (int i = 0; i < 2; ++i) EXPECT_EQ(Hex(sha1.Hash(AsBytes("abc"))), "A9993E364706816ABA3E25717850C26C9CD0D89D");
  EXPECT_EQ(Hex(Digest::MD5().Hash(AsBytes("abc"))), "900150983CD24FB0D6963F7D28E17F72");
}

TEST(Hmac, SignsSeveralMessages) {
  Hmac hmac = Hmac::Sha1(AsBytes("Jefe"));
  for (int i = 0; i < 2; ++i) {
    EXPECT_EQ(Hex(hmac.Update("what do ya want ").Update("").Update("for nothing?").Final()),
              "EFFCDF6AE5EB2FA2D27416D5F184DF9C259A7C79");
  }
  EXPECT_EQ(Hex(hmac.Update("dropped").Reset().Update("what do ya want for nothing?").Final()),
            "EFFCDF6AE5EB2FA2D27416D5F184DF9C259A7C79");
  EXPECT_EQ(Hex(Hmac::Sha1({}).Final()), "FBDB1D1B18AA6C08324B7D64B71FB76370690E1D");
  EXPECT_EQ(Hex(Hmac::Sha1(Bytes(80, 0xAA)).Hash(AsBytes("Test Using Larger Than Block-Size Key - Hash Key First"))),
            "AA4AE5E15272D00E95705637CE8A3B55ED402112");
  EXPECT_THROW(Hmac(Digest::FNV32(), AsBytes("key")), std::runtime_error);
}

TEST(Crypto, EncryptsAndSignsStreams) {
  const Bytes key = Encoding::FromHexString("2b7e151628aed2a6abf7158809cf4f3c");
  MemoryStream zeros;
  Crypto::CreateEncryptionStream(key, zeros)->Write(Bytes(5));
  EXPECT_EQ(Hex(zeros.bytes), "7DF76B0C1A");  // start of the published ciphertext for 16 zeros

  const std::string text = std::string(5000, 'x') + "end";

  MemoryStream file;
  Hmac hmac = Hmac::Sha1(key);
  const auto cipher = Crypto::CreateEncryptionStream(key, file);
  HmacStream out(hmac, *cipher);
  out.Write(AsBytes(text).first(7));
  out.Write(AsBytes(text).subspan(7));
  cipher->Close();
  const Bytes mac = out.Final();
  EXPECT_EQ(mac, Hmac::Sha1(key).Hash(AsBytes(text)));
  ASSERT_EQ(file.bytes.size(), text.size());
  EXPECT_NE(engine::AsText(file.bytes), text);

  const auto plain = Crypto::CreateDecryptionStream(key, file);
  HmacStream in(hmac, *plain);
  std::string read;
  std::uint8_t block[100];
  while (const std::size_t count = in.Read(block)) read += engine::AsText({block, count});
  EXPECT_EQ(read, text);
  EXPECT_EQ(in.Final(), mac);

  EXPECT_THROW(Crypto::CreateEncryptionStream(AsBytes("short"), file), std::invalid_argument);
}

}  // namespace
}  // namespace Hux
