/*
 * Keeps a list of records, one for each atlas it knows, and swaps textures in and out of the
 * sprites that use them. Named action lists are read at creation; RunConfig turns them into load,
 * unload and tracking calls, and the variants that take a path find the atlas and pass it on. A
 * load sets the record to Loading, asks the pool, and completes in OnTextureLoaded, which accepts
 * the answer only in that state. Records are shared pointers, so a callback can still hold one
 * that has left the list. Texture changes go through ChangeTexture, which updates the affected
 * sprites.
 */
#include "client/ui/widgets/UIAtlasManager.h"

#include <algorithm>
#include <ranges>
#include <set>

#include "client/assets/Assets.h"
#include "client/core/data/Dot.h"
#include "client/core/data/JSON.h"
#include "client/core/runtime/Debug.h"
#include "client/ui/text/ConfigList.h"
#include "client/ui/widgets/UIMaskedSprite.h"
#include "client/ui/widgets/UIResolutionManager.h"
#include "client/ui/widgets/UiRoot.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"
#include "toolkit/core/Panel.h"

namespace Hux {

using engine::Json;
using engine::Material;
using engine::Texture;
using State = ManagedAtlasData::State;

REGISTER_CLASS(UIAtlasManager, engine::Component);

static engine::Ref<UIAtlasManager> atlasManager;

UIAtlasManager* UIAtlasManager::Instance() { return atlasManager.Get(); }

// ---- The configuration

std::string ManagedAtlasAction::ResolutionSwappedPath() const {
  const UIResolutionManager* resolution = UIResolutionManager::Instance();
  std::string path = Path;
  // Without a resolution manager, the placeholder stays in the path.
  if (resolution) engine::ReplaceAll(path, "{0}", engine::EnumName(resolution->CurrentResolution()));
  return path;
}

static ManagedAtlasActionSet ReadActionSet(const Json& data) {
  ManagedAtlasActionSet set;
  const Json& actions = data["atlasActions"];
  for (std::size_t i = 0; i < actions.Size(); ++i) {
    const Json& action = actions[i];
    if (!action.IsTable()) {
      Debug::LogError("Error creating ManagedAtlasActionSet from JSON data '{0}' item {1}.", JSON::Stringify(actions),
                      i);
      continue;
    }
    // A missing path or action becomes "<missing>"; as an action, RunConfig reports it as
    // unrecognised.
    set.Actions.push_back({.Path = Dot::String("path", action, ManagedAtlasAction::Missing),
                           .Action = Dot::String("action", action, ManagedAtlasAction::Missing),
                           .Tag = Dot::String("tag", action)});
  }
  return set;
}

void UIAtlasManager::OnCreate() {
  // A second instance stops here: it gets no fallback texture and reads no configuration, and
  // Instance() keeps returning the first.
  if (atlasManager) return Debug::LogError("Second instance of singleton '{0}'!", "UIAtlasManager");
  atlasManager = this;

  auto* white = engine::MakeAsset<Texture>(2, 2, Texture::Format::ARGB32, false);
  white->SetName("UIAtlasManager Fallback Texture");
  for (int pixel = 0; pixel < 4; ++pixel) white->SetPixel(pixel % 2, pixel / 2, {1, 1, 1, 1});
  white->Apply();
  auto* material = engine::MakeAsset<Material>(engine::Shader::Find("HuxG/UI/BlendColored"));
  material->SetName("AtlasManager_FallbackTexture");
  material->SetTexture("_MainTex", white);
  _fallbackTexture.AtlasTex = white;
  _fallbackTexture.AtlasMat = material;
  _fallbackTexture.AtlasState = State::Loaded;
  ReadConfig();
}

void UIAtlasManager::ReadConfig() {
  const auto sets = UI::ReadConfigList("UIAtlasManager", Config.ManagedAtlasConfigPath);
  if (!sets) return;
  // If two sets have the same name, the later one replaces the earlier.
  for (const Json& set : *sets) _managedAtlasActions[Dot::String("name", set)] = ReadActionSet(set);
}

void UIAtlasManager::RunConfig(const std::string& configName, const std::string& tag) {
  const auto found = _managedAtlasActions.find(configName);
  if (found == _managedAtlasActions.end()) {
    return Debug::LogError("UIAtlasManager > Could not find config named '{0}' at path '{1}'", configName,
                           Config.ManagedAtlasConfigPath);
  }
  RunConfig(found->second, tag);
}

void UIAtlasManager::RunConfig(const ManagedAtlasActionSet& actionSet, const std::string& tag) {
  // Ignores case, and an empty tag on either side matches: with the tag "Battle", loads tagged
  // "battle" or untagged are carried out, and those tagged "menu" become unloads.
  const auto matchesTag = [&](const std::string& other) {
    return tag.empty() || other.empty() || engine::ToLower(tag) == engine::ToLower(other);
  };
  for (const ManagedAtlasAction& action : actionSet.Actions) {
    const std::string path = action.ResolutionSwappedPath();
    if (action.Action == "load") {
      if (matchesTag(action.Tag)) {
        LoadAtlas(path);
      } else {
        UnloadAtlas(path);
      }
    } else if (action.Action == "unload") {
      UnloadAtlas(path);
    } else if (action.Action == "track") {
      TrackAtlas(path);
    } else if (action.Action == "stopTracking") {
      StopTrackingAtlas(path);
    } else {
      Debug::LogError("Unrecognised action '{0}' for atlas path '{1}'", action.Action, path);
    }
  }
}

// ---- Known atlases

UIAtlasManager::Data UIAtlasManager::GetTrackedAtlas(const UIManagedAtlas* target) const {
  if (!target) return nullptr;
  return engine::FindIf(_managedAtlases, [=](const Data& data) { return data->Atlas == target; });
}

// Searches from the newest record, so if several have the same path, the one added last is found.
UIAtlasManager::Data UIAtlasManager::GetTrackedAtlas(const std::string& targetPath) const {
  return engine::Find(std::views::reverse(_managedAtlases), targetPath,
                      [](const Data& data) -> const std::string& { return data->AtlasPath; });
}

std::vector<UIAtlasManager::Data> UIAtlasManager::GetTrackedAtlases() const {
  std::vector<Data> tracked;
  std::ranges::copy_if(_managedAtlases, std::back_inserter(tracked), [](const Data& data) { return data->IsTracked; });
  return tracked;
}

// A failed load has the state LoadFailed, so it no longer counts and does not keep others waiting.
bool UIAtlasManager::IsAnyTrackedLoading() const {
  return std::ranges::any_of(_managedAtlases, [](const Data& data) {
    return data->IsTracked && data->AtlasState == ManagedAtlasData::State::Loading;
  });
}

// The fallback covers unknown atlases as well as those still loading or failed: they have no
// material of their own.
Material* UIAtlasManager::GetMaterialForAtlas(const UIManagedAtlas* target) const {
  const Data data = GetTrackedAtlas(target);
  return data && data->AtlasMat ? data->AtlasMat.Get() : _fallbackTexture.AtlasMat.Get();
}

UIAtlasManager::Data UIAtlasManager::GetOrAdd(UIManagedAtlas& target, const std::string& targetPath) {
  // Looks up by atlas and not by path, so an atlas requested under two paths gets one record,
  // which keeps the first path.
  if (Data tracked = GetTrackedAtlas(&target)) return tracked;
  const Data& atlas = _managedAtlases.emplace_back(std::make_shared<ManagedAtlasData>());
  atlas->Atlas = &target;
  atlas->AtlasPath = targetPath;
  return atlas;
}

// Runs an operation on the atlas at a path. An unknown atlas is loaded for the operation only.
template <class Operate>
void UIAtlasManager::WithAtlasAt(const std::string& path, const char* operation, const Operate& operate) {
  const Data data = GetTrackedAtlas(path);
  // A record whose atlas object is gone does not count; the atlas is then loaded by its path.
  if (data && data->Atlas) return operate(*data->Atlas);
  if (auto* atlas = Assets::Load<UIManagedAtlas>(path)) {
    operate(*atlas);
  } else {
    Debug::LogError("{0} > {1} > Failed to load UIManagedAtlas from path '{2}'", "UIAtlasManager", operation, path);
  }
  Assets::Unload(path);
}

void UIAtlasManager::TrackAtlas(const std::string& targetPath) {
  WithAtlasAt(targetPath, "TrackAtlas", [&](UIManagedAtlas& atlas) { TrackAtlas(&atlas, targetPath); });
}

void UIAtlasManager::TrackAtlas(UIManagedAtlas* target, const std::string& targetPath) {
  if (!target) return Debug::LogError("UIAtlasManager > TrackAtlas > target parameter must not be null.");
  GetOrAdd(*target, targetPath)->IsTracked = true;
}

void UIAtlasManager::StopTrackingAtlas(const std::string& targetPath) {
  // Unlike tracking, loading and unloading by path, this does not load an unknown atlas, since
  // there would be no tracking to stop.
  if (const Data data = GetTrackedAtlas(targetPath)) StopTrackingAtlas(data->Atlas.Get());
}

void UIAtlasManager::StopTrackingAtlas(const UIManagedAtlas* target) {
  if (!target) return Debug::LogError("UIAtlasManager > StopTrackingAtlas > target parameter must not be null.");
  // A copy of the shared pointer, not a reference into the list, so it stays valid while the list
  // is being erased from.
  const Data data = GetTrackedAtlas(target);
  if (!data) return;
  data->IsTracked = false;
  // An atlas with a texture stays in the list. Its sprites still need the texture, and someone may unload it later.
  if (data->AtlasState == State::NotLoaded) std::erase(_managedAtlases, data);
}

// ---- Updating sprites

namespace {

std::vector<toolkit::Sprite*> FindSprites(const toolkit::Atlas* atlas) {
  std::vector<toolkit::Sprite*> sprites = UiRoot::Components<toolkit::Sprite>();
  std::erase_if(sprites, [atlas](const toolkit::Sprite* sprite) {
    const toolkit::Atlas* spriteAtlas = sprite->GetAtlas();
    // Also keeps sprites whose atlas has this one as its replacement; a chain of two replacements
    // is not followed.
    return !spriteAtlas || (spriteAtlas != atlas && spriteAtlas->replacement.Get() != atlas);
  });
  return sprites;
}

void ReleaseMasks(const std::vector<toolkit::Sprite*>& sprites) {
  for (toolkit::Sprite* sprite : sprites) {
    if (auto* maskedSprite = dynamic_cast<UIMaskedSprite*>(sprite)) maskedSprite->ReleaseMaterial();
  }
}

// Masked sprites drop their materials first and update them after the panels are marked. The
// panels are then refreshed together, and not at all if none of the sprites has one.
void RefreshSprites(const std::vector<toolkit::Sprite*>& sprites) {
  std::set<toolkit::Panel*> panels;
  ReleaseMasks(sprites);
  for (toolkit::Sprite* sprite : sprites) {
    sprite->MarkAsChanged();
    if (sprite->GetPanel()) panels.insert(sprite->GetPanel());
  }
  for (toolkit::Panel* panel : panels) {
    panel->updateOnce = true;
    panel->InvalidateBatches();
  }
  for (toolkit::Sprite* sprite : sprites) {
    if (auto* maskedSprite = dynamic_cast<UIMaskedSprite*>(sprite)) maskedSprite->UpdateMaterial();
  }
  if (!panels.empty()) toolkit::Panel::RefreshAll();
}

// Changes the texture of an atlas, and updates all sprites that use it.
template <class Change>
void ChangeTexture(const toolkit::Atlas* atlas, const Change& change) {
  const std::vector<toolkit::Sprite*> sprites = FindSprites(atlas);
  // Masks let go of their materials before the change, while the atlas still has its old texture
  // and material.
  ReleaseMasks(sprites);
  change();
  RefreshSprites(sprites);
}

}  // namespace

// ---- Loading

void UIAtlasManager::LoadAtlas(const std::string& targetPath) {
  WithAtlasAt(targetPath, "LoadAtlas", [&](UIManagedAtlas& atlas) { LoadAtlas(&atlas, targetPath); });
}

// Starts from NotLoaded or LoadFailed, so a failed atlas can be requested again. While an atlas is
// loading, further requests are silently dropped; for a loaded one they give a warning.
void UIAtlasManager::LoadAtlas(UIManagedAtlas* target, const std::string& targetPath) {
  if (!target) return Debug::LogError("UIAtlasManager > LoadAtlas > target parameter must not be null.");
  const Data data = GetOrAdd(*target, targetPath);
  if (data->AtlasState == State::Loading) return;
  if (data->AtlasState == State::Loaded) {
    return Debug::LogWarning("UIAtlasManager > LoadAtlas > Already loaded '{0}'", target->ObjectName());
  }
  if (target->TexturePath.empty()) {
    Debug::LogWarning("UIAtlasManager > LoadAtlas > '{0}' has empty texture path.", target->ObjectName());
  }
  // Must precede the request and the direct call below, because OnTextureLoaded returns unless the
  // state is Loading.
  data->AtlasState = State::Loading;
  TexturePoolManager* pool = TexturePoolManager::Instance();
  // The null texture ends the load as LoadFailed, just as when the pool finds nothing.
  if (target->TexturePath.empty() || !pool) return OnTextureLoaded(*data, nullptr);
  data->Use = TextureReference(target->TexturePath);
  // The callback holds the record itself, so the data outlives its removal from the list.
  pool->LoadTexture(target->TexturePath, engine::Ref<engine::Object>(this),
                    [self = engine::Ref(this), data](Texture* texture) { self->OnTextureLoaded(*data, texture); });
}

void UIAtlasManager::OnTextureLoaded(ManagedAtlasData& data, Texture* texture) {
  // UnloadAtlas sets the state back to NotLoaded, so a texture that arrives after it is discarded
  // here.
  if (data.AtlasState != State::Loading || !data.Atlas) return;
  if (!texture) {
    Debug::LogWarning("UIAtlasManager > LoadAtlas > Failed to load texture from path '{0}'", data.Atlas->TexturePath);
    data.AtlasState = State::LoadFailed;
    return;
  }
  ChangeTexture(data.Atlas.Get(), [&] {
    auto* material = engine::MakeAsset<Material>(data.Atlas->GetShader());
    material->SetName(texture->Name());
    material->SetTexture("_MainTex", texture);
    data.AtlasTex = texture;
    data.AtlasMat = material;
    data.AtlasState = State::Loaded;
  });
}

void UIAtlasManager::UnloadAtlas(const std::string& targetPath) {
  WithAtlasAt(targetPath, "UnloadAtlas", [&](UIManagedAtlas& atlas) { UnloadAtlas(&atlas); });
}

void UIAtlasManager::UnloadAtlas(UIManagedAtlas* target) {
  if (!target) return Debug::LogError("UIAtlasManager > UnloadAtlas > target parameter must not be null.");
  const Data data = GetTrackedAtlas(target);
  if (!data) return Debug::LogWarning("UIAtlasManager > UnloadAtlas > Not loaded '{0}'", target->ObjectName());
  // Happens for a tracked atlas that has not been loaded yet or was unloaded before.
  if (data->AtlasState == State::NotLoaded) return;
  // Runs for Loading and LoadFailed too, which abandons a pending load and clears a failure. The
  // texture and material are released before the members that hold them are cleared.
  ChangeTexture(target, [&] {
    data->Use = {};
    engine::Destroy(data->AtlasMat);
    Assets::Unload(data->AtlasTex.Get());
    data->AtlasMat = nullptr;
    data->AtlasTex = nullptr;
    data->AtlasState = State::NotLoaded;
  });
  // A tracked atlas keeps its record and can be loaded again; an untracked one is forgotten, and a
  // later load makes a new record.
  if (data->IsTracked) return;
  std::erase(_managedAtlases, data);
  // A pending callback may still hold the record; without an atlas, OnTextureLoaded ignores it.
  data->Atlas = nullptr;
}

}  // namespace Hux
