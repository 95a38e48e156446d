/*
 * Decides between Sd and Hd art and applies the choice to all widgets under the UI root. At
 * creation it reads a list of path pairs, and each update points every reference atlas at the
 * source atlas for the current resolution, then reloads textures and redraws the panels. The
 * remapper works with UIAtlasManager, so that a loaded atlas is exchanged for a loaded one. The
 * size queries are computed on each call from the camera and the root.
 */
#include "client/ui/widgets/UIResolutionManager.h"

#include <cmath>

#include "client/assets/Assets.h"
#include "client/core/data/Dot.h"
#include "client/core/data/JSON.h"
#include "client/core/runtime/Debug.h"
#include "client/core/runtime/Misc.h"
#include "client/ui/widgets/UIAtlasManager.h"
#include "client/ui/widgets/UIMaskedSprite.h"
#include "client/ui/widgets/UIMaskedTextureRef.h"
#include "client/ui/widgets/UiRoot.h"
#include "engine/core/Format.h"
#include "engine/render/Camera.h"
#include "toolkit/core/Panel.h"
#include "toolkit/core/Root.h"

namespace Hux {

using engine::Vector2;
using toolkit::Atlas;

REGISTER_CLASS(UIResolutionManager, engine::Component);

static engine::Ref<UIResolutionManager> resolutionManager;

UIResolutionManager* UIResolutionManager::Instance() { return resolutionManager.Get(); }

static AtlasRemapperManager ReadRemappers(const engine::Json& config) {
  AtlasRemapperManager manager;
  for (const engine::Json& item : config["uiAtlasPaths"].Items()) {
    if (item.IsTable()) manager.atlasRemappers.push_back({Dot::String("src", item), Dot::String("dst", item)});
  }
  return manager;
}

void UIResolutionManager::OnCreate() {
  // A later instance replaces an earlier one. UpdateResolution comes last because it needs both
  // the resolution and the remappers.
  resolutionManager = this;
  _resolution = Misc::HDAtlas() ? Resolution::Hd : Resolution::Sd;
  const std::string text = Assets::LoadTextAssetFromResources(overrideConfigPath);
  _atlasRemapperManager = ReadRemappers(JSON::Parse(text.empty() ? defaultConfigJSON : text));
  UpdateResolution();
}

void UIResolutionManager::SwitchResolution(Resolution) {
  _resolution = Resolution::Hd;  // all art exists only in this resolution
  UpdateResolution();
}

void UIResolutionManager::UpdateResolution() {
  const auto maskedTextures = UiRoot::Components<UIMaskedTextureRef>();
  const auto maskedSprites = UiRoot::Components<UIMaskedSprite>();
  // Masked widgets give up their materials before any texture or atlas changes, and take new ones
  // only after the remap and the refresh, so that these are built from the new textures.
  for (UIMaskedTextureRef* masked : maskedTextures) masked->ReleaseMaterial();
  for (UIMaskedSprite* masked : maskedSprites) masked->ReleaseMaterial();

  _atlasRemapperManager.Remap(_resolution);

  for (UITextureRef* texture : UiRoot::Components<UITextureRef>()) {
    // Set before the refresh, because the paths to try are ordered by this flag.
    texture->isHD = _resolution == Resolution::Hd;
    texture->RefreshTexture();
  }
  for (UIMaskedTextureRef* masked : maskedTextures) masked->UpdateMaterial();
  for (UIMaskedSprite* masked : maskedSprites) masked->UpdateMaterial();
  for (toolkit::Widget* widget : UiRoot::Components<toolkit::Widget>()) widget->MarkAsChanged();
  for (toolkit::Panel* panel : UiRoot::Components<toolkit::Panel>()) {
    // Panels with static widgets would otherwise go on showing the old art.
    panel->updateOnce = true;
    panel->InvalidateBatches();
  }
}

Resolution UIResolutionManager::GetResolution(float pixelSize) {
  // The inverse of GetPixelSizeForResolution, with a tolerance: 0.495 gives Hd, while 0.6 and 1
  // give Sd.
  return std::abs(pixelSize - 0.5f) <= 0.01f ? Resolution::Hd : Resolution::Sd;
}

// ---- The size of the screen

Vector2 UIResolutionManager::GetUiDimensions() const {
  const engine::SceneObject* root = UiRoot::Get();
  const auto* camera = root ? root->GetInChildren<engine::Camera>(engine::Inactive::Included) : nullptr;
  if (!camera) return Vector2(0);
  const engine::Rect area = camera->PixelRect();
  return {area.width, area.height};
}

float UIResolutionManager::GetAspectRatio() const {
  const Vector2 size = GetUiDimensions();
  // A height of 0, as reported without a camera, gives 0 instead of a division by zero.
  return size.y > 0 ? size.x / size.y : 0;
}

Vector2 UIResolutionManager::GetWidgetSpaceDimensions() const {
  const engine::SceneObject* object = UiRoot::Get();
  const auto* root = object ? object->GetInParents<toolkit::Root>() : nullptr;
  if (!root) return Vector2(0);
  const auto height = static_cast<float>(root->ActiveHeight());
  // The width is derived from the screen's shape: at 1920 x 1080 and an active height of 720, it
  // is 1280.
  return {GetAspectRatio() * height, height};
}

// ---- Reference atlases

void AtlasRemapperManager::Remap(Resolution res) {
  for (AtlasRemapper& remapper : atlasRemappers) remapper.Remap(res);
}

std::string AtlasRemapper::GetSourcePath(Resolution res) const {
  // Near the end of the string fewer than three characters are compared, so a trailing "{0" does
  // not match and is reported as invalid.
  const auto isPlaceholder = [this](std::size_t brace) { return src.compare(brace, 3, "{0}") == 0; };
  std::string path;
  for (std::size_t i = 0; i < src.size(); ++i) {
    if (src[i] == '{' && isPlaceholder(i)) {
      path += engine::EnumName(res);
      // Together with the loop's own increment this skips all three characters of "{0}".
      i += 2;
    } else if (src[i] == '{' || src[i] == '}') {
      Debug::LogError("Invalid uiAtlasPaths source format. Expects somewhere to put the resolution.");
      return {};
    } else {
      path += src[i];
    }
  }
  return path;
}

Atlas* AtlasRemapper::GetAtlas(const std::string& path, bool& loadedFromDisk) {
  const UIAtlasManager* manager = UIAtlasManager::Instance();
  const UIAtlasManager::Data tracked = manager ? manager->GetTrackedAtlas(path) : nullptr;
  // True whenever the manager has no atlas for this path, even if the load then returns null.
  loadedFromDisk = !tracked || !tracked->Atlas;
  return loadedFromDisk ? Assets::Load<Atlas>(path) : tracked->Atlas.Get();
}

void AtlasRemapper::Remap(Resolution resolution) {
  res = resolution;
  const std::string source = sourcePath();
  bool isSourceLoaded = false, isReferenceLoaded = false;
  Atlas* sourceAtlas = GetAtlas(source, isSourceLoaded);
  Atlas* reference = GetAtlas(dst, isReferenceLoaded);
  if (!sourceAtlas) Debug::LogError("No atlas component on the object at '{0}'", source);
  if (!reference) Debug::LogError("No atlas component on the reference atlas at '{0}'", dst);
  if (sourceAtlas && reference) {
    UIAtlasManager* manager = UIAtlasManager::Instance();
    auto* oldAtlas = dynamic_cast<UIManagedAtlas*>(reference->replacement.Get());
    auto* newAtlas = dynamic_cast<UIManagedAtlas*>(sourceAtlas);
    // There is something to move only if the new atlas is managed and differs from the current
    // one; remapping to the same atlas leaves its load alone.
    const UIAtlasManager::Data data =
        manager && newAtlas && oldAtlas != newAtlas ? manager->GetTrackedAtlas(oldAtlas) : nullptr;
    // A load that is still running counts as use, so the new atlas is loaded in that case too.
    const bool isInUse = data && data->AtlasState != ManagedAtlasData::State::NotLoaded;
    if (isInUse) manager->UnloadAtlas(oldAtlas);
    // The old atlas is unloaded before the switch and the new one is loaded after it.
    reference->replacement = sourceAtlas;
    if (isInUse) manager->LoadAtlas(source);
  }
  // Balances the Assets::Load in GetAtlas; atlases that came from the manager were not loaded
  // here.
  if (isSourceLoaded) Assets::Unload(source);
  if (isReferenceLoaded) Assets::Unload(dst);
}

}  // namespace Hux
