#include "standins/backend/ReplyForm.h"

#include <zlib.h>

namespace standins {

engine::Bytes Pack(engine::BytesView bytes) {
  constexpr int kGzip = 16;
  z_stream packer{};
  deflateInit2(&packer, Z_DEFAULT_COMPRESSION, Z_DEFLATED, MAX_WBITS + kGzip, 8, Z_DEFAULT_STRATEGY);
  engine::Bytes packed(deflateBound(&packer, bytes.size()));
  packer.next_in = const_cast<Bytef*>(bytes.data());
  packer.avail_in = static_cast<uInt>(bytes.size());
  packer.next_out = packed.data();
  packer.avail_out = static_cast<uInt>(packed.size());
  deflate(&packer, Z_FINISH);
  packed.resize(packer.total_out);
  deflateEnd(&packer);
  return packed;
}

void SendReply(HttpAnswer& answer, std::string_view text, ReplyForm form, std::string_view type) {
  const HttpAnswer::Headers plain = {{"Content-Type", std::string(type)}}, gzip = {{"Content-Encoding", "gzip"}};
  const std::string_view half = text.substr(0, text.size() / 2);
  switch (form) {
    case ReplyForm::Plain: return answer.Send(200, text, plain);
    case ReplyForm::Chunked:
      answer.Begin(200, {}, plain);
      answer.Write(engine::AsBytes(half));
      return answer.Write(engine::AsBytes(text.substr(half.size())));
    case ReplyForm::Packed: return answer.Send(200, engine::AsText(Pack(engine::AsBytes(text))), gzip);
    case ReplyForm::CutOff:
    case ReplyForm::Stalled:
      answer.Begin(200, text.size(), plain);
      answer.Write(engine::AsBytes(half));
      if (form == ReplyForm::Stalled) answer.WaitForEnd();
      return;
    case ReplyForm::WrongLength: answer.Begin(200, half.size(), plain); return answer.Write(engine::AsBytes(text));
    case ReplyForm::BrokenPacking: {
      engine::Bytes packed = Pack(engine::AsBytes(text));
      for (std::size_t i = packed.size() / 2; i < packed.size(); ++i) packed[i] = static_cast<std::uint8_t>(~packed[i]);
      return answer.Send(200, engine::AsText(packed), gzip);
    }
    case ReplyForm::BrokenJson: return answer.Send(200, half, plain);
  }
}

}  // namespace standins
