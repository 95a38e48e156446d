#pragma once

#include <string_view>

#include "standins/backend/HttpServer.h"

namespace standins {

// How a reply is sent. `Plain`, `Chunked` and `Packed` are valid; all others test how clients handle faults.
enum class ReplyForm {
  Plain,
  Chunked,
  Packed,         // as gzip
  CutOff,         // the connection ends after one half
  Stalled,        // the connection stays open, but nothing comes after one half
  WrongLength,    // announces the length of one half, but sends everything
  BrokenPacking,  // damaged gzip
  BrokenJson,     // only one half of the text, as if it were complete
};

void SendReply(HttpResponse& response, std::string_view text, ReplyForm form,
               std::string_view type = "application/json");

}  // namespace standins
