/*
 * Writes a LayerMask as JSON in the form of a number, and reads it from a number or a list of
 * layer names.
 */
#include "engine/scene/LayerMask.h"

#include "engine/scene/Layers.h"

namespace engine {

Json FieldTypeFor<LayerMask>::Write(const void* member) const { return At(member).bits; }

bool FieldTypeFor<LayerMask>::Read(void* member, const Json& data, RefResolver*) const {
  std::uint32_t bits = 0;
  for (const Json& name : data.Items()) {
    const int layer = layers::Find(name.Text());
    // One unknown name rejects the whole list, and the member keeps its old value.
    if (layer < 0) return false;
    bits |= 1u << layer;
  }
  if (data.IsNumber()) bits = static_cast<std::uint32_t>(data.Integer());
  if (!data.IsList() && !data.IsNumber()) return false;
  At(member) = bits;
  return true;
}

}  // namespace engine
