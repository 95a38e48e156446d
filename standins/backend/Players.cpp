#include "standins/backend/Players.h"

#include <fmt/format.h>

#include <algorithm>
#include <chrono>

#include "client/core/data/Crypto.h"
#include "client/core/data/Digest.h"
#include "client/core/data/Encoding.h"
#include "engine/core/Text.h"

namespace standins {
namespace {

using engine::Json;

std::string PushPrefix(std::int64_t uid) { return fmt::format("push-{}-", uid); }

// Returns a digest of a session token. Only the digest is stored, so that nobody can take the token from the saved
// state.
std::string DigestOf(std::string_view token) {
  return Hux::Encoding::ToBase64String(Hux::Digest::Sha1().Hash(engine::AsBytes(token)));
}

// Replaces times in a town's file, which count from the creation of the player: "{now+300}" in seconds, "{nowMS+15000}"
// in milliseconds.
void FillTimes(std::string& text, std::string_view name, std::int64_t now) {
  const std::string begin = fmt::format("\"{{{}", name);
  std::size_t at = text.find(begin);
  while (at != std::string::npos) {
    const std::size_t from = at + begin.size();
    const std::size_t end = text.find("}\"", from);
    if (end == std::string::npos) return;
    std::string_view offset = std::string_view(text).substr(from, end - from);
    if (offset.starts_with('+')) offset.remove_prefix(1);
    const std::optional<std::int64_t> addedTime = offset.empty() ? 0 : engine::TextToInteger<std::int64_t>(offset);
    if (addedTime) text.replace(at, end + 2 - at, std::to_string(now + *addedTime));
    at = text.find(begin, from);
  }
}

}  // namespace

std::int64_t Uid(const Json& player) { return player["user"]["uid"].Integer(); }

std::string KeyOf(std::int64_t id) { return std::to_string(id); }
std::int64_t IdOf(std::string_view key) { return engine::TextToInteger<std::int64_t>(key).value_or(0); }

Json FindOrAddTable(Json tree, std::string_view path) {
  for (const std::string_view name : engine::Split(path, '.')) {
    if (!tree[name].IsTable()) tree.Set(name, Json::Table());
    tree = Json(tree[name]);
  }
  return tree;
}

Json FindOrAddList(Json table, std::string_view name) {
  if (!table[name].IsList()) table.Set(name, Json::List());
  return table[name];
}

Json ReadTable(const engine::FileSet& package, const std::string& file) {
  const engine::ParsedJson json = engine::ReadJson(engine::AsText(package.Read(file)));
  if (!json.value.IsTable()) throw std::runtime_error(fmt::format("{}: {}", file, json.error));
  return json.value;
}

std::string Players::PartNameOf(std::int64_t uid) { return fmt::format("player-{}", uid); }

std::vector<Json> Players::All() const {
  std::vector<Json> all;
  for (const std::string& name : state_.Names("player-")) all.push_back(state_[name]);
  return all;
}

std::vector<Json> Players::AllActive() const {
  std::vector<Json> activePlayers = All();
  std::erase_if(activePlayers, [](const Json& player) { return player["hasLeft"].Bool(); });
  return activePlayers;
}

Json Players::Find(std::int64_t uid) const {
  const std::string name = PartNameOf(uid);
  return state_.Has(name) ? state_[name] : Json();
}

Json Players::FindByIdentity(std::string_view authenticator, std::string_view id) const {
  Json chosenPlayer;
  if (id.empty()) return chosenPlayer;  // an empty id would match all players without this kind of identity
  for (const Json& player : AllActive()) {
    if (player["auth"][authenticator]["id"].Text() != id) continue;
    if (chosenPlayer.IsNull() || player["chosen"].Integer() > chosenPlayer["chosen"].Integer()) chosenPlayer = player;
  }
  return chosenPlayer;
}

Json Players::FindBySession(std::string_view token) const {
  std::string_view rest = token;
  if (engine::TakeUntil('-', rest) != "S") return {};
  const Json player = Find(IdOf(engine::TakeUntil('-', rest)));
  return player["session"].Text() == DigestOf(token) ? player : Json();
}

std::vector<Json> Players::Accounts(const Json& player) const {
  std::vector<Json> accounts;
  for (const Json& other : AllActive()) {
    const auto isShared = [&](const Json::Member& identity) {
      return other["auth"][identity.name]["id"] == identity.value["id"];
    };
    if (std::ranges::any_of(player["auth"].Members(), isShared)) accounts.push_back(other);
  }
  return accounts;
}

Json Players::ReadTown(std::string_view town, std::int64_t uid) const {
  const std::string file = fmt::format("text/standins/{}.json", town);
  std::string text(engine::AsText(package_.Read(file)));
  engine::ReplaceAll(text, "\"{uid}\"", std::to_string(uid));
  engine::ReplaceAll(text, "{uid}", std::to_string(uid));
  FillTimes(text, "nowMS", nowMS_);
  FillTimes(text, "now", nowMS_ / 1000);
  const engine::ParsedJson json = engine::ReadJson(text);
  if (!json.value.IsTable()) throw std::runtime_error(fmt::format("{}: {}", file, json.error));
  return json.value;
}

Json Players::Create(std::string_view authenticator, std::string_view id) {
  return CreateIn(town_, Json::Table({{authenticator, Json::Table({{"id", id}})}}));
}

Json Players::CreateIn(std::string_view town, Json identities) {
  std::int64_t uid = kFirstUid;
  for (const Json& player : All()) uid = std::max(uid, Uid(player) + 1);
  while (state_.IsDamaged(PartNameOf(uid))) ++uid;  // the uid of a damaged record still belongs to another player
  Json& player = state_[PartNameOf(uid)] = ReadTown(town, uid);
  player.Set("auth", std::move(identities));
  ChooseForLogin(player);
  return player;
}

void Players::ChooseForLogin(Json player) const {
  std::int64_t last = 0;
  for (const Json& each : All()) last = std::max(last, each["chosen"].Integer());
  player.Set("chosen", last + 1);
}

std::string Players::BeginSession(Json player) const {
  EndSession(player);
  const std::string token =
      fmt::format("S-{}-{}", Uid(player), Hux::Encoding::ToBase64Url(Hux::Crypto::RandomBytes(16)));
  player.Set("session", DigestOf(token));
  return token;
}

void Players::EndSession(Json player) const {
  player.Remove("session");
  for (const std::string& name : state_.Names(PushPrefix(Uid(player)))) state_[name] = {};
}

std::vector<Json> Players::Pushes(std::int64_t uid) const {
  std::vector<Json> pushes;
  for (const std::string& name : state_.Names(PushPrefix(uid))) {
    const Json& record = state_[name];
    pushes.push_back(record.Has("push") ? record["push"] : record);  // older versions saved only the push itself
  }
  return pushes;
}

bool Players::AddPush(Json player, const Json& push, bool isConnected) const {
  constexpr std::int64_t kMaxOfflineMS = 3'600'000;
  constexpr std::size_t kMaxWaitingPushes = 2000;
  if (!player.Has("session")) return false;
  const std::string start = PushPrefix(Uid(player));
  const std::vector<std::string> waitingPushes = state_.Names(start, kMaxWaitingPushes);
  const bool isGone =
      !isConnected && !waitingPushes.empty() && state_[waitingPushes[0]]["ts"].Integer(nowMS_) < nowMS_ - kMaxOfflineMS;
  if (isGone || waitingPushes.size() == kMaxWaitingPushes) {
    EndSession(player);
    return false;
  }
  state_[start + std::string(push["id"].Text())] = Json::Table({{"ts", nowMS_}, {"push", push}});
  return true;
}

void Players::Acknowledge(std::int64_t uid, std::string_view push) const {
  const std::string name = PushPrefix(uid) + std::string(push);
  if (state_.Has(name)) state_[name] = {};
}

}  // namespace standins
