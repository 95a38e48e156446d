/*
 * Passes each callback of the chat listener on to the static action that belongs to it, with its
 * arguments unchanged. The actions are shared by all instances, so subscribers need no listener
 * object, and the text given to NotifyAll names the action concerned.
 */
#include "client/social/chat/GameChatListener.h"

#include "engine/core/NotifyAll.h"

void GameChatListener::OnChatEnabled(bool enable) {
  engine::NotifyAll("GameChatListener.onEnabled", onEnabled, enable);
}
void GameChatListener::OnConnected() { engine::NotifyAll("GameChatListener.onConnected", onConnected); }
void GameChatListener::OnDisconnected(const std::string& error) {
  engine::NotifyAll("GameChatListener.onDisconnected", onDisconnected, error);
}
void GameChatListener::OnUpdated(const std::string& channel) {
  engine::NotifyAll("GameChatListener.onUpdated", onUpdated, channel);
}
void GameChatListener::OnJoin(const std::string& channel) {
  engine::NotifyAll("GameChatListener.onJoin", onJoin, channel);
}
void GameChatListener::OnLeave(const std::string& channel) {
  engine::NotifyAll("GameChatListener.onLeave", onLeave, channel);
}
