#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "standins/backend/Call.h"

namespace standins {

// A simulated person: a player who never signs in, but whom all players meet on the map, in alliances, in the chat and
// in rankings.
struct Person {
  std::int64_t uid = 0;
  std::string name, faction;
  std::string alliance, rank;  // at the start; the alliance by its tag, empty without one
  std::string picture;
  std::string character;  // decides which lines they say in the chat
  std::int32_t commons = 1;
};

// The contents of text/standins/alliances.json.
class PeopleBook : public Service {
 public:
  void Load(Call& call) override;

  engine::Json text;                           // the file
  std::vector<Person> people;                  // sorted by uid
  const Person* Find(std::int64_t uid) const;  // null if it is not one of these people
  // Returns a text of one of their alliances in the player's language. Texts by players are returned unchanged.
  std::string TextFor(std::string_view language, std::string_view text) const;

 private:
  std::map<std::string, std::string> texts_;  // "de/ID_ALLIANCE_MSG_REED"
};

// Returns any player or simulated person, whose account is created at the first call. Null if there is neither.
engine::Json Find(Call& call, std::int64_t uid);
// The functions below create no accounts.
std::string NameOf(Call& call, std::int64_t uid);  // empty when there is no such player
std::string FactionOf(Call& call, std::int64_t uid);
std::string PictureOf(Call& call, std::int64_t uid);  // chosen by the player, or else that of their best commander
// Returns the members of an alliance, in the order in which they joined.
std::vector<std::int64_t> MembersOf(Call& call, std::int64_t aid);

}  // namespace standins
