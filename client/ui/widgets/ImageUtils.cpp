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
    if (callback) callback(false, nullptr);
    return {};
  }
  const std::string& key = path.empty() ? url : path;
  if (auto* cached = engine::FindByKey(m_WebArtCache, key)) {
    ++cached->refCount;
    const engine::Held<Texture> texture = cached->texture;
    if (widget) widget->SetMainTexture(texture);
    if (callback) callback(true, texture.Get());
    return {};
  }
  return Hux::Download::Instance().SaveToFile(url, key, [=](const std::string& fault, const std::string& location) {
    if (fault.empty()) {
      Hux::Coroutines::Run(LoadImageFromURLCor(key, url, location, widget, callback));
    } else {
      engine::log::Info("SaveToFile error: {}", fault);
      if (callback) callback(false, nullptr);
    }
  });
}

// Deletes a file that is not an image, so that the next load downloads it again.
static void DeleteImageFile(const std::string& location) {
  const std::string file = location.substr(location.starts_with("file://") ? 7 : 0);
  std::error_code fault;
  if (std::filesystem::remove(file, fault)) engine::log::Info("Deleting file {}", location);
  if (fault) engine::log::Info("Failed to delete file with exception: {}", fault.message());
}

engine::Routine ImageUtils::LoadImageFromURLCor(std::string key, std::string url, std::string location, Widget widget,
                                                Loaded callback) {
  const auto request = engine::WebRequest::Send({.url = location, .asset = engine::AssetKind::Find(typeid(Texture))});
  co_await Done(request);
  engine::Held<Texture> texture = request->IsOk() ? request->Make<Texture>() : nullptr;
  if (texture) {
    texture->SetWrap(Texture::Wrap::Clamp);
    texture->Apply(false);
    TextureRef& image = m_WebArtCache[key];
    if (image.texture) {  // another load was faster
      engine::Destroy(std::exchange(texture, image.texture).Get());
    } else {
      image.texture = texture;
    }
    ++image.refCount;
    if (widget) widget->SetMainTexture(texture);
  } else {
    DeleteImageFile(location);
    engine::log::Info("Failed to load image: {}", url);
  }
  if (callback) callback(texture != nullptr, texture.Get());
}

void ImageUtils::Unload(const std::string& path, const Widget& widget) {
  const auto found = m_WebArtCache.find(path);
  if (found == m_WebArtCache.end()) return;
  const engine::Held<Texture> texture = found->second.texture;
  if (widget && widget->MainTexture() == texture.Get()) widget->SetMainTexture({});
  if (--found->second.refCount > 0) return;
  m_WebArtCache.erase(found);
  engine::Destroy(texture.Get());
}

void ImageUtils::CleanCache() {
  for (const auto& [key, image] : std::exchange(m_WebArtCache, {})) engine::Destroy(image.texture.Get());
}
