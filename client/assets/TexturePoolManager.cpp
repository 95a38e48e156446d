/*
 * Loads textures on demand and gives the same one to everyone who asks for its name. LoadTexture
 * adds a reference to the entry in _all, creating it if needed; StartLoad sends one web request
 * and lists the name in _loading. OnUpdate polls that list and passes finished requests to
 * FinishLoad, which stores the texture and runs the waiting callbacks. A release lowers the count
 * but frees nothing: StartLoad calls Evict, which drops unreferenced entries once they reach the
 * limit.
 */
#include "client/assets/TexturePoolManager.h"

#include <fmt/format.h>

#include "client/assets/Assets.h"
#include "client/assets/vfs/Manager.h"
#include "client/core/runtime/SafeAction.h"
#include "engine/core/Find.h"
#include "engine/core/SetIfChanged.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"

namespace Hux {

using engine::Texture;

REGISTER_CLASS(TexturePoolManager, engine::Component);
REGISTER_CLASS(CoreTexturePoolManager, TexturePoolManager);

static engine::Ref<TexturePoolManager> texturePool;

TexturePoolManager* TexturePoolManager::Instance() { return texturePool.Get(); }
void TexturePoolManager::OnCreate() { texturePool = this; }

std::function<std::string(const std::string&)> TexturePoolManager::findUrl = [](const std::string& name) {
  using enum FileSystem::FindOptions;
  const std::string url = FileSystem::Manager::Instance().GetUrl(name, IgnoreCase | IgnoreExt | NoExtract);
  return url.empty() ? engine::resources::Content().UrlOf<Texture>(name) : url;
};

std::string TexturePoolManager::GetUrl(const std::string& texture) {
  for (const char* scheme : {"http://", "https://", "file://"}) {
    if (texture.starts_with(scheme)) return texture;
  }
  return findUrl(texture);
}

// ---- Texture entries

int TexturePoolManager::TextureInfo::size() const {
  // A texture stored with size 0 counts as one byte per pixel, so 4 x 2 pixels give 8.
  if (_size != 0 || !_texture) return _size;
  return _texture->Width() * _texture->Height();
}

void TexturePoolManager::TextureInfo::SetTexture(engine::Texture* texture, int size) {
  _texture = texture;
  _size = size;
  processing = false;
}

void TexturePoolManager::TextureInfo::DoCallbacks() {
  processing = false;
  // Each callback is taken off the list before it runs, because it may load the same texture again
  // and so change the list.
  while (!callbacks.empty()) {
    const Callback callback = std::move(callbacks.back());
    callbacks.pop_back();
    if (!callback) continue;
    engine::Guarded([this] { return "a callback for the texture " + textureName; }, [&] { callback(_texture.Get()); });
  }
}

// ---- Loading

TexturePoolManager::Entry TexturePoolManager::Find(std::string_view textureName) const {
  return engine::FindIf(_all, [=](const Entry& info) { return info->textureName == textureName; });
}

TexturePoolManager::TextureInfo* TexturePoolManager::GetTextureInfo(std::string_view textureName) const {
  return Find(textureName).get();
}

bool TexturePoolManager::ExistsInPool(std::string_view textureName) const {
  const Entry info = Find(textureName);
  return info && info->Texture();
}

// The reference counts even if the owner is destroyed before the texture arrives, so a release is
// still due.
void TexturePoolManager::LoadTexture(const std::string& textureName, engine::Ref<engine::Object> owner,
                                     Callback callback) {
  LoadTexture(textureName, SafeAction::Wrap(std::move(owner), std::move(callback)));
}

// An empty name adds no reference and is not called back. A failed entry stays in the pool without
// a texture, so the next request for it tries again.
void TexturePoolManager::LoadTexture(const std::string& textureName, Callback callback) {
  if (textureName.empty()) return;
  Entry info = Find(textureName);
  if (info) {
    ++info->refCount;
    if (Texture* texture = info->Texture()) {
      if (callback) callback(texture);
      return;
    }
  } else {
    // A new entry starts with one reference, which is why only the other branch increments the
    // count.
    info = _all.emplace_back(std::make_shared<TextureInfo>());
    info->textureName = textureName;
  }
  info->callbacks.push_back(std::move(callback));
  // Later requests for a texture that is still loading just add their callback and share the
  // running request.
  if (!std::exchange(info->processing, true)) StartLoad(info);
}

void TexturePoolManager::StartLoad(const Entry& info) {
  // The name is excluded because its entry can still look unused: released twice after one load,
  // the count is -1, and this request raises it only to 0.
  Evict(/*forceEvict=*/false, info->textureName);
  std::erase(_loading, info->textureName);  // a discarded entry of the same name may still be listed
  // This must follow the removal above. If no URL is found, the entry has no request, and a
  // leftover name would lead OnUpdate to it.
  const std::string url = GetUrl(info->textureName);
  if (url.empty()) {
    engine::log::Error("Can't find texture={}", info->textureName);
    return info->DoCallbacks();
  }
  info->time = engine::time::Real();
  info->webRequest = engine::WebRequest::Send({.url = url, .asset = engine::AssetKind::Find(typeid(Texture))});
  _loading.push_back(info->textureName);
}

void TexturePoolManager::OnUpdate() {
  for (std::size_t i = 0; i < _loading.size();) {
    const Entry info = Find(_loading[i]);
    if (info && !info->webRequest->IsDone()) {
      ++i;
      continue;
    }
    if (!info) engine::log::Error("Can't find info for texture: {}", _loading[i]);
    // The name is removed before the callbacks run, as they may start loads that append to the
    // list. The index stays, since the next name moves into its place.
    _loading.erase(_loading.begin() + static_cast<std::ptrdiff_t>(i));
    if (info) FinishLoad(*info);
  }
}

void TexturePoolManager::FinishLoad(TextureInfo& info) {
  const std::shared_ptr<engine::WebRequest> request = std::exchange(info.webRequest, nullptr);
  if (Texture* texture = request->IsOk() ? request->Make<Texture>() : nullptr) {
    texture->SetWrap(Texture::Wrap::Clamp);
    texture->SetName(info.textureName);
    // The size ignores mip levels: 4 x 2 pixels in RGB24 are 24 bytes, in other formats 32.
    const int bytes = texture->GetFormat() == Texture::Format::RGB24 ? 3 : 4;
    info.SetTexture(texture, texture->Width() * texture->Height() * bytes);
    texture->Apply(false);
  }
  info.DoCallbacks();
}

// ---- Release and eviction

void TexturePoolManager::ReleaseTexture(const std::string& textureName) {
  // A texture at 0 references can be requested again without loading until an eviction drops it.
  // Unknown names are ignored.
  if (const Entry info = Find(textureName)) --info->refCount;
}

static void DestroyIfConfigured(const TexturePoolManager::TextureInfo& info) {
  if (TexturePoolManager::kDestroyTextureOnEviction) engine::Destroy(info.Texture());
}

// Unforced calls check once per frame, so further loads in the same frame skip the scan.
bool TexturePoolManager::Evict(bool forceEvict, std::string_view nextTextureToLoad) {
  const std::int64_t frame = engine::time::FrameNumber();
  if (!engine::SetIfChanged(_lastFrameEvicted, frame) && !forceEvict) return false;

  const auto isDead = [&](const Entry& info) { return info->refCount <= 0 && info->textureName != nextTextureToLoad; };
  TexturePoolMemoryUsed = DeadTexturePoolMemoryUsed = 0;
  for (const Entry& info : _all) {
    TexturePoolMemoryUsed += info->size();
    if (isDead(info)) DeadTexturePoolMemoryUsed += info->size();
  }
  // With 6 MiB unused, the warning is raised and everything stays; at exactly 8 MiB the eviction
  // goes ahead.
  if (!forceEvict && DeadTexturePoolMemoryUsed < kDeadTexturePoolSize) {
    if (DeadTexturePoolMemoryUsed >= kDeadTexturePoolWarning && OnTexturePoolMemoryWarning) {
      OnTexturePoolMemoryWarning(kDeadTexturePoolSize, DeadTexturePoolMemoryUsed);
    }
    return false;
  }
  if (OnTexturePoolEviction) OnTexturePoolEviction(kDeadTexturePoolSize, DeadTexturePoolMemoryUsed);
  for (const Entry& info : _all) {
    if (isDead(info)) DestroyIfConfigured(*info);
  }
  std::erase_if(_all, isDead);
  // Comes after the erasure, because the entries hold their textures.
  Assets::UnloadUnusedAssets();
  return true;
}

// Drops entries whatever their count. Releases that come later find no entry and do nothing,
// unless the name was loaded again.
void TexturePoolManager::ClearPool(bool forceGarbageCollect) {
  if (IgnoreClearRequests) return;
  for (const Entry& info : _all) DestroyIfConfigured(*info);
  _all.clear();
  TexturePoolMemoryUsed = DeadTexturePoolMemoryUsed = 0;
  if (forceGarbageCollect && Assets::RequiresUnloadAssets()) Assets::UnloadUnusedAssets();
}

std::string TexturePoolManager::ToString() const {
  std::string text;
  // A texture named hero with two references and 24 bytes gives "hero x2 (24)".
  for (const Entry& info : _all) text += fmt::format("{} x{} ({})\n", info->textureName, info->refCount, info->size());
  return text;
}

}  // namespace Hux
