/*
 * Shares mask materials through one static map, keyed by the ids of the base texture, mask texture
 * and shader. Each UseMaterial adds a user and needs one matching ReleaseMaterial; the last
 * release destroys the material and drops its entry.
 */
#include "client/ui/widgets/UIMaskMaterialManager.h"

#include <fmt/format.h>

#include "engine/core/NeverDestroyed.h"
#include "engine/scene/World.h"

namespace Hux {

engine::Shader* UIMaskMaterialManager::ShaderOrDefault(Shader* overrideShader) {
  static const engine::Held<Shader> maskingShader = Shader::Find("HuxG/UI/BlendColoredMask");
  return overrideShader ? overrideShader : maskingShader.Get();
}

std::map<std::string, UIMaskMaterialManager::MaterialInstance>& UIMaskMaterialManager::cachedMaterials() {
  // Never destroyed, so widgets that release their materials during shutdown still find the map.
  static engine::NeverDestroyed<std::map<std::string, MaterialInstance>> materials;
  return *materials;
}

std::string UIMaskMaterialManager::GetKey(const Texture* t1, const Texture* t2, const Shader* s) {
  // Order matters: swapping base and mask gives another key. Both textures must be non-null.
  // UseMaterial resolves a null shader to the default before it builds the key, so a key made for
  // ReleaseMaterial needs the resolved shader too.
  return fmt::format("{}_{}_{}", t1->InstanceId(), t2->InstanceId(), s ? s->InstanceId() : 0);
}

engine::Material* UIMaskMaterialManager::UseMaterial(Texture* baseTex, Texture* maskTex, Shader* overrideShader) {
  Shader* shader = ShaderOrDefault(overrideShader);
  // A new entry already counts its first user, because refCount starts at 1; only later users
  // increment it.
  const auto [entry, isNew] = cachedMaterials().try_emplace(GetKey(baseTex, maskTex, shader));
  MaterialInstance& instance = entry->second;
  if (!isNew) {
    ++instance.refCount;
    return instance.mat.Get();
  }
  instance.mat = engine::MakeAsset<Material>(shader);
  instance.mat->SetTexture("_MainTex", baseTex);
  instance.mat->SetTexture("_MaskTex", maskTex);
  return instance.mat.Get();
}

void UIMaskMaterialManager::ReleaseMaterial(const Texture* baseTex, const Texture* maskTex, Shader* overrideShader) {
  ReleaseMaterial(GetKey(baseTex, maskTex, ShaderOrDefault(overrideShader)));
}

void UIMaskMaterialManager::ReleaseMaterial(const std::string& key) {
  const auto found = cachedMaterials().find(key);
  // The count drops inside this condition, so an unknown key changes nothing and a shared material
  // survives until its count reaches 0.
  if (found == cachedMaterials().end() || --found->second.refCount > 0) return;
  engine::Destroy(found->second.mat);
  cachedMaterials().erase(found);
}

std::vector<Collections::Tuple<std::string, int>> UIMaskMaterialManager::GetUseCounts() {
  const auto nameOf = [](const Texture* texture) { return texture ? texture->Name() : std::string(); };
  std::vector<Collections::Tuple<std::string, int>> counts;
  for (const auto& [key, instance] : cachedMaterials()) {
    counts.push_back({fmt::format("{} / {}", nameOf(instance.mat->GetTexture("_MainTex")),
                                  nameOf(instance.mat->GetTexture("_MaskTex"))),
                      instance.refCount});
  }
  return counts;
}

}  // namespace Hux
