#include "standins/backend/chat/Voices.h"

#include <algorithm>

#include "client/core/data/Dot.h"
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

constexpr double kSoonest = 120, kLatest = 300, kAnswers = 4;  // seconds

// Something else each time, and the same for who looks again.
std::size_t Choose(Call& call, std::size_t count) {
  Json dice = call.world["chat-talk"];
  const std::int64_t number = dice["number"].Integer() + 1;
  dice.Set("number", number);
  return static_cast<std::size_t>(number * 2654435761 >> 7) % count;
}

// Says something of the kind that he would, or else that anybody would, in a language that players here speak.
void Speak(Call& call, const Person& person, const std::string& room, std::string_view kind,
           std::string_view language) {
  const Json& text = call.Get<Voices>().text;
  const Json own = text["characters"][person.character][kind], lines = own.IsNull() ? text[kind] : own;
  if (!lines.Has(language)) language = "en";
  const Json choice = lines[language];
  if (choice.Size() == 0) return;
  const std::string line(choice[Choose(call, choice.Size())].Text());
  MarkActive(call, person.uid);
  TellMember(call, person.uid);  // first: beside what he says stands that he is there
  call.Get<ChatRooms>().Say(call, person.uid, room, line, Json::Table({{"lang", language}}));
}

std::string EverybodysRoom() { return "general" + std::string(ChatRooms::kPostfix); }

void SayOnesOwn(Call& call, std::string_view language) {
  const std::vector<Person>& people = call.Get<PeopleBook>().people;
  Speak(call, people[Choose(call, people.size())], EverybodysRoom(), "talk", language);
}

void Talk(Call& call) {
  call.world["chat-talk"].Set("isPlanned", false);
  if (!call.backend.IsConnected(Call::kEverybody)) return;
  SayOnesOwn(call, call.data["lang"].Text());
  TalkOn(call);
}

void Answer(Call& call) {
  Json(call.world["chat-talk"]["answers"]).Remove(call.data["room"].Text());
  const Person* person = call.Get<PeopleBook>().Find(call.data["uid"].Integer());
  if (!person) return;
  const std::string room(call.data["room"].Text());
  Speak(call, *person, room, call.data["kind"].Text("answers"), call.data["lang"].Text());
}

const Routes routes({{"EVENT chat-talk", Talk}, {"EVENT chat-reply", Answer}});

}  // namespace

void Voices::Load(Call& call) {
  if (text.IsNull()) text = ReadTable(call.package, "text/standins/chat.json");
}

void TalkOn(Call& call) {
  const Json language = call.player.IsNull() ? call.data["lang"] : call.player["lang"];
  if (!call.world.Has("chat-" + EverybodysRoom())) {
    for (int i = 0; i < 2; ++i) SayOnesOwn(call, language.Text());
  }
  Json talk = call.world["chat-talk"];
  if (talk["isPlanned"].Bool()) return;
  talk.Set("isPlanned", true);
  const double wait = kSoonest + static_cast<double>(Choose(call, static_cast<std::size_t>(kLatest - kSoonest)));
  call.Later(wait, Talk, Json::Table({{"lang", language}}));
}

void AnswerTo(Call& call, std::int64_t uid, const std::string& room, std::string_view kind) {
  Json answers = Branch(call.world["chat-talk"], "answers");
  if (answers.Has(room)) return;  // somebody is about to
  std::vector<std::int64_t> hearers;
  if (room == EverybodysRoom()) {
    for (const Person& person : call.Get<PeopleBook>().people) hearers.push_back(person.uid);
  } else if (call.world["chat-private"].Has(room)) {
    for (const Json& other : call.world["chat-private"][room].Items()) hearers.push_back(other.Integer());
  } else {
    hearers = MembersOf(call, Aid(AllianceOf(call, uid)));
  }
  std::erase_if(hearers, [&](std::int64_t each) { return !call.Get<PeopleBook>().Find(each); });
  if (hearers.empty()) return;
  answers.Set(room, true);
  call.Later(kAnswers, Answer,
             Json::Table({{"uid", hearers[Choose(call, hearers.size())]},
                          {"room", room},
                          {"kind", kind},
                          {"lang", call.players.Find(uid)["lang"]}}));
}

}  // namespace standins
