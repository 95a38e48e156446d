#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "engine/core/Find.h"
#include "engine/core/Math.h"

// The positions of the HUD's counters, in world space of the UI. Views register a counter again whenever it may have
// moved.
class DooberAnchorsContainer {
 public:
  static constexpr std::string_view DOOBER_TYPE_XP = "xp";
  static constexpr std::string_view DOOBER_TYPE_HC = "hc";
  static constexpr std::string_view DOOBER_TYPE_PVP = "pvp";
  static constexpr std::string_view DOOBER_TYPE_PVE = "pve";
  static constexpr std::string_view DOOBER_TYPE_RALLY = "rally";
  static constexpr std::string_view DOOBER_TYPE_SC = "sc";
  static constexpr std::string_view DOOBER_TYPE_AC = "ac";
  static constexpr std::string_view DOOBER_TYPE_CPVP = "cpvp";
  static constexpr std::string_view DOOBER_TYPE_CAMPAIGN = "camp";
  static constexpr std::string_view DOOBER_TYPE_SHARD = "shard";
  static constexpr std::string_view DOOBER_TYPE_AVEAP = "aveap";
  static constexpr std::string_view DOOBER_TYPE_AVEC = "avec";

  void RegisterDooberAnchor(std::string_view name, const engine::Vector3& position) {
    m_dooberAnchors.insert_or_assign(std::string(name), position);
  }
  engine::Vector3 GetDooberAnchor(std::string_view name) const {  // the origin if it is not registered
    const engine::Vector3* anchor = engine::FindByKey(m_dooberAnchors, name);
    return anchor ? *anchor : engine::Vector3(0);
  }

 private:
  std::map<std::string, engine::Vector3, std::less<>> m_dooberAnchors;
};
