#include "menu/win/win_columns.h"

#include "core/device/screen_utils.h"

namespace menu {

void WinColumns::Describe(engine::Fields& fields) {
  fields("main", _main);
  fields("place", _place);
  fields("besideList", _nodesBesideList);
  fields("withList", _nodesWithList);
}

void WinColumns::Arrange(bool hasWidgets) {
  // These are fractions of the screen's width and height. The margin below the list aligns three widgets of
  // the usual height with the board.
  constexpr base::Vec2 MainColumnSize{0.56f, 0.95f};
  constexpr float MarginBelowList = 0.117f;
  const bool areSideBySide = hasWidgets && core::ScreenUtils::IsTablet() && core::ScreenUtils::IsLandscape();
  if (areSideBySide == AreSideBySide()) return;
  if (areSideBySide) {
    _list = _main->Parent();
    _indexInList = _main->SiblingIndex();
    _main->SetParent(_place.Get());
  } else {
    _main->SetParent(_list.Get());
    _main->SetSiblingIndex(_indexInList);
  }
  for (const auto& node : _nodesBesideList)
    node->SetAnchors({{0, 0}, areSideBySide ? MainColumnSize : base::Vec2{1, 1}});
  for (const auto& node : _nodesWithList)
    node->SetAnchors({areSideBySide ? base::Vec2{MainColumnSize.x, MarginBelowList} : base::Vec2{}, {1, 1}});
}

}  // namespace menu
