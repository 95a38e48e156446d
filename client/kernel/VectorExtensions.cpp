/*
 * Writes a vector to the log as a single line at level Log: the label, a colon, then the
 * components separated by spaces.
 */
#include "client/kernel/VectorExtensions.h"

#include "engine/core/Format.h"
#include "engine/core/Log.h"

void Vector3Extensions::LogValue(const engine::Vector3& v, std::string_view label) {
  engine::log::Write(engine::log::Level::Log, engine::Format("{0}: {1} {2} {3}", label, v.x, v.y, v.z));
}

void Vector4Extensions::LogValue(const engine::Vector4& v, std::string_view label) {
  engine::log::Write(engine::log::Level::Log, engine::Format("{0}: {1} {2} {3} {4}", label, v.x, v.y, v.z, v.w));
}
