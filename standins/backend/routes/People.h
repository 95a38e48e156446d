#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "standins/backend/Call.h"

namespace standins {

// One of those whom every player meets: on the map, in alliances, in the chat, in rankings. They are players who never
// sign in.
struct Person {
  std::int64_t uid = 0;
  std::string name, faction;
  std::string alliance, rank;  // with which he begins; the alliance by its tag, empty without one
  std::string picture;
  std::string character;  // what he talks like
  std::int32_t commons = 1;
};

// All that text/standins/alliances.json tells.
class PeopleBook : public Service {
 public:
  void Load(Call& call) override;

  engine::Json text;                           // the file
  std::vector<Person> people;                  // by their uids
  const Person* Find(std::int64_t uid) const;  // null when he is none of them
  // What an alliance of theirs says, in a player's language. What players have written stays as it is.
  std::string TextFor(std::string_view language, std::string_view text) const;

 private:
  std::map<std::string, std::string> texts_;  // "de/ID_ALLIANCE_MSG_REED"
};

// Any player, also one of these people, whose account begins when somebody first asks for it here. Null when there is
// no such player.
engine::Json Find(Call& call, std::int64_t uid);
// These begin no account.
std::string NameOf(Call& call, std::int64_t uid);  // empty when there is no such player
std::string FactionOf(Call& call, std::int64_t uid);
std::string PictureOf(Call& call, std::int64_t uid);  // that he has chosen, else his best commander's
// Who is in that alliance, in the order in which they came.
std::vector<std::int64_t> MembersOf(Call& call, std::int64_t aid);

}  // namespace standins
