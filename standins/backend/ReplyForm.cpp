#include "standins/backend/ReplyForm.h"

#include "client/core/data/GzipStream.h"

namespace standins {

void SendReply(HttpAnswer& answer, std::string_view text, ReplyForm form, std::string_view type) {
  const HttpAnswer::Headers plain = {{"Content-Type", std::string(type)}}, gzip = {{"Content-Encoding", "gzip"}};
  const std::string_view firstHalf = text.substr(0, text.size() / 2);
  switch (form) {
    case ReplyForm::Plain: return answer.Send(200, text, plain);
    case ReplyForm::Chunked:
      answer.Begin(200, {}, plain);
      answer.Write(engine::AsBytes(firstHalf));
      return answer.Write(engine::AsBytes(text.substr(firstHalf.size())));
    case ReplyForm::Packed: return answer.Send(200, engine::AsText(Hux::PackText(text)), gzip);
    case ReplyForm::CutOff:
    case ReplyForm::Stalled:
      answer.Begin(200, text.size(), plain);
      answer.Write(engine::AsBytes(firstHalf));
      if (form == ReplyForm::Stalled) answer.WaitForEnd();
      return;
    case ReplyForm::WrongLength: answer.Begin(200, firstHalf.size(), plain); return answer.Write(engine::AsBytes(text));
    case ReplyForm::BrokenPacking: {
      engine::Bytes packedText = Hux::PackText(text);
      for (std::size_t i = packedText.size() / 2; i < packedText.size(); ++i)
        packedText[i] = static_cast<std::uint8_t>(~packedText[i]);
      return answer.Send(200, engine::AsText(packedText), gzip);
    }
    case ReplyForm::BrokenJson: return answer.Send(200, firstHalf, plain);
  }
}

}  // namespace standins
