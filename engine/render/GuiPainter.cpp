/*
 * Turns the draw lists of the library into a mesh and draws them with one pass per command. The
 * mesh, font texture and material are made at the first draw that has something to show, then
 * reused. Each list overwrites the mesh, so it must be drawn before the next one is copied.
 * Submesh i belongs to command i, which supplies its clip rectangle and texture.
 */
#include "engine/render/GuiPainter.h"

#include <epoxy/gl.h>
#include <imgui/imgui.h>

#include <span>

#include "engine/render/Painter.h"
#include "engine/render/RenderTexture.h"

namespace engine::render {
namespace {

// Creates the font texture, which is also used for everything that has no texture of its own. Its first row of pixels
// is the top one, which matches the texture coordinates of the library.
Texture* MakeFontTexture() {
  unsigned char* bytes = nullptr;
  int width = 0, height = 0;
  ImGui::GetIO().Fonts->GetTexDataAsRGBA32(&bytes, &width, &height);
  Picture picture(width, height);
  for (std::size_t i = 0; i < picture.pixels.size(); ++i, bytes += 4)
    picture.pixels[i] = Pixel(bytes[0], bytes[1], bytes[2], bytes[3]);
  auto* fontTexture = MakeAsset<Texture>(width, height, Texture::Format::RGBA32, /*hasMipLevels=*/false);
  fontTexture->keep = true;
  fontTexture->SetPixels(picture);
  fontTexture->Apply();
  return fontTexture;
}

// Expands 8 bits per channel to floats from 0 to 1, so 255 becomes 1.
Color ToColor(ImU32 packed) {
  const ImVec4 color = ImGui::ColorConvertU32ToFloat4(packed);
  return {color.x, color.y, color.z, color.w};
}

Mesh* MakeGuiMesh() {
  auto* mesh = MakeAsset<Mesh>();
  mesh->keep = true;
  mesh->MarkDynamic();
  return mesh;
}

// Creates one submesh per command.
void CopyToMesh(Mesh& mesh, const ImDrawList& list) {
  std::vector<Vector3> points;
  std::vector<Vector2> uvs;
  std::vector<Color> colors;
  for (const ImDrawVert& vertex : list.VtxBuffer) {
    points.emplace_back(vertex.pos.x, vertex.pos.y, 0);
    uvs.emplace_back(vertex.uv.x, vertex.uv.y);
    colors.push_back(ToColor(vertex.col));
  }
  // Removes the triangles of the previous list, which may refer to vertices that this one lacks.
  mesh.Clear();
  mesh.SetVertices(points);
  mesh.SetUv(uvs);
  mesh.SetColors(colors);
  mesh.SetSubmeshCount(list.CmdBuffer.Size);
  std::vector<std::uint32_t> indices;
  for (int i = 0; i < list.CmdBuffer.Size; ++i) {
    const ImDrawCmd& command = list.CmdBuffer[i];
    const std::span commandIndices(list.IdxBuffer.Data + command.IdxOffset, command.ElemCount);
    indices.assign(commandIndices.begin(), commandIndices.end());
    // The indices of a command count from its VtxOffset, but a submesh indexes all vertices of the
    // mesh. With an offset of 65536, index 5 becomes 65541, which is why they are widened to 32
    // bits first.
    for (std::uint32_t& index : indices) index += command.VtxOffset;
    mesh.SetTriangles(indices, i);
  }
}

}  // namespace

void DrawGui() {
  const ImDrawData* drawData = ImGui::GetCurrentContext() ? ImGui::GetDrawData() : nullptr;
  // Returning here also delays the statics below until there is a device and something to draw.
  if (!drawData || drawData->TotalVtxCount == 0 || !gl::HasDevice()) return;
  static Mesh& mesh = *MakeGuiMesh();
  static const Ref<Texture> fontTexture = MakeFontTexture();
  static const Held<Material> material = MakeAsset<Material>(Shader::Find("Developer/Gui"));

  const float height = drawData->DisplaySize.y;
  // Maps pixels with y pointing down to clip space with y pointing up. At 800 x 600, (0, 0)
  // becomes (-1, 1) and (800, 600) becomes (1, -1).
  const Matrix toScreen =
      glm::scale(glm::translate(Matrix(1), Vector3(-1, 1, 0)), Vector3(2 / drawData->DisplaySize.x, -2 / height, 1));
  RenderTexture::SetActive(nullptr);
  if (!RenderTexture::BindActiveToDraw()) return;
  glViewport(0, 0, static_cast<GLsizei>(drawData->DisplaySize.x), static_cast<GLsizei>(height));
  glEnable(GL_SCISSOR_TEST);
  for (const ImDrawList* list : std::span(drawData->CmdLists, static_cast<std::size_t>(drawData->CmdListsCount))) {
    CopyToMesh(mesh, *list);
    for (int i = 0; i < list->CmdBuffer.Size; ++i) {
      const ImDrawCmd& command = list->CmdBuffer[i];
      const ImVec4& clip = command.ClipRect;  // left, upper, right and lower edge
      // OpenGL measures from the lower left corner, so the lower edge gives y: with a height of
      // 600 and clip.w of 500 it is 100. Negative sizes would be an error, hence the limit at 0.
      glScissor(static_cast<GLint>(clip.x), static_cast<GLint>(height - clip.w),
                static_cast<GLsizei>(std::max(clip.z - clip.x, 0.0f)),
                static_cast<GLsizei>(std::max(clip.w - clip.y, 0.0f)));
      PropertyBlock values;
      auto* texture = static_cast<Texture*>(command.GetTexID());
      values.SetTexture("_MainTex", texture ? texture : fontTexture.Get());
      Painter().DrawPass(mesh, i, *material, 0, toScreen, &values);
    }
  }
  // Left enabled, the test would also clip later draws and clears.
  glDisable(GL_SCISSOR_TEST);
}

}  // namespace engine::render
