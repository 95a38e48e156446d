#pragma once

#include <cstdint>
#include <string>

// The player's progress in a challenge, as stored by the backend.
struct ChallengeLog {
  std::string EventId;
  std::int64_t ChallengeStartTS = 0;  // in seconds
  bool Finished = false;

  static void describe(auto& type) {
    type.field("EventId", &ChallengeLog::EventId).also("eventId");
    type.field("ChallengeStartTS", &ChallengeLog::ChallengeStartTS).also("challengeStartTS");
    type.field("Finished", &ChallengeLog::Finished).also("finished");
  }
};
