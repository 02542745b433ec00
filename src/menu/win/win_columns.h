// Arranges a screen after a win. Usually, what the player has won is at the top of the list of widgets. On
// tablets in landscape mode, it is beside the list instead.
#pragma once

#include <vector>

#include "engine/scene/component.h"
#include "engine/scene/fields.h"
#include "engine/scene/node.h"

namespace menu {

class WinColumns final : public engine::Component {
 public:
  // Fields:
  //   main: the part of the list that can be beside it
  //   place: the parent of `main` while it is beside the list
  //   besideList: a list of all nodes that are also beside the list then, including `place`
  //   withList: a list of the nodes that share the other column, including the list
  void Describe(engine::Fields& fields) override;

  // Has no effect on phones and in portrait mode, where there is always one column.
  void Arrange(bool hasWidgets);
  bool AreSideBySide() const { return _main->Parent() == _place.Get(); }

 private:
  base::Ref<engine::Node> _main;
  base::Ref<engine::Node> _place;
  base::Ref<engine::Node> _list;
  int _indexInList = 0;
  std::vector<base::Ref<engine::Node>> _nodesBesideList;
  std::vector<base::Ref<engine::Node>> _nodesWithList;
};

}  // namespace menu
