#include "standins/backend/chat/Voices.h"

#include <map>
#include <span>
#include <utility>
#include <vector>

#include "client/core/data/Dot.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"
#include "standins/backend/Backend.h"
#include "standins/backend/chat/ChatRooms.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Alliances.h"
#include "standins/backend/routes/Deeds.h"
#include "standins/backend/routes/People.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

constexpr double kSoonest = 120, kLatest = 300;  // seconds until the next line
constexpr double kAnswers = 4;                   // seconds until an answer

// Returns an index that varies from call to call, but is not random: the order is always the same.
std::size_t Choose(Call& call, std::size_t count) {
  Json dice = call.world["chat-talk"];
  const std::int64_t number = dice["number"].Integer() + 1;
  dice.Set("number", number);
  return static_cast<std::size_t>(number * 2654435761 >> 7) % count;
}

// Makes one of these computer players say a line of that kind, in `language` if it has been translated. Uses lines for
// the speaker's own character if there are any. Prefers lines that the room no longer shows in any language, then the
// ones said longest ago.
void Speak(Call& call, std::span<const ComputerPlayer> people, const std::string& room, std::string_view kind,
           std::string_view language) {
  std::map<std::string, std::size_t, std::less<>> saidAt;
  std::size_t oldest = 0;
  const Voices& voices = call.Get<Voices>();
  for (const Json& item : ChatRooms::SaidIn(call, room)) saidAt[voices.Translate(item["text"].Text(), "en")] = ++oldest;
  std::vector<std::pair<const ComputerPlayer*, std::string>> choice;
  for (const ComputerPlayer& person : people) {
    const Json ownLines = voices.text["characters"][person.character][kind];
    const Json lines = ownLines.IsNull() ? voices.text[kind] : ownLines;
    if (!lines.Has(language)) language = "en";
    for (const Json& line : lines[language].Items()) {
      const std::size_t* found = engine::FindByKey(saidAt, voices.Translate(line.Text(), "en"));
      const std::size_t at = found ? *found : 0;
      if (at > oldest) continue;
      if (at < oldest) choice.clear();
      oldest = at;
      choice.emplace_back(&person, line.Text());
    }
  }
  if (choice.empty()) return;
  const auto& [person, line] = choice[Choose(call, choice.size())];
  MarkActive(call, person->uid);
  NotifyOfMember(call, person->uid);  // before the message, so that its sender is shown as active
  call.Get<ChatRooms>().Say(call, person->uid, room, line, Json::Table({{"lang", language}}));
}

std::string EverybodysRoom() { return "general" + std::string(ChatRooms::kPostfix); }

void SayInPublicRoom(Call& call, std::string_view language) {
  Speak(call, call.Get<PeopleBook>().people, EverybodysRoom(), "talk", language);
}

void Talk(Call& call) {
  call.world["chat-talk"].Set("isPlanned", false);
  if (!call.backend.IsConnected(Call::kEverybody)) return;
  SayInPublicRoom(call, call.data["lang"].Text());
  TalkOn(call);
}

std::vector<ComputerPlayer> ListenersIn(Call& call, const std::string& room, std::int64_t speaker) {
  const PeopleBook& book = call.Get<PeopleBook>();
  if (room == EverybodysRoom()) return book.people;
  std::vector<ComputerPlayer> hearers;
  const auto add = [&](std::int64_t uid) {
    if (const ComputerPlayer* person = book.Find(uid)) hearers.push_back(*person);
  };
  if (call.world["chat-private"].Has(room)) {
    for (const Json& each : call.world["chat-private"][room].Items()) add(each.Integer());
  } else {
    for (const std::int64_t each : MembersOf(call, Aid(AllianceOf(call, speaker)))) add(each);
  }
  return hearers;
}

void AnswerInChat(Call& call) {
  TableAt(call.world["chat-talk"], "answers").Remove(call.data["room"].Text());
  const std::string room(call.data["room"].Text());
  Speak(call, ListenersIn(call, room, call.data["uid"].Integer()), room, call.data["kind"].Text("answers"),
        call.data["lang"].Text());
}

const Routes routes({{"EVENT chat-talk", Talk}, {"EVENT chat-reply", AnswerInChat}});

}  // namespace

void Voices::Load(Call& call) {
  if (!text.IsNull()) return;
  text = ReadTable(call.package, "text/standins/chat.json");
  Add(text["welcome"]);
  for (const auto& [character, kinds] : text["characters"].Members()) {
    for (const auto& [kind, lines] : kinds.Members()) Add(lines);
  }
}

void Voices::Add(const Json& lines) {
  for (const auto& [language, texts] : lines.Members()) {
    for (std::size_t index = 0; index < texts.Size(); ++index) {
      lines_.try_emplace(std::string(texts[index].Text()), lines, index);
    }
  }
}

std::string Voices::Translate(std::string_view line, std::string_view language) const {
  const auto* found = engine::FindByKey(lines_, line);
  if (!found) return "";
  const auto& [lines, index] = *found;
  return std::string(lines[language][index].Text());
}

void TalkOn(Call& call) {
  const Json language = call.player.IsNull() ? call.data["lang"] : call.player["lang"];
  if (!call.world.Has("chat-" + EverybodysRoom())) {
    for (int i = 0; i < 2; ++i) SayInPublicRoom(call, language.Text());
  }
  Json talk = call.world["chat-talk"];
  if (talk["isPlanned"].Bool()) return;
  talk.Set("isPlanned", true);
  const double wait = kSoonest + static_cast<double>(Choose(call, static_cast<std::size_t>(kLatest - kSoonest)));
  call.Again(wait, Talk, Json::Table({{"lang", language}}));
}

void AnswerTo(Call& call, std::int64_t uid, const std::string& room, std::string_view kind) {
  Json answers = TableAt(call.world["chat-talk"], "answers");
  if (answers.Has(room)) return;  // an answer is already on its way
  if (ListenersIn(call, room, uid).empty()) return;
  answers.Set(room, true);
  call.Later(kAnswers, AnswerInChat,
             Json::Table({{"uid", uid}, {"room", room}, {"kind", kind}, {"lang", call.players.Find(uid)["lang"]}}));
}

}  // namespace standins
