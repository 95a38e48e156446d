#include "client/core/data/Digest.h"

#include <openssl/evp.h>

#include <stdexcept>

namespace Hux {
namespace {

class LibraryDigest : public DigestAlgorithm {
 public:
  explicit LibraryDigest(const EVP_MD* type) : type_(type), context_(EVP_MD_CTX_new(), EVP_MD_CTX_free) {
    LibraryDigest::Reset();
  }
  const char* AlgorithmName() const override { return EVP_MD_get0_name(type_); }
  std::size_t GetDigestSize() const override { return static_cast<std::size_t>(EVP_MD_get_size(type_)); }
  std::size_t GetByteLength() const override { return static_cast<std::size_t>(EVP_MD_get_block_size(type_)); }
  void BlockUpdate(engine::BytesView input) override {
    Check(EVP_DigestUpdate(context_.get(), input.data(), input.size()));
  }
  std::size_t DoFinal(std::span<std::uint8_t> output) override {
    if (output.size() < GetDigestSize()) throw std::out_of_range("the output is too small for the digest");
    Check(EVP_DigestFinal_ex(context_.get(), output.data(), nullptr));
    Reset();
    return GetDigestSize();
  }
  void Reset() override { Check(EVP_DigestInit_ex(context_.get(), type_, nullptr)); }

 private:
  static void Check(int result) {
    if (result != 1) throw std::runtime_error("a digest could not be computed");
  }
  const EVP_MD* type_;
  std::unique_ptr<EVP_MD_CTX, void (*)(EVP_MD_CTX*)> context_;
};

template <class Word>
std::size_t WriteLittleEndian(Word hash, std::span<std::uint8_t> output) {
  if (output.size() < sizeof hash) throw std::out_of_range("the output is too small for the digest");
  for (std::size_t i = 0; i < sizeof hash; ++i) output[i] = static_cast<std::uint8_t>(hash >> 8 * i);
  return sizeof hash;
}

}  // namespace

Digest Digest::Sha1() { return Digest(std::make_unique<LibraryDigest>(EVP_sha1())); }
Digest Digest::MD5() { return Digest(std::make_unique<LibraryDigest>(EVP_md5())); }
Digest Digest::FNV32() { return Digest(std::make_unique<FNV32_Digest>()); }
Digest Digest::FNV64() { return Digest(std::make_unique<FNV64_Digest>()); }

Digest& Digest::Reset() {
  _digest->Reset();
  return *this;
}

Digest& Digest::Update(engine::BytesView data) {
  _digest->BlockUpdate(data);
  return *this;
}

engine::Bytes Digest::Final() {
  engine::Bytes result(DigestSize());
  _digest->DoFinal(result);
  return result;
}

std::size_t FNV32_Digest::DoFinal(std::span<std::uint8_t> output) { return WriteLittleEndian(_hash, output); }
std::size_t FNV64_Digest::DoFinal(std::span<std::uint8_t> output) { return WriteLittleEndian(_hash, output); }

}  // namespace Hux
