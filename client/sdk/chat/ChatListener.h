#pragma once

#include <memory>
#include <string>
#include <vector>

namespace Hux::Zentro {

// Hears what happens in the chat, on the main thread.
class ChatListener {
 public:
  virtual ~ChatListener() = default;
  virtual void OnChatEnabled(bool enable) = 0;  // whether there is one now
  virtual void OnConnected() = 0;
  virtual void OnDisconnected(const std::string& error) = 0;
  virtual void OnUpdated(const std::string& channel) = 0;  // other messages than before are in that room
  virtual void OnJoin(const std::string& channel) = 0;     // what was said there before has come
  virtual void OnLeave(const std::string& channel) = 0;
};

// Tells all who have registered, in that order. They may come and go while one of them hears something.
class DefaultChatListener : public ChatListener {
 public:
  using Listener = std::shared_ptr<ChatListener>;

  DefaultChatListener() { instance_ = this; }
  ~DefaultChatListener() override;
  static DefaultChatListener* Instance() { return instance_; }  // the latest; null without one

  void Register(const Listener& listener);  // last; it hears at once whether there is a chat
  void Unregister(const Listener& listener) { std::erase(listeners_, listener); }

  void OnChatEnabled(bool enable) override;
  void OnConnected() override;
  void OnDisconnected(const std::string& error) override;
  void OnUpdated(const std::string& channel) override;
  void OnJoin(const std::string& channel) override;
  void OnLeave(const std::string& channel) override;

 private:
  void Tell(const auto& what) const;

  static inline DefaultChatListener* instance_ = nullptr;
  std::vector<Listener> listeners_;
};

}  // namespace Hux::Zentro
