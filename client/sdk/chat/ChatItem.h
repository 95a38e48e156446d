#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/data/Id.h"
#include "engine/core/Json.h"

namespace Hux::Zentro {

// A message in a chat room, written by a player or the server.
struct ChatItem {
  using Json = engine::Json;

  ChatItem() = default;
  explicit ChatItem(const Json& data);

  Id uid() const { return Id(attributes["uid"]); }  // the sender
  std::string callToActionUrl() const { return std::string(attributes["url"].Text()); }
  // Returns the translation into `language`; if there is none, the text, filtered for bad words by the server.
  std::string GetFilteredWithFallbackToText(std::string_view language) const;
  void AddTranslation(std::string_view language, std::string_view translated) {
    translations.Set(language, translated);
  }
  bool HasTranslation(std::string_view language) const { return translations.Has(language); }
  Json ToJson() const;

  std::string id, channel, text;
  std::string filtered;
  Json attributes = Json::Table();
  Json translations = Json::Table();  // texts by language; a deep copy, because AddTranslation changes it
  std::string lang, locale;
  std::string name;  // the sender's name
  std::string titleId;
  std::string iid;  // id given by the sender's client
  Id naid;
  std::int32_t ts = 0;  // when it was sent, in seconds
  bool activityfeed = false;
  bool clearRoom = false;  // not a message, but a request to clear the room
  std::vector<std::string> tags;
};

// The messages of a room, the oldest first.
struct ChatList : std::vector<std::shared_ptr<ChatItem>> {
  explicit ChatList(std::size_t capacity = 0) { reserve(capacity); }
  const_reference Find(std::string_view id) const;  // null if missing
  void Sort();
};

}  // namespace Hux::Zentro
