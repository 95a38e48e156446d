/*
 * Lays a plane over the initial bounds of the base and fades it in. On mount it places and scales
 * its object, sets up the material and starts a coroutine that raises the tint a little in each
 * frame. The coroutine's handle is kept so that unmounting can stop it.
 */
#include "client/region/scene/GroundGridView.h"

#include <algorithm>

#include "client/region/data/RegionViewUtils.h"
#include "client/region/scene/BuildingBlockerManager.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/BalanceSections.h"
#include "client/rules/data/ClientConfig.h"
#include "engine/core/Time.h"
#include "engine/render/Renderer.h"

void GroundGridView::ComponentDidMount() {
  constexpr float kHeight = 0.1f;
  const auto& region = BalanceDataFacade::Instance().Section(&BalanceData::client_config).RegionConfig;
  const engine::Vector3 corner =
      RegionViewUtils::MapPositionForRegionPos(RegionPos(region.BaseOriginX, region.BaseOriginY));
  const engine::Vector3 size =
      RegionViewUtils::MapPositionForRegionPos(RegionPos(region.InitialBaseBoundsX, region.InitialBaseBoundsY));
  refGameObject->SetPosition(corner + size * 0.5f + engine::Vector3(0, kHeight, 0));
  refGameObject->SetLocalScale({size.x, 1, size.z});

  auto* renderer = refGameObject->Get<engine::Renderer>();
  engine::Material* material = renderer ? renderer->OwnMaterial() : nullptr;
  if (!material) return;
  if (const auto* blockers = BuildingBlockerManager::Instance()) {
    material->SetTexture("_SecondaryTex", blockers->buildableAreaStencil());
    material->EnableKeyword("_SECONDTEX_ENABLED");
  }
  // Repeats the texture once per cell: bounds of 40 by 30 give 40 by 30 tiles, whatever their size
  // in world units.
  material->SetTextureScale("_MainTex", engine::Vector2(region.InitialBaseBoundsX, region.InitialBaseBoundsY));
  material->EnableKeyword("_OVERLAY_MULTIPLY");
  updateColorCor = Hux::Coroutines::Run(UpdateColorTint(refGameObject));
}

engine::Routine GroundGridView::UpdateColorTint(engine::Ref<engine::SceneObject> grid) {
  constexpr float alphaPerSec = 1.4f;
  constexpr engine::Color GRID_COLOR{0.2f, 0.2f, 0.2f, 1};
  // The wait stands in the loop header, so `grid` is checked anew after each frame and a destroyed
  // object ends the fade. At 1.4 per second, the fade takes about 0.71 seconds.
  for (float alpha = 0; alpha < 1 && grid; co_await engine::NextFrame()) {
    alpha = std::min(alpha + alphaPerSec * engine::time::FrameTime(), 1.0f);
    grid->Get<engine::Renderer>()->OwnMaterial()->SetColor(
        "_ColorTint", {GRID_COLOR.r * alpha, GRID_COLOR.g * alpha, GRID_COLOR.b * alpha, GRID_COLOR.a * alpha});
  }
}
