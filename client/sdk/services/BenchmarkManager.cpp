#include "client/sdk/services/BenchmarkManager.h"

#include "client/sdk/hub/EndPoint.h"
#include "client/sdk/hub/Hub.h"
#include "engine/platform/SystemInfo.h"
#include "engine/render/Device.h"

namespace Hux::Zentro {

engine::Json BenchmarkManager::GetDeviceBenchmarks() {
  const engine::SystemInfo& system = engine::SystemInfo::Get();
  Json table = Json::Table({{"u_device_model", system.model},
                            {"u_device_name", system.name},
                            {"u_operating_system", system.operatingSystem},
                            {"u_processor_count", system.processorCount},
                            {"u_processor_type", system.processor},
                            {"u_system_memory_size", system.memoryMegabytes}});
  if (const engine::render::Device* graphics = engine::render::Device::Current()) {
    table.Set("u_graphics_device_name", graphics->Name());
    table.Set("u_graphics_device_vendor", graphics->Vendor());
    table.Set("u_graphics_device_version", graphics->Version());
    table.Set("u_graphics_memory_size", graphics->MemoryMegabytes());
  }
  return table;
}

void BenchmarkManager::ReportLoadtimeDetails(const std::string& payload) {
  Hub().ApiEndPoint()->Post("/benchmark/loadtime",
                            {{"u_device_model", engine::SystemInfo::Get().model}, {"data", payload}});
}

}  // namespace Hux::Zentro
