#pragma once

#include <string>

#include "engine/core/Class.h"

// Records that the automation service stores, apart from sign-ins. They are sent by GorvaneApi::Post and Put.
namespace Vardel::Gorvane {

struct StoreTestRequest {
  std::string productName, testName, content;

  static void describe(auto& type) {
    using Request = StoreTestRequest;
    Fields<&Request::productName, &Request::testName, &Request::content>(type);
  }
};

struct StructuredLogRequest {
  std::string runId, clientId, logs;

  static void describe(auto& type) {
    using Request = StructuredLogRequest;
    Fields<&Request::runId, &Request::clientId, &Request::logs>(type);
  }
};

struct GorvaneTestSettingDto {
  std::string key, value;

  static void describe(auto& type) { Fields<&GorvaneTestSettingDto::key, &GorvaneTestSettingDto::value>(type); }
};

}  // namespace Vardel::Gorvane
