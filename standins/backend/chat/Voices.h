#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <utility>

#include "standins/backend/Call.h"

namespace standins {

// All that text/standins/chat.json tells: what people say, and the first mail.
class Voices : public Service {
 public:
  void Load(Call& call) override;
  // What one of these people has said, in another language; empty for what none of them says.
  std::string Translate(std::string_view line, std::string_view language) const;

  engine::Json text;

 private:
  void Add(const engine::Json& lines);

  // By each line: the table of all languages that it is from, and its place there, which it has in each of them.
  std::map<std::string, std::pair<engine::Json, std::size_t>, std::less<>> places_;
};

// The player signs in: somebody has talked in the room for everybody, and goes on while anybody is there.
void TalkOn(Call& call);
// A player has said something: one of those who hear it answers. To who has just come, they say "welcome".
void AnswerTo(Call& call, std::int64_t uid, const std::string& room, std::string_view kind = "answers");

}  // namespace standins
