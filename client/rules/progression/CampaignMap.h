#pragma once

#include <cstdint>
#include <string_view>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "client/rules/data/ProgressionRows.h"

// The battles that a player fights alone, each a node that leads to others, from the first chapter of his faction on. A
// chapter's nodes are those that the way meets from its first one to that of the next chapter.
class CampaignMap {
 public:
  struct Chapter {
    std::string_view id;
    const CampaignChapterConfig* config;
    std::vector<const CampaignConfig*> nodes;
  };
  struct Node {
    const CampaignConfig* config;
    std::size_t chapter;  // its place among them
    std::int32_t index;   // how many nodes the way has met before it
  };

  CampaignMap() = default;  // of nobody: it has no nodes
  explicit CampaignMap(std::string_view faction);  // by the present rules, whose rows it keeps

  // Null, with a line in the log that says why, for a faction without any.
  static const CampaignChapterConfig* FirstChapterOf(std::string_view faction);

  const std::vector<Chapter>& Chapters() const { return chapters_; }
  const Node* Find(std::string_view nid) const;             // or null
  const Chapter* ChapterOf(std::string_view nid) const;     // likewise
  const Chapter* FindChapter(std::string_view id) const;    // likewise
  bool IsChapterStart(std::string_view nid) const { return starts_.contains(nid); }
  const std::vector<const CampaignConfig*>& ParentsOf(std::string_view nid) const;  // those that lead to it
  std::string_view NodeOfHash(std::int32_t hash) const;                             // empty: of none

  static std::int32_t HashOf(std::string_view nid);
  static std::vector<std::string_view> NextOf(const CampaignConfig& node);  // as they are written

 private:
  void Meet(const CampaignConfig& node);

  std::vector<Chapter> chapters_;
  std::unordered_map<std::string_view, Node> nodes_;
  std::unordered_map<std::string_view, std::vector<const CampaignConfig*>> parents_;
  std::unordered_map<std::int32_t, std::string_view> hashes_;
  std::unordered_set<std::string_view> starts_;
};
