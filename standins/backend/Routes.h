#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>

#include "standins/backend/Players.h"

namespace standins {

// One request, for the handler that answers it. It has come from whom it says and has not been answered before.
struct Call {
  // What was asked.
  std::string rest = {};     // of the path, where the route has its *
  engine::Json data;         // the body of a POST, the query of a GET
  engine::Json player = {};  // whose session it is; changes to the tree are kept. Null for routes that anybody may call
  std::string token;         // of that session
  std::string url;           // of this backend: "http://127.0.0.1:8090"
  Players& players;

  // What is answered.
  engine::Json result = engine::Json::Table();
  engine::Json error = {};                     // null: it went well
  engine::Json pushes = engine::Json::List();  // delivered before the result is

  // Says no, in the player's language when `why` names a text. His session goes on.
  void Refuse(std::string_view why, engine::Json details = engine::Json::Table());
  void Push(std::string_view component, std::string_view message, engine::Json payload);
};

// What answers which requests. The file of a family lists its own in a static object:
//
//   const Routes routes({{"POST /tos/accept", Accept}, {"GET /ds/*", Load}});
class Routes {
 public:
  using Handler = void (*)(Call&);
  enum Who { Player, Anybody };  // who may call
  struct Route {
    std::string_view name;  // "/*" at its end stands for all that follows
    Handler handler;
    Who who = Player;
  };
  Routes(std::initializer_list<Route> routes);

  static const Route* Find(const std::string& name);  // null when there is none
};

}  // namespace standins
