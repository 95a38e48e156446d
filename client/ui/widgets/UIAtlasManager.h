#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "client/assets/TextureReference.h"
#include "client/ui/widgets/UIManagedAtlas.h"

namespace Hux {

// The texture of a managed atlas, and its loading state.
struct ManagedAtlasData {
  enum class State { NotLoaded, Loading, Loaded, LoadFailed };

  engine::Held<engine::Texture> AtlasTex;
  engine::Held<engine::Material> AtlasMat;
  bool IsTracked = false;
  engine::Ref<UIManagedAtlas> Atlas;
  State AtlasState = State::NotLoaded;
  std::string AtlasPath;  // path of the first request for the atlas
  TextureReference Use;
};

struct ManagedAtlasAction {
  static constexpr const char* Missing = "<missing>";

  std::string Path = Missing;
  std::string Action = Missing;  // "load", "unload", "track" or "stopTracking"
  std::string Tag;               // "load" applies only to this tag, and unloads for others; empty: always loads

  std::string ResolutionSwappedPath() const;  // the path, with the resolution in place of "{0}"
};

struct ManagedAtlasActionSet {
  std::vector<ManagedAtlasAction> Actions;
};

struct UIAtlasManagerConfig {
  std::string ManagedAtlasConfigPath = "UI/managedAtlasConfig";
};

// Loads and unloads the textures of managed atlases, following named lists of actions from a configuration file. To let
// others wait for an atlas, track it before loading it: IsAnyTrackedLoading is then true while the atlas loads.
class UIAtlasManager : public engine::Component {
 public:
  static inline UIAtlasManagerConfig Config;
  using Data = std::shared_ptr<ManagedAtlasData>;

  static UIAtlasManager* Instance();  // null if there is none

  // Carries out a list of actions. Atlases that should be loaded only for another tag are unloaded instead; an empty
  // tag matches all.
  void RunConfig(const std::string& configName, const std::string& tag = {});
  void RunConfig(const ManagedAtlasActionSet& actionSet, const std::string& tag);

  void TrackAtlas(UIManagedAtlas* target, const std::string& targetPath);
  void TrackAtlas(const std::string& targetPath);
  void StopTrackingAtlas(const UIManagedAtlas* target);
  void StopTrackingAtlas(const std::string& targetPath);
  void LoadAtlas(UIManagedAtlas* target, const std::string& targetPath);
  void LoadAtlas(const std::string& targetPath);
  void UnloadAtlas(UIManagedAtlas* target);
  void UnloadAtlas(const std::string& targetPath);

  Data GetTrackedAtlas(const UIManagedAtlas* target) const;  // also finds atlases that are not tracked; null if unknown
  Data GetTrackedAtlas(const std::string& targetPath) const;
  std::vector<Data> GetTrackedAtlases() const;
  bool IsAnyTrackedLoading() const;
  engine::Material* GetMaterialForAtlas(const UIManagedAtlas* target) const;  // white while there is no texture

 protected:
  void OnCreate() override;

 private:
  void ReadConfig();
  Data GetOrAdd(UIManagedAtlas& target, const std::string& targetPath);
  template <class Operate>
  void WithAtlasAt(const std::string& path, const char* operation, const Operate& operate);
  void OnTextureLoaded(ManagedAtlasData& data, engine::Texture* texture);

  std::vector<Data> _managedAtlases;  // the oldest first
  ManagedAtlasData _fallbackTexture;
  std::map<std::string, ManagedAtlasActionSet> _managedAtlasActions;
};

}  // namespace Hux
