#pragma once

#include <string_view>

#include "standins/backend/HttpServer.h"

namespace standins {

// How a reply goes out. The first three are right, the others are for clients to cope with.
enum class ReplyForm {
  Plain,
  Chunked,
  Packed,         // as gzip
  CutOff,         // the connection ends after one half
  Stalled,        // nothing more comes after one half, but the connection stays
  WrongLength,    // one half is announced, all of it comes
  BrokenPacking,  // damaged gzip
  BrokenJson,     // one half of the text, and nothing says that there was more
};

void SendReply(HttpAnswer& answer, std::string_view text, ReplyForm form, std::string_view type = "application/json");

}  // namespace standins
