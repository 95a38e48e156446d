#pragma once

#include <map>
#include <string>

// Settings of the crash-reporting service.
struct BugsnagConfiguration {
  std::string apiKey;
  bool autoNotify = true;
  bool reportUnresponsiveness = false;
  bool autoCaptureSessions = true;
  int secondsPerUniqueLog = 5;  // the same message is reported at most once in this time
  std::string notifyLevel = "error";
  std::string releaseStage = "production";
  int maximumBreadcrumbs = 64;
};

struct BugsnagReport {
  std::string errorClass;
  std::string errorMessage;
  std::string stack;  // where it was thrown, one function per line; empty if another thread threw it
  std::map<std::string, std::string> metadata;
};

// The interface of the crash-reporting service; any thread may call it. Platforms with such a service pass their
// implementation to BugsnagNox.
class BugsnagClient {
 public:
  virtual ~BugsnagClient() = default;
  virtual void Start(const BugsnagConfiguration& configuration) = 0;  // called first
  virtual void LeaveBreadcrumb(const std::string& message, const std::map<std::string, std::string>& data) = 0;
  virtual void Notify(const BugsnagReport& report) = 0;
  virtual void SetUser(const std::string& id, const std::string& email, const std::string& name) = 0;
  virtual void SetReleaseStage(const std::string& name) = 0;
  virtual void SetInForeground(bool inForeground) = 0;
};
