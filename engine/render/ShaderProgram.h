#pragma once

#include <initializer_list>
#include <string>
#include <vector>

#include "engine/render/Gl.h"
#include "engine/render/Property.h"

namespace engine {

// One pass of a shader with one choice of keywords, as the device runs it.
class ShaderProgram {
 public:
  // Throws what the device's compiler says.
  ShaderProgram(const std::string& vertexText, const std::string& fragmentText);
  bool IsAlive() const { return static_cast<bool>(program_); }  // the device that it was made for is still there

  // Makes it the one that draws, with each input from the first block that has it.
  void Use(std::initializer_list<const PropertyBlock*> blocks);
  void SetPlace(const Matrix& objectToWorld) const;

 private:
  struct Input {
    Property property;
    int location;
    unsigned type;
    int count;      // of a list
    unsigned unit;  // of a texture
  };
  void FindInputs();
  static void Set(const Input& input, std::initializer_list<const PropertyBlock*> blocks);

  gl::Handle program_{gl::Handle::Kind::Program};
  std::vector<Input> inputs_;
  int objectToWorld_ = -1;
};

}  // namespace engine
