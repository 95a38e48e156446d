#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

// Events that the backend runs for a time.
namespace WorldShared {

// Instants are seconds since 1970.
struct ZentroEventData {
  struct ChallengeData {
    std::string configList;
    std::string challengeId;

    static void describe(auto& type) {
      type.field("configList", &ChallengeData::configList);
      type.field("challengeId", &ChallengeData::challengeId);
    }
  };

  struct SacredSiteEventData {
    std::string siteType;
    bool resetPendingSites = false;
    std::map<std::int32_t, std::string> sites;

    static void describe(auto& type) {
      type.field("siteType", &SacredSiteEventData::siteType);
      type.field("resetPendingSites", &SacredSiteEventData::resetPendingSites);
      type.field("sites", &SacredSiteEventData::sites);
    }
  };

  struct SetRedemptionData {
    std::string dropSource;
    std::string dropSourceId;
    std::vector<std::string> spawnConfigId;
    std::vector<std::string> spawnTarget;
    std::string gachaDrop;

    static void describe(auto& type) {
      type.field("dropSource", &SetRedemptionData::dropSource);
      type.field("dropSourceId", &SetRedemptionData::dropSourceId);
      type.field("spawnConfigId", &SetRedemptionData::spawnConfigId);
      type.field("spawnTarget", &SetRedemptionData::spawnTarget);
      type.field("gachaDrop", &SetRedemptionData::gachaDrop);
    }
  };

  std::string id;
  std::int32_t createdTS = 0;
  std::int32_t dontDisplayUntilTS = 0;
  std::int32_t startTS = 0;
  std::int32_t endTS = 0;
  std::int32_t graceSeconds = 0;
  std::int32_t finalTS = 0;
  std::int32_t displayUntilTS = 0;
  std::optional<ChallengeData> challengeData;
  std::optional<SacredSiteEventData> sacredSiteData;

  static void describe(auto& type) {
    type.field("id", &ZentroEventData::id);
    type.field("createdTS", &ZentroEventData::createdTS);
    type.field("dontDisplayUntilTS", &ZentroEventData::dontDisplayUntilTS);
    type.field("startTS", &ZentroEventData::startTS);
    type.field("endTS", &ZentroEventData::endTS);
    type.field("graceSeconds", &ZentroEventData::graceSeconds);
    type.field("finalTS", &ZentroEventData::finalTS);
    type.field("displayUntilTS", &ZentroEventData::displayUntilTS);
    type.field("challengeData", &ZentroEventData::challengeData);
    type.field("sacredSiteData", &ZentroEventData::sacredSiteData);
  }
};

// One for each phase of an event.
struct ZentroEventPending {
  ZentroEventData eventData;

  static void describe(auto& type) { type.field("eventData", &ZentroEventPending::eventData); }
};

struct ZentroEventStart {
  ZentroEventData eventData;

  static void describe(auto& type) { type.field("eventData", &ZentroEventStart::eventData); }
};

struct ZentroEventGrace {
  ZentroEventData eventData;

  static void describe(auto& type) { type.field("eventData", &ZentroEventGrace::eventData); }
};

struct ZentroEventEnd {
  ZentroEventData eventData;

  static void describe(auto& type) { type.field("eventData", &ZentroEventEnd::eventData); }
};

struct ZentroEventRefresh {
  ZentroEventData eventData;

  static void describe(auto& type) { type.field("eventData", &ZentroEventRefresh::eventData); }
};

}  // namespace WorldShared
