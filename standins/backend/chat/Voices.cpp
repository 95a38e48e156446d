#include "standins/backend/chat/Voices.h"

#include <map>
#include <span>
#include <utility>
#include <vector>

#include "client/core/data/Dot.h"
#include "engine/core/Find.h"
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

constexpr double kMinPause = 120, kMaxPause = 300;  // seconds until the next line
constexpr double kAnswerDelay = 4;                  // seconds until an answer

// Returns an index that varies from call to call, but is not random: the order is always the same.
std::size_t Choose(Call& call, std::size_t count) {
  Json talk = call.world["chat-talk"];
  const std::int64_t number = talk["number"].Integer() + 1;
  talk.Set("number", number);
  return static_cast<std::size_t>(number * 2654435761 >> 7) % count;
}

// Makes one of these computer players say a line of that kind, in `language` if it has been translated. Uses lines for
// the speaker's own character if there are any. Prefers lines that the room no longer shows in any language, then the
// ones said longest ago.
void Speak(Call& call, std::span<const ComputerPlayer> people, const std::string& room, std::string_view kind,
           std::string_view language) {
  // Where each line, in English, was last said in the room's history; the oldest message has position 1.
  std::map<std::string, std::size_t, std::less<>> positions;
  std::size_t position = 0;
  const Voices& voices = call.Get<Voices>();
  for (const Json& item : ChatRooms::SaidIn(call, room))
    positions[voices.Translate(item["text"].Text(), "en")] = ++position;
  std::vector<std::pair<const ComputerPlayer*, std::string>> candidates;
  std::size_t lowestPosition = position;  // of the candidates; 0: the room no longer shows them
  for (const ComputerPlayer& person : people) {
    const Json ownLines = voices.text["characters"][person.character][kind];
    const Json lines = ownLines.IsNull() ? voices.text[kind] : ownLines;
    if (!lines.Has(language)) language = "en";
    for (const Json& line : lines[language].Items()) {
      const std::size_t* found = engine::FindByKey(positions, voices.Translate(line.Text(), "en"));
      const std::size_t linePosition = found ? *found : 0;
      if (linePosition > lowestPosition) continue;
      if (linePosition < lowestPosition) candidates.clear();
      lowestPosition = linePosition;
      candidates.emplace_back(&person, line.Text());
    }
  }
  if (candidates.empty()) return;
  const auto& [person, line] = candidates[Choose(call, candidates.size())];
  MarkActive(call, person->uid);
  NotifyOfMember(call, person->uid);  // before the message, so that its sender is shown as active
  call.Get<ChatRooms>().PostMessage(call, person->uid, room, line, Json::Table({{"lang", language}}));
}

std::string EverybodysRoom() { return "general" + std::string(ChatRooms::kPostfix); }

void PostInPublicRoom(Call& call, std::string_view language) {
  Speak(call, call.Get<PeopleBook>().people, EverybodysRoom(), "talk", language);
}

// Says a line in the public room, and plans the next one. Stops when nobody is connected.
void Talk(Call& call) {
  call.world["chat-talk"].Set("isPlanned", false);
  if (!call.backend.IsConnected(Call::kEverybody)) return;
  PostInPublicRoom(call, call.data["lang"].Text());
  KeepTalking(call);
}

// Returns the computer players who read what the speaker writes in a room.
std::vector<ComputerPlayer> ListenersIn(Call& call, const std::string& room, std::int64_t speaker) {
  const PeopleBook& book = call.Get<PeopleBook>();
  if (room == EverybodysRoom()) return book.people;
  std::vector<ComputerPlayer> listeners;
  const auto add = [&](std::int64_t uid) {
    if (const ComputerPlayer* person = book.Find(uid)) listeners.push_back(*person);
  };
  if (call.world["chat-private"].Has(room)) {
    for (const Json& each : call.world["chat-private"][room].Items()) add(each.Integer());
  } else {
    for (const std::int64_t each : MembersOf(call, Aid(AllianceOf(call, speaker)))) add(each);
  }
  return listeners;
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
  AddTranslations(text["welcome"]);
  for (const auto& [character, kinds] : text["characters"].Members()) {
    for (const auto& [kind, lines] : kinds.Members()) AddTranslations(lines);
  }
}

void Voices::AddTranslations(const Json& lines) {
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

void KeepTalking(Call& call) {
  const Json language = call.player.IsNull() ? call.data["lang"] : call.player["lang"];
  if (!call.world.Has("chat-" + EverybodysRoom())) {
    for (int i = 0; i < 2; ++i) PostInPublicRoom(call, language.Text());
  }
  Json talk = call.world["chat-talk"];
  if (talk["isPlanned"].Bool()) return;
  talk.Set("isPlanned", true);
  const double wait = kMinPause + static_cast<double>(Choose(call, static_cast<std::size_t>(kMaxPause - kMinPause)));
  call.Again(wait, Talk, Json::Table({{"lang", language}}));
}

void AnswerTo(Call& call, std::int64_t uid, const std::string& room, std::string_view kind) {
  Json answers = TableAt(call.world["chat-talk"], "answers");
  if (answers.Has(room)) return;  // an answer is already on its way
  if (ListenersIn(call, room, uid).empty()) return;
  answers.Set(room, true);
  call.Later(kAnswerDelay, AnswerInChat,
             Json::Table({{"uid", uid}, {"room", room}, {"kind", kind}, {"lang", call.players.Find(uid)["lang"]}}));
}

}  // namespace standins
