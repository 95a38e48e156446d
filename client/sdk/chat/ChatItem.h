#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/data/Id.h"
#include "engine/core/Json.h"

namespace Hux::Zentro {

// What somebody has said in a room of the chat, or what the server tells there.
struct ChatItem {
  using Json = engine::Json;

  ChatItem() = default;
  explicit ChatItem(const Json& data);

  Id uid() const { return Id(attributes["uid"]); }  // who has said it
  std::string callToActionUrl() const { return std::string(attributes["url"].Text()); }
  // In that language, when it has been translated; or else without bad words, as far as the server knows them.
  std::string GetFilteredWithFallbackToText(std::string_view language) const;
  void AddTranslation(std::string_view language, std::string_view translated) {
    translations.Set(language, translated);
  }
  bool HasTranslation(std::string_view language) const { return translations.Has(language); }
  Json ToJson() const;

  std::string id, channel, text;
  std::string filtered;
  Json attributes = Json::Table();
  Json translations = Json::Table();  // texts by language; nobody else's
  std::string lang, locale;
  std::string name;  // the sender's
  std::string titleId;
  std::string iid;  // the number that its sender gave it
  Id naid;
  std::int32_t ts = 0;  // when
  bool activityfeed = false;
  bool clearRoom = false;  // nothing to read: the room is to be emptied
  std::vector<std::string> tags;
};

// The messages of a room, the oldest first.
struct ChatList : std::vector<std::shared_ptr<ChatItem>> {
  explicit ChatList(std::size_t capacity = 0) { reserve(capacity); }
  const_reference Find(std::string_view id) const;  // null when it is not there
  void Sort();
};

}  // namespace Hux::Zentro
