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

// Pictures that lie in no atlas, by name or by web address. Each is loaded once for all who show it. Whoever loads one
// releases it once; what nobody uses any more stays until such pictures take up too much.
class TexturePoolManager : public engine::Component {
 public:
  using Callback = Action<engine::Texture*>;

  struct TextureInfo {
    std::string textureName;
    int refCount = 1;  // below 0 when it was released too often
    std::vector<Callback> callbacks;
    bool processing = false;
    float time = 0;  // when its load started
    std::shared_ptr<engine::WebRequest> webRequest;

    engine::Texture* Texture() const { return _texture.Get(); }
    int size() const;  // roughly, in bytes
    void SetTexture(engine::Texture* texture, int size);
    void DoCallbacks();  // the latest one first

   private:
    engine::Held<engine::Texture> _texture;
    int _size = 0;
  };

  static constexpr int kDeadTexturePoolSize = 8 << 20;     // so many bytes of unused pictures are let go
  static constexpr int kDeadTexturePoolWarning = 5 << 20;  // and so many are reported
  static inline bool kDestroyTextureOnEviction = false;    // even if somebody still shows them
  static inline bool IgnoreClearRequests = false;

  static TexturePoolManager* Instance();  // null when there is none

  // Takes a reference and hands over the texture: at once when it is there, else when it comes; null when it cannot.
  void LoadTexture(const std::string& textureName, Callback callback);
  // The same; nothing is handed over once the owner is gone.
  void LoadTexture(const std::string& textureName, engine::Ref<engine::Object> owner, Callback callback);
  void ReleaseTexture(const std::string& textureName);
  bool ExistsInPool(std::string_view textureName) const;
  TextureInfo* GetTextureInfo(std::string_view textureName) const;

  // Lets go of the pictures that nobody uses, if they take up too much or if forced to. True when it came to that.
  bool Evict(bool forceEvict, std::string_view nextTextureToLoad);
  bool ForceEvict() { return Evict(true, {}); }
  void ClearPool(bool forceGarbageCollect);

  // Where a picture is loaded from; empty when there is none of that name.
  static std::string GetUrl(const std::string& texture);
  // Tells whether there is one. What a web address leads to shows only when it is loaded.
  static void PrepUrlAsync(const std::string& texture, const Action<bool>& callback) {
    callback(!GetUrl(texture).empty());
  }
  // Finds a name that is no address: in the packs, or else in what ships with the game.
  static std::function<std::string(const std::string& name)> findUrl;

  std::string ToString() const;

  // As the last pass of Evict found it.
  int TexturePoolMemoryUsed = 0, DeadTexturePoolMemoryUsed = 0;
  // Given the budget, and how much of it unused pictures take up.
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

// The one that stands in scenes.
class CoreTexturePoolManager : public TexturePoolManager {};

}  // namespace Hux
