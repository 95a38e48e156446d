#include "standins/backend/Backend.h"

#include <fmt/format.h>

#include <algorithm>
#include <chrono>
#include <set>

#include "client/core/data/Crypto.h"
#include "client/core/data/Dot.h"
#include "client/core/data/Encoding.h"
#include "client/core/data/Hmac.h"
#include "client/core/data/JSON.h"
#include "client/core/data/QueryString.h"
#include "engine/assets/Resources.h"
#include "engine/assets/TextAsset.h"
#include "engine/core/Guid.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "standins/backend/Control.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

constexpr std::size_t kMostAnswered = 1000, kMostCalls = 10'000;
constexpr std::string_view kGood = "ok", kBadSignature = "bad signature";

std::string PackagedKey() {
  const auto* file = engine::resources::Load<engine::TextAsset>("api_key");
  return file ? std::string(engine::Trim(file->Text())) : "";
}

// What the caller of a route gave, without what every request has.
Json DataOf(const Json& query, const Json& body) {
  Json data = Json::Table();
  for (const auto& [name, value] : query.Members()) Dot::Set(name, data, value);
  for (const std::string_view name : {"sver", "stoken", "ts", "retry", "sig"}) data.Remove(name);
  for (const auto& [name, value] : body.Members()) {
    if (name != "nonce") data.Set(name, value);
  }
  return data;
}

Json ErrorOf(std::string_view error, Json result) {
  return Json::Table({{"err", error}, {"result", std::move(result)}});
}

}  // namespace

Backend::Backend(Options options)
    : options_(std::move(options)),
      key_(Hux::Crypto::CreateKey(options_.key.empty() ? PackagedKey() : options_.key)),
      players_(options_.state),
      server_([this](const HttpRequest& request, HttpAnswer& answer) { Serve(request, answer); }, options_.port,
              options_.certificate ? &*options_.certificate : nullptr) {
  const std::lock_guard lock(mutex_);
  for (const Json& player : players_.All()) {
    const Json& last = player["answered"];
    if (last.IsTable()) answered_.emplace_back(last["nonce"].Text(), last["reply"]);
  }
}

void Backend::Serve(const HttpRequest& request, HttpAnswer& answer) {
  if (request.method == "HEAD") return answer.Send(200, "");  // of a client that looks whether the network is there
  if (request.headers.contains("upgrade")) return ServeSocket(request, answer);
  if (request.path.starts_with("/_s/")) return Control(*this, request, answer);
  Fault fault;
  Reply reply;
  {
    const std::lock_guard lock(mutex_);
    fault = TakeFault(request.path);
    reply = Answer(request, fault);
  }
  if (fault.delay > 0 && !answer.Wait(fault.delay)) return;
  reply.status == 200 ? SendReply(answer, reply.text, fault.form) : answer.Send(reply.status, reply.text);
}

// ---- Requests

Backend::Reply Backend::Answer(const HttpRequest& request, const Fault& fault) {
  const Json query = Hux::QueryString::Parse(request.query);
  const Json body = request.method == "POST" ? Hux::JSON::Parse(engine::AsText(request.body)) : Json::Table();
  if (!body.IsTable()) return {400, "the body is no JSON object"};
  const std::string nonce(body["nonce"].Text());
  Call call{
      .data = DataOf(query, body), .token = std::string(query["stoken"].Text()), .url = Url(), .players = players_};
  const std::string_view verdict = Judge(request, query, nonce);
  Remember(request.method, request.path, call.data, verdict);

  if (fault.status != 200) return {fault.status, ""};
  if (verdict == kBadSignature && options_.signatures != Signatures::Strict) {
    if (options_.signatures == Signatures::Warn) engine::log::Warning("{}: {}", request.path, verdict);
  } else if (verdict != kGood) {
    return {403, std::string(verdict)};
  }
  Json reply = fault.reply.Has("err") ? Json::Table() : FindAnswered(nonce);
  if (reply.IsNull()) reply = Run(request.method + " " + request.path, nonce, std::move(call));
  Json sent = Json::Table({{"ts", Now()}});
  for (const Json& part : {reply, fault.reply}) {
    for (const auto& [name, value] : part.Members()) sent.Set(name, value);
  }
  return {200, Hux::JSON::Stringify(sent)};
}

std::string_view Backend::Judge(const HttpRequest& request, const Json& query, const std::string& nonce) const {
  if (!IsSigned(request, query)) return kBadSignature;
  if (request.method != "POST") return kGood;
  if (nonce.empty()) return "no nonce";
  return FindAnswered(nonce).IsNull() || query.Has("retry") ? kGood : "used nonce";
}

// The text that is signed holds the query as it came, without the signature and in order.
bool Backend::IsSigned(const HttpRequest& request, const Json& query) const {
  std::vector<std::string_view> pairs;
  for (std::string_view rest = request.query; !rest.empty();) {
    const std::string_view pair = engine::TakeUntil('&', rest);
    if (!pair.starts_with("sig=")) pairs.push_back(pair);
  }
  std::ranges::sort(pairs, [](std::string_view a, std::string_view b) {
    return engine::IsAlphabetical(a.substr(0, a.find('=')), b.substr(0, b.find('=')));
  });
  const auto host = request.headers.find("host");
  if (host == request.headers.end()) return false;
  std::string text = fmt::format("{}\n{}\n{}\n{}\n", request.method, host->second.substr(0, host->second.find(':')),
                                 request.rawPath, fmt::join(pairs, "&"));
  if (request.method == "POST") text += fmt::format("{}\n", engine::AsText(request.body));
  return Hux::Encoding::ToBase64String(Hux::Hmac::Sha1(key_).Hash(engine::AsBytes(text))) == query["sig"].Text();
}

Json Backend::FindAnswered(const std::string& nonce) const {
  const auto answered = std::ranges::find(answered_, nonce, &std::pair<std::string, Json>::first);
  return answered == answered_.end() ? Json() : answered->second;
}

Json Backend::Run(const std::string& name, const std::string& nonce, Call call) {
  const Routes::Route* route = Routes::Find(name);
  const bool isForPlayers = route ? route->who == Routes::Player : !call.token.empty();
  call.player = players_.FindBySession(call.token);
  if (isForPlayers && call.player.IsNull()) {
    return ErrorOf("ID_ZENTRO_ERROR_SESSION", Json::Table({{"invalid_session", true}}));
  }
  if (route) {
    if (route->name.ends_with('*')) call.rest = name.substr(route->name.size() - 1);
    route->handler(call);
  } else {
    engine::log::Info("unhandled {}", name);
  }
  Json reply = Json::Table({{"result", call.result}});
  if (!call.error.IsNull()) reply.Set("err", call.error);
  if (call.pushes.Size() > 0) reply.Set("async", call.pushes);
  reply = reply.DeepCopy();  // the state that it shows will change
  if (!nonce.empty() && !call.result["retry"].Bool()) answered_.emplace_back(nonce, reply);
  if (answered_.size() > kMostAnswered) answered_.pop_front();
  if (!call.player.IsNull() && players_.HasChanged(call.player)) {
    // A reply to a login holds a token, which no file may have; and to log in twice does no harm.
    if (isForPlayers && !nonce.empty()) call.player.Set("answered", Json::Table({{"nonce", nonce}, {"reply", reply}}));
    players_.Save(call.player);
  }
  return reply;
}

void Backend::Fail(Fault fault) {
  const std::lock_guard lock(mutex_);
  faults_.push_back(std::move(fault));
}

Backend::Fault Backend::TakeFault(const std::string& path) {
  const auto found = std::ranges::find(faults_, path, &Fault::route);
  if (found == faults_.end()) return {};
  const Fault fault = *found;
  if (--found->times <= 0) faults_.erase(found);
  return fault;
}

// ---- Pushes

void Backend::ServeSocket(const HttpRequest& request, HttpAnswer& answer) {
  const std::string token(Hux::QueryString::Parse(request.query)["t"].Text());
  std::unique_lock lock(mutex_);
  const Json player = players_.FindBySession(token);
  if (player.IsNull()) {
    lock.unlock();
    return answer.Send(403, "");
  }
  std::optional<MessageSocket> socket = MessageSocket::Accept(request, answer);
  if (!socket) return;
  MessageSocket*& current = sockets_[player["user"]["uid"].Integer()];
  if (current) {  // he plays elsewhere now
    Send(*current,
         Json::Table(
             {{"component", "LoginManager"}, {"message", "logout"}, {"payload", "ID_ZENTRO_ERROR_DUPLICATE_LOGIN"}}));
    current->Close();
  }
  current = &*socket;
  for (const Json& push : player["pushes"].Items()) Send(*socket, push);
  lock.unlock();

  while (const std::optional<std::string> message = socket->Next()) {
    engine::Guarded("A message on the push socket", [&] { Hear(player, *message); });
  }
  lock.lock();
  if (current == &*socket) current = nullptr;
}

void Backend::Hear(const Json& player, std::string_view message) {
  const std::lock_guard lock(mutex_);
  const std::string_view route = engine::TakeUntil('\n', message);
  const Json data = Hux::JSON::Parse(message);
  Remember("", route, data, kGood);
  if (route != "push") return;  // other routes only listen so far
  std::set<std::string_view> acknowledged;
  for (const Json& id : data.Items()) acknowledged.insert(id.Text());
  Json left = Json::List();
  for (const Json& push : player["pushes"].Items()) {
    if (!acknowledged.contains(push["id"].Text())) left.Append(push);
  }
  Json(player).Set("pushes", left);
  players_.Save(player);
}

void Backend::Push(const Json& push, std::int64_t uid) {
  const std::lock_guard lock(mutex_);
  Json sent = push.DeepCopy();
  if (!sent.Has("id")) sent.Set("id", engine::Guid::New().ToString());
  for (const Json& player : players_.All()) {
    const std::int64_t id = player["user"]["uid"].Integer();
    if (uid != 0 && uid != id) continue;
    if (!sent["id"].Text().empty()) {
      Json(player["pushes"]).Append(sent);
      players_.Save(player);
    }
    const auto socket = sockets_.find(id);
    if (socket != sockets_.end() && socket->second) Send(*socket->second, sent);
  }
}

void Backend::Send(MessageSocket& socket, const Json& push) { socket.Send({"push", Hux::JSON::Stringify(push)}); }

void Backend::DropSockets() {
  const std::lock_guard lock(mutex_);
  for (const auto& [uid, socket] : sockets_) {
    if (socket) socket->Close();
  }
}

// ---- What tests see and change

std::int64_t Backend::Now() const {
  return addedTime_ +
         std::chrono::duration_cast<std::chrono::seconds>(std::chrono::system_clock::now().time_since_epoch()).count();
}

void Backend::Remember(std::string_view method, std::string_view path, const Json& data, std::string_view verdict) {
  if (calls_.size() == kMostCalls) calls_.pop_front();
  calls_.push_back(Json::Table({{"method", method}, {"path", path}, {"data", data.DeepCopy()}, {"verdict", verdict}}));
}

Json Backend::Calls() const {
  const std::lock_guard lock(mutex_);
  return Json::List({calls_.begin(), calls_.end()}).DeepCopy();
}

Json Backend::State(std::int64_t uid) const {
  const std::lock_guard lock(mutex_);
  return players_.Find(uid).DeepCopy();
}

void Backend::SetState(std::int64_t uid, std::string_view path, const Json& value) {
  const std::lock_guard lock(mutex_);
  const Json player = players_.Find(uid);
  if (player.IsNull()) throw std::invalid_argument("there is no such player");
  Dot::Set(path, player, value.DeepCopy());
  players_.Save(player);
}

}  // namespace standins
