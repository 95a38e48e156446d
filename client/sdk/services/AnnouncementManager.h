/*
 * Receives each delivery of announcement data in OnData, reads its "msgs" list into typed records
 * and hands them out through Messages().
 */
#pragma once

#include <fmt/format.h>

#include <cstdint>
#include <string>
#include <vector>

#include "client/sdk/hub/AutoRefreshingManager.h"

namespace Hux::Zentro {

// The operator's announcements. Not used by this game's hub: its news comes from MOTDManager.
class AnnouncementManager : public AutoRefreshingManager {
 public:
  // A new member must also be listed in describe, which names the fields to the record reader;
  // ToString leaves out `time`.
  struct AnnouncementMsg {
    std::string id, url, name, msg, desc, header;
    std::int32_t time = 0;

    std::string ToString() const {
      return fmt::format("Annoucement Msg: {}, {}, {}, {}, {}, {}", id, name, msg, desc, url, header);
    }
    static void describe(auto& type) {
      Fields<&AnnouncementMsg::id, &AnnouncementMsg::url, &AnnouncementMsg::name, &AnnouncementMsg::msg,
             &AnnouncementMsg::desc, &AnnouncementMsg::header, &AnnouncementMsg::time>(type);
    }
  };

  AnnouncementManager() : AutoRefreshingManager("announcement", 1) {}
  bool Optional() const override { return true; }
  void OnData(const Json& data, Action<bool> callback) override {
    // Replaces the whole list, so references to single messages taken from Messages() earlier do
    // not outlive this line.
    _messages = engine::ReadRecord<std::vector<AnnouncementMsg>>(data["msgs"], "announcement");
    callback(true);
  }
  const std::vector<AnnouncementMsg>& Messages() const { return _messages; }

 private:
  std::vector<AnnouncementMsg> _messages;
};

}  // namespace Hux::Zentro
