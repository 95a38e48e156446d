#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/social/chat/Message.h"
#include "engine/core/Json.h"
#include "engine/core/NotifyAll.h"

namespace SocialActivity {

// Provides a channel with entries of one kind, the oldest first.
class Source {
 public:
  using Entry = std::shared_ptr<const Message>;
  using Entries = std::vector<Entry>;

  Source() = default;
  virtual ~Source() = default;
  Source(const Source&) = delete;
  Source& operator=(const Source&) = delete;

  const Entries& Messages() const { return messages; }
  virtual bool GetMore() { return false; }  // requests older entries; returns whether there may be any
  virtual void OnBecomeVisible() {}         // called when its channel appears on the screen
  Hux::Action<> onMessagesUpdated;

 protected:
  void Notify() const { engine::NotifyAll("Source.onMessagesUpdated", onMessagesUpdated); }

  Entries messages;
};

// A source that also accepts text from the player.
class ITextInputAccepter {
 public:
  virtual ~ITextInputAccepter() = default;
  virtual bool AcceptEmptyInput() const = 0;
  virtual void SubmitInput(const std::string& text, const engine::Json& attributes = {}) = 0;
  virtual void SaveInput(const std::string& text) = 0;  // keeps an unsent draft
  virtual std::string SavedInput() const = 0;
};

}  // namespace SocialActivity
