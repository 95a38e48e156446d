/*
 * Describes events with their times and optional extra data, and the records that carry such an
 * event. Each struct has a static describe, which hands pointers to its members to Fields,
 * together with the object it was given. This object can thus go through the members without
 * knowing the struct. A new member takes part in this only after it has been added to the list in
 * describe.
 */
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

// Events that the backend runs for a limited time.
namespace WorldShared {

// Times are in seconds since 1970.
struct ZentroEventData {
  struct ChallengeData {
    std::string configList;
    std::string challengeId;

    // The auto parameter makes this a template, so its body must stay in the header for whoever
    // calls it with a new type.
    static void describe(auto& type) { Fields<&ChallengeData::configList, &ChallengeData::challengeId>(type); }
  };

  struct SacredSiteEventData {
    std::string siteType;
    bool resetPendingSites = false;
    // The map is sorted by its numeric key, so going through the sites follows ascending numbers,
    // whatever the order of insertion.
    std::map<std::int32_t, std::string> sites;

    static void describe(auto& type) {
      Fields<&SacredSiteEventData::siteType, &SacredSiteEventData::resetPendingSites, &SacredSiteEventData::sites>(
          type);
    }
  };

  struct SetRedemptionData {
    std::string dropSource;
    std::string dropSourceId;
    std::vector<std::string> spawnConfigId;
    std::vector<std::string> spawnTarget;
    std::string gachaDrop;

    static void describe(auto& type) {
      Fields<&SetRedemptionData::dropSource, &SetRedemptionData::dropSourceId, &SetRedemptionData::spawnConfigId,
             &SetRedemptionData::spawnTarget, &SetRedemptionData::gachaDrop>(type);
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
  // Nothing here ties the two optional parts together: either, both or none may be set.
  std::optional<ChallengeData> challengeData;
  std::optional<SacredSiteEventData> sacredSiteData;

  static void describe(auto& type) {
    Fields<&ZentroEventData::id, &ZentroEventData::createdTS, &ZentroEventData::dontDisplayUntilTS,
           &ZentroEventData::startTS, &ZentroEventData::endTS, &ZentroEventData::graceSeconds,
           &ZentroEventData::finalTS, &ZentroEventData::displayUntilTS, &ZentroEventData::challengeData,
           &ZentroEventData::sacredSiteData>(type);
  }
};

// The records below announce the phases of an event.
struct ZentroEventPending {
  // The record holds the event by value and does not depend on the object it was filled from.
  ZentroEventData eventData;

  static void describe(auto& type) { Fields<&ZentroEventPending::eventData>(type); }
};

// Has the same content as the other announcements, so only the type tells the phases apart.
struct ZentroEventStart {
  ZentroEventData eventData;

  static void describe(auto& type) { Fields<&ZentroEventStart::eventData>(type); }
};

struct ZentroEventGrace {
  ZentroEventData eventData;

  static void describe(auto& type) { Fields<&ZentroEventGrace::eventData>(type); }
};

struct ZentroEventEnd {
  ZentroEventData eventData;

  static void describe(auto& type) { Fields<&ZentroEventEnd::eventData>(type); }
};

struct ZentroEventRefresh {
  ZentroEventData eventData;

  static void describe(auto& type) { Fields<&ZentroEventRefresh::eventData>(type); }
};

}  // namespace WorldShared
