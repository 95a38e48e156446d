#pragma once

#include "engine/render/Material.h"
#include "engine/render/RenderTexture.h"

namespace engine::render {

// Draws `source` over the whole target, or the screen, through one pass of a material, which gets it as "_MainTex".
// Without a material it is copied.
void Blit(Texture* source, RenderTexture* target, const Material* material = nullptr, int pass = 0);
// The same from what has been drawn of the next picture so far.
void BlitScreen(RenderTexture* target, const Material* material = nullptr, int pass = 0);

// Copies a part of a texture, with its depth, to the same place of another one, or of the screen, that has as many pixels.
void CopyWithDepth(RenderTexture& source, RenderTexture* target, const Rect& area);

// Draws a material over all that the camera which is drawing sees.
void Cover(const Material& material, int pass = 0, const PropertyBlock* values = nullptr);

}  // namespace engine::render
