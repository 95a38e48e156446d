#include "standins/backend/chat/ChatTexts.h"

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
#include "standins/backend/routes/ComputerActivity.h"
#include "standins/backend/routes/ComputerPlayers.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

constexpr double kMinPauseSeconds = 120, kMaxPauseSeconds = 300;  // between two lines of computer players
constexpr double kAnswerDelaySeconds = 4;                         // until a computer player answers

// Returns an index that varies from call to call, but is not random: the order is always the same.
std::size_t NextIndex(Call& call, std::size_t count) {
  Json talk = call.state["chat-talk"];
  const std::int64_t number = talk["number"].Integer() + 1;
  talk.Set("number", number);
  return static_cast<std::size_t>(number * 2654435761 >> 7) % count;
}

// Makes one of these computer players say a line of that kind, in `language` if it has been translated. Uses lines for
// the speaker's own character if there are any. Prefers lines that the room no longer shows in any language, then the
// ones said longest ago.
void SayLine(Call& call, std::span<const ComputerPlayer> speakers, const std::string& room, std::string_view kind,
             std::string_view language) {
  // Where each line, in English, was last said in the room's history; the oldest message has position 1.
  std::map<std::string, std::size_t, std::less<>> positions;
  std::size_t position = 0;
  const ChatTexts& texts = call.Get<ChatTexts>();
  for (const Json& item : ChatRooms::MessagesIn(call, room))
    positions[texts.Translate(item["text"].Text(), "en")] = ++position;
  std::vector<std::pair<const ComputerPlayer*, std::string>> candidates;
  std::size_t lowestPosition = position;  // of the candidates; 0: the room no longer shows them
  for (const ComputerPlayer& computerPlayer : speakers) {
    const Json ownLines = texts.data["characters"][computerPlayer.character][kind];
    const Json lines = ownLines.IsNull() ? texts.data[kind] : ownLines;
    if (!lines.Has(language)) language = "en";
    for (const Json& line : lines[language].Items()) {
      const std::size_t* found = engine::FindByKey(positions, texts.Translate(line.Text(), "en"));
      const std::size_t linePosition = found ? *found : 0;
      if (linePosition > lowestPosition) continue;
      if (linePosition < lowestPosition) candidates.clear();
      lowestPosition = linePosition;
      candidates.emplace_back(&computerPlayer, line.Text());
    }
  }
  if (candidates.empty()) return;
  const auto& [computerPlayer, line] = candidates[NextIndex(call, candidates.size())];
  MarkActive(call, computerPlayer->uid);
  NotifyOfMemberChange(call, computerPlayer->uid);  // before the message, so that its sender is shown as active
  call.Get<ChatRooms>().PostMessage(call, computerPlayer->uid, room, line, Json::Table({{"lang", language}}));
}

std::string PublicRoom() { return "general" + std::string(ChatRooms::kPostfix); }

void PostInPublicRoom(Call& call, std::string_view language) {
  SayLine(call, call.Get<ComputerPlayers>().all, PublicRoom(), "talk", language);
}

// Says a line in the public room, and plans the next one. Stops when nobody is connected.
void SayPublicLine(Call& call) {
  call.state["chat-talk"].Set("isPlanned", /*value=*/false);
  if (!call.backend.IsConnected(Call::kEverybody)) return;
  PostInPublicRoom(call, call.data["lang"].Text());
  ScheduleTalk(call);
}

// Returns the computer players who read what the speaker writes in a room.
std::vector<ComputerPlayer> FindListeners(Call& call, const std::string& room, std::int64_t speaker) {
  const ComputerPlayers& computerPlayers = call.Get<ComputerPlayers>();
  if (room == PublicRoom()) return computerPlayers.all;
  std::vector<ComputerPlayer> listeners;
  const auto add = [&](std::int64_t uid) {
    if (const ComputerPlayer* computerPlayer = computerPlayers.Find(uid)) listeners.push_back(*computerPlayer);
  };
  if (call.state["chat-private"].Has(room)) {
    for (const Json& each : call.state["chat-private"][room].Items()) add(each.Integer());
  } else {
    for (const std::int64_t each : MembersOf(call, Aid(AllianceOf(call, speaker)))) add(each);
  }
  return listeners;
}

void SendAnswer(Call& call) {
  FindOrAddTable(call.state["chat-talk"], "answers").Remove(call.data["room"].Text());
  const std::string room(call.data["room"].Text());
  SayLine(call, FindListeners(call, room, call.data["uid"].Integer()), room, call.data["kind"].Text("answers"),
          call.data["lang"].Text());
}

const Routes routes({{"EVENT chat-talk", SayPublicLine}, {"EVENT chat-reply", SendAnswer}});

}  // namespace

void ChatTexts::Load(Call& call) {
  if (!data.IsNull()) return;
  data = ReadTable(call.package, "text/standins/chat.json");
  AddTranslations(data["welcome"]);
  for (const auto& [character, kinds] : data["characters"].Members()) {
    for (const auto& [kind, lines] : kinds.Members()) AddTranslations(lines);
  }
}

void ChatTexts::AddTranslations(const Json& lines) {
  for (const auto& [language, texts] : lines.Members()) {
    for (std::size_t index = 0; index < texts.Size(); ++index) {
      lines_.try_emplace(std::string(texts[index].Text()), lines, index);
    }
  }
}

std::string ChatTexts::Translate(std::string_view line, std::string_view language) const {
  const auto* found = engine::FindByKey(lines_, line);
  if (!found) return "";
  const auto& [lines, index] = *found;
  return std::string(lines[language][index].Text());
}

void ScheduleTalk(Call& call) {
  const Json language = call.player.IsNull() ? call.data["lang"] : call.player["lang"];
  if (!call.state.Has("chat-" + PublicRoom())) {
    for (int i = 0; i < 2; ++i) PostInPublicRoom(call, language.Text());
  }
  Json talk = call.state["chat-talk"];
  if (talk["isPlanned"].Bool()) return;
  talk.Set("isPlanned", /*value=*/true);
  const double wait = kMinPauseSeconds + static_cast<double>(NextIndex(
                                             call, static_cast<std::size_t>(kMaxPauseSeconds - kMinPauseSeconds)));
  call.LaterFromNow(wait, SayPublicLine, Json::Table({{"lang", language}}));
}

void ScheduleAnswer(Call& call, std::int64_t uid, const std::string& room, std::string_view kind) {
  Json answers = FindOrAddTable(call.state["chat-talk"], "answers");
  if (answers.Has(room)) return;  // an answer is already on its way
  if (FindListeners(call, room, uid).empty()) return;
  answers.Set(room, /*value=*/true);
  call.Later(kAnswerDelaySeconds, SendAnswer,
             Json::Table({{"uid", uid}, {"room", room}, {"kind", kind}, {"lang", call.players.Find(uid)["lang"]}}));
}

}  // namespace standins
