#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

#include "client/kernel/Vec3.h"
#include "engine/core/Json.h"

namespace WylGameplay {

// Encodes what a battle's server and its clients exchange as strings instead of JSON: exact positions, such as
// "3f800000|00000000|bf800000" for (1, 0, -1), and long strings, which are compressed and may arrive in pieces:
//
//   if (incoming.ReceiveData(piece) == BufferedNetworkData::RESULT_COMPLETE) Read(incoming.GetData());
//
// Malformed strings make these functions throw.
class BufferedNetworkData {
 public:
  enum ReceiveResult { RESULT_NONE, RESULT_NOT_COMPLETE, RESULT_COMPLETE };  // NONE: not a piece of a string

  static std::string Serialize(const Vec3& position);
  static Vec3 Deserialize(std::string_view text);
  static std::string FloatToHex(float value);
  static float HexToFloat(std::string_view text);

  static std::string compressString(std::string_view text);
  static std::string decompressString(std::string_view text);

  ReceiveResult ReceiveData(const engine::Json& table);
  std::string GetData();  // also resets this object for the next string
  void Reset();

 private:
  std::vector<std::string> m_receivedStrings;
  std::size_t m_receivedBufferCount = 0;
};

}  // namespace WylGameplay
