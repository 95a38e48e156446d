#pragma once

#include <memory>
#include <string>
#include <vector>

namespace Hux::Zentro {

// Is notified of everything that happens in the chat, on the main thread.
class ChatListener {
 public:
  virtual ~ChatListener() = default;
  virtual void OnChatEnabled(bool enable) = 0;  // whether the chat is available now
  virtual void OnConnected() = 0;
  virtual void OnDisconnected(const std::string& error) = 0;
  virtual void OnUpdated(const std::string& channel) = 0;  // the messages in the room have changed
  virtual void OnJoin(const std::string& channel) = 0;     // the room's history has arrived
  virtual void OnLeave(const std::string& channel) = 0;
};

// Notifies all registered listeners, in the order of their registration. They may register and unregister during a
// notification.
class DefaultChatListener : public ChatListener {
 public:
  using Listener = std::shared_ptr<ChatListener>;

  DefaultChatListener() { instance_ = this; }
  ~DefaultChatListener() override;
  static DefaultChatListener* Instance() { return instance_; }  // the latest instance; null if there is none

  void Register(const Listener& listener);  // appends the listener, and calls its OnChatEnabled immediately
  void Unregister(const Listener& listener) { std::erase(listeners_, listener); }

  void OnChatEnabled(bool enable) override;
  void OnConnected() override;
  void OnDisconnected(const std::string& error) override;
  void OnUpdated(const std::string& channel) override;
  void OnJoin(const std::string& channel) override;
  void OnLeave(const std::string& channel) override;

 private:
  void Notify(const auto& call) const;

  static inline DefaultChatListener* instance_ = nullptr;
  std::vector<Listener> listeners_;
};

}  // namespace Hux::Zentro
