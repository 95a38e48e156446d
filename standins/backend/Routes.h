#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

#include "standins/backend/Call.h"

namespace standins {

// A table of handlers. Each family lists its own in a static object in its file:
//
//   const Routes routes({{"POST /gifts/send", Send}, {"EVENT gift-arrives", Arrive}});
//
//   POST /tos/accept, GET /ds/*   a request; * matches the rest of the path
//   SOCKET portal/register        a message on the push socket, by its route and its "pmsgtype" if it has one
//   EVENT gift-arrives            an event for Call::Later. This name is saved, so the function may be renamed
//   DATA gamestore                a part of the data that clients receive at login, and can refresh later. The handler
//                                 adds it to the result under this name, or nothing to omit it. It may also add a
//                                 "check", by which clients notice changes; by default it is a hash of the part
//   SCRIPT wolves                 a request to "/_s/wolves", from people, tests and scripts
//   SHOP buy                      a request to "/shop/buy", for the practice shop
class Routes {
 public:
  using Handler = Call::Handler;
  enum Who { Player, Anybody };  // who may call
  struct Route {
    std::string_view name;
    Handler handler;
    Who who = Player;
  };
  Routes(std::initializer_list<Route> routes);  // throws std::logic_error if a name is taken

  static const Route* Find(const std::string& name);            // null if there is none
  static std::string_view NameOf(Handler event);                // throws std::logic_error if it is not an EVENT
  static std::vector<const Route*> All(std::string_view kind);  // all routes of a kind, such as "DATA"
};

}  // namespace standins
