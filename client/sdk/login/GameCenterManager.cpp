/*
 * Carries Game Center's messages to the game's callbacks by way of an event emitter. The component
 * turns each message into a named event; GameCenterManager creates that component, listens to
 * titles and reports from then on, and lets each getter wait for one list. An event's name and
 * payload type must agree between Emit and its listener: lists and titles travel as JSON tables,
 * reports as plain strings.
 */
#include "client/sdk/login/GameCenterManager.h"

#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/ExternalServices.h"
#include "engine/core/Text.h"
#include "engine/scene/SceneObject.h"

namespace Hux::Zentro {

REGISTER_CLASS(ZentroGameCenterManager, engine::Component);

using engine::Json;

void ZentroGameCenterManager::OnAchievementChallengePlayerList(const std::string& players) {
  Events.Emit("achievementChallengePlayers", Json::Table({{"players", players}}));
}
void ZentroGameCenterManager::OnScoreChallengePlayerList(const std::string& players) {
  Events.Emit("scoreChallengePlayers", Json::Table({{"players", players}}));
}
void ZentroGameCenterManager::OnActiveChallengeList(const std::string& challenges) {
  Events.Emit("activeChallenges", Json::Table({{"challenges", challenges}}));
}
void ZentroGameCenterManager::OnLeaderboardTitle(const std::string& idAndTitle) {
  Events.Emit("leaderboardTitle", Json::Table({{"data", idAndTitle}}));
}
void ZentroGameCenterManager::OnReportScore(const std::string& error) { Events.Emit("score", error); }
void ZentroGameCenterManager::OnReportProgress(const std::string& error) { Events.Emit("progress", error); }

GameCenterManager::GameCenterManager() {
  // Comes first, because the subscriptions below need the component's emitter.
  _callbacks = engine::SceneObject::Create("gc_callbacks", &Hub().Owner())->Add<ZentroGameCenterManager>();
  _callbacks->Events.On<Json>("leaderboardTitle", [this](const Json& message) { OnLeaderboardTitle(message); });
  for (const char* report : {"score", "progress"}) {
    // A report ends the pending update whether or not it carries an error, whose text is ignored
    // here.
    _callbacks->Events.On<std::string>(report, [this](const std::string&) { UpdatesDone(); });
  }
}

void GameCenterManager::GetAchievementChallengeablePlayers(const std::string& achievementName, Answer callback) {
  // The name and the callback are copied, because the message arrives after this method has
  // returned. The message does not say which achievement it is for, so the name is handed back
  // from the copy; if several calls are waiting, one message answers them all, each with its own
  // name.
  _callbacks->Events.Once<Json>("achievementChallengePlayers", [=](const Json& message) {
    if (callback) callback(achievementName, std::string(message["players"].Text()));
  });
}

void GameCenterManager::GetScoreChallengeablePlayers(const std::string& leaderboardId, std::int64_t /*playerScore*/,
                                                     Answer callback) {
  // Waits in the same way as GetAchievementChallengeablePlayers, and hands back the leaderboard's
  // ID. The score has no influence.
  _callbacks->Events.Once<Json>("scoreChallengePlayers", [=](const Json& message) {
    if (callback) callback(leaderboardId, std::string(message["players"].Text()));
  });
}

void GameCenterManager::GetActiveChallenges(Action<const std::string&> callback) {
  _callbacks->Events.Once<Json>("activeChallenges", [callback = std::move(callback)](const Json& message) {
    if (callback) callback(std::string(message["challenges"].Text()));
  });
}

void GameCenterManager::OnLeaderboardTitle(const Json& message) const {
  std::vector<std::string> pieces;
  // Empty pieces are skipped, so "a;b" and "a;b;" both give the ID "a" and the title "b". Messages
  // with another number of pieces, such as "a;" or "a;b;c", are ignored.
  for (const std::string_view piece : engine::Split(message["data"].Text(), ';')) {
    if (!piece.empty()) pieces.emplace_back(piece);
  }
  if (pieces.size() == 2 && _leaderboardTitleCallback) _leaderboardTitleCallback(pieces[0], pieces[1]);
}

void GameCenterManager::ShowLeaderboardUI() { GameCenterService::Instance().ShowLeaderboardUI(); }
void GameCenterManager::ShowAchievementsUI() { GameCenterService::Instance().ShowAchievementsUI(); }

}  // namespace Hux::Zentro
