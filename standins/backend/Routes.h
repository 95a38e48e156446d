#pragma once

#include <initializer_list>
#include <string>
#include <string_view>

#include "standins/backend/Call.h"

namespace standins {

// What deals with what comes. The file of a family lists its own in a static object:
//
//   const Routes routes({{"POST /tos/accept", Accept},     a request
//                        {"GET /ds/*", Load},              all below that path
//                        {"SOCKET portal/register", Note}, a message on the push socket: its route, and its "pmsgtype"
//                        {"EVENT gift-arrives", Arrive}}); what Call::Later plans. The name is kept, the function may
//                        go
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

  static const Route* Find(const std::string& name);  // null when there is none
  static std::string_view NameOf(Handler event);      // throws std::logic_error when it is none
};

}  // namespace standins
