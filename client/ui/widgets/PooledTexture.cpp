/*
 * Loads a texture from the pool by trying candidate names in turn, and draws the widget once the
 * load has ended. LoadTexture drops the shown texture and hands the candidates to TryNextPath; the
 * pool's callback then either shows the result or moves on to the next name. The reference being
 * loaded identifies the current request, so a late answer for another name is ignored. Listeners
 * are notified even when no candidate gave a texture.
 */
#include "client/ui/widgets/PooledTexture.h"

#include <cmath>
#include <set>

#include "client/core/runtime/Coroutines.h"
#include "client/core/runtime/Time.h"
#include "client/ui/widgets/UIResolutionManager.h"
#include "engine/core/NotifyAll.h"
#include "toolkit/core/Panel.h"

namespace Hux {

using engine::Ref;
using engine::Texture;

REGISTER_CLASS(PooledTexture, toolkit::TextureWidget);

toolkit::Shader* PooledTexture::GetShader() const {
  static const engine::Held<toolkit::Shader> defaultShader = toolkit::Shader::Find("HuxG/UI/Opaque");
  return OwnShader() ? OwnShader().Get() : defaultShader.Get();
}

void PooledTexture::Fill(toolkit::Geometry& to) {
  if (textureLoaded_) TextureWidget::Fill(to);
}

void PooledTexture::SetBaseTexturePath(const std::string& path) {
  if (path == baseTexturePath_) return;
  baseTexturePath_ = path;
  if (initialized) RefreshTexture();
}

void PooledTexture::Remember(engine::InitialState& initialState) {
  TextureWidget::Remember(initialState);
  initialState.Keep(onLoaded);
  // The path is copied now; the stored function later goes through the setter, which does nothing
  // if the path is still the same.
  initialState.Add([this, path = baseTexturePath_] { SetBaseTexturePath(path); });
}

void PooledTexture::ResizeToFit(bool /*trimAlpha*/) {
  SetUvRect({0, 0, 1, 1});
  const float scale = UIResolutionManager::CurrentPixelSize();
  // Rounds to the nearest unit: at a scale of 0.75, 101 pixels are 75.75 and become 76.
  const auto toUnits = [scale](int pixels) { return static_cast<int>(std::lrint(static_cast<float>(pixels) * scale)); };
  SetDimensions(toUnits(MainTexture()->Width()), toUnits(MainTexture()->Height()));
}

// ---- Loading

void PooledTexture::LoadTexture() {
  ReleaseLastTexture();
  if (!baseTexturePath_.empty()) return TryNextPath(potentialPaths());
  loading_ = {};
  SetTextureLoaded();
}

static void ReportMissing(const std::string& name) {
  static std::set<std::string> reported;
  if (reported.insert(name).second) engine::log::Warning("texture {} not found", name);
}

void PooledTexture::TryNextPath(std::vector<std::string> paths) {
  TexturePoolManager* pool = TexturePoolManager::Instance();
  while (pool && !paths.empty() && TexturePoolManager::GetUrl(paths.front()).empty()) paths.erase(paths.begin());
  // Reaching the placeholder's path means that the real names before it gave nothing, so this
  // counts as missing too.
  if (pool && (paths.empty() || paths.front() == GetConfig().MissingTexturePath)) ReportMissing(baseTexturePath_);
  if (!pool || paths.empty()) {
    loading_ = {};
    ShowTexture(nullptr);
    return SetTextureLoaded();
  }
  const std::string path = paths.front();
  // The rest of the list travels with the callback. With names A and B, B is tried if A yields no
  // texture; if B fails too, the list is empty and the load ends without a texture.
  paths.erase(paths.begin());
  loading_ = TextureReference(path);
  pool->LoadTexture(path, Ref<engine::Object>(this), [self = Ref(this), path, paths](Texture* texture) {
    if (self->loading_.Name() != path) return;  // another texture has been requested since then
    if (!texture) return self->TryNextPath(paths);
    // Done before showing the texture, so that LastTexturePath already gives its name when
    // onLoaded is called.
    self->last_ = std::move(self->loading_);
    self->ShowTexture(texture);
  });
}

static engine::Routine FadeIn(Ref<toolkit::Widget> widget, float seconds) {
  const float start = Time::realtimeSinceStartup();
  while (widget && widget->Alpha() < 1) {
    // With a duration of 0.5 seconds, alpha is 0.25 after 0.125 seconds.
    widget->SetAlpha(engine::Clamp01((Time::realtimeSinceStartup() - start) / seconds));
    if (toolkit::Panel* panel = widget->GetPanel()) panel->updateOnce = true;
    co_await engine::NextFrame();
  }
}

void PooledTexture::ShowTexture(Texture* texture) {
  SetMainTexture(texture);
  // Without a texture, the caller ends the load itself; doing it here too would call onLoaded
  // twice.
  if (texture) SetTextureLoaded();
  if (texture && fadeOnLoad) {
    SetAlpha(0);
    Coroutines::Run(FadeIn(this, GetConfig().FadeInTime));
  }
  if (GetPanel()) GetPanel()->updateOnce = true;
  MarkAsChanged();
}

void PooledTexture::SetTextureLoaded() {
  textureLoaded_ = true;
  engine::NotifyAll([this] { return "PooledTexture.onLoaded of " + ObjectName(); }, onLoaded);
  if (textureLoaded_) NotifyReady();  // unless a listener has requested another texture
}

// ---- Cleanup

void PooledTexture::ReleaseLastTexture() {
  textureLoaded_ = false;
  SetMainTexture(nullptr);
  last_ = {};
}

void PooledTexture::OnDisable() {
  TextureWidget::OnDisable();
  NotifyDeactivated();
}

void PooledTexture::OnDestroy() {
  TextureWidget::OnDestroy();
  ReleaseLastTexture();
  loading_ = {};
  NotifyDeactivated();
}

}  // namespace Hux
