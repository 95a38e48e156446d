#include "client/core/data/Crypto.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <stdexcept>

#include "client/core/data/Encoding.h"
#include "engine/core/Stream.h"

namespace Hux {
namespace {

using engine::BytesView;
using engine::Stream;

class Cipher {
 public:
  Cipher(bool encrypt, BytesView key) : context_(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free) {
    const EVP_CIPHER* type = key.size() == 16   ? EVP_aes_128_cfb128()
                             : key.size() == 24 ? EVP_aes_192_cfb128()
                             : key.size() == 32 ? EVP_aes_256_cfb128()
                                                : nullptr;
    if (!type) throw std::invalid_argument("an AES key has 16, 24 or 32 bytes");
    constexpr std::uint8_t kInitializationVector[16] = {};
    Check(EVP_CipherInit_ex(context_.get(), type, nullptr, key.data(), kInitializationVector, encrypt));
  }

  // `from` and `to` may be the same memory.
  void Apply(BytesView from, std::uint8_t* to) {
    int size = 0;
    Check(EVP_CipherUpdate(context_.get(), to, &size, from.data(), static_cast<int>(from.size())));
  }

 private:
  static void Check(int result) {
    if (result != 1) throw std::runtime_error("a cipher failed");
  }
  std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> context_;
};

class EncryptionStream : public Stream {
 public:
  EncryptionStream(BytesView key, Stream& stream) : cipher_(/*encrypt=*/true, key), stream_(stream) {}
  void Write(BytesView bytes) override {
    std::uint8_t block[4096];
    while (!bytes.empty()) {
      const BytesView part = bytes.first(std::min(bytes.size(), sizeof block));
      cipher_.Apply(part, block);
      stream_.Write({block, part.size()});
      bytes = bytes.subspan(part.size());
    }
  }
  void Flush() override { stream_.Flush(); }
  void Close() override { stream_.Close(); }

 private:
  Cipher cipher_;
  Stream& stream_;
};

class DecryptionStream : public Stream {
 public:
  DecryptionStream(BytesView key, Stream& stream) : cipher_(/*encrypt=*/false, key), stream_(stream) {}
  std::size_t Read(std::span<std::uint8_t> into) override {
    constexpr std::size_t kMaxPart = 1 << 20;  // the cipher takes sizes as int
    const std::size_t count = stream_.Read(into.first(std::min(into.size(), kMaxPart)));
    if (count > 0) cipher_.Apply(into.first(count), into.data());
    return count;
  }
  void Close() override { stream_.Close(); }

 private:
  Cipher cipher_;
  Stream& stream_;
};

}  // namespace

engine::Bytes Crypto::CreateKey(std::string_view text) { return Encoding::GetBytes(text); }

engine::Bytes Crypto::RandomBytes(std::size_t length) {
  engine::Bytes bytes(length);
  if (RAND_bytes(bytes.data(), static_cast<int>(length)) != 1)
    throw std::runtime_error("the system provides no random numbers");
  return bytes;
}

std::unique_ptr<Stream> Crypto::CreateEncryptionStream(BytesView key, Stream& stream) {
  return std::make_unique<EncryptionStream>(key, stream);
}

std::unique_ptr<Stream> Crypto::CreateDecryptionStream(BytesView key, Stream& stream) {
  return std::make_unique<DecryptionStream>(key, stream);
}

}  // namespace Hux
