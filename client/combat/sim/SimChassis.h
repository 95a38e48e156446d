#pragma once

#include <string>

#include "client/combat/sim/ICombatSimMember.h"
#include "client/combat/sim/SimChassisBridge.h"

namespace WylCombatSim {

// Starts the simulation library together with the client: writes the files that the library reads, and tells it where
// they are.
class SimChassis : public CombatSimMember<SimChassis> {
 public:
  static constexpr const char* RELPATH_RES_BOOTCONFIGS = "Baseline";
  static constexpr const char* BASENAME_BOOT_CONFIG = "/SimBootstrap.json";

  static std::string GetPathToBootConfig();
  static void SeedBaselineFiles();  // writes the shipped files into the client's folder; replaces older ones
  static std::string GenerateStartupParamsJson();
  static void GetAndroidPackageDataPoints(int& versionCode, std::string& versionName);
  static std::string LoadBootConfigJson();  // throws std::system_error if the file cannot be read

  void ComSimMember_Prepare(MemberManager& mgrMembers) override;
  void ComSimMember_Finish(MemberManager&) override { bridgeChassis.LibChassisShutdown(); }

 private:
  SimBridge::SimChassisBridge bridgeChassis;
};

}  // namespace WylCombatSim
