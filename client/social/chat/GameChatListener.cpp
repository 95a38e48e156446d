#include "client/social/chat/GameChatListener.h"

#include "engine/core/TellAll.h"

constexpr const char* kChatScreen = "a screen of the chat";

void GameChatListener::OnChatEnabled(bool enable) { engine::TellAll(kChatScreen, onEnabled, enable); }
void GameChatListener::OnConnected() { engine::TellAll(kChatScreen, onConnected); }
void GameChatListener::OnDisconnected(const std::string& error) { engine::TellAll(kChatScreen, onDisconnected, error); }
void GameChatListener::OnUpdated(const std::string& channel) { engine::TellAll(kChatScreen, onUpdated, channel); }
void GameChatListener::OnJoin(const std::string& channel) { engine::TellAll(kChatScreen, onJoin, channel); }
void GameChatListener::OnLeave(const std::string& channel) { engine::TellAll(kChatScreen, onLeave, channel); }
