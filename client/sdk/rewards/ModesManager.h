#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "client/sdk/hub/SubSystem.h"

namespace Hux::Zentro {

using ModeNames = std::vector<std::string>;

// Game modes that are shown as one, with a button for the player.
struct ModeGroup {
  enum class MatchType { None = 0, SubSet = 1, Exact = 2 };

  std::string key;
  ModeNames modes;
  std::string glyphIcon;
  std::string name, description, ctaButtonText;  // in the player's language
  std::string cta;

  ModeGroup(std::string_view key, const engine::Json& table);
  bool IsValid() const { return !key.empty() && !name.empty() && !modes.empty(); }
  std::string ToString() const;
  MatchType GetMatchType(const ModeNames& names) const;  // SubSet: `names` also has modes that are not in the group
  bool IsMatch(const ModeNames& names) const { return GetMatchType(names) != MatchType::None; }
};

// The parent modes of a game mode.
struct ModeHierarchy {
  std::string key;
  ModeNames parents;

  ModeHierarchy(std::string_view key, const engine::Json& table);
  bool IsValid() const { return !key.empty() && !parents.empty(); }
  std::string ToString() const;
};

// Holds the backend's groups of game modes. Available, but not used by this game's hub.
class ModesManager : public SubSystem {
 public:
  template <class T>
  using ByKey = std::map<std::string, T, std::less<>>;

  const ByKey<ModeGroup>& modegroups() const { return modegroups_; }
  const ByKey<ModeHierarchy>& modeHierarchies() const { return modeHierarchies_; }

  static std::string GenerateKey(ModeNames& modes);  // sorts `modes`, and joins them: "arena_raid"
  // Returns only the group whose key is GenerateKey(modes), if there is one; otherwise all groups that match.
  std::vector<const ModeGroup*> GetGroupsForModes(const ModeNames& modes) const;
  const ModeGroup* GetBestSingleGroupForModes(const ModeNames& modes) const;  // the group with the most modes, or null
  // Logs the groups of up to three modes; empty names are left out.
  void PrintModeGroupsForModes(const std::string& s1, const std::string& s2, const std::string& s3) const;
  const ModeHierarchy* GetModeHierarchy(std::string_view mode) const;  // null if there is none
  std::vector<const ModeHierarchy*> GetModeHierarchys(const ModeNames& modes) const;

  void Initialize(const Config&) override {}
  void Connect() override;
  void Disconnect(bool isLogout) override;
  std::string Name() const override { return "modes"; }

 private:
  ByKey<ModeGroup> modegroups_;
  ByKey<ModeHierarchy> modeHierarchies_;
};

}  // namespace Hux::Zentro
