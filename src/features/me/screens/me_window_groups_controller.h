// Keeps track of the groups of rows in the "Me" window. Each group is displayed as one card.
#pragma once

#include <map>
#include <span>

#include "features/me/rules/me_window_element.h"

namespace me {

class MeWindowGroupsController {
 public:
  using Model = MeWindowElementModel;

  void Add(Model& model);  // does nothing if the row has no group
  void Remove(const Model& model);
  std::span<Model* const> GetGroup(const Model& model) const;
  bool HasGroup(const Model& model) const { return !GetGroup(model).empty(); }

  bool IsOneVisibleElementInGroup(const Model& model) const;  // also true if the row has no group
  bool IsFirstVisibleElement(const Model& model) const;
  bool IsLastVisibleElement(const Model& model) const;
  // Only shows the lines between visible buttons.
  void UpdateGroupLineVisibility(const Model& model);

 private:
  std::vector<const Model*> GetVisibleMembers(const Model& model) const;

  std::map<int, std::vector<Model*>> _groups;
};

}  // namespace me
