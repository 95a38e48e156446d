/*
 * Compiles and links the two stages of a pass, and feeds the result with values from property
 * blocks. The constructor asks OpenGL once for the active uniforms and stores them as inputs; Use
 * then walks that list. The object's matrix is kept out of it, so SetTransform can change it
 * without setting everything again. SetTransform must follow Use, since glUniform calls affect the
 * program that is active.
 */
#include "engine/render/ShaderProgram.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <array>
#include <stdexcept>

namespace engine {
namespace {

constexpr std::size_t kMaxVectors = 256;  // maximum number of vectors in one input
// Stands in for values that no block has.
constexpr std::array<Vector4, kMaxVectors> kZeros{};

// Returns the messages of the compiler or linker for `name`; `read` is the OpenGL function that gets them.
std::string ReadInfoLog(GLuint name, PFNGLGETSHADERINFOLOGPROC read) {
  // Longer messages are cut off; `size` excludes the terminating zero.
  std::string text(4096, '\0');
  GLsizei size = 0;
  read(name, static_cast<GLsizei>(text.size()), &size, text.data());
  text.resize(static_cast<std::size_t>(size));
  return text;
}

struct Stage {
  explicit Stage(GLenum kind, const std::string& text) : name(glCreateShader(kind)) {
    const char* start = text.c_str();
    glShaderSource(name, 1, &start, nullptr);
    glCompileShader(name);
    GLint hasSucceeded = 0;
    glGetShaderiv(name, GL_COMPILE_STATUS, &hasSucceeded);
    if (hasSucceeded) return;
    const std::string error = ReadInfoLog(name, glGetShaderInfoLog);
    // A constructor that throws gets no destructor call, so the shader is deleted here, after its
    // log has been read.
    glDeleteShader(name);
    throw std::runtime_error(error);
  }
  ~Stage() { glDeleteShader(name); }
  GLuint name;
};

}  // namespace

ShaderProgram::ShaderProgram(const std::string& vertexText, const std::string& fragmentText) {
  // Both may be deleted at the end of this constructor: OpenGL keeps attached shaders as long as
  // the program needs them.
  const Stage vertex(GL_VERTEX_SHADER, vertexText), fragment(GL_FRAGMENT_SHADER, fragmentText);
  const GLuint name = program_.Make();
  glAttachShader(name, vertex.name);
  glAttachShader(name, fragment.name);
  glLinkProgram(name);
  GLint hasSucceeded = 0;
  glGetProgramiv(name, GL_LINK_STATUS, &hasSucceeded);
  if (!hasSucceeded) throw std::runtime_error(ReadInfoLog(name, glGetProgramInfoLog));
  FindInputs();
}

void ShaderProgram::FindInputs() {
  const GLuint name = program_.Name();
  // glUniform1i below sets the active program's samplers.
  gl::UseProgram(name);
  GLint count = 0;
  unsigned units = 0;
  glGetProgramiv(name, GL_ACTIVE_UNIFORMS, &count);
  for (GLint i = 0; i < count; ++i) {
    char text[256];
    GLsizei length = 0;
    GLint size = 0;
    GLenum type = 0;
    glGetActiveUniform(name, static_cast<GLuint>(i), sizeof(text), &length, &size, &type, text);
    const int location = glGetUniformLocation(name, text);
    std::string_view input(text, static_cast<std::size_t>(length));
    // Built-in inputs and members of uniform blocks have no location.
    if (location < 0) continue;
    // OpenGL reports an array as "name[0]", while blocks know it as "name".
    if (input.ends_with("[0]")) input.remove_suffix(3);
    if (input == "_ObjectToWorld") {
      objectToWorld_ = location;
      continue;
    }
    const bool isTexture = type == GL_SAMPLER_2D || type == GL_SAMPLER_2D_SHADOW;
    // Each texture gets the next unit, 0, 1 and so on. The program remembers it, so Set only has
    // to bind the texture.
    if (isTexture) glUniform1i(location, static_cast<GLint>(units));
    inputs_.push_back({input, location, type, size, isTexture ? units++ : 0});
  }
}

void ShaderProgram::Use(std::initializer_list<const PropertyBlock*> blocks) {
  gl::UseProgram(program_.Name());
  for (const Input& input : inputs_) Set(input, blocks);
}

void ShaderProgram::Set(const Input& input, std::initializer_list<const PropertyBlock*> blocks) {
  if (input.type == GL_SAMPLER_2D || input.type == GL_SAMPLER_2D_SHADOW) {
    Texture* texture = nullptr;
    for (const auto* block : blocks) {
      // The first block with a texture wins, so the order of the blocks is their priority; null
      // blocks are skipped.
      if (!texture && block) texture = block->GetTexture(input.property);
    }
    gl::BindTexture(input.unit, (texture ? texture : Texture::White())->GlName());
    return;
  }
  std::span<const Vector4> values;
  for (const auto* block : blocks) {
    if (values.empty() && block) values = block->GetVectors(input.property);
  }
  const float* first = values.empty() ? &kZeros.front().x : &values.front().x;
  const auto vectorCount = static_cast<GLsizei>(values.empty() ? kMaxVectors : values.size());
  switch (input.type) {
    case GL_FLOAT: glUniform1fv(input.location, 1, first); break;
    case GL_FLOAT_VEC2: glUniform2fv(input.location, 1, first); break;
    case GL_FLOAT_VEC3: glUniform3fv(input.location, 1, first); break;
    // The smaller count keeps OpenGL from reading past the values: three vectors for an array of
    // eight set its first three.
    case GL_FLOAT_VEC4: glUniform4fv(input.location, std::min(input.count, vectorCount), first); break;
    case GL_FLOAT_MAT4:
      // A matrix takes four vectors, so eight vectors fill two.
      glUniformMatrix4fv(input.location, std::min(input.count, vectorCount / 4), GL_FALSE, first);
      break;
    case GL_INT:
    // Numbers are stored as floats; the cast drops the fraction.
    case GL_BOOL: glUniform1i(input.location, static_cast<GLint>(*first)); break;
    default: break;
  }
}

void ShaderProgram::SetTransform(const Matrix& objectToWorld) const {
  // The location is -1 if the shader does not use the matrix.
  if (objectToWorld_ >= 0) glUniformMatrix4fv(objectToWorld_, 1, GL_FALSE, &objectToWorld[0].x);
}

}  // namespace engine
