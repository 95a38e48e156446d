#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

#include "standins/backend/Call.h"

namespace standins {

// What deals with what comes. The file of a family lists its own in a static object:
//
//   const Routes routes({{"POST /gifts/send", Send}, {"EVENT gift-arrives", Arrive}});
//
//   POST /tos/accept, GET /ds/*   a request; * stands for all that follows
//   SOCKET portal/register        a message on the push socket, by its route and its "pmsgtype" if it has one
//   EVENT gift-arrives            what Call::Later plans. The name is kept, so it outlives a renamed function
//   DATA gamestore                a part of what a session begins with and clients ask for anew now and then: the
//                                 handler puts it into the result under its name, and may add a "check" of its own;
//                                 without it the client hears of no such part
//   SCRIPT wolves                 a request to "/_s/wolves", of people, tests and scripts
class Routes {
 public:
  using Handler = Call::Handler;
  enum Who { Player, Anybody };  // who may call
  struct Route {
    std::string_view name;
    Handler handler;
    Who who = Player;
  };
  Routes(std::initializer_list<Route> routes);  // throws std::logic_error when a name is taken

  static const Route* Find(const std::string& name);            // null when there is none
  static std::string_view NameOf(Handler event);                // throws std::logic_error when it is none
  static std::vector<const Route*> All(std::string_view kind);  // "DATA"
};

}  // namespace standins
