/*
 * Draws one ImGui window that is either the button or the open list, and keeps its state between
 * frames in the caller's showList and listEntry. Input is read before drawing, but the list is
 * closed after it, so it is still visible in the frame of the release.
 */
#include "client/devtools/debug/Popup.h"

#include <fmt/format.h>
#include <imgui/imgui.h>

bool Popup::List(const engine::Rect& position, bool& showList, int& listEntry, const std::string& buttonContent,
                 const std::vector<std::string>& listContent) {
  const ImVec2 mouse = ImGui::GetMousePos();
  if (ImGui::IsMouseClicked(ImGuiMouseButton_Left) && position.Contains({mouse.x, mouse.y})) showList = true;
  const bool isChosen = showList && ImGui::IsMouseReleased(ImGuiMouseButton_Left);

  const float rowHeight = ImGui::GetTextLineHeight();
  const float listHeight = rowHeight * static_cast<float>(listContent.size());
  ImGui::SetNextWindowPos({position.x, position.y});
  ImGui::SetNextWindowSize({position.width, showList ? listHeight : position.height});
  ImGui::PushStyleVar(ImGuiStyleVar_WindowPadding, {0, 0});
  ImGui::PushStyleVar(ImGuiStyleVar_ItemSpacing, {0, 0});
  // The position is part of the name, so lists at different places get separate windows.
  ImGui::Begin(fmt::format("PopupList {} {}", position.x, position.y).c_str(), nullptr, ImGuiWindowFlags_NoDecoration);
  if (!showList) ImGui::TextUnformatted(buttonContent.c_str());
  for (int i = 0; showList && i < static_cast<int>(listContent.size()); ++i) {
    const engine::Rect row{position.x, position.y + rowHeight * static_cast<float>(i), position.width, rowHeight};
    // Matches the drawn rows because padding and spacing are zero: with the list at y = 100 and
    // lines of 13 pixels, a release at y = 130 picks entry 2. A release outside the rows leaves
    // listEntry as it was.
    if (isChosen && row.Contains({mouse.x, mouse.y})) listEntry = i;
    // Entries with equal texts would otherwise share an ImGui ID.
    ImGui::PushID(i);
    ImGui::Selectable(listContent[i].c_str(), i == listEntry);
    ImGui::PopID();
  }
  ImGui::End();
  ImGui::PopStyleVar(2);
  if (isChosen) showList = false;
  return isChosen;
}
