#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"
#include "engine/assets/WebRequest.h"
#include "engine/render/Texture.h"
#include "engine/scene/Component.h"

namespace Hux {

// Textures that are not in an atlas, by name or URL. Each is loaded once and shared. Every load must be matched by a
// release. Unused textures stay until they take up too much memory.
class TexturePoolManager : public engine::Component {
 public:
  using Callback = Action<engine::Texture*>;

  struct TextureInfo {
    std::string textureName;
    int refCount = 1;  // negative: released too often
    std::vector<Callback> callbacks;
    bool processing = false;
    float time = 0;  // real time at which loading started
    std::shared_ptr<engine::WebRequest> webRequest;

    engine::Texture* Texture() const { return _texture.Get(); }
    int size() const;  // approximate size in bytes
    void SetTexture(engine::Texture* texture, int size);
    void DoCallbacks();  // runs the latest callback first

   private:
    engine::Held<engine::Texture> _texture;
    int _size = 0;
  };

  static constexpr int kDeadTexturePoolSize = 8 << 20;     // bytes of unused textures at which they are evicted
  static constexpr int kDeadTexturePoolWarning = 5 << 20;  // bytes of unused textures at which a warning is raised
  static inline bool kDestroyTextureOnEviction = false;    // destroys evicted textures, even while they are shown
  static inline bool IgnoreClearRequests = false;

  static TexturePoolManager* Instance();  // null if there is none

  // Adds a reference and passes the texture to the callback: immediately if it is loaded, otherwise later; null on
  // failure.
  void LoadTexture(const std::string& textureName, Callback callback);
  // Like the overload above, but does not call back once the owner is destroyed.
  void LoadTexture(const std::string& textureName, engine::Ref<engine::Object> owner, Callback callback);
  void ReleaseTexture(const std::string& textureName);
  bool ExistsInPool(std::string_view textureName) const;
  TextureInfo* GetTextureInfo(std::string_view textureName) const;

  // Frees unused textures, if they take up too much memory or if forced. Returns whether it did.
  bool Evict(bool forceEvict, std::string_view nextTextureToLoad);
  bool ForceEvict() { return Evict(/*forceEvict=*/true, {}); }
  void ClearPool(bool forceGarbageCollect);

  // Returns the URL from which a texture is loaded; empty if there is none.
  static std::string GetUrl(const std::string& texture);
  // Reports whether the texture exists. Web addresses are not checked.
  static void PrepUrlAsync(const std::string& texture, const Action<bool>& callback) {
    callback(!GetUrl(texture).empty());
  }
  // Returns the URL for a texture name. Searches the packs first, then the content that ships with the game.
  static std::function<std::string(const std::string& name)> findUrl;

  std::string ToString() const;

  // In bytes, as of the last check by `Evict`.
  int TexturePoolMemoryUsed = 0, DeadTexturePoolMemoryUsed = 0;
  // Arguments, in bytes: the limit for unused textures, and their current size.
  Action<int, int> OnTexturePoolMemoryWarning, OnTexturePoolEviction;

 protected:
  void OnCreate() override;

 private:
  using Entry = std::shared_ptr<TextureInfo>;

  void OnUpdate() override;
  void StartLoad(const Entry& info);
  static void FinishLoad(TextureInfo& info);
  Entry Find(std::string_view textureName) const;

  std::vector<Entry> _all;  // the oldest first
  std::vector<std::string> _loading;
  std::int64_t _lastFrameEvicted = -1;
};

// The class name that scenes use.
class CoreTexturePoolManager : public TexturePoolManager {};

}  // namespace Hux
