#pragma once

#include <string>

#include "engine/render/Camera.h"
#include "engine/render/Counts.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"

// The drawing of a frame.
namespace engine::render {

// Draws what the cameras see, one camera after the other, and shows it in the window if there is one. Where nobody looks
// (`isSeen`) they only draw into textures: all else costs a machine without a graphics card most of its time.
void DrawFrame(bool isSeen = true);
bool IsScreenSeen();  // in this frame
void ReadScreenNext();  // somebody looks at the next one after all
void ShowFrame();  // draws the last one now if it was not seen, so that the screen can be read
const Counts& LastCounts();  // of the last frame; where nobody looked they tell of textures only

// The last frame as a PNG file. False, and a log line, when there is none or it cannot be written.
bool SavePicture(const std::string& file);

// Something to draw without an object for it.
struct DrawCall {
  Ref<Mesh> mesh;
  Ref<Material> material;
  Matrix place{1};
  int layer = 0;
  Ref<Camera> camera = nullptr;  // null: all of them
  int submesh = 0;
  int queue = -1;  // in place of the material's
  bool castsShadow = true, receivesShadows = true;
  const PropertyBlock* values = nullptr;  // that go before those of the material; they are copied
};
// Draws it in this frame only. Whoever adds draws to every frame allocates nothing.
void Draw(const DrawCall& call);
void ForgetDraws();  // a new frame begins

}  // namespace engine::render
