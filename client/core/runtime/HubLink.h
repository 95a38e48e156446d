#pragma once

#include <cstdint>
#include <string>

namespace Hux {

// The interface through which the runtime services use the backend hub, which is built on top of them. The hub installs
// itself for as long as it exists. Main thread.
class HubLink {
 public:
  virtual ~HubLink();
  virtual bool IsConnected() const = 0;
  virtual int LocalUserTimezone() const { return 0; }          // in seconds east of UTC; 0 when nobody is logged in
  virtual std::int64_t LocalUserId() const { return 0; }       // 0 when nobody is logged in
  virtual std::string LocalUserFaction() const { return {}; }  // empty when nobody is logged in
  virtual void ReportLoadtimeDetails(const std::string& /*payload*/) {}

  static HubLink* Instance();  // null while there is no hub
  static void Install(HubLink* hub);
};

}  // namespace Hux
