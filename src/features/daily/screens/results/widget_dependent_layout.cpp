#include "features/daily/screens/results/widget_dependent_layout.h"

#include "core/device/screen_utils.h"
#include "engine/canvas/groups.h"
#include "engine/scene/fields.h"

namespace daily {

void DailyChallengeWinScreenWidgetsDependentLayoutElement::Describe(engine::Fields& fields) {
  fields("withWidgets", _withWidgets);
  fields("withoutWidgets", _withoutWidgets);
}

void DailyChallengeWinScreenWidgetsDependentLayoutElement::SetHasWidgets(bool hasWidgets) {
  _hasWidgets = hasWidgets;
  const auto& layoutSettings = hasWidgets ? _withWidgets : _withoutWidgets;
  layoutSettings.Value().Apply(node());
}

void DailyChallengeWinScreenDynamicEmptySpace::Describe(engine::Fields& fields) {
  fields("share", _heightFraction);
  fields("safeArea", _safeArea);
  fields("withoutWidgetsToo", _withoutWidgetsToo);
}

void DailyChallengeWinScreenDynamicEmptySpace::UpdateHeight(bool hasWidgets) {
  const bool usesFraction = core::ScreenUtils::IsTablet() && (hasWidgets || _withoutWidgetsToo);
  if (usesFraction)
    node().Get<engine::LayoutElement>()->SetPreferred({-1, _safeArea->Size().y * _heightFraction.Value()});
}

}  // namespace daily
