/*
 * Turns positions and long texts into strings and back, and joins texts that arrive in pieces. A
 * position becomes the hexadecimal bits of its three floats, so it survives the round trip
 * exactly. A long text becomes Base64 over a length prefix and the compressed bytes. ReceiveData
 * puts pieces into slots by index, whatever their order of arrival; after RESULT_COMPLETE, GetData
 * joins the slots, empties the object and decompresses the joined text.
 */
#include "client/core/simulation/BufferedNetworkData.h"

#include <fmt/format.h>

#include <bit>
#include <charconv>
#include <cstdint>
#include <stdexcept>
#include <utility>

#include "client/core/data/Dot.h"
#include "client/core/data/Encoding.h"
#include "client/core/data/GzipStream.h"
#include "client/core/data/JSON.h"
#include "client/kernel/WylLogger.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

namespace WylGameplay {
namespace {

constexpr std::size_t kLengthSize = 4, kMaxTextSize = 16 << 20;
// Bounds the count that a message announces, because ReceiveData allocates that many strings at
// the first piece.
constexpr std::int64_t kMaxPieces = 4096;

}  // namespace

// ---- Positions

std::string BufferedNetworkData::FloatToHex(float value) {
  return fmt::format("{:08x}", std::bit_cast<std::uint32_t>(value));
}

float BufferedNetworkData::HexToFloat(std::string_view text) {
  std::uint32_t bits = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), bits, 16);
  // Parsing stops at the first character that is no hex digit, so "1.5" leaves a rest and fails
  // the second test. Empty text and values above 32 bits, such as "123456789", fail the first.
  if (error != std::errc() || end != text.data() + text.size())
    throw std::invalid_argument(fmt::format("invalid number \"{}\" of a position", text));
  return std::bit_cast<float>(bits);
}

std::string BufferedNetworkData::Serialize(const Vec3& position) {
  return fmt::format("{}|{}|{}", FloatToHex(position.x), FloatToHex(position.y), FloatToHex(position.z));
}

Vec3 BufferedNetworkData::Deserialize(std::string_view text) {
  Vec3 position;
  // Each pass takes one part off the front of `text`, so the order of the pointers must match the
  // order in Serialize.
  for (float* part : {&position.x, &position.y, &position.z}) *part = HexToFloat(engine::TakeUntil('|', text));
  return position;
}

// ---- Long strings

std::string BufferedNetworkData::compressString(std::string_view text) {
  engine::Bytes bytes(kLengthSize);
  // Writes the lowest byte first on every machine: a size of 300 gives 44, 1, 0, 0.
  for (std::size_t i = 0; i < kLengthSize; ++i) bytes[i] = static_cast<std::uint8_t>(text.size() >> (8 * i));
  const engine::Bytes compressed = Hux::CompressText(text);
  bytes.insert(bytes.end(), compressed.begin(), compressed.end());
  return Hux::Encoding::ToBase64String(bytes);
}

std::string BufferedNetworkData::decompressString(std::string_view text) {
  const engine::Bytes bytes = Hux::Encoding::FromBase64String(text);
  // Without this check, subspan below would start beyond the end of the bytes.
  if (bytes.size() < kLengthSize) throw std::invalid_argument("A compressed text has no length");
  std::size_t length = 0;
  for (std::size_t i = 0; i < kLengthSize; ++i) length |= std::size_t{bytes[i]} << (8 * i);
  std::string decompressed = Hux::DecompressText(engine::BytesView(bytes).subspan(kLengthSize), kMaxTextSize);
  if (decompressed.size() != length) throw std::invalid_argument("The length of a compressed text does not match");
  return decompressed;
}

BufferedNetworkData::ReceiveResult BufferedNetworkData::ReceiveData(const engine::Json& table) {
  if (!table.Has("chunks")) return RESULT_NONE;
  const std::int64_t count = Hux::Dot::Long("chunks", table);
  const std::int64_t index = Hux::Dot::Long("chunk", table);
  // Only the first piece sets the number of slots. A count outside 1 to 4096 leaves the vector
  // empty, so the range check below rejects any index.
  if (m_receivedStrings.empty() && count > 0 && count <= kMaxPieces)
    m_receivedStrings.resize(static_cast<std::size_t>(count));
  auto& log = WylCommon::WylLogger::GetLogger<BufferedNetworkData>();
  if (index < 0 || index >= std::ssize(m_receivedStrings)) {
    log.Error("ReceiveData index out of range chunk={0}", index);
    return RESULT_NOT_COMPLETE;
  }
  std::string& piece = m_receivedStrings[index];
  if (!piece.empty()) log.Error("ReceiveData index already set chunk={0}", index);
  piece = Hux::JSON::Parse(table["data"].Text())["keyData"].Text();
  return ++m_receivedBufferCount < m_receivedStrings.size() ? RESULT_NOT_COMPLETE : RESULT_COMPLETE;
}

std::string BufferedNetworkData::GetData() {
  std::string allPieces;
  for (const std::string& piece : std::exchange(m_receivedStrings, {})) allPieces += piece;
  // Comes before decompressing, so that a text that makes decompressString throw leaves nothing
  // behind for the next one.
  Reset();
  engine::log::Info("GetData compressedResult={}", allPieces);
  std::string result = decompressString(allPieces);
  engine::log::Info("GetData result={}", result);
  return result;
}

void BufferedNetworkData::Reset() {
  m_receivedStrings.clear();
  m_receivedBufferCount = 0;
}

}  // namespace WylGameplay
