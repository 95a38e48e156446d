#include "standins/backend/ReplyForm.h"

#include <zlib.h>

#include <string>

namespace standins {
namespace {

std::string Pack(std::string_view text) {
  constexpr int kGzip = 16;
  z_stream packer{};
  deflateInit2(&packer, Z_DEFAULT_COMPRESSION, Z_DEFLATED, MAX_WBITS + kGzip, 8, Z_DEFAULT_STRATEGY);
  std::string packed(deflateBound(&packer, text.size()), '\0');
  packer.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(text.data()));
  packer.avail_in = static_cast<uInt>(text.size());
  packer.next_out = reinterpret_cast<Bytef*>(packed.data());
  packer.avail_out = static_cast<uInt>(packed.size());
  deflate(&packer, Z_FINISH);
  packed.resize(packer.total_out);
  deflateEnd(&packer);
  return packed;
}

}  // namespace

void SendReply(HttpAnswer& answer, std::string_view text, ReplyForm form) {
  const HttpAnswer::Headers json = {{"Content-Type", "application/json"}}, gzip = {{"Content-Encoding", "gzip"}};
  const std::string_view half = text.substr(0, text.size() / 2);
  switch (form) {
    case ReplyForm::Plain: return answer.Send(200, text, json);
    case ReplyForm::Chunked:
      answer.Begin(200, {}, json);
      answer.Write(engine::AsBytes(half));
      return answer.Write(engine::AsBytes(text.substr(half.size())));
    case ReplyForm::Packed: return answer.Send(200, Pack(text), gzip);
    case ReplyForm::CutOff:
    case ReplyForm::Stalled:
      answer.Begin(200, text.size(), json);
      answer.Write(engine::AsBytes(half));
      if (form == ReplyForm::Stalled) answer.WaitForEnd();
      return;
    case ReplyForm::WrongLength: answer.Begin(200, half.size(), json); return answer.Write(engine::AsBytes(text));
    case ReplyForm::BrokenPacking: {
      std::string packed = Pack(text);
      for (std::size_t i = packed.size() / 2; i < packed.size(); ++i) packed[i] = static_cast<char>(~packed[i]);
      return answer.Send(200, packed, gzip);
    }
    case ReplyForm::BrokenJson: return answer.Send(200, half, json);
  }
}

}  // namespace standins
