#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "standins/backend/Call.h"

namespace standins {

// A computer player. They never sign in, but all players meet them on the map, in alliances, in the chat and in
// rankings.
struct ComputerPlayer {
  std::int64_t uid = 0;
  std::string name, faction;
  std::string alliance, rank;  // tag of the initial alliance, and the rank there; empty: no alliance
  std::string picture;
  std::string character;  // decides which lines they say in the chat
  std::int32_t commonsLevel = 1;
};

// The contents of text/standins/alliances.json.
class ComputerPlayers : public Service {
 public:
  void Load(Call& call) override;

  engine::Json data;                                   // the parsed file
  std::vector<ComputerPlayer> all;                     // sorted by uid
  const ComputerPlayer* Find(std::int64_t uid) const;  // null for other players
  // Translates `text` if it is a text id of a computer players' alliance. Returns texts by players unchanged.
  std::string TextFor(std::string_view language, std::string_view text) const;

 private:
  std::map<std::string, std::string> texts_;  // by keys such as "de/ID_ALLIANCE_MSG_REED"
};

// Returns any player, or null if there is no such player. Creates the account of a computer player if they have none
// yet. NameOf, FactionOf and PictureOf work without an account.
engine::Json FindOrCreatePlayer(Call& call, std::int64_t uid);
std::string NameOf(Call& call, std::int64_t uid);  // empty if there is no such player
std::string FactionOf(Call& call, std::int64_t uid);
std::string PictureOf(Call& call, std::int64_t uid);  // chosen by the player; by default their best commander's
// Returns the members of an alliance, in the order in which they joined.
std::vector<std::int64_t> MembersOf(Call& call, std::int64_t aid);

}  // namespace standins
