/*
 * Sends a text as a reply with status 200, either in a valid form or with a deliberate fault for
 * testing clients. The faults come from sending only half of the text, announcing a length that
 * does not fit, or damaging the gzip data.
 */
#include "standins/backend/ReplyForm.h"

#include "client/core/data/GzipStream.h"

namespace standins {

void SendReply(HttpResponse& response, std::string_view text, ReplyForm form, std::string_view type) {
  const HttpResponse::Headers plain = {{"Content-Type", std::string(type)}}, gzip = {{"Content-Encoding", "gzip"}};
  // Seven bytes split into three and four; the split counts bytes, so it may fall inside a
  // character.
  const std::string_view firstHalf = text.substr(0, text.size() / 2);
  switch (form) {
    case ReplyForm::Plain: return response.Send(200, text, plain);
    case ReplyForm::Chunked:
      response.Begin(200, {}, plain);
      response.Write(engine::AsBytes(firstHalf));
      return response.Write(engine::AsBytes(text.substr(firstHalf.size())));
    // The gzip forms send no Content-Type, so `type` has no effect on them.
    case ReplyForm::Packed: return response.Send(200, engine::AsText(Hux::CompressText(text)), gzip);
    case ReplyForm::CutOff:
    case ReplyForm::Stalled:
      response.Begin(200, text.size(), plain);
      response.Write(engine::AsBytes(firstHalf));
      if (form == ReplyForm::Stalled) response.WaitForEnd();
      return;
    case ReplyForm::WrongLength:
      response.Begin(200, firstHalf.size(), plain);
      return response.Write(engine::AsBytes(text));
    case ReplyForm::BrokenPacking: {
      engine::Bytes packedText = Hux::CompressText(text);
      // Only the second half is inverted, so the data still starts as valid gzip and fails later,
      // during unpacking.
      for (std::size_t i = packedText.size() / 2; i < packedText.size(); ++i)
        packedText[i] = static_cast<std::uint8_t>(~packedText[i]);
      return response.Send(200, engine::AsText(packedText), gzip);
    }
    case ReplyForm::BrokenJson: return response.Send(200, firstHalf, plain);
  }
}

}  // namespace standins
