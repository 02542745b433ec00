#include "menu/win/list_curtain.h"

#include <algorithm>
#include <cmath>

#include "menu/win/widget_list.h"

namespace menu {

void ListCurtain::Describe(engine::Fields& fields) {
  fields("list", _list);
  fields("fade", _fadeHeight);
  fields("atTop", _isAtTop);
}

void ListCurtain::OnLateUpdate() {
  constexpr float RevealDistance = 48;  // how far the list scrolls until the curtain has uncovered the widget
  constexpr float MaxFadeHeight = 48;
  const float listEnd = _list->WorldTransform().Inverse().Apply(node().Parent()->WorldPosition()).y;
  const CutItem item = FindCutItem(*_list, _isAtTop ? ListEnd::Top : ListEnd::Bottom, listEnd);
  const float reveal = std::clamp((item.visibleHeight - MaxCoveredHeight) / RevealDistance, 0.0f, 1.0f);
  const float coveredHeight = std::min(item.visibleHeight, MaxCoveredHeight) * (1 - reveal);
  const float softFadeHeight = std::min(_fadeHeight + item.hiddenHeight, MaxFadeHeight);
  node().SetY(_isAtTop ? -coveredHeight : coveredHeight);
  node().SetSize(engine::Axis::Vertical, 2 * std::lerp(_fadeHeight, softFadeHeight, reveal));
}

}  // namespace menu
