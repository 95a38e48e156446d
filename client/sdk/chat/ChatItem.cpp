/*
 * Builds chat messages from JSON, turns them back into JSON, and finds and sorts the messages of a
 * room.
 */
#include "client/sdk/chat/ChatItem.h"

#include <algorithm>

#include "client/core/data/Dot.h"

namespace Hux::Zentro {

// Members are initialized in the order of their declaration, not of this list. `attributes` must
// therefore stay declared before titleId, iid and the others that are read from it.
ChatItem::ChatItem(const Json& data)
    : id(Dot::String("id", data)),
      channel(Dot::String("channel", data)),
      text(Dot::Loc("text", data)),
      filtered(Dot::Loc("filtered", data)),
      attributes(Dot::Object("attributes", data, Json::Table())),
      translations(Dot::Object("translations", data, Json::Table()).DeepCopy()),
      lang(Dot::String("lang", data)),
      locale(Dot::String("locale", data)),
      name(Dot::String("name", data)),
      titleId(Dot::String("titleId", attributes)),
      iid(Dot::String("iid", attributes)),
      naid(data["uid"]),
      ts(Dot::Integer("ts", data)),
      activityfeed(Dot::Bool("af", attributes)),
      clearRoom(Dot::Bool("clearRoom", attributes)),
      tags(Dot::StringList("tags", attributes)) {
  // Localized attributes take precedence. The current values are passed as defaults for messages
  // without them.
  text = Dot::Loc("loc", attributes, text);
  filtered = Dot::Loc("loc", attributes, filtered);
  name = Dot::Loc("loc_name", attributes, name);
}

std::string ChatItem::GetFilteredWithFallbackToText(std::string_view language) const {
  if (!language.empty() && HasTranslation(language)) return std::string(translations[language].Text());
  return filtered.empty() ? text : filtered;
}

// titleId, iid, clearRoom and tags get no entries of their own, as the constructor reads them from
// the attributes, which are written whole.
engine::Json ChatItem::ToJson() const {
  return Json::Table({{"uid", naid},
                      {"id", id},
                      {"text", text},
                      {"filtered", filtered},
                      {"attributes", attributes},
                      {"translations", translations},
                      {"lang", lang},
                      {"channel", channel},
                      {"name", name},
                      {"locale", locale},
                      {"ts", ts},
                      {"af", activityfeed}});
}

// The reference points into the list or to a static null pointer. Copy it before changing the
// list.
ChatList::const_reference ChatList::Find(std::string_view id) const {
  static const value_type kNone;
  const auto found = std::ranges::find(*this, id, [](const auto& item) { return std::string_view(item->id); });
  return found == end() ? kNone : *found;
}

// The sort is stable, so messages of the same second keep their order.
void ChatList::Sort() {
  std::ranges::stable_sort(*this, {}, [](const auto& item) { return item->ts; });
}

}  // namespace Hux::Zentro
