#pragma once

#include <string>

#include "engine/render/Camera.h"
#include "engine/render/DrawStatistics.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"

// The drawing of a frame.
namespace engine::render {

// Draws the views of all cameras, one after the other, and shows the result in the window if there is one. Without
// `drawsToScreen`, cameras draw only into textures, which saves most of the time on a machine without a graphics card.
void DrawFrame(bool drawsToScreen = true);
bool IsDrawnToScreen();                  // whether the current frame is drawn to the screen
void DrawNextFrameToScreen();            // ignores `drawsToScreen` for one frame
void EnsureDrawnToScreen();              // draws the last frame again if it was not drawn to the screen
const DrawStatistics& LastStatistics();  // counts only what was drawn to textures if the screen was skipped
// Returns how long the device took for one of the last frames, 0 if unknown. Frames are measured only while this is
// called in each of them.
float DeviceMilliseconds();

// Saves the last frame as a PNG file. Returns false, and logs the reason, if there is none or it cannot be written.
bool SavePicture(const std::string& file);

// A mesh to draw without a scene object.
struct DrawCall {
  Ref<Mesh> mesh;
  Ref<Material> material;
  Matrix transform{1};
  int layer = 0;
  Ref<Camera> camera = nullptr;  // null: every camera
  int submesh = 0;
  int queue = -1;  // replaces the material's queue; -1: keeps it
  bool castsShadow = true, receivesShadows = true;
  const PropertyBlock* values = nullptr;  // override the material's values; Draw copies them
};
// Draws the mesh in this frame only. Repeating the call in every frame allocates no memory.
void Draw(const DrawCall& call);
void ForgetDraws();  // drops the draw calls of the last frame; called when a new one begins

}  // namespace engine::render
