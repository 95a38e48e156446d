#include "client/sdk/hub/Discovery.h"

#include <fmt/format.h>

#include "client/core/data/Dot.h"
#include "client/core/data/JSON.h"
#include "engine/core/Log.h"

namespace Hux::Zentro {

Discovery::Discovery(std::string_view gameId) : gameId_(gameId) {}

void Discovery::Start() {
  Stop();
  receiving_ = Coroutines::SetInterval([this] { Receive(); }, 10);
  sending_ = Coroutines::SetInterval([this] { Send(); }, 1000);
}

void Discovery::Stop() {
  Coroutines::ClearInterval(receiving_);
  Coroutines::ClearInterval(sending_);
}

void Discovery::Send() { socket_.Send(engine::AsBytes(gameId_), {"255.255.255.255", 1132}); }

void Discovery::Receive() {
  const auto datagram = socket_.Receive();
  if (!datagram) return;
  const engine::Json answer = JSON::Parse(engine::AsText(datagram->data));
  if (!answer.IsTable()) return;
  const std::string name = Dot::String("name", answer);
  if (!knownNames_.insert(name).second) return;
  const Server server{name,
                      fmt::format("{}://{}:{}", Dot::Bool("ssl", answer, /*defaultValue=*/true) ? "https" : "http",
                                  datagram->sender.ip, Dot::Integer("port", answer, 443))};
  engine::Guarded("Discovery", [&] { Emit("server", server); });
}

}  // namespace Hux::Zentro
