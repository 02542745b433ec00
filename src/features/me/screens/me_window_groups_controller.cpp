#include "features/me/screens/me_window_groups_controller.h"

#include <algorithm>

#include "features/me/screens/me_window_controls.h"

namespace me {

namespace {
bool IsMemberShown(const MeWindowElementModel* member) {
  return member->SpawnedControl->IsShown();
}

}  // namespace

void MeWindowGroupsController::Add(Model& model) {
  if (model.Settings->GroupId < 1) return;
  auto& group = _groups[model.Settings->GroupId];
  const auto isLater = [&](const Model* member) {
    return member->Settings->GroupOrder >= model.Settings->GroupOrder;
  };
  group.insert(std::ranges::find_if(group, isLater), &model);
}

void MeWindowGroupsController::Remove(const Model& model) {
  if (const auto group = _groups.find(model.Settings->GroupId); group != _groups.end())
    std::erase(group->second, &model);
}

std::span<MeWindowElementModel* const> MeWindowGroupsController::GetGroup(const Model& model) const {
  const auto group = _groups.find(model.Settings->GroupId);
  if (group == _groups.end()) return {};
  return group->second;
}

std::vector<const MeWindowElementModel*> MeWindowGroupsController::GetVisibleMembers(
    const Model& model) const {
  std::vector<const Model*> visible;
  std::ranges::copy_if(GetGroup(model), std::back_inserter(visible), IsMemberShown);
  return visible;
}

bool MeWindowGroupsController::IsOneVisibleElementInGroup(const Model& model) const {
  return !HasGroup(model) || GetVisibleMembers(model).size() == 1;
}

bool MeWindowGroupsController::IsFirstVisibleElement(const Model& model) const {
  const auto visible = GetVisibleMembers(model);
  return !visible.empty() && visible.front() == &model;
}

bool MeWindowGroupsController::IsLastVisibleElement(const Model& model) const {
  const auto visible = GetVisibleMembers(model);
  return !visible.empty() && visible.back() == &model;
}

void MeWindowGroupsController::UpdateGroupLineVisibility(const Model& model) {
  const auto group = GetGroup(model);
  bool followsButton = false;
  for (auto member = group.begin(); member != group.end(); ++member) {
    MeWindowControl& control = *(*member)->SpawnedControl;
    const bool isLine = dynamic_cast<const MeWindowControlButton*>(&control) == nullptr;
    if (isLine) {
      const bool isAnythingBelow = std::any_of(member + 1, group.end(), IsMemberShown);
      if (followsButton && isAnythingBelow)
        control.ShowLogic();
      else
        control.HideLogic();
    }
    if (control.IsShown()) followsButton = !isLine;
  }
}

}  // namespace me
