#pragma once

#include <initializer_list>
#include <string>
#include <vector>

#include "engine/render/Gl.h"
#include "engine/render/Property.h"

namespace engine {

// One pass of a shader, compiled with one combination of keywords.
class ShaderProgram {
 public:
  // Throws the compiler's error message.
  ShaderProgram(const std::string& vertexText, const std::string& fragmentText);
  bool IsAlive() const { return static_cast<bool>(program_); }  // whether its OpenGL context still exists

  // Activates the program, and sets each input from the first block that has a value for it.
  void Use(std::initializer_list<const PropertyBlock*> blocks);
  void SetTransform(const Matrix& objectToWorld) const;

 private:
  struct Input {
    Property property;
    int location;
    unsigned type;
    int count;      // length of an array
    unsigned unit;  // texture unit
  };
  void FindInputs();
  static void Set(const Input& input, std::initializer_list<const PropertyBlock*> blocks);

  gl::Handle program_{gl::Handle::Kind::Program};
  std::vector<Input> inputs_;
  int objectToWorld_ = -1;
};

}  // namespace engine
