#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>
#include <utility>

#include "client/core/data/Hash.h"

namespace Hux {

// The algorithm that a Digest uses.
class DigestAlgorithm {
 public:
  virtual ~DigestAlgorithm() = default;
  virtual const char* AlgorithmName() const = 0;
  virtual std::size_t GetDigestSize() const = 0;
  virtual std::size_t GetByteLength() const = 0;  // block size
  void Update(std::uint8_t byte) { BlockUpdate({&byte, 1}); }
  virtual void BlockUpdate(engine::BytesView input) = 0;
  virtual std::size_t DoFinal(std::span<std::uint8_t> output) = 0;  // returns the number of bytes written
  virtual void Reset() = 0;
};

// Computes the digest of all bytes so far. After Final, a SHA-1 or MD5 digest starts over, but an FNV digest continues
// until it is reset.
class Digest {
 public:
  explicit Digest(std::unique_ptr<DigestAlgorithm> digest) : _digest(std::move(digest)) {}
  static Digest Sha1();
  static Digest MD5();
  static Digest FNV32();
  static Digest FNV64();

  DigestAlgorithm& Implementation() const { return *_digest; }
  std::size_t DigestSize() const { return _digest->GetDigestSize(); }

  Digest& Reset();
  Digest& Update(engine::BytesView data);
  engine::Bytes Final();
  engine::Bytes Hash(engine::BytesView data) { return Update(data).Final(); }

 private:
  std::unique_ptr<DigestAlgorithm> _digest;
};

// The 32-bit FNV hash. DoFinal writes its least significant byte first.
class FNV32_Digest : public DigestAlgorithm {
 public:
  const char* AlgorithmName() const override { return "FVN32"; }
  std::size_t GetDigestSize() const override { return sizeof _hash; }
  std::size_t GetByteLength() const override { return 1; }
  void BlockUpdate(engine::BytesView input) override { _hash = static_cast<std::uint32_t>(Hash::FNV32(input, _hash)); }
  std::size_t DoFinal(std::span<std::uint8_t> output) override;
  void Reset() override { _hash = Hash::HASH_INIT_32; }

 private:
  std::uint32_t _hash = Hash::HASH_INIT_32;
};

class FNV64_Digest : public DigestAlgorithm {
 public:
  const char* AlgorithmName() const override { return "FVN64"; }
  std::size_t GetDigestSize() const override { return sizeof _hash; }
  std::size_t GetByteLength() const override { return 1; }
  void BlockUpdate(engine::BytesView input) override { _hash = static_cast<std::uint64_t>(Hash::FNV64(input, _hash)); }
  std::size_t DoFinal(std::span<std::uint8_t> output) override;
  void Reset() override { _hash = Hash::HASH_INIT_64; }

 private:
  std::uint64_t _hash = Hash::HASH_INIT_64;
};

}  // namespace Hux
