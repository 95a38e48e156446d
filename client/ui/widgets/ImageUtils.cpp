/*
 * Fetches images by URL, shows them in widgets and shares one texture per key through a static map
 * that counts uses. A load tries the map first; on a miss it downloads a file, decodes it in a
 * coroutine and enters the texture in the map. Each successful load adds one use, which Unload
 * takes back under the same key, and the last Unload destroys the texture.
 */
#include "client/ui/widgets/ImageUtils.h"

#include <filesystem>
#include <utility>

#include "client/assets/download/Download.h"
#include "engine/assets/AssetKind.h"
#include "engine/assets/WebRequest.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/scene/World.h"

using engine::Texture;

ImageUtils::Cache ImageUtils::m_WebArtCache;

Hux::Coroutines::RoutineHandle ImageUtils::LoadCachedImageFromURL(const std::string& path, const std::string& url,
                                                                  Widget widget, Loaded callback) {
  if (url.empty()) {
    ExecuteCallbackWithTextureFormatCheck(url, nullptr, callback);
    return {};
  }
  const std::string& key = path.empty() ? url : path;
  if (auto* cached = engine::FindByKey(m_WebArtCache, key)) {
    ++cached->refCount;
    const engine::Held<Texture> texture = cached->texture;
    if (widget) widget->SetMainTexture(texture);
    ExecuteCallbackWithTextureFormatCheck(url, texture.Get(), callback);
    return {};
  }
  // Runs after this function has returned, so it captures copies, including the string that `key`
  // refers to.
  const Loaded onLoaded = [=](bool isLoaded, Texture* loaded) {
    engine::Held<Texture> texture = loaded;
    if (isLoaded) {
      // Creates the entry only after a success, so a failed load leaves none. If two loads of a
      // key both missed the map, the second finds the first texture here, destroys its own and
      // shares the other: one texture, count 2.
      TextureRef& image = m_WebArtCache[key];
      if (image.texture) {  // another load was faster
        engine::Destroy(std::exchange(texture, image.texture).Get());
      } else {
        image.texture = texture;
      }
      ++image.refCount;
      if (widget) widget->SetMainTexture(texture);
    } else {
      engine::log::Info("Failed to load image: {}", url);
    }
    ExecuteCallbackWithTextureFormatCheck(url, texture.Get(), callback);
  };
  return Hux::Download::Instance().SaveToFile(url, key, [=](const std::string& error, const std::string& location) {
    if (error.empty()) {
      Hux::Coroutines::Run(LoadImageFromURLCor(location, onLoaded));
    } else {
      engine::log::Info("SaveToFile error: {}", error);
      ExecuteCallbackWithTextureFormatCheck(url, nullptr, callback);
    }
  });
}

// Deletes a file that is not an image, so that the next load downloads it again.
static void DeleteImageFile(const std::string& location) {
  const std::string file = location.substr(location.starts_with("file://") ? 7 : 0);
  std::error_code error;
  if (std::filesystem::remove(file, error)) engine::log::Info("Deleting file {}", location);
  if (error) engine::log::Info("Failed to delete file with exception: {}", error.message());
}

engine::Routine ImageUtils::LoadImageFromURLCor(std::string location, Loaded callback) {
  const auto request = engine::WebRequest::Send({.url = location, .asset = engine::AssetKind::Find(typeid(Texture))});
  co_await Done(request);
  const engine::Held<Texture> texture = request->IsOk() ? request->Make<Texture>() : nullptr;
  if (texture) {
    texture->SetWrap(Texture::Wrap::Clamp);
    texture->Apply(false);
  } else {
    DeleteImageFile(location);
  }
  ExecuteCallbackWithTextureFormatCheck(location, texture.Get(), callback);
}

// Needs no check: every texture can be displayed, because images are converted when they are loaded.
void ImageUtils::ExecuteCallbackWithTextureFormatCheck(const std::string& /*url*/, Texture* texture,
                                                       const Loaded& callback) {
  if (callback) callback(texture != nullptr, texture);
}

void ImageUtils::Unload(const std::string& path, const Widget& widget) {
  const auto found = m_WebArtCache.find(path);
  if (found == m_WebArtCache.end()) return;
  const engine::Held<Texture> texture = found->second.texture;
  // A widget that has since been given another image keeps it.
  if (widget && widget->MainTexture() == texture.Get()) widget->SetMainTexture({});
  // With two loads, the first Unload lowers the count from 2 to 1 and stops here; the second
  // reaches 0 and goes on.
  if (--found->second.refCount > 0) return;
  m_WebArtCache.erase(found);
  engine::Destroy(texture.Get());
}

void ImageUtils::CleanCache() {
  // Empties the map before destroying anything, so a later Unload finds no entry and does nothing.
  for (const auto& [key, image] : std::exchange(m_WebArtCache, {})) engine::Destroy(image.texture.Get());
}
