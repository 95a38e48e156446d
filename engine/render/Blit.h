#pragma once

#include "engine/render/Material.h"
#include "engine/render/RenderTexture.h"

namespace engine::render {

// Draws `source` over the whole target (null: the screen) with one pass of a material, which gets it as "_MainTex".
// Without a material, `source` is copied.
void Blit(Texture* source, RenderTexture* target, const Material* material = nullptr, int pass = 0);
// Like `Blit`, but the source is what has been drawn to the screen so far in this frame.
void BlitScreen(RenderTexture* target, const Material* material = nullptr, int pass = 0);

// Copies an area of a texture, including its depth, to the same area of another texture or the screen. Both must have
// the same size.
void CopyWithDepth(RenderTexture& source, RenderTexture* target, const Rect& area);

// Draws a material over the whole view of the camera that is drawing.
void DrawFullScreen(const Material& material, int pass = 0, const PropertyBlock* values = nullptr);

}  // namespace engine::render
