/*
 * Writes small shader files, draws with them into an offscreen texture of 4 by 4 pixels, and
 * compares a pixel or the logged text. Drawn does not clear the target itself, so the stencil test
 * can build on what an earlier draw left there.
 */
#include "engine/render/Shader.h"

#include <gmock/gmock.h>

#include "engine/assets/ContentTest.h"
#include "engine/render/Blit.h"
#include "engine/render/DrawTest.h"
#include "engine/render/Globals.h"

namespace engine {
namespace {

struct ShaderTest : ContentTest {
  Pixel Drawn(const Material& material, int pass = 0) {
    render::Blit(Texture::White(), &target, &material, pass);
    RenderTexture::SetActive(&target);
    return DrawTest::At(1, 1);
  }
  static constexpr const char* kVertex =
      "#ifdef VERTEX\nin vec3 position;\nvoid main() { gl_Position = vec4(position.xy, 0, 1); }\n#endif\n";

  // Declared before the target because members are destroyed in reverse order: the texture must go
  // while its device exists.
  const std::unique_ptr<render::Device> device = render::Device::CreateOffscreen();
  // The depth bits also bring the stencil buffer that the stencil test needs.
  RenderTexture target{4, 4, 24};
};

TEST_F(ShaderTest, TakesValuesFromMaterialShaderOrGlobals) {
  Write("shaders/Corner.glsl", kVertex);
  Write("shaders/Family/Mix.glsl", R"(/*
{ "properties": { "_Own": 0.2 }, "passes": [{}, { "name": "SECOND" }] }
*/
#include "Corner"
#ifdef FRAGMENT
uniform float _Own;
uniform vec4 _Shared;
out vec4 result;
void main() {
#ifdef INVERTED
  result = vec4(1.0 - _Own, 0, 0, 1);
#else
  result = vec4(_Own, _Shared.y, float(PASS), 1);
#endif
}
#endif
)");
  Material material(Shader::Find("Family/Mix"));
  EXPECT_EQ(material.GetShader()->Name(), "Family/Mix");
  render::Globals().SetVector("_Shared", {0, 0.4f, 0, 0});
  // The shader's default gives 0.2 * 255 = 51, the global value 0.4 * 255 = 102, and pass 0 no
  // blue.
  EXPECT_EQ(Drawn(material), Pixel(51, 102, 0));
  material.SetFloat("_Own", 1);
  material.SetVector("_Shared", {0, 0.6f, 0, 0});
  // The material now overrides both: 1 gives 255 and 0.6 gives 153. SECOND is pass 1, hence the
  // full blue.
  EXPECT_EQ(Drawn(material, material.GetShader()->FindPass("SECOND")), Pixel(255, 153, 255));

  render::GlobalKeywords().Set("INVERTED", /*on=*/true);
  // INVERTED selects the other branch: 1 - 1 = 0.
  EXPECT_EQ(Drawn(material), Pixel(0, 0, 0));
  render::GlobalKeywords().Set("INVERTED", /*on=*/false);
  EXPECT_EQ(Drawn(material), Pixel(255, 153, 0));
  EXPECT_EQ(log.TakeText(), "");
}

TEST_F(ShaderTest, StencilLimitsWhereMaterialsDraw) {
  const std::string fill = std::string(kVertex) + R"(
#ifdef FRAGMENT
uniform vec4 _Color;
out vec4 result;
void main() { result = _Color; }
#endif
)";
  Write("shaders/Mask.glsl", "/* { \"stencilPass\": \"Replace\" } */" + fill);
  Write("shaders/Masked.glsl", "/* { \"stencilTest\": \"_Test\" } */" + fill);
  Material mask(Shader::Find("Mask"));
  Material masked(Shader::Find("Masked"));
  mask.SetInt("_StencilReference", 3);
  // Leaves 3 in the stencil buffer. Its _Color has no value, so the pixel becomes all zeros.
  Drawn(mask);
  masked.SetColor("_Color", {1, 0, 0, 1});
  masked.SetInt("_Test", 3);  // the index of "Equal"
  // The reference is not 3 yet, so the test fails and the mask's zeros remain.
  EXPECT_EQ(Drawn(masked), Pixel(0, 0, 0, 0));
  masked.SetInt("_StencilReference", 3);
  EXPECT_EQ(Drawn(masked), Pixel(255, 0, 0));
}

TEST_F(ShaderTest, ReportsFileAndLineOfErrors) {
  Write("shaders/Corner.glsl", std::string(kVertex) + "wrong\n");
  Write("shaders/Broken.glsl", "#include \"Corner\"\n");
  Write("shaders/Odd.glsl", "/*\n{ \"cull\": \"Sideways\" }\n*/\n");
  Material material(Shader::Find("Broken"));
  Drawn(material);
  // The second draw finds the remembered failure and logs nothing.
  Drawn(material);
  EXPECT_THAT(log.TakeText(), testing::MatchesRegex("shaders/Corner.glsl:5.*error.*\n"))
      << "the error must be logged once";
  // An invalid header fails while loading, so there is no shader at all, unlike one that does not
  // compile.
  EXPECT_EQ(Shader::Find("Odd"), nullptr);
  EXPECT_THAT(log.TakeText(), testing::HasSubstr("shaders/Odd.glsl: cull cannot be \"Sideways\"\n"));
  EXPECT_EQ(Shader::Find("Absent"), nullptr);
  EXPECT_EQ(log.TakeText(), "");
}

}  // namespace
}  // namespace engine
