#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "standins/backend/Call.h"

namespace standins {

// All that text/standins/chat.json tells: what people say, and the first mail.
class Voices : public Service {
 public:
  void Load(Call& call) override;

  engine::Json text;
};

// The player signs in: somebody has talked in the room for everybody, and goes on while anybody is there.
void TalkOn(Call& call);
// A player has said something: one of those who hear it answers. To who has just come, they say "welcome".
void AnswerTo(Call& call, std::int64_t uid, const std::string& room, std::string_view kind = "answers");

}  // namespace standins
