#include "standins/backend/Backend.h"

#include <fmt/format.h>

#include <algorithm>
#include <chrono>
#include <limits>

#include "client/core/data/Crypto.h"
#include "client/core/data/Dot.h"
#include "client/core/data/Encoding.h"
#include "client/core/data/Hmac.h"
#include "client/core/data/JSON.h"
#include "client/core/data/QueryString.h"
#include "client/rules/data/GameData.h"
#include "engine/assets/Package.h"
#include "engine/core/Class.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/core/Thread.h"
#include "engine/platform/Directories.h"
#include "standins/backend/battle/BattleRooms.h"
#include "standins/backend/chat/ChatRooms.h"
#include "standins/backend/Control.h"
#include "standins/backend/Pages.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/DataRoutes.h"
#include "standins/services/Shop.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

constexpr std::size_t kMaxSavedReplies = 1000, kMaxRecordedCalls = 10'000;
constexpr std::string_view kAccepted = "ok", kBadSignature = "bad signature";
constexpr std::string_view kPublicPrefix = "/open/";  // routes below this are public and need no signature

// Returns the name of the part of the state that stores the reply to the player's last request that changed anything,
// in case the client repeats that request. One reply is enough, because clients wait for each reply before they send
// the next request.
std::string SavedReplyName(std::int64_t uid) { return fmt::format("answered-{}", uid); }

std::string PackagedKey(const engine::FileSet& package) {
  return std::string(engine::Trim(engine::AsText(package.Read("text/api_key.txt"))));
}

// Returns how many list items Dot::Set would add to `data` for this path, including missing items before an index.
std::int64_t CountNewItems(const Json& data, std::string_view path) {
  std::int64_t count = 0;
  const Json* at = &data;
  for (const std::string_view segment : engine::Split(path, '.')) {
    const auto index = at->IsTable() ? std::nullopt : engine::TextToInteger(segment);
    if (index && *index >= 0) {
      count += std::max<std::int64_t>(std::int64_t{*index} + 1 - std::ssize(at->Items()), 0);
      at = &(*at)[*index];
    } else {
      at = &(*at)[segment];
    }
  }
  return count;
}

// Returns the parameters for a route's handler, without common ones such as the signature.
Json DataOf(const Json& query, const Json& body) {
  constexpr std::int64_t kMaxItems = 1000;  // in all lists of the query; limited, because anybody may send requests
  Json data = Json::Table();
  std::int64_t items = 0;
  for (const auto& [name, value] : query.Members()) {
    const std::int64_t newItems = CountNewItems(data, name);
    if (newItems > kMaxItems - items) continue;
    items += newItems;
    Dot::Set(name, data, value);
  }
  for (const auto& [name, value] : body.Members()) data.Set(name, value);
  for (const std::string_view name : {"sver", "stoken", "ts", "retry", "sig", "nonce"}) data.Remove(name);
  return data;
}

Json ErrorOf(std::string_view error, Json result) {
  return Json::Table({{"err", error}, {"result", std::move(result)}});
}

// Whether a web page of another site sent the request. Browsers let any page open a socket, but name its site in the
// Origin header; the game sends the backend's own address.
bool IsFromWebPage(const HttpRequest& request) {
  const std::string* origin = engine::FindByKey(request.headers, "origin");
  const std::string* host = engine::FindByKey(request.headers, "host");
  return origin && (!host || *origin != "http://" + *host);
}

}  // namespace

Backend::Backend(Options options)
    : options_(std::move(options)),
      package_(engine::OpenPackage(engine::directories::PackageData())),
      content_(std::filesystem::path(engine::directories::PackageData()).parent_path() / "OnDemand"),
      key_(Hux::Crypto::CreateKey(options_.key.empty() ? PackagedKey(*package_) : options_.key)),
      state_(options_.state),
      server_(
          [this](const HttpRequest& request, HttpResponse& response) {
            isReady_.wait(false);
            Serve(request, response);
          },
          options_.port, options_.certificate ? &*options_.certificate : nullptr) {
  url_ = server_.Url();
  clockOffsetMS_ = state_["clock"]["added"].Integer();
  state_.Rollback();  // ends the transaction that reading the state has begun
  clock_ = engine::StartThread("backend's clock", [this] { RunClock(); });
  isReady_ = true;
  isReady_.notify_all();
}

Backend::~Backend() {
  {
    const std::lock_guard lock(mutex_);
    isEnding_ = true;
    clockChanged_.notify_all();
  }
  clock_.join();
}

void Backend::Serve(const HttpRequest& request, HttpResponse& response) {
  if (request.method == "HEAD") return response.Send(200, "");  // from clients that check their connection
  if (request.headers.contains("upgrade")) {
    if (IsFromWebPage(request)) return response.Send(403, "");
    if (request.path == "/battle") return ServeBattle(request, response);
    if (request.path == "/chat") return ServeChat(request, response);
    return ServeSocket(request, response);
  }
  if (request.path.starts_with(kControl) || request.path.starts_with(kShopPath))
    return ServeControlRequest(*this, request, response);
  if (request.path.starts_with("/art/") || request.path.starts_with("/content/")) return SendFile(request, response);
  if (request.path.starts_with(kPages)) return SendPage(*package_, request, response);
  if (request.path == "/") return SendStatus(response);
  Fault fault;
  const Reply reply = HandleRequest(request, fault);
  if (fault.delayMS > 0 && !response.Wait(fault.delayMS)) return;
  if (reply.status != 200) return response.Send(reply.status, reply.text);
  SendReply(response, reply.text, fault.form, reply.type);
}

// Sends the status page for clients that have not signed in yet. A fault such as {"route": "/", "reply": {"mode":
// "maintenance"}} adds a line to it.
void Backend::SendStatus(HttpResponse& response) {
  const Fault fault = TakeFault("/").value_or(Fault());
  std::string page = "tag: LOCAL\n";
  for (const auto& [name, value] : fault.reply.Members()) page += fmt::format("{}: {}\n", name, value.Text());
  response.Send(fault.status, page);
}

// Sends a public file. Requests for public files are not signed.
void Backend::SendFile(const HttpRequest& request, HttpResponse& response) const {
  const bool isPicture = request.path.starts_with("/art/");
  const engine::FileSet& set = isPicture ? *package_ : content_;
  const std::string file = (isPicture ? "textures/KeyArt/" : "") + request.path.substr(request.path.rfind('/') + 1);
  if (!engine::Contains(set.List(), file)) return response.Send(404, "");
  const engine::Bytes bytes = set.Read(file);
  response.Send(200, engine::AsText(bytes), {{"content-type", isPicture ? "image/png" : "application/zip"}});
}

// ---- Calls

void Backend::Transact(const std::function<void(Call&)>& step) {
  const std::lock_guard lock(mutex_);
  if (isEnding_) return;
  if (currentCall_) return step(*currentCall_);
  RunDueEvents();
  Call call(*this, NowMS());
  RunCall(call, [&] { step(call); });
}

// Runs events that are due. Returns false if they fail, for example on a full disk, instead of throwing: requests that
// only read must still work.
bool Backend::RunDueEvents() {
  return engine::Guarded("running scheduled tasks", [&] { RunEventsUntil(NowMS()); });
}

bool Backend::RunCall(Call& call, const std::function<void()>& step) {
  bool hasChanged = false;
  currentCall_ = &call;
  try {
    auto& files = call.Get<DataFiles>();
    files.UpdateRules();
    const GameData::Use rules(*files.rules);
    step();
    if (call.error.IsNull()) {
      hasChanged = state_.Commit(call.savedReplyName_, call.savedReply_);
      schedule_.Commit();
    } else {
      Rollback(call);
    }
  } catch (...) {
    Rollback(call);
    currentCall_ = nullptr;
    throw;
  }
  currentCall_ = nullptr;
  if (const auto next = schedule_.First(); next && next->at < nextWakeUpMS_) clockChanged_.notify_all();
  for (const Call::Message& message : call.messages_) {
    for (auto& [uid, socket] : sockets_) {
      if (message.uid != uid && message.uid != Call::kEverybody) continue;
      if (message.isAboutWorld && !socket.isRegistered) {
        socket.waitingMessages.push_back(message);
      } else {
        socket.outbox->Post(message.header, message.text);
      }
    }
  }
  for (const auto& step : call.afterCommit_) step();
  return hasChanged;
}

void Backend::Rollback(Call& call) {
  state_.Rollback();
  schedule_.Rollback();
  clockOffsetMS_ = state_["clock"]["added"].Integer();
  for (Call::ServiceEntry* service : call.usedServices_) service->isLoaded = false;
  call.messages_.clear();
  call.afterCommit_.clear();
  call.replyPushes_ = Json::List();
}

// ---- Requests

Backend::Reply Backend::HandleRequest(const HttpRequest& request, Fault& fault) {
  constexpr std::size_t kMaxBody = 512 << 10;  // bytes; the state of a battle takes up to half of it
  const bool isPost = request.method == "POST";
  if (request.body.size() > kMaxBody) return {413, "the body is too large"};
  const Json query = Hux::QueryString::Parse(request.query);
  const Json body = isPost ? Hux::JSON::Parse(engine::AsText(request.body)) : Json::Table();
  if (!body.IsTable()) return {400, "the body is not a JSON object"};
  const bool isSigned = request.path.starts_with(kPublicPrefix) || IsSigned(request, query);
  const bool isRetry = query.Has("retry");

  const std::lock_guard lock(mutex_);
  fault = TakeFault(request.path).value_or(Fault());
  RunDueEvents();
  Call call(*this, NowMS());
  call.data = DataOf(query, body);
  call.token = query["stoken"].Text();
  call.player = call.players.FindBySession(call.token);
  const std::int64_t uid = call.Uid();
  constexpr std::size_t kMaxNonce = 100;
  std::string id((isPost ? body : query)["nonce"].Text());
  if (id.size() > kMaxNonce) id.clear();  // nonces are stored, so they must be short
  Json reply = FindAnswered(id, uid);

  const std::string_view verdict = !isSigned                   ? kBadSignature
                                   : isPost && id.empty()      ? "no nonce"
                                   : reply.IsNull() || isRetry ? kAccepted
                                                               : "used nonce";
  RecordCall(request.method, request.path, call.data, request.query.size() + request.body.size(), verdict);
  if (fault.status != 200) return {fault.status};
  if (verdict == kBadSignature && options_.signatures != Signatures::Strict) {
    if (options_.signatures == Signatures::Warn) engine::log::Warning("{}: {}", request.path, verdict);
  } else if (verdict != kAccepted) {
    return {403, std::string(verdict)};
  }
  if (fault.reply.Has("err")) {
    reply = Json::Table();
  } else if (reply.IsNull()) {
    reply = RunRoute(request.method + " " + request.path, id, call);
  }
  if (call.file || call.status != 200) {
    return {call.status, std::string(engine::AsText(call.file.value_or(engine::Bytes()))), "application/octet-stream"};
  }
  Json replyBody = Json::Table({{"ts", Now()}});
  for (const Json& part : {reply, fault.reply}) {
    for (const auto& [name, value] : part.Members()) replyBody.Set(name, value);
  }
  if (request.path.starts_with("/world/zindleCommand/") && NeedsCorrections(uid, replyBody.Has("err"))) {
    Json pushes = Json::List();
    for (const Json& part : {replyBody["async"], Corrections(uid)}) {
      for (const Json& push : part.Items()) pushes.Append(push);
    }
    replyBody.Set("async", pushes);
  }
  return {200, Hux::JSON::Stringify(replyBody)};
}

// Whether the reply to a command has to correct the player's client. Corrections also undo what the client has done
// since it sent the refused command, so the replies to the next commands repeat the corrections.
bool Backend::NeedsCorrections(std::int64_t uid, bool isRefused) {
  constexpr std::chrono::seconds kCorrectionPeriod(2);  // time after a correction in which replies repeat it
  const auto now = std::chrono::steady_clock::now();
  const auto* last = engine::FindByKey(lastCorrections_, uid);
  const bool isNeeded = uid != 0 && (isRefused || (last && now - *last < kCorrectionPeriod));
  if (isNeeded) lastCorrections_[uid] = now;
  return isNeeded;
}

// Returns pushes with what the player really owns, because a refused command has already taken effect in the client.
Json Backend::Corrections(std::int64_t uid) {
  const Json account = State(uid)["account"];
  Json pushes = Json::List();
  const auto add = [&](const char* component, const char* message, const Json& payload) {
    pushes.Append(Json::Table({{"component", component}, {"message", message}, {"payload", payload}}));
  };
  for (const char* goods : {"ResourcesManager", "InventoryManager", "CommanderManager"}) add(goods, "sync", {});
  if (account["bases"].Size() > 0) add("BaseManager", "baseUpdated", account["bases"][0]);
  if (account["playerData"].IsTable()) add("PlayerDataManager", "updatePlayerData", account["playerData"]);
  return pushes;
}

// Whether the signature is valid. The signed string contains the query in its original encoding, sorted and without the
// signature.
bool Backend::IsSigned(const HttpRequest& request, const Json& query) const {
  std::vector<std::string_view> pairs;
  for (const std::string_view pair : engine::Split(request.query, '&')) {
    if (!pair.starts_with("sig=")) pairs.push_back(pair);
  }
  std::ranges::sort(pairs, [](std::string_view a, std::string_view b) {
    return engine::IsAlphabeticallyBefore(a.substr(0, a.find('=')), b.substr(0, b.find('=')));
  });
  const std::string* host = engine::FindByKey(request.headers, "host");
  if (!host) return false;
  std::string text = fmt::format("{}\n{}\n{}\n{}\n", request.method, host->substr(0, host->find(':')), request.rawPath,
                                 fmt::join(pairs, "&"));
  if (request.method == "POST") text += fmt::format("{}\n", engine::AsText(request.body));
  return Hux::Encoding::ToBase64String(Hux::Hmac::Sha1(key_).Hash(engine::AsBytes(text))) == query["sig"].Text();
}

Json Backend::FindAnswered(const std::string& id, std::int64_t uid) {
  if (id.empty()) return {};
  if (const auto* answered = engine::Find(answeredRequests_, id, &std::pair<std::string, Json>::first))
    return answered->second;
  // Many other requests, or a restart, may have removed the reply from `answeredRequests_`.
  const std::string name = SavedReplyName(uid);
  return state_.Has(name) && state_[name]["id"].Text() == id ? state_[name]["reply"] : Json();
}

static bool ContainsText(const Json& reply, std::string_view token) {
  if (reply.IsText()) return engine::ContainsText(reply.Text(), token);
  return std::ranges::any_of(reply.Items(), [&](const Json& each) { return ContainsText(each, token); }) ||
         std::ranges::any_of(reply.Members(),
                             [&](const Json::Member& each) { return ContainsText(each.value, token); });
}

Json Backend::RunRoute(const std::string& name, const std::string& id, Call& call) {
  const Routes::Route* route = Routes::Find(name);
  const bool isForPlayers = route ? route->who == Routes::Player : !call.token.empty();
  if (isForPlayers && call.player.IsNull()) {
    return ErrorOf("ID_ZENTRO_ERROR_SESSION", Json::Table({{"invalid_session", true}}));
  }
  if (!route) engine::log::Info("unhandled {}", name);
  Json reply;
  call.replyTo_ = call.Uid();
  const bool hasChanged = RunCall(call, [&] {
    if (route) {
      if (route->name.ends_with('*')) call.pathSuffix = name.substr(route->name.size() - 1);
      try {
        route->handler(call);
      } catch (const engine::RecordError& error) {  // invalid data: a retry would not help
        engine::log::Warning("{}: {}", name, error.what());
        call.Refuse();
      }
    }
    if (call.file && name.starts_with("POST")) throw std::logic_error("only a GET can be answered with a file");
    reply = Json::Table({{"result", call.error.IsNull() ? call.result : call.refusal_}});
    if (!call.error.IsNull()) reply.Set("err", call.error);
    if (call.error.IsNull() && call.replyPushes_.Size() > 0) reply.Set("async", call.replyPushes_);
    // Session tokens must not be saved. So requests whose reply contains a token, such as a login, may run twice if the
    // client repeats them after a restart.
    if (id.empty() || !isForPlayers || ContainsText(reply, call.token)) return;
    call.savedReplyName_ = SavedReplyName(*call.replyTo_);
    call.savedReply_ = Json::Table({{"id", id}, {"reply", reply}});
  });
  if ((hasChanged || name.starts_with("POST")) && !id.empty() && !call.file && !reply["result"]["retry"].Bool()) {
    answeredRequests_.emplace_back(id, reply.DeepCopy());  // a copy, since the reply refers to state that will change
    if (answeredRequests_.size() > kMaxSavedReplies) answeredRequests_.pop_front();
  }
  return reply;
}

void Backend::AddFault(Fault fault) {
  const std::lock_guard lock(faultsMutex_);
  faults_.push_back(std::move(fault));
}

std::optional<Backend::Fault> Backend::TakeFault(std::string_view route) {
  const std::lock_guard lock(faultsMutex_);
  const auto found = std::ranges::find(faults_, route, &Fault::route);
  if (found == faults_.end()) return {};
  const Fault fault = *found;
  if (--found->times <= 0) faults_.erase(found);
  return fault;
}

// ---- Time

std::int64_t Backend::NowMS() const { return clockOffsetMS_ + state_.Time() / 1000; }

// Changes the clock's offset and saves it. Otherwise, times in the saved state would lie in the future after a restart.
void Backend::SetClockOffsetMS(std::int64_t milliseconds) {
  clockOffsetMS_ = milliseconds;
  state_["clock"].Set("added", milliseconds);
  clockChanged_.notify_all();
}

// Larger steps of the clock are probably in the wrong unit.
constexpr std::int64_t kMaxClockStepSeconds = 100LL * 366 * 24 * 3600;

void Backend::RunUntil(std::int64_t time) {
  if (time > Now() + kMaxClockStepSeconds)
    throw std::invalid_argument("the clock cannot move that far: is the time in seconds?");
  const std::lock_guard lock(mutex_);
  AddTimeMS(std::max<std::int64_t>(0, time * 1000 - NowMS()));
}

void Backend::AddTime(std::int64_t seconds) {
  if (seconds > kMaxClockStepSeconds || seconds < -kMaxClockStepSeconds)
    throw std::invalid_argument("the clock cannot move that far: is the time in seconds?");
  const std::lock_guard lock(mutex_);
  AddTimeMS(seconds * 1000);
}

void Backend::AddTimeMS(std::int64_t milliseconds) {
  if (currentCall_) throw std::logic_error("a handler must not move the clock");
  const std::int64_t added = clockOffsetMS_ + milliseconds;
  RunEventsUntil(NowMS() + milliseconds);
  Call call(*this, NowMS());
  RunCall(call, [&] { SetClockOffsetMS(added); });
}

void Backend::RunEventsUntil(std::int64_t until) {
  constexpr std::int64_t kRetryDelayMS = 3'600'000;
  for (auto next = schedule_.First(); next && next->at <= until; next = schedule_.First()) {
    Call call(*this, next->at);
    const auto begin = [&] {
      if (const std::int64_t ahead = next->at - NowMS(); ahead > 0) SetClockOffsetMS(clockOffsetMS_ + ahead);
      return schedule_.Remove(next->number);
    };
    RunCall(call, [&] {
      const Json event = begin();
      const std::string name = fmt::format("EVENT {}", event["event"].Text());
      call.data = event["data"];
      call.player = call.players.Find(event["uid"].Integer());
      const bool hasSucceeded = engine::Guarded(name, [&] {
        const Routes::Route* route = Routes::Find(name);
        if (!route) throw std::runtime_error("no handler is registered for it");
        route->handler(call);
      });
      if (hasSucceeded && call.error.IsNull()) return;
      Rollback(call);
      call.error = {};
      const Json failed = begin();  // read again, because the handler may have changed the data
      if (!Routes::Find(name)) return;
      // Tries the event again later. Each repeated event schedules the next one, so dropping one would end the
      // repetition permanently.
      schedule_.Add(NowMS() + kRetryDelayMS, failed["event"].Text(), failed["uid"].Integer(), failed["data"]);
    });
  }
}

void Backend::RunClock() {
  constexpr std::chrono::milliseconds kMaxWait = std::chrono::hours(1);
  constexpr std::chrono::milliseconds kRetryDelay = std::chrono::seconds(1);
  std::unique_lock lock(mutex_);
  while (!isEnding_) {
    const auto next = schedule_.First();
    nextWakeUpMS_ = next ? next->at : std::numeric_limits<std::int64_t>::max();
    if (nextWakeUpMS_ > NowMS()) {
      clockChanged_.wait_for(lock, std::min(kMaxWait, std::chrono::milliseconds(nextWakeUpMS_ - NowMS())));
    } else if (!RunDueEvents()) {
      clockChanged_.wait_for(lock, kRetryDelay);  // the disk may have room again
    }
  }
}

// ---- Pushes

std::int64_t Backend::AuthenticateSocket(const HttpRequest& request, HttpResponse& response) {
  if (const auto fault = TakeFault(request.path); fault && fault->status != 200) {
    response.Send(fault->status, "");
    return 0;
  }
  const std::string token(Hux::QueryString::Parse(request.query)["t"].Text());
  std::int64_t uid = 0;
  Transact([&](Call& call) { uid = Uid(call.players.FindBySession(token)); });
  if (uid == 0) response.Send(403, "");
  return uid;
}

void Backend::ServeSocket(const HttpRequest& request, HttpResponse& response) {
  const std::int64_t uid = AuthenticateSocket(request, response);
  if (uid == 0) return;
  std::optional<ServerWebSocket> socket = ServerWebSocket::Accept(request, response);
  if (!socket) return;
  Outbox outbox(*socket);
  std::unique_lock lock(mutex_);
  if (const Socket* previous = engine::FindByKey(sockets_, uid)) {  // the player now uses another device
    const Json logout = Json::Table(
        {{"component", "LoginManager"}, {"message", "logout"}, {"payload", "ID_ZENTRO_ERROR_DUPLICATE_LOGIN"}});
    previous->outbox->Post("push", Hux::JSON::Stringify(logout));
    previous->outbox->Close();
  }
  for (const Json& push : Players(state_, *package_, options_.town, NowMS()).Pushes(uid))
    outbox.Post("push", Hux::JSON::Stringify(push));
  sockets_[uid] = {&outbox};
  lock.unlock();

  while (const std::optional<std::string> message = socket->NextMessage()) OnMessage(uid, *message);
  lock.lock();
  const Socket* current = engine::FindByKey(sockets_, uid);
  if (current && current->outbox == &outbox) sockets_.erase(uid);
}

void Backend::ServeBattle(const HttpRequest& request, HttpResponse& response) {
  BattleRooms* battles = nullptr;
  Transact([&](Call& call) { battles = &call.Get<BattleRooms>(); });
  if (!battles) return;
  if (std::optional<ServerWebSocket> socket = ServerWebSocket::Accept(request, response))
    battles->Serve(*this, *socket);
}

void Backend::ServeChat(const HttpRequest& request, HttpResponse& response) {
  const std::int64_t uid = AuthenticateSocket(request, response);
  if (uid == 0) return;
  ChatRooms* rooms = nullptr;
  Transact([&](Call& call) { rooms = &call.Get<ChatRooms>(); });
  if (!rooms) return;
  if (std::optional<ServerWebSocket> socket = ServerWebSocket::Accept(request, response, ChatRooms::kProtocol)) {
    rooms->Serve(*this, *socket, uid);
  }
}

void Backend::OnMessage(std::int64_t uid, std::string_view message) {
  const std::string_view route = engine::TakeUntil('\n', message);
  const Json data = Hux::JSON::Parse(message);
  const std::string_view type = data["pmsgtype"].Text();
  const std::string_view id = data["requestId"].Text();
  const std::string name = fmt::format("SOCKET {}{}{}", route, type.empty() ? "" : "/", type);
  const Routes::Route* handler = Routes::Find(name);
  std::string reply;
  const bool hasSucceeded = engine::Guarded(name, [&] {
    Transact([&](Call& call) {
      RecordCall("", route, data, message.size(), kAccepted);
      if (!handler) return engine::log::Info("unhandled {}", name);
      call.data = data;
      call.player = call.players.Find(uid);
      handler->handler(call);
      if (call.error.IsNull()) reply = Hux::JSON::Stringify(call.result);
    });
  });
  if (name == "SOCKET portal/register") Register(uid);
  if (!handler || id.empty()) return;
  if (!hasSucceeded || reply.empty()) reply = "{}";  // so the client knows that it failed, and does not wait
  const std::lock_guard lock(mutex_);
  if (isEnding_) return;  // the request was not handled; the client repeats it after a restart
  if (const Socket* socket = engine::FindByKey(sockets_, uid)) {
    socket->outbox->Post(fmt::format("{}\nrequestId={}", route, id), reply);
  }
}

// Sends the messages about the world that have waited until the client can understand them.
void Backend::Register(std::int64_t uid) {
  const std::lock_guard lock(mutex_);
  Socket* socket = engine::FindByKey(sockets_, uid);
  if (!socket) return;
  socket->isRegistered = true;
  for (const Call::Message& message : std::exchange(socket->waitingMessages, {})) {
    socket->outbox->Post(message.header, message.text);
  }
}

void Backend::Push(const Json& push, std::int64_t uid) {
  Transact([&](Call& call) { call.Send(uid, push.DeepCopy()); });
}

void Backend::SetFile(std::string_view set, const std::string& name, std::string text) {
  Transact([&](Call& call) {
    auto& files = call.Get<DataFiles>();
    files.FilesOf(set)[name] = std::move(text);
    ++files.changeCount;
  });
}

bool Backend::IsConnected(std::int64_t uid) const {
  const std::lock_guard lock(mutex_);
  return uid == Call::kEverybody ? !sockets_.empty() : sockets_.contains(uid);
}

void Backend::DropSockets() {
  const std::lock_guard lock(mutex_);
  for (const auto& [uid, socket] : sockets_) socket.outbox->Drop();
  Transact([](Call& call) {
    call.Get<BattleRooms>().DropSockets();
    call.Get<ChatRooms>().DropSockets();
  });
}

// ---- Access for tests

void Backend::RecordCall(std::string_view method, std::string_view path, const Json& data, std::size_t size,
                         std::string_view verdict) {
  constexpr std::size_t kMaxPath = 200, kMaxData = 8 << 10;  // bytes; limited, because anybody may send requests
  if (calls_.size() == kMaxRecordedCalls) calls_.pop_front();
  const Json call = Json::Table({{"method", method},
                                 {"path", path.substr(0, kMaxPath)},
                                 {"data", size <= kMaxData ? data : Json()},
                                 {"verdict", verdict}});
  calls_.push_back(call.ToText());  // a string takes far less memory than a tree
}

Json Backend::Calls() const {
  const std::lock_guard lock(mutex_);
  Json calls = Json::List();
  for (const std::string& call : calls_) calls.Append(engine::ReadJson(call).value);
  return calls;
}

Json Backend::State(std::string_view part) {
  Json copy;
  Transact([&](Call& call) {
    if (call.state.Has(part)) copy = call.state[part].DeepCopy();
  });
  return copy;
}

Json Backend::State(std::int64_t uid) { return State(Players::PartNameOf(uid)); }

void Backend::SetState(std::string_view part, std::string_view path, const Json& value) {
  Transact([&](Call& call) { Dot::Set(path, call.state[part], value.DeepCopy()); });
}

void Backend::SetState(std::int64_t uid, std::string_view path, const Json& value) {
  Transact([&](Call& call) {
    if (call.players.Find(uid).IsNull()) throw std::invalid_argument("unknown player");
    SetState(Players::PartNameOf(uid), path, value);
  });
}

}  // namespace standins
