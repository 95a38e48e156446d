#pragma once

#include <cstdint>
#include <string>

#include "engine/core/Json.h"
#include "engine/core/Math.h"

namespace Hux::Zentro {

// Describes a title, regardless of who has earned it.
struct UserTitleData {
  explicit UserTitleData(const engine::Json& data = {});
  bool IsValid() const { return true; }

  std::string title, description, rank;
  std::int32_t sortOrder;
};

struct UserRankData {
  explicit UserRankData(const engine::Json& data = {});
  bool IsValid() const { return true; }

  std::string id, displayname;
  engine::Color color;
  std::int32_t priority;
};

// A title that a player has earned.
struct UserTitle {
  const UserTitleData& titleData() const;  // titled "unknown" if the id is unknown
  const UserRankData& rankData() const;
  const std::string& title() const { return titleData().title; }
  const std::string& description() const { return titleData().description; }
  const std::string& rank() const { return titleData().rank; }
  const engine::Color& color() const { return rankData().color; }
  bool operator==(const UserTitle& other) const { return id == other.id; }

  std::string id;
  std::int32_t addedTS = 0;  // when it was earned, in seconds; 0: unknown
};

}  // namespace Hux::Zentro
