#include "standins/backend/Players.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/core/data/Crypto.h"
#include "client/core/data/Digest.h"
#include "client/core/data/Encoding.h"
#include "engine/assets/Resources.h"
#include "engine/assets/TextAsset.h"
#include "engine/core/NewFile.h"

namespace standins {
namespace {

using engine::Json;

constexpr std::int64_t kFirstUid = 1001;

std::int64_t Uid(const Json& player) { return player["user"]["uid"].Integer(); }

// Who reads the state of a player cannot go on with his session.
std::string DigestOf(std::string_view token) {
  return Hux::Encoding::ToBase64String(Hux::Digest::Sha1().Hash(engine::AsBytes(token)));
}

void ReplaceAll(std::string& text, std::string_view what, std::string_view with) {
  for (std::size_t at = 0; (at = text.find(what, at)) != std::string::npos; at += with.size()) {
    text.replace(at, what.size(), with);
  }
}

Json ReadPlayer(const std::string& text, const std::string& name) {
  engine::JsonText player = engine::ReadJson(text);
  if (!player.value.IsTable()) throw std::runtime_error(fmt::format("{}: {}", name, player.fault));
  return player.value;
}

}  // namespace

Players::Players(std::filesystem::path folder) : folder_(std::move(folder)) {
  if (folder_.empty() || !std::filesystem::exists(folder_)) return;
  for (const auto& file : std::filesystem::directory_iterator(folder_)) {
    if (file.path().extension() != ".json") continue;
    const engine::Bytes bytes = engine::ReadFile(file.path());
    players_.push_back(ReadPlayer(std::string(engine::AsText(bytes)), file.path()));
    saved_[Uid(players_.back())] = engine::AsText(bytes);
  }
}

Json Players::Find(std::int64_t uid) const {
  const auto player = std::ranges::find(players_, uid, Uid);
  return player == players_.end() ? Json() : *player;
}

Json Players::FindByIdentity(std::string_view authenticator, std::string_view id) const {
  Json chosen;
  for (const Json& player : players_) {
    if (player["auth"][authenticator]["id"].Text() != id) continue;
    if (chosen.IsNull() || player["chosen"].Integer() > chosen["chosen"].Integer()) chosen = player;
  }
  return chosen;
}

Json Players::FindBySession(std::string_view token) const {
  if (token.empty()) return {};
  const std::string digest = DigestOf(token);
  const auto player = std::ranges::find(players_, digest, [](const Json& each) { return each["session"].Text(); });
  return player == players_.end() ? Json() : *player;
}

Json Players::Create(std::string_view authenticator, std::string_view id) {
  std::int64_t uid = kFirstUid;
  for (const Json& player : players_) uid = std::max(uid, Uid(player) + 1);
  const std::string name = "standins/town";
  const auto* file = engine::resources::Load<engine::TextAsset>(name);
  if (!file) throw std::runtime_error("there is no " + name);
  std::string text = file->Text();
  ReplaceAll(text, "\"{uid}\"", std::to_string(uid));
  ReplaceAll(text, "{uid}", std::to_string(uid));
  Json player = ReadPlayer(text, name);
  player.Set("auth", Json::Table({{authenticator, Json::Table({{"id", id}})}}));
  player.Set("pushes", Json::List());
  players_.push_back(player);
  saved_[uid];
  Choose(player);
  return player;
}

void Players::Choose(Json player) const {
  std::int64_t last = 0;
  for (const Json& each : players_) last = std::max(last, each["chosen"].Integer());
  player.Set("chosen", last + 1);
}

std::string Players::BeginSession(Json player) const {
  const std::string token =
      fmt::format("S-{}-{}", Uid(player), Hux::Encoding::ToBase64Url(Hux::Crypto::RandomBytes(16)));
  player.Set("session", DigestOf(token));
  player.Set("pushes", Json::List());  // the new session begins with all that they told of
  return token;
}

bool Players::HasChanged(const Json& player) const {
  return !folder_.empty() && player.ToText() != saved_.at(Uid(player));
}

void Players::Save(const Json& player) {
  if (!HasChanged(player)) return;
  const std::string text = player.ToText();
  engine::WriteFile(folder_ / fmt::format("player-{}.json", Uid(player)), engine::AsBytes(text));
  saved_[Uid(player)] = text;
}

}  // namespace standins
