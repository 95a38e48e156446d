/*
 * Passes each chat event on to all registered listeners: the On methods wrap the event in a
 * lambda, and Notify calls it for one listener after another.
 */
#include "client/sdk/chat/ChatListener.h"

#include "client/sdk/chat/ChatConfig.h"
#include "client/sdk/chat/ChatManager.h"
#include "client/sdk/hub/Hub.h"
#include "engine/core/Log.h"

namespace Hux::Zentro {

std::shared_ptr<ChatListener> ChatConfig::DefaultListener() { return std::make_shared<DefaultChatListener>(); }

DefaultChatListener::~DefaultChatListener() {
  // A newer instance may have taken the pointer over, and must then remain reachable.
  if (instance_ == this) instance_ = nullptr;
}

void DefaultChatListener::Register(const Listener& listener) {
  // A listener that registers again moves to the end instead of being called twice.
  Unregister(listener);
  if (!listener) return;
  listeners_.push_back(listener);
  const ChatManager* chat = Hub::Find<ChatManager>();
  listener->OnChatEnabled(chat && chat->Enabled());
}

void DefaultChatListener::Notify(const auto& call) const {
  // Goes through a copy, since a listener may change listeners_ during its call. One that is
  // unregistered meanwhile is still called in this round, and the copy keeps it alive.
  for (const Listener& listener : std::vector(listeners_)) {
    engine::Guarded("a listener of DefaultChatListener", [&] { call(*listener); });
  }
}

void DefaultChatListener::OnChatEnabled(bool enable) {
  Notify([&](ChatListener& each) { each.OnChatEnabled(enable); });
}
void DefaultChatListener::OnConnected() {
  Notify([](ChatListener& each) { each.OnConnected(); });
}
void DefaultChatListener::OnDisconnected(const std::string& error) {
  Notify([&](ChatListener& each) { each.OnDisconnected(error); });
}
void DefaultChatListener::OnUpdated(const std::string& channel) {
  Notify([&](ChatListener& each) { each.OnUpdated(channel); });
}
void DefaultChatListener::OnJoin(const std::string& channel) {
  Notify([&](ChatListener& each) { each.OnJoin(channel); });
}
void DefaultChatListener::OnLeave(const std::string& channel) {
  Notify([&](ChatListener& each) { each.OnLeave(channel); });
}

}  // namespace Hux::Zentro
