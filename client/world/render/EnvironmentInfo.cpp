/*
 * Turns the backend's JSON profile into settings for each environment. The constructor looks for
 * one table per environment, and ReadEnvironment lays the short keys it finds over the defaults;
 * an environment without a table keeps its defaults as a whole. The constructor also collects the
 * environments of individual scenes, but EnvironmentForScene is static and goes by the scene's
 * name alone.
 */
#include "client/world/render/EnvironmentInfo.h"

#include "client/core/data/Dot.h"
#include "client/kernel/StringUtils.h"
#include "engine/core/Log.h"

using engine::Json;

namespace {

// Without a list under "pfx" this returns five effects, not the two that a fresh EnvironmentInfo
// holds. A list that is present replaces them entirely.
std::vector<ePOSTFX> ReadEffects(const Json& data) {
  if (!Hux::Dot::Is<Json::Kind::List>("pfx", data)) {
    return {ePOSTFX::Vignette, ePOSTFX::Bloom, ePOSTFX::Warp, ePOSTFX::LowResParticles, ePOSTFX::FXAA};
  }
  std::vector<ePOSTFX> effects;
  for (const int number : Hux::Dot::IntegerList("pfx", data)) effects.push_back(static_cast<ePOSTFX>(number));
  return effects;
}

// Levels that are missing in the data keep their default.
EnvironmentInfo ReadEnvironment(const Json& data) {
  EnvironmentInfo info;
  // The level's present value serves as the fallback, so a missing key changes nothing. Casting to
  // the level's own type lets one lambda fill plain integers and enums alike: "sq" = 2 becomes
  // eSHADOW_QUALITY::High, because Off is -1 there.
  const auto read = [&](std::string_view key, auto& level) {
    level =
        static_cast<std::remove_reference_t<decltype(level)>>(Hux::Dot::Integer(key, data, static_cast<int>(level)));
  };
  read("l", info.lod);
  read("hdrl", info.hdrLighting);
  read("fps", info.fps);
  read("ani", info.anisotropic);
  read("rlq", info.reflectionQuality);
  read("rla", info.reflectionMSAA);
  read("pq", info.particleQuality);
  read("dpq", info.dynamicPropsQuality);
  read("tq", info.trailQuality);
  read("lfq", info.lensFlareQuality);
  read("sk", info.skinningQuality);
  read("tl", info.textureLimit);
  read("sq", info.shadowQuality);
  read("sc", info.shadowCount);
  read("su", info.shadowUpdate);
  read("hl", info.hiddenLayers);
  read("rl", info.reflectedLayers);
  read("sl", info.shadowLayers);
  read("ssl", info.staticShadowLayers);
  read("cs", info.contactShadowQuality);
  read("pfxq", info.postFXQuality);
  info.postFX = ReadEffects(data);
  info.decalQuality = eDECAL_QUALITY::On;  // default if the profile has this environment; otherwise decals are off
  read("dec", info.decalQuality);
  read("lut", info.lutQuality);
  read("rag", info.ragdoll);
  read("grr", info.renderResolution);
  read("grp", info.renderResolutionPercent);
  read("gdpi", info.renderResolutionDPI);
  read("msaa", info.msaa);
  read("ui", info.uiQuality);
  read("vc", info.villagerCount);
  read("cqg", info.campaignQuestGiver);
  read("nc", info.nueContextual);
  engine::log::Info("** <color=Purple>PerformanceInfo: EnvironmentInfo[e].decalQuality = </color> {}",
                    engine::EnumName(info.decalQuality));
  return info;
}

}  // namespace

PerformanceInfo::PerformanceInfo(const Json& data)
    : ProfileName(Hux::Dot::String("profile.name", data, "no name")),
      ProfileId(Hux::Dot::String("profile._id", data, "no id")) {
  for (const auto environment : {eENVIRONMENT::World, eENVIRONMENT::Combat, eENVIRONMENT::Region}) {
    // The enumerator's name is the key, so renaming one would cut its link to the backend's data.
    const Json& found = data["profile"][engine::EnumName(environment)];
    if (found.IsTable()) Environments[static_cast<std::size_t>(environment)] = ReadEnvironment(found);
  }
  for (const Json& scene : data["scenes"].Items()) {
    const std::string name = Hux::Dot::String("name", scene);
    // A missing "env" gives -1, which the range check below rejects, so only 0 to 2 get into the
    // map. If a name occurs twice, the later entry wins.
    const int environment = Hux::Dot::Integer("env", scene, -1);
    if (!name.empty() && environment >= 0 && environment < static_cast<int>(Environments.size()))
      Scenes[name] = static_cast<eENVIRONMENT>(environment);
  }
}

eENVIRONMENT PerformanceInfo::EnvironmentForScene(std::string_view scene) {
  // The order decides when a name contains several of these parts: "WorldCombat" gives Combat,
  // since that is tried first.
  for (const auto& [part, environment] :
       {std::pair("combat", eENVIRONMENT::Combat), std::pair("world", eENVIRONMENT::World),
        std::pair("region", eENVIRONMENT::Region)}) {
    if (Extensions::CaseInsensitiveContains(scene, part)) return environment;
  }
  engine::log::Warning("<color=red>PeformanceInfo:EnvironmentForScene scene not found:</color> {}", scene);
  return eENVIRONMENT::World;
}
