#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <utility>

#include "standins/backend/Call.h"

namespace standins {

// The contents of text/standins/chat.json: what computer players say, the mail for new players, and more.
class ChatTexts : public Service {
 public:
  void Load(Call& call) override;
  // Returns the translation of a line of the computer players; empty for any other text.
  std::string Translate(std::string_view line, std::string_view language) const;

  engine::Json data;

 private:
  void AddTranslations(const engine::Json& lines);

  // For each line: a table with an array of lines for each language, and the line's index, which is the same in all
  // arrays.
  std::map<std::string, std::pair<engine::Json, std::size_t>, std::less<>> lines_;
};

// Called when the player signs in or reconnects: computer players talk in the public room for as long as anybody is
// connected.
void ScheduleTalk(Call& call);
// Called when a player has written something: one of the computer players in the room answers. With "welcome", they
// greet a new member; with "talk", they begin a conversation.
void ScheduleAnswer(Call& call, std::int64_t uid, const std::string& room, std::string_view kind = "answers");

}  // namespace standins
