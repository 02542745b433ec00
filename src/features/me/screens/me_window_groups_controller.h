// The rows of the Me window that share a card, in their order.
#pragma once

#include <map>
#include <span>

#include "features/me/rules/me_window_element.h"

namespace me {

class MeWindowGroupsController {
 public:
  using Model = MeWindowElementModel;

  void Add(Model& model);  // nothing for one without a group
  void Remove(const Model& model);
  std::span<Model* const> GroupOf(const Model& model) const;
  bool HasGroup(const Model& model) const { return !GroupOf(model).empty(); }

  bool IsOneVisibleElementInGroup(const Model& model) const;  // also without a group
  bool IsFirstVisibleElement(const Model& model) const;
  bool IsLastVisibleElement(const Model& model) const;
  // Members that are no buttons are lines: each is shown only between a button and another member.
  void UpdateGroupLineVisibility(const Model& model) const;

 private:
  std::vector<const Model*> VisibleOf(const Model& model) const;

  std::map<int, std::vector<Model*>> _groups;
};

}  // namespace me
