#include "client/social/chat/GameChatListener.h"

#include "engine/core/TellAll.h"

void GameChatListener::OnChatEnabled(bool enable) { engine::TellAll("GameChatListener.onEnabled", onEnabled, enable); }
void GameChatListener::OnConnected() { engine::TellAll("GameChatListener.onConnected", onConnected); }
void GameChatListener::OnDisconnected(const std::string& error) {
  engine::TellAll("GameChatListener.onDisconnected", onDisconnected, error);
}
void GameChatListener::OnUpdated(const std::string& channel) {
  engine::TellAll("GameChatListener.onUpdated", onUpdated, channel);
}
void GameChatListener::OnJoin(const std::string& channel) {
  engine::TellAll("GameChatListener.onJoin", onJoin, channel);
}
void GameChatListener::OnLeave(const std::string& channel) {
  engine::TellAll("GameChatListener.onLeave", onLeave, channel);
}
