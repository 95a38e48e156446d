/*
 * Loads the templates whose text mentions a sequence, and checks the nodes, links and groups of
 * all sequence components in them, including those on inactive objects. Utils decides what is
 * invalid; the results become errors that name the file.
 */
#include "client/sequences/Component.h"
#include "client/sequences/Utils.h"
#include "engine/assets/Resources.h"
#include "engine/core/Text.h"
#include "engine/scene/World.h"
#include "tools/content_check/Checks.h"

using Hux::Sequence::Utils;

void CheckSequences(const engine::FileSet& content, Report& report) {
  constexpr std::string_view kFolder = "templates/", kEnding = ".json";
  const engine::World world;  // needed to load templates
  for (const std::string& file : content.List()) {
    const bool isTemplate = file.starts_with(kFolder) && file.ends_with(kEnding);
    // Files that are not templates get empty bytes, so the search below skips them.
    const engine::Bytes text = isTemplate ? content.Read(file) : engine::Bytes();
    // Without its first letter, the word matches keys that end in Sequence or sequence. Other
    // files are not loaded at all.
    if (!engine::ContainsText(engine::AsText(text), "equence\":")) continue;
    const std::string address = file.substr(kFolder.size(), file.size() - kFolder.size() - kEnding.size());
    const engine::SceneObject* tree = engine::resources::LoadTemplate(address);  // logs what it cannot read
    std::vector<Hux::Sequence::Component*> sequences;
    // Without a tree the list stays empty, and the loop does nothing.
    if (tree) tree->GetAllInChildren(sequences, engine::Inactive::Included);
    for (const Hux::Sequence::Component* sequence : sequences) {
      for (const auto& node : sequence->Nodes) {
        if (Utils::InvalidNode(node)) report.Error("{}: unknown node type {}", file, node.runtimeTypeName);
      }
      for (const auto& link : sequence->Links) {
        if (!Utils::InvalidLink(*sequence, link)) continue;
        report.Error("{}: {}.{} cannot be linked to {}.{}", file, link.outId, link.outName, link.inId, link.inName);
      }
      for (const auto& group : sequence->Groups) {
        if (Utils::InvalidGroup(*sequence, group)) report.Error("{}: the group {} is empty", file, group.Description);
      }
    }
  }
}
